using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;
using static Orvo.Game.TownSupervisor;

namespace Orvo.Game.Tests;

public class TownLifeTests
{
    const uint Tower = 350, Mine = 390;

    static void Tap(BuildingController ctrl) => Director.OnClickObject(ctrl.actor, ctrl.actor.GetType());

    /// <summary>The kinds of the visible signs over a building, from the lowest to the highest.</summary>
    static string SignsOver(BuildingController ctrl) => string.Join(" ", Town.tagAnchors.GetAnchor(ctrl.actor)!.Object
        .GetAllInChildren<UI3DBase>().Where(sign => sign.openAnimator!.State().Name == "open")
        .OrderBy(sign => sign.RTM.AnchoredPosition.Y).Select(sign => sign.GetType().Name["UI3D_".Length..]));

    [Fact]
    public void Tap_collects_from_all_of_a_kind_and_keeps_what_does_not_fit()
    {
        using var town = new TestTown();
        var (first, second) = (Building(GoldMill), Building(GoldMill, 1));
        town.Skip(3600);
        town.TakeSent();
        int each = first.harvestableValue, cap = My.GetMaxResource(RESOURCE_TYPE.GOLD);
        My.SetResource(RESOURCE_TYPE.GOLD, cap - each - 100);
        Tap(first);
        Assert.Equal((cap, 0, each - 100), (My.GetResource(RESOURCE_TYPE.GOLD), first.harvestableValue, second.harvestableValue));
        Assert.Equal([each, 100], Assert.IsType<Packet.Harvest.ReqBuilding>(town.TakeSent().Single()).STOREDS);
        town.Run(0.5f);
        Assert.Equal(("", "BalloonResource", null), (SignsOver(first), SignsOver(second), Director.selection));

        Tap(second); // the store is full now
        Assert.Equal((second.actor, ""), (Director.selection, town.TakePaths()));
    }

    [Fact]
    public void Taps_count_again_after_a_scene_change_in_the_middle_of_a_drag()
    {
        using var town = new TestTown();
        Director.OnBeginDragObject(Building(HQ).actor, typeof(BuildingActor), default);
        town.Visit(release: true);
        Tap(Building(HQ));
        Assert.Same(Building(HQ).actor, Director.selection);
    }

    [Fact]
    public void Only_the_lowest_step_of_signs_is_seen()
    {
        using var town = Young();
        var mill = Building(GoldMill);
        town.Skip(3600);
        Expect("BalloonResource", hasArrow: true);
        Director.selection = mill.actor;
        Expect("BuildSelect_Info", hasArrow: true);
        Director.selection = null;
        Expect("BalloonResource", hasArrow: true);
        Director.selection = mill.actor;
        Town.BuildingUpgradeStart(mill, byCash: false);
        Expect("BuildTime BuildSelect_Info", hasArrow: false);
        Director.selection = null;
        Town.BuildingConstructionCancel(mill);
        Expect("", hasArrow: true);
        My.SetResource(RESOURCE_TYPE.WOOD, 0);
        Expect("", hasArrow: false);

        void Expect(string signs, bool hasArrow)
        {
            town.Run(0.5f);
            Assert.Equal(signs, SignsOver(mill));
            Assert.Equal(hasArrow, mill.actor.Object.Children.Any(part => part.Name.StartsWith("LevelUp")));
        }
    }

    [Fact]
    public void A_click_on_an_upgrade_arrow_is_one_on_its_building()
    {
        using var town = Young();
        My.SetResource(RESOURCE_TYPE.GOLD, 1_000_000);
        My.SetResource(RESOURCE_TYPE.WOOD, 1_000_000);
        var arrows = Town.buildingCtrls.Where(static ctrl => ctrl.actor.upgradeArrow is not null).ToArray();
        Assert.NotEmpty(arrows);
        foreach (var ctrl in arrows)
        {
            Director.cam.SetPosition(ctrl.actor.position, 40);
            town.Run();
            var place = Director.cam.ctrl.main.WorldToScreenPoint(ctrl.actor.upgradeArrow!.Object.Position);
            var hit = town.Game.Stage.Parts.Get<Pointers>().MakeEvent(new Vector2(place.X, place.Y)).Hit;
            Assert.Same(ctrl.actor, hit.Object?.GetInParents<BuildingActor>());
        }
    }

