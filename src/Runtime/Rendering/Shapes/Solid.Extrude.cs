using System.Numerics;

namespace Orvo.Runtime;

public sealed partial class Solid
{
    /// <summary>Extrudes an outline, seen from above, to a height.</summary>
    /// <param name="outline">The points of the outline, in either direction.</param>
    /// <param name="height">The height of the result.</param>
    /// <param name="bevel">The width of its slanting upper edge.</param>
    /// <param name="hole">The outline of a hole through the whole height.</param>
    /// <param name="flare">How much wider the foot is.</param>
    /// <param name="walls">The number of free edges, which come first; the others join a neighbour and get neither wall nor
    /// bevel.</param>
    /// <param name="wall">The colour of the walls.</param>
    public void AddExtrusion(
        Vector2[] outline, float height, float bevel = 0, Vector2[]? hole = null,
        float flare = 0, int? walls = null, Vector3? wall = null)
    {
        bool isTurned = Outline.Area(outline) < 0;
        if (isTurned)
            outline = [.. outline.Reverse()];
        int count = outline.Length;
        var top = Outline.Inset(outline, [.. Enumerable.Range(0, count).Select(i => IsFree(i) ? bevel : 0)]);
        var foot = Outline.Inset(outline, [.. Enumerable.Range(0, count).Select(i => IsFree(i) ? -flare : 0)]);
        for (int i = 0; i < count; i++)
        {
            if (!IsFree(i))
                continue;
            int j = (i + 1) % count;
            var edge = outline[j] - outline[i];
            var outward = new Vector3(edge.Y, 0, -edge.X);
            float shoulder = height - bevel;
            AddPainted(
                outward, 1, wall ?? Skin.Colour, Up(foot[i], 0), Up(foot[j], 0), Up(outline[j], shoulder),
                Up(outline[i], shoulder));
            if (bevel > 0)
                AddFace(
                    outward + Vector3.UnitY * edge.Length(), Edge, Up(outline[i], shoulder), Up(outline[j], shoulder),
                    Up(top[j], height), Up(top[i], height));
        }
        if (hole is not null)
            AddHole(hole = Outline.Area(hole) > 0 ? [.. hole.Reverse()] : hole, height);
        foreach (var (a, b, c) in Outline.Triangles(top, hole))
        {
            AddFace(Vector3.UnitY, 1, Up(a, height), Up(b, height), Up(c, height));
            if (walls is null)
                AddFace(-Vector3.UnitY, 1, Up(a, 0), Up(b, 0), Up(c, 0));
        }

        // Edge i runs from point i to the next one, in the order of the given outline.
        bool IsFree(int i) => (isTurned ? (2 * count - 2 - i) % count : i) < (walls ?? count);
    }

    void AddHole(Vector2[] hole, float height)
    {
        for (int i = 0; i < hole.Length; i++)
        {
            var (a, b) = (hole[i], hole[(i + 1) % hole.Length]);
            AddFace(new((b - a).Y, 0, -(b - a).X), 1, Up(a, 0), Up(b, 0), Up(b, height), Up(a, height));
        }
    }

    static Vector3 Up(Vector2 point, float y) => new(point.X, y, point.Y);
}

/// <summary>Functions for flat outlines: their area, their insets, and the triangles that fill them.</summary>
static class Outline
{
    /// <summary>The area of an outline; above 0 if the points run counter-clockwise.</summary>
    public static float Area(Vector2[] points)
    {
        float area = 0;
        for (int i = 0; i < points.Length; i++)
        {
            var next = points[(i + 1) % points.Length];
            area += points[i].X * next.Y - next.X * points[i].Y;
        }
        return area / 2;
    }

    /// <summary>The outline of a toothed wheel.</summary>
    public static Vector2[] Gear(float radius, float inner, int teeth, float lean)
    {
        ReadOnlySpan<float> turns = [0, 0.12f + lean, 0.45f + lean, 0.57f];
        var points = new Vector2[teeth * 4];
        for (int i = 0; i < points.Length; i++)
        {
            float angle = (i / 4 + turns[i % 4]) / teeth * MathF.Tau, r = i % 4 is 1 or 2 ? radius : inner;
            points[i] = new(r * MathF.Cos(angle), r * MathF.Sin(angle));
        }
        return points;
    }

    /// <summary>Moves each edge inwards by its own width; edge i runs from point i to the next one.</summary>
    public static Vector2[] Inset(Vector2[] points, float[] widths)
    {
        int count = points.Length;
        var moved = new Vector2[count];
        for (int i = 0; i < count; i++)
        {
            int before = (i + count - 1) % count;
            var d0 = Vector2.Normalize(points[i] - points[before]);
            var d1 = Vector2.Normalize(points[(i + 1) % count] - points[i]);
            var a = new Vector2(-d0.Y, d0.X) * widths[before];
            var b = new Vector2(-d1.Y, d1.X) * widths[i];
            float bend = d0.X * d1.Y - d0.Y * d1.X;
            moved[i] = MathF.Abs(bend) < 0.08f
                ? points[i] + (a + b) / 2
                : points[i] + a + d0 * (((b - a).X * d1.Y - (b - a).Y * d1.X) / bend);
        }
        return moved;
    }

    /// <summary>Fills a counter-clockwise outline with triangles by cutting off one ear after the other.</summary>
    public static List<(Vector2 A, Vector2 B, Vector2 C)> Triangles(Vector2[] outline, Vector2[]? hole)
    {
        var left = outline.ToList();
        if (hole is not null)
            JoinHole(left, outline, hole);
        var found = new List<(Vector2, Vector2, Vector2)>(left.Count);
        while (left.Count > 3)
        {
            int ear = FindEar(left);
            if (ear < 0)
            {
                left.RemoveAt(0); // crossed or flat: go on with the rest
                continue;
            }
            found.Add((left[(ear + left.Count - 1) % left.Count], left[ear], left[(ear + 1) % left.Count]));
            left.RemoveAt(ear);
        }
        if (left.Count == 3)
            found.Add((left[0], left[1], left[2]));
        return found;
    }

    /// <summary>Joins an outline and a hole to one line, by a cut between their nearest points.</summary>
    static void JoinHole(List<Vector2> line, Vector2[] outline, Vector2[] hole)
    {
        int from = 0, to = 0;
        float nearest = float.MaxValue;
        for (int i = 0; i < outline.Length; i++)
        {
            for (int j = 0; j < hole.Length; j++)
            {
                float distance = (outline[i] - hole[j]).LengthSquared();
                if (distance < nearest)
                    (nearest, from, to) = (distance, i, j);
            }
        }
        line.InsertRange(
            from + 1, Enumerable.Range(0, hole.Length + 1).Select(k => hole[(to + k) % hole.Length]).Append(outline[from]));
    }

    static int FindEar(List<Vector2> points)
    {
        for (int i = 0; i < points.Count; i++)
        {
            var (a, b, c) = (points[(i + points.Count - 1) % points.Count], points[i], points[(i + 1) % points.Count]);
            if (Bend(a, b, c) <= 1e-7f)
                continue;
            bool isClear = true;
            foreach (var p in points)
            {
                if (p != a && p != b && p != c && Bend(a, b, p) >= 0 && Bend(b, c, p) >= 0 && Bend(c, a, p) >= 0)
                {
                    isClear = false;
                    break;
                }
            }
            if (isClear)
                return i;
        }
        return -1;
    }

    static float Bend(Vector2 a, Vector2 b, Vector2 c) => (b.X - a.X) * (c.Y - a.Y) - (b.Y - a.Y) * (c.X - a.X);
}
