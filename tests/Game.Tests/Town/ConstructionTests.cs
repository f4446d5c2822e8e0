using static Orvo.Game.Packet.Building;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;
using static Orvo.Game.TownSupervisor;

namespace Orvo.Game.Tests;

public class ConstructionTests
{
    const uint Sawmill = 101, Office = 20, OfficeEast = 21;
    static readonly Point2 FreePlace = new(20, 42);

    static BuildingController Begin(uint id, bool byCash = false)
    {
        var actor = Town.CreateBuildingActor(Town.map, DataHelper.GetBuildingData(id, 1)!, 0, FreePlace, buildMark: false)!;
        Town.BuildUpStartBuildingData(id, actor, byCash);
        return Town.GetController(actor)!;
    }

    static void TellNumber(TestTown town) => town.Line.AnswerLast<ReqBuild>(new AnsBuild { building = new() { bid = 77 } });

    [Fact]
    public void New_building_waits_for_its_number_before_it_completes()
    {
        using var town = Young(GoldMill);
        var mill = Begin(GoldMill);
        Assert.Equal([3000, 2850, 0, 100, 200], My.resources);
        Assert.Equal((1, 1), (Town.buildingInfos[GoldMill].curCount, Town.engineerWorkingCount));
        Assert.True(Town.map.IsNotBuildable(FreePlace));
        town.Skip(10);
        Assert.True(mill.isBuildUp);

        int exp = My.exp;
        TellNumber(town);
        town.Run();
        Assert.Equal((1, exp + 12, 0), (mill.info.level, My.exp, Town.engineerWorkingCount));
        Assert.Equal("bd/build bd/build_confirm", town.TakePaths());
    }

    [Fact]
    public void What_the_town_plays_once_is_over_after_a_moment()
    {
        using var town = Young();
        string[] sites = [OrvoPath.FX_CONSTRUCT_COMPLETE_N, OrvoPath.FX_CONSTRUCT_BOOST_N];
        FxObject[] effects =
        [
            Director.fx.Play(FXID.FX_Deco)!,
            .. from site in sites from size in Enumerable.Range(3, 4) select Director.fx.Play($"{site}{size}")!,
        ];
        Assert.All(effects, static effect => Assert.True(effect.Object.IsActiveInHierarchy));
        town.Game.Stage.RunFrames(100); // 5 s
        Assert.All(effects, static effect => Assert.False(effect.Object.IsActiveInHierarchy, effect.key));
    }

    [Theory]
    [InlineData("cancel", "bd/build_cancel")]
    [InlineData("finish", "bd/build_confirm_cash")]
    [InlineData("hammer", "bd/accelerate_build")]
    [InlineData("move", "bd/move")]
    public void Action_on_a_building_without_a_number_is_held(string action, string path)
    {
        using var town = Young(Vault);
        var vault = Begin(Vault);
        int[] stock = [.. My.resources];
        Act();
        Assert.Equal(action != "move", SystemUI.isWaiting); // a purchase in between would overwrite what the action pays
        Assert.Equal(stock, My.resources);

        town.TakeSent();
        TellNumber(town);
        Assert.False(SystemUI.isWaiting);
        var sent = Assert.Single(town.TakeSent());
        Assert.Equal(path + ".orvo", sent.url);
        Assert.Equal("77", sent.ToStream().Last("BID") ?? sent.ToStream().Last("BIDS"));

        void Act()
        {
            switch (action)
            {
                case "cancel":
                    Town.BuildingConstructionCancel(vault);
                    break;
                case "finish":
                    Town.BuildingConstructionComplete(vault);
                    break;
                case "hammer":
                    Town.BuildingConstructionAccelerate(vault, DataHelper.GetEquipmentData(Hammer)!, 1);
                    break;
                default:
                    Director.selection = vault.actor;
                    Drag(vault.actor, new Point2(30, 42));
                    Director.selection = null;
                    break;
            }
        }
    }

    [Fact]
    public void Cancelled_site_leaves_nothing_but_half_its_cost_even_from_a_bad_place()
    {
        using var town = Young(Vault);
        var vault = Begin(Vault);
        TellNumber(town);
        Director.selection = vault.actor;
        Drag(vault.actor, Building(HQ).info.centerPosition);
        Town.BuildingConstructionCancel(vault);
        town.Run(0.5f);

        Assert.Equal([2250, 2250, 0, 100, 200], My.resources);
        Assert.Equal("bd/build bd/build_cancel", town.TakePaths());
        Assert.True(Town.map.IsBuildable(FreePlace, 3));
        Assert.False(Town.map.IsBuildable(Building(HQ).actor.groundPoints[0], 1));
        Assert.Equal((0, 0, null), (Town.buildingInfos[Vault].curCount, Town.engineerWorkingCount, Director.selection));
        Assert.False(vault.actor.Object.IsActiveInHierarchy);
        Assert.Empty(ObjectHelper.FindAllActive<UI3D_BuildTime>());
        Assert.Empty(ObjectHelper.FindAllActive<ConstructObject>());
    }

