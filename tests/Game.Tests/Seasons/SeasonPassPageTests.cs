using Orvo.Runtime;
using static Orvo.Game.Packet.SeasonMissionJump;
using static Orvo.Game.Packet.SeasonMissionReward;
using static Orvo.Game.Tests.TestSeason;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

public sealed class SeasonPassPageTests
{
    static UIBase Pass => Page("ui_seasonPass");

    /// <summary>
    /// The slots of the pass: the free and the premium reward of the first step, then those of the second, and so on.
    /// </summary>
    static List<UI2D_SeasonPass_Reward> Slots => [.. Pass.Object.GetAllInChildren<UI2D_SeasonPass_Reward>()];

    static TestTown Open(int points, bool hasPass, params int[] claimed)
    {
        var town = TestSeason.Town(ans =>
        {
            (ans.season_pass, ans.season_mission_rewards) = (new() { pass = hasPass, point = points }, claimed);
            ans.curr_season.closeTime += 90 * Hour;
        });
        Pass.Show();
        town.Run();
        return town;
    }

    static string Shown(UIBase page, params string[] names) =>
        string.Join(' ', names.Where(name => page.GetUIObject(name)!.Active));

    [Theory]
    [InlineData(0, false, "Stage 1", "_goToShop")]
    [InlineData(100, true, "Stage 1", "_jump _allBadge")]
    [InlineData(101, true, "Stage 2", "_jump _allBadge _prevBadge _pageEffect")]
    [InlineData(601, false, "Stage 3", "_complete _allBadge _prevBadge _pageEffect")]
    public void It_opens_at_the_page_of_the_points(int points, bool hasPass, string page, string shown)
    {
        using var town = Open(points, hasPass);
        string[] parts = ["_point", "_goToShop", "_jump", "_complete", "_allBadge", "_prevBadge", "_nextBadge", "_pageEffect"];
        Assert.Equal((page, "_point " + shown), (Pass.Reads("_txtPage"), Shown(Pass, parts)));
        town.Run(3);
        Pass.Hide();
        Pass.Show();
        Assert.Equal("", Shown(Pass, "_pageEffect"));
    }

    [Fact]
    public void A_reward_is_claimed_or_due_or_locked_or_explained()
    {
        using var town = Open(40, hasPass: false, claimed: 1);
        Assert.Equal(
            ["_received", "_lock _btnTooltip", "due", "_lock _btnTooltip", "_btnTooltip"],
            Slots.Take(5).Select(slot => slot.GetUIComponent<Button>("_btnGet")!.IsInteractable
                ? "due" + Shown(slot, "_btnTooltip")
                : Shown(slot, "_received", "_lock", "_btnTooltip")));

        Slots[4].Press("_btnTooltip");
        Assert.StartsWith("Brass fuse|", Page("ui_tooltipTop").Reads());
        Pass.Object.GetAllInChildren<UI2D_SeasonPass_EarnItem>().ElementAt(2).Press("_button");
        Assert.Equal(
            "5 defences destroyed|Destroy 5 defences in one battle.\n\nCounts with the season pass.",
            Page("ui_tooltipTop").Reads());
    }

    [Fact]
    public void A_claim_is_counted_on_its_own_page_although_that_was_turned()
    {
        using var town = Open(150, hasPass: false);
        Slots[0].Press("_btnGet");
        Assert.Equal(11, Assert.IsType<ReqSeasonMissionReward>(Assert.Single(town.TakeSent())).IDX);
        Pass.Press("_btnPrev");
        Assert.False(Pass.GetUIComponent<Button>("_btnPrev")!.IsInteractable); // this is the first one
        Assert.Equal(("6", "1"), (Pass.Reads("_allBadge"), Pass.Reads("_nextBadge")));
        town.Line.Answer(new AnsSeasonMissionReward { season_mission_rewards = [11], season_pass = My.seasonPassInfo });
        Assert.Equal(("5", ""), (Pass.Reads("_allBadge"), Shown(Pass, "_nextBadge")));
    }

    [Theory]
    [InlineData(49, "")]
    [InlineData(50, "acc/season_mission_jump")]
    public void A_jump_needs_its_gems_and_celebrates_the_next_page(int gems, string sent)
    {
        using var town = Open(0, hasPass: true);
        My.SetResource(RESOURCE_TYPE.CASH, gems);
        Pass.Press("_btnJump");
        town.Run(0.5f);
        town.Press("ui_gamePopup", "50");
        Assert.Equal(sent, town.TakePaths());
        if (sent == "")
            return;
        Assert.True(SystemUI.canvas.Object.GetInChildren<UISys_Waiting>()?.isShow); // else the same jump could be bought again
        town.Line.Answer(new AnsSeasonMissionJump { season_pass = new() { pass = true, point = 101 }, money = new(gold: 1) });
        Assert.Equal("Stage 2 reached|Season 3 pass", Pass.Reads("_pageEffect"));
        Assert.Equal(("10", 0), (Pass.Reads("_allBadge"), My.GetCash()));
    }
}
