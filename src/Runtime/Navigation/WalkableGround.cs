using System.Numerics;

namespace Orvo.Runtime;

/// <summary>An opening between a strip of ground and the one above or below it.</summary>
readonly record struct Opening(int To, float Left, float Right);

/// <summary>
/// A rectangle of free ground, as wide as possible. To its left and right are holes or the end of the ground, so it can be left
/// only upwards or downwards.
/// </summary>
sealed class Strip
{
    public float Left, Right, Low, High;
    public readonly List<Opening> Up = [], Down = [];

    /// <summary>
    /// The number of the connected area to which the strip belongs: one can walk between strips with the same number.
    /// </summary>
    public int Island;

    public Vector2 Clamp(Vector2 point) => new(float.Clamp(point.X, Left, Right), float.Clamp(point.Y, Low, High));
}

/// <summary>A point of the ground, and the strip in which it lies.</summary>
readonly record struct GroundPoint(Vector2 Point, int Strip);

/// <summary>Flat ground without its holes, cut into strips.</summary>
sealed class WalkableGround
{
    /// <summary>
    /// The number of grid lines per unit on which edges lie. Holes that touch except for rounding then leave no gap.
    /// </summary>
    const float Lines = 256;

    readonly List<Rect> holes = [];

    /// <summary>The heights at which a hole begins or ends, and the holes between two of them, from left to right.</summary>
    readonly List<float> rows = [];
    readonly List<Rect> crossed = [];

    /// <summary>The strips of the row that is being cut and of the one before it, from left to right.</summary>
    List<int> row = [], below = [];

    readonly Stack<Strip> spare = [], unmarked = [];
    Rect whole;

    public List<Strip> Strips { get; } = [];

    public void Begin(Rect ground)
    {
        whole = Align(ground);
        holes.Clear();
        rows.Clear();
        AddLines(whole);
    }

    public void Cut(Rect hole)
    {
        hole = Align(hole).Intersect(whole);
        if (hole.Width <= 0 || hole.Height <= 0)
            return;
        holes.Add(hole);
        AddLines(hole);
    }

    /// <summary>Cuts the ground into strips, in one sweep from the bottom up.</summary>
    public void Finish()
    {
        foreach (var strip in Strips)
            spare.Push(strip);
        Strips.Clear();
        Sort(rows);
        holes.Sort(static (a, b) => a.Y.CompareTo(b.Y));
        crossed.Clear();
        row.Clear();
        for (int line = 0, next = 0; line + 1 < rows.Count; line++)
        {
            for (int i = crossed.Count - 1; i >= 0; i--)
            {
                if (crossed[i].Top <= rows[line])
                    crossed.RemoveAt(i);
            }
            for (; next < holes.Count && holes[next].Y <= rows[line]; next++)
                Cross(holes[next]);
            AddRow(rows[line], rows[line + 1]);
        }
        int islands = 0;
        foreach (var strip in Strips)
        {
            if (strip.Island == 0)
                Mark(strip, ++islands);
        }
    }

    /// <summary>
    /// The nearest point of the ground within a distance; on request only among points that can be reached from a strip.
    /// </summary>
    public GroundPoint? Nearest(Vector2 point, float within, int from = -1)
    {
        GroundPoint? nearest = null;
        float least = within * within;
        for (int i = 0; i < Strips.Count; i++)
        {
            if (from >= 0 && Strips[i].Island != Strips[from].Island)
                continue;
            var there = Strips[i].Clamp(point);
            float x = there.X - point.X, y = there.Y - point.Y, distance = x * x + y * y;
            if (distance > least || distance == least && nearest is not null)
                continue;
            (least, nearest) = (distance, new GroundPoint(there, i));
        }
        return nearest;
    }

    static Rect Align(Rect rect) => Rect.Between(Align(rect.Min), Align(rect.Max));

    static Vector2 Align(Vector2 point) => new(MathF.Round(point.X * Lines) / Lines, MathF.Round(point.Y * Lines) / Lines);

    void AddLines(Rect rect)
    {
        rows.Add(rect.Y);
        rows.Add(rect.Top);
    }

    static void Sort(List<float> lines)
    {
        lines.Sort();
        int kept = 0;
        for (int i = 0; i < lines.Count; i++)
        {
            if (i == 0 || lines[i] != lines[kept - 1])
                lines[kept++] = lines[i];
        }
        lines.RemoveRange(kept, lines.Count - kept);
    }

    void Cross(Rect hole)
    {
        int at = crossed.Count;
        while (at > 0 && crossed[at - 1].X > hole.X)
            at--;
        crossed.Insert(at, hole);
    }

    void AddRow(float low, float high)
    {
        (below, row) = (row, below);
        row.Clear();
        float left = whole.X;
        int under = 0;
        foreach (var hole in crossed)
        {
            AddPart(left, hole.X, low, high, ref under);
            left = float.Max(left, hole.Right);
        }
        AddPart(left, whole.Right, low, high, ref under);
    }

    /// <summary>
    /// Adds a free part of a row. If a strip below is just as wide, it is extended; to all others there are openings.
    /// </summary>
    /// <param name="under">The first strip below that parts further to the right can still touch.</param>
    void AddPart(float left, float right, float low, float high, ref int under)
    {
        if (left >= right)
            return;
        while (under < below.Count && Strips[below[under]].Right <= left) // holes that meet at their corners leave no way through
            under++;
        if (under < below.Count && Strips[below[under]] is var same && same.Left == left && same.Right == right)
        {
            same.High = high;
            row.Add(below[under]);
            return;
        }
        var strip = spare.TryPop(out var used) ? used : new Strip();
        (strip.Left, strip.Right, strip.Low, strip.High, strip.Island) = (left, right, low, high, 0);
        strip.Up.Clear();
        strip.Down.Clear();
        for (int i = under; i < below.Count && Strips[below[i]] is var lower && lower.Left < right; i++)
        {
            float from = float.Max(lower.Left, left), to = float.Min(lower.Right, right);
            lower.Up.Add(new Opening(Strips.Count, from, to));
            strip.Down.Add(new Opening(below[i], from, to));
        }
        row.Add(Strips.Count);
        Strips.Add(strip);
    }

    void Mark(Strip first, int island)
    {
        unmarked.Push(first);
        while (unmarked.TryPop(out var strip))
        {
            if (strip.Island != 0)
                continue;
            strip.Island = island;
            foreach (var opening in strip.Up)
                unmarked.Push(Strips[opening.To]);
            foreach (var opening in strip.Down)
                unmarked.Push(Strips[opening.To]);
        }
    }
}
