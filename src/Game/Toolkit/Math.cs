using System.Numerics;
using Orvo.Runtime;
using SquareArea = Orvo.Game.Square;

namespace Orvo.Game;

/// <summary>
/// The game's functions for numbers, angles, curves and hits. The ground is the x-z plane; "flat" ignores the height. Angles are
/// in degrees, headings clockwise seen from above.
/// </summary>
public static class Math
{
    public static bool IsEven(int value) => (value & 1) == 0;

    /// <summary>Converts 0, 1, 2, 3, 4 to 0, -1, 1, -2, 2 and so on: places that alternate around a middle.</summary>
    public static int Zigzag(int value) => IsEven(value) ? value / 2 : -((value + 1) / 2);

    /// <summary>The number of decimal digits of a number.</summary>
    public static int GetDigit(int value)
    {
        int digits = 1;
        while ((value /= 10) != 0)
            digits++;
        return digits;
    }

    public static int Pow10(int exp)
    {
        int power = 1;
        for (; exp > 0; exp--)
            power *= 10;
        return power;
    }

    /// <summary>
    /// Rounds to an integer. Halves are rounded up, even below zero; 0 if the result does not fit into an integer.
    /// </summary>
    public static int RoundToInt(double d)
    {
        double rounded = SysMath.Floor(d + 0.5);
        return rounded is >= int.MinValue and <= int.MaxValue ? (int)rounded : 0;
    }

    /// <summary>Rounds to one decimal place; halves go to the even neighbour.</summary>
    public static float RoundP1(float value) => MathF.Round(value * 10) / 10;

    public static float RoundPN(float value, int n)
    {
        float power = MathF.Pow(10, n);
        return MathF.Round(power * value) / power;
    }

    public static float Square(float value) => value * value;

    public static float Distance(float x, float y) => MathF.Sqrt(x * x + y * y);

    public static double Lerp(double a, double b, float t)
    {
        double share = SimMath.Clamp01(t); // in singles, the two shares are not always 1 together
        return share * b + (1 - share) * a;
    }

    public static float EaseInOutCubic(float start, float end, float t)
    {
        float half = (end - start) / 2, u = 2 * t;
        if (u < 1)
            return half * u * u * u + start;
        u -= 2;
        return half * (u * u * u + 2) + start;
    }

    /// <summary>Brings an angle into the range from 0 to 360. Both ends are possible: 360 stays 360.</summary>
    public static float ClampAngle(float a) => a < 0 ? a % 360 + 360 : a > 360 ? a % 360 : a;

    /// <summary>The difference between two angles, not the shorter way round: between 350 and 10 it is 340.</summary>
    public static float IncludedAngle(float a, float b) => MathF.Abs(ClampAngle(a) - ClampAngle(b));

    /// <summary>The heading of a direction relative to another one, above 0 and up to 360: straight ahead is 360.</summary>
    public static float AngleH(Vector3 from, Vector3 to)
    {
        float angle = InnerHAngle(from, to);
        return from.Z * to.X - from.X * to.Z > 0 ? angle : 360 - angle;
    }

    public static float AngleFromForward(Vector3 dir) => AngleH(Vector3.UnitZ, dir);

    public static float AngleFromBackward(Vector3 dir) => AngleH(-Vector3.UnitZ, dir);

    /// <summary>The pitch of a direction, negative when it points up, and its heading relative to another one.</summary>
    public static Vector2 AngleVH(Vector3 from, Vector3 to) =>
        new(-SimMath.Atan2(to.Y, Distance(to.X, to.Z)) * SimMath.Degrees, AngleH(from, to));

    /// <summary>The flat angle between two directions, 0 to 180.</summary>
    public static float InnerHAngle(Vector3 from, Vector3 to)
    {
        float lengths = Distance(from.X, from.Z) * Distance(to.X, to.Z);
        if (lengths == 0)
            return 0;
        float cosine = (from.X * to.X + from.Z * to.Z) / lengths;
        return SimMath.Acos(SysMath.Clamp(cosine, -1, 1)) * SimMath.Degrees;
    }

    public static float InnerHAngleFromForward(Vector3 dir) => InnerHAngle(Vector3.UnitZ, dir);

    public static float InnerHAngleFromBackward(Vector3 dir) => InnerHAngle(-Vector3.UnitZ, dir);

    public static Vector3 Bezier(float t, Vector3 p0, Vector3 p1, Vector3 p2)
    {
        float u = 1 - t;
        return p0 * (u * u) + p1 * (2 * u * t) + p2 * (t * t);
    }

