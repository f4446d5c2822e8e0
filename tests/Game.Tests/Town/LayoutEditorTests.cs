using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.Packet.MapEditor;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>
/// The editor and the slots, through their pages. Slot 1 is live, 2 lacks the gold mill, 3 is empty, 4 is locked.
/// </summary>
public sealed class LayoutEditorTests : IDisposable
{
    const uint FarCorner = 85;

    static readonly Point2 free = new(30, 43);

    readonly TestTown town = new(5, answer =>
    {
        answer.level = new() { total_exp = UserLevelHelper.GetMinTotExp(LevelDataCollection.inst.collection.Keys.Max()) };
        answer.obs = [.. Enumerable.Range(1, 84), 88, 99];
        long mill = answer.buildings.First(building => building.bidx == GoldMill).bid;
        Net.Struct.BuildingPos[] moved =
            [.. answer.buildings.Where(one => one.bid != mill)
                .Select(one => new Net.Struct.BuildingPos { bid = one.bid, position = one.position + new Point2(1, 0) })];
        answer.mapInfos = [new(), new() { obs = answer.obs, pos = moved }];
    });

    public void Dispose() => town.Dispose();

    static UI2D_MapMain Slots => Director.ui.GetUI<UI2D_MapMain>("ui_mapMain")!;

    void Open(int slot)
    {
        Slots.Show();
        Slots.OnSetCurrentSlot(slot - 1);
        town.Run();
    }

    void Edit(int slot)
    {
        Open(slot);
        town.Press("ui_mapMain", "Redraw");
    }

    void Close()
    {
        Director.ui.OnClickBackButton();
        town.Run();
    }

    void PutAway(uint id)
    {
        Director.selection = Building(id).actor;
        town.Press("ui_mapEdit", "Put away");
    }

    static void TakeOut(uint id, Point2 to)
    {
        Town.GetBuildingFromInventory(Building(id), Town.map.position);
        Drag(Building(id).actor, to);
    }

    /// <summary>Checks that exactly the tiles of the buildings on the island are taken.</summary>
    static void AssertMarks() => Assert.Equal(
        Town.buildingCtrls.Except(Town.buildingInventory).SelectMany(ctrl => ctrl.actor.groundPoints)
            .Select(point => (point.x, point.y)).Order(),
        Town.map.buildTiles.Cast<TileB>().Where(tile => tile.occupied).Select(tile => (tile.point.x, tile.point.y)));

    [Fact]
    public void A_building_that_is_only_being_placed_is_gone_before_the_plans_are_photographed()
    {
        Town.LocalSaveCaptureEmptyCheck(); // the first time lays out the other plans too
        Town.PurchaseBuildingData(Building(GoldMill).info.data);
        var placed = (BuildingActor)Director.selection!;
        Slots.Show();
        Assert.False(placed.Object.IsActiveInHierarchy);
    }

    [Fact]
    public void Layouts_open_once_a_new_building_has_its_number()
    {
        var site = Town.CreateBuildingActor(Town.map, DataHelper.GetBuildingData(Vault, 1)!, 0, free, buildMark: false)!;
        Town.BuildUpStartBuildingData(Vault, site, false);
        Slots.Show();
        Assert.False(Slots.isShow);
        town.Line.AnswerLast<Packet.Building.ReqBuild>(new Packet.Building.AnsBuild { building = new() { bid = 777 } });
        Assert.True(Slots.isShow);

        town.Press("ui_mapMain", "Redraw");
        Assert.Empty(Town.buildingInventory);
        Town.RequestApplyMapEditInfo(cash: false);
        Assert.Equal(777, Assert.IsType<ReqMapEdit>(town.TakeSent()[^1]).BIDS[^1]);
    }

    [Fact]
    public void A_building_that_is_held_by_its_roof_lands_where_it_stands()
    {
        Edit(1);
        var mill = Building(GoldMill).actor;
        Director.selection = mill;
        Director.OnBeginDragObject(mill, mill.GetType(), default);
        Town.DragBuilding(mill, Town.map.BuildPoint_To_Position(free, GridSpace.World));
        var offTheIsland = Director.cam.ctrl.main.WorldToScreenPoint(Town.map.position + new Vector3(200, 0, 200));
        Director.OnEndDragObject(mill, mill.GetType(), offTheIsland);
        Assert.Equal((true, free), (mill.isStabled, mill.centerPoint));
    }

    [Theory]
    [InlineData(15, 10)]
    [InlineData(15, 0)] // too close to the edge
    public void A_building_that_is_dragged_off_the_land_and_back_stands_in_its_last_place(int x, int y)
    {
        Edit(1);
        var mill = Building(GoldMill).actor;
        var place = mill.position;
        Assert.Equal(new Point2(15, 10), mill.centerPoint);
        Director.selection = mill;
        Director.OnBeginDragObject(mill, mill.GetType(), default);
        Town.DragBuilding(mill, Town.map.position + new Vector3(200, 0, 200));
        Town.DragBuilding(mill, Town.map.BuildPoint_To_Position(x, y, GridSpace.World));
        Director.OnEndDragObject(mill, mill.GetType(), default);
        Assert.Equal((true, place), (mill.isStabled, mill.position));
    }

