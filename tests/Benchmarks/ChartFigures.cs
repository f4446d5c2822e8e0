using Orvo.App;
using Orvo.Game;

namespace Orvo.Benchmarks;

/// <summary>Measures the sea chart of a player who has won half of it, in the whole program.</summary>
static class ChartFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("chart:"))
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = FirstScene.Begin });
        var pilot = new Pilot(host);
        pilot.SetWorld(null, "town=Nerea", "stages=30");
        pilot.SettleInTown();
        pilot.OpenChart();
        pilot.Sleep(3);
        host.IsDrawing = true;
        bench.Time("chart: a frame at rest", 0.06, 200, Frame, mayAllocate: false);

        var chart = Director.worldSupervisor;
        int frame = 0;
        bench.Time("chart: a frame of turning", 0.1, 1600, () =>
        {
            chart.TurnTo(int.Abs(frame++ % 1600 - 800)); // from end to end and back, an island every quarter of a second
            Frame();
        });

        void Frame()
        {
            Director.ResetKickOut();
            host.RunFrame();
        }
    }
}
