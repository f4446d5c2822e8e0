using System.Numerics;

namespace Orvo.Game;

/// <summary>Whether a position is in the world's space or in the map's own.</summary>
public enum GridSpace { World, Self }

/// <summary>The rectangle of a footprint. Its far corner is its last tile, so the width of a single tile is 0.</summary>
public readonly record struct RectInt(int xMin, int yMin, int width, int height)
{
    public int xMax => xMin + width;
    public int yMax => yMin + height;
}

/// <summary>A build tile, on which buildings stand.</summary>
public sealed class TileB(int x, int y)
{
    public Point2 point { get; } = new(x, y);

    /// <summary>The middle of the tile in the world.</summary>
    public Vector3 position { get; set; }

    /// <summary>Whether the tile belongs to the island.</summary>
    public bool enable { get; set; } = true;

    /// <summary>Whether the tile lies in a closed section.</summary>
    public bool obstacle { get; set; }

    /// <summary>Whether a building stands on the tile.</summary>
    public bool occupied { get; set; }

    /// <summary>Whether the fog has been lifted from the tile.</summary>
    public bool uncovered { get; set; }

    public bool covered { get => !uncovered; set => uncovered = !value; }
    public bool isEnable => enable && !obstacle;

    /// <summary>Whether the tile is open ground that the fog still covers.</summary>
    public bool isCorved => isEnable && !uncovered;

    public bool isBuildable => isEnable && !occupied;
}

/// <summary>A move tile, on which an actor can stand. It is a quarter of a build tile.</summary>
public sealed class TileM(Point2 at, Vector3 middle)
{
    /// <summary>The actors on the tile. Null until there is one, as nobody ever stands on most tiles.</summary>
    List<ActorRef>? mActorRefs;

    public Point2 point => at;

    /// <summary>The middle of the tile in the world.</summary>
    public Vector3 position => middle;

    public bool enable { get; set; } = true;
    public int actorCount => mActorRefs?.Count ?? 0;
    public bool isMovable => enable && actorCount == 0;
    public int markPoint => enable ? actorCount : -1;

    /// <summary>Adds an actor to the tile. Returns false if it is already there.</summary>
    public bool AddActor(ActorRef actor)
    {
        if ((mActorRefs ??= []).Contains(actor))
            return false;
        mActorRefs.Add(actor);
        return true;
    }

    public bool RemoveActor(ActorRef actor) => mActorRefs?.Remove(actor) ?? false;

    public void ClearActors() => mActorRefs?.Clear();
}

/// <summary>
/// The tiles around a corner of the grid that are set, as flags. Each flag says where the corner lies on its tile.
/// </summary>
public static class TILE
{
    public const int MI_NONE = 0, MI_LT = 1, MI_RT = 2, MI_LB = 4, MI_RB = 8, MI_ALL = 15;
    public const int MI_LT_RT = 3, MI_LT_LB = 5, MI_LB_RT = 6, MI_LT_RB = 9, MI_RT_RB = 10, MI_LB_RB = 12;
    public const int MI_LT_LB_RT = 7, MI_LT_RT_RB = 11, MI_LT_LB_RB = 13, MI_LB_RT_RB = 14;

    public const int
        MI3_NONE = 0, MI3_01 = 1, MI3_02 = 2, MI3_03 = 3, MI3_04 = 4, MI3_05 = 5, MI3_06 = 6, MI3_07 = 7, MI3_08 = 8, MI3_09 = 9,
        MI3_10 = 10, MI3_11 = 11, MI3_12 = 12, MI3_13 = 13, MI3_14 = 14, MI3_15 = 15, MI3_16 = 16, MI3_17 = 17;
}
