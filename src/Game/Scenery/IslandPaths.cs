using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// The worn paths of a town. They form by themselves: every door is joined to the existing paths by the cheapest way, which
/// prefers to go straight and to keep away from the high ground.
/// </summary>
public sealed class IslandPaths(IslandGrid grid)
{
    const float Bend = 0.8f, Cliff = 2;

    /// <summary>A search state is a tile and the direction in which it was entered; the first state has no direction.</summary>
    const int NoWay = 4, Ways = NoWay + 1, Steps = IslandGrid.Size * IslandGrid.Size * Ways;

    static readonly Point2[] ways = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];

    readonly bool[,] worn = new bool[IslandGrid.Size, IslandGrid.Size];
    readonly (int Search, float Cost, int Before)[] best = new (int, float, int)[Steps];
    readonly PriorityQueue<int, float> open = new();
    int search;
    bool hasAny;

    public bool Has(Point2 tile) => IslandGrid.Contains(tile) && worn[tile.x, tile.y];

    public void Clear()
    {
        Array.Clear(worn);
        hasAny = false;
    }

    /// <summary>
    /// Joins a door to the paths, and returns the points of its way, from the door on. If it cannot reach them, only the doorstep
    /// remains.
    /// </summary>
    public List<Vector2> Join(Vector2 door)
    {
        var front = IslandGrid.TileAt(door - new Vector2(0, 0.6f));
        var start = front;
        for (int aside = 1; !grid.IsFree(start); aside++) // a neighbour may stand right before the door
        {
            if (aside > 4)
                return [];
            start.x = front.x + Math.Zigzag(aside);
        }
        List<Vector2> way = [door, IslandGrid.MiddleOf(start)];
        int first = StepOf(start, NoWay);
        for (int step = hasAny ? FindWay(first) : first; step != first; step = best[step].Before)
        {
            way.Insert(2, IslandGrid.MiddleOf(TileOf(step)));
            worn[TileOf(step).x, TileOf(step).y] = true;
        }
        worn[start.x, start.y] = hasAny = true;
        return way;
    }

    /// <summary>
    /// Searches for the cheapest way to a path and returns its last state, or the first state if there is none.
    /// </summary>
    int FindWay(int first)
    {
        best[first] = (++search, 0, first);
        open.Clear();
        open.Enqueue(first, 0);
        while (open.TryDequeue(out int at, out float cost))
        {
            if (Has(TileOf(at)))
                return at;
            for (int way = 0; way < ways.Length && cost <= best[at].Cost; way++)
            {
                var tile = TileOf(at) + ways[way];
                if (!grid.IsFree(tile))
                    continue;
                float total = cost + 1 + (grid.IsAtCliff(tile) ? Cliff : 0) + (at % Ways != NoWay && at % Ways != way ? Bend : 0);
                int next = StepOf(tile, way);
                if (best[next].Search == search && best[next].Cost <= total)
                    continue;
                best[next] = (search, total, at);
                open.Enqueue(next, total);
            }
        }
        return first;
    }

    static int StepOf(Point2 tile, int way) => (tile.y * IslandGrid.Size + tile.x) * Ways + way;

    static Point2 TileOf(int step) => new(step / Ways % IslandGrid.Size, step / Ways / IslandGrid.Size);
}
