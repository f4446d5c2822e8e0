using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Rotations in degrees around z, then x, then y. In our left-handed world a positive y turns clockwise, a positive x down.
/// </summary>
public static class Angles
{
    public static Quaternion Rotation(Vector3 degrees)
    {
        var (x, y, z) = (Around(degrees.X), Around(degrees.Y), Around(degrees.Z));
        return SimMath.Multiply(
            new Quaternion(0, y.Sin, 0, y.Cos),
            SimMath.Multiply(new Quaternion(x.Sin, 0, 0, x.Cos), new Quaternion(0, 0, z.Sin, z.Cos)));

        static (float Sin, float Cos) Around(float degrees)
        {
            float half = degrees * SimMath.Radians / 2;
            return (SimMath.Sin(half), SimMath.Cos(half));
        }
    }

    public static Quaternion Rotation(float x, float y, float z) => Rotation(new Vector3(x, y, z));

    /// <summary>The angles of a rotation, each from 0 up to 360.</summary>
    public static Vector3 Of(Quaternion q)
    {
        float sine = 2 * (q.W * q.X - q.Y * q.Z);
        if (MathF.Abs(sine) > 0.99999f) // straight up or down: all turning around the upright is heading
            return new Vector3(
                sine > 0 ? 90 : 270, Full(SimMath.Atan2(2 * (q.W * q.Y - q.X * q.Z), 1 - 2 * (q.Y * q.Y + q.Z * q.Z))), 0);
        return new Vector3(
            Full(SimMath.Asin(sine)),
            Full(SimMath.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y))),
            Full(SimMath.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z))));

        static float Full(float radians)
        {
            float degrees = radians * SimMath.Degrees;
            return degrees < 0 ? degrees + 360 : degrees;
        }
    }

    /// <summary>The rotation that points z in a direction, with y as close to up as possible.</summary>
    public static Quaternion Look(Vector3 direction)
    {
        float flat = MathF.Sqrt(direction.X * direction.X + direction.Z * direction.Z);
        return Rotation(
            SimMath.Atan2(-direction.Y, flat) * SimMath.Degrees,
            flat == 0 ? 0 : SimMath.Atan2(direction.X, direction.Z) * SimMath.Degrees,
            0);
    }

    /// <summary>The shorter way from one heading to another in degrees, -180 to 180.</summary>
    public static float Between(float from, float to)
    {
        float way = (to - from) % 360;
        return way > 180 ? way - 360 : way < -180 ? way + 360 : way;
    }

    /// <summary>Interpolates between two headings on the shorter way; the share is clamped to 0 and 1.</summary>
    public static float Lerp(float from, float to, float share) => from + Between(from, to) * SimMath.Clamp01(share);
}
