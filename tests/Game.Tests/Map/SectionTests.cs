/*
 * Builds islands from small sketches or stored layouts, opens and closes sections by obstacle
 * number, and compares what the map reports before and after. Sketch numbers its sections from 1
 * in reading order, open ones included, so 5 is the middle of a 3 x 3 sketch, while section
 * coordinates count from the lower left. Scenery is compared after a frame has run. A test that
 * provokes log entries has to clear them, or disposing the game fails it.
 */
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.Tests.TestIsland;

namespace Orvo.Game.Tests;

/// <summary>Tests closed sections: their edges, how they open and close, and how the scenery changes with them.</summary>
public sealed class SectionTests : IDisposable
{
    readonly TestIsland test = new();

    public void Dispose() => test.Dispose();

    [Fact]
    public void The_middle_section_takes_its_edges_from_its_neighbours()
    {
        // The four pieces are the quarters of the middle section, in the order bottom left, bottom
        // right, top left, top right. A quarter looks at the two sides and the diagonal it
        // touches. With both sides open it is a Link if the diagonal is closed, as at the bottom
        // left of "### .## #.#"; with only the diagonal open it is a Corner. A cleared section has
        // blank pieces.
        foreach (var (sketch, pieces) in new[]
        {
            ("... .#. ...", "BottomLeftEdge BottomRightEdge TopLeftEdge TopRightEdge"),
            ("### ### ###", "Fill Fill Fill Fill"),
            ("### ### .##", "BottomLeftCorner Fill Fill Fill"),
            (".#. ### ##.", "Fill BottomRightCorner TopLeftCorner TopRightCorner"),
            ("### .## #.#", "BottomLeftLink BottomEdge LeftEdge Fill"),
            ("#.# ##. ###", "Fill RightEdge TopEdge TopRightLink"),
            ("### #o# ###", "Blank Blank Blank Blank"),
        })
        {
            var map = Build(sketch).Map;
            Assert.Equal(pieces, string.Join(" ", map.GetMapSection(1, 1)!.obstaclePieceTypes));
            // The lower left section has three quarters on the island's rim, and these stay blank
            // even where the section is closed.
            Assert.Equal("Blank Blank Blank", string.Join(" ", map.sections[0, 0].obstaclePieceTypes[..3]));
            map.Release();
        }
    }

    [Fact]
    public void An_obstacle_that_is_cleared_gives_way_to_builders_and_walkers()
    {
        var (stage, open) = Sketch(".#.");
        var map = Build(stage, open: open).Map;
        var middle = map.GetMapSection(1, 0)!;
        // Three sections of 5 x 5 make 75 build tiles and 300 move tiles. The closed one takes 25
        // and 100 of them, stands higher, and breaks the path from left to right.
        Assert.Equal((50, 200, 0.8f, PathStatus.Partial), State());
        map.RemoveObstacle(2);
        Assert.Equal((75, 300, 0.05f, PathStatus.Complete), State());
        // The map works on the very set it was given, so clearing an obstacle shows up in the
        // caller's set.
        Assert.True(open.SetEquals([2]) && middle.isRestorable);
        map.RestoreObstacle(2);
        // Numbers that no obstacle has are ignored, both when clearing and when restoring.
        map.RemoveObstacle(77);
        map.RestoreObstacle(0);
        Assert.Equal((50, 200, 0.8f, PathStatus.Partial), State());
        map.BuildMark(map.GetBuildPoints(new Point2(2, 2), 3), null, true);
        // This drops the building marks made just before and opens the listed obstacles, so the
        // whole island is free again.
        map.ResetBuildInfo([2]);
        Assert.Equal((75, 300, 0.05f, PathStatus.Complete), State());
        Assert.False(map.GetHeight(new Vector3(500, 0, 0), out _));

        (int, int, float, PathStatus) State() => (
            map.buildTiles.Cast<TileB>().Count(tile => tile.isBuildable), map.moveTiles.Cast<TileM>().Count(tile => tile.enable),
            map.GetHeight(middle.position, out float height) ? height : -1,
            map.Stage.Parts.Get<Navigation>().FindPath(map.GetMapSection(0, 0)!.position, map.GetMapSection(2, 0)!.position, []));
    }

    [Fact]
    public void Woods_change_only_around_a_section_and_come_back_as_they_were()
    {
        var map = Build(StageHelper.Load("Town")!).Map;
        var scenery = map.Object.GetInChildren<IslandScenery>()!;
        test.Game.Stage.RunFrame();
        var before = Shown();
        var section = map.GetMapSection(4, 5)!;

        map.RemoveObstacle(section.obstacleDID);
        test.Game.Stage.RunFrame();
        var changed = Shown();
        // What remains are the things found in only one of the two sets, so both vanished and new
        // pieces must lie near the section.
        changed.SymmetricExceptWith(before);
        Assert.NotEmpty(changed);
        Assert.All(changed, thing => Assert.InRange(Math.DistanceOnYFlat(thing.Place, section.position), 0, 7.2f));
        Assert.InRange(scenery.Repainted, 1, 20);

        map.RestoreObstacle(section.obstacleDID);
        test.Game.Stage.RunFrame();
        Assert.True(before.SetEquals(Shown()));

        HashSet<(Mesh? Mesh, Vector3 Place)> Shown() =>
        [
            .. map.obstacleTM.GetAllInChildren<MeshRenderer>().Concat(scenery.Object.GetAllInChildren<MeshRenderer>())
                .Where(thing => thing.Mesh is not null).Select(thing => (thing.Mesh, thing.Object.Position)),
        ];
    }

