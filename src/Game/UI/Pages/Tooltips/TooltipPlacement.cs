using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.UITooltipBase;

namespace Orvo.Game;

/// <summary>Finds a place for a tooltip's box beside its target. All positions count from the lower left of the screen.</summary>
/// <param name="Screen">The size of the screen.</param>
/// <param name="Box">The size of the box.</param>
/// <param name="Arrow">The width and length of the arrow.</param>
/// <param name="Padding">The invisible space between the box's root and its visible part.</param>
public readonly record struct TooltipPlacement(Vector2 Screen, Vector2 Box, Vector2 Arrow, LayoutPadding Padding)
{
    /// <summary>The space that is left free between a box and the edges of the window.</summary>
    const float EdgeGap = 12;

    /// <summary>The place of a box and its arrow.</summary>
    /// <param name="Side">The side of the target.</param>
    /// <param name="Pivot">The fraction of the box that is at the point.</param>
    /// <param name="Point">A point beside the target's middle, from which the box grows.</param>
    /// <param name="ArrowOffset">The arrow's offset from that point.</param>
    /// <param name="ArrowAngle">The arrow's angle; 0 points up.</param>
    public readonly record struct Place(Sides Side, Vector2 Pivot, Vector2 Point, Vector2 ArrowOffset, float ArrowAngle);

    /// <summary>Places a box and its arrow on a screen element. Returns the arrow's offset from the box's pivot.</summary>
    public static Vector2 Apply(
        UITooltipBase.Type order, Rect target, bool centralArrow, UIRect screen, UIRect root, UIRect back, UIRect arrow)
    {
        var padding = root.Object.Get<LineLayoutGroup>()?.Padding ?? new LayoutPadding();
        var inner = screen.Size - new Vector2(2 * EdgeGap);
        target = target with { X = target.X - EdgeGap, Y = target.Y - EdgeGap };
        var place = new TooltipPlacement(inner, back.Size, arrow.Size, padding).Find(order, target, centralArrow);
        root.Pivot = place.Pivot;
        root.AnchoredPosition = place.Point - inner / 2;
        arrow.Object.LocalEulerAngles = new Vector3(0, 0, place.ArrowAngle);
        HoldArrow(arrow, root, place.ArrowOffset);
        return place.ArrowOffset;
    }

    public static void HoldArrow(UIRect arrow, UIRect root, Vector2 offset)
    {
        var wanted = arrow.Object.Parent!.ToLocal(root.Object.Position) + new Vector3(offset, 0);
        if (wanted != arrow.Object.LocalPosition)
            arrow.Object.LocalPosition = wanted;
    }

    /// <summary>The area of a screen element that an element of any page covers.</summary>
    public static Rect CalcRectOnScreen(UIRect screen, UIRect target)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        target.GetWorldCorners(corners);
        var corner = screen.Object.ToLocal(corners[0]).AsVector2() + screen.Size / 2;
        return new Rect(corner.X, corner.Y, target.Size.X, target.Size.Y);
    }

    public Place Find(UITooltipBase.Type order, Rect target, bool centralArrow) =>
        Beside(target, FindSides(order, target, centralArrow));

    Sides FindSides(UITooltipBase.Type order, Rect target, bool centralArrow)
    {
        ReadOnlySpan<Sides> sides = order switch
        {
            UITooltipBase.Type.HorizonFirst => [Sides.Right, Sides.Left, Sides.Top, Sides.Bottom],
            UITooltipBase.Type.VerticalFirst => [Sides.Top, Sides.Bottom, Sides.Right, Sides.Left],
            UITooltipBase.Type.VerticalLowFirst => [Sides.Bottom, Sides.Top, Sides.Right, Sides.Left],
            _ => [Sides.Right],
        };
        foreach (var side in sides)
        {
            if (centralArrow && CheckCentralSpace(target, side))
                return side;
        }
        foreach (var side in sides)
        {
            if (CheckSpace(target, side))
                return side;
        }
        return sides[0];
    }

    bool CheckSpace(Rect target, Sides side) => HasRoomBeyond(target, side) && FitsArrow(target.Center, side);

    bool CheckCentralSpace(Rect target, Sides side) => HasRoomBeyond(target, side) && FitsCentred(target.Center, side);

    bool HasRoomBeyond(Rect target, Sides side) => side switch
    {
        Sides.Top => target.Top + Box.Y + Arrow.Y < Screen.Y,
        Sides.Bottom => target.Y - (Box.Y + Arrow.Y) > 0,
        Sides.Right => target.Right + Box.X + Arrow.Y < Screen.X,
        _ => target.X - (Box.X + Arrow.Y) > 0,
    };

    bool FitsArrow(Vector2 at, Sides side) => side is Sides.Top or Sides.Bottom
        ? at.X - (Arrow.X / 2 + Padding.Left) > 0 && at.X + Arrow.X / 2 + Padding.Right < Screen.X
        : at.Y - (Arrow.X / 2 + Padding.Top) > 0 && at.Y + Arrow.X / 2 + Padding.Bottom < Screen.Y;

    bool FitsCentred(Vector2 at, Sides side) => side is Sides.Top or Sides.Bottom
        ? Box.X / 2 < at.X && at.X < Screen.X - Box.X / 2
        : Box.Y / 2 < at.Y && at.Y < Screen.Y - Box.Y / 2;

    Place Beside(Rect target, Sides side)
    {
        var (at, depth) = (target.Center, Arrow.Y);
        var (x, y) = (Slide(at.X, Box.X, Screen.X), Slide(at.Y, Box.Y, Screen.Y));
        var (left, right, top, bottom) = (Padding.Left, Padding.Right, Padding.Top, Padding.Bottom);
        return side switch
        {
            Sides.Top => new(side, new(x, 0), new(at.X, target.Top + depth - bottom), new(0, bottom), 180),
            Sides.Bottom => new(side, new(x, 1), new(at.X, target.Y - depth + top), new(0, -top), 0),
            Sides.Right => new(side, new(0, y), new(target.Right + depth - left, at.Y), new(left, 0), 90),
            _ => new(side, new(1, y), new(target.X - depth + right, at.Y), new(-right, 0), 270),
        };
    }

    /// <summary>The fraction of the box that lies at the target's middle when the box is pushed on to the screen.</summary>
    static float Slide(float at, float box, float screen)
    {
        float middle = at < screen / 2 ? float.Max(at, box / 2) : float.Min(at, screen - box / 2);
        return box > 0 ? 0.5f + (at - middle) / box : 0.5f;
    }
}
