using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Filters out unintentional input of the main button and of touches: clicks of a burst that would reach something else than what
/// it was meant for, clicks on a page that has just opened by itself, and small movements during a click. Drags are always meant.
/// </summary>
sealed class SteadyHand(Clock clock)
{
    /// <summary>The seconds within which a press belongs to the same burst as the one before it.</summary>
    const float BurstPause = 0.35f;

    /// <summary>The seconds for which a button is held in a click. If they seem to be more, the frame took long.</summary>
    const float HoldTime = 0.1f;

    /// <summary>
    /// How many drag distances the taps of a burst can lie apart, as no finger meets the same point twice. The clicks of a mouse
    /// lie within one.
    /// </summary>
    const int FingerReach = 3;

    /// <summary>
    /// How many drag distances a hand can slip in the second half of a double click. A drag goes further, or takes longer.
    /// </summary>
    const int Slip = 3;

    /// <summary>The seconds within which nobody can have noticed a page that has opened by itself.</summary>
    const float SurpriseTime = 0.4f;

    /// <summary>The press positions of the pointers that have not moved beyond the drag distance since.</summary>
    readonly Dictionary<long, Vector2> resting = [];

    /// <summary>The presses that were dropped, until their pointers are released or begin a drag.</summary>
    readonly Dictionary<long, (InputEvent Press, Vector2 Position)> dropped = [];

    /// <summary>
    /// The last press, the number of presses in its burst, and what they are meant for: what was there at the first one.
    /// </summary>
    (double Time, Vector2 Position, int Count, (SceneObject?, string?) Target) burst = (double.MinValue, default, 0, default);

    /// <summary>The window points around the last press within which the next one belongs to its burst.</summary>
    int reach;
    bool isDoubleClickOne;

    /// <summary>When a page has opened by itself, and which; no page stands for the whole window.</summary>
    (double Time, SceneObject? Page) surprise = (double.MinValue, null);

    /// <summary>
    /// The earliest time at which a press that is taken now can have happened. While a page takes long to open, presses wait.
    /// </summary>
    double PressTime => clock.RealTime - clock.RealDelta;

    /// <summary>Whether a press would reach something that the player cannot have meant.</summary>
    public bool IsAccident(Vector2 position, Pointers pointers) =>
        IsInBurst(position) && (burst.Count == 1 && isDoubleClickOne || TargetAt(position, pointers) != burst.Target)
        || IsOnSurprise(position, pointers);

    /// <summary>What the burst was meant for is done, even if its controls are still there.</summary>
    public void TakeBurstAsOne() => burst.Target = (null, ""); // which is nowhere, not even on open ground

    public void TakeDoubleClickAsOne() => isDoubleClickOne = true;

    public void NoteSurprise(SceneObject page) => surprise = (clock.RealTime, page);

    /// <summary>
    /// The position at which an event counts for code that polls the pointer's state; null for a dropped event.
    /// </summary>
    public Vector2? Take(in InputEvent e, Vector2 position, Pointers pointers)
    {
        long pointer = e.Kind is InputKind.PointerMoved or InputKind.PointerPressed or InputKind.PointerReleased
            ? Pointers.Mouse
            : e.Pointer;
        switch (e.Kind)
        {
            case InputKind.PointerPressed when e.Pointer == 0:
            case InputKind.TouchBegan:
                dropped.Remove(pointer);
                bool isAccident = IsAccident(position, pointers);
                CountPress(position, isAccident ? default : TargetAt(position, pointers));
                reach = pointers.DragThreshold * (e.Kind == InputKind.TouchBegan ? FingerReach : 1);
                if (!isAccident)
                    return resting[pointer] = position;
                dropped[pointer] = (e, position);
                return null;
            case InputKind.PointerMoved or InputKind.TouchMoved:
                return Steady(pointer, position, pointers.DragThreshold);
            case InputKind.PointerReleased when e.Pointer == 0:
            case InputKind.TouchEnded or InputKind.TouchCancelled:
                position = Steady(pointer, position, pointers.DragThreshold);
                if (resting.Remove(pointer))
                    burst.Time = double.Max(burst.Time, clock.RealTime - HoldTime);
                return dropped.Remove(pointer) ? null : position;
            case InputKind.Hidden:
                resting.Clear();
                dropped.Clear();
                return position;
            case InputKind.Shown: // nobody has seen yet what the window shows by now
                surprise = (clock.RealTime, null);
                return position;
            default:
                return position;
        }
    }

    /// <summary>
    /// Gives back a dropped press when its pointer moves on as in a drag, unless it is on a button, which it could then click.
    /// </summary>
    public (InputEvent Press, Vector2 Position)? GiveBack(in InputEvent e, Vector2 position, Pointers pointers)
    {
        long pointer = e.Kind == InputKind.PointerMoved ? Pointers.Mouse : e.Pointer;
        if (e.Kind is not (InputKind.PointerMoved or InputKind.TouchMoved) || !dropped.TryGetValue(pointer, out var taken))
            return null;
        int distances = PressTime - burst.Time < BurstPause ? Slip : 1;
        if (Vector2.Distance(taken.Position, position) <= pointers.DragThreshold * distances
            || pointers.MakeEvent(taken.Position).Hit.Object is { } hit && Pointers.FindTaker(hit, PointerMoment.Drag) is null)
            return null;
        dropped.Remove(pointer);
        return taken;
    }

    bool IsInBurst(Vector2 position) =>
        PressTime - burst.Time < BurstPause && Vector2.Distance(position, burst.Position) < reach;

    void CountPress(Vector2 position, (SceneObject?, string?) target)
    {
        burst = IsInBurst(position)
            ? (clock.RealTime, position, burst.Count + 1, burst.Target)
            : (clock.RealTime, position, 1, target);
        isDoubleClickOne = false;
    }

    /// <summary>
    /// The control that a press would reach. In a list it is any control of that name: whoever takes one thing after the other
    /// clicks on while the next row moves under the pointer.
    /// </summary>
    static (SceneObject?, string?) TargetAt(Vector2 position, Pointers pointers)
    {
        var hit = pointers.MakeEvent(position).Hit.Object;
        var control = Pointers.FindControl(hit);
        return hit?.GetInParents<ScrollView>() is { } list ? (list.Object, control?.Name) : (control, null);
    }

    /// <summary>Whether a press would reach a page that has just opened by itself.</summary>
    bool IsOnSurprise(Vector2 position, Pointers pointers)
    {
        if (PressTime - surprise.Time >= SurpriseTime)
            return false;
        var at = pointers.MakeEvent(position).Hit.Object;
        while (at is not null && at != surprise.Page)
            at = at.Parent;
        return at == surprise.Page;
    }

    Vector2 Steady(long pointer, Vector2 position, float dragDistance)
    {
        if (resting.TryGetValue(pointer, out var pressed) && Vector2.Distance(pressed, position) < dragDistance)
            return pressed;
        resting.Remove(pointer);
        return position;
    }
}
