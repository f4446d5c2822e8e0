using System.Numerics;

namespace Orvo.Runtime;

/// <summary>A rectangle, given by its lower left corner and its size; y goes up.</summary>
public readonly record struct Rect(float X, float Y, float Width, float Height)
{
    public float Right => X + Width;
    public float Top => Y + Height;
    public Vector2 Min => new(X, Y);
    public Vector2 Max => new(Right, Top);
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(X + Width / 2, Y + Height / 2);

    public static Rect Between(Vector2 min, Vector2 max) => new(min.X, min.Y, max.X - min.X, max.Y - min.Y);

    public bool Contains(Vector2 point) => point.X >= X && point.X < Right && point.Y >= Y && point.Y < Top;

    public bool Overlaps(Rect other) => other.Right > X && other.X < Right && other.Top > Y && other.Y < Top;

    /// <summary>The area that both rectangles cover; of size 0 if they do not meet.</summary>
    public Rect Intersect(Rect other)
    {
        var min = Vector2.Max(Min, other.Min);
        return Between(min, Vector2.Max(min, Vector2.Min(Max, other.Max)));
    }
}

/// <summary>An axis-aligned box, given by its centre and half its size.</summary>
public readonly record struct Box(Vector3 Center, Vector3 Extents)
{
    public Vector3 Min => Center - Extents;
    public Vector3 Max => Center + Extents;
    public Vector3 Size => Extents * 2;

    public static Box Between(Vector3 min, Vector3 max) => new((min + max) / 2, (max - min) / 2);

    public bool Contains(Vector3 p) =>
        p.X >= Min.X && p.X <= Max.X && p.Y >= Min.Y && p.Y <= Max.Y && p.Z >= Min.Z && p.Z <= Max.Z;
}

/// <summary>A ray with a direction of length one.</summary>
public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;

    /// <summary>
    /// Finds the distance to a plane through a point. Returns false if the ray runs along the plane or away from it.
    /// </summary>
    public bool Hits(Vector3 point, Vector3 normal, out float distance)
    {
        float towards = SimMath.Dot(Direction, normal);
        distance = towards == 0 ? 0 : SimMath.Dot(point - Origin, normal) / towards;
        return towards != 0 && distance >= 0;
    }

    /// <summary>Finds the distance at which the ray enters a box; 0 if it starts inside.</summary>
    public bool Hits(in Box box, out float distance)
    {
        float enter = 0, leave = float.MaxValue;
        distance = 0;
        for (int axis = 0; axis < 3; axis++)
        {
            float from = Origin[axis], along = Direction[axis], low = box.Min[axis], high = box.Max[axis];
            if (along == 0)
            {
                if (from < low || from > high)
                    return false;
                continue;
            }
            float a = (low - from) / along, b = (high - from) / along;
            enter = MathF.Max(enter, MathF.Min(a, b));
            leave = MathF.Min(leave, MathF.Max(a, b));
            if (enter > leave)
                return false;
        }
        distance = enter;
        return true;
    }
}
