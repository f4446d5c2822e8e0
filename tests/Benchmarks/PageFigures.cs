using System.Diagnostics;
using Orvo.App;

namespace Orvo.Benchmarks;

/// <summary>How long a player waits for a page that was never open before, in a program that has shown others.</summary>
static class PageFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("page"))
            return;
        using var host = new GameHost(new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = static _ => Content.OpenPage("tryout") });
        host.Run(frames: 30);
        long start = Stopwatch.GetTimestamp();
        Content.OpenPage("kit");
        host.RunFrame();
        bench.Print("page: first opening of the largest", Stopwatch.GetElapsedTime(start).TotalMilliseconds, "ms", 50);
    }
}
