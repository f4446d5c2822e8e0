using Orvo.App;
using Orvo.Game;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures a whole frame of the title where the processor draws it. The elapsed time counts, so measure on idle cores only.
/// </summary>
static class TitleFigures
{
    public static void Run(Bench bench)
    {
        const string name = "picture: title, in software";
        if (!bench.Wants(name) || Bench.IsDriverEmpty)
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = FirstScene.Begin });
        host.IsDrawing = false;
        while (!Director.initialized || SystemUI.canvas.Object.GetInChildren<UISys_SignUp>() is not { isShow: true })
        {
            host.RunFrame();
            if (Director.initialized && SystemUI.IsShowMessage())
                SystemUI.ExecuteMessage();
        }
        host.Run(frames: 300);
        host.IsDrawing = true;
        bench.Time(name, 25, 10, () =>
        {
            host.RunFrame();
            host.Gpu.Finish();
        }, byTheWall: true);
    }
}
