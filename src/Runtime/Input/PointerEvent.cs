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

    /// <summary>The number of the touch, or <see cref="Pointers.Mouse"/>.</summary>
    public long Pointer { get; }

    public Vector2 Position { get; set; }

    /// <summary>The position at which the pointer was last pressed.</summary>
    public Vector2 PressPosition { get; set; }

    /// <summary>The movement since the previous event.</summary>
    public Vector2 Delta { get; set; }

    /// <summary>The rotation of the wheel; up is positive.</summary>
    public float Wheel { get; set; }

    /// <summary>The nearest object under the pointer now.</summary>
    public PointerHit Hit { get; set; }

    /// <summary>The object that handles the press and will receive the release.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>
    /// The object that receives this pointer's drag. Set it to pass a running drag on to another object, even one in the scene.
    /// </summary>
    public SceneObject? Dragged { get; set; }

    /// <summary>
    /// Whether the pointer is dragging: from the begin of a drag until after its end, including a click in between.
    /// </summary>
    public bool IsDragging { get; internal set; }

    /// <summary>
    /// Whether a drag begins only after the drag distance. A handler that needs it at once clears this when the pointer is
    /// pressed.
    /// </summary>
    public bool HasThreshold { get; set; } = true;

    /// <summary>The selected object, for keyboard and game.</summary>
    public SceneObject? Selected { get => pointers.Selected; set => pointers.Select(value); }

    /// <summary>Reports that the pointer has used a control. Called by controls.</summary>
    internal void TellUse(Selectable control) => pointers.TellUse(control);

    /// <summary>The pointer's position on the plane of an interface element, in the element's own space.</summary>
    public Vector2 On(UIRect rect) => Pointers.PointOn(rect, Position);

    /// <summary>The position of the last press on the plane of an interface element, in the element's own space.</summary>
    public Vector2 PressOn(UIRect rect) => Pointers.PointOn(rect, PressPosition);
}

/// <summary>An object under a pointer.</summary>
/// <param name="Object">The scene object.</param>
/// <param name="Graphic">The graphic that the pointer touches; null for an object of the scene.</param>
public readonly record struct PointerHit(SceneObject? Object, Graphic? Graphic = null);

/// <summary>
/// Finds objects of the scene for pointers. They come after the interface, in the order in which the raycasters were enabled.
/// </summary>
public abstract class Raycaster : Component
{
    /// <summary>
    /// Adds the objects under the pointer, the nearest first. The list already contains those that were found before.
    /// </summary>
    public abstract void Raycast(PointerEvent e, List<PointerHit> hits);

    protected internal override void OnEnabled() => Stage.Parts.Get<Pointers>().Add(this);

    protected internal override void OnDisabled() => Stage.Parts.Get<Pointers>().Remove(this);
}

// The events that a component can receive. Each goes to the nearest object at or above the one under the pointer that has such a
// component; enter and exit go to all objects above.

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

/// <summary>Receives the release of a pointer whose press this object has handled, wherever the pointer is now.</summary>
public interface IPointerUp
{
    void OnPointerUp(PointerEvent e);
}

/// <summary>Receives clicks: the pointer was pressed and released on the same object.</summary>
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
    /// <summary>Called when the pointer is pressed on the object, whether a drag follows or not.</summary>
    void OnDragPossible(PointerEvent e)
    {
    }

    void OnBeginDrag(PointerEvent e);

    void OnDrag(PointerEvent e);

    void OnEndDrag(PointerEvent e);
}

/// <summary>Receives the release of a dragged object over this one; called before the end of the drag.</summary>
public interface IDrop
{
    void OnDrop(PointerEvent e);
}

/// <summary>Called when the object becomes the selected one, and when it no longer is.</summary>
public interface ISelect
{
    void OnSelect();

    void OnDeselect()
    {
    }
}

/// <summary>Receives keys and typed text while its object is the selected one. Returns true if it has used them.</summary>
public interface ITakesKeys
{
    bool OnKey(in InputEvent e);
}

/// <summary>The kinds of pointer events, for code that sends one itself.</summary>
public enum PointerMoment { Enter, Exit, Down, Up, Click, Wheel, DragPossible, BeginDrag, Drag, EndDrag, Drop }