    [Fact]
    public void A_refused_save_loses_nothing_and_a_good_one_moves_the_town()
    {
        Edit(1);
        PutAway(GoldMill);
        town.Press("ui_mapEdit", "Keep the draft");
        Assert.Empty(town.TakeSent());
        Close();
        Assert.True(Town.isMapEditMode && Director.ui.IsShow("ui_gamePopup"));
        Close();

        TakeOut(GoldMill, free);
        Director.selection = Town.map.GetMapSectionObject(FarCorner);
        AssertMarks();
        Assert.Equal(DataHelper.GetObstacle(FarCorner)!.requiredResourceAmount, Town.GetMapEditApplyCost(out _, out _).Sum());
        town.Press("ui_mapEdit", "Build it so");
        var sent = Assert.IsType<ReqMapEdit>(Assert.Single(town.TakeSent()));
        int mill = sent.BIDS.ToList().IndexOf(Building(GoldMill).info.uid);
        Assert.Equal((1, free, FarCorner), (sent.MAPSLOT, new Point2(sent.X[mill], sent.Y[mill]), Assert.Single(sent.RMS)));

        Close();
        Assert.True(Slots.isShow && !Town.isMapEditMode && My.IsOpenObstacle(FarCorner));
        Assert.Equal((free, free), (Building(GoldMill).actor.centerPoint, Building(GoldMill).info.centerPosition));
        AssertMarks();
    }

    [Fact]
    public void What_is_all_gone_cannot_go_again()
    {
        Edit(1);
        Assert.Equal((true, true), CanAll());
        Town.PutAllBuildingsInInventory();
        Assert.Equal((false, true), CanAll());
        Town.RestoreAllObstacles(null, null, null);
        town.RunUntil(() => My.openObstacleIDs.Count == 0);
        town.Run();
        Assert.Equal((false, false), CanAll());

        static (bool PutAway, bool GrowBack) CanAll() => (Can("bt_removeBuildingAll"), Can("bt_removeTileAll"));

        static bool Can(string button) => Director.ui.GetUI("ui_mapEdit")!.GetUIComponent<Button>(button)!.IsInteractable;
    }

    [Fact]
    public void Leaving_without_keeping_brings_the_town_back()
    {
        var before = Building(HQ).actor.centerPoint;
        int open = My.openObstacleIDs.Count;
        Edit(2);
        Assert.Equal([Building(GoldMill)], Town.buildingInventory);
        Assert.False(Town.IsChangedMapEditInfo());
        town.Press("ui_mapEdit", "Let the woods return");
        town.Press("ui_gamePopup", "Let the woods return");
        town.RunUntil(() => My.openObstacleIDs.Count < open - 3);
        Town.EndMapEdit(); // while the woods still grow
        town.Run(1);
        Assert.Equal((before, open, ""), (Building(HQ).actor.centerPoint, My.openObstacleIDs.Count, town.TakePaths()));
        Assert.All(Town.buildingCtrls, ctrl => Assert.True(ctrl.actor is { isStabled: true, Object.Active: true }));
        Assert.All(Town.map.sectionObjects.Values, section => Assert.Empty(section.Object.Children));
        AssertMarks();
    }

    [Fact]
    public void Only_another_layout_counts_as_a_change()
    {
        Edit(2);
        var home = Building(Pump).actor.centerPoint;
        PutAway(Pump);
        TakeOut(GoldMill, free);
        Assert.True(Town.mapeditChanged); // as many are put away as before, but another one
        PutAway(GoldMill);
        TakeOut(GoldMill, Building(HQ).actor.centerPoint);
        TakeOut(Pump, home);
        Assert.Equal([Building(GoldMill)], Town.buildingInventory); // it had found no place
        Assert.False(Town.mapeditChanged);
        AssertMarks();
    }

    [Fact]
    public void A_spare_slot_keeps_a_draft_and_gets_its_picture_with_the_answer()
    {
        Edit(3);
        TakeOut(HQ, new Point2(9, 27));
        town.Press("ui_mapEdit", "Keep the draft");
        Assert.Equal([9], town.TakeSent().OfType<ReqMapEdit>().Single().X.Where(x => x != -1));
        Assert.Null(Town.LoadMapCaptureBytes(2));
        town.Line.Answer(new AnsMapEdit { achievements = [], guideQuests = [] });
        Assert.NotNull(Town.LoadMapCaptureBytes(2));
        Assert.Equal((false, Town.buildingCtrls.Count - 1), (Town.GetMapSlotEmptyCheck(2), Town.GetMapSlotRemainBuildingCnt(2)));
    }

