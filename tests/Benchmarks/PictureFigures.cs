using System.Diagnostics;
using System.Numerics;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures the drawing of the living island: the program's own work with a driver that draws nothing, or all of it in software.
/// </summary>
static class PictureFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("picture"))
            return;
        using var window = new Window("Benchmarks", 1280, 720, hidden: true);
        using var stage = new Stage();
        Assets.Current.AddTypes(typeof(IslandPlan).Assembly, "Orvo.Game");
        long start = Stopwatch.GetTimestamp();
        var package = AssetPackage.Open(Path.Combine(AppContext.BaseDirectory, "content", "builtin.qzp"))!;
        var shelf = new ModelShelf(package);
        using var renderer = new SceneRenderer(stage, window.Gpu) { Quality = Quality.Full };
        new PlannedTown(package.Find<IslandPlan>("island")!, shelf).MakeNow();
        var camera = AddCamera();
        stage.RunFrame();
        renderer.Draw();
        window.Gpu.Finish();
        bench.Print("picture: island stands", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms", 1000);

        bool isEmpty = Bench.IsDriverEmpty;
        if (isEmpty)
        {
            bench.Time("picture: island, still camera", 0.06, 300, Frame, mayAllocate: false);
            bench.Time("picture: island, moving camera", 0.1, 300, MovingFrame, mayAllocate: false);
        }
        window.Gpu.ResetCounters();
        Frame();
        bench.Print("picture: draw calls", window.Gpu.DrawCalls, "", 200);
        if (isEmpty)
            return;
        renderer.Quality = Quality.Plain;
        bench.Time("picture: island, plain, in software", 17, 8, () =>
        {
            Frame();
            window.Gpu.Finish();
        }, byTheWall: true);

        void Frame()
        {
            stage.RunFrame();
            renderer.Draw();
        }

        void MovingFrame()
        {
            camera.Object.Position += new Vector3(0.0001f, 0, 0);
            Frame();
        }
    }

    static Camera AddCamera()
    {
        var camera = new SceneObject("camera").Add(new Camera { Near = 4.8f, Far = 560 });
        camera.Object.Rotation = Angles.Rotation(48, 45, 0);
        camera.Object.Position = new Vector3(10, 0, 21.6f) - camera.Forward * 40;
        return camera;
    }
}
