using Orvo.Game;

namespace Orvo.LocalWorld;

sealed partial class Account
{
    /// <summary>The progress in each event, by its id. It is kept from the first pennant until the event closes.</summary>
    public Dictionary<uint, EventProgress> Events = [];

    /// <summary>The progress in an event, added to the account so that changes to it are saved.</summary>
    public EventProgress JoinEvent(EventData row) => Events[row.id] = ProgressIn(row);

    public EventProgress ProgressIn(EventData row) => Events.GetValueOrDefault(row.id) ?? new EventProgress();
}

/// <summary>A player's progress in one event.</summary>
public sealed class EventProgress
{
    public int Pennants;

    /// <summary>The points in each section, by its id.</summary>
    public Dictionary<uint, int> Points = [];

    public HashSet<uint> TakenSections = [];

    /// <summary>Whether the reward for the finished groups was paid.</summary>
    public bool IsTaken;

    public int Missing(EventSectionData section) => section.requiredSectionPointValue - Points.GetValueOrDefault(section.id);

    public bool IsFull(EventSectionData section) => Missing(section) <= 0;

    /// <summary>The rewards that the full groups earn at the event's end.</summary>
    public List<EventRewardData> TotalRewards(EventData row) =>
        EventRules.TotalRewards(row, EventRules.GroupsOf(row).Count(group => EventRules.SectionsOf(group).All(IsFull)));

    public Wire.EventInfo ToRecord(EventData row) => new()
    {
        idx = row.id, pt = Pennants, rw = IsTaken,
        sec =
        [
            .. EventRules.SectionsOf(row).Select(section => new Wire.EventSectionInfo
            {
                idx = section.id, pt = Points.GetValueOrDefault(section.id), rw = TakenSections.Contains(section.id),
            }),
        ],
    };
}
