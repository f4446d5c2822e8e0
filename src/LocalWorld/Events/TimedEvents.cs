/*
 * Carries a player's event progress from battle to closing. Count adds pennants to the entries of
 * Account.Events, and EventDesk spends them on boxes. Next picks the event that closes first and
 * hands out Close as the action for that time. Close removes the entry, which lets Next move on to
 * the following event.
 */
using Orvo.Game;
using static Orvo.Game.OrvoC;

namespace Orvo.LocalWorld;

/// <summary>Gives pennants for battles, and posts what was earned and not taken when an event closes.</summary>
sealed class TimedEvents : Feature
{
    /// <summary>
    /// Setting "sections" replaces all points: the first so many sections become full and the
    /// others empty.
    /// </summary>
    public override IEnumerable<(string Word, Func<string, Order> Read)> Orders =>
    [
        ("pennants", Order.Player(Order.Number, (me, _, count) => me.JoinEvent(Running()).Pennants = count)),
        ("sections", Order.Player(Order.Number, (me, _, count) => me.JoinEvent(Running()).Points =
            EventRules.SectionsOf(Running()).Take(count).ToDictionary(row => row.id, row => row.requiredSectionPointValue))),
    ];

    /// <summary>
    /// Events whose row is no longer in the table are passed over, and null means that nothing is
    /// left to close.
    /// </summary>
    public override Due? Next(Account me) =>
        me.Events.Keys.Select(EventDataCollection.inst.First).OfType<EventData>().MinBy(row => row.closeDate) is { } first
            ? new Due(NetTimer.ToSec(first.closeDate), () => Close(me, first))
            : null;

    public override void Count(Account me, Fought battle, PacketAnsWeb answer)
    {
        if (!BattleHelper.IsEventBattle(battle.Type))
            return;
        foreach (var (id, claimed) in battle.EventPoints)
        {
            // The start of the battle decides, so a battle begun in time still counts if the event
            // ends during it. The client's claim is cut to what the battle could have earned.
            if (claimed > 0 && EventDataCollection.inst.First(id) is { } row && EventRules.IsInPlay(row, battle.Began))
                me.JoinEvent(row).Pennants += int.Min(claimed, MostPennants(row, battle));
        }
        if (answer is Packet.InvadePVP.AnsEnd raid)
            raid.eventInfos = [.. EventRules.Current(Now).Select(row => me.ProgressIn(row).ToRecord(row))];
    }

    static int MostPennants(EventData row, Fought battle)
    {
        // Only in single battles is the enemy looked up as a stage of the world map; otherwise the
        // difficulty is null.
        var stage = battle.Type == BattleType.Single ? DataHelper.GetWorldmapData((uint)battle.Enemy) : null;
        return (battle.Stars > 0 ? row.winPoint : row.losePoint) + row.hqDestroyPoint
            + EventRules.MarkedBuildings(row, (int?)stage?.difficultyType) * row.eventBuildingDestroyPoint;
    }

    /// <summary>
    /// Closes an event for a player and posts the rewards that were not taken. Pennants that are left over are lost.
    /// </summary>
    static void Close(Account me, EventData row)
    {
        var progress = me.ProgressIn(row);
        var forgotten = EventRules.SectionsOf(row)
            .Where(section => progress.IsFull(section) && !progress.TakenSections.Contains(section.id))
            .SelectMany(section => EventRules.Rewards(section.eventRewardId));
        // The reward for finished groups is added only if it was not taken. A reward without a
        // parcel is skipped, and letters bear the closing date, however late this runs.
        foreach (var reward in forgotten.Concat(progress.IsTaken ? [] : progress.TotalRewards(row)))
        {
            if (ParcelOf(reward) is { } parcel)
                me.Mail("POST_EVENT", parcel, reward.rewardValue, NetTimer.ToSec(row.closeDate));
        }
        me.Events.Remove(row.id);
    }

    /// <summary>The parcel in which the post sends a reward; null where the table has none for it.</summary>
    public static PostItemData? ParcelOf(EventRewardData reward) => EventRules.GoodsOf(reward) switch
    {
        (RewardType.Resource, var resource, _) => Parcels.Find(POST_ITEM_TYPE.GOLD + (int)resource),
        (RewardType.Materia, var id, _) => Parcels.Find(POST_ITEM_TYPE.MATERIAL, id),
        (RewardType.Equipment, var id, _) => Parcels.Find(POST_ITEM_TYPE.EQUIPMENT_ITEM, id),
        _ => Parcels.Find(POST_ITEM_TYPE.RANDOM_BOX, reward.rewardId),
    };

    static EventData Running() =>
        EventRules.Current(Now).Find(row => EventRules.IsStarted(row, Now)) ?? throw Order.None("event at this date");
}
