using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;
using static Orvo.Game.UI2D_Armory;

namespace Orvo.Game.Tests;

/// <summary>
/// Tests the armory with a headquarters of level 3: four slots for arms, of which two are filled, and one for a skill.
/// </summary>
public sealed class ArmoryTests : IDisposable
{
    readonly TestTown town = new(3, ans => ans.decks = [new() { arms = [Rocketeers, Riflemen, 0, 0] }]);
    readonly UI2D_Armory page = Director.ui.GetUI<UI2D_Armory>("ui_armory")!;

    public ArmoryTests() => page.Show();

    public void Dispose() => town.Dispose();

    List<Item> Cards(string list) => page.GetUIObject(list)!.GetAllInChildren<Item>();

    Item Slot(int index) => Cards("_tmArmsListFormation")[index];

    Item Spare(uint id) => Cards("_tmArmsListCollection").Single(card => card.itemInfo.id == id);

    static void Press(Item card, string button = "_btnSlot") => card.GetUIComponent<Button>(button)!.Clicked!();

    void Lay(uint id)
    {
        Press(Spare(id));
        Press(Spare(id), "_btnUse");
        town.Run(0.3f);
    }

    /// <summary>Closes the page, and returns the arms that the server is told of.</summary>
    uint[]? Close()
    {
        page.Hide();
        return town.TakeSent().OfType<Packet.Deck.ReqSet>().SingleOrDefault()?.ARMS;
    }

    [Theory]
    [InlineData("bar_progress")]
    [InlineData("bar_full")]
    public void White_counts_of_parts_can_be_read_on_their_bars(string key)
    {
        var bar = CV.Table![key];
        float light = 0.2126f * Linear(bar.R) + 0.7152f * Linear(bar.G) + 0.0722f * Linear(bar.B);
        Assert.InRange(1.05f / (light + 0.05f), 4.5f, 21); // the contrast of white on it

        static float Linear(float part) => MathF.Pow((part + 0.055f) / 1.055f, 2.4f);
    }

    [Fact]
    public void Slots_tell_when_they_open_and_the_collection_ends_with_what_is_to_come()
    {
        Assert.Equal("Item:0 Item:0 Addable:0 Addable:0 Locked:5 Locked:8", string.Join(
            ' ', Cards("_tmArmsListFormation").Select(slot => $"{slot.itemInfo.slotState}:{slot.itemInfo.unlock_level}")));
        var collection = Cards("_tmArmsListCollection");
        uint[] some = [Drone, Rocket, Scout, Sappers]; // there may be others between them
        Assert.Equal(some, collection.Select(card => card.itemInfo.id).Where(some.Contains));
        Assert.Equal(collection.OrderBy(card => !card.IsUsable), collection);
        Assert.Equal("3.5", page.GetUIComponent<Text>("_formationAvrBP")!.Value);
        page.Hide();
        Assert.Equal("", town.TakePaths());
        Assert.DoesNotContain(Town.armsInfos.Values, arm => arm.isNeverSeen);
    }

    [Theory]
    [InlineData(0x7FFF, true)]
    [InlineData(0x7FFF & ~(1 << (int)TutorialSupervisor.TutorialStep.NewStep5), false)]
    public void Buttons_that_the_lesson_about_the_deck_does_not_need_look_disabled(int lessons, bool areFree)
    {
        Director.tutorial.SetServerTutorialId(lessons);
        Press(Spare(Rocket));
        bool IsFree(string button) => page.GetUIComponent<Button>(button)!.IsInteractable;
        Assert.Equal((areFree, areFree), (IsFree("_armsInfoButton"), IsFree("_armsUpgradeButton")));
    }

