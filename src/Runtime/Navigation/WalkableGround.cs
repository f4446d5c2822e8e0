using System.Numerics;

namespace Orvo.Runtime;

/// <summary>An opening between a strip of ground and the one above or below it.</summary>
readonly record struct Opening(int To, float Left, float Right);

/// <summary>
/// A rectangle of free ground, as wide as it can be: left and right of it are holes or the end of the ground, so that one
/// leaves it upwards or downwards only.
/// </summary>
sealed class Strip
{
    public float Left, Right, Low, High;
    public readonly List<Opening> Up = [], Down = [];

    /// <summary>The same for all strips that one can walk between.</summary>
    public int Island;

    public Vector2 Clamp(Vector2 point) => new(float.Clamp(point.X, Left, Right), float.Clamp(point.Y, Low, High));
}

/// <summary>A point of the ground and the strip that it lies in.</summary>
readonly record struct GroundPoint(Vector2 Point, int Strip);

/// <summary>Flat ground without its holes, cut into strips.</summary>
sealed class WalkableGround
{
    /// <summary>Edges lie on so many lines a unit: holes that touch but for rounding leave no gap.</summary>
    const float Lines = 256;

    readonly List<Rect> holes = [];
    readonly List<float> columns = [], rows = [];
    Rect whole;

    public List<Strip> Strips { get; } = [];

    public void Begin(Rect ground)
    {
        whole = Align(ground);
        holes.Clear();
        columns.Clear();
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

    public void Finish()
    {
        Strips.Clear();
        Sort(columns);
        Sort(rows);
        int width = columns.Count - 1;
        bool[] isHole = new bool[int.Max(0, width * (rows.Count - 1))];
        foreach (var hole in holes)
        {
            int left = columns.BinarySearch(hole.X), right = columns.BinarySearch(hole.Right), top = rows.BinarySearch(hole.Top);
            for (int row = rows.BinarySearch(hole.Y); row < top; row++)
                isHole.AsSpan(row * width + left, right - left).Fill(true);
        }
        List<Strip> below = [], strips = [];
        for (int row = 0; row + 1 < rows.Count; row++)
        {
            AddRow(isHole.AsSpan(row * width, width), rows[row], rows[row + 1], below, strips);
            (below, strips) = (strips, below);
        }
        Connect();
    }

    /// <summary>The nearest point of the ground, within a distance; if wanted only where one can walk to from a strip.</summary>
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
        columns.Add(rect.X);
        columns.Add(rect.Right);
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

    /// <summary>Adds the free parts of a row; where they are as wide as those below, these grow instead.</summary>
    void AddRow(ReadOnlySpan<bool> isHole, float low, float high, List<Strip> below, List<Strip> row)
    {
        row.Clear();
        for (int column = 0; column < isHole.Length; column++)
        {
            if (isHole[column])
                continue;
            float left = columns[column];
            while (column < isHole.Length && !isHole[column])
                column++;
            float right = columns[column];
            var strip = below.Find(strip => strip.Left == left && strip.Right == right);
            if (strip is null)
                Strips.Add(strip = new Strip { Left = left, Right = right, Low = low });
            strip.High = high;
            row.Add(strip);
        }
    }

    void Connect()
    {
        for (int i = 0; i < Strips.Count; i++)
        {
            for (int j = 0; j < Strips.Count; j++)
            {
                var (low, high) = (Strips[i], Strips[j]);
                if (low.High != high.Low)
                    continue;
                float left = float.Max(low.Left, high.Left), right = float.Min(low.Right, high.Right);
                if (left >= right) // holes that meet at their corners leave no way through
                    continue;
                low.Up.Add(new Opening(j, left, right));
                high.Down.Add(new Opening(i, left, right));
            }
        }
        int islands = 0;
        foreach (var strip in Strips)
        {
            if (strip.Island == 0)
                Mark(strip, ++islands);
        }
    }

    void Mark(Strip first, int island)
    {
        var open = new Stack<Strip>([first]);
        while (open.TryPop(out var strip))
        {
            if (strip.Island != 0)
                continue;
            strip.Island = island;
            foreach (var opening in strip.Up)
                open.Push(Strips[opening.To]);
            foreach (var opening in strip.Down)
                open.Push(Strips[opening.To]);
        }
    }
}
