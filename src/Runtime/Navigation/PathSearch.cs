using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Finds the shortest path over the ground, at any angle. It follows what is visible from a point through the openings between
/// strips. Where the view ends at a corner, the path may bend, and the search continues from there.
/// </summary>
sealed class PathSearch(WalkableGround ground)
{
    const float Rounding = 1e-4f;

    /// <summary>
    /// The line of sight past a corner. The views on its two sides are searched separately, and both must end at exactly the same
    /// points of it: a corner in a gap between them, however small, would be missed.
    /// </summary>
    readonly record struct Sight(Vector2 Corner, float Slope)
    {
        public static Sight Past(Vector2 corner, Vector2 root) => new(corner, (corner.X - root.X) / (corner.Y - root.Y));

        public float At(float line) => Corner.X + (line - Corner.Y) * Slope;
    }

    /// <summary>A part of an opening as seen from a point, and the strip behind it.</summary>
    struct View
    {
        /// <summary>The point of view: the start, or the corner at which the path last bent.</summary>
        public Vector2 Root;

        /// <summary>An earlier corner on the same line; the root itself if there is none.</summary>
        public Vector2 Before;

        /// <summary>The length of the path to the root.</summary>
        public float Way;

        public float Line, Left, Right;

        /// <summary>Whether the path can bend at the view's ends, which need not be corners.</summary>
        public bool BendsLeft, BendsRight;

        /// <summary>The lines of sight at which the view ends, for ends that are no corners.</summary>
        public Sight LeftSight, RightSight;

        public bool GoesUp;
        public int Strip;
        public int Parent;
    }

    readonly List<View> views = [];
    readonly PriorityQueue<int, float> open = new();
    readonly Dictionary<Vector2, (float Way, int Round)> reached = [];
    readonly HashSet<(Vector2 Root, int Round, int Strip, bool GoesUp, float Left, float Right)> known = [];
    Vector2 goal;

    public void Reserve(int count)
    {
        views.EnsureCapacity(count);
        known.EnsureCapacity(count);
        open.EnsureCapacity(count / 4);
        reached.EnsureCapacity(count / 4);
        known.Add(default); // its first entry makes its comparer; every search begins by clearing it
    }

    /// <summary>Finds the corners of the path, including both ends. The two points must be connected.</summary>
    public void Find(GroundPoint from, GroundPoint to, List<Vector2> way)
    {
        way.Clear();
        way.Add(to.Point);
        if (from.Strip != to.Strip)
            Search(from, to, way);
        if (way[^1] != from.Point || way.Count == 1)
            way.Add(from.Point);
        way.Reverse();
    }

    void Search(GroundPoint from, GroundPoint to, List<Vector2> way)
    {
        views.Clear();
        open.Clear();
        reached.Clear();
        known.Clear();
        goal = to.Point;
        var strip = ground.Strips[from.Strip];
        var start = new View { Root = from.Point, Before = from.Point, BendsLeft = true, BendsRight = true, Parent = -1 };
        foreach (var opening in strip.Up)
            Add(start with { GoesUp = true, Line = strip.High, Left = opening.Left, Right = opening.Right, Strip = opening.To });
        foreach (var opening in strip.Down)
            Add(start with { Line = strip.Low, Left = opening.Left, Right = opening.Right, Strip = opening.To });
        int at = open.Dequeue();
        for (; views[at].Strip != to.Strip; at = open.Dequeue())
        {
            if (views[at].Way <= reached[views[at].Root].Way + Rounding)
                LookOn(views[at], at);
        }
        AddCorner(Crossing(views[at], goal));
        for (; at >= 0; at = views[at].Parent)
        {
            AddCorner(views[at].Root);
            AddCorner(views[at].Before);
        }

        void AddCorner(Vector2 corner)
        {
            if (way[^1] != corner)
                way.Add(corner);
        }
    }

