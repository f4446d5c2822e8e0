using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>Receives the pointer's actions on an editor's island.</summary>
public interface IEditorHand
{
    /// <summary>Called when the pointer is over a point of the ground.</summary>
    void Point(Vector3 ground);

    /// <summary>
    /// Called when the pointer is pressed. Returns true if the editor handles this press; else a drag moves the view.
    /// </summary>
    bool Grab(Ray ray);

    /// <summary>Called when a press that the editor handles has moved.</summary>
    void Drag();

    /// <summary>Called when the drag that the editor handles has ended.</summary>
    void Drop();

    /// <summary>Called when a press that the editor does not handle has ended without a drag.</summary>
    void Tap();
}

/// <summary>
/// The camera control of an editor, on an invisible element behind the page's panels. A drag that the editor does not handle
/// moves the view, as the middle button always does; the right button turns it and the wheel zooms.
/// </summary>
public sealed class EditorView : Component, IPointerDown, IPointerClick, IPointerWheel, IDrag
{
    const int MiddleButton = 1, RightButton = 2;
    const float UsualPitch = 50, UsualHeading = 45, Nearest = 14, Farthest = 120, DegreesAPoint = 0.3f, ZoomATurn = 1.1f;

    /// <summary>How far the middle of the free view lies to the left because of the panels, as a share of the distance.</summary>
    const float Aside = 0.15f;

    float pitch = UsualPitch, heading = UsualHeading;
    Box limits;
    Vector2 lastPointer;
    bool isTaken;

    public IEditorHand Hand { get; set; } = null!;

    /// <summary>The point of the ground in the middle of the free view.</summary>
    public Vector3 Ground { get; private set; }

    public float Distance { get; private set; }

    static CameraController Eye => Director.cam.ctrl;

    /// <summary>Takes control of the game's camera, and shows all the open land of an island.</summary>
    public void Frame(Map island, bool fromAbove = false)
    {
        var open = island.innerSections.Where(static section => section.isOpened).Select(static section => section.position)
            .DefaultIfEmpty(island.position).ToList();
        var land = Box.Between(open.Aggregate(Vector3.Min), open.Aggregate(Vector3.Max));
        limits = new Box(island.position, new Vector3(island.size.x, 0, island.size.y));
        Director.cam.SetBattleCam(land.Center, Farthest, limits);
        Director.cam.camLock = true;
        (pitch, heading) = fromAbove ? (90, 0) : (UsualPitch, UsualHeading);
        Look(land.Center, 2 * (float.Max(land.Size.X, land.Size.Z) + 2 * MapSection.TILE_EDGE));
    }

    public void Look(Vector3 ground, float distance)
    {
        (Ground, Distance) = (Vector3.Clamp(ground, limits.Min, limits.Max), float.Clamp(distance, Nearest, Farthest));
        Eye.rotation = Angles.Rotation(pitch, heading, 0);
        Eye.position = Ground + (Eye.TM.Right * Aside - Eye.forward) * Distance;
    }

    public void OnPointerDown(PointerEvent e)
    {
        Point(e.Position);
        isTaken = Hand.Grab(Eye.main.ScreenPointToRay(e.Position));
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (!isTaken && !e.IsDragging)
            Hand.Tap();
    }

    public void OnBeginDrag(PointerEvent e) { }

    public void OnDrag(PointerEvent e)
    {
        if (!isTaken)
        {
            Pan(e.Position - e.Delta, e.Position);
            return;
        }
        Point(e.Position);
        Hand.Drag();
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (isTaken)
            Hand.Drop();
    }

    /// <summary>Zooms in the direction of the game's own wheel. The ground below the pointer stays there.</summary>
    public void OnPointerWheel(PointerEvent e)
    {
        if (GroundAt(e.Position) is not { } before)
            return;
        Look(Ground, Distance * MathF.Pow(ZoomATurn, -e.Wheel));
        Look(Ground + before - (GroundAt(e.Position) ?? before), Distance);
    }

    protected override void OnEachFrame()
    {
        var input = Stage.Parts.Get<Input>();
        var (from, to) = (lastPointer, lastPointer = input.Position);
        if (from == to || Stage.Parts.Get<Pointers>().ObjectUnder() != Object)
            return;
        if (input.IsHeld(RightButton))
            Turn((to - from) * DegreesAPoint);
        else if (input.IsHeld(MiddleButton))
            Pan(from, to);
        else if (!input.IsHeld())
            Point(to);
    }

    void Turn(Vector2 degrees)
    {
        (heading, pitch) = (heading + degrees.X, float.Clamp(pitch - degrees.Y, 30, 90));
        Look(Ground, Distance);
    }

    void Pan(Vector2 from, Vector2 to) => Look(Ground + (GroundAt(from) - GroundAt(to) ?? default), Distance);

    void Point(Vector2 pointer)
    {
        if (GroundAt(pointer) is { } ground)
            Hand.Point(ground);
    }

    static Vector3? GroundAt(Vector2 pointer) => Eye.GetRayPos(new Vector3(pointer, 0), out var ground) ? ground : null;
}
