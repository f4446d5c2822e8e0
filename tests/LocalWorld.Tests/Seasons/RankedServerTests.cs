using Orvo.Game;
using static Orvo.Game.Packet.RankPVP;
using static Orvo.Game.RESULT_CODE;
using ReqSeasonReward = Orvo.Game.Packet.SeasonReward.ReqSeasonReward;

namespace Orvo.LocalWorld.Tests;

public sealed class RankedServerTests : IDisposable
{
    readonly TestWorld world = new("town=Dagny");

    Caller Me => world.Me;

    public void Dispose() => world.Dispose();

    int LighthouseOf(long uid) => world.Host.Inspect(realm => realm.Roster.Find(uid)!.Lighthouse);

    [Theory]
    [InlineData(2, 0, 3)]
    [InlineData(5, 299, 5)]
    [InlineData(5, 300, 6)]
    [InlineData(5, 1499, 6)]
    [InlineData(5, 1500, 7)]
    [InlineData(9, 5000, 10)]
    public void The_opponent_has_the_lighthouse_of_the_league(int lighthouse, int tierPoints, int league)
    {
        world.Host.Order($"lighthouse={lighthouse}", $"tier={tierPoints}");
        var found = Me.Do(new ReqMatch());
        Assert.Equal((league, tierPoints), (LighthouseOf(found.t_uid), found.stier.tierPoint));
        Assert.EndsWith(" (AI)", found.t_nick);
        Assert.True(found.t_stier.tierPoint > 0);
    }

    [Fact]
    public void Lists_follow_the_battles_and_the_round_pay_of_a_player_who_is_away()
    {
        var other = world.NewCaller();
        long uid = other.LogIn().account.uid;
        world.Host.Order("town=Dagny", "tier=90000", "round=99999:9");
        int Listed() => Me.Do(new Packet.Leaderboard.ReqInvadePVPTopRankers()).ranks.Single(row => row.uid == uid).tp;

        Assert.Equal(90000, Listed());
        other.FightRanked(3);
        Assert.Equal(90030, Listed());
        world.WaitUntil(world.Round.Ends);
        Assert.Equal(90130, Listed());
    }

    [Fact]
    public void The_opponent_stays_until_a_report_and_the_league_until_the_round_ends()
    {
        world.Host.Order("lighthouse=5", "tier=290");
        long first = Me.BeginRanked(0).UID;
        Assert.Equal(ERROR, Me.Ask(new ReqStart { UID = first + 1 }).result);
        world.Wait(Calendar.Day);
        Assert.Equal(first, Me.Do(new ReqMatch()).t_uid);

        List<long> later = [];
        while (later.Count < 6)
        {
            Me.FightRanked(3);
            later.Add(Me.Do(new ReqMatch()).t_uid);
        }
        Assert.True(later.Distinct().Count() > 1);
        Assert.All(later, uid => Assert.Equal(5, LighthouseOf(uid)));
        world.WaitUntil(world.Round.Ends);
        Me.FightRanked(3);
        Assert.Equal(6, LighthouseOf(Me.Do(new ReqMatch()).t_uid));
    }

    [Fact]
    public void It_is_free_keeps_the_shield_and_needs_the_level()
    {
        world.Host.Order("item=211");
        Me.Do(new Packet.Packet_ItemInventory.ReqUseItemInventory { IDX = TestWorld.Shield8h, CNT = 1 });
        var before = world.Account;
        Me.FightRanked(3);
        var after = world.Account;
        Assert.Equal(before.Stock, after.Stock);
        Assert.Equal((before.ShieldEnd, 0), (after.ShieldEnd, after.History.Count));
        world.Host.Order("level=4");
        Assert.Equal(PLAYER_LV, Me.Ask(new ReqMatch()).result);
    }

    [Fact]
    public void Stars_bring_tier_points_and_the_first_victories_of_a_day_bring_coins()
    {
        int[] stars = [0, 1, 0, 0, 2, 3, 3, 3, 3];
        var ends = stars.Select(won => Me.FightRanked(won)).ToList();
        Assert.Equal([0, 10, -10, 0, 20, 30, 30, 30, 30], ends.Select(end => end.acquireTierPoint));
        Assert.Equal([0, 2, 0, 0, 4, 6, 6, 6, 0], ends.Select(end => end.acquireZephCoin));
        Assert.Equal((140, 24), (ends[^1].stier.tierPoint, ends[^1].totalZephCoin));
        world.Wait(Calendar.Day);
        Assert.Equal(2, Me.FightRanked(1).acquireZephCoin);
    }

    [Fact]
    public void Ten_battles_count_for_a_round_each_with_no_more_than_it_can_bring()
    {
        var forged = Me.BeginRanked(stars: 2, points: int.MaxValue);
        int levels = world.Host.Inspect(realm => realm.Roster.Find(forged.UID)!.Buildings.Sum(building => building.level));
        int most = 250 + 10 * levels + 180;
        Assert.Equal(most, Me.Do(forged).roundInfo.roundPoint);
        Assert.Equal(most, Me.FightRanked(1, points: -5).roundInfo.roundPoint);
        var last = Enumerable.Range(0, 9).Select(_ => Me.FightRanked(1, 100)).ToList()[^1].roundInfo;
        Assert.Equal((most + 800, 10), (last.roundPoint, last.battleCnt));
    }

