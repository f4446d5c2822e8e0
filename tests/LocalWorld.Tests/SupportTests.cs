using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>The lists of the support service.</summary>
public sealed class SupportTests : IDisposable
{
    readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    /// <summary>Requests a list; null if that is refused.</summary>
    List<SupportArticle>? Fetch(string list, string cookie = "")
    {
        var form = new FormFields();
        form.Add(PK.COOKIE, cookie);
        using var web = WebCall.MakeClient();
        using var request = new HttpRequestMessage(HttpMethod.Post, $"http://{world.Host.Endpoint}/support/{list}");
        request.Content = form.ToContent();
        using var response = web.Send(request);
        return SupportArticle.Read(new StreamReader(response.Content.ReadAsStream()).ReadToEnd());
    }

    [Theory]
    [InlineData("questions", 8)]
    [InlineData("news", 3)]
    public void Every_article_is_there_in_both_languages(string list, int count)
    {
        var (english, korean) = (Fetch($"{list}?lang=en")!, Fetch($"{list}?lang=ko")!);
        Assert.Equal(count, english.Count);
        Assert.Equal(english, Fetch($"{list}?lang=fr"));
        Assert.All(english.Zip(korean), pair =>
        {
            Assert.Equal(pair.First, pair.Second with { Title = pair.First.Title, Text = pair.First.Text });
            Assert.Matches("[가-힣]", pair.Second.Text);
            Assert.Equal(list == "news", pair.First.Date != 0);
        });
    }

    [Fact]
    public void Replies_are_read_only_with_the_players_own_login()
    {
        world.Host.Order("reply=First", "reply=2 + 2 = 4");
        string old = world.Me.Cookie;
        world.Me.LogIn();
        Assert.Equal(["2 + 2 = 4", "First"], Fetch("replies", world.Me.Cookie)!.Select(reply => reply.Text));
        var other = world.NewCaller();
        other.LogIn();
        Assert.Empty(Fetch("replies", other.Cookie)!);
        Assert.All([old, "", "1001"], cookie => Assert.Null(Fetch("replies", cookie)));
    }
}
