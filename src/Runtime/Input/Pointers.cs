using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Converts the input of mouse and fingers to events for the objects under them: the interface first, then the scene. It also
/// manages the selected object, which receives keys.
/// </summary>
public sealed class Pointers
{
    /// <summary>The number of the mouse among the pointers; all others are touches.</summary>
    public const long Mouse = -1;

    readonly Stage stage = Stage.Current;
    readonly PointerEvent mouse;
    readonly List<PointerEvent> fingers = [];
    readonly List<Raycaster> raycasters = [];
    readonly List<PointerHit> hits = [];
    readonly List<SceneObject> above = [];
    readonly Areas areas = new();

    public Pointers() => mouse = new PointerEvent(this, Mouse);

    /// <summary>
    /// Raised when a person has used a control, after its action. Changes of controls by code are not reported.
    /// </summary>
    public event Action<Selectable>? Used;

    /// <summary>The number of window points that a pressed pointer must move to begin a drag.</summary>
    public int DragThreshold { get; set; } = 10;

    /// <summary>The selected object: the one that was pressed last and can be selected.</summary>
    public SceneObject? Selected { get => field.Exists() ? field : null; private set; }

    /// <summary>The object under the mouse or a touch, in the interface or the scene.</summary>
    public SceneObject? ObjectUnder(long pointer = Mouse)
    {
        var found = Find(pointer)?.Hit.Object;
        return found.Exists() ? found : null;
    }

    public bool IsOverObject(long pointer = Mouse) => ObjectUnder(pointer) is not null;

    /// <summary>Selects an object; null clears the selection.</summary>
    public void Select(SceneObject? wanted)
    {
        var before = Selected;
        if (before == wanted)
            return;
        Selected = wanted;
        if (before is not null)
            Tell<ISelect>(before, static taker => taker.OnDeselect());
        if (wanted.Exists())
            Tell<ISelect>(wanted, static taker => taker.OnSelect());
    }

    /// <summary>Creates an event for a simulated pointer, with the object under it.</summary>
    public PointerEvent MakeEvent(Vector2 position)
    {
        var e = new PointerEvent(this, Mouse) { Position = position, PressPosition = position };
        e.Hit = Nearest(e);
        return e;
    }

    /// <summary>Lists all objects under a pointer, the nearest first.</summary>
    public void FindAll(PointerEvent e, List<PointerHit> found)
    {
        found.Clear();
        stage.Parts.Get<CanvasRays>().Cast(e.Position, found);
        for (int i = 0; i < raycasters.Count; i++)
            raycasters[i].Raycast(e, found);
    }

    /// <summary>
    /// Sends an event to one object, whatever is under the pointer. Returns false if nothing on it handles such events.
    /// </summary>
    public bool Send(SceneObject? target, PointerMoment moment, PointerEvent e)
    {
        if (!target.Exists())
            return false;
        bool isTaken = false;
        for (int i = 0; i < target.Components.Count; i++)
        {
            var component = target.Components[i];
            if (!component.IsOn || !Takes(component, moment))
                continue;
            isTaken = true;
            try
            {
                Call(component, moment, e);
            }
            catch (Exception exception)
            {
                stage.Log.Fault($"{target.Path} ({component.GetType().Name}, {moment})", exception);
            }
        }
        return isTaken;
    }

    /// <summary>The nearest object, at or above the given one, that handles such events.</summary>
    public static SceneObject? FindTaker(SceneObject? from, PointerMoment moment)
    {
        for (var at = from; at is not null; at = at.Parent)
        {
            foreach (var component in at.ComponentSpan)
            {
                if (component.IsOn && Takes(component, moment))
                    return at;
            }
        }
        return null;
    }

    /// <summary>
    /// The object that handles a click on the given one; null if there is none. Input fields handle the press
    /// instead of the click.
    /// </summary>
    public static SceneObject? FindControl(SceneObject? from) =>
        FindTaker(from, PointerMoment.Click) ?? FindTaker(from, PointerMoment.Down);

    internal void TellUse(Selectable control) => Used?.Invoke(control);

    internal void Add(Raycaster raycaster) => raycasters.Add(raycaster);

    internal void Remove(Raycaster raycaster) => raycasters.Remove(raycaster);

    /// <summary>The place of a window point on the plane of an element, in the element's own space.</summary>
    internal static Vector2 PointOn(UIRect rect, Vector2 position) => CanvasRays.PointOn(rect, position);

