using Orvo.Runtime;
using static Orvo.Game.Packet.Account;
using static Orvo.Game.Packet.Leaderboard;
using static Orvo.Game.Tests.TestSeason;
using static Orvo.Game.Tests.TestTown;
using AnsSeasonInfo = Orvo.Game.Packet.SeasonInfo.AnsSeasonInfo;
using AnsSeasonReward = Orvo.Game.Packet.SeasonReward.AnsSeasonReward;

namespace Orvo.Game.Tests;

/// <summary>Tests how the client follows seasons and rounds, and what it tells the player of them.</summary>
public sealed class SeasonTurnTests
{
    static UIBase Popup => Page("ui_seasonInfoPopup");
    static UIBase Notice => Page("ui_seasonRoundNotice");

    /// <summary>A town after the change to season 4, whose popup waits for the player's standing.</summary>
    static TestTown AtTheTurn()
    {
        var town = TestSeason.Town(ans => ans.roundInfo = Round(2, closesIn: 99 * Hour));
        town.Skip(3 * Hour + 1);
        town.Run(0.5f);
        Assert.Contains("lb/season", town.TakePaths());
        return town;
    }

    static void AnswerStanding(TestTown town, AnsSeasonInfo answer, RESULT_CODE result = RESULT_CODE.SUCCESS) =>
        town.Line.AnswerLast<Packet.SeasonInfo.ReqSeasonInfo>(answer, result);

    [Fact]
    public void Rewards_fall_with_the_place_and_no_place_brings_none()
    {
        using var town = new TestTown();
        int[] places = [-1, 0, 1, 2, 3, 30];
        Assert.Equal([0, 0, 100, 90, 80, 4], places.Select(RankingHelper.GetTierPointByGroupRank));
        Assert.Equal([0, 0, 200, 184, 169, 17], places.Select(RankingHelper.GetZephCoinByGroupRank));
    }

    [Fact]
    public void A_season_is_announced_once_and_only_from_the_level_that_takes_part()
    {
        using var town = TestSeason.Town(ans => ans.level = new() { total_exp = 0 }, isKnown: false);
        var (current, next, round) = (Ranking.curSeasonInfo, Ranking.nxtSeasonInfo, Ranking.roundInfo);
        town.Run(0.5f);
        Assert.Equal((false, false), (Ranking.isRankSeason, Popup.isShow));

        My.EarnExp(UserLevelHelper.GetLevelData(Constants.REQUIRED_PVP_USER_LEVEL)!.totalExp);
        town.RunUntil(static () => Director.ui.hasPopup);
        Assert.Equal((true, true), (Ranking.isRankSeason, Page("ui_lvUpPopup").isShow));
        Greetings.CloseNext();
        town.RunUntil(static () => Director.ui.hasPopup);
        Assert.True(Popup.isShow);

        int told = 0;
        Ranking.Initialize(current, next, round);
        Ranking.onChangeSeason += () => told++;
        town.Run(0.5f);
        Assert.Equal((true, 0), (Ranking.isRankSeason, told));
    }

    [Fact]
    public void A_season_comes_before_the_offer_of_the_day_also_if_a_frame_passes_before_the_first_step()
    {
        using var town = TestSeason.Town(isKnown: false);
        ((PretendedClock)town.Game.Stage.Clock).FrameLength = Clock.Step / 20;
        Director.ui.Announce(Announcement.Offer, static () => Director.ui.Show("ui_popupShop"));
        town.RunUntil(static () => Director.ui.hasPopup);
        Assert.Equal((true, false), (Popup.isShow, Page("ui_popupShop").isShow));
    }

    [Fact]
    public void A_round_that_ends_is_fetched_and_announced_with_what_it_brought()
    {
        using var town = TestSeason.Town();
        town.Skip(Hour + 1);
        town.Run(0.5f);
        town.Line.AnswerLast<ReqSeasonRoundInfo>(
            new AnsSeasonRoundInfo { roundInfo = Round(3) with { roundRank = [2, 1, -1, -1] }, tierPoint = 550, zephCoin = 184 });
        town.Run(1);
        Assert.Equal(("Round 3 begins!|+90|+184", 550, 184), (Notice.Reads(), My.curTierInfo.tierPoint, My.zephCoin));
        town.Run(2.5f);
        Assert.False(Notice.isShow);
    }

    [Fact]
    public void A_season_closes_and_the_next_one_begins_the_pass_anew()
    {
        using var town = TestSeason.Town(ans => ans.season_pass = new() { pass = true, point = 120 });
        town.Skip(2 * Hour + 1);
        town.Run(0.5f);
        town.Line.Answer(new AnsSeasonRoundInfo { roundInfo = Ranking.roundInfo, tierPoint = 600 });
        Assert.Equal("You dropped anchor in this tier.|Silver|1|OK|Season 3 is over", Popup.Reads());
        Assert.Equal((true, 120), (Ranking.isOffSeason, My.seasonPassInfo.point));

        town.Skip(Hour);
        town.Run(0.5f);
        Assert.Equal((true, 4, 0), (Ranking.isRankSeason, Ranking.curSeasonInfo.season, Ranking.nxtSeasonInfo.season));
        Assert.Equal((600, default), (My.preTierInfo.tierPoint, My.seasonPassInfo));
    }

