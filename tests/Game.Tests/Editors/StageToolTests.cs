/*
 * Drives the island editor as a user would: point at a tile, select, drag, paint, save and load,
 * then compare what Export gives with an expected StageAsset. The constructor loads the defaults
 * and calls New, so tool.map is there before a test begins. Point sets the gizmo, and the calls
 * that take no position, such as PaintDeco and RemoveDeco, work where it stands. Open sends a
 * stage through a real file, so the checks made on loading run as well. Files land in the folders
 * of the TestIsland, which is disposed after each test.
 */
using System.Numerics;
using Orvo.Game.OrvoE;
using Orvo.Runtime;
using static Orvo.Game.StageAsset;

namespace Orvo.Game.Tests;

public sealed class StageToolTests : IDisposable
{
    /// <summary>
    /// Must stay above tool: field initializers run from top to bottom, and the scene object is to
    /// be made when the game already exists.
    /// </summary>
    readonly TestIsland game = new();
    readonly StageTool tool = new SceneObject("Tool").Add<StageTool>();

    public StageToolTests()
    {
        StageTool.LoadDefaults();
        tool.New();
    }

    public void Dispose() => game.Dispose();

    static BuildingData Tower => DataHelper.GetBuildingData(TestIsland.Tower, 1)!;
    /// <summary>
    /// A Tower covers 2 by 2 tiles, so the tests expect 4 for each one that has its place.
    /// </summary>
    int TakenTiles => tool.map!.buildTiles.Cast<TileB>().Count(tile => tile.occupied);

    static string PathOf(string name) => ToolFolder.Islands.PathOf(name);

    void Point(int x, int y) => tool.UpdateGizmoPos(tool.map!.BuildPoint_To_Position(x, y, GridSpace.World));

    void Open(StageAsset stage)
    {
        ToolFolder.Write(PathOf("given"), stage);
        tool.Load(PathOf("given"));
    }

    /// <summary>
    /// Plays one drag in the order of the mouse: point at the building where it lies now, press on
    /// its model, point at the goal, move, let go. The start is read from the object and not from
    /// the exported center, because a building without room lies elsewhere than its last good
    /// place.
    /// </summary>
    void Drag(StageTool.Building building, int x, int y)
    {
        var from = tool.map!.Position_To_BuildPoint(building.Object.Position - new Vector3(0.25f), GridSpace.World);
        Point(from.x, from.y);
        tool.SelectBuilding(building.model.Object);
        Point(x, y);
        tool.DraggingBuilding();
        tool.DragEndBuilding();
    }

    [Fact]
    public void A_new_island_is_empty()
    {
        Assert.True(tool is { isValid: true, isDirty: true, stageName: "New Stage" });
        Assert.Equal(new StageAsset().ToJsonString(), tool.Export().ToJsonString());
    }

    [Fact]
    public void A_saved_island_loads_again_equal()
    {
        tool.BuildBuilding(Tower);
        tool.LevelUpSelectedBuilding();
        tool.paintSelectedSection = true;
        tool.SelectSection(new Point2(1, 2));
        tool.SetSelectedSectionID(7);
        Point(6, 11);
        tool.ChangeCurDecoCategory(2);
        tool.ChangeCurDecoIndex(1);
        tool.PaintDeco();
        (tool.useCameraPos, tool.cameraPos) = (true, tool.map!.position + new Vector3(3, 0, -4));
        tool.Save(PathOf("Mine"));
        Assert.True(tool is { isDirty: false, stageName: "Mine" });

        // Without New the old state could pass for a loaded one. The other spelling of the name
        // shows that files are found whatever the case of their letters.
        tool.New();
        tool.Load(PathOf("mine"));
        var expected = new StageAsset
        {
            cameraType = 1,
            cameraPos = new Vector3(3, 0, -4),
            sections = [new(7, new Point2(1, 2))],
            decos = [new(2, 1, new Point2(6, 11))],
            buildings = [new(Tower.id, 2, new Point2(25, 25))],
        };
        Assert.Equal(expected.ToJsonString(), tool.Export().ToJsonString());
    }

