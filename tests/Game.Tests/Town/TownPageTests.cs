using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

public sealed class TownPageTests
{
    static UIBase Page(string name) => Director.ui.GetUI(name)!;

    /// <summary>A town whose buildings are all at their first level, so that each can be upgraded.</summary>
    static TestTown Young(int hqLevel = 3, Action<Packet.Account.AnsUserInfo>? change = null) => new(hqLevel, answer =>
    {
        foreach (ref var building in answer.buildings.AsSpan())
            building.lv = building.bidx == HQ ? building.lv : 1;
        change?.Invoke(answer);
    });

    static string Tiles() => string.Join(" ", Page("ui_buildSelect").GetUIObject("_List")!.Children
        .Select(tile => (tile.GetInChildren<Button>()!.IsInteractable ? "" : "-") + tile.GetInChildren<Text>()!.Value));

    [Fact]
    public void A_gain_flies_to_its_counter_which_then_glides_to_the_full_mark()
    {
        using var town = new TestTown();
        var bar = Page("ui_resource");
        town.Run(3);
        int cap = My.GetMaxResource(RESOURCE_TYPE.GOLD), before = Director.canvas2DTM.Children.Count;
        My.SetResource(RESOURCE_TYPE.GOLD, cap);
        Director.resObj.FireRes(RESOURCE_TYPE.GOLD, OrvoC.CoordSpace.World, Building(HQ).actor.position, 400);
        Director.resObj.FireRes(RESOURCE_TYPE.WOOD, OrvoC.CoordSpace.UI, Vector3.Zero, 0);
        town.Run(0.55f);
        Assert.Equal(("3,000", 4), (bar.Reads("bt_gold"), Director.canvas2DTM.Children.Count - before));
        town.Run(0.4f);
        Assert.InRange(int.Parse(bar.Reads("bt_gold").Replace(",", "")), 3001, cap - 1);
        town.Run(2);
        Assert.Equal(($"{TextHelper.NumberText(cap)}|Full", before), (bar.Reads("bt_gold"), Director.canvas2DTM.Children.Count));
        Assert.False(bar.GetUIObject("bt_stone")!.Active);
    }

    [Fact]
    public void Coins_take_the_bar_for_themselves_and_give_it_back_up_to_date()
    {
        using var town = new TestTown();
        var bar = (UI2D_Resources)Page("ui_resource");
        bar.ShowZephCoin();
        My.SetZephCoin(40);
        My.UseCash(50);
        bar.Overlay();
        town.Run(3);
        Assert.Equal("40", bar.Reads());
        bar.RestoreDefault();
        town.Run();
        Assert.Equal("3,000|3,000|100|150", bar.Reads());
    }

    [Theory]
    [InlineData(3)]
    [InlineData(10)] // so much experience that a float no longer tells hundredths
    public void Two_levels_at_once_are_told_in_one_popup(int hqLevel)
    {
        using var town = new TestTown(hqLevel);
        int level = int.Min(My.level + 2, UserLevelHelper.GetList()[^1].level);
        Director.ui.Show("ui_user"); // a second opening must not count gains twice
        My.EarnExp(UserLevelHelper.GetMinTotExp(level) - My.exp);
        town.Run(0.5f);
        Assert.False(Director.ui.IsShow("ui_lvUpPopup"));
        town.Run(6);
        Assert.Equal(($"{level}", $"{level}"), (Page("ui_lvUpPopup").Reads("_txtLevel"), Page("ui_user").Reads("_level")));
        Page("ui_lvUpPopup").Press("_btnClose");
        town.Run(6);
        Assert.False(Director.ui.IsShow("ui_lvUpPopup"));
    }

    [Fact]
    public void The_shield_counts_down_and_builders_are_counted()
    {
        using var town = Young();
        My.SetBarrierEndTime(NetTimer.Now + 150);
        Town.BuildingUpgradeStart(Building(GoldMill), false);
        town.Run();
        Assert.Equal("1|/ 2|2m", Page("ui_etcBt").Reads());
        town.Skip(151);
        Assert.EndsWith("|None", Page("ui_etcBt").Reads());
    }

    [Theory]
    [InlineData(GoldMill, "Details Upgrade -Gold", "Details Cancel Finish now Speed up")]
    [InlineData(Armory, "Details Upgrade Armoury", "Details Cancel Finish now Speed up Armoury")]
    [InlineData(GoldStore, "Details Upgrade", "Details Cancel Finish now Speed up")]
    public void The_action_bar_follows_its_building(uint id, string idle, string growing)
    {
        using var town = Young();
        Director.selection = Building(id).actor;
        Assert.Equal(idle, Tiles());
        Town.BuildingUpgradeStart(Building(id), false);
        Assert.Equal(growing, Tiles());
        town.Press("ui_buildSelect", "Cancel");
        Page("ui_gamePopup").Press("bt_ok");
        Assert.Equal((idle, "bd/upgrade bd/upgrade_cancel"), (Tiles(), town.TakePaths()));
    }