    [Fact]
    public void A_game_that_stays_open_for_months_asks_which_season_it_is()
    {
        using var town = TestSeason.Town();
        town.Skip(999 * Hour);
        town.Run(0.5f);
        Assert.Equal((true, 4, 0), (Ranking.isOffSeason, Ranking.curSeasonInfo.season, Ranking.nxtSeasonInfo.season));

        long now = NetTimer.Now;
        town.Line.AnswerLast<ReqSeasonRoundInfo>(new AnsSeasonRoundInfo
        {
            roundInfo = Round(2),
            curr_season = new() { season = 9, name = "9", openTime = now - Hour, closeTime = now + Hour },
            next_season = new() { season = 10, name = "10", openTime = now + 2 * Hour, closeTime = now + 3 * Hour },
        });
        town.Run(0.5f);
        Assert.Equal((true, 9, true), (Ranking.isRankSeason, Ranking.curSeasonInfo.season, Popup.isShow));
        Assert.False(Notice.isShow);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the answer to a raid does not tell the season
    public void A_season_that_opens_during_a_battle_drops_the_old_claims_and_keeps_the_new_points(bool isTold)
    {
        using var town = TestSeason.Town(ans => ans.season_mission_rewards = [1, 2]);
        ((PretendedClock)town.Game.Stage.Clock).Advance(TimeSpan.FromSeconds(3 * Hour + 1));
        NetTimer.Update();
        if (isTold)
            Ranking.UpdateSeasonInfo(Ranking.nxtSeasonInfo);
        else
            Ranking.CatchUp();
        Assert.Equal((4, 0), (Ranking.curSeasonInfo.season, My.sspReceivedRewards.Count));

        My.SetSeasonPass(new() { point = 10 });
        town.Run(0.5f);
        Assert.Equal((true, 10), (Popup.isShow, My.seasonPassInfo.point));
    }

    /// <summary>The pass ends with its season and closes the third deck, which the popup would still show.</summary>
    [Fact]
    public void On_the_chart_too_no_season_turns_while_a_battle_is_being_prepared()
    {
        using var town = TestSeason.Town(ans => ans.season_pass = new() { pass = true });
        My.formation.SelectDeck(2);
        Director.ChangeScene(OrvoC.Scenes.World);
        town.RunUntil(() => Director.curSceneKey == OrvoC.Scenes.World && !Director.sceneChanging);
        WorldScene.OpenPveMatch(1);
        town.Skip(4 * Hour);
        town.Run(0.5f);
        Assert.Equal(2, My.curDeckIndex);
        Director.ui.Hide("ui_match");
        town.Run(0.5f);
        Assert.Equal(0, My.curDeckIndex);
    }

    [Fact]
    public void Closing_the_opening_popup_claims_the_reward_once_and_then_asks_for_the_round()
    {
        using var town = AtTheTurn();
        int gems = My.GetCash();
        Assert.False(Popup.interactable);
        AnswerStanding(
            town, new() { prev_season_rank = new() { season = 3, tierPoint = 610, canBeRewarded = true, rwValue = 30 } });
        Assert.StartsWith("This is how far you sailed last season.|Silver|1|Reward of season 3|30|", Popup.Reads());

        Popup.Press("_btnConfirm");
        Popup.Hide();
        Assert.Equal(3, Assert.IsType<Packet.SeasonReward.ReqSeasonReward>(Assert.Single(town.TakeSent())).SEASON);
        town.Line.Answer(new AnsSeasonReward { reward = new(cash: 30) });
        town.Run(4);
        Assert.Equal(("acc/season_round_info", gems + 30), (town.TakePaths(), My.GetCash()));
        Assert.False(Ranking.prevSeasonRankInfo!.Value.canBeRewarded);
    }

    [Theory]
    [InlineData(RESULT_CODE.SUCCESS)]
    [InlineData(RESULT_CODE.ERROR)]
    [InlineData(null)]
    public void Without_a_previous_record_the_popup_tells_of_no_last_season_and_can_be_closed(RESULT_CODE? result)
    {
        using var town = AtTheTurn();
        if (result is { } code)
            AnswerStanding(town, new(), code);
        else
            town.Run(5);
        Assert.DoesNotContain("last season", Popup.Reads());
        Popup.Press("_btnConfirm");
        Assert.Equal((false, "acc/season_round_info"), (Popup.isShow, town.TakePaths()));
    }

    [Fact]
    public void A_list_is_asked_for_once_a_minute_and_stays_as_it_was_after_a_failure()
    {
        using var town = TestSeason.Town();
        List<string> told = [];
        void Ask() => Ranking.ReqGlobalRank((mine, list) => told.Add($"{mine?.rank} {list[0].nick}"));
        Ask();
        town.Line.Answer(new AnsInvadePVPTopRankers { ranks = [new() { rank = 1, nick = "Ann" }], me = new() { rank = 7 } });
        town.Skip(58);
        Ask();
        Assert.Equal("lb/comt/top", town.TakePaths());
        town.Skip(2);
        Ask();
        town.Line.Answer(new AnsInvadePVPTopRankers(), RESULT_CODE.ERROR);
        Assert.Equal("lb/comt/top", town.TakePaths());
        Assert.Equal(["7 Ann", "7 Ann", "7 Ann"], told);
    }
}
