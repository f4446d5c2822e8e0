using System.Numerics;
using System.Runtime.CompilerServices;

namespace Orvo.Runtime;

/// <summary>
/// Arithmetic for simulations, made of single IEEE operations in a fixed order, so that it gives the same bits on every machine.
/// The platform's own sine, lerp and transforms do not. Angles are radians unless a name says otherwise.
/// </summary>
public static class SimMath
{
    public const float Degrees = 180 / MathF.PI;
    public const float Radians = MathF.PI / 180;

    /// <summary>Interpolates between two values; the factor is clamped to 0 and 1.</summary>
    public static float Lerp(float a, float b, float t) => a + (b - a) * Clamp01(t);

    public static Vector3 Lerp(Vector3 a, Vector3 b, float t) => a + (b - a) * Clamp01(t);

    public static float Clamp01(float t) => t < 0 ? 0 : t > 1 ? 1 : t;

    /// <summary>Moves a value towards another by at most one step, and never past it.</summary>
    public static float MoveTowards(float from, float to, float step)
    {
        float way = to - from;
        return MathF.Abs(way) <= step ? to : from + (way < 0 ? -step : step);
    }

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        float length = Length(way);
        return length <= step || length == 0 ? to : from + way * (step / length);
    }

    public static float Dot(Vector3 a, Vector3 b) => a.X * b.X + a.Y * b.Y + a.Z * b.Z;

    public static Vector3 Cross(Vector3 a, Vector3 b) =>
        new(a.Y * b.Z - a.Z * b.Y, a.Z * b.X - a.X * b.Z, a.X * b.Y - a.Y * b.X);

    public static float Length(Vector3 v) => MathF.Sqrt(Dot(v, v));

    public static float Distance(Vector3 a, Vector3 b) => Length(a - b);

    /// <summary>A vector of length one in the same direction; zero stays zero.</summary>
    public static Vector3 Normalize(Vector3 v)
    {
        float length = Length(v);
        return length > 1e-5f ? v / length : Vector3.Zero;
    }

    public static float Sin(float x)
    {
        double turns = x * (1 / (2 * Math.PI));
        double r = (turns - Math.Round(turns)) * 4; // quarters, -2 to 2
        if (r > 1)
            r = 2 - r;
        else if (r < -1)
            r = -2 - r;
        double y = r * (Math.PI / 2), s = y * y;
        return (float)(y * (1 + s * (-1 / 6.0 + s * (1 / 120.0
            + s * (-1 / 5040.0 + s * (1 / 362880.0 + s * (-1 / 39916800.0)))))));
    }

    public static float Cos(float x) => Sin(x + MathF.PI / 2);

    /// <summary>The angle of a point as seen from the origin, -pi to pi.</summary>
    public static float Atan2(float y, float x)
    {
        if (x == 0 && y == 0)
            return 0;
        double ax = Math.Abs((double)x), ay = Math.Abs((double)y);
        double angle = ArcTangent(Math.Min(ax, ay) / Math.Max(ax, ay));
        if (ay > ax)
            angle = Math.PI / 2 - angle;
        if (x < 0)
            angle = Math.PI - angle;
        return (float)(y < 0 ? -angle : angle);
    }

    public static float Acos(float x) => Atan2(MathF.Sqrt(MathF.Max(0, (1 - x) * (1 + x))), x);

    public static float Asin(float x) => Atan2(x, MathF.Sqrt(MathF.Max(0, (1 - x) * (1 + x))));

    /// <summary>The power of a non-negative value.</summary>
    public static float Pow(float value, float exponent)
    {
        if (exponent == 0)
            return 1;
        if (value <= 0)
            return value == 0 ? exponent > 0 ? 0 : float.PositiveInfinity : float.NaN;
        return (float)Exp2(exponent * Log2(value));
    }

    /// <summary>The product of two rotations: the right one is applied first.</summary>
    public static Quaternion Multiply(Quaternion a, Quaternion b) => new(
        a.W * b.X + a.X * b.W + a.Y * b.Z - a.Z * b.Y,
        a.W * b.Y - a.X * b.Z + a.Y * b.W + a.Z * b.X,
        a.W * b.Z + a.X * b.Y - a.Y * b.X + a.Z * b.W,
        a.W * b.W - a.X * b.X - a.Y * b.Y - a.Z * b.Z);

    public static Vector3 Rotate(Quaternion q, Vector3 v)
    {
        var axis = new Vector3(q.X, q.Y, q.Z);
        var t = Cross(axis, v) * 2;
        return v + t * q.W + Cross(axis, t);
    }

    /// <summary>A matrix that scales, rotates and then translates row vectors.</summary>
    public static Matrix4x4 Placement(Vector3 position, Quaternion q, Vector3 scale)
    {
        float xx = q.X * q.X, yy = q.Y * q.Y, zz = q.Z * q.Z;
        float xy = q.X * q.Y, xz = q.X * q.Z, yz = q.Y * q.Z, wx = q.W * q.X, wy = q.W * q.Y, wz = q.W * q.Z;
        Unsafe.SkipInit(out Matrix4x4 m);
        m.M11 = (1 - 2 * (yy + zz)) * scale.X; m.M12 = 2 * (xy + wz) * scale.X; m.M13 = 2 * (xz - wy) * scale.X; m.M14 = 0;
        m.M21 = 2 * (xy - wz) * scale.Y; m.M22 = (1 - 2 * (xx + zz)) * scale.Y; m.M23 = 2 * (yz + wx) * scale.Y; m.M24 = 0;
        m.M31 = 2 * (xz + wy) * scale.Z; m.M32 = 2 * (yz - wx) * scale.Z; m.M33 = (1 - 2 * (xx + yy)) * scale.Z; m.M34 = 0;
        m.M41 = position.X; m.M42 = position.Y; m.M43 = position.Z; m.M44 = 1;
        return m;
    }

    /// <summary>The product of two such matrices: the left one is applied first.</summary>
    public static Matrix4x4 Multiply(in Matrix4x4 a, in Matrix4x4 b)
    {
        Unsafe.SkipInit(out Matrix4x4 m);
        m.M11 = a.M11 * b.M11 + a.M12 * b.M21 + a.M13 * b.M31;
        m.M12 = a.M11 * b.M12 + a.M12 * b.M22 + a.M13 * b.M32;
        m.M13 = a.M11 * b.M13 + a.M12 * b.M23 + a.M13 * b.M33;
        m.M14 = 0;
        m.M21 = a.M21 * b.M11 + a.M22 * b.M21 + a.M23 * b.M31;
        m.M22 = a.M21 * b.M12 + a.M22 * b.M22 + a.M23 * b.M32;
        m.M23 = a.M21 * b.M13 + a.M22 * b.M23 + a.M23 * b.M33;
        m.M24 = 0;
        m.M31 = a.M31 * b.M11 + a.M32 * b.M21 + a.M33 * b.M31;
        m.M32 = a.M31 * b.M12 + a.M32 * b.M22 + a.M33 * b.M32;
        m.M33 = a.M31 * b.M13 + a.M32 * b.M23 + a.M33 * b.M33;
        m.M34 = 0;
        m.M41 = a.M41 * b.M11 + a.M42 * b.M21 + a.M43 * b.M31 + b.M41;
        m.M42 = a.M41 * b.M12 + a.M42 * b.M22 + a.M43 * b.M32 + b.M42;
        m.M43 = a.M41 * b.M13 + a.M42 * b.M23 + a.M43 * b.M33 + b.M43;
        m.M44 = 1;
        return m;
    }

    /// <summary>The inverse of such a matrix; an axis with scale zero gives zeros.</summary>
    public static Matrix4x4 Invert(in Matrix4x4 m)
    {
        var x = new Vector3(m.M11, m.M12, m.M13);
        var y = new Vector3(m.M21, m.M22, m.M23);
        var z = new Vector3(m.M31, m.M32, m.M33);
        Vector3 yz = Cross(y, z), zx = Cross(z, x), xy = Cross(x, y);
        float size = Dot(x, yz), part = size == 0 ? 0 : 1 / size;
        yz *= part;
        zx *= part;
        xy *= part;
        var place = new Vector3(m.M41, m.M42, m.M43);
        return new Matrix4x4(
            yz.X, zx.X, xy.X, 0,
            yz.Y, zx.Y, xy.Y, 0,
            yz.Z, zx.Z, xy.Z, 0,
            -Dot(place, yz), -Dot(place, zx), -Dot(place, xy), 1);
    }

    public static Vector3 Transform(Vector3 p, in Matrix4x4 m) => new(
        p.X * m.M11 + p.Y * m.M21 + p.Z * m.M31 + m.M41,
        p.X * m.M12 + p.Y * m.M22 + p.Z * m.M32 + m.M42,
        p.X * m.M13 + p.Y * m.M23 + p.Z * m.M33 + m.M43);

    static double ArcTangent(double x) // 0 to 1
    {
        const double eighth = 0.41421356237309503; // the tangent of an eighth of a half turn
        double whole = 0;
        if (x > eighth)
        {
            whole = Math.PI / 4;
            x = (x - 1) / (x + 1);
        }
        double s = x * x, sum = 0;
        for (int n = 21; n >= 1; n -= 2)
            sum = 1.0 / n - s * sum;
        return whole + x * sum;
    }

    static double Log2(double value)
    {
        long bits = BitConverter.DoubleToInt64Bits(value);
        int exponent = (int)(bits >> 52 & 0x7ff) - 1023;
        double m = BitConverter.Int64BitsToDouble(bits & 0xfffffffffffff | 0x3ff0000000000000);
        if (m > 1.4142135623730951)
        {
            m /= 2;
            exponent++;
        }
        double t = (m - 1) / (m + 1), s = t * t, sum = 0;
        for (int n = 21; n >= 1; n -= 2)
            sum = 1.0 / n + s * sum;
        return exponent + 2 * t * sum * 1.4426950408889634;
    }

    static double Exp2(double x)
    {
        if (x > 1023)
            return double.PositiveInfinity;
        if (x < -1022)
            return 0;
        double whole = Math.Floor(x + 0.5), r = (x - whole) * 0.6931471805599453, sum = 1;
        for (int n = 13; n >= 1; n--)
            sum = 1 + sum * r / n;
        return sum * BitConverter.Int64BitsToDouble((long)whole + 1023 << 52);
    }
}
