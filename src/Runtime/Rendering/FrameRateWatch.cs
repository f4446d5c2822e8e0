namespace Orvo.Runtime;

/// <summary>
/// Decides from the length of frames whether a software renderer has to draw at half size. It goes by the median of about two
/// seconds, so loading and single long frames do not count. It returns to the full size only when that is expected to fit with
/// room to spare, and waits twice as long after each time it had to give up again.
/// </summary>
public sealed class FrameRateWatch
{
    /// <summary>The frame times in seconds above which the size is halved, and below which the full size may come back.</summary>
    const double TooLong = 1 / 25.0, ShortEnough = 1 / 32.0;

    const double PeriodSeconds = 2, FirstPatience = 6;
    const int FewestFrames = 12, MostFrames = 120;

    /// <summary>
    /// The limits for the expected ratio of the frame times at full and half size, as the load may change between measurements.
    /// </summary>
    const double LeastRatio = 1.2, MostRatio = 3;

    readonly double[] frames = new double[MostFrames];
    int count;
    double period, lastFull, calmFor, patience = FirstPatience / 2;
    double? ratio;

    public bool IsTooSlow { get; private set; }

    /// <summary>Adds the duration of a frame.</summary>
    /// <param name="seconds">The time for which the frame was working, without the wait for the next one.</param>
    public void Add(double seconds)
    {
        frames[count++] = seconds;
        period += double.Max(seconds, 1 / 60.0);
        if (count < MostFrames && (count < FewestFrames || period < PeriodSeconds))
            return;
        frames.AsSpan(0, count).Sort();
        Judge(frames[count / 2]);
        (count, period) = (0, 0);
    }

    void Judge(double median)
    {
        if (IsTooSlow)
        {
            ratio ??= double.Clamp(lastFull / median, LeastRatio, MostRatio);
            calmFor = median * ratio < ShortEnough ? calmFor + period : 0;
            IsTooSlow = calmFor < patience;
        }
        else if (median > TooLong)
        {
            (IsTooSlow, lastFull, ratio, calmFor) = (true, median, null, 0);
            patience *= 2;
        }
    }
}
