using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Shows the visible part of a scroll view's content, and moves it. The bar is hidden if everything is visible.
/// </summary>
public sealed class ScrollBar : Selectable, IDrag
{
    const float ShortestThumb = 40;

    [Setting] UIRect? thumb;
    ScrollView? view;
    int axis;
    float grip;

    /// <summary>The element that represents the visible part; a child of the bar.</summary>
    public UIRect? Thumb { get => thumb; set => thumb = value; }

    public override void OnPointerDown(PointerEvent e)
    {
        base.OnPointerDown(e);
        if (thumb is null)
            return;
        e.HasThreshold = false;
        grip = thumb.Rect.Contains(e.On(thumb)) ? (e.On(thumb) - thumb.Rect.Center)[axis] : 0;
        OnDrag(e);
    }

    public void OnBeginDrag(PointerEvent e)
    {
    }

    public void OnDrag(PointerEvent e)
    {
        if (thumb is null || !view.Exists() || !IsUsable)
            return;
        var bar = Object.Rect!.Rect;
        float free = bar.Size[axis] - thumb.Size[axis];
        if (free <= 0)
            return;
        float at = (e.On(Object.Rect!)[axis] - grip - bar.Min[axis] - thumb.Size[axis] / 2) / free;
        var position = view.NormalizedPosition;
        position[axis] = float.Clamp(at, 0, 1);
        view.NormalizedPosition = position;
    }

    public void OnEndDrag(PointerEvent e)
    {
    }

    internal void Show(ScrollView shown, int along, float position, float part)
    {
        view = shown;
        axis = along;
        Object.SetActive(part < 0.999f);
        if (thumb is null || !Object.Active)
            return;
        float length = Object.Rect!.Size[axis];
        float size = float.Min(length, float.Max(ShortestThumb, length * part));
        var (anchor, sizeDelta, place) = (thumb.AnchorMin, thumb.SizeDelta, thumb.AnchoredPosition);
        anchor[axis] = 0;
        sizeDelta[axis] = size;
        thumb.AnchorMin = anchor;
        anchor = thumb.AnchorMax;
        anchor[axis] = 0;
        thumb.AnchorMax = anchor;
        thumb.SizeDelta = sizeDelta;
        place[axis] = float.Clamp(position, 0, 1) * (length - size) + size * thumb.Pivot[axis];
        thumb.AnchoredPosition = place;
    }
}