    [Fact]
    public void Land_grows_over_again_for_its_price_with_gems_for_what_is_missing()
    {
        using var town = new TestTown(change: answer => answer.money = new(cash: 500));
        var land = My.openObstacleIDs.Select(id => Town.map.FindSectionFromObstacle(id)?.sectionObj)
            .First(section => section is { section.isOccupied: false })!;
        land.section!.isRestorable = true;
        ((UI2D_BuildSelect)Page("ui_buildSelect")).Show(land, null);
        town.Press("ui_buildSelect", LocalHelper.GetText("COMMON_RESTORE"));
        Assert.Equal("", town.TakePaths());
        int price = int.Parse(Page("ui_gamePopup").Reads("txt_cashOk"));
        Page("ui_gamePopup").Press("bt_cashOk");
        Assert.Equal(("bd/restore_ob_cash", 500 - price), (town.TakePaths(), My.GetCash()));
    }

    [Fact]
    public void A_full_store_is_asked_about_before_a_harvest_or_a_refund_is_lost()
    {
        using var town = Young();
        var mill = Building(GoldMill);
        town.Skip(3600);
        foreach (var type in new[] { RESOURCE_TYPE.GOLD, RESOURCE_TYPE.WOOD })
            My.SetResource(type, My.GetMaxResource(type));
        Director.selection = mill.actor;
        town.TakeSent();
        town.Press("ui_buildSelect", "Upgrade");
        Page("ui_building").Press("bt_upgrade");
        Assert.Equal(LocalHelper.GetText("GAMEPOPUP_RESOURCE_TITLE_NOHARVEST"), Page("ui_gamePopup").Reads("txt_title"));
        Page("ui_gamePopup").Press("bt_ok");
        Assert.Equal((true, false), (mill.isConstruction, Page("ui_building").isShow));

        foreach (var type in new[] { RESOURCE_TYPE.GOLD, RESOURCE_TYPE.WOOD })
            My.SetResource(type, My.GetMaxResource(type));
        town.Press("ui_buildSelect", "Cancel");
        Page("ui_gamePopup").Press("bt_ok");
        Assert.True(mill.isConstruction);
        Page("ui_gamePopup").Press("bt_ok");
        Assert.False(mill.isConstruction);
    }

    [Fact]
    public void A_full_store_is_not_asked_about_while_nothing_waits_in_the_building()
    {
        using var town = Young();
        var mill = Building(GoldMill);
        mill.Harvest(NetTimer.Now, out _, out _);
        My.SetResource(RESOURCE_TYPE.GOLD, 2 * My.GetMaxResource(RESOURCE_TYPE.GOLD)); // gifts go beyond what the stores hold
        ((UI2D_Building)Page("ui_building")).Show(mill, isUpgrade: true);
        Page("ui_building").Press("bt_upgrade");
        Assert.True(mill.isConstruction);
    }

    [Fact]
    public void Without_gems_an_upgrade_leads_to_the_shop_and_changes_nothing()
    {
        using var town = Young(change: answer => answer.money = new(fuel: 100));
        ((UI2D_Building)Page("ui_building")).Show(Building(GoldStore), isUpgrade: true);
        foreach (string way in new[] { "bt_upgrade", "bt_cash" })
        {
            Page("ui_building").Press(way);
            Page("ui_gamePopup").Press("bt_cashOk");
            Assert.Equal(LocalHelper.GetText("GAMEPOPUP_RESOURCE_TITLE_LACKCASH"), Page("ui_gamePopup").Reads("txt_title"));
            Director.ui.OnClickBackButton();
        }
        Assert.Equal(("", 1), (town.TakePaths(), Building(GoldStore).info.level));
    }

    [Fact]
    public void A_building_that_is_finished_behind_its_page_shows_its_new_model()
    {
        using var town = new TestTown(4, static answer =>
        {
            foreach (ref var building in answer.buildings.AsSpan())
                building.lv = building.bidx == GoldMill ? 3 : building.lv;
        });
        ((UI2D_Building)Page("ui_building")).Show(Building(GoldMill), isUpgrade: false);
        var turntable = town.Game.Stage.Roots.Single(static root => root.Name == Render3DHelper.stage_go_name);
        var before = turntable.GetInChildren<Model>();
        Town.BuildingUpgradeInstant(Building(GoldMill));
        Assert.NotSame(before, turntable.GetInChildren<Model>());
    }

