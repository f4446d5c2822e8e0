using Orvo.App;

namespace Orvo.Benchmarks;

/// <summary>The whole program with a page on which nothing happens.</summary>
static class ProgramFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("program"))
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = static _ => Content.OpenPage("kit") });
        host.Run(frames: 60);
        bench.Time("program: frame in which nothing happens", 0.5, 100, host.RunFrame, mayAllocate: false);
    }
}
