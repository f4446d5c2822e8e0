using System.Net;
using System.Text;

namespace Orvo.LocalWorld;

/// <summary>The small pages that the game links to. "pages.txt" has their words: "# name: title", then paragraphs.</summary>
sealed class PageServer
{
    const string Folder = "/pages/";

    readonly Dictionary<string, (string Title, List<string> Paragraphs)> pages = [];

    public PageServer()
    {
        using var text = new StreamReader(typeof(PageServer).Assembly.GetManifestResourceStream("pages.txt")!);
        List<string> paragraphs = [];
        while (text.ReadLine() is { } line)
        {
            if (line.StartsWith("# ") && line[2..].Split(": ", 2) is [var name, var title])
                pages.Add(name, (title, paragraphs = []));
            else if (line.Length > 0)
                paragraphs.Add(line);
        }
    }

    /// <summary>A page, in the language that is asked for if there is such an edition.</summary>
    public Answer? Answer(Question question)
    {
        if (!question.Path.StartsWith(Folder, StringComparison.Ordinal))
            return null;
        string name = question.Path[Folder.Length..].TrimEnd('/');
        if (!pages.TryGetValue($"{name}/{question["lang"]}", out var page) && !pages.TryGetValue(name, out page))
            return null;
        return LocalWorld.Answer.Text("text/html", Write(page.Title, page.Paragraphs));
    }

    static string Write(string title, List<string> paragraphs)
    {
        var html = new StringBuilder($$"""
            <!doctype html>
            <html>
            <head>
            <meta charset="utf-8"><meta name="viewport" content="width=device-width">
            <title>{{WebUtility.HtmlEncode(title)}}</title>
            <style>
            body { margin: 0; background: #12384f; color: #24313a; font: 17px/1.6 "Open Sans", "Pretendard", sans-serif }
            main { max-width: 40em; margin: 2em auto; padding: 1.2em 2em 2em; background: #f7f3e8; border-radius: 14px }
            h1 { font-size: 1.5em; color: #12384f }
            </style>
            </head>
            <body><main>
            <h1>{{WebUtility.HtmlEncode(title)}}</h1>

            """);
        foreach (string paragraph in paragraphs)
            html.Append("<p>").Append(WebUtility.HtmlEncode(paragraph)).Append("</p>\n");
        return html.Append("</main></body>\n</html>\n").ToString();
    }
}