    [Fact]
    public void Every_building_can_be_shown_in_both_ways_with_all_its_texts_and_icons()
    {
        using var town = new TestTown(9, static answer => answer.level.total_exp = UserLevelHelper.GetMinTotExp(20));
        foreach (var building in Town.buildingCtrls.DistinctBy(ctrl => ctrl.info.dataID))
        {
            Director.selection = building.actor;
            foreach (bool isUpgrade in new[] { false, true })
            {
                ((UI2D_Building)Page("ui_building")).Show(building, isUpgrade);
                town.Run();
                foreach (var page in new[] { Page("ui_building"), Page("ui_buildSelect") })
                {
                    Assert.DoesNotMatch(@"[A-Z]_[A-Z]|\{", page.Reads());
                    Assert.All(page.Object.GetAllInChildren<Text>(), text => Assert.DoesNotContain('…', text.Shown));
                    Assert.All(page.Object.GetAllInChildren<IconSet>(), icon => Assert.NotNull(icon.uiImg.Sprite));
                }
            }
        }
    }

    /// <summary>Whatever depends on the level of a building must not stay as it was when the page opened.</summary>
    [Fact]
    public void A_page_that_is_open_while_a_building_is_finished_shows_what_it_would_show_if_opened_now()
    {
        using var town = Young();
        var (site, arm) = (Building(HQ), Town.GetArmsInfo(Sappers));
        My.EarnExp(10); // else the profile would show nothing of the level that it has left
        (string Page, Action Open)[] pages = // in the order in which the lighthouse's levels bring them something
        [
            ("ui_arms", () => ((UI2D_Arms)Page("ui_arms")).Show(arm, false, null, null)),
            ("ui_mapMain", () => Director.ui.Show("ui_mapMain")),
            ("ui_guildStorage", () => Director.ui.Show("ui_guildStorage")),
            ("ui_armory", () => Director.ui.Show("ui_armory")),
            ("ui_userInfos", () => Director.ui.Show("ui_userInfos")),
            ("ui_mapEdit", Town.StartMapEdit),
            ("ui_buildingTimeReduction", () => ((UI2D_BuildingTimeReduction)Page("ui_buildingTimeReduction")).Show(site)),
        ];
        foreach (var (name, open) in pages)
        {
            site.Build(NetTimer.Now);
            open();
            town.Run(0.5f);
            string before = Page(name).Reads();
            site.CompleteBuild(NetTimer.Now);
            town.Run(0.5f);
            string after = Page(name).Reads();
            Assert.NotEqual(before, after);
            Page(name).Hide();
            Town.EndMapEdit();
            open();
            town.Run(0.5f);
            Assert.Equal(Page(name).Reads(), after);
            Page(name).Hide();
        }
    }

    /// <summary>The resource bar above a page leads to the shop, which sells skills.</summary>
    [Fact]
    public void Skills_that_are_bought_on_the_way_can_be_used_at_once()
    {
        using var town = new TestTown();
        var (match, armory) = ((UI2D_Match)Page("ui_match"), (UI2D_Armory)Page("ui_armory"));
        match.Show(OrvoC.BattleType.Single, stageData: DataHelper.GetWorldmapData(1));
        armory.Show();
        armory.ChangeCategory(UI2D_Armory.Category.Skill);
        My.EarnEquipment(ScannerSkill, 5);
        My.EarnEquipment(RainSkill, 7);
        Assert.Equal(("8", "2|7"), (match.Reads("_skills[0]._count"), armory.Reads("_tmSkillListCollection")));
    }

