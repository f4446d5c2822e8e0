using Orvo.Game;

namespace Orvo.App;

/// <summary>Starts the game for tools that set up battles and take their steps themselves.</summary>
public static class Skirmishes
{
    /// <summary>
    /// Starts a game and returns when all its content is loaded. Without a screen, no objects are made that only show something.
    /// </summary>
    public static GameHost Start(HostSettings settings)
    {
        var scene = new Skirmish.WaitingScene();
        var host = new GameHost(settings with
        {
            IsPretended = true,
            Begin = _ =>
            {
                GameContext.Of<DeviceSettings>().PackageFolder = Content.Folder;
                Entry.Start(() =>
                {
                    Director.tutorial.SetServerTutorialId(0x1FF);
                    Director.AddScene(OrvoC.Scenes.Title, scene);
                }).mainInfo.testNoFilm = true;
            },
        })
        { IsDrawing = false };
        while (!scene.IsReady)
            host.RunFrame();
        host.Stage.HasPicture = settings.Screen != Screen.None;
        if (host.Stage.HasPicture)
            Skirmish.Finish(Director.fx.Initialize(town: false, battle: true, worldmap: false));
        return host;
    }
}
