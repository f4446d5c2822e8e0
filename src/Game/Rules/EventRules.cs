namespace Orvo.Game;

/// <summary>Where an event stands at a second of the server's clock, and what it pays.</summary>
public static class EventRules
{
    /// <summary>The rewards of an event's box that brought no points.</summary>
    public const uint ConsolationRewards = 3000;

    /// <summary>It is listed: from its announcement until it closes.</summary>
    public static bool IsCurrent(EventData row, long now) => IsBetween(row.promoteDate, row.closeDate, now);

    public static bool IsStarted(EventData row, long now) => IsBetween(row.startDate, row.closeDate, now);

    public static bool IsInPlay(EventData row, long now) => IsBetween(row.startDate, row.endDate, now);

    public static bool IsEnded(EventData row, long now) => NetTimer.ToSec(row.endDate) < now;

    public static bool IsEnded(EventSectionGroupData group, long now) => NetTimer.ToSec(group.endDate) < now;

    /// <summary>The points of all its sections.</summary>
    public static int TargetOf(EventSectionGroupData group) =>
        group.eventSectionId.Sum(id => EventSectionDataCollection.inst.First(id)?.requiredSectionPointValue ?? 0);

    /// <summary>A group counts for the event's reward until its time is over with too few points.</summary>
    public static bool IsValid(EventSectionGroupData group, int points, long now) =>
        now < NetTimer.ToSec(group.endDate) || points >= TargetOf(group);

    public static int BoxesFor(EventData row, int points) => points / row.requiredPointForBox;

    /// <summary>What so many valid groups earn; nothing where the event names no reward for that number.</summary>
    public static List<EventRewardData> TotalRewards(EventData row, int validGroups) =>
        Array.IndexOf(row.requiredGroupValue, validGroups) is >= 0 and var place ? Rewards(row.eventRewardId[place]) : [];

    public static List<EventRewardData> Rewards(uint eventRewardId) =>
        EventRewardDataCollection.inst.FirstRows().FindAll(reward => reward.eventRewardId == eventRewardId);

    static bool IsBetween(string from, string until, long now) => NetTimer.ToSec(from) <= now && now < NetTimer.ToSec(until);
}
