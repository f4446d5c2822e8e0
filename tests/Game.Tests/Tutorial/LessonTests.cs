using Orvo.Runtime;
using static Orvo.Game.Packet.Account;
using static Orvo.Game.Tests.TestTown;
using static Orvo.Game.TutorialSupervisor;
using static Orvo.Game.TutorialSupervisor.TutorialStep;

namespace Orvo.Game.Tests;

/// <summary>Tests the steps of the lessons, and those of their branches that no walk takes.</summary>
public sealed class LessonTests
{
    const int AllDone = 0x7FFF;

    static TutorialSupervisor Tutorial => Director.tutorial;
    static UIBase Editor => Director.ui.GetUI("ui_mapEdit")!;
    static string? Pointed => Director.ui.GetUI<UI2D_TutorialArrow>("ui_tutorialArrow")!.target?.Name;

    static TestTown Before(TutorialStep step, Action<AnsUserInfo>? change = null) => new(3, answer =>
    {
        answer.tutorial = AllDone & ~(1 << (int)step);
        change?.Invoke(answer);
    });

    static void OpenEditor()
    {
        Town.RefreshMyTownSaveSlotInfo();
        Town.StartMapEdit();
    }

    /// <summary>Waits for the next scene, ends it, and returns its id.</summary>
    static uint Read(TestTown town)
    {
        town.RunUntil(() => Tutorial.playingCutScene is not null);
        var page = Tutorial.playingCutScene!;
        uint id = page.currPlayId;
        page.Hide();
        town.Run();
        return id;
    }

    static void Answer(TestTown town) => town.Line.AnswerAll(static request => request is ReqTutorialInfo);

    static int[] Reports(TestTown town) => [.. town.TakeSent().OfType<ReqTutorialInfo>().Select(sent => sent.TUTORIAL)];

    [Theory]
    [InlineData(0, NewStep0)]
    [InlineData(7, NewStep3)]
    [InlineData(0x7FF7, NewStep3)]
    [InlineData(0x1FF, StepEnd)]
    [InlineData(-1, StepEnd)]
    public void The_first_missing_general_step_comes_next(int mask, TutorialStep step)
    {
        using var game = new TestGame();
        Tutorial.SetServerTutorialId(mask);
        Assert.Equal((step, step != StepEnd), (Tutorial.tutorialUseStepId, Tutorial.isGeneralTutorialState));
    }

    /// <summary>In the first run their popup has no button that closes it.</summary>
    [Fact]
    public void New_arms_show_until_the_scene_about_the_lighthouse_ends()
    {
        using var town = Before(NewStep4, answer =>
            (answer.money, answer.decks) = (new(90_000, 90_000, 0, 100, 5000), [new() { arms = [SamplePlayer.Riflemen] }]));
        My.EarnExp(UserLevelHelper.GetMinTotExp(9));
        Town.BuildingUpgradeInstant(Building(SamplePlayer.HQ));
        town.Line.AnswerAll(static _ => true);
        town.RunUntil(static () => Tutorial.playingCutScene is not null);
        Assert.True(Director.ui.IsShow("ui_unlockArms"));
        Assert.Equal(58u, Read(town));
        town.RunUntil(static () => Tutorial.awaitsBuilding);
        town.Run(2);
        Assert.False(Director.ui.IsShow("ui_unlockArms"));
    }

    [Fact]
    public void A_second_report_sends_no_mask_and_its_late_answer_does_not_complete_the_next_step()
    {
        using var town = new TestTown();
        Tutorial.SetServerTutorialId(0x7F);
        Tutorial.ReqTutorialInfo(7, 0, 0);
        Tutorial.ReqTutorialInfo(7, 0, 0);
        Assert.Equal([0xFF, 0], Reports(town));
        Answer(town);
        Assert.Equal((NewStep8, true), (Tutorial.tutorialUseStepId, Tutorial.isGeneralTutorialState));
        Assert.Equal(64u, Read(town)); // no armory is open whose closing would begin it
    }

    [Fact]
    public void Taps_in_the_first_battle_count_within_fifteen_tiles_around_the_arrow()
    {
        using var game = new TestGame();
        Point2[] taps = [new(-5, -5), new(9, 9), new(-6, 0), new(10, 0), new(0, 10)];
        Assert.Equal([true, true, false, false, false], taps.Select(Tutorial.IsTutorialBattleTouchCheck));
    }

