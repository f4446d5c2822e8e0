using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Filters out unintentional input of the main button and of touches: the second click of a double click, and small movements
/// during a click.
/// </summary>
sealed class SteadyHand(Clock clock)
{
    /// <summary>The seconds and window points within which a press counts as the second of a double click.</summary>
    const float DoubleClickTime = 0.35f, DoubleClickReach = 6;

    /// <summary>The press positions of the pointers that have not moved beyond the drag distance since.</summary>
    readonly Dictionary<long, Vector2> resting = [];

    /// <summary>The pointers whose press was dropped, until they are released.</summary>
    readonly HashSet<long> dropped = [];

    (double Time, Vector2 Position, SceneObject? Control) last = (double.MinValue, default, null);
    bool hasNewQuestion;

    /// <summary>
    /// Whether a press would be the second of a double click whose first one has put another control under the pointer, such as
    /// the "Yes" of a question that nobody has read yet, or the same control with another meaning.
    /// </summary>
    public bool IsAccident(Vector2 position, Pointers pointers) =>
        clock.RealTime - last.Time < DoubleClickTime && Vector2.Distance(position, last.Position) <= DoubleClickReach
        && (hasNewQuestion || pointers.ControlAt(position) != last.Control);

    public void NoteNewQuestion() => hasNewQuestion = true;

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
                    return null;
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

    Vector2 Steady(long pointer, Vector2 position, float dragDistance)
    {
        if (resting.TryGetValue(pointer, out var pressed) && Vector2.Distance(pressed, position) < dragDistance)
            return pressed;
        resting.Remove(pointer);
        return position;
    }
}