    /// <summary>Handles an event of the window. Returns true if it went to the selected object.</summary>
    internal bool Take(in InputEvent e, Vector2 position)
    {
        switch (e.Kind)
        {
            case InputKind.PointerMoved:
                Move(mouse, position);
                break;
            case InputKind.PointerPressed when e.Pointer == 0:
                Press(mouse, position);
                break;
            case InputKind.PointerReleased when e.Pointer == 0:
                Release(mouse, position);
                break;
            case InputKind.Wheel:
                Move(mouse, position);
                mouse.Wheel = e.Wheel;
                Send(FindTaker(mouse.Hit.Object, PointerMoment.Wheel), PointerMoment.Wheel, mouse);
                break;
            case InputKind.TouchBegan:
                var finger = new PointerEvent(this, e.Pointer) { Position = position };
                fingers.Add(finger);
                Press(finger, position);
                break;
            case InputKind.TouchMoved:
                if (Find(e.Pointer) is { } moved)
                    Move(moved, position);
                break;
            case InputKind.TouchEnded or InputKind.TouchCancelled:
                if (Find(e.Pointer) is { } lifted)
                    Lift(lifted, position, isClick: e.Kind == InputKind.TouchEnded);
                break;
            case InputKind.Hidden:
                Cancel(mouse);
                for (int i = fingers.Count - 1; i >= 0; i--)
                    Lift(fingers[i], fingers[i].Position, isClick: false);
                break;
            case InputKind.KeyPressed or InputKind.Typed or InputKind.Composing:
                return SendKey(e);
        }
        return false;
    }

    /// <summary>Updates the object under a mouse that does not move, because pages come and go.</summary>
    internal void EndInput()
    {
        if ((stage.Clock.Frame & 7) == 0 && !mouse.IsDragging)
            LookUnder(mouse);
    }

    PointerEvent? Find(long pointer)
    {
        if (pointer == Mouse)
            return mouse;
        foreach (var finger in fingers)
        {
            if (finger.Pointer == pointer)
                return finger;
        }
        return null;
    }

    PointerHit Nearest(PointerEvent e)
    {
        FindAll(e, hits);
        return hits.Count > 0 ? hits[0] : default;
    }

    void Press(PointerEvent e, Vector2 position)
    {
        e.Delta = position - e.Position;
        e.Position = e.PressPosition = position;
        LookUnder(e);
        e.IsDragging = false;
        e.HasThreshold = true;
        var over = e.Hit.Object;

        // An object stays selected only if it is pressed itself.
        if (FindSelectable(over) != Selected)
            Select(null);

        e.Pressed = FindTaker(over, PointerMoment.Down);
        e.ClickTaker = FindTaker(over, PointerMoment.Click);
        e.Dragged = FindTaker(over, PointerMoment.Drag);
        areas.Press(e);
        Send(e.Pressed, PointerMoment.Down, e);
        Send(e.Dragged, PointerMoment.DragPossible, e);
    }

    void Move(PointerEvent e, Vector2 position)
    {
        e.Delta = position - e.Position;
        e.Position = position;
        LookUnder(e);
        if (!e.Dragged.Exists() || e.Delta == default)
            return;
        if (!e.IsDragging)
        {
            float way = Vector2.DistanceSquared(e.PressPosition, position);
            if (e.HasThreshold && way < DragThreshold * DragThreshold)
                return;
            BeginDrag(e);
        }
        Send(e.Dragged, PointerMoment.Drag, e);
    }

    /// <summary>Begins a drag. If another object receives it than the press, the press ends, and no click follows.</summary>
    void BeginDrag(PointerEvent e)
    {
        e.IsDragging = true;
        Send(e.Dragged, PointerMoment.BeginDrag, e);
        if (e.ClickTaker != e.Dragged)
            e.ClickTaker = null;
        if (e.Pressed == e.Dragged)
            return;
        var pressed = e.Pressed;
        e.Pressed = null;
        Send(pressed, PointerMoment.Up, e);
    }

    void Release(PointerEvent e, Vector2 position, bool isClick = true)
    {
        if (position != e.Position)
            Move(e, position);
        else
            LookUnder(e);
        if (isClick)
            areas.Release(e);
        var pressed = e.Pressed;
        e.Pressed = null;
        Send(pressed, PointerMoment.Up, e);
        if (isClick && e.ClickTaker.Exists() && FindTaker(e.Hit.Object, PointerMoment.Click) == e.ClickTaker)
            Send(e.ClickTaker, PointerMoment.Click, e);
        if (e.IsDragging)
        {
            if (isClick)
                Send(FindTaker(e.Hit.Object, PointerMoment.Drop), PointerMoment.Drop, e);
            Send(e.Dragged, PointerMoment.EndDrag, e);
        }
        e.IsDragging = false;
        e.Dragged = null;
        e.ClickTaker = null;
    }

