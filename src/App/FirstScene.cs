using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.App;

/// <summary>The first objects that the program makes on the stage: from there on the game runs.</summary>
public static class FirstScene
{
    /// <summary>Begins the game itself.</summary>
    public static void Begin(GameHost host)
    {
        host.FindServers();
        Entry.Start(host.Settings.HasTools ? static () => Workshop.Install(PageSamples.Open) : null)
            .mainInfo.showsIntro = host.Settings.ShowsIntro;
    }

    /// <summary>Shows all controls, and a dialog to try them, without the game around them.</summary>
    public static void BeginControls(GameHost host)
    {
        Content.LoadTables();
        Content.OpenPage("kit");
        var dialog = Content.OpenPage("tryout");
        dialog.Get<Scope>()!.Find<Button>("_close")!.Clicked = () => dialog.Get<Animator>()!.SetTrigger("close");
    }

    /// <summary>Begins a battle against an island, or one from the file of a record, without an account.</summary>
    public static Action<GameHost> BeginBattle(string what, int hqLevel, string? deck) => _ =>
    {
        GameContext.Of<DeviceSettings>().PackageFolder = Content.Folder;
        Entry.Start(new SkirmishScene(what, hqLevel, deck?.Split(',') ?? []).Install).mainInfo.testNoFilm = true;
    };
}
