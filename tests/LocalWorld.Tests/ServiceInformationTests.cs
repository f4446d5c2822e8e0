using Orvo.Game;
using Code = Orvo.Game.Service.ServiceCode;

namespace Orvo.LocalWorld.Tests;

public sealed class ServiceInformationTests : IDisposable
{
    readonly ServedGame game = new();

    public ServiceInformationTests() =>
        GameContext.Of<ServerClock>().Zone = TimeZoneInfo.CreateCustomTimeZone("+9", TimeSpan.FromHours(9), "", "");

    public void Dispose() => game.Dispose();

    static ServiceManager Read(string json)
    {
        Kernel.service.VKXServiceResultParse(json.Replace('\'', '"'));
        return Kernel.service;
    }

    [Theory]
    [InlineData("", "built-in 0.5.0.1.r1 http://s/")]
    [InlineData("http://c", "built-in 0.5.0.1.r1 http://s/")]
    [InlineData("http://c,1.2.3.4.r5", "http://c 1.2.3.4.r5 http://s/")]
    [InlineData(",1.2.3.4.r5,market://m", "built-in 1.2.3.4.r5 market://m")]
    [InlineData("http://c,,", "http://c 0.5.0.1.r1 http://s/")]
    [InlineData("a,b,c,d", "built-in 0.5.0.1.r1 http://s/")]
    public void An_answer_tells_where_everything_is(string ext, string expected)
    {
        GameContext.Of<ServiceSettings>().Content = "built-in";
        var read = Read($"{{'Code':0,'Url':'http://s/','ext':'{ext}'}}");
        Assert.Equal(expected, $"{read.urlCDN} {read.targetVersion.ToNameString()} {read.urlMarket}");
        Assert.Equal((Code.RUN, "http://s/", Service.ServiceVersionCode.ERROR_CODE),
            (read.serviceCode, read.urlServer, read.serviceVersionCode));
    }

    // The game's clock stands at 12:00:00 UTC, and the player lives nine hours east.
    [Theory]
    [InlineData("{0} min, {1:HH:mm}", "2026-01-01 13:30:29", "90 min, 22:30")]
    [InlineData("{0} min", "2026-01-01 11:58:00", "-2 min")]
    [InlineData("until {1:yyyy}", "9999-12-31 23:59:59", "until 9999")]
    [InlineData("{0} {2}", "2026-01-01 13:00:00", "60 {2}")]
    [InlineData("back soon {", "2026-01-01 13:00:00", "back soon {")]
    [InlineData("{0} min", "soon", "{0} min")]
    public void A_maintenance_text_tells_when_it_ends(string text, string end, string expected) => Assert.Equal(expected, Read(
        $"{{'Code':1,'globalMsg':{{'maintenance':{{'utcEndTime':'{end}','messages':{{'en':'{text}','ko':'!'}}}}}}}}")
        .globalMessage);

    [Theory]
    [InlineData(1, "{}", "")]
    [InlineData(2, "{}", "SYSTEM_UPDATE_DESC_NEWVERSION")]
    [InlineData(2, "{'marketUpdate':{'messages':{'en':'new','ko':'새'}}}", "새")]
    [InlineData(0, "{'marketUpdate':{'messages':{'ko':'새'}}}", "")]
    public void Texts_come_in_the_language_of_the_player(int code, string message, string expected)
    {
        Options.language = "Korean";
        Assert.Equal(LocalHelper.GetText(expected), Read($"{{'Code':{code},'globalMsg':{message}}}").globalMessage);
    }

    [Theory]
    [InlineData("-2", Code.MAINTENANCE)] // says nothing, and changes nothing
    [InlineData("", Code.ERROR)]
    [InlineData("<b>no</b>", Code.ERROR)]
    [InlineData("{'Code':", Code.ERROR)]
    [InlineData("[1]", Code.ERROR)]
    public void What_is_no_answer_counts_as_none(string text, Code expected)
    {
        Read("{'Code':1}");
        Assert.Equal(expected, Read(text).serviceCode);
    }

    [Theory]
    [InlineData(LineState.Steady, Code.RUN)]
    [InlineData(LineState.Slow, Code.ERROR)] // slower than this game's patience
    [InlineData(LineState.Breaking, Code.ERROR)]
    [InlineData(LineState.Silent, Code.ERROR)]
    [InlineData(LineState.Down, Code.ERROR)]
    [InlineData(LineState.Garbled, Code.ERROR)]
    public void A_bad_line_is_told_from_a_closed_game(LineState line, Code expected)
    {
        game.Set(new Conditions { Line = line });
        game.Run(Kernel.service.CheckGameService());
        Assert.Equal(expected, Kernel.service.serviceCode);
        game.Set(new Conditions());
        game.Run(Kernel.service.CheckGameService());
        Assert.Equal(Code.RUN, Kernel.service.serviceCode);
        Assert.EndsWith("/Live/Window/000.005.000.0000001.r0000007/resources.json", Kernel.service.urlResourcesFile);
    }
}
