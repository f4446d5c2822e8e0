namespace Orvo.ContentBuilder;

/// <summary>A text in its languages, and where it stands.</summary>
public sealed record SourceText(string Key, string File, int Line, string[] Texts);

/// <summary>
/// Reads text sources: a key, and below it, indented, its text in each language of the file. "\n" begins a new line in the text,
/// and "\_" is a blank at which no line ends.
/// </summary>
public static class TextSource
{
    public static IEnumerable<SourceText> Read(string file, IEnumerable<string> lines, Faults faults)
    {
        string key = "";
        int keyLine = 0, number = 0;
        var texts = new List<string>();
        foreach (string line in lines.Append("end"))
        {
            number++;
            if (line.Trim() is not { Length: > 0 } content || content[0] == '#')
                continue;
            if (char.IsWhiteSpace(line[0]))
            {
                texts.Add(content.Replace("\\n", "\n").Replace("\\_", "\u00a0"));
                continue;
            }
            if (key.Length > 0)
                yield return new SourceText(key, file, keyLine, [.. texts]);
            else if (texts.Count > 0)
                faults.Add(file, 1, "it begins with a text that has no key");
            (key, keyLine) = (content, number);
            texts.Clear();
        }
    }
}
