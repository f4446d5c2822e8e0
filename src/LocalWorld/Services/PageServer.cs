/*
 * Reads all pages once from an embedded text and serves them as HTML pages or as JSON lists of
 * articles. The constructor fills the dictionary, whose order is that of the file and so that of
 * the lists. Answer looks up a page by name and language, and Series gathers the entries of a
 * list, which become articles or sections below the notice board.
 */
using System.Globalization;
using System.Net;
using System.Text;
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// The small pages that the game links to, and the support service's questions and news. "pages.txt" has their words:
/// "# name: title", then paragraphs. News also have a line "@ date picture".
/// </summary>
sealed class PageServer
{
    public const string SupportFolder = "/support/";

    const string Folder = "/pages/", NoticeBoard = "notices/list", FallbackLanguage = "en";

    readonly OrderedDictionary<string, Page> pages = [];

    sealed class Page(string title)
    {
        public string Title => title;
        public List<string> Paragraphs { get; } = [];
        public long Date { get; set; }
        public string Picture { get; set; } = "";
    }

    public PageServer()
    {
        using var text = new StreamReader(typeof(PageServer).Assembly.GetManifestResourceStream("pages.txt")!);
        // This page is not in the dictionary, so lines before the first heading are dropped.
        var page = new Page("");
        while (text.ReadLine() is { } line)
        {
            // Only the first ": " splits, so "# a/en: News: today" names "a/en" with the title
            // "News: today". A heading without one becomes a paragraph, and a repeated name
            // throws.
            if (line.StartsWith("# ") && line[2..].Split(": ", 2) is [var name, var title])
                pages.Add(name, page = new Page(title));
            else if (line.Split(' ') is ["@", var date, var picture])
                (page.Date, page.Picture) = (NetTimer.ToSec(DateTime.Parse(date, CultureInfo.InvariantCulture)), picture);
            else if (line.Length > 0)
                page.Paragraphs.Add(line);
        }
    }

    /// <summary>A page or a list, in the language that is asked for if there is such an edition.</summary>
    public Answer? Answer(Question question)
    {
        string language = question["lang"];
        if (question.Path is SupportFolder + "questions" or SupportFolder + "news")
            return List(Series(question.Path[SupportFolder.Length..], language).Select(ToArticle));
        if (!question.Path.StartsWith(Folder, StringComparison.Ordinal))
            return null;
        string name = question.Path[Folder.Length..].TrimEnd('/');
        // For "menu" in "ko" this tries "menu/ko" and then plain "menu". Unlike Series, it does
        // not fall back to the English edition.
        if (!pages.TryGetValue($"{name}/{language}", out var page) && !pages.TryGetValue(name, out page))
            return null;
        var below = name == NoticeBoard ? Series("news", language).Select(entry => entry.Page) : [];
        return LocalWorld.Answer.Text("text/html", Write(page, below));
    }

    /// <summary>A list as the support service sends it.</summary>
    public static Answer List(IEnumerable<SupportArticle> articles) =>
        LocalWorld.Answer.Text("application/json", SupportArticle.Write(articles));

    /// <summary>The pages named "series/id/language", in the order of the file.</summary>
    IEnumerable<(string Id, Page Page)> Series(string series, string language)
    {
        foreach (var (name, page) in pages)
        {
            // The English edition decides which entries exist and where they stand, so each id
            // comes once. With "news/7/en" and "news/7/ko", a question in "ko" gets the Korean
            // page under the id "news/7". An entry without an English edition is left out.
            if (name.Split('/') is [var first, var id, FallbackLanguage] && first == series)
                yield return ($"{series}/{id}", pages.GetValueOrDefault($"{series}/{id}/{language}") ?? page);
        }
    }

    static SupportArticle ToArticle((string Id, Page Page) entry) =>
        new(entry.Id, entry.Page.Title, string.Join("\n\n", entry.Page.Paragraphs), entry.Page.Date, entry.Page.Picture);

    static string Write(Page page, IEnumerable<Page> below)
    {
        // With two dollar signs, single braces are plain CSS and double ones insert a value.
        var html = new StringBuilder($$"""
            <!doctype html>
            <html>
            <head>
            <meta charset="utf-8"><meta name="viewport" content="width=device-width">
            <title>{{WebUtility.HtmlEncode(page.Title)}}</title>
            <style>
            body { margin: 0; background: #12384f; color: #24313a; font: 17px/1.6 "Open Sans", "Pretendard", sans-serif }
            main { max-width: 40em; margin: 2em auto; padding: 1.2em 2em 2em; background: #f7f3e8; border-radius: 14px }
            h1 { font-size: 1.5em; color: #12384f }
            h2 { font-size: 1.2em; color: #12384f; margin-top: 1.6em }
            </style>
            </head>
            <body><main>

            """);
        foreach (var section in below.Prepend(page))
        {
            // The comparison is by reference, so just the page itself gets the main heading, even
            // if a section has the same title.
            Add(section == page ? "h1" : "h2", section.Title);
            section.Paragraphs.ForEach(paragraph => Add("p", paragraph));
        }
        return html.Append("</main></body>\n</html>\n").ToString();

        // Encoding makes characters such as "<" in the page file show as text, so paragraphs
        // cannot carry markup.
        void Add(string tag, string text) => html.Append($"<{tag}>{WebUtility.HtmlEncode(text)}</{tag}>\n");
    }
}