    [Theory]
    [InlineData(RESULT_CODE.SUCCESS, 2)]
    [InlineData(RESULT_CODE.DUP_NICK, 1)]
    public void Hammers_are_spent_kind_by_kind_and_a_refusal_ends_the_waiting(RESULT_CODE result, int requests)
    {
        using var town = Young(6, answer =>
            answer.equipment =
                [new() { idx = Hammer, cnt = 2 }, new() { idx = Hammer + 1, cnt = 99 }, new() { idx = Hammer + 2, cnt = 3 }]);
        var (site, page) = (Building(HQ), (UI2D_BuildingTimeReduction)Page("ui_buildingTimeReduction"));
        site.Build(NetTimer.Now);
        long hours = (long)MathF.Ceiling((site.buildRemainTime - 300 - Constants.BUILDING_INSTANT_FREETIME) / 3600);
        page.Show(site);
        Assert.Equal(
            DataHelper.GetEquipmentAcceleratorData().Count, page.Object.GetAllInChildren<UI2D_BuildingTimeUseItem>().Count());
        page.Press("_useItems[0]._btnPlus");
        page.Press("_useItems[1]._btnPlus");
        page.Press("_useItems[1]._btnMax");
        town.Run();
        Assert.Equal($"{hours}", page.Reads("_useItems[1]._txtUseCount"));
        Assert.False(page.GetUIComponent<Button>("_useItems[0]._btnPlus")!.IsInteractable);

        page.Press("_btnReduction");
        int sent = 0;
        for (; town.TakeSent().OfType<Packet.Building.ReqAccelerateBuild>().SingleOrDefault() is not null; sent++)
            town.Line.Answer(new Packet.Building.AnsAccelerateBuild(), result);
        Assert.Equal((requests, 1), (sent, My.GetEquipmentCount(Hammer)));
        Assert.Equal(result == RESULT_CODE.SUCCESS ? 3 : 0, My.Inventory_AlramLoad(0, Hammer + 2));
        Director.ui.OnClickBackButton();
        Assert.False(page.isShow);
    }

    [Fact]
    public void The_back_key_goes_back_step_by_step_before_it_asks_to_quit()
    {
        using var town = Young();
        var main = (UI2D_TownMain)Page("ui_townMain");
        Director.selection = Building(HQ).actor;
        main.SetShowMeta(true);
        Director.ui.OnClickBackButton();
        Assert.Equal((false, true), (main.isMetaShown, Director.selection is not null));
        Director.ui.OnClickBackButton();
        Assert.Null(Director.selection);

        Assert.True(Town.PurchaseBuildingData(DataHelper.GetActorData<BuildingData>(GoldStore, 1)!));
        var store = (BuildingActor)Director.selection!;
        Director.OnBeginDragObject(store, store.GetType(), default);
        Director.ui.OnClickBackButton();
        Assert.True(Director.IsDragging(store));
        Director.OnEndDragObject(store, store.GetType(), default);
        Director.ui.OnClickBackButton();
        Assert.Null(Director.selection);
        Assert.False(SystemUI.HasMessages);
        Director.ui.OnClickBackButton();
        Assert.True(SystemUI.HasMessages);
    }

    [Fact]
    public void A_goal_does_not_count_past_its_aim()
    {
        using var town = new TestTown();
        var item = Page("ui_quest").GetUIComponent<UI2D_Quest_Item>("_questItem")!;
        item.Show(GuideQuestDataCollection.inst.FirstRows().Find(goal => goal.nameKey == "QUEST_SECOND_MILL")!.id, 3);
        Assert.Equal("2 / 2", Page("ui_quest").Reads("_questItem._txtProceed"));
    }

    [Fact]
    public void Every_upgrade_brings_more_than_hit_points()
    {
        using var town = new TestTown();
        foreach (var row in ActorDataCollection.inst.collection.Values.SelectMany(levels => levels).OfType<BuildingData>())
        {
            if (row.id != HQ && TownRules.IsOnSale(row) && DataHelper.GetNextLevelActorData(row) is BuildingData next)
                Assert.True(BuildingFigures.Of(row, next).Skip(1).Any(figure => figure.upgrade != ""), $"{row.sid} {next.lv}");
        }
    }

    [Fact]
    public void A_goal_pays_and_the_next_one_waits_for_other_popups_and_leads_the_way()
    {
        using var town = new TestTown();
        var goals = GuideQuestDataCollection.inst.FirstRows();
        var far = goals.Last(goal => goal is { achievmentType: ACHIEVMENT_TYPE.BUILDINGLEVEL, achievmentObject: (int)HQ });
        Director.ui.Show("ui_credit");
        My.UpdateGuideQuestInfos([new() { id = goals[0].id }]);
        town.Run();
        Assert.False(Director.ui.IsShow("ui_quest"));
        Director.ui.Hide("ui_credit");
        town.Run(0.5f);

        int gems = My.GetCash();
        Page("ui_quest").Press("_questItem._btnRecive");
        town.Line.Answer(new Packet.GuideGuestReward.AnsGuideQuestReward
        {
            rewardValue = 10, quest_end_cnt = 1, guideQuestInfos = [new() { id = far.id }],
        });
        town.Run();
        Assert.False(Director.ui.IsShow("ui_quest")); // the reward is on the screen
        My.UpdateGuideQuestInfos([new() { id = far.id }]); // a construction has ended meanwhile
        town.Run(4);
        Assert.Equal((gems + 10, "2"), (My.GetCash(), Page("ui_quest").Reads("_txtCurQuestCount")));
        Assert.Equal("0 / 1", Page("ui_quest").Reads("_questItem._txtProceed"));
        Page("ui_quest").Press("_questItem._btnLink");
        town.Run(0.6f);
        Assert.Equal((false, "Lighthouse"), (Page("ui_quest").isShow, Page("ui_building").Reads("txt_title")));
    }

