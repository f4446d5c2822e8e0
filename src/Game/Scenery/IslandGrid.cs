using System.Numerics;

namespace Orvo.Game;

/// <summary>The tiles of an island's town: which sections are open, and what stands on them.</summary>
public sealed class IslandGrid
{
    /// <summary>Tiles each way, tiles of a section, sections each way.</summary>
    public const int Size = 50, Section = 5, Sections = Size / Section;

    readonly bool[,] open = new bool[Sections, Sections];
    readonly bool[,] taken = new bool[Size, Size];

    public void Open(int sectionX, int sectionZ) => open[sectionX, sectionZ] = true;

    /// <summary>Whether a section is open; those around the grid are not.</summary>
    public bool IsOpen(int sectionX, int sectionZ) =>
        sectionX is >= 0 and < Sections && sectionZ is >= 0 and < Sections && open[sectionX, sectionZ];

    /// <summary>Whether a tile lies in an open section.</summary>
    public bool IsGround(int x, int z) => x >= 0 && z >= 0 && IsOpen(x / Section, z / Section);

    /// <summary>Whether a tile can be walked on and built on.</summary>
    public bool IsFree(int x, int z) => IsGround(x, z) && !taken[x, z];

    /// <summary>Takes a square of tiles; false when any of them is not free.</summary>
    public bool TryTake(int x, int z, int size)
    {
        for (int i = 0; i < size; i++)
        {
            for (int j = 0; j < size; j++)
            {
                if (!IsFree(x + i, z + j))
                    return false;
            }
        }
        for (int i = 0; i < size; i++)
        {
            for (int j = 0; j < size; j++)
                taken[x + i, z + j] = true;
        }
        return true;
    }

    /// <summary>Whether a tile or one of its neighbours is closed or outside.</summary>
    public bool IsAtFoot(int x, int z)
    {
        for (int i = -1; i <= 1; i++)
        {
            for (int j = -1; j <= 1; j++)
            {
                if (!IsGround(x + i, z + j))
                    return true;
            }
        }
        return false;
    }

    public static Vector2 MiddleOf(int x, int z) => new(x + 0.5f, z + 0.5f);

    public static (int X, int Z) TileAt(Vector2 place) => ((int)MathF.Floor(place.X), (int)MathF.Floor(place.Y));
}
