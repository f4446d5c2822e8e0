using System.Diagnostics;

namespace Orvo.Runtime;

/// <summary>
/// The clock of a stage, with frame time, real time and UTC. No other code asks the system. It advances once a frame, and all its
/// values stay the same until the next one.
/// </summary>
public abstract class Clock
{
    /// <summary>The length of every fixed step in seconds. Battles and replays count steps, so it never changes.</summary>
    public const float Step = 0.02f;

    double frameTime;
    float frameDelta;
    long steps;
    int busy;

    /// <summary>
    /// Game time in seconds since the start, slowed or stopped by <see cref="Scale"/>. Each fixed step has a time of its own,
    /// the same at every frame rate.
    /// </summary>
    public double Time { get; private set; }

    /// <summary>The game time of the current frame or fixed step.</summary>
    public float Delta { get; private set; }

    /// <summary>Seconds since the start, whatever the scale.</summary>
    public double RealTime { get; private set; }

    /// <summary>The seconds that this frame took, whatever the scale.</summary>
    public float RealDelta { get; private set; }

    public long Frame { get; private set; }

    /// <summary>The speed of game time; 0 stops it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>The longest game time of a single frame.</summary>
    public float LargestDelta { get; set; } = 0.3333333f;

    /// <summary>The date and time of this frame. Before the first frame it is read on first use.</summary>
    public DateTime UtcNow
    {
        get => field == default ? field = ReadUtc() : field;
        protected set;
    }

    /// <summary>Whether background work is under way: a request, a message, a file.</summary>
    public bool IsBusy => Volatile.Read(ref busy) > 0;

    /// <summary>
    /// Reports that background work has begun; a pretended clock stands still until it ends. Any thread may call it.
    /// </summary>
    public void BeginWork() => Interlocked.Increment(ref busy);

    public void EndWork() => Interlocked.Decrement(ref busy);

    /// <summary>Returns the seconds since the last call.</summary>
    protected abstract double Pass();

    protected abstract DateTime ReadUtc();

    internal void NextFrame()
    {
        double passed = Pass(), played = Math.Min(passed, LargestDelta) * Scale;
        Frame++;
        RealDelta = (float)passed;
        RealTime += passed;
        Delta = frameDelta = (float)played;
        Time = frameTime += played;
        UtcNow = ReadUtc();
    }

    /// <summary>
    /// Begins the next step that is due, or returns to the frame. All due steps run, however many there are after a stall.
    /// </summary>
    internal bool TakeStep()
    {
        const double tolerance = 1e-7;
        double next = (steps + 1) * (double)Step;
        bool isDue = next <= frameTime + tolerance;
        (Time, Delta) = isDue ? (next, Step) : (frameTime, frameDelta);
        steps += isDue ? 1 : 0;
        return isDue;
    }
}

/// <summary>
/// A clock that follows the system's. It starts with the first frame, so loading before that costs no game time.
/// </summary>
public sealed class SystemClock : Clock
{
    long last;

    protected override double Pass()
    {
        long now = Stopwatch.GetTimestamp();
        double passed = last == 0 ? 0 : Stopwatch.GetElapsedTime(last, now).TotalSeconds;
        last = now;
        return passed;
    }

    protected override DateTime ReadUtc() => DateTime.UtcNow;
}

/// <summary>
/// A clock for tests and walks: each frame takes the same time, however long the machine needs for it. It stands still while
/// background work is under way, so that no timeout depends on the machine.
/// </summary>
public sealed class PretendedClock(float frame = 1 / 60f, DateTime? start = null) : Clock
{
    DateTime utc = start ?? new DateTime(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>The length of a frame in seconds.</summary>
    public double FrameLength { get; set; } = frame == 1 / 60f ? 1 / 60.0 : frame;

    /// <summary>Advances the date at once, for dates that are far away.</summary>
    public void Advance(TimeSpan time) => UtcNow = utc += time;

    protected override double Pass()
    {
        if (IsBusy)
        {
            Thread.Sleep(1);
            return 0;
        }
        utc += TimeSpan.FromSeconds(FrameLength);
        return FrameLength;
    }

    protected override DateTime ReadUtc() => utc;
}