    [Fact]
    public void The_laboratory_is_only_noted_as_done_but_its_lesson_can_be_given()
    {
        using var town = Before(PartStep_Material);
        Assert.True(Tutorial.IsTutorialCompletionIdCheck((int)PartStep_Material));
        Tutorial.SetServerTutorialId(AllDone & ~(1 << (int)PartStep_Material));
        var (main, shop) = (Director.ui.GetUI("ui_townMain")!, Director.ui.GetUI("ui_shopBuilding")!);
        Tutorial.PartTutorialMaterialStart();
        Assert.Equal((34u, "objTutorPt_BuildingShopBt"), (Read(town), Pointed));
        Assert.False(main.GetUIComponent<Button>("btnBattle")!.IsUsable);
        main.Press("btnBuildingShop");
        Assert.False(shop.GetUIComponent<Button>("_close")!.IsUsable);
        Assert.Equal(35u, Read(town));
        Assert.Equal([AllDone], Reports(town));
        Answer(town);
        shop.Press("_close");
        main.Press("btnBattle");
        Assert.Equal((false, null), (Tutorial.isPartTutorialState, Pointed));
    }

    [Fact]
    public void Another_building_than_the_office_declines_its_lesson()
    {
        using var town = Before(PartStep_Office, answer =>
        {
            answer.money.cash = 1000;
            answer.buildings = [.. answer.buildings.Where(b => b.bidx is not (21 or 22 or SamplePlayer.GoldMill))];
        });
        Director.ui.Show("ui_shopBuilding");
        Assert.Equal(PartStep_Office, Tutorial.tutorialUseStepId);
        Director.ui.GetUI("ui_shopBuilding")!.Object.GetAllInChildren<UI2D_Shop_BuildingItem>()
            .First(card => card.buildingData!.id == SamplePlayer.GoldMill).OnClick();
        Town.PurchaseBuildingData_Confirm((BuildingActor)Director.selection!);
        town.Run(2);
        Assert.Equal((StepEnd, null), (Tutorial.tutorialUseStepId, Tutorial.playingCutScene));
    }

    [Fact]
    public void The_editors_lesson_passes_over_the_woods_where_none_are_cleared()
    {
        using var town = Before(PartStep_MapEdit);
        OpenEditor();
        Assert.Equal(40u, Read(town));
        TapLighthouse();
        Director.selection = null;
        Assert.True(Tutorial.tutorialArrow_3D!.Active);
        TapLighthouse();
        Editor.Press("bt_removeBuilding");
        Assert.Equal(41u, Read(town));
        My.openObstacleIDs.Clear();
        Editor.Press("bt_removeBuildingAll");
        Director.ui.GetUI("ui_gamePopup")!.Press("bt_ok");
        Assert.Equal([44u, 45u, 46u], [Read(town), Read(town), Read(town)]);
        Assert.Empty(Town.buildingInventory);
        Assert.Equal($"{My.openObstacleIDs.Count}", Editor.Reads("txt_currentCost"));
        Assert.Equal([AllDone], Reports(town));
    }

    [Fact]
    public void The_editors_lesson_begins_anew_when_the_editor_was_closed_under_it()
    {
        using var town = Before(PartStep_MapEdit);
        OpenEditor();
        Read(town);
        TapLighthouse();
        Editor.Press("bt_removeBuilding");
        Town.EndMapEdit();
        town.Run(3);
        Assert.Equal((false, null, null), (Tutorial.isPartTutorialState, Tutorial.playingCutScene, Pointed));
        Assert.True(Director.ui.GetUI("ui_townMain")!.GetUIComponent<Button>("btnBattle")!.IsUsable);
        Assert.Empty(Reports(town));
        OpenEditor();
        Assert.Equal(40u, Read(town));
    }

    [Fact]
    public void The_editors_lesson_does_not_begin_anew_while_its_report_waits_for_the_answer()
    {
        using var town = Before(PartStep_MapEdit);
        OpenEditor();
        Read(town);
        TapLighthouse();
        Editor.Press("bt_removeBuilding");
        Read(town);
        My.openObstacleIDs.Clear();
        Editor.Press("bt_removeBuildingAll");
        Director.ui.GetUI("ui_gamePopup")!.Press("bt_ok");
        Assert.Equal([44u, 45u, 46u], [Read(town), Read(town), Read(town)]);
        Editor.Press("bt_removeBuildingAll");
        Director.ui.GetUI("ui_gamePopup")!.Press("bt_ok");
        town.Run(2);
        Assert.Null(Tutorial.playingCutScene);
        Answer(town);
        Town.EndMapEdit();
        town.Run(3);
        Assert.True(Director.ui.GetUI("ui_townMain")!.GetUIComponent<Button>("btnBattle")!.IsUsable);
    }

    static void TapLighthouse() => Director.OnClickObject(Town.hqController!.actor, typeof(BuildingActor));
}
