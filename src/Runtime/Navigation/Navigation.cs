using System.Numerics;

namespace Orvo.Runtime;

public enum PathStatus
{
    /// <summary>The path leads to its destination.</summary>
    Complete,

    /// <summary>The path ends at the reachable point nearest to its destination.</summary>
    Partial,

    /// <summary>There is no path, because the start is not on walkable ground.</summary>
    Invalid,
}

/// <summary>
/// Path finding on a flat ground with rectangular obstacles. Paths are the shortest possible. The walkable area is rebuilt at the
/// first query after an obstacle has changed, so frequent queries are cheap.
/// </summary>
public sealed class Navigation
{
    /// <summary>The distance that walkers keep from obstacles.</summary>
    public const float WalkerRadius = 0.1f;

    /// <summary>How far off the ground a point may lie through rounding and still count as on it.</summary>
    const float Tolerance = 0.01f;

    /// <summary>The number of openings that the longest search among some hundred obstacles examines.</summary>
    const int LongSearch = 12_000;

    readonly Roster<NavObstacle> obstacles = new();
    readonly WalkableGround ground = new();
    readonly PathSearch search;
    readonly List<Vector2> way = new(64);
    bool isStale = true;

    public Navigation() => search = new PathSearch(ground);

    /// <summary>The area of the ground, with x to the right and z as the height of the rectangle.</summary>
    public Rect Ground
    {
        get;
        set
        {
            field = value;
            isStale = true;
        }
    }

    /// <summary>
    /// Finds the path between two points, as its corners with both ends. All corners have the height of the start.
    /// </summary>
    public PathStatus FindPath(Vector3 from, Vector3 to, List<Vector3> corners)
    {
        corners.Clear();
        Follow();
        if (ground.Nearest(Flat(from), Tolerance) is not { } start)
            return PathStatus.Invalid;
        var status = PathStatus.Complete;
        if (ground.Nearest(Flat(to), Tolerance, start.Strip) is not { } end)
        {
            end = ground.Nearest(Flat(to), float.PositiveInfinity, start.Strip)!.Value;
            status = PathStatus.Partial;
        }
        search.Find(start, end, way);
        foreach (var corner in way)
            corners.Add(new Vector3(corner.X, from.Y, corner.Y));
        return status;
    }

    /// <summary>Builds the walkable area and sizes the search's buffers now, so that later searches allocate nothing.</summary>
    public void Prepare()
    {
        Follow();
        search.Reserve(LongSearch);
    }

    /// <summary>The nearest walkable point; null if there is none within a distance.</summary>
    public Vector3? FindNearest(Vector3 point, float within)
    {
        Follow();
        return ground.Nearest(Flat(point), within) is { Point: var found } ? new Vector3(found.X, point.Y, found.Y) : null;
    }

    internal void Add(NavObstacle obstacle)
    {
        obstacles.Add(obstacle);
        isStale = true;
    }

    internal void Remove(NavObstacle obstacle)
    {
        obstacles.Remove(obstacle);
        isStale = true;
    }

    void Follow()
    {
        foreach (var obstacle in obstacles.Span)
            isStale |= obstacle.HasChanged;
        if (!isStale)
            return;
        isStale = false;
        ground.Begin(Ground);
        foreach (var obstacle in obstacles.Span)
            ground.Cut(obstacle.TakeHole());
        ground.Finish();
    }

    static Vector2 Flat(Vector3 point) => new(point.X, point.Z);
}

/// <summary>
/// A box along the world's axes that walkers go around. It follows its object's position and scale, but not its rotation.
/// </summary>
public sealed class NavObstacle : Component, IEnrolled
{
    [Setting] Vector3 center;
    [Setting] Vector3 size = Vector3.One;
    int seenMove;
    bool isResized;

    public Vector3 Size
    {
        get => size;
        set
        {
            size = value;
            isResized = true;
        }
    }

    int IEnrolled.Slot { get; set; }

    internal bool HasChanged => isResized || seenMove != Object.MoveStamp;

    /// <summary>The ground that the obstacle currently blocks.</summary>
    internal Rect TakeHole()
    {
        var scale = Vector3.Abs(Object.LossyScale);
        var (middle, half) = (Object.Position + center * scale, size * scale / 2 + new Vector3(Navigation.WalkerRadius));
        (seenMove, isResized) = (Object.MoveStamp, false);
        return new Rect(middle.X - half.X, middle.Z - half.Z, half.X * 2, half.Z * 2);
    }

    protected internal override void OnEnabled() => Stage.Parts.Get<Navigation>().Add(this);

    protected internal override void OnDisabled() => Stage.Parts.Get<Navigation>().Remove(this);
}
