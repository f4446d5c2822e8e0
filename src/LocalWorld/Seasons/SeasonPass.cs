/*
 * Turns reported battles into points on the season's ladder and posts the rewards reached along
 * it. Count adds the points of the missions that a battle meets, and Tell copies the pass into the
 * answers that show it. Rewards go from Receivable to Send, which notes each claim in the account.
 * End settles the account's points, pass and claims before the next ladder starts.
 */
using Orvo.Game;
using static Orvo.Game.MISSION_TYPE;
using static Orvo.Game.OrvoC;

namespace Orvo.LocalWorld;

/// <summary>The points that battles earn for the season's ladder, and the rewards along it, which all go by post.</summary>
sealed class SeasonPass : Feature
{
    public override IEnumerable<(string Word, Func<string, Order> Read)> Orders =>
    [
        ("pass", Order.Player(text => text, (me, _, _) => me.HasSeasonPass = true)),
        ("passpoints", Order.Player(Order.Number, (me, _, points) => me.PassPoints = points)),
    ];

    /// <summary>
    /// No met mission is remembered, so the same one earns its score again in the next battle that
    /// meets it.
    /// </summary>
    public override void Count(Account me, Fought battle, PacketAnsWeb answer)
    {
        me.PassPoints += PointsOf(me, battle);
        int[] met = [.. MissionsMet(me, battle).Select(mission => (int)mission.id)];
        if (answer is Packet.InvadePVP.AnsEnd raid)
            raid.season_missions = met;
        else if (answer is Packet.RankPVP.AnsEnd ranked)
            ranked.season_missions = met;
    }

    /// <summary>
    /// The points are those at the time of the call, so a battle's own are included only if Count
    /// has run before.
    /// </summary>
    public override void Tell(Account me, PacketAnsWeb answer)
    {
        var pass = new Wire.SeasonPassInfo { pass = me.HasSeasonPass, point = me.PassPoints };
        switch (answer)
        {
            case Packet.Account.AnsUserInfo login:
                (login.season_pass, login.season_mission_rewards) = (pass, me.PassClaims.ToInts());
                break;
            case Packet.SeasonMissionReward.AnsSeasonMissionReward claim:
                (claim.season_pass, claim.season_mission_rewards) = (pass, me.PassClaims.ToInts());
                break;
            case Packet.SeasonMissionJump.AnsSeasonMissionJump jump:
                jump.season_pass = pass;
                break;
            case Packet.InvadePVP.AnsEnd raid:
                raid.season_pass = pass;
                break;
            case Packet.RankPVP.AnsEnd ranked:
                ranked.season_pass = pass;
                break;
            case Packet.Shop.AnsBuyProduct purchase:
                purchase.season_pass = pass;
                break;
        }
    }

    /// <summary>
    /// The pass points that a battle earns if it is reported now. This changes nothing, so other features may ask as well.
    /// </summary>
    public int PointsOf(Account me, Fought battle) => MissionsMet(me, battle).Sum(mission => mission.score);

    public bool IsOnSale(Account me) =>
        SeasonPassRules.IsOnSale(me.HasSeasonPass, me.Level(), Calendar.SeasonAt(Now).Closes - Now);

    public static List<BattleMissionRewardData> Receivable(Account me) =>
        SeasonPassRules.Receivable(me.PassPoints, me.HasSeasonPass, me.PassClaims);

    /// <summary>
    /// This does not test whether the reward is due, so callers take it from Receivable. Noting the
    /// claim keeps it from being found there again.
    /// </summary>
    public static void Send(Account me, BattleMissionRewardData reward, long time)
    {
        var parcel = reward.missionRewardType switch
        {
            MISSION_REWARD_TYPE.GEM => Parcels.Find(POST_ITEM_TYPE.CASH),
            MISSION_REWARD_TYPE.EQUIPMENT => Parcels.Find(POST_ITEM_TYPE.EQUIPMENT_ITEM, reward.missionRewardId),
            MISSION_REWARD_TYPE.MATERIAL => Parcels.Find(POST_ITEM_TYPE.MATERIAL, reward.missionRewardId),
            _ => Parcels.Find(POST_ITEM_TYPE.RANDOM_BOX, reward.missionRewardId),
        };
        me.Mail("POST_PASS", parcel!, reward.missionRewardValue, time);
        me.PassClaims.Add(reward.id);
    }

    /// <summary>Ends the season's pass: sends the rewards that were reached, and begins the ladder anew.</summary>
    public static void End(Account me, long time)
    {
        // Sending comes first, because Receivable needs the old points, pass and claims.
        Receivable(me).ForEach(reward => Send(me, reward, time));
        (me.HasSeasonPass, me.PassPoints, me.PassClaims) = (false, 0, []);
    }

    /// <summary>
    /// The pattern joins the three battle types before the season is tested, so plunder and revenge
    /// need an open season as well. Otherwise the list is empty and the battle earns 0 points.
    /// </summary>
    List<BattleMissionData> MissionsMet(Account me, Fought battle) =>
        battle.Type is BattleType.Plunder or BattleType.Revenge or BattleType.Ranked && Calendar.SeasonAt(Now).IsOpenAt(Now)
            ? DataHelper.GetBattleMissionDataList().FindAll(each => (me.HasSeasonPass || !each.isPremium) && Meets(battle, each))
            : [];

    /// <summary>
    /// Limits are inclusive: for a timeValue of 60, a victory with 60 seconds left is enough and
    /// one with 59 is not. For defences, timeValue is a number of buildings.
    /// </summary>
    static bool Meets(Fought battle, BattleMissionData mission) => mission.missionType switch
    {
        PVP_WIN => battle.Stars > 0,
        REVENGE_BATTLE => battle.Type == BattleType.Revenge,
        DESTROY_DEFENSE_BUILDING => battle.DefencesDestroyed >= mission.timeValue,
        REMAIN_TIME_AFTER_VICTORY => battle.Stars > 0 && battle.SecondsLeft >= mission.timeValue,
        _ => false,
    };
}
