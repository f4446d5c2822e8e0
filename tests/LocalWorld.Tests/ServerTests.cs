using System.Net;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

public sealed class ServerTests : IDisposable
{
    static readonly HttpClient browser = new();

    readonly ServedGame game = new();

    public void Dispose() => game.Dispose();

    static HttpResponseMessage Get(string address) => browser.GetAsync(address, TestContext.Current.CancellationToken).Result;

    static string Read(string address) => Get(address).EnsureSuccessStatusCode().Content.ReadAsStringAsync().Result;

    [Theory]
    [InlineData("KR", "개인정보")]
    [InlineData("FR", "Privacy")]
    public void Every_link_of_the_game_leads_to_a_page(string country, string privacy)
    {
        GameContext.Of<DeviceLocale>().Country = country;
        Assert.Contains(privacy, Read(Service.URL.PRIVACY));
        string[] links =
        [
            Service.URL.TERMS_OF_SERVICE, Service.URL.COMMON_TERMS, Service.URL.COMMON_PRIVACY, Service.URL.FORUM,
            Service.URL.FORUM_KOREAN, Service.URL.AGREEMENT, Service.URL.NoticeUrl + "?lang=ko",
            GameContext.Of<AddressOpener>().StorePage,
            GameContext.Of<ServiceSettings>().HelpDesk + "?game_name=orvo",
        ];
        Assert.All(links, link => Assert.Contains("<h1>", Read(link)));
        Assert.Contains("공지사항", Read(Service.URL.NoticeUrl + "?lang=ko"));
    }

    [Theory]
    [InlineData("/")]
    [InlineData("/pages/nothing")]
    [InlineData("/Live/Window/nothing.qzz")]
    [InlineData("/Live/Window/..%2f..%2fworld.txt")]
    [InlineData("/Live/Window/%2fetc%2fpasswd")]
    [InlineData("/Live/Window/")]
    public void Nothing_else_is_given_away(string path)
    {
        File.WriteAllText(game.ConditionFile, "line = steady");
        Assert.Equal(HttpStatusCode.NotFound, Get(GameContext.Of<ServiceSettings>().Content + path).StatusCode);
    }

    [Fact]
    public void All_devices_get_the_same_packages()
    {
        game.Publish(new FILE.Resource());
        string file = "/" + Path.GetFileName(game.Shelf) + "/resources.json";
        Assert.Equal(Read(Service.URL.CDN + "/Live/Window" + file), Read(Service.URL.CDN + "/Live/Android" + file));
    }

    [Fact]
    public void Conditions_change_while_the_game_runs()
    {
        game.Run(Kernel.service.CheckGameService());
        Assert.Equal(Service.ServiceCode.RUN, Kernel.service.serviceCode);
        File.WriteAllText(game.ConditionFile, "# until tomorrow\nservice = maintenance\nminutes = 90\n");
        game.Run(Kernel.service.CheckGameService());
        Assert.Equal(Service.ServiceCode.MAINTENANCE, Kernel.service.serviceCode);
        Assert.Contains("90", Kernel.service.globalMessage);
        File.WriteAllText(game.ConditionFile, "service = asleep");
        game.Run(Kernel.service.CheckGameService());
        Assert.Equal(Service.ServiceCode.RUN, Kernel.service.serviceCode);
        Assert.Contains(game.Log, line => line.Contains("\"asleep\" is none of open, maintenance"));
    }

    [Fact]
    public void Two_worlds_live_side_by_side()
    {
        using var other = new LocalWorldHost(Stage.Current.Clock, Stage.Current.Log);
        Assert.NotEqual(game.World.Endpoint, other.Endpoint);
        Assert.Contains("<h1>", Read($"http://{other.Endpoint}/pages/forum"));
    }
}
