using System.Numerics;

namespace Orvo.Game;

/// <summary>A square parallel to the axes, given by its middle and the length of a side.</summary>
public readonly struct Square(Vector2 center, float size)
{
    public readonly Vector2 center = center;
    public readonly float size = size;
    public readonly float half = size * 0.5f;
    public readonly float xMin = center.X - size * 0.5f;
    public readonly float xMax = center.X + size * 0.5f;
    public readonly float yMin = center.Y - size * 0.5f;
    public readonly float yMax = center.Y + size * 0.5f;

    public static readonly Square zero;
}

/// <summary>A sphere in the world.</summary>
public readonly struct Range(Vector3 center, float radius)
{
    public readonly Vector3 center = center;
    public readonly float radius = radius;
}