    [Theory]
    [InlineData(0, new uint[] { Rocket, Riflemen, 0, 0, 0, 0 })]
    [InlineData(3, new uint[] { Rocketeers, Riflemen, 0, Rocket, 0, 0 })]
    [InlineData(4, null)]
    public void A_card_goes_into_the_slot_that_is_clicked_first(int slot, uint[]? saved)
    {
        Lay(Rocket);
        Press(Slot(slot));
        Press(Slot(2)); // while it flies
        town.Run(0.3f);
        Assert.Empty(Cards("_tmScrollRectAnchor"));
        Assert.Equal(slot == 0, Cards("_tmArmsListCollection").Any(card => card.itemInfo.id == Rocketeers));
        Assert.Equal(saved, Close());
        Assert.Equal(saved?[..4] ?? [Rocketeers, Riflemen, 0, 0], My.curDeck.armsIDs);
    }

    [Fact]
    public void Closing_in_mid_flight_keeps_the_card_and_leaves_nothing_behind()
    {
        Lay(Rocket);
        Press(Slot(2));
        Assert.Equal([Rocketeers, Riflemen, Rocket, 0, 0, 0], Close()!);
        town.Run(0.3f);
        page.Show();
        Assert.Equal((null, true), (page.selectedPointTM, page.interactable));
        Assert.Empty(Cards("_tmScrollRectAnchor"));
    }

    [Theory]
    [InlineData(1, new uint[] { Riflemen, Rocketeers, 0, 0, 0, 0 }, 1)]
    [InlineData(0, null, 0)]
    [InlineData(2, null, null)]
    public void Two_filled_slots_change_places(int other, uint[]? saved, int? chosen)
    {
        Press(Slot(0));
        Press(Slot(0), "_btnChange");
        Press(Slot(other));
        Assert.Equal(chosen is { } index ? Slot(index).itemTM : null, page.selectedPointTM);
        Assert.Equal(saved, Close());
    }

    [Fact]
    public void A_closed_deck_is_refused_and_an_open_one_saves_the_one_before()
    {
        var (first, third) =
            (page.GetUIComponent<Toggle>("_tabDecks[0].body")!, page.GetUIComponent<Toggle>("_tabDecks[2].body")!);
        Lay(Drone);
        Press(Slot(2));
        third.On = true;
        Assert.Equal((true, "", true), (first.On, town.TakePaths(), Director.ui.IsShow("ui_alarm")));
        Assert.NotEqual(Colour.White, first.Object.GetInChildren<Text>()!.Colour); // its tab is cream
        My.SetSeasonPass(new() { pass = true });
        third.On = true;
        Assert.Equal("deck/set", town.TakePaths());
        Assert.Null(Close()); // an empty deck is not saved
        Assert.Equal(2, My.curDeckIndex);
    }

    [Fact]
    public void A_deck_that_a_new_season_closes_is_neither_saved_nor_chosen()
    {
        My.SetSeasonPass(new() { pass = true });
        page.GetUIComponent<Toggle>("_tabDecks[2].body")!.On = true;
        Lay(Drone);
        Press(Slot(0));
        My.ChangeSeasonMissionCheck(open: true);
        Assert.Null(Close());
        Assert.Equal(0, My.curDeckIndex);
    }

    [Fact]
    public void The_chosen_card_stays_chosen_when_the_collection_is_listed_anew()
    {
        Town.CheckAllNewArms();
        Press(Spare(Rocket));
        My.SetResources(new(gold: 0));
        Assert.Equal((TownSupervisor.ArmoryState.Disable, Spare(Rocket).itemTM), (Town.armoryState, page.selectedPointTM));
    }

    [Fact]
    public void A_waiting_opponent_is_counted_down_and_hears_once_of_the_closing()
    {
        page.Hide();
        int closings = 0;
        page.Show(() => closings++, NetTimer.Now + 3);
        Assert.True(page.GetUIObject("_closeNotice")!.Active);
        town.Run(4.5f);
        Assert.Equal((false, true), (page.GetUIObject("_closeNotice")!.Active, page.isShow));
        page.Hide();
        page.Hide();
        Assert.Equal(1, closings);
    }

