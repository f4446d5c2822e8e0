namespace Orvo.Game;

/// <summary>
/// An event's rows joined with the player's progress. The time checks use the current clock; the numbers are a snapshot.
/// </summary>
public sealed partial class UserEventSupervisor
{
    /// <param name="data">The event's row.</param>
    /// <param name="curGroupInfos">The event's groups, in the row's order.</param>
    /// <param name="eventInfo">The server's record, if it has sent one.</param>
    /// <param name="targetBuildingIds">The marked buildings of the current battle; the headquarters comes last.</param>
    /// <param name="eventPt">The points that the current battle has brought so far.</param>
    public readonly record struct CurEventInfo(
        EventData data, List<CurGroupInfo> curGroupInfos, EventInfo? eventInfo, List<long> targetBuildingIds, int eventPt = 0)
    {
        /// <summary>Whether the event has started and is still listed, even if it has ended.</summary>
        public bool IsEventStart => EventRules.IsStarted(data, NetTimer.Now);

        public bool IsEventEnd => EventRules.IsEnded(data, NetTimer.Now);

        /// <summary>Whether the event is listed but cannot be played: it is announced, or over.</summary>
        public bool IsPromotePeriod => EventRules.IsCurrent(data, NetTimer.Now) && !IsEventPeriod();

        /// <summary>Whether the reward for the event's finished groups can be claimed.</summary>
        public bool IsTotalRewardable =>
            eventInfo is { rw: false } && IsEventEnd && curGroupInfos.Exists(static group => group.IsReachGoalPts);

        /// <summary>Whether any reward of the event can be claimed.</summary>
        public bool IsRewardable => IsTotalRewardable
            || curGroupInfos.SelectMany(static group => group.curSectionInfos).Any(static section => section.IsRewardable);

        public bool IsEventPeriod() => EventRules.IsInPlay(data, NetTimer.Now);

        public int PointsOf(BuildingActor target) =>
            target.buildingData.buildingType == BUILDING_TYPE.HQ ? data.hqDestroyPoint : data.eventBuildingDestroyPoint;
    }

    public readonly record struct CurGroupInfo(EventSectionGroupData data, List<CurSectionInfo> curSectionInfos)
    {
        public int curPts => curSectionInfos.Sum(static section => section.curPt);
        public int goalPts => curSectionInfos.Sum(static section => section.goalPt);
        public bool IsGroupEnd => EventRules.IsEnded(data, NetTimer.Now);
        public bool IsGroupValid => EventRules.IsValid(data, curPts, NetTimer.Now);
        public bool IsReachGoalPts => curPts >= goalPts;
    }

    public readonly record struct CurSectionInfo(EventSectionData data, EventSectionInfo? sectionInfo)
    {
        public int curPt => sectionInfo?.pt ?? 0;
        public int goalPt => data.requiredSectionPointValue;
        public bool IsReachGoalPts => curPt >= goalPt;
        public bool IsRewardable => sectionInfo is { rw: false } && IsReachGoalPts;
    }
}
