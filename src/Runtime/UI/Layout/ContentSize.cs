namespace Orvo.Runtime;

/// <summary>
/// Wants as much room as the children that are stretched over it, and what they keep free around them. It leaves them where
/// their anchors put them, so a button can move what stands on it. Its height is its own.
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