    [Theory]
    [InlineData(20, 42, true)]
    [InlineData(10, 9, true)] // over its own tiles
    [InlineData(15, 10, false)] // onto the neighbour
    [InlineData(49, 42, false)] // over the edge
    public void Building_is_moved_only_to_where_it_may_stand(int x, int y, bool isMoved)
    {
        using var town = new TestTown();
        var hq = Building(HQ);
        var (from, to) = (hq.info.centerPosition, new Point2(x, y));
        Tap(hq);
        Drag(hq.actor, to);
        Assert.Equal("", town.TakePaths());
        Tap(hq);
        var place = isMoved ? to : from;
        Assert.Equal((place, place, isMoved ? "bd/move" : ""), (hq.info.centerPosition, hq.actor.centerPoint, town.TakePaths()));
        Assert.All(Town.map.GetBuildPoints(from, 5).Union(Town.map.GetBuildPoints(place, 5)),
            tile => Assert.Equal(!hq.actor.groundPoints.Contains(tile), Town.map.IsBuildable(tile.x, tile.y)));
    }

    [Theory]
    [InlineData(HQ)]
    [InlineData(GoldMill)]
    public void Building_that_is_taken_by_its_roof_does_not_jump(uint id)
    {
        using var town = new TestTown();
        var actor = Building(id).actor;
        var from = actor.centerPoint;
        var roof = Director.cam.ctrl.main.WorldToScreenPoint(actor.anchorPos) with { Z = 0 };
        Director.selection = actor;
        Director.OnBeginDragObject(actor, actor.GetType(), roof);
        Director.OnDragObject(actor, actor.GetType(), roof);
        Assert.Equal(from, actor.centerPoint);
    }

    static TestTown Raided() => new(3, answer =>
    {
        var hit = answer.buildings.Where(b => b.bidx is Tower or Mine or GoldMill).ToArray();
        answer.damagedBuildingIDs = [.. hit.Select(b => b.bid)];
        answer.damagedBuildingHPs =
            [.. hit.Select(b => b.bidx == GoldMill ? DataHelper.GetBuildingData(b.bidx, b.lv)!.hp * 3 / 4 : 0)];
        answer.damagedGroundInfos = [1, 4, 8, 3, 2, 5, 8, 1, 1, 2, 3];
    });

