/*
 * Times ten starts of the game, in pairs on five fresh data folders, so that the first start of a
 * pair finds its folder empty and the second finds what the first has left. StartGame runs each
 * one through Bench.InNewProcess and unpacks six numbers. Measure drives the frames and prints
 * those numbers on one line, so its order must match the list pattern in StartGame and the fields
 * of Went. IsAsked ends its loop and Agree answers the game before each frame; the measurement of
 * the town's entry uses both too.
 */
using System.Diagnostics;
using System.Globalization;
using System.Numerics;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Benchmarks;

/// <summary>
/// Measures how long a player waits for the sign-up screen, with the film skipped, and how much the title stutters meanwhile.
/// Each start is a process of its own.
/// </summary>
static class SignUpFigures
{
    /// <summary>The argument for a process that is to start the game and measure it.</summary>
    public const string Start = "--start";

    /// <summary>
    /// The first five are milliseconds up to Parsing, except that Process and Heap are megabytes of
    /// a million bytes.
    /// </summary>
    readonly record struct Went(double Total, double Early, double Longest, double Parsing, double Process, double Heap);

    public static void Run(Bench bench)
    {
        const string name = "start: until the sign-up screen";
        if (!bench.Wants(name))
            return;
        var first = new List<Went>();
        var later = new List<Went>();
        for (int i = 0; i < 5; i++)
        {
            string folder = Directory.CreateTempSubdirectory("orvo-start-").FullName;
            first.Add(StartGame(folder));
            later.Add(StartGame(folder));
            Directory.Delete(folder, recursive: true);
        }
        bench.Print(name + ", the first time", Median(first, static run => run.Total), "ms", 4000);
        bench.Print(name, Median(later, static run => run.Total), "ms", 2000);
        // Both figures for the longest frame pool all ten starts, while the one for the tables
        // takes only the five later ones.
        bench.Print(name + ", longest frame before the title", Median([.. first, .. later], static run => run.Early), "ms", 50);
        bench.Print(name + ", longest frame", Median([.. first, .. later], static run => run.Longest), "ms", 50);
        bench.Print(name + ", frame that reads the tables", Median(later, static run => run.Parsing), "ms", 150);
        bench.Print("memory of the whole program", Median(first, static run => run.Process), "MB", 350);
        bench.Print("memory: its own heap", Median(first, static run => run.Heap), "MB", 100);
    }

    static double Median(List<Went> runs, Func<Went, double> figure) => Bench.Median([.. runs.Select(figure)]);

    static Went StartGame(string folder) =>
        Bench.InNewProcess(Start, folder) is [var total, var early, var longest, var parsing, var memory, var heap]
            ? new Went(total, early, longest, parsing, memory, heap)
            : throw new InvalidOperationException("The start has not told all its figures.");

    /// <summary>Starts the game at its usual pace, agrees to all that it asks, and prints how it went.</summary>
    public static void Measure(string folder)
    {
        const double pace = 1000 / 60.0, patience = 60_000;
        double early = 0, longest = 0, parsing = 0;
        using var host = new GameHost(new HostSettings { DataFolder = folder, Language = "English", Begin = FirstScene.Begin });
        // Patience ends the loop after a minute as well. The figures are printed even then, with a
        // total of at least 60,000 ms, far beyond either limit.
        while (!IsAsked() && SinceStart() < patience)
        {
            // Both states are read before the frame runs, so that the frame which changes one can
            // be told from those after it.
            bool isTitle = Director.initialized, isRead = isTitle && Director.staticTable is not null;
            Agree(host);
            long begun = Stopwatch.GetTimestamp();
            double busy = Bench.OwnTime;
            host.RunFrame();
            busy = Bench.OwnTime - busy;
            double taken = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
            // The frame in which the static table appears counts only as parsing and stays out of
            // the longest one. The frame that initializes the director still counts as early,
            // because isTitle was read before it.
            if (isTitle && !isRead && Director.staticTable is not null)
                parsing = busy;
            else if (isTitle)
                longest = double.Max(longest, busy);
            else if (host.Stage.Clock.Frame > 1) // during the first one the window is plain
                early = double.Max(early, busy);
            // A frame of 6 ms leaves 10.67, so the thread sleeps for 10. Without the check, a
            // frame of 18 ms would give -1.33, cut to -1, which Thread.Sleep takes as waiting
            // forever.
            if (taken < pace)
                Thread.Sleep((int)(pace - taken));
        }
        // The time is taken first, so that reading the memory adds nothing to it. The heap's size
        // is the one that the last garbage collection recorded.
        double waited = SinceStart(), process = Environment.WorkingSet / 1e6, heap = GC.GetGCMemoryInfo().HeapSizeBytes / 1e6;
        Console.WriteLine(string.Create(
            CultureInfo.InvariantCulture, $"{waited:0.0} {early:0.0} {longest:0.0} {parsing:0.0} {process:0.0} {heap:0.0}"));

        // Counts from the start of the process, so loading the runtime is part of the wait.
        static double SinceStart() => (DateTime.Now - Process.GetCurrentProcess().StartTime).TotalMilliseconds;
    }

    /// <summary>
    /// The director must be initialized before the canvas is searched, hence the order of the two
    /// conditions.
    /// </summary>
    public static bool IsAsked() =>
        Director.initialized && SystemUI.canvas.Object.GetInChildren<UISys_SignUp>() is { isShow: true };

    /// <summary>Skips the film, and says yes to what the title asks.</summary>
    public static void Agree(GameHost host)
    {
        // One call gives one click or one answer at most, so callers repeat it before each frame
        // until IsAsked holds.
        if (!Director.initialized)
        {
            host.Take(new InputEvent(InputKind.PointerPressed, new Vector2(100)));
            host.Take(new InputEvent(InputKind.PointerReleased, new Vector2(100)));
        }
        else if (SystemUI.IsShowMessage())
        {
            SystemUI.ExecuteMessage();
        }
    }
}