    [Fact]
    public void A_report_counts_once_however_often_it_comes_and_also_across_the_end_of_a_round()
    {
        world.WaitUntil(world.Round.Ends - 10);
        var report = Me.BeginRanked(stars: 3, points: 500);
        for (int sent = 0; sent < 6; sent++)
        {
            report.TIME = 0;
            Assert.Equal(30, Me.Do(report).acquireTierPoint);
            world.Wait(5);
        }
        var round = Me.Do(new Packet.Account.ReqSeasonRoundInfo());
        int place = round.roundInfo.GetRoundRank(1);
        Assert.Equal((2, 0), (round.roundInfo.seasonRound, round.roundInfo.battleCnt));
        Assert.Equal(30 + RankingHelper.GetTierPointByGroupRank(place), round.tierPoint);
        Assert.Equal(10, world.Account.PassPoints);
    }

    [Fact]
    public void Captains_climb_through_the_week_and_two_players_of_a_league_see_the_same_group()
    {
        Me.FightRanked(2, 700);
        var other = world.NewCaller();
        other.LogIn();
        world.Host.Order("town=Dagny");
        Assert.Contains(other.Group(), row => row.uid == world.Account.Uid); // also before his first battle
        other.FightRanked(2, 700);

        var early = Me.Group();
        world.WaitUntil(world.Round.Ends - 1);
        var late = Me.Group();
        Assert.Equal(late, other.Group());
        Assert.Equal(Enumerable.Range(1, 30), late.Select(row => (int)row.rank));
        Assert.Equal(late.OrderByDescending(row => row.rp).ThenBy(row => row.uid), late);
        Assert.Contains(late, row => row is { ei: > 0 } && row.gn.EndsWith(" (AI)"));
        Assert.Equal(28, late.Count(row => row.nick.EndsWith(" (AI)")));
        Assert.All(early, row => Assert.InRange(late.Single(same => same.uid == row.uid).btCnt, row.btCnt, 10));
        Assert.True(late.Sum(row => row.rp) > early.Sum(row => row.rp));
    }

    /// <summary>Over a year of rounds, in all leagues.</summary>
    [Theory]
    [InlineData(10, 1.0, 1, 2)]
    [InlineData(10, 0.7, 5, 10)]
    [InlineData(6, 1.0, 9, 14)]
    [InlineData(3, 1.0, 19, 24)]
    public void Good_play_wins_a_group_and_little_play_does_not(int battles, double shareOfPar, int best, int worst)
    {
        long uid = world.Account.Uid;
        double mean = world.Host.Inspect(realm => Enumerable.Range(1, 52).Select(realm.Calendar.Round).Average(round =>
        {
            var (leagues, me) = (new Leagues(realm), realm.Store.Load(uid)!);
            var score = new Score(uid, League: 3 + round.Id % 8);
            realm.Store.SetScore(round, score with { Points = (int)(battles * shareOfPar * leagues.ParOf(score.League)) });
            return leagues.PlaceOf(me, round, round.Ends);
        }));
        Assert.InRange(mean, best, worst);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(4)]
    public void A_round_pays_what_the_notice_shows_and_pays_it_once(int number)
    {
        world.WaitUntil(world.Round.Season.Round(number).Ends - 1);
        world.Host.Order("round=6000:6");
        long place = Me.Group().Single(row => row.uid == world.Account.Uid).rank;
        Assert.InRange(place, 2, 29);
        for (int login = 0; login < 2; login++)
        {
            world.Wait(1);
            var told = Me.LogIn();
            Assert.Equal((4, place), (told.roundInfo.roundRank.Length, told.roundInfo.GetRoundRank(number)));
            Assert.Equal(3, told.roundInfo.roundRank.Count(rank => rank == -1));
            Assert.Equal(
                (RankingHelper.GetTierPointByGroupRank((int)place), RankingHelper.GetZephCoinByGroupRank((int)place)),
                (told.curr_stier.tierPoint, told.zephCoin));
        }
    }

    [Fact]
    public void In_the_break_a_victory_brings_coins_and_nothing_else()
    {
        world.WaitUntil(world.Round.Season.Closes - 1);
        var report = Me.BeginRanked(stars: 3, points: 500);
        world.Wait(1);
        var end = Me.Do(report);
        Assert.Equal(
            (6, 0, 0, 0, 1),
            (end.totalZephCoin, end.stier.tierPoint, end.roundInfo.battleCnt, end.season_pass.point, end.curr_season.season));
    }

    [Fact]
    public void A_tier_sends_its_gems_once_a_season()
    {
        world.Host.Order("tier=290");
        Array.ForEach([1, 0, 1], stars => Me.FightRanked(stars));
        Assert.Equal([10], world.Letters("POST_TIER"));
        world.WaitForNextSeason();
        world.Host.Order("round=99999:10");
        world.WaitUntil(world.Round.Ends);
        Assert.Equal(100, Me.Standing().curr_season_rank!.Value.tierPoint);
        Assert.Equal([10, 5], world.Letters("POST_TIER"));
    }

