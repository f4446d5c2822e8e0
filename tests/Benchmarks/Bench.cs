using System.Diagnostics;
using System.Globalization;
using System.Runtime;
using System.Runtime.InteropServices;

namespace Orvo.Benchmarks;

/// <summary>Measures figures as the median of five runs and prints each beside its limit.</summary>
sealed partial class Bench(string[] wanted)
{
    /// <summary>
    /// The time for which the runtime must have compiled nothing before a measurement begins, and the longest wait for that. The
    /// runtime optimises methods that are called often, but not at once. After a scene's start that can take seconds, and a
    /// figure that is measured alone would be three times as high.
    /// </summary>
    static readonly TimeSpan bestCode = TimeSpan.FromSeconds(0.3), mostWarming = TimeSpan.FromSeconds(10);

    /// <summary>Whether a figure has passed its limit. Limits count only with the driver that draws nothing.</summary>
    public bool HasFailed { get; private set; }

    public static bool IsDriverEmpty => Environment.GetEnvironmentVariable("GALLIUM_NOOP") == "1";

    public bool Wants(string name) => wanted.Length == 0 || wanted.Any(name.StartsWith);

    /// <summary>The processor time of this thread in milliseconds: other programs on the machine must not count.</summary>
    public static double OwnTime
    {
        get
        {
            const int threadClock = 3;
            return OperatingSystem.IsLinux() && ReadClock(threadClock, out var time) == 0
                ? time.Seconds * 1e3 + time.Nanoseconds / 1e6
                : ElapsedTime;
        }
    }

    /// <summary>
    /// Keeps Mesa's empty driver from starting a thread of its own. With one it never frees the buffers that it copies uniforms
    /// to, so that every draw would count the system's work for new memory, and it fails when a busy buffer is written.
    /// </summary>
    public static void KeepDriverOnThisThread()
    {
        if (IsDriverEmpty && OperatingSystem.IsLinux())
            _ = SetVariable("GALLIUM_THREAD", "0", 1); // the runtime's own method does not tell native code
    }

    /// <summary>The elapsed time in milliseconds, for work that other threads do.</summary>
    public static double ElapsedTime => Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;

    /// <summary>
    /// Measures this thread's time for work that cannot be done twice: each run has it prepared anew, unmeasured.
    /// </summary>
    public void TimeOnce(string name, double limit, Func<Action> prepare)
    {
        if (!Wants(name))
            return;
        Warm(() => prepare()(), 1);
        var runs = new double[5];
        for (int run = 0; run < runs.Length; run++)
        {
            var work = prepare();
            double start = OwnTime;
            work();
            runs[run] = OwnTime - start;
        }
        Print(name, Median(runs), "ms", limit);
    }

    /// <summary>Measures this thread's time for one call among many, in milliseconds, and what it allocates.</summary>
    public void Time(string name, double limit, int calls, Action call, bool mayAllocate = true, bool byTheWall = false)
    {
        if (!Wants(name))
            return;
        Warm(call, calls);
        var runs = new double[5];
        _ = OwnTime; // its first call allocates
        if (mayAllocate)
        {
            Measure(); // a collection just before makes whatever allocates up to four times as slow
            Print(name, Median(runs), "ms", limit);
            return;
        }
        long allocated = Allocated(Measure);
        Print(name, Median(runs), "ms", limit);
        Print(name + ", allocated", (double)allocated / calls / runs.Length, "bytes", 0);

        void Measure()
        {
            for (int run = 0; run < runs.Length; run++)
            {
                double start = byTheWall ? ElapsedTime : OwnTime;
                for (int i = 0; i < calls; i++)
                    call();
                runs[run] = ((byTheWall ? ElapsedTime : OwnTime) - start) / calls;
            }
        }
    }

    /// <summary>
    /// Measures the bytes that this thread allocates. The runtime gives a thread its memory in pieces of some kilobytes. If a
    /// background collection, which any thread can cause, takes a piece back, its unused rest can count as allocated. So the
    /// piece is given back before.
    /// </summary>
    public static long Allocated(Action work)
    {
        GC.Collect();
        long before = GC.GetAllocatedBytesForCurrentThread();
        work();
        return GC.GetAllocatedBytesForCurrentThread() - before;
    }

    static void Warm(Action call, int calls)
    {
        const int few = 5; // other threads always call something new
        long start = Stopwatch.GetTimestamp(), quiet = start;
        long compiled = JitInfo.GetCompiledMethodCount();
        for (int i = 0; i < calls || Stopwatch.GetElapsedTime(quiet) < bestCode; i++)
        {
            call();
            if (JitInfo.GetCompiledMethodCount() > compiled + few && Stopwatch.GetElapsedTime(start) < mostWarming)
                (compiled, quiet) = (JitInfo.GetCompiledMethodCount(), Stopwatch.GetTimestamp());
        }
    }

    public void Print(string name, double value, string unit, double limit)
    {
        bool isOver = value > limit;
        HasFailed |= isOver && IsDriverEmpty;
        Console.WriteLine($"{name,-46} {value,10:0.###} {unit,-6} limit {limit:0.###}{(isOver ? "  OVER" : "")}");
    }

    /// <summary>Runs this program anew, with nothing compiled or read yet, and returns the numbers that it prints.</summary>
    public static double[] InNewProcess(params string[] arguments)
    {
        using var process = Process.Start(new ProcessStartInfo(Environment.ProcessPath!, arguments)
        {
            RedirectStandardOutput = true,
            Environment = { ["SDL_VIDEO_DRIVER"] = "offscreen", ["SDL_AUDIO_DRIVER"] = "dummy" },
        })!;
        string told = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return process.ExitCode == 0
            ? [.. told.Trim().Split(' ').Select(number => double.Parse(number, CultureInfo.InvariantCulture))]
            : throw new InvalidOperationException($"{arguments[0]} ended with {process.ExitCode}. {told}");
    }

    public static double Median(double[] runs)
    {
        Array.Sort(runs);
        return runs[runs.Length / 2];
    }

    readonly record struct Moment(long Seconds, long Nanoseconds);

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out Moment time);

    [LibraryImport("libc", EntryPoint = "setenv", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int SetVariable(string name, string value, int replaces);
}