    [Fact]
    public void Upgrade_pays_first_then_collects_and_ends_in_its_last_second()
    {
        using var town = Young();
        var mill = Building(Sawmill);
        town.Skip(3600);
        town.TakeSent();
        Town.BuildingUpgradeStart(mill, byCash: false);
        Assert.Equal([2400, 3240, 0, 100, 200], My.resources);
        Assert.False(mill.UpdateConstruction(mill.buildStartTime + 299));
        town.Skip(300);
        Assert.Equal((2, NetTimer.Now), (mill.info.level, mill.info.harvestTime));
        Assert.Equal(["bd/upgrade", "bd/upgrade_confirm"], town.TakePaths().Split(' ').Where(path => path.StartsWith("bd/")));
    }

    [Fact]
    public void Gems_pay_for_what_is_lacking()
    {
        using var town = Young();
        My.SetResource(RESOURCE_TYPE.GOLD, 100);
        Assert.True(Building(Sawmill).upgradeInfo.isLackResource);
        Town.BuildingUpgradeStart(Building(Sawmill), byCash: true);
        int gems = ResHelper.GetRequiredGem([500, 0, 0, 0, 0]);
        Assert.Equal([0, 3000, 0, 100, 200 - gems], My.resources);
        Assert.Equal([100, 0, 0, 0, gems], ResHelper.Money2Res(Assert.IsType<ReqUpgradeCash>(town.TakeSent().Single()).money));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(300, true)]
    public void Last_minutes_are_free(int waited, bool isFree)
    {
        using var town = Young();
        var armory = Building(Armory);
        Town.BuildingUpgradeStart(armory, byCash: false);
        town.Skip(waited);
        int price = ResHelper.GetRequiredGem(armory.GetRemainTime(NetTimer.Now));
        Town.BuildingConstructionComplete(armory);
        Assert.Equal((2, isFree ? 200 : 200 - price), (armory.info.level, My.GetCash()));
        Assert.Equal(price, Assert.IsType<ReqUpgradeConfirmCash>(town.TakeSent()[^1]).money.cash);
        Assert.True(price > 0);
    }

    [Fact]
    public void Without_an_idle_engineer_the_work_that_ends_first_is_offered()
    {
        using var town = Young();
        Town.BuildingUpgradeStart(Building(Armory), byCash: false);
        Town.BuildingUpgradeStart(Building(Sawmill), byCash: false);
        Assert.Equal((0, Building(Sawmill)), (Town.engineerIdleCount, Town.FindCompletingBuilding()));
        town.TakeSent();

        var wanted = Building(GoldMill);
        Town.NotEnoughEngineerProceed(wanted.actor, wanted.info.uid);
        town.Run(0.5f);
        town.Press("ui_gamePopup", "Free");
        Assert.Equal("bd/upgrade_confirm_cash bd/upgrade", town.TakePaths());
        Assert.Equal((2, true, 0), (Building(Sawmill).info.level, wanted.isUpgrade, Town.engineerIdleCount));
    }

    [Fact]
    public void New_building_gives_up_its_engineer_once_it_has_its_number()
    {
        using var town = Young(Vault);
        Town.BuildingUpgradeStart(Building(Armory), byCash: false);
        Building(Armory).ChangeBuildTime(NetTimer.Now, NetTimer.Now + 9000);
        My.SetResource(RESOURCE_TYPE.GOLD, 9000);
        My.SetResource(RESOURCE_TYPE.WOOD, 9000);
        var vault = Begin(Vault);
        vault.ChangeBuildTime(NetTimer.Now, NetTimer.Now - 1700);

        var wanted = Building(GoldMill);
        Town.NotEnoughEngineerProceed(wanted.actor, wanted.info.uid);
        town.Run(0.5f);
        town.Press("ui_gamePopup", "Free");
        Assert.Equal((true, false), (SystemUI.isWaiting, wanted.isUpgrade)); // or the player could promise the engineer twice
        TellNumber(town);
        Assert.Equal((1, true, 0), (vault.info.level, wanted.isUpgrade, Town.engineerIdleCount));
    }

    [Fact]
    public void The_offer_to_free_an_engineer_goes_when_one_is_free()
    {
        using var town = Young();
        Town.BuildingUpgradeStart(Building(Armory), byCash: false);
        Town.BuildingUpgradeStart(Building(Sawmill), byCash: false);
        Town.NotEnoughEngineerProceed(Building(GoldMill).actor, Building(GoldMill).info.uid);
        town.Run();
        Assert.True(Director.ui.IsShow("ui_gamePopup"));
        town.Skip(Building(Sawmill).buildRemainTime + 1);
        town.Run();
        Assert.Equal((false, false), (Director.ui.IsShow("ui_gamePopup"), Building(GoldMill).isUpgrade));
    }

