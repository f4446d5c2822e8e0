using Orvo.Runtime;
using static Orvo.Game.UI2D_Match.MapSection.State;

namespace Orvo.Game;

/// <summary>
/// The target's island from above. Its open land is drawn from tiles: one for each corner between four sections, chosen by which
/// of them are open. The second half of the tiles is for land that earlier attacks of a guild war have uncovered.
/// </summary>
public sealed partial class UI2D_Match
{
    const int mMapSize_x = 10, mMapSize_y = 10, TilesASection = 5;

    /// <summary>A section of the target's island.</summary>
    /// <param name="obsDID">The obstacle that closes the section, or did so before; 0 for none.</param>
    /// <param name="state">The current state of the section.</param>
    public record struct MapSection(uint obsDID, MapSection.State state)
    {
        public enum State { BLOCK_CLOSE, BLOCK_OPENED_COVERED, BLOCK_OPENED_UNCOVERED }
    }

    /// <summary>The sections around a corner, in the order of their bits in its code.</summary>
    static readonly (int X, int Y)[] around = [(0, -1), (-1, -1), (0, 0), (-1, 0)];

    [Wired] SceneObject _map = null!;
    [Wired] ImageSet _mapBG = null!;
    [Wired] MinimapTheme _mapTheme = null!;
    [Wired] RawImage _mapFOW = null!;

    Pixels[] mFowImageGetPixels = [];
    PixelTexture mNewTexture2D = null!;
    MapSection[,] mMapSections = null!;

    void InitializeMinimap()
    {
        var tiles = _mapFOW.Object.Get<ImageSetOld>()!;
        mFowImageGetPixels = [.. Enumerable.Range(0, tiles.Count).Select(index => tiles[index]!.ReadPixels())];
        var tile = mFowImageGetPixels[0];
        mNewTexture2D = new PixelTexture(tile.Width * (mMapSize_x + 1), tile.Height * (mMapSize_y + 1));
    }

    protected override void OnDestroyed() => mNewTexture2D?.Dispose();

    void SetMinimap(EnemyPlayer enemy, ThemeData? theme = null)
    {
        _map.SetActive(true);
        _mapBG.Apply(mBattleType == OrvoC.BattleType.Single ? 1 : 0);
        mMapSections = ApplyMapSectionInfo(enemy);
        Array.Clear(mNewTexture2D.Pixels.Bytes);
        for (int x = 0; x <= mMapSize_x; x++)
        {
            for (int y = 0; y <= mMapSize_y; y++)
            {
                if (TileAt(x, y) is { } tile)
                    mNewTexture2D.Write(tile, x * tile.Width, y * tile.Height);
            }
        }
        _mapTheme.Show(theme, mNewTexture2D.Pixels);
        mNewTexture2D.Apply();
        _mapFOW.Texture = mNewTexture2D;
    }

    /// <summary>The tile for a corner between sections; null if the corner touches no open land.</summary>
    Pixels? TileAt(int x, int y)
    {
        int code = 0, first = 0;
        for (int bit = 0; bit < around.Length; bit++)
        {
            if (IsOpened(x + around[bit].X, y + around[bit].Y))
                code |= 1 << bit;
            if (IsOpenUncovered(x + around[bit].X, y + around[bit].Y))
                first = mFowImageGetPixels.Length / 2;
        }
        return code == 0 ? null : mFowImageGetPixels[first + code - 1];
    }

    bool IsOpened(int x, int y) => mMapSections[x + 1, y + 1].state != BLOCK_CLOSE;

    bool IsOpenUncovered(int x, int y) => mMapSections[x + 1, y + 1].state == BLOCK_OPENED_UNCOVERED;

    /// <summary>
    /// Reads the sections of an enemy's island. The section (x, y) is at [x + 1, y + 1], because a ring of closed ones lies
    /// around the island.
    /// </summary>
    public static MapSection[,] ApplyMapSectionInfo(EnemyPlayer enemy)
    {
        var sections = new MapSection[mMapSize_x + 2, mMapSize_y + 2];
        for (int x = 1; x <= mMapSize_x; x++)
        {
            for (int y = 1; y <= mMapSize_y; y++)
                sections[x, y].state = BLOCK_OPENED_COVERED;
        }
        foreach (var (obstacle, at) in enemy.stageAsset?.sections ?? [])
        {
            bool isCleared = obstacle != 0 && enemy.openObstacleIDs.Contains(obstacle);
            if (at is { x: >= 0 and < mMapSize_x, y: >= 0 and < mMapSize_y })
                sections[at.x + 1, at.y + 1] = new(obstacle, isCleared ? BLOCK_OPENED_COVERED : BLOCK_CLOSE);
        }
        Uncover(sections, enemy.mapCoverInfo ?? []);
        return sections;
    }

    /// <summary>
    /// Marks the sections from which the fog has been lifted. The fog has one bit for each build tile, row by row; 0 means that
    /// there is none.
    /// </summary>
    static void Uncover(MapSection[,] sections, byte[] fog)
    {
        const int Columns = mMapSize_x * TilesASection, Rows = mMapSize_y * TilesASection;
        for (int tile = 0; tile < int.Min(fog.Length * 8, Columns * Rows); tile++)
        {
            ref var section = ref sections[tile % Columns / TilesASection + 1, tile / Columns / TilesASection + 1];
            if ((fog[tile / 8] >> tile % 8 & 1) == 0 && section.state == BLOCK_OPENED_COVERED)
                section.state = BLOCK_OPENED_UNCOVERED;
        }
    }
}
