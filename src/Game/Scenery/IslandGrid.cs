using System.Numerics;

namespace Orvo.Game;

/// <summary>What a building leaves on the ground: its lower left tile, its width, and its door as seen from its middle.</summary>
public readonly record struct IslandFoot(Point2 Corner, int Size, Vector2? Door)
{
    public Vector2 Middle => new Vector2(Corner.x, Corner.y) + new Vector2(Size / 2f);

    public Point2 this[int tile] => Corner + new Point2(tile % Size, tile / Size);
}

/// <summary>The tiles of an island as its scenery knows them: which sections are open, and where something stands.</summary>
public sealed class IslandGrid
{
    /// <summary>Tiles each way, tiles of a section, sections each way.</summary>
    public const int Size = 50, Section = MapSection.TILE_EDGE, Sections = Size / Section;

    readonly bool[,] open = new bool[Sections, Sections];
    readonly bool[,] taken = new bool[Size, Size];

    public static bool Contains(Point2 tile) => tile is { x: >= 0 and < Size, y: >= 0 and < Size };

    /// <summary>False when that changes nothing.</summary>
    public bool SetOpen(Point2 section, bool isOpen)
    {
        if (!Contains(section * Section) || IsOpen(section) == isOpen)
            return false;
        open[section.x, section.y] = isOpen;
        return true;
    }

    /// <summary>Whether a section is open; those around the grid are not.</summary>
    public bool IsOpen(Point2 section) => Contains(section * Section) && open[section.x, section.y];

    /// <summary>Whether a tile lies in an open section.</summary>
    public bool IsGround(Point2 tile) => Contains(tile) && open[tile.x / Section, tile.y / Section];

    /// <summary>Whether a tile can be walked on and built on.</summary>
    public bool IsFree(Point2 tile) => IsGround(tile) && !taken[tile.x, tile.y];

    /// <summary>Replaces the footprints that stand on the grid.</summary>
    public void Take(IEnumerable<IslandFoot> feet)
    {
        Array.Clear(taken);
        foreach (var foot in feet)
        {
            for (int i = 0; i < foot.Size * foot.Size; i++)
            {
                if (Contains(foot[i]))
                    taken[foot[i].x, foot[i].y] = true;
            }
        }
    }

    /// <summary>Whether a tile lies at the foot of high ground, or on its brink.</summary>
    public bool IsAtCliff(Point2 tile)
    {
        bool isGround = IsGround(tile);
        return IsGround(tile + new Point2(-1, -1)) != isGround || IsGround(tile + new Point2(1, -1)) != isGround
            || IsGround(tile + new Point2(-1, 1)) != isGround || IsGround(tile + new Point2(1, 1)) != isGround;
    }

    public static Vector2 MiddleOf(Point2 tile) => new(tile.x + 0.5f, tile.y + 0.5f);

    public static Point2 TileAt(Vector2 place) => new((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
}