    void Lift(PointerEvent finger, Vector2 position, bool isClick)
    {
        Release(finger, position, isClick);
        finger.Hit = default;
        FollowHit(finger);
        fingers.Remove(finger);
    }

    void Cancel(PointerEvent e)
    {
        if (e.Pressed is not null || e.Dragged is not null)
            Release(e, e.Position, isClick: false);
    }

    void LookUnder(PointerEvent e)
    {
        e.Hit = Nearest(e);
        FollowHit(e);
    }

    /// <summary>Notifies the objects that the pointer has left, from below upwards, then those that it has entered.</summary>
    void FollowHit(PointerEvent e)
    {
        above.Clear();
        for (var at = e.Hit.Object; at is not null; at = at.Parent)
            above.Add(at);
        int kept = 0;
        while (kept < above.Count && kept < e.Entered.Count && above[^(kept + 1)] == e.Entered[^(kept + 1)])
            kept++;
        if (kept == e.Entered.Count && kept == above.Count)
            return;
        int left = e.Entered.Count - kept;
        for (int i = 0; i < left; i++)
        {
            var exited = e.Entered[0];
            e.Entered.RemoveAt(0);
            Send(exited, PointerMoment.Exit, e);
        }
        int come = above.Count - kept;
        for (int i = come - 1; i >= 0; i--)
            e.Entered.Insert(0, above[i]);
        for (int i = 0; i < come && i < e.Entered.Count; i++)
            Send(e.Entered[i], PointerMoment.Enter, e);
    }

    static SceneObject? FindSelectable(SceneObject? from)
    {
        for (var at = from; at is not null; at = at.Parent)
        {
            if (at.Get<ISelect>() is not null)
                return at;
        }
        return null;
    }

    bool SendKey(in InputEvent e)
    {
        if (Selected is not { } selected)
            return false;
        for (int i = 0; i < selected.Components.Count; i++)
        {
            if (selected.Components[i] is not ITakesKeys taker || !selected.Components[i].IsOn)
                continue;
            try
            {
                return taker.OnKey(e);
            }
            catch (Exception exception)
            {
                stage.Log.Fault($"{selected.Path} ({taker.GetType().Name}, {e.Kind})", exception);
            }
        }
        return false;
    }

    void Tell<T>(SceneObject target, Action<T> call) where T : class
    {
        for (int i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is not T taker)
                continue;
            try
            {
                call(taker);
            }
            catch (Exception exception)
            {
                stage.Log.Fault($"{target.Path} ({taker.GetType().Name})", exception);
            }
        }
    }

    static bool Takes(Component component, PointerMoment moment) => moment switch
    {
        PointerMoment.Enter => component is IPointerEnter,
        PointerMoment.Exit => component is IPointerExit,
        PointerMoment.Down => component is IPointerDown,
        PointerMoment.Up => component is IPointerUp,
        PointerMoment.Click => component is IPointerClick,
        PointerMoment.Wheel => component is IPointerWheel,
        PointerMoment.Drop => component is IDrop,
        _ => component is IDrag,
    };

    static void Call(Component component, PointerMoment moment, PointerEvent e)
    {
        switch (moment)
        {
            case PointerMoment.Enter:
                ((IPointerEnter)component).OnPointerEnter(e);
                break;
            case PointerMoment.Exit:
                ((IPointerExit)component).OnPointerExit(e);
                break;
            case PointerMoment.Down:
                ((IPointerDown)component).OnPointerDown(e);
                break;
            case PointerMoment.Up:
                ((IPointerUp)component).OnPointerUp(e);
                break;
            case PointerMoment.Click:
                ((IPointerClick)component).OnPointerClick(e);
                break;
            case PointerMoment.Wheel:
                ((IPointerWheel)component).OnPointerWheel(e);
                break;
            case PointerMoment.DragPossible:
                ((IDrag)component).OnDragPossible(e);
                break;
            case PointerMoment.BeginDrag:
                ((IDrag)component).OnBeginDrag(e);
                break;
            case PointerMoment.Drag:
                ((IDrag)component).OnDrag(e);
                break;
            case PointerMoment.EndDrag:
                ((IDrag)component).OnEndDrag(e);
                break;
            case PointerMoment.Drop:
                ((IDrop)component).OnDrop(e);
                break;
        }
    }
}
