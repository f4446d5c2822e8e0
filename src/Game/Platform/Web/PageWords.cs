using System.Buffers;
using System.Net;
using System.Text;

namespace Orvo.Game;

/// <summary>
/// Extracts the readable text of a web page. Pages come from servers, so it parses in one pass, however malformed the tags.
/// </summary>
public static class PageWords
{
    /// <summary>The most characters of a page that are shown. The rest is left to the browser.</summary>
    const int Most = 20_000;

    /// <summary>The most sections. Each one becomes elements of the interface, so further headings count as paragraphs.</summary>
    const int MostSections = 40;

    static readonly string[] unseen = ["head", "script", "style"];
    static readonly string[] headings = ["h1", "h2", "h3", "h4", "h5", "h6"];
    static readonly string[] paragraphs = [.. headings, "br", "p", "li", "ul", "ol", "div", "tr", "section"];
    static readonly SearchValues<char> nameEnds = SearchValues.Create(" \t\r\n/>");

    /// <summary>
    /// Extracts the headings of a page, each with the text below it, whose paragraphs are separated by an empty line. Either may
    /// be empty.
    /// </summary>
    public static List<(string Heading, string Body)> Of(ReadOnlySpan<char> page)
    {
        List<(StringBuilder Heading, StringBuilder Body)> sections = [(new(), new())];
        var words = sections[0].Body;
        string gap = "";
        int count = 0;
        while (!page.IsEmpty && count < Most)
        {
            if (page[0] == '<')
            {
                page = AfterTag(page, out string name, out bool isEnd);
                if (!paragraphs.Contains(name))
                    continue;
                gap = "\n\n";
                bool beginsSection = !isEnd && headings.Contains(name) && sections.Count < MostSections;
                if (beginsSection)
                    sections.Add((new(), new()));
                words = beginsSection ? sections[^1].Heading : sections[^1].Body;
                continue;
            }
            if (char.IsWhiteSpace(page[0]))
            {
                gap = gap == "" ? " " : gap;
            }
            else
            {
                words.Append(words.Length > 0 ? gap : "").Append(page[0]);
                (count, gap) = (count + gap.Length + 1, "");
            }
            page = page[1..];
        }
        words.Append(count < Most ? "" : "…");
        return
        [
            .. sections.Where(section => section.Heading.Length + section.Body.Length > 0)
                .Select(section => (WebUtility.HtmlDecode($"{section.Heading}"), WebUtility.HtmlDecode($"{section.Body}"))),
        ];
    }

    /// <summary>
    /// Returns the text after a tag, a comment, or a complete element that is not visible. If that never ends, nothing is left.
    /// </summary>
    static ReadOnlySpan<char> AfterTag(ReadOnlySpan<char> page, out string name, out bool isEnd)
    {
        (name, isEnd) = ("", page.StartsWith("</"));
        if (page.StartsWith("<!--"))
            return After(page, "-->");
        var rest = After(page, ">");
        var tag = page[(isEnd ? 2 : 1)..^rest.Length];
        name = tag[..int.Clamp(tag.IndexOfAny(nameEnds), 0, 8)].ToString().ToLowerInvariant();
        return !isEnd && unseen.Contains(name) ? After(After(rest, "</" + name), ">") : rest;
    }

    static ReadOnlySpan<char> After(ReadOnlySpan<char> text, string mark) =>
        text.IndexOf(mark, StringComparison.OrdinalIgnoreCase) is >= 0 and int at ? text[(at + mark.Length)..] : [];
}
