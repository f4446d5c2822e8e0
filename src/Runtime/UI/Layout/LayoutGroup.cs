using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The space between the edges of a group and its children.</summary>
public sealed class LayoutPadding
{
    [Setting] int left;
    [Setting] int right;
    [Setting] int top;
    [Setting] int bottom;

    public LayoutPadding()
    {
    }

    public LayoutPadding(int left, int right, int top, int bottom)
    {
        (this.left, this.right, this.top, this.bottom) = (left, right, top, bottom);
    }

    public int Left { get => left; set => left = value; }
    public int Right { get => right; set => right = value; }
    public int Top { get => top; set => top = value; }
    public int Bottom { get => bottom; set => bottom = value; }

    internal float Before(int axis) => axis == 0 ? left : top;

    internal float Both(int axis) => axis == 0 ? left + right : top + bottom;
}

/// <summary>
/// The base of the groups that position their active children. A child with a preferred size, such as a text, gets it if there is
/// room; all others keep their size. A changed padding takes effect in the next layout pass.
/// </summary>
public abstract class LayoutGroup : LayoutPart, ILayoutElement
{
    [Setting] LayoutPadding padding = new();
    [Setting] Vector2 alignment = new(0, 1);
    LayoutSize width;
    LayoutSize height;

    public LayoutPadding Padding
    {
        get => padding;
        set
        {
            padding = value;
            NoteChange();
        }
    }

    /// <summary>The alignment of the children within the remaining space: 0 0 is the lower left, 1 1 the upper right.</summary>
    public Vector2 Alignment
    {
        get => alignment;
        set
        {
            alignment = value;
            NoteChange();
        }
    }

    /// <summary>The children that take part in the layout, as of the last <see cref="CollectChildren"/>.</summary>
    protected List<UIRect> Children { get; } = [];

    public LayoutSize GetWanted(int axis) => axis == 0 ? width : height;

    protected internal override void MeasureWidth() => CollectChildren();

    /// <summary>Collects the children. Every group begins its first pass with this.</summary>
    protected void CollectChildren()
    {
        Children.Clear();
        foreach (var child in Object.ChildSpan)
        {
            if (child is { Active: true, Rect: { } rect } && TakesPart(child))
                Children.Add(rect);
        }
    }

    private protected static bool TakesPart(SceneObject child) =>
        child.Get<LayoutElement>() is not { IgnoresLayout: true, Enabled: true };

    /// <summary>
    /// Positions one child along an axis after its requested size was measured again. Returns false if others would have to move.
    /// </summary>
    internal virtual bool TryPlaceAgain(UIRect child, int axis) => false;

    protected void SetWanted(int axis, LayoutSize wanted)
    {
        if (axis == 0)
            width = wanted;
        else
            height = wanted;
    }

    /// <summary>The group's size without the padding.</summary>
    protected float Inner(int axis) => Object.Rect!.Size[axis] - padding.Both(axis);

    /// <summary>Sets a child's size and position along an axis, counted from the left or the top.</summary>
    protected static void Place(UIRect child, int axis, float from, float size)
    {
        float edge = axis;
        if (child.AnchorMin[axis] != edge || child.AnchorMax[axis] != edge)
        {
            var (min, max) = (child.AnchorMin, child.AnchorMax);
            min[axis] = max[axis] = edge;
            child.AnchorMin = min;
            child.AnchorMax = max;
        }
        var sizeDelta = child.SizeDelta;
        sizeDelta[axis] = size;
        child.SizeDelta = sizeDelta;
        var place = child.AnchoredPosition;
        float wanted = axis == 0 ? from + size * child.Pivot.X : -from - size * (1 - child.Pivot.Y);
        if (MathF.Abs(place[axis] - wanted) < 0.001f)
            return;
        place[axis] = wanted;
        child.AnchoredPosition = place;
    }

    /// <summary>The size that an element requests: as set by hand, as its own components know, or its current one.</summary>
    /// <param name="child">The element to measure.</param>
    /// <param name="axis">0 for the width, 1 for the height.</param>
    /// <param name="isStretched">Whether the current size was set by the group, and so must not be used.</param>
    internal static LayoutSize GetWanted(UIRect child, int axis, bool isStretched)
    {
        LayoutElement? byHand = null;
        LayoutSize? known = null;
        foreach (var component in child.Object.ComponentSpan)
        {
            if (!component.IsOn)
                continue;
            if (component is LayoutElement said)
                byHand = said;
            else if (component is ILayoutElement element && known is null)
                known = element.GetWanted(axis);
        }
        var (min, preferred, flexible) = byHand?.Along(axis) ?? (-1, -1, -1);
        float size = isStretched || flexible > 0 ? 0 : child.Size[axis];
        var wanted = known ?? new LayoutSize(preferred < 0 ? size : 0, size);
        return new LayoutSize(
            min < 0 ? float.Min(wanted.Min, preferred < 0 ? float.MaxValue : preferred) : min,
            float.Max(min, preferred < 0 ? wanted.Preferred : preferred),
            flexible < 0 ? wanted.Flexible : flexible);
    }
}
