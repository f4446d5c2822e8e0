using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// A building's footprint in the scenery: its lower left tile, its width, and its door as seen from its middle.
/// </summary>
public readonly record struct IslandFoot(Point2 Corner, int Size, Vector2? Door)
{
    public Vector2 Middle => new Vector2(Corner.x, Corner.y) + new Vector2(Size / 2f);

    public Point2 this[int tile] => Corner + new Point2(tile % Size, tile / Size);
}

/// <summary>The tiles of an island as the scenery needs them: which sections are open, and which tiles are taken.</summary>
public sealed class IslandGrid
{
    /// <summary>The tiles along a side of the grid, the tiles along a side of a section, and the sections along a side.</summary>
    public const int Size = 50, Section = MapSection.TILE_EDGE, Sections = Size / Section;

    readonly bool[,] open = new bool[Sections, Sections];
    readonly bool[,] taken = new bool[Size, Size];

    public static bool Contains(Point2 tile) => tile is { x: >= 0 and < Size, y: >= 0 and < Size };

    /// <summary>Opens or closes a section. Returns false if that changes nothing.</summary>
    public bool SetOpen(Point2 section, bool isOpen)
    {
        if (!Contains(section * Section) || IsOpen(section) == isOpen)
            return false;
        open[section.x, section.y] = isOpen;
        return true;
    }

    /// <summary>Whether a section is open; sections outside the grid are not.</summary>
    public bool IsOpen(Point2 section) => Contains(section * Section) && open[section.x, section.y];

    /// <summary>Whether a tile lies in an open section.</summary>
    public bool IsGround(Point2 tile) => Contains(tile) && open[tile.x / Section, tile.y / Section];

    /// <summary>Whether a tile can be walked on and built on.</summary>
    public bool IsFree(Point2 tile) => IsGround(tile) && !taken[tile.x, tile.y];

    /// <summary>Replaces all footprints on the grid.</summary>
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

    /// <summary>Whether a tile lies at the foot of high ground, or on its edge.</summary>
    public bool IsAtCliff(Point2 tile)
    {
        bool isGround = IsGround(tile);
        return IsGround(tile + new Point2(-1, -1)) != isGround || IsGround(tile + new Point2(1, -1)) != isGround
            || IsGround(tile + new Point2(-1, 1)) != isGround || IsGround(tile + new Point2(1, 1)) != isGround;
    }

    public static Vector2 MiddleOf(Point2 tile) => new(tile.x + 0.5f, tile.y + 0.5f);

    public static Point2 TileAt(Vector2 place) => new((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
}