    public static Vector3 Bezier(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3)
    {
        float u = 1 - t;
        return p0 * (u * u * u) + p1 * (3 * u * u * t) + p2 * (3 * u * t * t) + p3 * (t * t * t);
    }

    /// <summary>A point on a smooth curve through all points; this part of it leads from p1 to p2.</summary>
    public static Vector3 CatmullRom(float t, Vector3 p0, Vector3 p1, Vector3 p2, Vector3 p3) =>
        (p1 * 2
            + (p2 - p0) * t
            + (p0 * 2 - p1 * 5 + p2 * 4 - p3) * (t * t)
            + (p1 * 3 - p0 - p2 * 3 + p3) * (t * t * t)) * 0.5f;

    /// <summary>The point of a line that is nearest to p, and its distance along the line.</summary>
    public static Vector3 PointToRayProjection(Vector3 v0, Vector3 vdir, Vector3 p, out float t)
    {
        var n = SimMath.Normalize(vdir);
        t = SimMath.Dot(p - v0, n);
        return v0 + n * t;
    }

    /// <summary>Whether a point is inside a sphere. A point on the edge is not.</summary>
    /// <param name="v">The centre of the sphere.</param>
    /// <param name="sqr_radius">The square of the radius.</param>
    /// <param name="p">The point to test.</param>
    public static bool ContainRadius(Vector3 v, float sqr_radius, Vector3 p) => SimMath.Dot(p - v, p - v) < sqr_radius;

    public static bool IntersectCirclePoint(Vector2 p0, Vector2 center, float radius) =>
        Square(center.X - p0.X) + Square(center.Y - p0.Y) <= radius * radius;

    public static bool IntersectSpherePoint(Vector3 p0, Vector3 center, float radius) =>
        SimMath.Dot(center - p0, center - p0) <= radius * radius;

    public static bool IntersectCircleSquare(in SquareArea square, Vector2 center, float radius)
    {
        bool isBeside = center.X < square.xMin || center.X > square.xMax;
        bool isAbove = center.Y < square.yMin || center.Y > square.yMax;
        if (isBeside && isAbove)
        {
            var corner = new Vector2(
                center.X < square.xMin ? square.xMin : square.xMax,
                center.Y < square.yMin ? square.yMin : square.yMax);
            return IntersectCirclePoint(corner, center, radius);
        }
        float distance = isBeside ? center.X - square.center.X : isAbove ? center.Y - square.center.Y : 0;
        return MathF.Abs(distance) <= square.half + radius;
    }

    public static bool IntersectCircleSquare(Vector2 p0, float size, Vector2 center, float radius) =>
        IntersectCircleSquare(new SquareArea(p0, size), center, radius);

    public static bool IntersectCircleSquareOnYFlat(Vector3 p0, float size, Vector3 center, float radius) =>
        IntersectCircleSquare(ToVector2YFlat(p0), size, ToVector2YFlat(center), radius);

    public static float DistanceOnYFlat(Vector3 p0, Vector3 p1) => Distance(p0.X - p1.X, p0.Z - p1.Z);

    public static Vector3 DirOnYFlat(Vector3 from, Vector3 to) => ToVector3YFlat(to - from);

    public static Vector3 ToVector3YFlat(Vector2 v) => new(v.X, 0, v.Y);

    public static Vector3 ToVector3YFlat(Vector3 v) => new(v.X, 0, v.Z);

    public static Vector2 ToVector2YFlat(Vector3 v) => new(v.X, v.Z);

    /// <summary>A random direction within a cone around z, with the length of the radius.</summary>
    public static Vector3 RandSphericalCap(float coneAngle, float radius)
    {
        var random = GameContext.Of<RandomSource>();
        float around = random.Range(0, 2 * MathF.PI);
        float z = SimMath.Cos(random.Range(0, coneAngle / 2) * SimMath.Radians);
        float s = MathF.Sqrt(1 - z * z);
        return new Vector3(s * SimMath.Cos(around), s * SimMath.Sin(around), z) * radius;
    }

    /// <summary>A random point of a cone's flat end, whose height is the radius.</summary>
    public static Vector3 RandomInsideCone(float coneAngle, float radius)
    {
        float half = coneAngle / 2 * SimMath.Radians;
        var c = GameContext.Of<RandomSource>().InDisc() * (SimMath.Sin(half) / SimMath.Cos(half) * radius);
        return new Vector3(c, radius);
    }

    /// <summary>Converts a rectangle from pixels of a texture to texture coordinates.</summary>
    public static Rect ConvertToTexCoords(Rect rect, float width, float height) => width == 0 || height == 0
        ? rect
        : new Rect(rect.X / width, rect.Y / height, rect.Width / width, rect.Height / height);
}
