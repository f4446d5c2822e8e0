using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Game;

/// <summary>
/// The fog of a battle. As a mask it is one bit a tile, row by row, the lowest bit of a byte first, set where the tile is
/// covered.
/// </summary>
public sealed partial class Map
{
    /// <summary>Raised after every change of the fog.</summary>
    public event Action? onUncovered;

    /// <summary>Removes all listeners and sets the fog from a mask; without one, all tiles are covered.</summary>
    public void InitCover(byte[]? coverInfo)
    {
        onUncovered = null;
        if (coverInfo is null)
            CoverAll();
        else
            ImportCoverData(coverInfo);
    }

    /// <summary>Lowers the clouds below the buildings, for a viewer who owns them.</summary>
    public void LowerClouds()
    {
        if (mGridObject is not { } fog)
            return;
        fog.Object.LocalPosition = -GridRenderer.Sinking * Vector3.UnitY;
        fog.Object.GetInChildren<FogBank>()?.isLow = true;
    }

    /// <summary>Sets the fog from a mask. Tiles for which the mask is too short stay as they are.</summary>
    public void ImportCoverData(byte[] data)
    {
        for (int k = 0; k < BitsOf(data, buildTiles.Length); k++)
            buildTiles[k % size.x, k / size.x].covered = IsSet(data, k);
        isGridVisible = true;
        mGridObject?.ApplyGrids();
        OnCoverChanged();
    }

    public byte[] ExportCoverData()
    {
        byte[] data = new byte[(buildTiles.Length + 7) / 8];
        for (int k = 0; k < buildTiles.Length; k++)
        {
            if (buildTiles[k % size.x, k / size.x].covered)
                data[k / 8] |= (byte)(1 << k % 8);
        }
        return data;
    }

    /// <summary>Converts a mask to a grid that tells which tiles are covered.</summary>
    public static bool[,] ConvertCoverData(int cx, int cy, byte[] data)
    {
        bool[,] covered = new bool[cx, cy];
        for (int k = 0; k < BitsOf(data, covered.Length); k++)
            covered[k % cx, k / cx] = IsSet(data, k);
        return covered;
    }

    static int BitsOf(byte[] mask, int tiles) => (int)long.Min(mask.Length * 8L, tiles);

    static bool IsSet(byte[] mask, int bit) => (mask[bit / 8] >> bit % 8 & 1) != 0;

    public void ImportCoverString(string? text) => ImportCoverData(ConvertHelper.ToBytes(text) ?? []);

    public string ExportCoverString() => ConvertHelper.ToString(ExportCoverData());

    public void CoverAll() => SetUncoverAll(false);

    public void UncoverAll() => SetUncoverAll(true);

    public void SetUncoverAll(bool uncover)
    {
        foreach (var tile in buildTiles)
            tile.uncovered = uncover;
        isGridVisible = !uncover;
        mGridObject?.ApplyGrids();
        OnCoverChanged();
    }

    /// <summary>Uncovers all tiles at once. It is shown as a growing circle.</summary>
    public void UncoverAllFx(Point2 center)
    {
        foreach (var tile in buildTiles)
            tile.uncovered = true;
        mGridObject?.StartDisappearFx(BuildPoint_To_Position(center, GridSpace.World));
        OnCoverChanged();
    }

    /// <summary>Whether a point of the world is uncovered, but clouds are still shown there.</summary>
    [OnlyShows]
    public bool IsInClouds(Vector3 point) => mGridObject?.IsWaiting(point) == true;

    /// <summary>Lifts the fog from some tiles.</summary>
    /// <returns>The number of these tiles that were still covered.</returns>
    public int Uncover(ReadOnlySpan<Point2> points)
    {
        int count = 0;
        foreach (var point in points)
        {
            if (GetBuildTile(point.x, point.y) is not { covered: true } tile)
                continue;
            count++;
            tile.uncovered = true;
            mGridObject?.ApplyGrids(point);
            if (tile.isEnable) // no fog lies on the woods
                mGridObject?.BreakFx(tile.position);
        }
        if (count > 0)
            OnCoverChanged();
        return count;
    }

    public int Uncover(Point2 point) => Uncover(new ReadOnlySpan<Point2>(in point));

    public int Uncover(List<Point2> points) => Uncover(CollectionsMarshal.AsSpan(points));

    void OnCoverChanged()
    {
        mScenery?.LookAgain();
        onUncovered?.Invoke();
    }

    public bool IsCovered(Point2 point) => !IsUncovered(point);

    public bool IsUncovered(Point2 point) => GetUncovered(point.x, point.y);

    public bool IsUncovered(Vector3 pos, GridSpace space) => IsUncovered(Position_To_BuildPoint(pos, space));

    public bool IsEnableAndUncovered(int x, int y) => GetBuildTile(x, y) is { isEnable: true, uncovered: true };

    public bool GetUncovered(int x, int y) => GetBuildTile(x, y) is { uncovered: true };

    public void SetUncovered(int x, int y, bool uncovered) => GetBuildTile(x, y)?.uncovered = uncovered;
}
