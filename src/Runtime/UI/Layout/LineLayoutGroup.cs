using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Positions its children in one line, side by side or one below the other.</summary>
public abstract class LineLayoutGroup : LayoutGroup
{
    [Setting] float spacing;
    [Setting] bool stretches;
    [Setting] bool shares;

    public float Spacing
    {
        get => spacing;
        set
        {
            spacing = value;
            NoteChange();
        }
    }

    /// <summary>Whether the children are as wide as their column, or as high as their row.</summary>
    public bool Stretches
    {
        get => stretches;
        set
        {
            stretches = value;
            NoteChange();
        }
    }

    /// <summary>Whether all children share the remaining room, and not only those that ask for it.</summary>
    public bool Shares
    {
        get => shares;
        set
        {
            shares = value;
            NoteChange();
        }
    }

    /// <summary>Computes the size that the group requests along an axis, for a row or a column.</summary>
    protected void Measure(int axis, bool isVertical)
    {
        bool isAlong = axis == 1 == isVertical;
        float min = 0, preferred = 0, flexible = 0;
        foreach (var child in Children)
        {
            var wanted = isAlong ? GetAlong(child, axis) : GetWanted(child, axis, stretches);
            if (isAlong)
                child.WantedInLine = wanted;
            min = isAlong ? min + wanted.Min : float.Max(min, wanted.Min);
            preferred = isAlong ? preferred + wanted.Preferred : float.Max(preferred, wanted.Preferred);
            flexible = isAlong ? flexible + wanted.Flexible : float.Max(flexible, wanted.Flexible);
        }
        float more = Padding.Both(axis) + (isAlong ? spacing * int.Max(Children.Count - 1, 0) : 0);
        SetWanted(axis, new LayoutSize(min + more, preferred + more, flexible));
    }

    /// <summary>Positions the children along an axis, for a row or a column.</summary>
    protected void Place(int axis, bool isVertical)
    {
        if (axis == 1 == isVertical)
            PlaceAlong(axis);
        else
            PlaceAcross(axis);
    }

    void PlaceAlong(int axis)
    {
        float size = Object.Rect!.Size[axis];
        var whole = GetWanted(axis);
        float left = size - whole.Preferred;
        float shares = left > 0 ? whole.Flexible : 0;
        float squeeze = left < 0 && whole.Preferred > whole.Min ? float.Min(1, -left / (whole.Preferred - whole.Min)) : 0;
        float start = left > 0 && shares == 0 ? left * Before(axis) : 0;
        float at = Padding.Before(axis) + start;
        foreach (var child in Children)
        {
            var wanted = GetAlong(child, axis);
            float length = wanted.Preferred - squeeze * (wanted.Preferred - wanted.Min);
            if (shares > 0)
                length += left * wanted.Flexible / shares;
            Place(child, axis, at, length);
            at += length + spacing;
        }
    }

    LayoutSize GetAlong(UIRect child, int axis)
    {
        var wanted = GetWanted(child, axis, shares);
        return shares && wanted.Flexible == 0 ? wanted with { Flexible = 1 } : wanted;
    }

    void PlaceAcross(int axis)
    {
        float inner = Inner(axis);
        foreach (var child in Children)
            PlaceAcross(child, axis, inner);
    }

    void PlaceAcross(UIRect child, int axis, float inner)
    {
        var wanted = GetWanted(child, axis, stretches);
        float length = stretches || wanted.Flexible > 0
            ? float.Max(inner, wanted.Min)
            : float.Max(wanted.Min, float.Min(wanted.Preferred, inner));
        Place(child, axis, Padding.Before(axis) + (inner - length) * Before(axis), length);
    }

    /// <summary>
    /// Positions one child again. Along the line it must request the same size as before. Across the line any size is possible,
    /// unless the group's own size depends on it.
    /// </summary>
    internal override bool TryPlaceAgain(UIRect child, int axis)
    {
        if (!TakesPart(child.Object))
            return true;
        if (axis == 1 == this is VerticalLayoutGroup)
            return GetAlong(child, axis) == child.WantedInLine;
        if (Object.Parent?.Rect is { HasGroup: true }
            || Object.Get<SizeFitter>() is { } fitter && (axis == 0 ? fitter.Width : fitter.Height))
            return false;
        PlaceAcross(child, axis, Inner(axis));
        return true;
    }

    /// <summary>The share of the free room that is before the children, from the left or the top.</summary>
    float Before(int axis) => axis == 0 ? Alignment.X : 1 - Alignment.Y;
}

/// <summary>Positions its children in a row from left to right.</summary>
public class HorizontalLayoutGroup : LineLayoutGroup
{
    protected internal override void MeasureWidth()
    {
        CollectChildren();
        Measure(0, isVertical: false);
    }

    protected internal override void PlaceWidth() => Place(0, isVertical: false);

    protected internal override void MeasureHeight() => Measure(1, isVertical: false);

    protected internal override void PlaceHeight() => Place(1, isVertical: false);
}

/// <summary>Positions its children in a column from top to bottom.</summary>
public class VerticalLayoutGroup : LineLayoutGroup
{
    protected internal override void MeasureWidth()
    {
        CollectChildren();
        Measure(0, isVertical: true);
    }

    protected internal override void PlaceWidth() => Place(0, isVertical: true);

    protected internal override void MeasureHeight() => Measure(1, isVertical: true);

    protected internal override void PlaceHeight() => Place(1, isVertical: true);
}
