namespace Orvo.Runtime;

/// <summary>
/// Tells a repeated click from a real one. Some window managers of X11 look at each click before the window gets it, and SDL then
/// reports a quick one twice: a toggle would be back where it was.
/// </summary>
public sealed class ClickEcho
{
    /// <summary>Nanoseconds from a release to the next press of that button. No finger is so fast.</summary>
    const ulong Shortest = 10_000_000;

    /// <summary>Nanoseconds in which nobody can let go and press again.</summary>
    const ulong ShortFrame = 40_000_000;

    int released = -1, repeated = -1;
    ulong releasedAt;

    /// <summary>Whether a press or release belongs to the repetition. Each has to be shown, in order.</summary>
    /// <param name="button">The mouse's button.</param>
    /// <param name="isPress">False for a release.</param>
    /// <param name="time">When SDL read it, which under X11 is not when it happened.</param>
    /// <param name="frame">How long SDL was not asked before: after a long frame real clicks come at once, too.</param>
    public bool Is(int button, bool isPress, ulong time, ulong frame)
    {
        if (isPress)
        {
            repeated = button == released && time - releasedAt < Shortest && frame < ShortFrame ? button : -1;
            return repeated == button;
        }
        if (repeated == button)
        {
            repeated = -1;
            return true;
        }
        (released, releasedAt) = (button, time);
        return false;
    }
}
