using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The rectangle of an interface element: anchors in its parent's rectangle, a pivot, a size. x goes right, y up. It is always up
/// to date: a change of size positions the children at once. The object's own local position is that of the pivot, relative to
/// the parent's pivot, and can be set as well.
/// </summary>
public sealed class UIRect : Component
{
    [Setting] Vector2 anchorMin = new(0.5f);
    [Setting] Vector2 anchorMax = new(0.5f);
    [Setting] Vector2 pivot = new(0.5f);
    [Setting] Vector2 sizeDelta = new(100);
    [Setting] Vector2 reference; // where the anchored position counts from, in the parent's own space
    [Setting] Vector2 size = new(100);

    int groups;
    int fitters;

    /// <summary>Whether the object has a layout group, which positions its children.</summary>
    internal bool HasGroup => groups > 0;

    /// <summary>Whether any component of the object takes part in the layout.</summary>
    internal bool HasLayout => groups + fitters > 0;

    /// <summary>Whether the layout is waiting to be run.</summary>
    internal bool IsLayoutMarked { get; set; }

    /// <summary>The size along its row or column that the element requested when it was last measured.</summary>
    internal LayoutSize WantedInLine { get; set; }

    /// <summary>A counter that increases whenever the size changes.</summary>
    public int SizeStamp { get; private set; }

    /// <summary>The anchor of the lower left corner, as a fraction of the parent's rectangle.</summary>
    public Vector2 AnchorMin { get => anchorMin; set => Change(ref anchorMin, value); }

    public Vector2 AnchorMax { get => anchorMax; set => Change(ref anchorMax, value); }

    /// <summary>
    /// The point of the rectangle, as a fraction, that is at its position and around which it rotates and scales.
    /// </summary>
    public Vector2 Pivot
    {
        get => pivot;
        set
        {
            if (pivot == value)
                return;
            Change(ref pivot, value);
            foreach (var child in Object.ChildSpan) // their places count from it
                child.Rect?.Place();
        }
    }

    /// <summary>The difference between the element's size and that of the rectangle between its anchors.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set => Change(ref sizeDelta, value); }

    /// <summary>The position of the pivot relative to the point between the anchors that corresponds to it.</summary>
    public Vector2 AnchoredPosition
    {
        get => new Vector2(Object.LocalPosition.X, Object.LocalPosition.Y) - reference;
        set => Object.LocalPosition = new Vector3(reference + value, Object.LocalPosition.Z);
    }

    /// <summary>The offset of the lower left corner from the lower left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - sizeDelta * pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>The offset of the upper right corner from the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + sizeDelta * (Vector2.One - pivot);
        set => SetOffsets(OffsetMin, value);
    }

    public Vector2 Size => size;

    /// <summary>The rectangle in the element's own space, whose origin is the pivot.</summary>
    public Rect Rect => new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);

    /// <summary>Whether a graphic or a mask on the same object needs to be notified of every change.</summary>
    internal bool IsSeen { get; set; }

    internal Canvas? Canvas { get; set; }

    internal Mask? Mask { get; set; }

    UIRect? Above => Object.Parent?.Rect;

    /// <summary>Sets the size around the pivot, whatever the anchors are.</summary>
    public void SetSize(Vector2 wanted) => SizeDelta = wanted - AnchorSpan;

    public void SetOffsets(Vector2 min, Vector2 max)
    {
        sizeDelta = max - min;
        Place(min + sizeDelta * pivot);
    }

    /// <summary>Makes the element cover its parent, except for the given distances from its edges.</summary>
    public void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        anchorMin = Vector2.Zero;
        anchorMax = Vector2.One;
        SetOffsets(new Vector2(left, bottom), new Vector2(-right, -top));
    }

    /// <summary>The corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = Object.ToWorld(new Vector3(rect.X, rect.Y, 0));
        corners[1] = Object.ToWorld(new Vector3(rect.X, rect.Top, 0));
        corners[2] = Object.ToWorld(new Vector3(rect.Right, rect.Top, 0));
        corners[3] = Object.ToWorld(new Vector3(rect.Right, rect.Y, 0));
    }

    /// <summary>Recomputes position and size, for an element that a template or a copy has just set up.</summary>
    internal void Place() => Place(AnchoredPosition);

    /// <summary>Keeps the given anchored position below the new parent, or without one the current position.</summary>
    internal void FollowNewParent(Vector2? anchored)
    {
        if (anchored is null)
            reference = Reference;
        Place(anchored ?? AnchoredPosition);
        NoteWantedSize();
    }

    /// <summary>Marks all layout groups at and below the element, so that they run before the next drawing.</summary>
    public void RebuildLayout() => Stage.Parts.Get<Layouts>().MarkAll(Object);

    /// <summary>Runs all layout groups at and below the element at once, for code that needs the positions now.</summary>
    public void RebuildLayoutNow()
    {
        RebuildLayout();
        Stage.Parts.Get<Layouts>().Run();
    }

    /// <summary>Notifies the layout groups that the element was added or removed, or needs another size.</summary>
    public void NoteWantedSize()
    {
        if (HasLayout || Above is { HasGroup: true })
            Stage.Parts.Get<Layouts>().Mark(this);
    }

    /// <summary>Notifies the layout groups that only the element's content has changed.</summary>
    internal void NoteContent()
    {
        if (HasLayout || Above is { HasGroup: true })
            Stage.Parts.Get<Layouts>().Mark(this, isWithin: true);
    }

    internal void AddLayout(LayoutPart part, int count)
    {
        if (part is LayoutGroup)
            groups += count;
        else
            fitters += count;
        NoteWantedSize();
    }

    protected internal override void OnWake()
    {
        Place();
        NoteWantedSize();
    }

    /// <summary>Notifies the element's graphics that its position in the world or its scale has changed.</summary>
    internal void NoteMoved()
    {
        if (!IsSeen)
            return;
        Mask?.NoteMoved();
        foreach (var component in Object.ComponentSpan)
        {
            if (component is Graphic graphic)
                graphic.MarkChanged();
        }
    }

    /// <summary>Notifies the canvas that the drawing order has changed.</summary>
    internal void NoteOrder() => Canvas.Above(Object)?.Mesh.MarkOrder();

    Vector2 AnchorSpan => Above is { } above ? above.size * (anchorMax - anchorMin) : Vector2.Zero;

    Vector2 Reference => Above is { } above
        ? above.size * (anchorMin + (anchorMax - anchorMin) * pivot - above.pivot)
        : Vector2.Zero;

    void Change(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        var anchored = AnchoredPosition;
        field = value;
        Place(anchored);
        NoteMoved();
    }

    void Place(Vector2 anchored)
    {
        reference = Reference;
        var place = new Vector3(reference + anchored, Object.LocalPosition.Z);
        if (place != Object.LocalPosition)
            Object.LocalPosition = place;
        var wanted = AnchorSpan + sizeDelta;
        if (wanted == size)
            return;
        size = wanted;
        SizeStamp++;
        NoteMoved();
        foreach (var child in Object.ChildSpan)
            child.Rect?.Place();
        NoteWantedSize();
    }
}
