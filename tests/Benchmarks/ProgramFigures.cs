using Orvo.App;
using Orvo.Game;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the whole program with a page on which nothing happens, drawn by itself and as a scene of the game.
/// </summary>
static class ProgramFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("program"))
            return;
        using (var host = new GameHost(
            new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = static _ => Content.OpenPage("kit") }))
        {
            host.Run(frames: 60);
            bench.Time("program: frame in which nothing happens", 0.03, 100, host.RunFrame, mayAllocate: false);
        }
        using (var host = new GameHost(
            new HostSettings { Screen = Screen.None, IsPretended = true, Begin = BeginEmpty }))
        {
            RunUntilIn(OrvoC.Scenes.Title, host);
            bench.Time("program: kernel, director and scene at rest", 0.01, 100, host.RunFrame, mayAllocate: false);
        }
    }

    sealed class EmptyScene : SceneBase;

    static void BeginEmpty(GameHost host) => Entry.Start(static () =>
    {
        Director.tutorial.SetServerTutorialId(0x1FF);
        Director.AddScene(OrvoC.Scenes.Title, new EmptyScene());
    });

    static void RunUntilIn(OrvoC.Scenes scene, GameHost host)
    {
        while (Director.curSceneKey != scene || Director.sceneChanging)
            host.RunFrame();
    }
}
