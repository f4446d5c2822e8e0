using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures whole frames without a graphics card, interface included: the largest town, and a raid under its fog and in the thick
/// of it. The main thread transforms all triangles, and the other threads fill the pixels. Only the elapsed time needs idle
/// cores.
/// </summary>
static class SoftwareFigures
{
    const int Frames = 20;

    public static void Run(Bench bench)
    {
        if (!bench.Wants("software:") || Bench.IsDriverEmpty)
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = FirstScene.Begin });
        var pilot = new Pilot(host);
        pilot.SetWorld(null, "town=Nerea", "fuel=200");
        pilot.SettleInTown();
        Measure("town");
        pilot.SetOut(Sortie.Raid);
        pilot.AwaitBattle();
        Measure("fog");
        pilot.Fight(40);
        Measure("battle");

        void Measure(string scene)
        {
            var renderer = host.Stage.Parts.Get<ScenePicture>().Renderer!;
            foreach (var (quality, size, limit) in new[] { (Quality.Plain, "half", 17), (Quality.Sharp, "full", 20) })
            {
                (renderer.Quality, host.IsDrawing) = (quality, true);
                Draw();
                Print(bench, $"software: {scene}, {size} size", limit, host.Gpu, Draw);
                host.IsDrawing = false;
            }
        }

        void Draw()
        {
            host.RunFrame();
            host.Gpu.Finish();
        }
    }

    static void Print(Bench bench, string name, double limit, Gpu gpu, Action draw)
    {
        var (wall, own) = (new double[Frames], new double[Frames]);
        var allBefore = Environment.CpuUsage.TotalTime;
        for (int i = 0; i < Frames; i++)
        {
            gpu.ResetCounters();
            var (wallBefore, ownBefore) = (Bench.ElapsedTime, Bench.OwnTime);
            draw();
            (wall[i], own[i]) = (Bench.ElapsedTime - wallBefore, Bench.OwnTime - ownBefore);
        }
        double all = (Environment.CpuUsage.TotalTime - allBefore).TotalMilliseconds / Frames;
        bench.Print(name, Bench.Median(wall), "ms", limit);
        bench.Print(name + ", main thread", Bench.Median(own), "ms", 8);
        bench.Print(name + ", all threads", all, "ms", 100);
        bench.Print(name + ", triangles", gpu.Triangles, "", 80_000);
    }
}
