namespace Orvo.Game;

/// <summary>The lists of the support service. The name in lower case is the last part of a list's address.</summary>
public enum SupportList { Questions, News, Replies }

/// <summary>A question with its answer, a piece of news, or a reply to the player. Lists of them are sent as JSON.</summary>
/// <param name="Id">The article's id, which is the same in every language.</param>
/// <param name="Title">The title; empty for a reply.</param>
/// <param name="Text">The paragraphs, with an empty line between them.</param>
/// <param name="Date">The date in Unix seconds; 0 for a question.</param>
/// <param name="Picture">The key of one of the page's pictures; empty for none.</param>
public sealed record SupportArticle(string Id, string Title, string Text, long Date = 0, string Picture = "")
{
    /// <summary>
    /// The most articles that are read from a list. The page makes a row for each, so a server must not send any number of them.
    /// </summary>
    const int MostInList = 50;

    public static string Write(IEnumerable<SupportArticle> articles) => JSONNode.Array(articles, article => JSONNode.Object(
        ("id", article.Id), ("title", article.Title), ("text", article.Text), ("date", article.Date),
        ("picture", article.Picture))).ToString();

    /// <summary>Parses a list of articles; null if the text is no list.</summary>
    public static List<SupportArticle>? Read(string json)
    {
        try
        {
            return JSONNode.Parse(json) is { IsArray: true } list ? [.. list.Items.Take(MostInList).Select(Read)] : null;
        }
        catch (FormatException)
        {
            return null;
        }
    }

    static SupportArticle Read(JSONNode node) =>
        new(node["id"].Text, node["title"].Text, node["text"].Text, node["date"].Long, node["picture"].Text);
}
