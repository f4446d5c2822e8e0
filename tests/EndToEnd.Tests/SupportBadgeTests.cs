using Orvo.App;
using Orvo.Game;

namespace Orvo.EndToEnd.Tests;

/// <summary>Tests the badges for unread news and replies, with the real servers.</summary>
public sealed class SupportBadgeTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("orvo-support-").FullName;
    readonly Pilot pilot;

    public SupportBadgeTests() => pilot = new Pilot(new GameHost(new HostSettings
    {
        Screen = Screen.None, DataFolder = folder, IsPretended = true, Begin = FirstScene.Begin,
    }));

    public void Dispose()
    {
        pilot.Host.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    void Follow(string steps) => Assert.Null(new Walk("steps", steps + "\nsleep 0.5").Follow(pilot));

    static bool IsLit(string page, string mark) => Director.ui.GetUI(page)!.Object.GetAllInChildren<Runtime.Image>()
        .Any(image => image.Object.Name == mark);

    [Fact]
    public void What_was_not_opened_yet_is_marked_also_after_a_restart()
    {
        Follow("town");
        Assert.Equal(3, Director.my!.zephNews.newCount);
        Follow("click btnMeta\nclick btnZephNews\nclick \"The harbour is open\"\nrestart\ntown");
        Assert.Equal(1, Director.my!.zephNews.newCount);
        Follow("click btnMeta\nclick btnZephNews\nwait \"Fishermen report\"\nclick _btnClose");
        Assert.Equal(0, Director.my.zephNews.newCount);

        Follow("click btnOption\nclick \"Help\"");
        Assert.False(IsLit("ui_optionN", "img_csAlram"));
        Follow("world \"reply=Your gull is found.\"\nclick \"Game\"\nclick \"Help\"");
        Assert.True(IsLit("ui_optionN", "img_csAlram"));
        Follow("click bt_cs\nwait \"Your gull is found.\"\nkey escape");
        Assert.False(IsLit("ui_optionN", "img_csAlram"));
    }
}
