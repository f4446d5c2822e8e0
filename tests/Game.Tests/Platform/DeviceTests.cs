/*
 * Sets a locale, a time zone or a folder of shipped pages in a fresh context, then reads back what
 * PluginDevice reports or which texts a web view holds. The settings have to be in place before
 * PluginDevice.Initialize or CreateWebView is called.
 */
using Orvo.Runtime;

namespace Orvo.Game.Tests;

/// <summary>Tests what the device reports of itself, and what it shows without a server.</summary>
public sealed class DeviceTests
{
    [Theory]
    [InlineData("ko_KR", 9, "KR KOR South Korea, ko Korean, 32400000 9")]
    [InlineData("pt-BR.UTF-8", -3.5, "BR BRA Brazil, pt Portuguese, -12600000 -3")]
    [InlineData("mi_TV", 0, "TV TV TV, mi Unknown, 0 0")]
    public void The_device_knows_nothing_until_it_is_initialized(string locale, double hours, string told)
    {
        using var context = new GameContext();
        GameContext.Of<DeviceLocale>().Set(locale);
        // The offset is told in milliseconds: -3.5 hours give -12,600,000, while the whole hours
        // are cut towards zero, to -3.
        GameContext.Of<ServerClock>().Zone = TimeZoneInfo.CreateCustomTimeZone("Here", TimeSpan.FromHours(hours), "Here", "Here");
        Assert.Equal((OS_TYPE.ETC, null, null), (PluginDevice.osType, PluginDevice.countryISO3, PluginDevice.timeZoneID));
        PluginDevice.Initialize();
        Assert.Equal(
            told,
            $"{PluginDevice.countryCode} {PluginDevice.countryISO3} {PluginDevice.countryDisplay}, {PluginDevice.languageCode} "
                + $"{PluginDevice.languageDiplay}, {PluginDevice.timeZoneOffset} {PluginDevice.timeZoneOffsetHour}");
    }

    /// <summary>
    /// A folder in front of the name counts for nothing, so "../sea rules.html" shows the same
    /// page.
    /// </summary>
    [Theory]
    [InlineData("sea rules.html", "Rules|Be kind.")]
    [InlineData("../sea rules.html", "Rules|Be kind.")]
    [InlineData("missing.html", "")]
    public void A_web_view_shows_a_page_that_came_with_the_program(string name, string words)
    {
        string shipped = Directory.CreateTempSubdirectory("orvo-shipped-").FullName;
        File.WriteAllText(Path.Combine(shipped, "sea rules.html"), "<h1>Rules</h1>Be kind.");
        File.WriteAllText(Path.Combine(shipped, "sea rules.jpg"), "");
        using var game = new TestGame();
        GameContext.Of<DeviceSettings>().StreamingFolder = shipped;
        var task = Director.PlayTask(Director.webView.CreateWebView(name, new Rect(0, 0, 400, 300), null).CreateWebView());
        // The page is loaded over frames, so the stage is driven until its clock reaches 10 before
        // any text is read.
        while (game.Stage.Clock.Time < 10)
            game.Stage.RunFrame();
        var texts = SystemUI.canvas.Object.GetInChildren<WebPage>()!.Object.GetInChildren<ScrollView>()!.Object;
        Assert.Equal(words, string.Join("|", texts.GetAllInChildren<Text>().Select(text => text.Value)));
        // A missing page ends as a fault of the task, not as an exception in this test; the other
        // cases must not have that fault.
        Assert.Equal(words == "", task?.Fault is FileNotFoundException);
        Directory.Delete(shipped, recursive: true);
    }
}
