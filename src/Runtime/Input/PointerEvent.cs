using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The state of one pointer, the mouse or a finger. The same object is used from the press to the release, so one handler can
/// change it for the next. Positions are window points from the lower left.
/// </summary>
public sealed class PointerEvent
{
    readonly Pointers pointers;
    internal readonly List<SceneObject> Entered = [];
    internal SceneObject? ClickTaker;

    internal PointerEvent(Pointers pointers, long pointer)
    {
        this.pointers = pointers;
        Pointer = pointer;
    }

    /// <summary>The finger, or <see cref="Pointers.Mouse"/>.</summary>
    public long Pointer { get; }

    public Vector2 Position { get; set; }

    /// <summary>Where the pointer went down last.</summary>
    public Vector2 PressPosition { get; set; }

    /// <summary>How far it has moved since the event before.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>How far the wheel was turned, up is positive.</summary>
    public float Wheel { get; set; }

    /// <summary>The nearest thing under the pointer now.</summary>
    public PointerHit Hit { get; set; }

    /// <summary>What has taken the press and will be told of the release.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>What a drag of this pointer goes to. Set it to hand a running drag on, be it to a thing in the scene.</summary>
    public SceneObject? Dragged { get; set; }

    /// <summary>Set from the begin of a drag until after its end, a click in between included.</summary>
    public bool IsDragging { get; internal set; }

    /// <summary>
    /// Whether a drag begins only after the drag distance. A handler that wants it at once clears this when the pointer is
    /// pressed.
    /// </summary>
    public bool HasThreshold { get; set; } = true;

    /// <summary>The object that keyboard and game count as the selected one.</summary>
    public SceneObject? Selected { get => pointers.Selected; set => pointers.Select(value); }

    /// <summary>For controls: tells that the pointer has used one.</summary>
    internal void TellUse(Selectable control) => pointers.TellUse(control);

    /// <summary>The pointer's place on the plane of an interface element, in the element's own space.</summary>
    public Vector2 On(UIRect rect) => Pointers.PointOn(rect, Position);

    /// <summary>The same for where it went down.</summary>
    public Vector2 PressOn(UIRect rect) => Pointers.PointOn(rect, PressPosition);
}

/// <summary>One thing under a pointer.</summary>
/// <param name="Object">The scene object.</param>
/// <param name="Graphic">What the pointer touches of the interface; null in the scene.</param>
public readonly record struct PointerHit(SceneObject? Object, Graphic? Graphic = null);

/// <summary>
/// Finds things of the scene for pointers, after the interface and in the order in which raycasters were switched on.
/// </summary>
public abstract class Raycaster : Component
{
    /// <summary>Adds what lies under the pointer, nearest first. The list holds what was found before it.</summary>
    public abstract void Raycast(PointerEvent e, List<PointerHit> hits);

    protected internal override void OnEnabled() => Stage.Parts.Get<Pointers>().Add(this);

    protected internal override void OnDisabled() => Stage.Parts.Get<Pointers>().Remove(this);
}

// What a component can be told. The nearest object at or above the thing under the pointer that has such a component gets it;
// enter and exit go to all above.

public interface IPointerEnter
{
    void OnPointerEnter(PointerEvent e);
}

public interface IPointerExit
{
    void OnPointerExit(PointerEvent e);
}

public interface IPointerDown
{
    void OnPointerDown(PointerEvent e);
}

/// <summary>Goes to what took the press, wherever the pointer is now.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent e);
}

/// <summary>Pressed and released on the same object.</summary>
public interface IPointerClick
{
    void OnPointerClick(PointerEvent e);
}

public interface IPointerWheel
{
    void OnPointerWheel(PointerEvent e);
}

public interface IDrag
{
    /// <summary>The pointer went down on it, and may drag it or not.</summary>
    void OnDragPossible(PointerEvent e)
    {
    }

    void OnBeginDrag(PointerEvent e);

    void OnDrag(PointerEvent e);

    void OnEndDrag(PointerEvent e);
}

/// <summary>Something that was dragged is let go over it; comes before the end of the drag.</summary>
public interface IDrop
{
    void OnDrop(PointerEvent e);
}

/// <summary>Becomes the selected object, or no longer is.</summary>
public interface ISelect
{
    void OnSelect();

    void OnDeselect()
    {
    }
}

/// <summary>Gets keys and typed text while its object is the selected one. True when it has used them.</summary>
public interface ITakesKeys
{
    bool OnKey(in InputEvent e);
}

/// <summary>The kinds of pointer events, for code that sends one itself.</summary>
public enum PointerMoment { Enter, Exit, Down, Up, Click, Wheel, DragPossible, BeginDrag, Drag, EndDrag, Drop }
