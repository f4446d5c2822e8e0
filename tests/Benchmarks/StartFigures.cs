using System.Diagnostics;
using System.Globalization;

namespace Orvo.Benchmarks;

/// <summary>How long a player looks at nothing.</summary>
static class StartFigures
{
    public static void Run(Bench bench)
    {
        const string plain = "start: until the first plain frame", way = "start: until the sign-up screen";
        if (bench.Wants(plain))
        {
            var runs = new double[5];
            for (int i = 0; i < runs.Length; i++)
            {
                long start = Stopwatch.GetTimestamp();
                Run("Orvo.App.dll", "--frames", "0");
                runs[i] = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            }
            bench.Print(plain, Bench.Median(runs), "ms", 500);
        }
        if (!bench.Wants(way))
            return;
        Measure(isFirst: true, way + ", with all downloads", 4000);
        Measure(isFirst: false, way, 2000);

        void Measure(bool isFirst, string name, double limit)
        {
            string folder = Directory.CreateTempSubdirectory("orvo-start-").FullName;
            if (!isFirst)
                Run("Orvo.Benchmarks.dll", HastyPlayer.Command, folder);
            double[] times = new double[5], frames = new double[5];
            for (int i = 0; i < times.Length; i++)
            {
                if (isFirst)
                    Directory.Delete(folder, recursive: true);
                string[] told = Run("Orvo.Benchmarks.dll", HastyPlayer.Command, folder).Split(' ');
                times[i] = double.Parse(told[0], CultureInfo.InvariantCulture);
                frames[i] = double.Parse(told[1], CultureInfo.InvariantCulture);
            }
            Directory.Delete(folder, recursive: true);
            bench.Print(name, Bench.Median(times), "ms", limit);
            bench.Print(isFirst ? "start: longest frame, with all downloads" : "start: longest frame", Bench.Median(frames), "ms", 150);
        }
    }

    /// <summary>Runs one of the programs beside this one, and gives the last line that it writes.</summary>
    static string Run(string program, params string[] arguments)
    {
        using var process = Process.Start(new ProcessStartInfo(Environment.GetEnvironmentVariable("DOTNET_HOST_PATH") ?? "dotnet")
        {
            ArgumentList = { Path.Combine(AppContext.BaseDirectory, program) },
            Environment = { ["SDL_VIDEO_DRIVER"] = "offscreen", ["SDL_AUDIO_DRIVER"] = "dummy" },
            RedirectStandardOutput = true,
        }.With(arguments))!;
        string told = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return process.ExitCode == 0
            ? told.TrimEnd().Split('\n')[^1]
            : throw new InvalidOperationException($"{program} ended with {process.ExitCode}.");
    }

    static ProcessStartInfo With(this ProcessStartInfo start, string[] arguments)
    {
        foreach (string argument in arguments)
            start.ArgumentList.Add(argument);
        return start;
    }
}