    [Fact]
    public void The_way_to_a_goal_ends_at_something_to_do_or_says_why_not()
    {
        using var town = new TestTown(3, answer => answer.obs = answer.obs![..^20]);
        Go(UXNaviType.BUILDING_LEVEL, HQ);
        Assert.Equal((Building(HQ).actor, true), (Director.selection, Page("ui_building").isShow));
        Go(UXNaviType.OBSTACLE_REMOVE);
        Assert.Equal(LocalHelper.GetText("ONETEXT_OBSTACLE_CANNOTREMOVE"), Page("ui_alarm").Reads());

        My.openObstacleIDs.Clear();
        Go(UXNaviType.OBSTACLE_REMOVE);
        Assert.True(Director.selection is MapSectionObject { section.isClosed: true });
        Assert.Equal(LocalHelper.GetText("COMMON_REMOVE"), Tiles());

        void Go(UXNaviType type, uint id = 0)
        {
            Director.uxNavi.Go(new UXNaviInfo { type = type, targetID = id, targetValue = 2 });
            town.Run(1.5f);
        }
    }

    [Fact]
    public void Every_button_around_the_town_opens_its_page_or_says_that_it_is_not_open_yet()
    {
        using var town = new TestTown();
        foreach (var (page, button) in new[]
        {
            ("ui_user", "_infoButton"), ("ui_townMain", "btnDailyMission"), ("ui_townMain", "btnAttendance"),
            ("ui_townMain", "btnSeasonPass"), ("ui_townMain", "btnEvent"), ("ui_townMain", "btnChat"),
            ("ui_townMain", "btnAchievement"), ("ui_townMain", "btnPostBox"),
            ("ui_townMain", "btnInventory"), ("ui_townMain", "btnBuildingShop"),
        })
        {
            Director.ui.CloseAllPopup();
            Page(page).GetUIComponent<Button>(button)!.Clicked!();
            Assert.True(Director.ui.hasPopup, button);
        }
    }

    [Fact]
    public void Every_goal_reads_well()
    {
        using var town = new TestTown();
        var item = Page("ui_quest").GetUIComponent<UI2D_Quest_Item>("_questItem")!;
        foreach (var goal in GuideQuestDataCollection.inst.FirstRows())
        {
            item.Show(goal.id, 0);
            Assert.DoesNotMatch(@"[A-Z]_[A-Z]|\{|  ", item.Reads());
        }
    }

    [Fact]
    public void The_ticker_takes_no_older_lines_and_only_the_first_of_each()
    {
        using var town = new TestTown();
        var main = (UI2D_TownMain)Page("ui_townMain");
        foreach (var (time, text) in new[] { (5, "one\ntwo"), (4, "late"), (5, "<three>") })
            main.SetChatlineLastMessage(
                time, "Bo", text, ChatHelper.ChatKind.GUILD, ChatHelper.MsgType.TALK, ChatHelper.OwnerType.OTHER);
        Assert.Equal(
            ["Bo: one", "Bo: ‹three›"], main.GetUIObject("btnChat")!.GetAllInChildren<Text>().Select(text => text.Shown));
    }

    [Fact]
    public void A_hand_hears_its_press_or_that_it_was_refused_and_nothing_of_what_code_switches()
    {
        using var town = new TestTown();
        var tab = new SceneObject("tab", Director.canvas2DTM).Add<Toggle>();
        var buy = new SceneObject("buy", Director.canvas2DTM).Add(new Button { Clicked = static () => Director.ui.MBCashShop() });
        tab.On = true;
        Assert.Equal("", Heard());
        Press(tab);
        Assert.Equal("touch_normal", Heard());
        Press(buy);
        Assert.Equal("touch_wrong", Heard());
        buy.IsInteractable = false;
        Press(buy);
        Assert.Equal("", Heard());

        void Press(IPointerClick control) => control.OnPointerClick(town.Game.Stage.Parts.Get<Pointers>().MakeEvent(default));

        string Heard()
        {
            var emitters = Director.audio.listener.Object.GetAllInChildren<AudioObject>();
            string[] touches = ["touch_normal", "touch_wrong"];
            string heard = string.Join(" ", touches.Where(key => emitters.Exists(emitter => emitter.IsPlaying(key))));
            town.Run(0.5f);
            return heard;
        }
    }
}
