using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>Tier points, the rewards of finished rounds, and the change of seasons.</summary>
sealed class RankedSeasons : Feature
{
    public Leagues Leagues => field ??= new Leagues(Realm);

    public override IEnumerable<(string Word, Func<string, Order> Read)> Orders =>
    [
        ("tier", Order.Player(Order.Number, (me, _, points) => Place(me, points))),
        ("round", Order.Player(ReadScore, (me, _, score) => SetScore(me, score.Points, score.Battles))),
    ];

    /// <summary>Finds the player's unpaid round or season. A round is always paid before its season changes.</summary>
    public override Due? Next(Account me)
    {
        if (me.UnpaidRound != 0)
        {
            var round = Calendar.Round(me.UnpaidRound);
            return new Due(round.Ends, () => PayRound(me, round));
        }
        var season = me.Season == 0 ? Calendar.SeasonAt(long.Max(me.Registered, Calendar.Born)) : Calendar.Season(me.Season);
        return new Due(season.NextOpens, () => Turn(me, season));
    }

    /// <summary>
    /// Adds season and tier to answers. Every kind of search needs them, because the client overwrites its own with the answer's.
    /// </summary>
    public override void Tell(Account me, PacketAnsWeb answer)
    {
        var season = Calendar.SeasonAt(Now);
        var tier = new Wire.SeasonTierInfo { tierPoint = me.TierPoints };
        switch (answer)
        {
            case Packet.Account.AnsUserInfo login:
                (login.curr_season, login.next_season) = (season.ToRecord(Now), season.Next.ToRecord(Now));
                (login.curr_stier, login.prev_stier) = (tier, new() { tierPoint = me.LastSeason?.TierPoints ?? 0 });
                login.roundInfo = RoundRecord(me);
                break;
            case Packet.Account.AnsSeasonRoundInfo round:
                (round.curr_season, round.next_season) = (season.ToRecord(Now), season.Next.ToRecord(Now));
                break;
            case Packet.InvadePVP.AnsMatch search:
                (search.curr_season, search.stier) = (season.ToRecord(Now), tier);
                search.t_stier = new() { tierPoint = Roster.Find(search.t_uid)?.TierPoints(Calendar, Now) ?? 0 };
                break;
            case Packet.RankPVP.AnsEnd end:
                (end.curr_season, end.stier, end.totalZephCoin) = (season.ToRecord(Now), tier, me.Coins);
                end.roundInfo = RoundRecord(me);
                break;
        }
    }

    /// <summary>
    /// The record of the current round. It has a place from the player's first battle on; places count from 0 here.
    /// </summary>
    public Wire.SeasonRoundInfo RoundRecord(Account me)
    {
        var round = Calendar.RoundAt(Now);
        var score = Leagues.ScoreOf(me, round);
        int[] places = [.. me.RoundPlaces];
        if (me.UnpaidRound == round.Id)
            places[round.Number - 1] = Leagues.PlaceOf(me, round, Now);
        return new()
        {
            seasonRound = round.Number, closeTime = round.Ends, roundPoint = score.Points, battleCnt = score.Battles,
            roundRank = [.. places.Select(place => place - 1)], seasonGroup = score.League,
        };
    }

    /// <summary>Adds the points of a battle to the round. Only the first battles of a round count.</summary>
    public void AddRoundPoints(Account me, int points)
    {
        var score = Leagues.ScoreOf(me, Calendar.RoundAt(Now));
        if (score.Battles < Constants.RANK_RECORD_BATTLE_COUNT)
            SetScore(me, score.Points + points, score.Battles + 1);
    }

    /// <summary>Adds tier points. Each tier that is reached for the first time in the season sends its gems by post.</summary>
    /// <returns>The change of the points, which never fall below 0.</returns>
    public static int AddTierPoints(Account me, int points, long time)
    {
        int change = int.Max(points, -me.TierPoints);
        me.TierPoints += change;
        uint reached = DataHelper.GetTierData(me.TierPoints).id;
        while (DataHelper.GetNextTierData(me.RewardedTier) is { } tier && tier.id <= reached)
        {
            MailGems(me, "POST_TIER", tier.rankTierRewardValue, time);
            me.RewardedTier = tier.id;
        }
        return change;
    }

    /// <summary>
    /// Stores the player's score of the current round. In the break between seasons it does nothing, as the last round has ended.
    /// </summary>
    void SetScore(Account me, int points, int battles)
    {
        var round = Calendar.RoundAt(Now);
        if (Now >= round.Ends)
            return;
        Store.SetScore(round, Leagues.ScoreOf(me, round) with { Points = points, Battles = battles });
        me.UnpaidRound = round.Id;
    }

    void PayRound(Account me, Round round)
    {
        int place = Leagues.PlaceOf(me, round, round.Ends);
        (me.UnpaidRound, me.RoundPlaces[round.Number - 1]) = (0, place);
        me.Coins += RankingHelper.GetZephCoinByGroupRank(place);
        AddTierPoints(me, RankingHelper.GetTierPointByGroupRank(place), round.Ends);
    }

    /// <summary>Moves an account to the next season: the closed one becomes the previous record, and the tier falls.</summary>
    static void Turn(Account me, Season closed)
    {
        if (me.LastSeason is { IsClaimed: false } forgotten)
            MailGems(me, "POST_SEASON", forgotten.Reward, closed.NextOpens);
        var tier = DataHelper.GetTierData(me.TierPoints);
        bool hasFought = me.RoundPlaces.Any(place => place > 0);
        me.LastSeason = hasFought ? new PastSeason(closed.Number, me.TierPoints, tier.rankSeasonTierRewardValue) : null;
        (me.Season, me.RoundPlaces) = (closed.Next.Number, new int[Calendar.RoundsInSeason]);
        Place(me, DataHelper.GetTierData(tier.seasonResetRelocation)!.minMMRPoint);
        SeasonPass.End(me, closed.NextOpens);
    }

    /// <summary>
    /// Sets the points with which the season begins. Their tier counts as rewarded, so only higher ones bring gems.
    /// </summary>
    static void Place(Account me, int points) => (me.TierPoints, me.RewardedTier) = (points, DataHelper.GetTierData(points).id);

    static void MailGems(Account me, string text, int gems, long time)
    {
        if (gems > 0)
            me.Mail(text, Parcels.Find(POST_ITEM_TYPE.CASH)!, gems, time);
    }

    /// <summary>Reads points and a number of battles, such as "9000:10".</summary>
    static (int Points, int Battles) ReadScore(string text) => text.Split(':') is [var points, var battles]
        ? (Order.Number(points), Order.Number(battles))
        : (Order.Number(text), 1);
}
