using System.Buffers;
using System.Net;
using System.Text;

namespace Orvo.Game;

/// <summary>
/// What a reader sees of a web page. Pages come from servers, so they are read in one pass whatever their tags do.
/// </summary>
static class PageWords
{
    /// <summary>More letters than this are left to the browser.</summary>
    const int Most = 20_000;

    static readonly string[] unseen = ["head", "script", "style"];
    static readonly string[] paragraphs =
        ["br", "p", "h1", "h2", "h3", "h4", "h5", "h6", "li", "ul", "ol", "div", "tr", "section"];
    static readonly SearchValues<char> nameEnds = SearchValues.Create(" \t\r\n/>");

    /// <summary>Its words, with an empty line between paragraphs.</summary>
    public static string Of(ReadOnlySpan<char> page)
    {
        var words = new StringBuilder();
        string gap = "";
        while (!page.IsEmpty && words.Length < Most)
        {
            if (page[0] == '<')
            {
                page = AfterTag(page, out bool beginsParagraph);
                if (beginsParagraph)
                    gap = "\n\n";
                continue;
            }
            if (char.IsWhiteSpace(page[0]))
            {
                gap = gap == "" ? " " : gap;
            }
            else
            {
                words.Append(words.Length > 0 ? gap : "").Append(page[0]);
                gap = "";
            }
            page = page[1..];
        }
        return WebUtility.HtmlDecode(words.ToString()) + (words.Length < Most ? "" : "…");
    }

    /// <summary>
    /// What follows a tag, a comment, or all of an element that is not seen. One that never ends takes the rest.
    /// </summary>
    static ReadOnlySpan<char> AfterTag(ReadOnlySpan<char> page, out bool beginsParagraph)
    {
        beginsParagraph = false;
        if (page.StartsWith("<!--"))
            return After(page, "-->");
        bool isEnd = page.StartsWith("</");
        var rest = After(page, ">");
        var tag = page[(isEnd ? 2 : 1)..^rest.Length];
        string name = tag[..int.Clamp(tag.IndexOfAny(nameEnds), 0, 8)].ToString().ToLowerInvariant();
        beginsParagraph = paragraphs.Contains(name);
        return !isEnd && unseen.Contains(name) ? After(After(rest, "</" + name), ">") : rest;
    }

    static ReadOnlySpan<char> After(ReadOnlySpan<char> text, string mark) =>
        text.IndexOf(mark, StringComparison.OrdinalIgnoreCase) is >= 0 and int at ? text[(at + mark.Length)..] : [];
}
