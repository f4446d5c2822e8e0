using System.Diagnostics;
using Orvo.App;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures how long a player waits for the largest page when it opens for the first time: its texts, icons and letters are all
/// new.
/// </summary>
static class PageFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("page"))
            return;
        var runs = new double[5];
        for (int i = 0; i < runs.Length; i++)
        {
            using var host = new GameHost(
                new HostSettings { Screen = Screen.Hidden, IsPretended = true, Begin = static _ => Content.OpenPage("tryout") });
            host.Run(frames: 30);
            long start = Stopwatch.GetTimestamp();
            Content.OpenPage("kit");
            host.RunFrame();
            runs[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        bench.Print("page: first opening of the largest", Bench.Median(runs), "ms", 50);
    }
}
