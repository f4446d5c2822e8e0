using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The look of a line, from its first point to its last.</summary>
public readonly record struct BandLook(float StartWidth, float EndWidth, Colour StartColour, Colour EndColour)
{
    /// <summary>The number of additional vertices that round off each bend.</summary>
    public int BendCorners { get; init; }

    /// <summary>Whether the line's last point is its first one, so that its ends meet in a bend.</summary>
    public bool IsClosed { get; init; }

    /// <summary>The normal of the plane in which the line lies; null if it faces the camera.</summary>
    public Vector3? Normal { get; init; }
}

/// <summary>
/// Computes the two edges of a line through points, as pairs of vertices. On the inner side of a bend they meet in one point, so
/// that a transparent line covers nothing twice.
/// </summary>
public static class Band
{
    /// <summary>
    /// The smallest cosine of half a bend. Sharper bends are cut off, or their tip would extend far beyond the line.
    /// </summary>
    const float LeastCosine = 0.4f;

    public static int Pairs(int points, in BandLook look) => points < 2 ? 0 : 2 + (points - 2) * (look.BendCorners + 1);

    /// <summary>Computes the vertices of a line.</summary>
    /// <param name="points">The points, at least two.</param>
    /// <param name="look">The widths and colours.</param>
    /// <param name="eye">The position of the camera.</param>
    /// <param name="corners">Receives the number of pairs that <see cref="Pairs"/> returns.</param>
    public static void Fill(ReadOnlySpan<Vector3> points, in BandLook look, Vector3 eye, Span<SheetCorner> corners)
    {
        float whole = 0, along = 0;
        for (int i = 1; i < points.Length; i++)
            whole += SimMath.Distance(points[i - 1], points[i]);
        var begins = Way(points, 0);
        var before = look.IsClosed && points[^1] != points[^2] ? SimMath.Normalize(points[^1] - points[^2]) : begins;
        int at = 0;
        for (int i = 0; i < points.Length; i++)
        {
            bool isLast = i + 1 == points.Length;
            var after = isLast && look.IsClosed ? begins
                : isLast || points[i + 1] == points[i] ? before
                : SimMath.Normalize(points[i + 1] - points[i]);
            var normal = look.Normal ?? SimMath.Normalize(eye - points[i]);
            float share = whole > 0 ? along / whole : 0;
            var left = Side(normal, before);
            float half = SimMath.Lerp(look.StartWidth, look.EndWidth, share) / 2;
            var knee = new Knee(points[i], left, Side(normal, after), SimMath.Dot(after, left) > 0, half);
            uint colour = Colour.Lerp(look.StartColour, look.EndColour, share).Packed;
            int more = i > 0 && !isLast ? look.BendCorners : 0;
            for (int k = 0; k <= more; k++)
            {
                var (one, other) = knee.At(more == 0 ? -1 : (float)k / more);
                corners[at++] = new SheetCorner { Place = one, Colour = colour, Point = new Vector2(share, 0) };
                corners[at++] = new SheetCorner { Place = other, Colour = colour, Point = new Vector2(share, 1) };
            }
            if (!isLast)
                along += SimMath.Distance(points[i], points[i + 1]);
            before = after;
        }
    }

    /// <summary>The direction of the line after a point, ignoring points at the same place.</summary>
    static Vector3 Way(ReadOnlySpan<Vector3> points, int from)
    {
        for (int i = from + 1; i < points.Length; i++)
        {
            if (points[i] != points[from])
                return SimMath.Normalize(points[i] - points[from]);
        }
        return Vector3.UnitX;
    }

    /// <summary>The direction to the left, as seen from above the plane in which the line lies.</summary>
    static Vector3 Side(Vector3 normal, Vector3 way) => SimMath.Normalize(SimMath.Cross(way, normal));

    /// <summary>One bend, with the directions to the line's left edge before and after it.</summary>
    readonly struct Knee(Vector3 point, Vector3 before, Vector3 after, bool bendsLeft, float half)
    {
        readonly Vector3 middle = SimMath.Normalize(before + after);

        /// <summary>The two vertices at a part of the bend.</summary>
        /// <param name="share">The share of a rounded bend, 0 to 1; below 0 for the tip of a pointed one.</param>
        public (Vector3 Left, Vector3 Right) At(float share)
        {
            if (middle == default)
                return (point + before * half, point - before * half);
            var tip = middle * (half / MathF.Max(LeastCosine, SimMath.Dot(middle, before)));
            if (share < 0 || before == after)
                return (point + tip, point - tip);
            var round = SimMath.Normalize(Vector3.Lerp(before, after, share)) * half;
            return bendsLeft ? (point + tip, point - round) : (point + round, point - tip);
        }
    }
}