    [Fact]
    public void Ruins_rise_half_way_through_their_repair_and_mines_at_its_end()
    {
        using var town = Raided();
        var (tower, mine, mill) = (Building(Tower), Building(Mine), Building(GoldMill));
        Assert.Equal(2, ObjectHelper.FindAllActive<PointOfImpactFx>().Length);
        town.Run(0.5f);
        Assert.Equal(("BattleGauge", true, true), (SignsOver(tower), tower.actor.isDead, mill.isRepairing));
        Director.selection = tower.actor;
        town.Run(Constants.INVADED_PRODUCTION_TIME * 0.7f);
        Assert.Equal((true, true, false), (tower.actor.isAlive, mine.actor.isDead, mill.isRepairing));
        bool blinks = tower.actor.model!.Object.GetAllInChildren<MeshRenderer>().Exists(mesh => mesh.AddColour != default);
        Assert.Equal((true, true), (blinks, ((BuildingActorDefense)tower.actor).isRenderDefensiveAreas)); // it is still selected
        Director.selection = null;
        town.Run(Constants.INVADED_PRODUCTION_TIME * 0.3f + 0.5f);
        Assert.All(Town.buildingCtrls, ctrl => Assert.Equal((ctrl.actor.maxHP, 0), (ctrl.actor.hp, ctrl.info.damagedHP)));
        Assert.Equal(("", ""), (SignsOver(tower), town.TakePaths()));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Town_is_the_same_after_a_time_elsewhere(bool release)
    {
        using var town = Raided();
        town.Skip(3600);
        Director.selection = Building(HQ).actor;
        Drag(Building(HQ).actor, new Point2(20, 42));
        town.Visit(release);
        town.Visit(release);
        town.Run(0.5f);
        Assert.Equal((new Point2(20, 42), !release), (Building(HQ).actor.centerPoint, Director.IsSelected(Building(HQ).actor)));
        Assert.DoesNotContain(Town.buildingCtrls, ctrl => ctrl.isRepairing || ctrl.actor.isDead);
        Assert.Equal("BalloonResource", SignsOver(Building(GoldMill)));
        Tap(Building(GoldMill));
        Assert.Equal(2, ObjectHelper.FindAllActive<UI3D_PopSP>().Length); // one for each mill: nobody listens twice
    }

    [Fact]
    public void Notices_and_the_goal_stay_in_the_town()
    {
        using var town = new TestTown();
        Director.ui.Show("ui_quest");
        town.Game.Add(OrvoC.Scenes.World);
        Director.ChangeScene(OrvoC.Scenes.World);
        town.Run(0.9f);
        Director.ui.Alarm("Just in time");
        town.Run(0.6f);
        Assert.Empty(ObjectHelper.FindAllActive<UI2D_Alarm_Item>());
        Assert.False(Director.ui.hasPopup);
    }

    [Fact]
    public void Building_that_the_tables_lack_is_told_of_and_left_out()
    {
        using var town = new TestTown(3, answer =>
            answer.buildings = [.. answer.buildings, answer.buildings[0] with { bid = 9999, bidx = 424242 }]);
        Assert.Null(Town.GetController(9999));
        Assert.Equal(1, town.Game.Log.RemoveAll(line => line.Contains("424242")));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Building_that_is_being_placed_waits_while_the_town_is_only_hidden(bool release)
    {
        using var town = Young(Vault);
        Assert.True(Town.PurchaseBuildingData(DataHelper.GetBuildingData(Vault, 1)!));
        town.Visit(release);
        town.Run(0.5f);
        Assert.Equal(!release, Director.fixSelection is not null);
        Assert.Equal(release ? 0 : 1, ObjectHelper.FindAllActive<UI3D_BuildSelect_Confirm>().Length);
        Assert.Equal(Town.buildingCtrls.Count + (release ? 0 : 1), ObjectHelper.FindAllActive<BuildingActor>().Length);
    }

    [Fact]
    public void Town_that_is_left_during_its_greetings_opens_nothing_later()
    {
        using var town = new TestTown(runs: false);
        town.Game.Add(OrvoC.Scenes.World);
        Director.ChangeScene(OrvoC.Scenes.World, release: true);
        town.Game.Settle();
        town.Line.AnswerAll(static _ => true);
        town.Run(2);
        Assert.False(Scene.isRunning || Director.ui.IsShow("ui_townMain"));
    }

    [Fact]
    public void Records_that_did_not_come_are_asked_for_again()
    {
        using var town = new TestTown();
        var heard = new List<bool>();
        Town.needBattleRecordsUpdate = true;
        foreach (var result in (RESULT_CODE[])[RESULT_CODE.ERROR, RESULT_CODE.SUCCESS])
        {
            Town.RequestBattleRecords(heard.Add);
            town.Line.Answer(new Packet.BattleRecord.AnsBattleRecord(), result);
        }
        Town.RequestBattleRecords(heard.Add);
        Assert.Equal([false, true, false], heard);
        Assert.Equal("bthis/list bthis/list", town.TakePaths());
    }
}
