using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>The largest town there is, in the whole program: the way into it, a frame at rest, and the answer to a tap.</summary>
static class TownFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("town:"))
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = FirstScene.Begin });
        var pilot = new Pilot(host);
        pilot.SetWorld(null, "town=Nerea");
        pilot.SignIn();
        host.IsDrawing = true;
        bench.Print("town: built behind the curtain, the first time", Enter(host), "ms", 1000);
        pilot.SetWorld(null, "skip=1d"); // every producer is full, and has its balloon
        var entries = new double[5];
        for (int i = 0; i < entries.Length; i++)
        {
            SystemUI.GoToTitleScene();
            while (Director.curSceneKey != OrvoC.Scenes.Title)
                host.RunFrame();
            entries[i] = Enter(host);
        }
        bench.Print("town: built behind the curtain", Bench.Median(entries), "ms", 1000);

        pilot.SettleInTown();
        pilot.Sleep(10);
        bench.Time("town: a frame at rest", 1, 200, Rest);

        // A sound that begins and a walker who picks a new way do allocate; the frames between them must not.
        var bytes = new double[3600];
        for (int i = 0; i < bytes.Length; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            Rest();
            bytes[i] = GC.GetAllocatedBytesForCurrentThread() - before;
        }
        bench.Print("town: frames at rest that allocate", bytes.Count(count => count > 0) * 100.0 / bytes.Length, "%", 3);

        var hq = Director.town.hqController!.actor;
        bench.Time("town: the frame of a tap that selects", 2, 20, () =>
        {
            Director.selection = null;
            Director.town.ClickBuilding(hq);
            host.RunFrame();
        });

        void Rest()
        {
            Director.ResetKickOut();
            host.RunFrame();
        }
    }

    /// <summary>
    /// Runs into a scene that was asked for, and tells how long the curtain stays closed for a player, to whom no frame is shorter
    /// than a sixtieth of a second. Closing and opening take their second each, however fast it is built.
    /// </summary>
    public static double Enter(GameHost host, OrvoC.Scenes scene = OrvoC.Scenes.Town)
    {
        while (Director.curSceneKey != scene)
            host.RunFrame();
        var curtain = ((Component)Director.currSceneChanger!).Object.Get<CanvasGroup>()!;
        double closed = 0;
        while (Director.sceneChanging)
        {
            double start = Bench.OwnTime;
            host.RunFrame();
            if (curtain.Alpha == 1)
                closed += double.Max(Bench.OwnTime - start, host.Stage.Clock.RealDelta * 1000);
        }
        return closed;
    }
}
