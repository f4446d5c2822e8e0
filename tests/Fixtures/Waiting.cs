using System.Diagnostics;
using Orvo.Runtime;

namespace Orvo.Fixtures;

public static class Waiting
{
    /// <summary>Runs frames until something is reached. It fails after five minutes, which is long on any machine.</summary>
    public static void RunUntil(this Stage stage, Func<bool> isReached)
    {
        for (var time = Stopwatch.StartNew(); !isReached(); stage.RunFrame())
            Assert.True(time.Elapsed.TotalMinutes < 5, "What the test waits for does not come.");
    }
}
