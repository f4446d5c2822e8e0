using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.Tests.TestTown;
using static Orvo.Game.UXNaviType;

namespace Orvo.Game.Tests;

/// <summary>Tests the ways to goals, and the flat arrow at their ends.</summary>
public sealed class GuidanceTests
{
    const uint Office = 21, Drone = 2000;

    static readonly string[] ends = ["ui_userInfos", "ui_shop2", "ui_arms", "ui_building", "ui_shopBuilding", "ui_alarm"];

    static UI2D_TutorialArrow Arrow => Director.ui.GetUI<UI2D_TutorialArrow>("ui_tutorialArrow")!;

    /// <summary>The end of a way: the page on which the arrow is seen, or else the open page.</summary>
    static string End => Arrow.target is { } target
        ? "arrow on " + target.Path.Split('/').Last(name => name.StartsWith("ui_")).Split('(')[0]
        : Array.Find(ends, Director.ui.IsShow) ?? "";

    static void Arrive(TestTown town)
    {
        town.Game.Settle();
        town.Game.Settle();
        if (Director.curSceneKey == OrvoC.Scenes.Town)
            town.Start();
        town.Run(1.5f);
    }

    static string Go(TestTown town, UXNaviType type, uint id = 0, int value = 2)
    {
        Director.uxNavi.Go(new UXNaviInfo { type = type, targetID = id, targetValue = value });
        Arrive(town);
        return End;
    }

    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    public void Every_goal_leads_to_its_button_or_to_the_page_that_says_what_is_missing(int hqLevel)
    {
        using var town = new TestTown(hqLevel, answer => answer.obs = answer.obs![..^20]);
        var item = Director.ui.GetUI("ui_quest")!.GetUIComponent<UI2D_Quest_Item>("_questItem")!;
        foreach (var goal in GuideQuestDataCollection.inst.FirstRows())
        {
            var (type, id) = (UI2D_Quest_Item.GetNaviType(goal.achievmentType), (uint)goal.achievmentObject);
            if (type == BUILDING_COUNT && Town.GetControllers(id).Count == goal.achievmentObjectValue)
                continue; // it is reached, and has no link
            Director.ui.Hide("ui_alarm");
            item.Show(goal.id, 0);
            item.Press("_btnLink");
            Arrive(town);
            string expected = type switch
            {
                BUILDING_COUNT when id == Office && Town.engineerTotalCount != 1 => "ui_shopBuilding",
                BUILDING_COUNT => "arrow on ui_shopBuilding",
                BUILDING_LEVEL => Building(id).upgradeInfo.isEnableOrLackRes ? "arrow on ui_building" : "ui_building",
                ARMS_LEVEL when Town.GetArmsInfo(id) is { isUnlocked: true, isSatisfyBuilding: true } => "arrow on ui_arms",
                ARMS_LEVEL => "ui_arms",
                MATERIAL_LAB => My.labInfo is null ? "arrow on ui_shopBuilding" : "arrow on ui_materialLab",
                ARMS_USE_PVE when !My.curDeck.armsIDs.Contains(id) => "arrow on ui_armory",
                BATTLE_PVE or ARMS_USE_PVE => "arrow on ui_3worldMap",
                BATTLE_PVP => "arrow on ui_battleMode",
                OBSTACLE_REMOVE => "ui_alarm",
                USER_INFO => "ui_userInfos",
                _ => "a way that this test knows",
            };
            Assert.Equal((goal.nameKey, expected), (goal.nameKey, End));
        }
    }

