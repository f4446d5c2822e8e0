namespace Orvo.Game;

/// <summary>The buildings that give points of an event in a battle. While no event runs there are none.</summary>
public sealed partial class UserEventSupervisor
{
    public sealed class CurEventInfo(EventData row)
    {
        public EventData data => row;

        /// <summary>How the player stands, if the server has said so.</summary>
        public EventInfo? eventInfo;

        /// <summary>Those of this battle; the headquarters comes last.</summary>
        public List<long> targetBuildingIds { get; } = [];

        /// <summary>What this battle has brought so far.</summary>
        public int eventPt;

        public bool IsEventPeriod() => EventRules.IsInPlay(row, NetTimer.Now);

        public int PointsOf(BuildingActor target) =>
            target.buildingData.buildingType == BUILDING_TYPE.HQ ? row.hqDestroyPoint : row.eventBuildingDestroyPoint;
    }

    /// <summary>Chooses them among the enemy's.</summary>
    [Awaited]
    public void SetEventBuildingIds(OrvoC.BattleType battleType, List<OwnBuildingInfo> buildings) { }

    /// <summary>The template that marks a building for the last event that has chosen it; null where none has.</summary>
    [Awaited]
    public string? GetEventMarker(long buildingUID) => null;

    /// <summary>The events that the player takes part in.</summary>
    public List<CurEventInfo> CurEventInfos { get; } = [];

    /// <summary>The battle's display: told when the points of a building have arrived there.</summary>
    public Action<BuildingActor>? RefreshEventBattleUi { get; set; }

    /// <summary>Counts a building that has fallen, and tells whether it was worth anything.</summary>
    public bool IsRefreshEventPoint(BuildingActor buildingActor)
    {
        bool hasGained = false;
        foreach (var info in CurEventInfos)
        {
            if (info.targetBuildingIds.Contains(buildingActor.uid))
                hasGained = (info.eventPt += info.PointsOf(buildingActor)) > 0;
        }
        return hasGained;
    }

    public void OnRefreshEventBattleUi(BuildingActor buildingActor) => RefreshEventBattleUi?.Invoke(buildingActor);

    /// <summary>Counts the battle itself.</summary>
    public void RefreshEventPoint(bool isWin) =>
        CurEventInfos.ForEach(info => info.eventPt += isWin ? info.data.winPoint : info.data.losePoint);

    public uint[] GetEventIds() => [.. CurEventInfos.Select(static info => info.data.id)];

    public int[] GetEventPts() => [.. CurEventInfos.Select(static info => info.eventPt)];

    /// <summary>Takes the standings that come with the answer to a report.</summary>
    public void RefreshEventInfos(EventInfo?[]? eventInfos)
    {
        foreach (var fresh in (eventInfos ?? []).OfType<EventInfo>())
            CurEventInfos.Find(info => info.eventInfo?.idx == fresh.idx)?.eventInfo = fresh;
    }
}
