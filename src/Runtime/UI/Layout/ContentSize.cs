namespace Orvo.Runtime;

/// <summary>
/// Requests as much space as the children that are stretched over the element, with their margins. The children stay where their
/// anchors put them, so a button can move its contents. The height does not depend on them.
/// </summary>
public sealed class ContentSize : LayoutGroup
{
    protected internal override void MeasureWidth()
    {
        CollectChildren();
        float wanted = 0;
        foreach (var child in Children)
        {
            if (child.AnchorMin.X == 0 && child.AnchorMax.X == 1)
                wanted = float.Max(wanted, GetWanted(child, 0, isStretched: true).Preferred - child.SizeDelta.X);
        }
        SetWanted(0, new LayoutSize(float.Min(wanted, Object.Rect!.Size.Y), wanted));
    }

    protected internal override void MeasureHeight()
    {
        float height = Object.Rect!.Size.Y;
        SetWanted(1, new LayoutSize(height, height));
    }
}
