using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The worn paths of a town. They grow by themselves: every door looks for the cheapest way to those that are there already,
/// which likes to go straight, to follow old paths and to keep off the high ground.
/// </summary>
public sealed class IslandPaths(IslandGrid grid)
{
    const float Bend = 0.8f, OldPath = -0.6f, Foot = 2, HalfWidth = 0.42f;

    static readonly (int X, int Z)[] ways = [(1, 0), (-1, 0), (0, 1), (0, -1)];

    readonly HashSet<(int X, int Z)> tiles = [];
    readonly List<(Vector2 From, Vector2 To)> doorsteps = [];

    /// <summary>A tile, and in which of the four ways it was entered; 4 at the start.</summary>
    readonly record struct Step(int X, int Z, int Way);

    public IReadOnlyCollection<(int X, int Z)> Tiles => tiles;

    public bool Has(int x, int z) => tiles.Contains((x, z));

    /// <summary>Joins a door to the paths; false when there is no way.</summary>
    public bool Join(Vector2 door)
    {
        var (front, z) = IslandGrid.TileAt(door - new Vector2(0, 0.6f));
        int x = front;
        for (int aside = 1; !grid.IsFree(x, z); aside++) // a neighbour may stand right before the door
        {
            if (aside > 4)
                return false;
            x = front + (aside % 2 == 0 ? aside / 2 : -(aside + 1) / 2);
        }
        if (tiles.Count > 0 && !FindWay(new Step(x, z, ways.Length)))
            return false;
        tiles.Add((x, z));
        doorsteps.Add((IslandGrid.MiddleOf(x, z), door));
        return true;
    }

    bool FindWay(Step start)
    {
        var best = new Dictionary<Step, (float Cost, Step Before)> { [start] = (0, start) };
        var open = new PriorityQueue<Step, float>();
        open.Enqueue(start, 0);
        while (open.TryDequeue(out var at, out float cost))
        {
            if (tiles.Contains((at.X, at.Z)))
            {
                for (; at != start; at = best[at].Before)
                    tiles.Add((at.X, at.Z));
                return true;
            }
            if (cost > best[at].Cost)
                continue;
            for (int way = 0; way < ways.Length; way++)
            {
                var next = new Step(at.X + ways[way].X, at.Z + ways[way].Z, way);
                if (!grid.IsFree(next.X, next.Z))
                    continue;
                float total = cost + 1
                    + (grid.IsAtFoot(next.X, next.Z) ? Foot : 0)
                    + (at.Way != ways.Length && at.Way != way ? Bend : 0)
                    + (tiles.Contains((next.X, next.Z)) ? OldPath : 0);
                if (best.TryGetValue(next, out var known) && known.Cost <= total)
                    continue;
                best[next] = (total, at);
                open.Enqueue(next, total);
            }
        }
        return false;
    }

    public void Paint(LandMap map)
    {
        foreach (var (x, z) in tiles)
        {
            var middle = IslandGrid.MiddleOf(x, z);
            map.PaintPath(middle, middle, HalfWidth);
            if (Has(x + 1, z))
                map.PaintPath(middle, IslandGrid.MiddleOf(x + 1, z), HalfWidth);
            if (Has(x, z + 1))
                map.PaintPath(middle, IslandGrid.MiddleOf(x, z + 1), HalfWidth);
        }
        foreach (var (from, to) in doorsteps)
            map.PaintPath(from, to, HalfWidth);
    }
}
