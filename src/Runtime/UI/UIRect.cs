using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The rectangle of an interface element: anchors in its parent's rectangle, a pivot, a size. x goes right, y up. It is
/// always up to date: whatever changes a size places the children at once. The object's own local position is the place of
/// the pivot, seen from the parent's pivot, and may be set as well.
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

    /// <summary>Whether its children are laid out by it.</summary>
    internal bool HasGroup => groups > 0;

    /// <summary>Whether anything on it takes part in laying out.</summary>
    internal bool HasLayout => groups + fitters > 0;

    /// <summary>Whether it waits for its layout to run.</summary>
    internal bool IsLayoutMarked { get; set; }

    /// <summary>What it wanted along its row or column when that was last measured.</summary>
    internal LayoutSize WantedInLine { get; set; }

    /// <summary>A counter that goes up whenever its size changes.</summary>
    public int SizeStamp { get; private set; }

    /// <summary>The parent's lower left fraction that its own lower left corner keeps to.</summary>
    public Vector2 AnchorMin { get => anchorMin; set => Change(ref anchorMin, value); }

    public Vector2 AnchorMax { get => anchorMax; set => Change(ref anchorMax, value); }

    /// <summary>The fraction of itself that stands at its position; it turns and grows around it.</summary>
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

    /// <summary>How much larger it is than the rectangle between its anchors.</summary>
    public Vector2 SizeDelta { get => sizeDelta; set => Change(ref sizeDelta, value); }

    /// <summary>From the anchors' middle, weighed by the pivot, to the pivot.</summary>
    public Vector2 AnchoredPosition
    {
        get => new Vector2(Object.LocalPosition.X, Object.LocalPosition.Y) - reference;
        set => Object.LocalPosition = new Vector3(reference + value, Object.LocalPosition.Z);
    }

    /// <summary>From the lower left anchor to the lower left corner.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - sizeDelta * pivot;
        set => SetOffsets(value, OffsetMax);
    }

    /// <summary>From the upper right anchor to the upper right corner.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + sizeDelta * (Vector2.One - pivot);
        set => SetOffsets(OffsetMin, value);
    }

    public Vector2 Size => size;

    /// <summary>Its rectangle in its own space, whose origin is the pivot.</summary>
    public Rect Rect => new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);

    /// <summary>Whether a graphic or a mask on the same object wants to know of every change.</summary>
    internal bool IsSeen { get; set; }

    internal Canvas? Canvas { get; set; }

    internal Mask? Mask { get; set; }

    UIRect? Above => Object.Parent?.Rect;

    /// <summary>Gives it a size whatever its anchors are, around its pivot.</summary>
    public void SetSize(Vector2 wanted) => SizeDelta = wanted - AnchorSpan;

    public void SetOffsets(Vector2 min, Vector2 max)
    {
        sizeDelta = max - min;
        Place(min + sizeDelta * pivot);
    }

    /// <summary>Covers its parent, but for the given distances from its edges.</summary>
    public void Fill(float left = 0, float bottom = 0, float right = 0, float top = 0)
    {
        anchorMin = Vector2.Zero;
        anchorMax = Vector2.One;
        SetOffsets(new Vector2(left, bottom), new Vector2(-right, -top));
    }

    /// <summary>Its corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = Object.ToWorld(new Vector3(rect.X, rect.Y, 0));
        corners[1] = Object.ToWorld(new Vector3(rect.X, rect.Top, 0));
        corners[2] = Object.ToWorld(new Vector3(rect.Right, rect.Top, 0));
        corners[3] = Object.ToWorld(new Vector3(rect.Right, rect.Y, 0));
    }

    /// <summary>Works out place and size anew, for an element that a template or a copy has just set up.</summary>
    internal void Place() => Place(AnchoredPosition);

    /// <summary>Keeps the anchored position below the new parent, or where none is given, the place it has now.</summary>
    internal void FollowNewParent(Vector2? anchored)
    {
        if (anchored is null)
            reference = Reference;
        Place(anchored ?? AnchoredPosition);
        NoteWantedSize();
    }

    /// <summary>Has all layout groups at and below it run before the next drawing.</summary>
    public void RebuildLayout() => Stage.Parts.Get<Layouts>().MarkAll(Object);

    /// <summary>Runs all layout groups at and below it at once, for whoever needs their places now.</summary>
    public void RebuildLayoutNow()
    {
        RebuildLayout();
        Stage.Parts.Get<Layouts>().Run();
    }

    /// <summary>Tells the layout groups that it has come, gone, or wants another size.</summary>
    public void NoteWantedSize()
    {
        if (HasLayout || Above is { HasGroup: true })
            Stage.Parts.Get<Layouts>().Mark(this);
    }

    /// <summary>The same where only what it shows has changed.</summary>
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

    /// <summary>It stands elsewhere in the world, or is drawn another size.</summary>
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

    /// <summary>It is drawn over other elements than before.</summary>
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
