namespace Orvo.Game;

/// <summary>The rules of events: their state at a second of the server's clock, and their rewards.</summary>
public static class EventRules
{
    /// <summary>The id of the rewards for an event's box that brought no points.</summary>
    public const uint ConsolationRewards = 3000;

    /// <summary>Whether an event is listed: from its announcement until it closes.</summary>
    public static bool IsCurrent(EventData row, long now) => IsBetween(row.promoteDate, row.closeDate, now);

    public static List<EventData> Current(long now) => EventDataCollection.inst.FirstRows().FindAll(row => IsCurrent(row, now));

    public static bool IsStarted(EventData row, long now) => IsBetween(row.startDate, row.closeDate, now);

    public static bool IsInPlay(EventData row, long now) => IsBetween(row.startDate, row.endDate, now);

    public static bool IsEnded(EventData row, long now) => NetTimer.ToSec(row.endDate) < now;

    public static bool IsEnded(EventSectionGroupData group, long now) => NetTimer.ToSec(group.endDate) < now;

    public static IEnumerable<EventSectionGroupData> GroupsOf(EventData row) =>
        row.eventSectionGroupId.Select(EventSectionGroupDataCollection.inst.First).OfType<EventSectionGroupData>();

    public static IEnumerable<EventSectionData> SectionsOf(EventSectionGroupData group) =>
        group.eventSectionId.Select(EventSectionDataCollection.inst.First).OfType<EventSectionData>();

    public static IEnumerable<EventSectionData> SectionsOf(EventData row) => GroupsOf(row).SelectMany(SectionsOf);

    /// <summary>The points that all sections of a group require together.</summary>
    public static int TargetOf(EventSectionGroupData group) =>
        SectionsOf(group).Sum(section => section.requiredSectionPointValue);

    /// <summary>Whether a group counts for the event's reward. It does until its time is over with too few points.</summary>
    public static bool IsValid(EventSectionGroupData group, int points, long now) =>
        now < NetTimer.ToSec(group.endDate) || points >= TargetOf(group);

    /// <summary>
    /// The number of buildings besides the headquarters that an event marks, in a raid or in a stage of a level of the chart.
    /// </summary>
    public static int MarkedBuildings(EventData row, int? chartLevel) =>
        chartLevel is { } level ? row.eventBuildingCountByPVE.ElementAtOrDefault(level) : row.eventBuildingCount;

    public static int BoxesFor(EventData row, int points) => points / row.requiredPointForBox;

    /// <summary>The rewards for a number of valid groups; none if the event names no reward for that number.</summary>
    public static List<EventRewardData> TotalRewards(EventData row, int validGroups) =>
        Array.IndexOf(row.requiredGroupValue, validGroups) is >= 0 and var place ? Rewards(row.eventRewardId[place]) : [];

    public static List<EventRewardData> Rewards(uint eventRewardId) =>
        EventRewardDataCollection.inst.FirstRows().FindAll(reward => reward.eventRewardId == eventRewardId);

    /// <summary>The goods of a reward, unless it is a chest. An item is always the hammer, whatever the id says.</summary>
    public static RewardInfo? GoodsOf(EventRewardData reward) => reward.rewardType switch
    {
        >= REWARD_TYPE.GOLD and <= REWARD_TYPE.CASH =>
            new(RewardType.Resource, (uint)(reward.rewardType - REWARD_TYPE.GOLD), reward.rewardValue),
        REWARD_TYPE.MATERIAL => new(RewardType.Materia, reward.rewardId, reward.rewardValue),
        REWARD_TYPE.EQUIPMENT_ITEM =>
            new(RewardType.Equipment, (uint)Constants.BUILD_ACCELERATOR_EQUIPMENT_ID, reward.rewardValue),
        _ => null,
    };

    static bool IsBetween(string from, string until, long now) => NetTimer.ToSec(from) <= now && now < NetTimer.ToSec(until);
}