    [Theory]
    [InlineData("Crater_4")]
    [InlineData("Town")]
    public void An_island_of_the_game_passes_unchanged_and_a_saved_one_goes_before_it(string name)
    {
        var packed = StageHelper.Load(name)!;
        tool.Load(PathOf(name));
        Assert.All(tool.buildings, building => Assert.True(building.stable));
        Assert.Equal(packed.buildings, tool.Export().buildings);
        Assert.Equal(packed.decos, tool.Export().decos);
        // Equivalent does not look at the order of a collection, so sections may come back in
        // another order, while buildings and decos must keep theirs.
        Assert.Equivalent(packed.sections, tool.Export().sections, strict: true);

        tool.paintSelectedSection = true;
        // The section is painted already, so selecting it takes it away. The saved island is then
        // one section shorter, which tells it from the packed one: Drafts sees the saved one,
        // EnemyHelper still the packed one.
        tool.SelectSection(packed.sections[0].sectPos);
        tool.Save(PathOf(name.ToLowerInvariant()));
        Assert.Equal(packed.sections.Length - 1, Drafts.CreateEnemy(name).stageAsset!.sections.Length);
        Assert.Equal(packed.sections.Length, EnemyHelper.Create(name).stageAsset!.sections.Length);
    }

    [Fact]
    public void Painting_turns_a_section_once_unless_it_is_asked_again()
    {
        tool.paintSelectedSection = true;
        // Sections are 5 by 5 tiles, so tile (12, 7) lies in section (2, 1), whose first tile is
        // (10, 5). The second SelectSection on the same section changes nothing, as the gizmo
        // rests on one section for many steps of a stroke.
        Point(12, 7);
        tool.SelectSection();
        tool.SelectSection();
        Assert.Equal([new Section(1, new Point2(2, 1))], tool.Export().sections);
        Assert.False(tool.map!.IsBuildable(10, 5));
        tool.SelectSectionAnyway();
        Assert.Empty(tool.Export().sections);
        Assert.True(tool.map.IsBuildable(10, 5));
    }

    [Fact]
    public void A_building_without_room_goes_back_or_away_and_leaves_no_tiles_taken()
    {
        Open(new StageAsset { buildings = [new(Tower.id, 1, new(10, 10)), new(Tower.id, 1, new(20, 20))] });
        var (first, second) = (tool.buildings[0], tool.buildings[1]);
        Drag(first, 20, 20);
        Assert.False(first.stable);
        // Selecting another building ends the attempt: the first returns to its last good place at
        // (10, 10).
        tool.selectedBuilding = second;
        Assert.True(first.stable);
        Assert.Equal(tool.map!.BuildPoint_To_Position(10, 10, 2, GridSpace.World), first.Object.Position);

        Drag(first, 20, 20);
        Drag(first, 11, 10); // taken up again where it lies, and put half on its own tiles
        // One step to the side overlaps two of its own four tiles, which must not count as taken.
        // Two towers then hold 2 * 4 = 8.
        Assert.Equal((true, new Point2(11, 10), 8), (first.stable, first.center, TakenTiles));
        Drag(first, 20, 20);
        tool.RemoveBuilding(first);
        Assert.Equal(4, TakenTiles);
    }

    [Fact]
    public void One_that_was_loaded_inside_another_does_not_free_the_other_s_tiles()
    {
        // Three buildings on one spot: the first gets the tiles, the others hold none. Moving the
        // second away must not free the first's, so 8 tiles are taken in the end. The third has no
        // good place to return to and is dropped once it loses the selection.
        var same = new StageAsset.Building(Tower.id, 1, new Point2(10, 10));
        Open(new StageAsset { buildings = [same, same, same] });
        Drag(tool.buildings[1], 11, 10);
        Assert.False(tool.buildings[1].stable);
        Drag(tool.buildings[1], 30, 30);
        Assert.Equal(8, TakenTiles);
        tool.selectedBuilding = tool.buildings[2];
        tool.selectedBuilding = null;
        Assert.Equal([same, same with { center = new Point2(30, 30) }], tool.Export().buildings);
    }

