using System.Diagnostics;

namespace Orvo.Runtime;

/// <summary>
/// The one clock of a stage: frame time, real time and UTC. Nobody else asks the system.
/// A frame moves it once; all that a frame asks of it stays the same until the next one.
/// </summary>
public abstract class Clock
{
    /// <summary>Length of every fixed step. Battles and replays count steps, so it never changes.</summary>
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

    /// <summary>Game time that this frame or fixed step took.</summary>
    public float Delta { get; private set; }

    /// <summary>Seconds since the start, whatever the scale.</summary>
    public double RealTime { get; private set; }

    /// <summary>Seconds that this frame took, whatever the scale.</summary>
    public float RealDelta { get; private set; }

    public long Frame { get; private set; }

    /// <summary>How fast game time goes; 0 stops it.</summary>
    public float Scale { get; set; } = 1;

    /// <summary>How much game time a single frame may take at the most.</summary>
    public float LargestDelta { get; set; } = 0.3333333f;

    /// <summary>The date and time of this frame. Before the first frame it is read when it is first asked for.</summary>
    public DateTime UtcNow
    {
        get => field == default ? field = ReadUtc() : field;
        protected set;
    }

    /// <summary>Whether background work is under way: a request, a message, a file.</summary>
    public bool IsBusy => Volatile.Read(ref busy) > 0;

    /// <summary>
    /// Notes that background work has begun; a pretended clock stands still until it ends. Any thread may call it.
    /// </summary>
    public void BeginWork() => Interlocked.Increment(ref busy);

    public void EndWork() => Interlocked.Decrement(ref busy);

    /// <summary>Seconds that have passed since the last call.</summary>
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

    /// <summary>Begins the next due step, or goes back to the frame; all due steps run, however many a stall has left.</summary>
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

/// <summary>The system's clock. It starts with the first frame: what was loaded before has cost no game time.</summary>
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
/// A clock for tests and walks: each frame takes the same time, however long the machine needs for it.
/// It stands still while work outside the frame is under way, so that no time-out depends on the machine.
/// </summary>
public sealed class PretendedClock(float frame = 1 / 60f, DateTime? start = null) : Clock
{
    DateTime utc = start ?? new DateTime(2026, 1, 1, 12, 0, 0, DateTimeKind.Utc);

    /// <summary>Seconds that a frame takes.</summary>
    public double FrameLength { get; set; } = frame == 1 / 60f ? 1 / 60.0 : frame;

    /// <summary>Moves the date on at once, for dates that lie far off.</summary>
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
