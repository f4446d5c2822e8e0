/*
 * Checks the fog of a battle island, from the mask of covered tiles to the buildings, overlay and
 * clouds that follow it. xUnit makes a new instance for each test, so a test starts with a fresh
 * island whose 50 x 50 tiles are all covered. Tests change the mask through the map or its region,
 * then run frames, because the overlay and the clouds catch up only as frames pass.
 */
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.Tests.TestIsland;

namespace Orvo.Game.Tests;

public sealed class FogTests : IDisposable
{
    const uint Office = 20;

    /// <summary>
    /// Must stay above the island, because field initialisers run in textual order and building
    /// needs the content that this loads.
    /// </summary>
    readonly TestIsland test = new();
    readonly ShownIsland island = Build(new StageAsset(), OrvoC.MapType.Battle);

    Map Map => island.Map;
    GridRenderer Grid => Map.Object.GetInChildren<GridRenderer>()!;

    public void Dispose() => test.Dispose();

    [Fact]
    public void The_mask_has_a_bit_for_each_tile()
    {
        // 2500 tiles fill 312 bytes and 4 more bits, hence the final 0x0F. A set bit means
        // covered.
        byte[] covered = [.. Enumerable.Repeat((byte)0xFF, 312), 0x0F];
        Assert.Equal(covered, Map.ExportCoverData());
        Map.Uncover(new Point2(3, 1));
        // Tiles are numbered row by row, lowest bit first: (3, 1) is 1 * 50 + 3 = 53, which is bit
        // 5 of byte 6.
        Assert.Equal(0xFF - (1 << 5), Map.ExportCoverData()[6]);
        string text = Map.ExportCoverString();

        // Short data changes just the tiles it has bits for: bit 0 covers (0, 0), bits 1 to 7
        // uncover the next seven, and (3, 1) stays as it was.
        Map.ImportCoverData([0x01]);
        Assert.Equal("1,0 2,0 3,0 3,1 4,0 5,0 6,0 7,0", Uncovered());
        Map.ImportCoverData(new byte[9999]);
        Map.ImportCoverString(text);
        Assert.Equal("3,1", Uncovered());
        Assert.True(Map.ConvertCoverData(10, 3, [0, 1 << 5])[3, 1]);

        string Uncovered() => Text(Map.buildTiles.Cast<TileB>().Where(tile => tile.uncovered).Select(tile => tile.point));
    }

    [Fact]
    public void A_building_comes_out_whole_when_one_of_its_tiles_is_seen_and_only_then_marks_the_ground()
    {
        var office = island.Add(new(Office, 1, new(20, 20)))!;
        var land = Map.Object.GetInChildren<IslandScenery>()!.Land;
        island.Cover();
        int told = 0;
        Map.onUncovered += () => told++;

        Look(24, 20, 2.9f);
        // The second look uncovers nothing new, so the event is not raised again and told stays 1.
        Look(24, 20, 2.9f);
        Assert.Equal((true, 1, 0), (office.covered, told, land.PathAt(new Vector2(20.5f))));
        // Tile centres are 1 apart, so from x = 24 a radius of 3 just reaches x = 21, where 2.9
        // falls short.
        Look(24, 20, 3);
        Assert.Equal((false, 2, 1), (office.covered, told, land.PathAt(new Vector2(20.5f))));
        Assert.All(office.groundPoints, point => Assert.True(Map.IsUncovered(point)));

        byte[] left = Map.ExportCoverData();
        island.Cover();
        Assert.True(office.covered);
        island.Region.InitCover(left);
        Assert.False(office.covered);

        void Look(int x, int y, float radius)
        {
            island.Region.UncoverInRange(OrvoC.Team.Attack, Map.GetBuildTilePosition(x, y), radius);
            test.Game.Stage.RunFrame();
        }
    }

    [Fact]
    public void The_overlay_shows_the_corners_of_covered_tiles_at_the_end_of_the_frame()
    {
        var mesh = Grid.Object.Get<MeshRenderer>()!.Mesh!;
        Map.Uncover(Map.buildTiles.Cast<TileB>().Select(tile => tile.point).Where(point => point != new Point2(49, 7)).ToList());
        // The overlay has a quad of 4 vertices for each of the 51 x 51 tile corners, and keeps its
        // old state until a frame runs.
        Assert.Equal(51 * 51 * 4, Shown());
        test.Game.Stage.RunFrame();
        Assert.Equal(4 * 4, Shown());
        // Each of these corners touches the one covered tile from another side, which gives it a
        // different power of two: 4 if the tile lies to the upper right, 8 upper left, 1 lower
        // right, 2 lower left.
        Assert.Equal(
            [4, 8, 1, 2],
            new[] { (49, 7), (50, 7), (49, 8), (50, 8) }.Select(corner => Grid.CalcTileIndex_Battle(corner.Item1, corner.Item2)));
        GridRenderer.CalcBattle_UV(4, 1, out var uv);
        Assert.InRange(Vector2.Distance(new Vector2(-0.23f, 0.77f), uv), 0, 1e-6f);

        int Shown() => mesh.Corners.ToArray().Count(corner => corner.Colour.A > 0);
    }

    [Fact]
    public void Clouds_lie_on_every_covered_tile_and_leave_a_clearing_free()
    {
        var bank = Grid.Object.GetInChildren<FogBank>()!;
        var tiles = Map.buildTiles.Cast<TileB>().ToList();
        Map.Uncover(Map.GetBuildPointsInRadius(new Point2(20, 30), 6));
        test.Game.Stage.RunFrames(60);
        var clouds = bank.shown.ToArray().Where(cloud => cloud.Radius > 0).ToList();

        // A cloud's thin rim may reach over a clearing, but not its dense middle.
        Assert.All(tiles.Where(tile => tile.covered), tile => Assert.True(IsUnderCloud(tile, 1), $"{tile.point} is bare"));
        Assert.All(tiles.Where(tile => tile.uncovered), tile => Assert.False(IsUnderCloud(tile, 0.6f), $"{tile.point} hidden"));

        Map.UncoverAllFx(new Point2(20, 30));
        test.Game.Stage.RunFrames(80);
        Assert.DoesNotContain(bank.shown.ToArray(), cloud => cloud.Radius > 0);

        bool IsUnderCloud(TileB tile, float share) => clouds.Exists(cloud =>
            Math.DistanceOnYFlat(bank.Object.ToWorld(cloud.Place), tile.position) < cloud.Radius * share);
    }

    [Fact]
    public void The_fog_vanishes_in_five_seconds_and_the_next_one_has_no_hole()
    {
        Map.UncoverAllFx(new Point2(25, 25));
        // At 0.05 seconds a frame this is 4.9 seconds: the mask is already clear, but the grid
        // still shows. Five more frames pass the five seconds.
        test.Game.Stage.RunFrames(98);
        Assert.True(Map.isGridVisible && Map.IsUncovered(Point2.zero));
        test.Game.Stage.RunFrames(5);
        Assert.False(Map.isGridVisible);
        Map.CreateGridSystem();
        Assert.Equal(0, Grid.Object.Get<MeshRenderer>()!.SharedMaterial.GetFloat(Material.DistanceProperty));
    }
}