    [Fact]
    public void A_season_leaves_a_record_whose_reward_is_claimed_once_and_the_tier_falls()
    {
        Assert.Equal((null, 0), (Me.Standing().prev_season_rank, Me.Standing().curr_season_rank!.Value.rank));
        world.Host.Order("tier=1200", "round=99999:10");
        world.WaitUntil(world.Round.Season.Closes);
        var top = Me.Do(new Packet.Leaderboard.ReqInvadePVPTopRankers());
        Assert.Equal((100, 1300), (top.ranks.Length, top.me.tp));
        Assert.Equal(top.me, top.ranks[top.me.rank - 1]);

        world.WaitForNextSeason();
        var (login, last) = (Me.LogIn(), Me.Standing().prev_season_rank!.Value);
        Assert.Equal((2, 300, 1300), (login.curr_season.season, login.curr_stier.tierPoint, login.prev_stier.tierPoint));
        Assert.Equal((1, top.me.rank, true, 45), (last.season, last.rank, last.canBeRewarded, last.rwValue));
        Assert.Equal(ERROR, Me.Ask(new ReqSeasonReward { SEASON = 2 }).result);
        Assert.Equal(login.money.cash + 45, Me.Do(new ReqSeasonReward { SEASON = 1 }).money.cash);
        Assert.Equal(ERROR, Me.Ask(new ReqSeasonReward { SEASON = 1 }).result);

        world.WaitForNextSeason();
        Assert.Null(Me.Standing().prev_season_rank);
        Assert.Empty(world.Letters("POST_SEASON"));
    }

    [Fact]
    public void After_three_seasons_away_the_round_is_paid_the_reward_is_posted_and_the_tier_has_fallen_thrice()
    {
        world.Host.Order("tier=3450", "round=99999:10");
        var season = world.Round.Season;
        world.WaitUntil(season.Next.Next.NextOpens);
        Me.Standing();
        Assert.Equal((800, 200), (world.Account.TierPoints, world.Account.Coins)); // Genius, Master, Expert, Gold
        Assert.Equal([150], world.Letters("POST_SEASON"));
        Assert.Equal(season.Next.NextOpens, world.Account.Post[^1].Sent);
    }

    /// <summary>Each start of the server drops old scores, but not while somebody's place follows from them.</summary>
    [Fact]
    public void After_a_year_away_a_round_is_paid_by_the_place_that_it_had()
    {
        world.Host.Order("round=90000:10");
        var winner = world.NewCaller();
        winner.LogIn();
        world.Host.Order("town=Dagny", "round=99999:10");
        world.Wait(365 * Calendar.Day);
        Assert.Equal(RankingHelper.GetZephCoinByGroupRank(1), winner.LogIn().zephCoin);
        world.Restart();
        Assert.Equal(RankingHelper.GetZephCoinByGroupRank(2), Me.LogIn().zephCoin);
        world.Restart();
        Assert.Empty(world.Host.Inspect(realm => realm.Store.ScoresOf(realm.Calendar.Round(1), league: 5)));
    }

    [Fact]
    public void Seasons_end_alike_whether_the_player_asks_every_hour_or_once() => Assert.Equal(After(1), After(10 * 7 * 24));

    /// <summary>The account, the standing and the group after ten weeks in which the server got so many requests.</summary>
    static string After(int questions)
    {
        using var own = new TestWorld("town=Dagny", "luck=1", "tier=1240", "round=9000:9", "pass", "passpoints=310");
        for (int question = 0; question < questions; question++)
        {
            long span = 10 * Calendar.Week / questions;
            own.Host.Order($"skip={span}"); // without a frame, which would add its own time
            own.Me.Now += span;
            own.Me.Do(new Packet.Account.ReqSeasonRoundInfo());
        }
        Assert.Equal([45], own.Letters("POST_SEASON"));
        return $"{own.Books}\n{own.Me.Standing().curr_season_rank}\n{string.Join('\n', own.Me.Group())}";
    }

    [Fact]
    public void Another_player_can_be_the_opponent_and_loses_nothing()
    {
        var rival = world.Account;
        var other = world.NewCaller();
        other.LogIn();
        world.Host.Order("town=Dagny");
        for (int battles = 0; other.Do(new ReqMatch()).t_uid != rival.Uid; battles++)
        {
            Assert.InRange(battles, 0, 200);
            other.FightRanked(0);
        }
        Assert.Equal(30, other.FightRanked(3).acquireTierPoint);
        world.Host.Order($"as={rival.Nick}");
        Assert.Equal(rival.Write(), world.Account.Write());
    }

    [Fact]
    public void A_search_for_a_raid_carries_the_season_and_the_tier()
    {
        world.Host.Order("tier=1250");
        var found = Me.Do(new Packet.InvadePVP.ReqMatch());
        Assert.Equal((Me.LogIn().curr_season, 1250), (found.curr_season, found.stier.tierPoint));
    }
}
