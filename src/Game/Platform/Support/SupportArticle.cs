namespace Orvo.Game;

/// <summary>The lists that the support service keeps. Each is the last name of an address, in lower case.</summary>
public enum SupportList { Questions, News, Replies }

/// <summary>A question with its answer, a piece of news, or a reply to the player. Lists of them travel as JSON.</summary>
/// <param name="Id">The same in every language.</param>
/// <param name="Title">Empty for a reply.</param>
/// <param name="Text">Paragraphs, with an empty line between them.</param>
/// <param name="Date">Unix seconds; 0 for a question.</param>
/// <param name="Picture">The key of one of the page's pictures; empty for none.</param>
public sealed record SupportArticle(string Id, string Title, string Text, long Date = 0, string Picture = "")
{
    /// <summary>The page makes a row for each article, so a server must not send any number of them.</summary>
    const int MostInList = 50;

    public static string Write(IEnumerable<SupportArticle> articles) => JSONNode.Array(articles, article => JSONNode.Object(
        ("id", article.Id), ("title", article.Title), ("text", article.Text), ("date", article.Date),
        ("picture", article.Picture))).ToString();

    /// <summary>Null for a text that is no list.</summary>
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
