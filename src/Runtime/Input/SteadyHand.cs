using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Filters out unintentional input of the main button and of touches: the later clicks of a burst, presses on a page that has
/// just opened by itself, and small movements during a click.
/// </summary>
sealed class SteadyHand(Clock clock)
{
    /// <summary>The seconds and window points within which a press counts as the second of a double click.</summary>
    const float DoubleClickTime = 0.35f, DoubleClickReach = 6;

    /// <summary>The seconds within which nobody can have noticed a page that has opened by itself.</summary>
    const float SurpriseTime = 0.4f;

    /// <summary>The press positions of the pointers that have not moved beyond the drag distance since.</summary>
    readonly Dictionary<long, Vector2> resting = [];

    /// <summary>The pointers whose press was dropped, until they are released.</summary>
    readonly HashSet<long> dropped = [];

    (double Time, Vector2 Position, SceneObject? Control) last = (double.MinValue, default, null);
    (double Time, SceneObject? Page) surprise = (double.MinValue, null);
    bool hasNewQuestion;

    /// <summary>Whether a press would reach something that the player cannot have meant.</summary>
    public bool IsAccident(Vector2 position, Pointers pointers) =>
        IsSecondClick(position, pointers) || IsOnSurprise(position, pointers);

    public void NoteNewQuestion() => hasNewQuestion = true;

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
                if (IsAccident(position, pointers) && dropped.Add(pointer))
                {
                    last = (clock.RealTime, position, null); // what the next click of the burst meets is no more intended
                    return null;
                }
                last = (clock.RealTime, position, pointers.ControlAt(position));
                hasNewQuestion = false;
                return resting[pointer] = position;
            case InputKind.PointerMoved or InputKind.TouchMoved:
                return Steady(pointer, position, pointers.DragThreshold);
            case InputKind.PointerReleased when e.Pointer == 0:
            case InputKind.TouchEnded or InputKind.TouchCancelled:
                position = Steady(pointer, position, pointers.DragThreshold);
                resting.Remove(pointer);
                return dropped.Remove(pointer) ? null : position;
            case InputKind.Hidden:
                resting.Clear();
                return position;
            default:
                return position;
        }
    }

    /// <summary>
    /// Whether a press would be the second of a double click whose first one has put another control under the pointer, such as
    /// the "Yes" of a question that nobody has read yet, or the same control with another meaning.
    /// </summary>
    bool IsSecondClick(Vector2 position, Pointers pointers) =>
        clock.RealTime - last.Time < DoubleClickTime && Vector2.Distance(position, last.Position) <= DoubleClickReach
        && (hasNewQuestion || pointers.ControlAt(position) != last.Control);

    /// <summary>Whether a press would reach a page that has just opened by itself.</summary>
    bool IsOnSurprise(Vector2 position, Pointers pointers)
    {
        if (clock.RealTime - surprise.Time >= SurpriseTime)
            return false;
        var at = pointers.MakeEvent(position).Hit.Object;
        while (at is not null && at != surprise.Page)
            at = at.Parent;
        return at is not null;
    }

    Vector2 Steady(long pointer, Vector2 position, float dragDistance)
    {
        if (resting.TryGetValue(pointer, out var pressed) && Vector2.Distance(pressed, position) < dragDistance)
            return pressed;
        resting.Remove(pointer);
        return position;
    }
}