    [Fact]
    public void Decorations_show_only_deep_in_the_woods()
    {
        var (stage, _) = Sketch(".## ### ###");
        // One decoration is left of these five. (8, 7) has closed woods around it, while (7, 8)
        // lies towards the open section at the upper left, and two others are off the island.
        // Clearing 6, the section to the right, then takes the last one away.
        stage.decos = [new(0, 0, new(7, 8)), new(0, 1, new(8, 7)), new(9, 0, new(1, 1)), new(0, 0, new(-2, 1)),
            new(0, 0, new(99, 1))];
        var map = Build(stage).Map;
        Assert.Equal(map.GetBuildTilePosition(8, 7), Assert.Single(map.decoTM.Children).Position);
        map.RemoveObstacle(6);
        Assert.Empty(map.decoTM.Children);
    }

    [Fact]
    public void A_section_may_close_again_unless_that_cuts_the_land_apart()
    {
        SamplePlayer.LogIn(change: answer => answer.obs = [5]);
        // Closing the middle is refused if it would part open sections, as in "ooo", but allowed
        // if a way round remains or just one neighbour is open. In "##o oo# ###" the upper right
        // section touches the middle at a corner only, and closing is refused there too. A closed
        // middle can be cleared if a side neighbour is open; an open diagonal is not enough.
        foreach (var (sketch, mark) in new[]
        {
            ("### ooo ###", MapSectionObject.Type.Unrestorable), ("ooo ooo ###", MapSectionObject.Type.Restorable),
            ("### oo# ###", MapSectionObject.Type.Restorable), ("##o oo# ###", MapSectionObject.Type.Unrestorable),
            ("### o## ###", MapSectionObject.Type.Removable), ("o## ### ###", MapSectionObject.Type.Nothing),
        })
        {
            var map = Build(sketch).Map;
            var middle = map.GetMapSectionObject(5)!;
            // Outside edit mode only a closed section can be selected. In edit mode only the
            // Unrestorable mark prevents it.
            Assert.Equal(middle.section!.isClosed, middle.canSelected);
            map.SetEditMode(true);
            Assert.Equal((sketch, mark, mark == MapSectionObject.Type.Nothing ? 0 : 1),
                (sketch, middle.type, middle.Object.Children.Count));
            Assert.Equal(mark != MapSectionObject.Type.Unrestorable, middle.canSelected);
            map.Release();
        }
    }

    [Fact]
    public void An_island_is_built_in_ten_frames_and_gives_its_pieces_back()
    {
        var map = new ShownIsland().Map;
        // Run counts the pauses, so 9 means ten steps of work with a frame between each two.
        Assert.Equal(9, test.Run(map.Build(OrvoC.MapType.Town, 0, OrvoC.Team.Neutral, StageHelper.Load("Town"), 1, [88])));
        Assert.Equal((88, 87, false), (map.totalObstacleCount, map.curObstacleCount, map.isGridVisible));
        var piece = map.GetMapSection(9, 9)!.obstaclePieces[0]!;
        map.Release();
        test.Game.Stage.RunFrame();
        // The pieces outlive their map, so that an island built later can use them again.
        Assert.True(piece.Exists() && !map.Exists());

        var other = new ShownIsland().Build(StageHelper.Load("Cove_1")!, OrvoC.MapType.Battle, themeID: 4).Map;
        test.Game.Stage.RunFrame();
        Assert.True(other.isGridVisible && other.sectionObjects.Count == 0);
        Assert.False(piece.Exists()); // another theme has other pieces
    }

    [Fact]
    public void Every_theme_has_all_that_an_island_asks_for()
    {
        var map = new ShownIsland().Map;
        map.UE_Build(Sketch("#.").Stage, 1);
        foreach (var theme in ThemeDataCollection.inst.FirstRows())
        {
            map.UE_ChangeTheme(theme.id);
            var woods = MapPool.LoadAsset<ObstacleTileSet>(OrvoPath.BUNDLE_NAME_ENVIRONMENTS, theme.obstacleAsset!)!;
            Assert.Equal(TileSidesEx.Count, woods.tiles.Length);
            Assert.All(Enum.GetValues<Plant>(), plant => Assert.NotNull(woods.MeshOf(plant)));
            Assert.NotNull(map.decoSet!.Get(3, 2));
            // Changing the theme must replace the old landscape; a second one left behind would
            // fail here.
            Assert.Single(map.Object.GetAllInChildren<Landscape>());
        }
    }

    [Fact]
    public void A_damaged_layout_is_reported_and_can_be_played()
    {
        var (stage, _) = Sketch("#.");
        // Both extra sections lie outside the island of 2 x 1 sections. Building 4711 and theme
        // 999 are unknown as well, yet the valid section and the tower must still appear.
        stage.sections = [new(7, new(2, 0)), new(8, new(-1, 0)), .. stage.sections];
        stage.buildings = [new(4711, 1, new(7, 2)), new(Tower, 1, new(7, 2))];
        var island = new ShownIsland().Build(stage, OrvoC.MapType.Battle, themeID: 999);
        Assert.True(island.Map.IsObstacleArea(0, 0) && island.Buildings.Count == 1);
        // An empty size, one that is no multiple of 5, a negative and a huge one must all give an
        // island that can be covered.
        foreach (var size in (Point2[])[new(0, 0), new(7, 3), new(-5, 5), new(100_000, 100_000)])
            Build(new StageAsset { mapSize = size }, OrvoC.MapType.Battle).Cover();
        test.Game.Stage.RunFrame();
        Assert.Equal(6, test.Game.Log.Count);
        // Disposing the test island fails if anything is left in the log.
        test.Game.Log.Clear();
    }
}
