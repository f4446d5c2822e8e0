using System.Diagnostics;

namespace Orvo.Benchmarks;

/// <summary>Measures figures as the median of five runs and prints each beside its limit.</summary>
sealed class Bench(string[] wanted)
{
    /// <summary>The runtime makes its best code of what is called often, but not at once.</summary>
    static readonly TimeSpan bestCode = TimeSpan.FromSeconds(0.3);

    /// <summary>Whether a figure passed its limit where limits count: with the driver that draws nothing.</summary>
    public bool HasFailed { get; private set; }

    static bool LimitsCount => Environment.GetEnvironmentVariable("GALLIUM_NOOP") == "1";

    public bool Wants(string name) => wanted.Length == 0 || wanted.Any(name.StartsWith);

    /// <summary>The time of one call among many, in milliseconds, and what it allocates.</summary>
    public void Time(string name, double limit, int calls, Action call, bool mayAllocate = true)
    {
        if (!Wants(name))
            return;
        long warming = Stopwatch.GetTimestamp();
        for (int i = 0; i < calls || Stopwatch.GetElapsedTime(warming) < bestCode; i++)
            call();
        var runs = new double[5];
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int run = 0; run < runs.Length; run++)
        {
            long start = Stopwatch.GetTimestamp();
            for (int i = 0; i < calls; i++)
                call();
            runs[run] = Stopwatch.GetElapsedTime(start).TotalMilliseconds / calls;
        }
        long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
        Print(name, Median(runs), "ms", limit);
        if (!mayAllocate)
            Print(name + ", allocated", (double)allocated / calls / runs.Length, "bytes", 0);
    }

    public void Print(string name, double value, string unit, double limit)
    {
        bool isOver = value > limit;
        HasFailed |= isOver && LimitsCount;
        Console.WriteLine($"{name,-46} {value,10:0.###} {unit,-6} limit {limit:0.###}{(isOver ? "  OVER" : "")}");
    }

    public static double Median(double[] runs)
    {
        Array.Sort(runs);
        return runs[runs.Length / 2];
    }
}
