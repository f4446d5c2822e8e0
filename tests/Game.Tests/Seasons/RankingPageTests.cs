using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.Packet.Leaderboard;
using static Orvo.Game.Tests.TestSeason;
using static Orvo.Game.Tests.TestTown;
using AnsSeasonInfo = Orvo.Game.Packet.SeasonInfo.AnsSeasonInfo;

namespace Orvo.Game.Tests;

public sealed class RankingPageTests
{
    static AnsSeasonInfo Standing => new()
    {
        prev_season_rank = new() { season = 2, rank = 12, tierPoint = 610, canBeRewarded = true, rwValue = 30 },
        curr_season_rank = new() { season = 3, rank = 40, tierPoint = 460 },
    };

    /// <summary>A group of thirty players, of whom the player is the ninth.</summary>
    static AnsInvadePVPTierRankers Group => new()
    {
        ranks =
        [
            .. Enumerable.Range(1, 30).Select(place => new SeasonGroupRanker
            {
                rank = place, uid = place == 9 ? My.uid : 900 + place, lv = 20, nick = $"<b>{place}", rp = 900 - place,
                btCnt = place + 3, gn = "",
            }),
        ],
    };

    static UIBase OpenTab(TestTown town)
    {
        var lobby = Director.ui.GetUI<UI2D_BattleMode>("ui_battleMode")!;
        lobby.Show(true, OrvoC.BattleType.Ranked);
        town.Line.AnswerLast<ReqInvadePVPTierRankers>(Group);
        town.Run(0.5f);
        return lobby.GetUIComponent<UIBase>("_modes[0]")!;
    }

    [Fact]
    public void The_group_has_medals_and_an_own_row_that_makes_way_when_scrolling_down()
    {
        using var town = TestSeason.Town();
        var tab = OpenTab(town);
        Assert.StartsWith("20|‹b›1|No guild yet|6|899|20|‹b›2|", tab.Reads("_groupScroll"));
        Assert.Equal("9|20|‹b›9|No guild yet|0|891", tab.Reads("_myRanker"));

        var (list, own) = (tab.GetUIComponent<ScrollView>("_groupScroll")!, tab.GetUIComponent<Animator>("_myRankerAni")!);
        foreach (var (y, isOpen) in ((float, bool)[])[(0.995f, true), (0.5f, false), (0.6f, true)])
        {
            list.NormalizedY = y;
            town.Run();
            Assert.Equal(isOpen, own.GetBool("open"));
        }
    }

    [Fact]
    public void The_rounds_show_what_they_brought_and_the_last_season_can_be_claimed_below_them()
    {
        using var town = TestSeason.Town();
        var tab = OpenTab(town);
        tab.Press("_seasonTab");
        town.Line.Answer(new Packet.Account.AnsSeasonRoundInfo { roundInfo = Round(2, closesIn: Hour + 30) });
        town.Line.AnswerLast<Packet.SeasonInfo.ReqSeasonInfo>(Standing);
        Assert.Equal("1|3|80|169|2|9|1h 30s left|3|Still to come|Last round|Still to come", tab.Reads("_roundScroll"));

        town.TakeSent();
        tab.Press("_preseason.rewardRecvButton");
        town.Line.Answer(new Packet.SeasonReward.AnsSeasonReward { reward = new(cash: 30) });
        tab.Press("_preseason.rewardRecvButton");
        town.Run(4);
        Assert.Equal(("lb/reward", "Last season|Silver|1|30|Taken"), (town.TakePaths(), tab.Reads("_preseason.body")));
    }

    [Fact]
    public void An_open_tab_follows_the_turn_of_the_season()
    {
        using var town = TestSeason.Town();
        var tab = OpenTab(town);
        town.Skip(2 * Hour + 1);
        town.Run(0.5f);
        Assert.Equal("Season 4 begins in", tab.Reads("_limitTimeTitle"));
        Assert.Contains("No round is being fought", tab.Reads());
        tab.Press("_seasonTab");
        Assert.DoesNotContain("left", tab.Reads("_roundScroll")); // for two hours

        town.Skip(Hour);
        town.Run(0.5f);
        town.Line.AnswerLast<Packet.Account.ReqSeasonRoundInfo>(
            new Packet.Account.AnsSeasonRoundInfo { roundInfo = Round(1), tierPoint = 300 });
        Assert.Equal(("Round 1 (1h left)", "300"), (tab.Reads("_roundLabel"), tab.Reads("_tierPoint")));
    }

    [Fact]
    public void The_leaderboard_asks_sparingly_pays_the_reward_once_and_closes_with_the_season()
    {
        using var town = TestSeason.Town();
        var page = Page("ui_leaderBoard");
        page.Show();
        town.Line.Answer(Standing);
        page.Press("_tglTierRank");
        town.Line.Answer(Group);
        page.Press("_tglSeason");
        page.Press("_tglTierRank");
        page.Press("_tglSeason");
        Assert.Equal("lb/season lb/group", town.TakePaths());
        Assert.Equal(
            "Last season|Silver|1|610|Place 12|Reward of season 2|30|Take|Season 3|Silver|2|460|Place 40",
            page.Reads("_seasonHorizontalLayoutGroup"));

        int gems = My.GetCash();
        var card = page.Object.GetInChildren<UI2D_LeaderBoard_Season_Item>()!;
        card.Press("_btnReceive");
        card.Press("_btnReceive");
        town.Line.Answer(new Packet.SeasonReward.AnsSeasonReward { reward = new(cash: 30) });
        Assert.Equal(("lb/reward", gems + 30), (town.TakePaths(), My.GetCash()));
        Assert.EndsWith("The reward is yours already.", card.Reads());

        town.Skip(2 * Hour + 1);
        town.Run(0.5f);
        Assert.False(page.isShow);
    }

    [Fact]
    public void The_guide_lists_tiers_from_nothing_to_no_end()
    {
        using var town = TestSeason.Town();
        var guide = Director.ui.GetUI<UI2D_RankGuide>("ui_rankGuide")!;
        guide.Show(UI2D_RankGuide.Type.SeasonReward);
        Assert.StartsWith("0 ~ 99|5|100 ~ 199|10|", guide.Reads("_seasonScroll"));
        guide.GetUIComponent<ScrollView>("_seasonScroll")!.NormalizedY = 0;
        town.Run();
        Assert.Contains("4,500 ~ |250", guide.Reads("_seasonScroll"));
        guide.Press("_roundTab");
        Assert.Contains("|1|100|200|2|90|184|", guide.Reads());
    }

    [Fact]
    public void A_match_result_sums_the_gems_of_its_tier_and_of_those_on_the_way()
    {
        using var town = TestSeason.Town();
        var page = Director.ui.GetUI<UI2D_PVPMatchResult>("ui_pvpMatchResult")!;
        page.Show(true, 999, null);
        Assert.False(page.isShow);
        page.Show(true, 4, [new() { tier = 4, cash = 10 }, new() { tier = 3, cash = 5 }, new() { tier = 4, cash = 2 }]);
        Assert.Equal("Tier reward|12|For the tiers on the way|5", page.Reads("_rewardMain"));
        page.Press("_button");
        town.Run(1);
        Assert.Contains("17", Page("ui_receivePopup").Reads());
    }
}
