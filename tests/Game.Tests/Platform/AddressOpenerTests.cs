/*
 * Each case hands one address to AddressOpener.OpenURL and compares the expected page with what a
 * captured Opener received, where null stands for nothing opened. Context and stage are new for
 * each case, since xUnit builds the class anew.
 */
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class AddressOpenerTests : IDisposable
{
    readonly GameContext context = new();
    readonly Stage stage = new(new PretendedClock());

    public void Dispose()
    {
        stage.Dispose();
        context.Dispose();
    }

    [Theory]
    [InlineData("https://example.org/a?b=1 2", "https://example.org/a?b=1%202")]
    [InlineData("market://details?id=x", "http://store/?id=x")]
    [InlineData("file:///etc/passwd", null)]
    [InlineData("/bin/sh", null)]
    [InlineData("javascript:alert(1)", null)]
    [InlineData("--help", null)]
    [InlineData("", null)]
    public void Only_pages_are_handed_to_the_system(string address, string? expected)
    {
        string? opened = null;
        var opener = GameContext.Of<AddressOpener>();
        opener.Opener = page => opened = page;
        // A market address is led here: only its query, id=x, is kept and put behind this page.
        opener.StorePage = "http://store/";
        stage.Log.Listener = _ => { };
        AddressOpener.OpenURL(address);
        Assert.Equal(expected, opened);
    }
}
