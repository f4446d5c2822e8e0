using System.Diagnostics;

namespace Orvo.App;

/// <summary>Limits a loop to so many rounds a second. A late round is not made up for.</summary>
sealed class Pace(int rounds)
{
    readonly long length = Stopwatch.Frequency / rounds;
    long next = Stopwatch.GetTimestamp();

    public void Wait()
    {
        long now = Stopwatch.GetTimestamp();
        next = long.Max(next + length, now - length);
        int left = (int)((next - now) * 1000 / Stopwatch.Frequency);
        if (left > 1)
            Thread.Sleep(left - 1); // it may sleep a little longer than asked for
        while (Stopwatch.GetTimestamp() < next)
            Thread.SpinWait(50);
    }
}
