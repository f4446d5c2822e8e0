using System.Text.RegularExpressions;

namespace Orvo.ContentBuilder;

/// <summary>
/// Checks the keys of texts that the program's code and the pages write out. A word in quotes counts as a key when there are
/// others of its family: the part before its first "_".
/// </summary>
sealed partial class TextCheck(Places places, TextSet texts, Faults faults)
{
    readonly HashSet<string> families = [.. texts.All.Select(text => FamilyOf(text.Key))];

    public void Run()
    {
        foreach (string file in places.Files("src/Game", "*.cs"))
            Read(file, CodeKey());
        foreach (string file in places.Files("content/packages", "*.xml").Concat(places.Files("content/builtin", "*.xml")))
            Read(file, PageKey());
    }

    void Read(string file, Regex keys)
    {
        int number = 0;
        foreach (string line in File.ReadLines(file))
        {
            number++;
            // A "const string" is a name on the wire or in the preferences, not a text key.
            if (!line.Contains('"') || line.Contains("const string") || line.AsSpan().TrimStart().StartsWith("//"))
                continue;
            foreach (Match match in keys.Matches(line))
            {
                string key = match.Groups[1].Value;
                if (families.Contains(FamilyOf(key)) && !IsThere(key))
                    faults.Add(file, number, $"there is no text {key}");
            }
        }
    }

    /// <summary>Whether a text exists. A key that ends with "_" is the beginning of others.</summary>
    bool IsThere(string key) =>
        texts.Find(key) != null || key.EndsWith('_') && texts.All.Any(text => text.Key.StartsWith(key, StringComparison.Ordinal));

    static string FamilyOf(string key) => key[..(key.IndexOf('_') + 1)];

    [GeneratedRegex("\"([A-Z][A-Z0-9]*_[A-Za-z0-9_]*)\"")]
    private static partial Regex CodeKey();

    [GeneratedRegex("\\bkey=\"([A-Z][A-Z0-9]*_[A-Za-z0-9_]*)\"")]
    private static partial Regex PageKey();
}
