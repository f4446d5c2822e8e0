using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

public sealed class AnnouncementTests : IDisposable
{
    static readonly string[] pages = ["ui_credit", "ui_unlockArms", "ui_lvUpPopup", "ui_popupShop", "ui_quest"];

    readonly TestTown town = new(2, answer => answer.money = new(9000, 9000, 0, 100, 5000));

    public void Dispose() => town.Dispose();

    static string Open => string.Join(' ', pages.Where(Director.ui.IsShow));

    static void ChangeGoal() => My.UpdateGuideQuestInfos([new() { id = GuideQuestDataCollection.inst.FirstRows()[0].id }]);

    static void Offer() => Director.ui.Announce(Announcement.Offer, static () => Director.ui.Show("ui_popupShop"));

    /// <summary>Closes one announcement after the other, and returns which was open each time.</summary>
    List<string> CloseInTurn()
    {
        List<string> seen = [];
        for (town.Run(0.5f); Director.ui.hasPopup; town.Run(0.5f))
        {
            seen.Add(Open);
            Greetings.CloseNext();
        }
        return seen;
    }

    [Fact]
    public void All_that_a_new_lighthouse_brings_waits_for_the_open_page_and_comes_in_its_order()
    {
        Director.ui.Show("ui_credit");
        ChangeGoal();
        Offer();
        My.EarnExp(UserLevelHelper.GetMinTotExp(My.level + 3) - My.exp);
        town.Run(6);
        Town.BuildingUpgradeInstant(Building(HQ));
        town.Line.AnswerAll(static _ => true);
        town.Run(6);
        Assert.Equal(pages, CloseInTurn());
    }

    [Fact]
    public void The_goal_waits_for_a_level_that_is_on_its_way_and_gives_way_to_a_later_one()
    {
        My.EarnExp(UserLevelHelper.GetMinTotExp(My.level + 1) - My.exp);
        ChangeGoal();
        town.RunUntil(() => Director.ui.hasPopup);
        Assert.Equal(["ui_lvUpPopup", "ui_quest"], CloseInTurn());

        Director.ui.Show("ui_quest");
        UI2D_LevelUpPopup.Announce(1, 2);
        Assert.Equal(["ui_lvUpPopup", "ui_quest"], CloseInTurn());
    }

    [Fact]
    public void A_goal_that_has_not_changed_stays_closed()
    {
        ChangeGoal();
        Assert.Equal(["ui_quest"], CloseInTurn());
        ChangeGoal(); // as any harvest does
        Assert.Empty(CloseInTurn());
    }

    [Fact]
    public void A_level_outlasts_a_journey_and_an_offer_does_not()
    {
        Director.ui.Show("ui_credit");
        Offer();
        UI2D_LevelUpPopup.Announce(1, 2);
        town.Visit(release: false);
        Assert.Equal(["ui_lvUpPopup"], CloseInTurn());
    }

    /// <summary>The bar announces a level when its ring is full, but may be hidden or drawn again before.</summary>
    [Theory]
    [InlineData(null, "new name")]
    [InlineData(null, "layout editor")]
    [InlineData("layout editor", null)]
    [InlineData(null, "sea chart")]
    public void No_new_level_passes_unannounced(string? before, string? after)
    {
        Happen(before);
        My.EarnExp(UserLevelHelper.GetMinTotExp(My.level + 1) - My.exp);
        Happen(after);
        town.Run(3);
        Town.EndMapEdit();
        Assert.Equal(["ui_lvUpPopup"], CloseInTurn());

        void Happen(string? what)
        {
            if (what == "new name")
                Director.ui.Show("ui_user"); // as the options do
            else if (what == "layout editor")
                Town.StartMapEdit();
            else if (what == "sea chart")
                town.Visit(release: false);
            town.Run(0.2f);
        }
    }

    [Fact]
    public void Nothing_opens_over_a_question_a_goal_s_arrow_or_a_building_in_the_hand()
    {
        var (ui, compass) = (Director.ui, Director.ui.GetUI("ui_townMain")!.GetUIObject("btnQuest")!);
        compass.SetActive(true);
        var mill = Building(GoldMill).actor;
        (Action Begin, Action End)[] occupations =
        [
            (() => ui.MessageBox(new MessageBoxParam()), ui.CloseMessageBox),
            (() => ui.ShowArrow(compass, false, true, null), ui.HideArrow),
            (() => Town.PurchaseBuildingData(Building(GoldMill).info.data), Town.PurchaseBuildingData_Cancel),
            (PickUp, () => Director.OnEndDragObject(mill, mill.GetType(), default)),
        ];
        foreach (var (begin, end) in occupations)
        {
            begin();
            town.Run();
            UI2D_LevelUpPopup.Announce(1, 2);
            town.Run(1);
            Assert.Equal("", Open);
            end();
            Assert.Equal(["ui_lvUpPopup"], CloseInTurn());
        }

        void PickUp()
        {
            Director.selection = mill;
            Director.OnBeginDragObject(mill, mill.GetType(), default);
        }
    }

    [Fact]
    public void An_offer_waits_for_the_end_of_a_press_and_takes_none_in_its_first_moment()
    {
        var input = Stage.Current.Parts.Get<Input>();
        input.Feed(new InputEvent(InputKind.PointerPressed));
        Offer();
        town.Run(1);
        Assert.Equal("", Open);
        input.Feed(new InputEvent(InputKind.PointerReleased));
        town.RunUntil(() => Director.ui.hasPopup);
        Assert.True(IsDropped());
        town.Run(0.5f);
        Assert.False(IsDropped());

        Director.ui.Show("ui_credit"); // as the player does
        Assert.False(IsDropped());

        bool IsDropped()
        {
            town.Run();
            return input.WouldDropPress(input.ScreenSize / 2);
        }
    }

    [Fact]
    public void A_toast_leaves_the_upper_half_to_a_popup()
    {
        Director.ui.Alarm("Ahoy");
        Assert.True(IsHigh());
        Director.ui.Show("ui_credit");
        Assert.False(IsHigh());
        Director.ui.Hide("ui_credit");
        Assert.True(IsHigh());

        bool IsHigh()
        {
            town.Run();
            return Director.ui.GetUI("ui_alarm")!.Object.GetInChildren<Text>()!.Object.Position.Y > 0;
        }
    }
}
