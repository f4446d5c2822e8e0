using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.App;

/// <summary>Where the program hands over to the game.</summary>
public static class FirstScene
{
    /// <summary>The game itself.</summary>
    public static void Begin(GameHost host)
    {
        host.FindServers();
        Entry.Start(host.Settings.HasTools ? static () => Workshop.Install(PageSamples.Open) : null)
            .mainInfo.showsIntro = host.Settings.ShowsIntro;
    }

    /// <summary>All controls to see, and a dialog to try them, without the game around them.</summary>
    public static void BeginControls(GameHost host)
    {
        Content.LoadTables();
        Content.OpenPage("kit");
        var dialog = Content.OpenPage("tryout");
        dialog.Get<Scope>()!.Find<Button>("_close")!.Clicked = () => dialog.Get<Animator>()!.SetTrigger("close");
    }

    /// <summary>A battle against an island, or from the file of a record, without an account.</summary>
    public static Action<GameHost> BeginBattle(string what, int hqLevel, string? deck) => _ =>
    {
        GameContext.Of<DeviceSettings>().PackageFolder = Content.Folder;
        Entry.Start(new SkirmishScene(what, hqLevel, deck?.Split(',') ?? []).Install).mainInfo.testNoFilm = true;
    };
}
