using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Positions interface elements. Positions are those of an element's pivot, relative to the parent's.</summary>
public static class Extension_RectTransform
{
    public static Vector2 GetSize(this UIRect rt) => rt.Size;

    public static float GetWidth(this UIRect rt) => rt.Size.X;

    public static float GetHeight(this UIRect rt) => rt.Size.Y;

    public static void SetDefaultScale(this UIRect rt) => rt.Object.LocalScale = Vector3.One;

    public static void SetPivotAndAnchors(this UIRect rt, Vector2 value) => rt.Pivot = rt.AnchorMin = rt.AnchorMax = value;

    public static void SetWidth(this UIRect rt, float width) => rt.SetSize(new Vector2(width, rt.Size.Y));

    public static void SetHeight(this UIRect rt, float height) => rt.SetSize(new Vector2(rt.Size.X, height));

    /// <summary>Makes an element cover another one.</summary>
    public static void SetRect(this UIRect rt, UIRect other)
    {
        var min = rt.Rect.Min - other.Rect.Min;
        var max = other.Rect.Max - rt.Rect.Max;
        rt.Object.Position = other.Object.Position;
        rt.SetOffsets(rt.OffsetMin - min, rt.OffsetMax + max);
    }

    public static void SetPivotPosition(this UIRect rt, Vector2 p) => rt.PutPivot(p.X, p.Y);

    /// <summary>Moves an element horizontally by a distance; in spite of the name, it does not set the position.</summary>
    public static void SetXPosition(this UIRect rt, float dx) => rt.Object.LocalPosition += new Vector3(dx, 0, 0);

    public static void SetYPosition(this UIRect rt, float dy) => rt.Object.LocalPosition += new Vector3(0, dy, 0);

    /// <summary>Moves an element by a distance; vertically it moves away from the parent's pivot.</summary>
    public static void SetXYPosition(this UIRect rt, float dx, float dy) =>
        rt.Object.LocalPosition += new Vector3(dx, rt.Object.LocalPosition.Y >= 0 ? dy : -dy, 0);

    public static void SetLeftBottomPosition(this UIRect rt, Vector2 p) => rt.PutCorner(p, 0, 0);

    public static void SetLeftTopPosition(this UIRect rt, Vector2 p) => rt.PutCorner(p, 0, 1);

    public static void SetRightBottomPosition(this UIRect rt, Vector2 p) => rt.PutCorner(p, 1, 0);

    public static void SetRightTopPosition(this UIRect rt, Vector2 p) => rt.PutCorner(p, 1, 1);

    static void PutCorner(this UIRect rt, Vector2 p, float x, float y) =>
        rt.PutPivot(p.X + (rt.Pivot.X - x) * rt.Size.X, p.Y + (rt.Pivot.Y - y) * rt.Size.Y);

    static void PutPivot(this UIRect rt, float x, float y) =>
        rt.Object.LocalPosition = new Vector3(x, y, rt.Object.LocalPosition.Z);
}