    [Fact]
    public void A_whole_layout_can_be_copied_and_used()
    {
        Open(2);
        Assert.Equal("Copy Redraw", Possible());
        Assert.Equal(1, Town.GetMapSlotRemainBuildingCnt(1));
        Copy(to: 1);
        Assert.Equal(("", false), (town.TakePaths(), Director.ui.IsShow("ui_gamePopup")));

        Edit(2);
        TakeOut(GoldMill, free);
        town.Press("ui_mapEdit", "Build it so");
        town.Line.Answer(new AnsMapEdit { achievements = [], guideQuests = [] });
        Close();
        Copy(to: 4);
        Copy(to: 3);
        town.Line.Answer(new AnsMapCopy());
        Assert.Equal("Use it Copy Redraw", Possible());
        Assert.Equal(Town.LoadMapCaptureBytes(1)!, Town.LoadMapCaptureBytes(2));

        town.Press("ui_mapMain", "Use it");
        Assert.Equal("", Possible());
        town.Line.Answer(new AnsMapDefault());
        Assert.Equal((3, free, free),
            (My.saveCurrMapSlot, Building(GoldMill).actor.centerPoint, Building(GoldMill).info.centerPosition));

        Slots.OnSetCurrentSlot(0);
        Copy(to: 3);
        town.Press("ui_gamePopup", "Draw over it");
        town.Line.Answer(new AnsMapCopy());
        Assert.NotEqual(free, Building(GoldMill).actor.centerPoint); // the town itself was drawn over
        Assert.Equal("bd/edit_map bd/map_copy bd/map_default bd/map_copy", town.TakePaths());
        AssertMarks();

        void Copy(int to)
        {
            if (!Town.isMapCopyMode)
                town.Press("ui_mapMain", "Copy");
            Slots.Object.GetAllInChildren<UI2D_MapMainSlot>()[to - 1].OnSelectSlot(to - 1);
        }

        static string Possible() =>
            string.Join(" ", Slots.Object.GetAllInChildren<Button>().Where(button => button.IsInteractable)
            .Where(button => button.Object.GetInParents<UI2D_MapMainSlot>() is null)
            .Select(button => button.Object.GetInChildren<Text>()?.Value).OfType<string>());
    }

    [Fact]
    public void A_guild_member_chooses_a_whole_layout_for_wars_and_must_keep_it_whole()
    {
        My.SetGuildInfo(new Net.Struct.GuildInfoForTown { g_name = "Gulls" });
        Edit(2);
        TakeOut(GoldMill, free);
        town.Press("ui_mapEdit", "Build it so");
        town.Line.Answer(new AnsMapEdit { achievements = [], guideQuests = [] });
        Close();
        var picture = Slots.GetUIComponent<RawImage>("_guildMapImage")!;
        Assert.Null(picture.Texture);
        town.Press("ui_mapMain", "For wars");
        town.Line.Answer(new AnsMapGuild());
        Assert.Equal((2, true), (My.saveGuildMapSlot, picture.Texture is not null && picture.Object.IsActiveInHierarchy));

        town.Press("ui_mapMain", "Redraw");
        PutAway(GoldMill);
        town.Press("ui_mapEdit", "Keep the draft");
        Assert.Equal("bd/edit_map bd/map_guild", town.TakePaths());
    }

    [Fact]
    public void A_test_battle_gets_the_kept_layout_and_leaves_the_town_as_it_was()
    {
        var home = Building(GoldMill).actor.centerPoint;
        town.Game.Add(OrvoC.Scenes.Battle);
        Edit(2);
        TakeOut(GoldMill, free);
        town.Press("ui_mapEdit", "Test battle");
        Assert.False(Director.ui.IsShow("ui_gamePopup")); // it must be kept first
        town.Press("ui_mapEdit", "Build it so");
        town.Press("ui_mapEdit", "Test battle");
        town.Press("ui_gamePopup", LocalHelper.GetText("COMMON_BATTLESTART"));
        town.Game.Settle();
        Assert.Equal(free, My.buildings.First(record => record.dataID == GoldMill).centerPosition);

        Director.ChangeScene(OrvoC.Scenes.Town, release: true);
        town.Game.Settle();
        Assert.Equal(home, Building(GoldMill).actor.centerPoint);
    }

    [Fact]
    public void A_damaged_picture_is_only_missed()
    {
        Open(1);
        Assert.Equal(256, Town.LoadMapCaptureImage(1)!.Width);
        File.WriteAllBytes($"{OrvoPath.GetMapSavePath()}{My.uid}/2/slot.png", [1, 2, 3]);
        Assert.Null(Town.LoadMapCaptureImage(1));
        Assert.Null(Town.LoadMapCaptureImage(2));
        Assert.Single(town.Game.Log, line => line.Contains("slot 2"));
        town.Game.Log.Clear();
    }
}
