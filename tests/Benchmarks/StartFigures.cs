/*
 * Launches the program five times with zero frames and reports the median time from launch to
 * exit, so shutting down is included. The runs share one data folder, which only the first finds
 * empty.
 */
using System.Diagnostics;

namespace Orvo.Benchmarks;

/// <summary>Measures how long a player sees nothing after the program has started.</summary>
static class StartFigures
{
    public static void Run(Bench bench)
    {
        const string name = "start: until the first plain frame";
        if (!bench.Wants(name))
            return;
        string program = Path.Combine(AppContext.BaseDirectory, "Orvo.App.dll");
        string folder = Directory.CreateTempSubdirectory("orvo-start-").FullName;
        var runs = new double[5];
        for (int i = 0; i < runs.Length; i++)
        {
            long start = Stopwatch.GetTimestamp();
            // The dotnet command sets this variable for its children; without it, the one on the
            // search path is used.
            string host = Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet";
            using var process = Process.Start(new ProcessStartInfo(host)
            {
                ArgumentList = { program, "--frames", "0", "--data", folder },
                Environment = { ["SDL_VIDEO_DRIVER"] = "offscreen", ["SDL_AUDIO_DRIVER"] = "dummy" },
            })!;
            process.WaitForExit();
            // A failed start may end early, and its short time would flatter the median, so it
            // stops the measurement.
            if (process.ExitCode != 0)
                throw new InvalidOperationException($"The program ended with {process.ExitCode}.");
            runs[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
        }
        Directory.Delete(folder, recursive: true);
        bench.Print(name, Bench.Median(runs), "ms", 500);
    }
}
