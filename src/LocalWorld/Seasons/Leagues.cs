using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// Decides who plays against whom in a round. A league is a level of the lighthouse; its group is its players, filled up with
/// computer captains. Groups are worked out from the scores and from <see cref="Fortune"/>, so a finished round never changes.
/// </summary>
sealed class Leagues(Realm realm)
{
    const int Lowest = 3, Highest = 10;

    /// <summary>The points that stars and time bring a captain in a clean victory, besides those for the buildings.</summary>
    const int BasePar = 590;

    /// <summary>How far the number of a captain's battles in a round may differ from what his skill suggests.</summary>
    const int BattleSpread = 2;

    /// <summary>How far the points of a captain's battle may differ from his skill, as a share of par.</summary>
    const float FormSpread = 0.15f;

    IReadOnlyList<CrewCaptain> Captains => realm.Roster.Captains;

    /// <summary>
    /// The player's score in a round. Higher tiers play in higher leagues, and the first battle fixes the league for that round.
    /// </summary>
    public Score ScoreOf(Account me, Round round)
    {
        int above = DataHelper.GetTierData(me.TierPoints).rankType switch
        {
            RANK_TYPE.BRONZE => 0,
            RANK_TYPE.SILVER or RANK_TYPE.GOLD => 1,
            _ => 2,
        };
        return realm.Store.ScoreOf(round, me.Uid) ?? new Score(me.Uid, int.Clamp(me.HQ().level + above, Lowest, Highest));
    }

    /// <summary>Draws an opponent: a captain or another player who has the league's lighthouse.</summary>
    public Islander DrawOpponent(Account me, Round round)
    {
        int league = ScoreOf(me, round).League;
        List<Islander> candidates =
        [
            .. Captains.Concat<Islander>(realm.Roster.Players.OrderBy(player => player.Uid))
                .Where(other => other.Lighthouse == league && other.Uid != me.Uid),
        ];
        return candidates[Fortune.Of("opponent", me.Uid, me.RankedBattles).Range(0, candidates.Count)];
    }

    /// <summary>
    /// The player's group as it stands at a time, best first. It includes the player even before the first battle.
    /// </summary>
    public List<Score> GroupOf(Account me, Round round, long time)
    {
        var own = ScoreOf(me, round);
        var players = realm.Store.ScoresOf(round, own.League);
        if (!players.Contains(own))
            players.Add(own);
        int par = ParOf(own.League);
        var captains = Captains.OrderBy(captain => int.Abs(captain.Lighthouse - own.League))
            .ThenBy(captain => Fortune.Of("group", captain.Uid, round.Id, own.League).Next())
            .Take(Constants.RANK_MAX_GROUP_PLAYERS - players.Count)
            .Select(captain => Play(captain, new Score(captain.Uid, own.League), round, par, time));
        return [.. players.Concat(captains).OrderByDescending(score => score.Points).ThenBy(score => score.Uid)];
    }

    /// <summary>The player's place in the group, from 1.</summary>
    public int PlaceOf(Account me, Round round, long time) =>
        GroupOf(me, round, time).FindIndex(score => score.Uid == me.Uid) + 1;

    /// <summary>Roughly the points that a three-star victory in the league brings.</summary>
    public int ParOf(int league)
    {
        var town = Captains.First(captain => captain.Lighthouse == league).Buildings;
        return BasePar + PointsFor(town.Where(building => BattleProcedure.IsDestBuilding(building.data)));
    }

    /// <summary>The most points that a battle with so many stars can bring against a town.</summary>
    public static int MostPoints(int stars, IEnumerable<OwnBuildingInfo> town) =>
        Constants.RANK_SCORE_STAR.ElementAtOrDefault(stars - 1)
        + PointsFor(town) + (int)(Constants.BATTLE_LIMIT_TIME * Constants.RANK_SCORE_TIME);

    static int PointsFor(IEnumerable<OwnBuildingInfo> ruins) => Constants.RANK_SCORE_BUILDING * ruins.Sum(each => each.level);

    /// <summary>Adds the battles that a captain has fought in a round up to a time.</summary>
    static Score Play(CrewCaptain captain, Score score, Round round, int par, long time)
    {
        var dice = Fortune.Of("round", captain.Uid, round.Id);
        int most = Constants.RANK_RECORD_BATTLE_COUNT;
        int battles = int.Min((int)(most * captain.Skill) + dice.Range(-BattleSpread, BattleSpread + 1), most);
        for (int i = 0; i < battles; i++)
        {
            long foughtAt = round.Begins + dice.Range(0, (int)(round.Ends - round.Begins));
            int points = (int)(par * (captain.Skill + dice.Range(-FormSpread, FormSpread)));
            if (foughtAt <= time)
                score = score with { Points = score.Points + points, Battles = score.Battles + 1 };
        }
        return score;
    }
}
