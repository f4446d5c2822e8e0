using System.Diagnostics;
using System.Numerics;
using Orvo.App;

namespace Orvo.Benchmarks;

/// <summary>A player who skips the film and agrees to everything at once, in a process of its own.</summary>
static class HastyPlayer
{
    public const string Command = "play-to-the-sign-up-screen";

    /// <summary>Prints the milliseconds since the process began, and those of the longest frame after the first one.</summary>
    public static void Play(string folder)
    {
        using var host = new GameHost(new HostSettings
        {
            Screen = Screen.Hidden, DataFolder = folder, Language = "English", Begin = FirstScene.Begin,
        });
        var pilot = new Pilot(host);
        host.IsDrawing = true;
        host.Run(frames: 1);
        double longest = 0;
        bool hasAgreed = false;
        for (string seen = ""; !seen.Contains("Play as guest"); seen = pilot.Describe())
        {
            if (seen.StartsWith("Nothing"))
                pilot.Click(new Vector2(640, 360));
            if (!hasAgreed && seen.Contains("\"Update\""))
            {
                pilot.Click("Update");
                hasAgreed = true;
            }
            long start = Stopwatch.GetTimestamp();
            host.RunFrame();
            double length = Stopwatch.GetElapsedTime(start).TotalMilliseconds;
            longest = double.Max(longest, length);
            if (length < 1000 / 60.0)
                Thread.Sleep((int)(1000 / 60.0 - length));
        }
        double all = (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
        Console.WriteLine(FormattableString.Invariant($"{all:0} {longest:0}"));
    }
}