    [Fact]
    public void The_question_whether_to_stop_goes_with_the_work()
    {
        using var town = Young();
        var mill = Building(Sawmill);
        Town.BuildingUpgradeStart(mill, byCash: false);
        Director.selection = mill.actor;
        town.Run(0.5f);
        town.Press("ui_buildSelect", "Cancel");
        Assert.True(Director.ui.IsShow("ui_gamePopup"));
        town.Skip(mill.buildRemainTime + 1);
        town.Run();
        Assert.Equal((2, false), (mill.info.level, Director.ui.IsShow("ui_gamePopup")));
    }

    /// <summary>Both questions have their "Stop" button in the same place.</summary>
    [Fact]
    public void A_double_click_on_stop_leaves_the_question_about_the_refund_open()
    {
        using var town = Young();
        var mill = Building(Sawmill);
        Town.BuildingUpgradeStart(mill, byCash: false);
        My.SetResource(RESOURCE_TYPE.GOLD, My.GetMaxResource(RESOURCE_TYPE.GOLD));
        Director.selection = mill.actor;
        town.Run(0.5f);
        town.Press("ui_buildSelect", "Cancel");
        town.Run(0.5f);
        var box = Director.ui.GetUI("ui_gamePopup")!;
        town.DoubleClick(box, "bt_ok");
        Assert.Equal((LocalHelper.GetText("GAMEPOPUP_RESOURCE_TITLE_NORETURN"), true), (box.Reads("txt_title"), box.isShow));
        Assert.True(mill.isConstruction);
    }

    [Fact]
    public void While_the_only_engineer_works_on_an_office_the_player_is_told_so()
    {
        using var town = Young(OfficeEast);
        Town.BuildingUpgradeStart(Building(Office), byCash: false);
        Town.NotEnoughEngineerProceed(Building(GoldMill).actor, Building(GoldMill).info.uid);
        town.Run();
        Assert.False(Director.ui.IsShow("ui_gamePopup"));
        Assert.Single(ObjectHelper.FindAllActive<UI2D_Alarm_Item>());
    }

    [Fact]
    public void New_office_takes_no_engineer_and_brings_one()
    {
        using var town = Young(OfficeEast);
        Begin(OfficeEast);
        Assert.Equal((1, 0), (Town.engineerTotalCount, Town.engineerWorkingCount));
        TellNumber(town);
        town.Run();
        Assert.Equal((2, 0, 50), (Town.engineerTotalCount, Town.engineerWorkingCount, My.GetCash()));
    }

    [Fact]
    public void More_sites_than_engineers_all_come_to_their_end()
    {
        using var town = new TestTown(3, answer => answer.buildings = [.. answer.buildings.Select(b =>
            b.bidx is GoldMill or Sawmill ? b with { lv = 1, upgrade = NetTimer.Now } : b)]);
        Assert.Equal((2, 0), (Town.engineerWorkingCount, Town.engineerIdleCount));
        town.Skip(300);
        Assert.DoesNotContain(Town.buildingCtrls, ctrl => ctrl.isConstruction);
        Assert.Equal(2, Town.engineerIdleCount);
    }

    [Fact]
    public void Limits_follow_the_headquarters()
    {
        using var town = new TestTown(3, answer => answer.level = new() { total_exp = UserLevelHelper.GetMinTotExp(5) });
        var mills = Town.buildingInfos[GoldMill];
        Assert.Equal((2, 2, true, 4), (mills.curCount, mills.maxCount, mills.isLocked, mills.reqHQLv));
        Assert.Equal(OrvoC.UpgradeState.RequireBuildingLevel, Building(GoldMill).upgradeInfo.state);
        Assert.Equal(-1, Town.GetRequireHQLv(Office, 1));

        My.SetResource(RESOURCE_TYPE.CASH, 5000);
        Town.BuildingUpgradeInstant(Building(HQ));
        Assert.Equal((3, true), (mills.maxCount, mills.isBuildable));
        Assert.True(Building(GoldMill).upgradeInfo.isLackResource);
        Assert.Equal(5000 - My.GetCash(), Assert.IsType<ReqUpgradeInstant>(town.TakeSent()[0]).CASH);
        My.SetResource(RESOURCE_TYPE.WOOD, 100);
        Assert.Equal([0, 50, 0, 0, 0], mills.lackRes);
    }

    [Fact]
    public void Level_of_the_headquarters_that_was_bought_brings_its_daily_missions()
    {
        using var town = new TestTown(3, answer => answer.level = new() { total_exp = UserLevelHelper.GetMinTotExp(5) });
        My.SetResource(RESOURCE_TYPE.CASH, 5000);
        Assert.Equal(GoalRules.DailyMissions(3).Count, Director.userEvent.dailyMissionInfos.Count);
        Town.BuildingUpgradeInstant(Building(HQ));
        town.Line.AnswerLast<ReqUpgradeInstant>(new AnsUpgradeInstant { building = new() { bidx = HQ, lv = 4 } });
        Assert.True(GoalRules.DailyMissions(4).Count > GoalRules.DailyMissions(3).Count);
        Assert.Equal(GoalRules.DailyMissions(4).Count, Director.userEvent.dailyMissionInfos.Count);
    }
}