    [Fact]
    public void New_buildings_find_room_and_levels_end_where_the_table_does()
    {
        tool.SetEditBuildingType(BUILDING_TYPE.DEFENSE);
        var entry = tool.currentBuildInfos.Single(info => info.dataID == Tower.id);
        tool.BuildBuilding(entry.curData);
        // The level stops at 1 below and at the last row of the table above, so both calls leave
        // the levels at the ends.
        tool.LevelDownSelectedBuilding();
        tool.BuildBuilding(entry.maxData);
        tool.LevelUpSelectedBuilding();
        Assert.Equal([1, entry.maxData.lv], tool.buildings.Select(building => building.level));
        Assert.Equal(8, TakenTiles);
    }

    [Fact]
    public void What_cannot_be_shown_is_saved_all_the_same_and_left_out_of_a_battle()
    {
        var given = new StageAsset
        {
            buildings = [new(Tower.id, 1, new(5, 5)), new(Tower.id, 99, new(9, 9)), new(4711, 1, new(20, 20))],
            decos = [new(0, 0, new(1, 1)), new(0, 1, new(1, 1)), new(9, 9, new(2, 2))],
        };
        Open(given);
        tool.ChangeTheme(3);
        // One building and one deco have nothing to show them, which makes 2 unshown. They are
        // kept beside the visible ones and exported in their old order. The battle is stricter and
        // keeps one building of three.
        Assert.Equal((2, 2, 2), (tool.buildings.Count, tool.decos.Count, tool.unshownCount));
        Assert.Equal(given.ToJsonString(), tool.Export().ToJsonString());
        Assert.Single(Drafts.CreateEnemy("given").buildings);

        // Two decos share this tile, and one call removes just the first.
        Point(1, 1);
        tool.RemoveDeco();
        Assert.Equal(given.decos[1..], tool.Export().decos);
    }

    [Theory]
    [InlineData(7)]
    [InlineData(40)]
    [InlineData(200)]
    public void An_island_of_another_size_is_exported_in_the_usual_one(int size)
    {
        Open(new StageAsset { mapSize = new Point2(size, size) });
        // A frame is run because the map itself keeps the odd size, while Export gives 50.
        game.Game.Stage.RunFrame();
        Assert.Equal((size, 50), (tool.map!.size.x, tool.Export().mapSize.x));
    }

    [Fact]
    public void A_bad_file_is_refused_and_the_work_stays()
    {
        // The cases go from broken bytes (empty, cut short, no document, one byte too long) to
        // sound documents with wrong content: another kind, a huge map, a negative section, too
        // many buildings. Load must refuse each before it touches the open island.
        byte[] sound = StageHelper.Load("Crater_4")!.ToJsonBuffer();
        byte[][] bad =
        [
            [], sound[..^40], "no island"u8.ToArray(), new byte[ToolFolder.MostBytes + 1],
            new WarDirectionData { mapName = "Crater_4" }.ToJsonBuffer(),
            new StageAsset { mapSize = new Point2(50, 5000) }.ToJsonBuffer(),
            new StageAsset { sections = [new(1, new Point2(-1, 3))] }.ToJsonBuffer(),
            new StageAsset { buildings = new StageAsset.Building[Drafts.MostBuildings + 1] }.ToJsonBuffer(),
        ];
        tool.BuildBuilding(Tower);
        foreach (byte[] bytes in bad)
        {
            FileHelper.WriteFile(PathOf("bad"), bytes);
            Assert.Contains("bad.bytes", Assert.Throws<ToolException>(() => tool.Load(PathOf("bad"))).Message);
            Assert.True(tool is { stageName: "New Stage", buildings.Count: 1 });
        }
    }

    [Fact]
    public void No_name_leads_out_of_the_folder()
    {
        // Both kinds of slash and the drive colon are refused on any system, also where a file
        // name could hold them. Inner spaces and letters beyond ASCII are fine.
        foreach (string name in (string[])["", "..", "../x", "a/b", "/tmp/x", "a\\b", "C:x", "a\0", " a", new('a', 41)])
            Assert.Throws<ToolException>(() => PathOf(name));
        Assert.Equal($"{PathHelper.projectPath}/packages/StageData/섬 2.bytes", PathOf("섬 2"));
    }