    /// <summary>Continues through a strip to all openings except the one through which it was entered.</summary>
    void LookOn(in View view, int parent)
    {
        var strip = ground.Strips[view.Strip];
        float far = view.GoesUp ? strip.High : strip.Low;
        Vector2 leftEnd = new(view.Left, view.Line), rightEnd = new(view.Right, view.Line);
        var leftSight = view.BendsLeft ? Sight.Past(leftEnd, view.Root) : view.LeftSight;
        var rightSight = view.BendsRight ? Sight.Past(rightEnd, view.Root) : view.RightSight;
        var (left, right) = view.Root.Y == view.Line
            ? (float.NegativeInfinity, float.PositiveInfinity) // from the view's own line one sees everything
            : (leftSight.At(far), rightSight.At(far));
        foreach (var (to, from, end) in view.GoesUp ? strip.Up : strip.Down)
        {
            var next = view with { Before = view.Root, Line = far, Strip = to, Parent = parent };
            (next.LeftSight, next.RightSight) = (leftSight, rightSight);
            Add(next, from, end, float.Max(from, left), float.Min(end, right));
            if (view.BendsLeft && from < left)
                Add(Bend(next with { RightSight = leftSight }, leftEnd), from, end, from, float.Min(end, left));
            if (view.BendsRight && end > right)
                Add(Bend(next with { LeftSight = rightSight }, rightEnd), from, end, float.Max(from, right), end);
        }
        foreach (var (to, from, end) in view.GoesUp ? strip.Down : strip.Up)
        {
            var next = view with { Before = view.Root, GoesUp = !view.GoesUp, Strip = to, Parent = parent };
            if (view.BendsRight && from >= view.Right)
                Add(Bend(next, rightEnd), from, end, from, end);
            else if (view.BendsLeft && end <= view.Left)
                Add(Bend(next, leftEnd), from, end, from, end);
        }
    }

    static View Bend(in View view, Vector2 corner) =>
        view with { Root = corner, Before = corner, Way = view.Way + Distance(view.Root, corner) };

    void Add(in View view, float from, float end, float left, float right)
    {
        if (left < right)
            Add(view with { Left = left, Right = right, BendsLeft = left == from, BendsRight = right == end });
    }

    void Add(View view)
    {
        if (view.Root.Y == view.Line && float.Clamp(view.Root.X, view.Left, view.Right) is var near && near != view.Root.X)
        {
            view.Before = view.Root;
            view.Way += MathF.Abs(near - view.Root.X);
            view.Root.X = near;
        }
        if (!IsWorthGoing(view))
            return;
        var through = Crossing(view, goal);
        open.Enqueue(views.Count, view.Way + Distance(view.Root, through) + Distance(through, goal));
        views.Add(view);
    }

    /// <summary>
    /// Whether a view must be searched. Only the shortest of several paths to a corner counts, and of equal ones no view is
    /// searched twice.
    /// </summary>
    bool IsWorthGoing(in View view)
    {
        if (!reached.TryGetValue(view.Root, out var least) || view.Way < least.Way - Rounding)
            reached[view.Root] = least = (view.Way, least.Round + 1);
        return view.Way <= least.Way + Rounding
            && known.Add((view.Root, least.Round, view.Strip, view.GoesUp, view.Left, view.Right));
    }

    /// <summary>
    /// Where the shortest path from a view's root to a point crosses the view's line, if nothing else is in the way.
    /// </summary>
    static Vector2 Crossing(in View view, Vector2 to)
    {
        float before = view.Root.Y - view.Line, behind = to.Y - view.Line;

        // A point on this side is mirrored to the other one.
        float share = before == 0 ? 0 : MathF.Abs(before) / (MathF.Abs(before) + MathF.Abs(behind));
        return new Vector2(float.Clamp(view.Root.X + (to.X - view.Root.X) * share, view.Left, view.Right), view.Line);
    }

    static float Distance(Vector2 a, Vector2 b)
    {
        float x = a.X - b.X, y = a.Y - b.Y;
        return MathF.Sqrt(x * x + y * y);
    }
}