    [Theory]
    [InlineData(3, 0, false)]
    [InlineData(30, 0, true)]
    [InlineData(6.5f, 6.5f, true)] // just above the window, while the place that it points at is in there
    [InlineData(-6.3f, -6.3f, false)] // the other way round, at the lower edge
    public void A_click_brings_back_an_arrow_that_was_dragged_out_of_the_window(float x, float z, bool isLost)
    {
        using var town = new TestTown();
        Director.tutorial.tutorialUseStepId = TutorialSupervisor.TutorialStep.NewStep2;
        Director.tutorial.subStepCurr = 3;
        Director.tutorial.GeneralTutorialStart(); // points at the woods
        town.Run(1);
        var view = Director.cam.GetCurrInfo()!;
        var (arrow, away) = (view.ground, view.ground - new Vector3(x, 0, z));
        Director.cam.SetPosition(away, view.distance);
        foreach (var kind in new[] { InputKind.PointerPressed, InputKind.PointerReleased })
        {
            town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, Device.ScreenSize / 2));
            town.Run();
        }
        town.Run(1);
        Assert.Equal(isLost ? arrow : away, view.ground);
    }

    [Fact]
    public void Every_mission_leads_to_where_it_is_done()
    {
        using var town = new TestTown(5);
        var found = DailyMissionDataCollection.inst.FirstRows().Select(static row => row.dailyMissionType).Distinct()
            .Select(type => $"{type} {Go(town, UI2D_DailyMission_Item.GetNaviType(type))}".Trim());
        Assert.Equal(
            [
                "CHESTOPEN ui_shop2", "DISPLAYMISSIONCLEAR", "GAMEENTER", "ITEMUSE ui_userInfos",
                "PVPPLAY arrow on ui_battleMode", "RESOURCERAID arrow on ui_battleMode",
                "SEASONSCOREAQUIRE arrow on ui_battleMode",
            ],
            found.Order(StringComparer.Ordinal));
    }

    [Fact]
    public void Ways_depend_on_what_the_player_has()
    {
        using var town = new TestTown(3, answer => answer.obs = answer.obs![..^20]);
        Assert.Equal("arrow on ui_shopBuilding", Go(town, BUILDING_LEVEL, SamplePlayer.GoldMill, 1));
        Assert.Equal("", Go(town, BUILDING_COUNT, SamplePlayer.GoldMill, Town.GetControllers(SamplePlayer.GoldMill).Count));
        Assert.Equal("ui_shop2", Go(town, SHOP_CHEST));

        Go(town, BUILDING_LEVEL, Town.saleOfficeData[0].id, 1); // it stands, and is not on sale
        Assert.NotEmpty(Director.ui.GetUI("ui_shopBuilding")!.Object.GetAllInChildren<UI2D_Shop_BuildingItem>());

        My.SetArmsFormation(0, [1003]);
        Assert.Equal("arrow on ui_armory", Go(town, ARMS_USE_PVE, Drone));
        Director.ui.CloseAllPopup();
        My.SetArmsFormation(0, [Drone]);
        Assert.Equal("arrow on ui_3worldMap", Go(town, ARMS_USE_PVE, Drone));

        My.openObstacleIDs.Clear();
        Assert.Equal("arrow on ui_buildSelect", Go(town, OBSTACLE_REMOVE));
        Assert.True(Director.selection is MapSectionObject { section.isClosed: true });
    }

    [Theory]
    [InlineData(4, 4)]
    [InlineData(6, 5)]
    [InlineData(20, 5)]
    public void A_goal_about_a_locked_island_leads_to_the_next_on_the_way(uint wanted, uint shown)
    {
        using var town = new TestTown(change: answer =>
            answer.stages = [new() { vidx = 1, star = 3 }, new() { vidx = 2, star = 1 }, new() { vidx = 3, star = 2 }]);
        Director.worldSupervisor.WorldMapLevelReSet(1);
        Assert.Equal("arrow on ui_3worldMap", Go(town, BATTLE_PVE, wanted));
        Assert.Equal(shown, Arrow.target!.GetInParents<UI3D_WorldMapNew>()!.id);
    }

    [Fact]
    public void A_question_that_was_opened_before_the_arrow_came_stays_on_top()
    {
        using var town = new TestTown(3, answer => answer.buildings =
            [.. answer.buildings.Select(built => built.bidx == SamplePlayer.GoldMill ? built with { lv = 1 } : built)]);
        var page = Director.ui.GetUI("ui_building")!;
        Director.uxNavi.Go(
            new UXNaviInfo { type = BUILDING_LEVEL, targetID = SamplePlayer.GoldMill, targetValue = 2, lowestTarget = true });
        town.RunUntil(() => page.isShow);
        page.Press("bt_cash");
        town.Run(1);
        Assert.True(Director.ui.GetUI("ui_gamePopup")!.Object.SiblingIndex > page.Object.SiblingIndex);
    }

    [Fact]
    public void A_way_that_is_asked_for_while_another_waits_for_its_scene_is_dropped()
    {
        using var town = new TestTown();
        Director.uxNavi.Go(new UXNaviInfo { type = BATTLE_PVE, targetID = 1 });
        town.Run();
        Assert.Equal("arrow on ui_3worldMap", Go(town, SHOP_CHEST));
    }

    [Fact]
    public void The_arrow_follows_the_middle_of_its_target_and_turns_over_at_the_upper_edge()
    {
        using var town = new TestTown();
        foreach (var (page, name, angle) in new[] { ("ui_townMain", "btnBattle", 0f), ("ui_resource", "bt_gold", 180f) })
        {
            var target = Director.ui.GetUI(page)!.GetUIComponent<UIRect>(name)!;
            Director.ui.ShowArrow(target.Object, false, false, null);
            town.Run(1);
            var place = Arrow.GetUIObject("_arrowTM")!.Position;
            var followed = Director.canvas2D.ToScreen(Director.canvas2DTM.ToLocal(place).AsVector2());
            var middle = UIManager.GetRectFromRT(target).Center;
            Assert.Equal(middle.X, followed.X, 1f);
            Assert.Equal(Device.ScreenSize.Y - middle.Y, followed.Y, 1f);
            Assert.Equal(angle, float.Abs(Arrow.GetUIObject("_arrow")!.LocalEulerAngles.Z), 1f);
            Assert.False(Director.ui.hasPopup);
        }
    }

    [Theory]
    [InlineData("ui_battleMode")]
    [InlineData("ui_armory")] // "Equip" lies on a card, between other cards
    [InlineData("ui_buildSelect")] // "Upgrade" lies between other buttons, the building's name and the window's edge
    public void The_arrow_leaves_all_words_free_while_it_taps(string page)
    {
        using var town = new TestTown();
        var target = OpenTarget(town, page);
        Director.ui.ShowArrow(target, false, false, null);
        town.Run(1);
        var words = Director.ui.GetUI(page)!.Object.GetAllInChildren<Text>().Where(CanBeRead).ToList();
        Assert.NotEmpty(words);
        for (int frame = 0; frame < 20; frame++) // it taps once in that time
        {
            Rect[] drawn = [AreaOf("ripple", 1, 1), AreaOf("pointer", 0.4f, 0.9f), AreaOf("pointer", 0.8f, 0.1f)];
            Assert.All(words, word => Assert.DoesNotContain(drawn, AreaOfText(word).Overlaps));
            town.Run(0.05f);
        }

        // The middle of a part, by its shares across and along the arrow, whose drawing does not fill its square.
        static Rect AreaOf(string part, float across, float along)
        {
            var rect = UIManager.GetRectFromRT(Arrow.GetUIComponent<UIRect>(part)!);
            bool isUpright = Arrow.GetUIObject("_arrow")!.LocalEulerAngles.Z % 180 is < 1 and > -1;
            var shares = isUpright ? new Vector2(across, along) : new Vector2(along, across);
            var half = Vector2.Abs(rect.Size) / 2 * shares; // the size is negative where the arrow is turned
            return Rect.Between(rect.Center - half, rect.Center + half);
        }
    }

    [Fact]
    public void The_arrow_does_not_turn_while_its_target_is_pressed()
    {
        using var town = new TestTown();
        var target = OpenTarget(town, "ui_buildSelect"); // pressed it sinks, and the arrow touches the name above it
        Director.ui.ShowArrow(target, false, false, null);
        town.Run(1);
        var arrow = Arrow.GetUIObject("_arrow")!;
        var (place, turn) = (arrow.LocalPosition, arrow.LocalEulerAngles);
        var middle = UIManager.GetRectFromRT(target.Get<UIRect>()!).Center;
        foreach (var kind in (InputKind[])[InputKind.PointerMoved, InputKind.PointerPressed])
        {
            town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, middle));
            town.Run(0.5f);
            Assert.Equal((place, turn), (arrow.LocalPosition, arrow.LocalEulerAngles));
        }
    }

    [Fact]
    public void The_arrow_comes_while_a_key_is_held()
    {
        using var town = new TestTown();
        town.Game.Stage.Parts.Get<Input>().Feed(new InputEvent(InputKind.KeyPressed) { Key = Key.Left });
        town.Run();
        Director.ui.ShowArrow(Director.ui.GetUI("ui_townMain")!.GetUIObject("btnBattle")!, false, false, null);
        Assert.False(Arrow.isVisible);
        town.Run(0.5f);
        Assert.True(Arrow.isVisible);
    }

    /// <summary>Opens a page, and returns an element at which lessons and goals point there.</summary>
    static SceneObject OpenTarget(TestTown town, string name)
    {
        var page = Director.ui.GetUI(name)!;
        if (page is UI2D_BuildSelect)
            Director.selection = Building(SamplePlayer.HQ).actor;
        else
            page.Show();
        town.Run(1);
        if (page is UI2D_BattleMode lobby)
            return lobby.contentTM!;
        if (page is not UI2D_Armory)
            return page.Object.GetInChildren<UI2D_BuildSelect_Type2>()!.GetTutorialTM();
        var card = page.GetUIObject("_tmArmsListCollection")!.GetInChildren<UI2D_Armory.Item>()!;
        card.Press("_btnSlot");
        return card.GetUIObject("_btnUse")!;
    }

    static bool CanBeRead(Text text) =>
        AreaOfText(text) is { Width: > 0, Center: var middle } && text.Canvas is { } canvas
        && new Vector2(middle.X, Device.ScreenSize.Y - middle.Y) is var point
        && canvas.SeenAt(text, canvas.FromScreen(point)) > 0 && !canvas.IsCovered(point, text.Depth);

    /// <summary>The part of the window that a text covers, from the upper left.</summary>
    static Rect AreaOfText(Text text)
    {
        var (room, written, seen) = (text.Rect.Rect, text.Written, UIManager.GetRectFromRT(text.Rect));
        float scale = room.Width > 0 ? seen.Width / room.Width : 0;
        return new Rect(
            seen.X + (written.X - room.X) * scale, seen.Y + (room.Top - written.Top) * scale,
            written.Width * scale, written.Height * scale);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_arrow_goes_with_its_targets_page_and_only_a_lessons_comes_back(bool closable)
    {
        using var town = new TestTown();
        var lobby = Director.ui.GetUI("ui_battleMode")!;
        int closings = 0;
        Director.ui.ShowArrow(lobby.GetUIObject("_close")!, false, closable, () => closings++);
        List<bool> seen = [];
        foreach (bool isOpen in (bool[])[false, true, false, true])
        {
            lobby.SetView(isOpen);
            town.Run();
            seen.Add(Arrow.target is not null);
        }
        Assert.Equal([false, true, false, !closable], seen);
        Assert.Equal(closable ? 1 : 0, closings);
    }
}