    [Fact]
    public void What_cannot_be_written_stays_unsaved()
    {
        // The project folder must not exist yet, or this write would fail. First the folder cannot
        // be made, then a folder sits where the file should go. Name and dirty flag may change
        // only after a write that worked.
        File.WriteAllText(PathHelper.projectPath, "a file where the folder should be");
        Assert.Throws<ToolException>(() => tool.Save(PathOf("Mine")));
        File.Delete(PathHelper.projectPath);
        Directory.CreateDirectory(PathOf("Mine"));
        Assert.Throws<ToolException>(() => tool.Save(PathOf("Mine")));
        Assert.True(tool is { isDirty: true, stageName: "New Stage" });
    }

    [Fact]
    public void The_old_format_counts_from_the_other_corner()
    {
        string map = WriteOld(ToolFolder.OldMaps, """
            {"Size":"(40, 40)","Sections":[{"Index":"(0, 0)","ObstacleDID":3},{"Index":"(1, 0)","ObstacleDID":0}],
             "Decos":[{"DID":18,"Index":2,"Position":"(0, 1)"}]}
            """);
        string level = WriteOld(ToolFolder.OldLevels, """{"Buildings":[{"DID":350,"Level":2,"Position":"(10, 20)"}]}""");
        // Positions are mirrored: on 40 tiles (10, 20) becomes (39 - 10, 39 - 20) = (29, 19), and
        // with 8 sections a side (0, 0) becomes (7, 7). The section with obstacle 0 is dropped.
        // Without a map the size is 50, so the same building lands on (39, 29).
        var expected = new StageAsset
        {
            mapSize = new Point2(40, 40),
            sections = [new(3, new Point2(7, 7))],
            decos = [new(0, 2, new Point2(39, 38))],
            buildings = [new(350, 2, new Point2(29, 19))],
        };
        Assert.Equal(expected.ToJsonString(), StageTool.LoadOlds(map, level).ToJsonString());
        Assert.Empty(StageTool.LoadOlds(map, null).buildings);
        Assert.Equal(new Point2(39, 29), StageTool.LoadOlds("missing", level).buildings[0].center);

        tool.Save(PathOf("current"));
        Assert.Throws<ToolException>(() => tool.Load(level, map));
        Assert.Throws<ToolException>(() => tool.Load(PathOf("current"), ""));
        // Writes over the old map from above, so it has to come after the last use of that one.
        Assert.Throws<ToolException>(() => tool.Load(WriteOld(ToolFolder.OldMaps, """{"Size":"(a, b)"}"""), ""));

        static string WriteOld(ToolFolder folder, string json)
        {
            byte[] bytes = System.Text.Encoding.UTF8.GetBytes(json);
            EncryptRoll.Encode(bytes, bytes.Length, FileHelper.EncryptionKey);
            FileHelper.WriteFile(folder.PathOf("old"), bytes);
            return folder.PathOf("old");
        }
    }

    [Fact]
    public void Markers_follow_the_switches_and_the_mode()
    {
        const int axes = 3, square = 4, wireBox = 12;
        var markers = new SceneObject().Add<MarkerRenderer>();
        tool.BuildBuilding(Tower);
        Assert.Equal((axes + square, 0), Drawn());
        tool.editMode = StageTool.Mode.Section;
        Assert.Equal((axes + 25 * square, 100), Drawn());
        (tool.editMode, tool.viewGrids, tool.viewBuildTiles) = (StageTool.Mode.Building, true, true);
        // A grid of 50 tiles needs 51 lines each way. Of the 2500 tiles the tower takes 4, which
        // leaves 2496 boxes for free ones.
        Assert.Equal((axes + 2 * 51 + wireBox + axes + square, 1 + (2500 - 4) + 1), Drawn());

        (int, int) Drawn()
        {
            // Begin starts the counts anew, so each call counts one drawing.
            EGizmo.Begin(markers);
            tool.DrawMarkers();
            return (markers.LineCount, markers.SolidBoxCount);
        }
    }
}