    [Fact]
    public void The_tutorial_lets_only_its_own_card_be_raised()
    {
        page.Hide();
        My.SetArmsFormation(0, [Rocketeers, Drone]);
        Director.tutorial.SetServerTutorialId(0x7F);
        page.Show();
        Assert.Equal(
            [Drone], Cards("_tmArmsListFormation").Where(slot => slot.itemInteractable).Select(slot => slot.itemInfo.id));
        Assert.False(page.GetUIComponent<Button>("_btnClose")!.IsInteractable);
        Press(Slot(1));
        Assert.True(Director.tutorial.IsTutorialCompletionIdCheck(7));
    }

    [Fact]
    public void The_tutorial_leads_an_arm_and_then_a_skill_into_the_deck()
    {
        page.Hide();
        My.SetArmsFormation(0, [Riflemen]);
        My.SetSkillFormation(0, []);
        Director.tutorial.SetServerTutorialId(0x1F);
        page.Show();
        Assert.DoesNotContain(Cards("_tmArmsListFormation"), slot => slot.itemInteractable);
        Lay(Rocketeers);
        Assert.Equal((false, true), (Slot(0).itemInteractable, Slot(1).itemInteractable));
        Press(Slot(1));
        town.Run(0.3f);
        var skill = Cards("_tmSkillListCollection").Single(card => card.itemInfo.id == ScannerSkill);
        Press(skill);
        Press(skill, "_btnUse");
        town.Run(0.3f);
        Press(Cards("_tmSkillListFormation")[0]);
        town.Run(0.3f);
        Assert.Equal([Riflemen, Rocketeers, 0, 0, 0, 0], Close()!);
        Assert.Equal([ScannerSkill], My.curDeck.skillIDs);
    }

    [Theory]
    [InlineData(Riflemen)]
    [InlineData(Sappers)] // not yet unlocked
    public void A_guide_opens_an_arm_above_the_armory_which_is_usable_again_afterwards(uint id)
    {
        page.Hide();
        page.Show(DataHelper.GetActorData<ArmsData>(id, 1)!, showArmsPopup: true, out var popup);
        Assert.Equal((id, false), (page.selectedPointTM!.Get<Item>()!.itemInfo.id, page.interactable));
        Assert.Equal(Town.GetArmsInfo(id).isUnlocked, popup!.upgradePointTM.Active);
        popup.Hide();
        Assert.True(page.interactable && page.GetUIComponent<RawImage>("_imgArmsPortrait")!.Enabled);
    }

    [Fact]
    public void An_ability_has_an_icon_that_explains_it()
    {
        var row = Town.GetArmsInfo(Rocket).curData; // no arm of the tables has one
        typeof(ArmsData).GetProperty(nameof(row.armsPassiveSid))!.SetValue(row, new[] { "Scanner" });
        typeof(ArmsData).GetProperty(nameof(row.armsPassiveDescKey))!.SetValue(row, new[] { "COMMON_LATER" });
        Press(Spare(Rocket));
        Assert.False(page.GetUIObject("_armsPassives[1].body")!.Active);
        page.Press("_armsPassives[0].button");
        Assert.Equal("Later", Director.tooltip.GetTooltip()!.Reads());
    }

    [Fact]
    public void Troops_of_both_barges_stroll_about_the_town_once()
    {
        Assert.Equal(3 + 4, Strolling().Count());
        Town.GenerateDynamicArms();
        town.Run(1);
        Assert.Equal(3 + 4, Strolling().Count());
        var resident = ObjectHelper.FindAllActive<UnitActorAttendant>().Except(Strolling()).First();
        Assert.All(Strolling(), unit => Assert.InRange(unit.anchorPos.Y, 0.5f, resident.anchorPos.Y)); // no giants among dwarfs
        Town.ReleaseDynamicArms();
        town.Run();
        Assert.Empty(Strolling());

        static IEnumerable<UnitActorAttendant> Strolling() =>
            ObjectHelper.FindAllActive<UnitActorAttendant>().Where(unit => unit.Object.Parent?.Name == "DynamicElements");
    }
}
