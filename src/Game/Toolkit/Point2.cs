using System.Globalization;

namespace Orvo.Game;

/// <summary>A point of a grid. Its text, such as "(3, -4)", is written into stage layouts and read back from them.</summary>
public struct Point2(int x, int y) : IEquatable<Point2>, IFormattable
{
    public int x = x;
    public int y = y;

    public static readonly Point2 zero = new(0, 0);

    /// <summary>The value that stands for no point.</summary>
    public static readonly Point2 invalid = new(-1, -1);

    /// <param name="xy">The two coordinates; any other number of values gives (0, 0).</param>
    public Point2(int[] xy) : this(0, 0) => array = xy;

    public Point2(Point2 p1) : this(p1.x, p1.y)
    {
    }

    /// <summary>Both coordinates. Setting an array with another number of values changes nothing.</summary>
    public int[] array
    {
        readonly get => [x, y];
        set
        {
            if (value.Length == 2)
                (x, y) = (value[0], value[1]);
        }
    }

    public static Point2 operator +(Point2 a, Point2 b) => new(a.x + b.x, a.y + b.y);

    public static Point2 operator -(Point2 a, Point2 b) => new(a.x - b.x, a.y - b.y);

    public static Point2 operator -(Point2 p) => new(-p.x, -p.y);

    public static bool operator ==(Point2 a, Point2 b) => a.x == b.x && a.y == b.y;

    public static bool operator !=(Point2 a, Point2 b) => !(a == b);

    /// <summary>Divides the coordinates as integers; dividing by 0 gives (0, 0).</summary>
    public static Point2 operator /(Point2 p, int by) => by == 0 ? zero : new(p.x / by, p.y / by);

    public static Point2 operator /(Point2 p, float by) => new((int)(p.x / by), (int)(p.y / by));

    public static Point2 operator *(Point2 p, int by) => new(p.x * by, p.y * by);

    public static Point2 operator *(int by, Point2 p) => p * by;

    /// <summary>Multiplies the coordinates by the integer part of the factor only: (4, 6) * 1.5 is (4, 6).</summary>
    public static Point2 operator *(Point2 p, float by) => p * (int)by;

    public static Point2 operator *(float by, Point2 p) => p * (int)by;

    public static double Distance(Point2 p1, Point2 p2) => SysMath.Sqrt((p1 - p2).SqrMagnitude());

    public readonly double Distance(Point2 other) => Distance(this, other);

    public readonly int SqrMagnitude() => x * x + y * y;

    public readonly bool Equals(Point2 other) => this == other;

    public override readonly bool Equals(object? other) => other is Point2 point && this == point;

    public override readonly int GetHashCode() => (x + y) % int.MaxValue;

    public override readonly string ToString() => ToString(null, null);

    /// <summary>Formats the point. "x" or "y" before a number format gives one coordinate, any other format both.</summary>
    public readonly string ToString(string? format, IFormatProvider? formatProvider) => format switch
    {
        ['x', .. var one] => x.ToString(one, formatProvider),
        ['y', .. var one] => y.ToString(one, formatProvider),
        _ => $"({x.ToString(format, formatProvider)}, {y.ToString(format, formatProvider)})",
    };

    /// <summary>
    /// Parses the values in the last brackets of a text. Without a closing bracket, or with another number of values than two,
    /// the result is (0, 0); a malformed number is a <see cref="FormatException"/>.
    /// </summary>
    public static Point2 ToPoint2(string? text)
    {
        if (text is null || !text.EndsWith(')'))
            return zero;
        string[] parts = text[(text.LastIndexOf('(') + 1)..^1].Split(',');
        return new Point2(Array.ConvertAll(parts, part => int.Parse(part, CultureInfo.InvariantCulture)));
    }
}

/// <summary>A small set of points, in the order in which they were added.</summary>
public sealed class Point2Set(int capacity)
{
    public const int DEF_CAPACITY = 8;

    public Point2Set() : this(DEF_CAPACITY)
    {
    }

    /// <summary>The points, in the array's first <see cref="count"/> elements.</summary>
    public Point2[] items { get; private set; } = new Point2[SysMath.Max(capacity, 1)];

    public int count { get; private set; }

    public void Add(int x, int y)
    {
        var point = new Point2(x, y);
        if (items.AsSpan(0, count).Contains(point))
            return;
        if (count == items.Length)
        {
            var larger = new Point2[count * 2];
            items.CopyTo(larger, 0);
            items = larger;
        }
        items[count++] = point;
    }

    public void Clear() => count = 0;
}
