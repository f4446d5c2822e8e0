/*
 * Answers a player's requests about rankings and pays out the season's reward. StandingsAt builds
 * and sorts a list of captains and players for a given moment, and OwnPlace searches it for the
 * player. TopRecord turns a standing into a row of the answer, and GroupRecord adds the round's
 * score to such a row. Claim stands apart from these and works on the account's LastSeason.
 */
using Orvo.Game;
using static Orvo.Game.Packet.Leaderboard;

namespace Orvo.LocalWorld;

/// <summary>
/// The player's group, the top list, the player's standing in round and season, and the previous season's reward.
/// </summary>
sealed class LeaderboardDesk : Desk
{
    /// <summary>
    /// Limits the rows that are sent, not the search for the player's own place, which can be
    /// beyond it.
    /// </summary>
    const int TopPlaces = 100;

    /// <summary>
    /// Points are kept beside the islander because those of a past season differ from the current
    /// ones.
    /// </summary>
    readonly record struct Standing(Islander Who, int TierPoints);

    /// <summary>
    /// A cache of the guilds that this request has read, by their ids: a list names the same few again and again.
    /// </summary>
    readonly Dictionary<long, Guild?> guilds = [];

    RankedSeasons Seasons => Realm.Get<RankedSeasons>();

    public Packet.Account.AnsSeasonRoundInfo Round(Packet.Account.ReqSeasonRoundInfo ask) =>
        new() { roundInfo = Seasons.RoundRecord(Me), tierPoint = Me.TierPoints, zephCoin = Me.Coins, guideQuestInfos = Quests() };

    /// <summary>
    /// The rank in the group is the position in the sequence that GroupOf returns; nothing is
    /// sorted here.
    /// </summary>
    public AnsInvadePVPTierRankers Group(ReqInvadePVPTierRankers ask) =>
        new() { ranks = [.. Seasons.Leagues.GroupOf(Me, Calendar.RoundAt(Now), Now).Select(GroupRecord)] };

    /// <summary>
    /// One list serves both the rows and the player's own place, so the two agree. The own row is
    /// filled even for a player who is not in the list, with place 0.
    /// </summary>
    public AnsInvadePVPTopRankers Top(ReqInvadePVPTopRankers ask)
    {
        var all = StandingsNow();
        return new()
        {
            ranks = [.. all.Take(TopPlaces).Select((standing, index) => TopRecord(standing, index + 1))],
            me = TopRecord(new Standing(new PlayerIslander(Me, Realm), Me.TierPoints), OwnPlace(all)),
        };
    }

    /// <summary>
    /// The previous place is not stored but worked out again from the standings at that season's
    /// close, so an answer with a LastSeason builds two lists.
    /// </summary>
    public Packet.SeasonInfo.AnsSeasonInfo Standings(Packet.SeasonInfo.ReqSeasonInfo ask) => new()
    {
        curr_season_rank =
            new() { season = Calendar.SeasonAt(Now).Number, tierPoint = Me.TierPoints, rank = OwnPlace(StandingsNow()) },
        prev_season_rank = Me.LastSeason is not { } last ? null : new()
        {
            season = last.Number, tierPoint = last.TierPoints, rank = OwnPlace(StandingsAtTheEndOf(Calendar.Season(last.Number))),
            canBeRewarded = !last.IsClaimed, rwValue = last.Reward,
        },
    };

    public Packet.SeasonReward.AnsSeasonReward Claim(Packet.SeasonReward.ReqSeasonReward ask)
    {
        // Refuses when there is no previous season, when its reward was already claimed, or when
        // the request names another season. The null check comes first, so Number is read only
        // from an existing result.
        Refusal.Unless(Me.LastSeason is { IsClaimed: false } && Me.LastSeason.Number == ask.SEASON);
        Me.LastSeason = Me.LastSeason with { IsClaimed = true };
        // The initializers run in order, so the gems are received before Money is read for the
        // answer.
        return new() { reward = Me.ReceiveGems(Me.LastSeason.Reward).ToMoney(), money = Money };
    }

    List<Standing> StandingsNow() => StandingsAt(Now, static player => player.TierPoints);

    /// <summary>
    /// Players count with the points saved in their LastSeason, or 0 without one, since TierPoints
    /// has moved on to the current season.
    /// </summary>
    List<Standing> StandingsAtTheEndOf(Season season) =>
        StandingsAt(season.Closes, static player => player.LastSeason?.TierPoints ?? 0);

    /// <summary>The captains whose level allows ranked battles and the players who have fought, the best first.</summary>
    List<Standing> StandingsAt(long time, Func<Account, int> pointsOf)
    {
        // Captains have their points computed for the given time, whereas players bring theirs
        // through pointsOf.
        var captains = Roster.Captains.Where(captain => captain.Level >= Constants.REQUIRED_PVP_USER_LEVEL)
            .Select(captain => new Standing(captain, captain.TierPoints(Calendar, time)));
        var players = Store.Fighters(Calendar.SeasonAt(time), Roster.MostPlayers).Select(Roster.FindListedPlayer)
            .Select(player => new Standing(player, pointsOf(player.Account)));
        // Equal points are ordered by uid, the lower first, so ties get separate places that do
        // not change from one request to the next.
        return [.. captains.Concat(players).OrderByDescending(each => each.TierPoints).ThenBy(each => each.Who.Uid)];
    }

    /// <summary>The player's place, from 1; 0 for a player who has not fought.</summary>
    int OwnPlace(List<Standing> all) => all.FindIndex(each => each.Who.Uid == Me.Uid) + 1;

    /// <summary>
    /// Takes the shared columns from TopRecord and adds the round's points and battles. The index
    /// counts from 0, the rank from 1.
    /// </summary>
    Wire.SeasonGroupRanker GroupRecord(Score score, int index)
    {
        var who = Roster.FindListed(score.Uid);
        var row = TopRecord(new Standing(who, who.TierPoints(Calendar, Now)), index + 1);
        return new()
        {
            rank = row.rank, uid = row.uid, nick = who.Name, lv = row.lv, tp = row.tp, gn = row.gn, ei = row.ei,
            rp = score.Points, btCnt = score.Battles,
        };
    }

    Wire.SeasonTopRanker TopRecord(Standing standing, int place)
    {
        var who = standing.Who;
        long id = Store.GuildOf(who.Uid);
        // The test is for the key, not the value, so a guild that was not found is remembered as
        // null and not looked up again.
        if (!guilds.TryGetValue(id, out var guild))
            guilds[id] = guild = Store.FindGuild(id);
        return new()
        {
            rank = place, uid = who.Uid, nick = who.Name, lv = who.Level, tp = standing.TierPoints,
            gn = guild?.Name ?? PK.null_str, ei = guild?.Emblem ?? 0,
        };
    }
}
