using System.Text.RegularExpressions;
using Orvo.Game;

namespace Orvo.ContentBuilder;

/// <summary>
/// Looks for the names of pages that the code writes out. A page that is not there, or that has no row in the table of pages,
/// counts as missing while the game runs, so a misspelt name or a forgotten row would build and then do nothing. The game finds
/// pages and all other templates by the names of their files.
/// </summary>
public sealed partial class PageNameCheck(Places places, Faults faults)
{
    /// <summary>The class of each template and page, by its name; null if it has none.</summary>
    readonly Dictionary<string, Type?> classes = [];

    /// <summary>The templates of the package in which the game looks for pages.</summary>
    readonly HashSet<string?> templates = places.Files("content/packages/ui", "*.xml")
        .Select(Path.GetFileNameWithoutExtension).ToHashSet(StringComparer.OrdinalIgnoreCase);

    public void Run()
    {
        foreach (string file in places.Files("content/packages", "*.xml").Concat(places.Files("content/builtin", "*.xml")))
        {
            string text = File.ReadAllText(file), ownName = Path.GetFileNameWithoutExtension(file);
            foreach (Match element in NamedElement().Matches(text))
                Note(element.Groups[1].Value, ClassAttribute().Match(element.Value).Groups[1].Value);
            if (RootName().Match(text) is { Success: true } root
                && !root.Groups[1].Value.Equals(ownName, StringComparison.OrdinalIgnoreCase))
                faults.Add(file, 1 + text.AsSpan(0, root.Groups[1].Index).Count('\n'),
                    $"its name is {root.Groups[1].Value}, but the game finds it as {ownName}, by its file");
        }
        foreach (var row in UIElementData.All)
            Note(row.templateName, row.attached);

        // The table of paths opens no page, and lists other things whose names begin like those of pages.
        var sources = places.Files("src/Game", "*.cs").Concat(places.Files("src/App", "*.cs"));
        foreach (string file in sources.Where(file => Path.GetFileName(file) != $"{nameof(OrvoPath)}.cs"))
            Read(file);
    }

    void Note(string name, string? pageClass) => classes[name] = Find(pageClass) ?? classes.GetValueOrDefault(name);

    void Read(string file)
    {
        bool isTable = Path.GetFileName(file) == $"{nameof(UIElementData)}.cs";
        bool isTool = Path.GetFileName(Path.GetDirectoryName(file)) is "Tools" or "Editors"; // these make their pages themselves
        int number = 0;
        foreach (string line in File.ReadLines(file))
        {
            number++;
            if (!line.Contains("\"ui_") || line.AsSpan().TrimStart().StartsWith("//"))
                continue;
            foreach (Match use in PageName().Matches(line))
            {
                var (asked, name) = (Find(use.Groups[1].Value), use.Groups[2].Value);
                if (!classes.TryGetValue(name, out var actual))
                    faults.Add(file, number, $"there is no page {name}");
                else if (asked is not null && actual?.IsAssignableTo(asked) == false)
                    faults.Add(file, number, $"{name} is a {actual.Name}, not a {asked.Name}");
                else if (isTable && UIElementData.IsPage(name) && !templates.Contains(name))
                    faults.Add(file, number, $"there is no content/packages/ui/{name}.xml");
                else if (!isTool && actual?.IsAssignableTo(typeof(UIBase)) == true && !UIElementData.IsPage(name))
                    faults.Add(file, number, $"{name} needs a row in {nameof(UIElementData)}, or nothing can open it");
            }
        }
    }

    static Type? Find(string? name) => string.IsNullOrEmpty(name)
        ? null
        : typeof(Director).Assembly.GetType($"Orvo.Game.{name}") ?? typeof(Director).Assembly.GetType($"Orvo.Game.OrvoE.{name}");

    [GeneratedRegex("<[^<>]*\\sname=\"(ui_\\w+)\"[^<>]*>")]
    private static partial Regex NamedElement();

    /// <summary>The first element of a file begins its line; all others are indented.</summary>
    [GeneratedRegex("^<(?:page|template|use)\\s[^<>]*?\\bname=\"(\\w+)\"", RegexOptions.Multiline)]
    private static partial Regex RootName();

    [GeneratedRegex("\\sclass=\"(\\w+)\"")]
    private static partial Regex ClassAttribute();

    [GeneratedRegex("(?:(?:GetUI|IsLoaded)<(\\w+)>\\()?\"(ui_\\w+)\"")]
    private static partial Regex PageName();
}
