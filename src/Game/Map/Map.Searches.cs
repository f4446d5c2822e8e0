using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Searches for tiles around a place. Their order is the same on every machine.</summary>
public sealed partial class Map
{
    readonly List<Point2> cache_PointList = new(256), cache_GetCirclePoints = new(256);
    readonly List<TileM> cache_InnerRect = new(512);

    /// <summary>The build points within a radius, in a list that the next call overwrites.</summary>
    public List<Point2> GetBuildPointsInRadius(Point2 center, float radius, GridSpace space = GridSpace.World)
    {
        cache_PointList.Clear();
        int reach = (int)MathF.Ceiling(radius) + 1;
        for (int y = int.Max(center.y - reach, 0); y <= int.Min(center.y + reach, size.y - 1); y++)
        {
            for (int x = int.Max(center.x - reach, 0); x <= int.Min(center.x + reach, size.x - 1); x++)
            {
                if (radius * radius >= (new Point2(x, y) - center).SqrMagnitude())
                    cache_PointList.Add(new Point2(x, y));
            }
        }
        return cache_PointList;
    }

    public List<TileM> GetMoveTilesInRange(Vector3 pos, float radius, bool enableOnly) =>
        GetTilesInRange(pos, radius, enableOnly ? Filter(movableOnly: false) : static _ => true);

    public List<TileM> GetMovableTilesInRange(Vector3 pos, float radius) =>
        GetTilesInRange(pos, radius, Filter(movableOnly: true));

    List<TileM> GetTilesInRange(Vector3 pos, float radius, Predicate<TileM> filter)
    {
        int reach = (int)MathF.Ceiling(radius * Pos2Move);
        var middle = Position_To_MovePoint(pos);
        var found = new List<TileM>();
        for (int y = middle.y - reach; y < middle.y + reach; y++)
        {
            for (int x = middle.x - reach; x < middle.x + reach; x++)
            {
                if (TileWithin(new Point2(x, y), pos, radius, filter) is { } tile)
                    found.Add(tile);
            }
        }
        return found;
    }

    /// <summary>The move points on the line of a circle, each once, in a list that the next call overwrites.</summary>
    public List<Point2> GetCirclePoints(Point2 center, float radius)
    {
        var points = cache_GetCirclePoints;
        points.Clear();
        for (int x = (int)(radius * Pos2Move), y = 0, error = 0; y <= x;)
        {
            int first = points.Count; // only mirror images of one another can be the same
            foreach (var offset in (ReadOnlySpan<Point2>)
                [new(x, y), new(y, x), new(-y, x), new(-x, y), new(-x, -y), new(-y, -x), new(y, -x), new(x, -y)])
            {
                if (points.IndexOf(center + offset, first) < 0)
                    points.Add(center + offset);
            }
            error += 2 * y++ + 3;
            if (error - x >= 0)
                error += 1 - 2 * --x;
        }
        return points;
    }

    public TileM? GetApproachingMoveTile(Vector3 position, Vector3 target, float radius, bool movableOnly) =>
        GetApproachingMoveTile(position, target, radius, Filter(movableOnly));

    /// <summary>The tile around a target that is nearest to a position; the first one wins a tie.</summary>
    public TileM? GetApproachingMoveTile(Vector3 position, Vector3 target, float radius, Predicate<TileM> filter)
    {
        TileM? best = null;
        float nearest = float.MaxValue;
        foreach (var point in GetCirclePoints(Position_To_MovePoint(target), radius))
        {
            if (TileWithin(point, target, radius, filter) is { } tile && SqrDistance(tile, position) < nearest)
                (best, nearest) = (tile, SqrDistance(tile, position));
        }
        return best;
    }

    public TileM[] GetAroundMoveTile(Vector3 target, float radius, bool movableOnly) =>
        GetAroundMoveTile(target, radius, Filter(movableOnly));

    public TileM[] GetAroundMoveTile(Vector3 target, float radius, Predicate<TileM> filter)
    {
        var found = new List<TileM>();
        foreach (var point in GetCirclePoints(Position_To_MovePoint(target), radius))
        {
            if (TileWithin(point, target, radius, filter) is { } tile)
                found.Add(tile);
        }
        return [.. found];
    }

    public TileM[] GetInnerRectMoveTile(Vector3 target, int size, bool movableOnly) =>
        GetInnerRectMoveTile(target, size, Filter(movableOnly));

    /// <summary>
    /// The tiles of a square that is <paramref name="size"/> build tiles wide. At the lower edges of the grid, the square is
    /// pushed inwards.
    /// </summary>
    public TileM[] GetInnerRectMoveTile(Vector3 target, int size, Predicate<TileM> filter) =>
        [.. FindInnerRect(target, size, filter)];

    /// <summary>A random free tile of the same square as in <see cref="GetInnerRectMoveTile"/>; null if there is none.</summary>
    public TileM? PickInnerRectMoveTile(Vector3 target, int size, RandomSource chance) =>
        FindInnerRect(target, size, Filter(movableOnly: true)) is { Count: > 0 } free ? free[chance.Range(0, free.Count)] : null;

    List<TileM> FindInnerRect(Vector3 target, int size, Predicate<TileM> filter)
    {
        var middle = Position_To_MovePoint(target);
        var start = new Point2(
            int.Max(0, int.Min(middle.x - size, moveXSize - 1)), int.Max(0, int.Min(middle.y - size, moveYSize - 1)));
        cache_InnerRect.Clear();
        for (int y = 0; y < size * MoveScale; y++)
        {
            for (int x = 0; x < size * MoveScale; x++)
            {
                if (GetMoveTile(start + new Point2(x, y)) is { } tile && filter(tile))
                    cache_InnerRect.Add(tile);
            }
        }
        return cache_InnerRect;
    }

    /// <summary>
    /// The move tiles at the corners of a footprint: lower left, lower right, upper left, upper right. A corner outside the grid
    /// is null.
    /// </summary>
    public TileM?[] GetCornerMoveTileFromBuildRect(RectInt rect)
    {
        int left = rect.xMin * MoveScale, right = rect.xMax * MoveScale + 1;
        int bottom = rect.yMin * MoveScale, top = rect.yMax * MoveScale + 1;
        return
        [
            GetMoveTile(new Point2(left, bottom)), GetMoveTile(new Point2(right, bottom)),
            GetMoveTile(new Point2(left, top)), GetMoveTile(new Point2(right, top)),
        ];
    }

    TileM? TileWithin(Point2 point, Vector3 middle, float radius, Predicate<TileM> filter) =>
        GetMoveTile(point) is { } tile && filter(tile) && SqrDistance(tile, middle) <= radius * radius ? tile : null;

    static float SqrDistance(TileM tile, Vector3 to) => SimMath.Dot(tile.position - to, tile.position - to);

    static Predicate<TileM> Filter(bool movableOnly) => movableOnly ? static tile => tile.isMovable : static tile => tile.enable;
}
