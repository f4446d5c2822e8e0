using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The buildings that give an event's points in a battle, and the points that the battle has brought.</summary>
public sealed partial class UserEventSupervisor
{
    /// <summary>The uids of all events' target buildings.</summary>
    public List<long> EventBuildingIds { get; } = [];

    /// <summary>Called when the points of a building have arrived at the battle's interface, which sets this.</summary>
    public Action<BuildingActor>? RefreshEventBattleUi { get; set; }

    /// <summary>Chooses the targets of each running event among the enemy's buildings, at the beginning of a battle.</summary>
    [OnlyShows]
    public void SetEventBuildingIds(OrvoC.BattleType battleType, List<OwnBuildingInfo> buildings)
    {
        EventBuildingIds.Clear();
        ChangeAll(static info => info with { targetBuildingIds = [], eventPt = 0 });
        bool isStage = battleType == OrvoC.BattleType.Single;
        foreach (var info in CurEventInfos.Where(static info => info.IsEventPeriod()))
        {
            int count = EventRules.MarkedBuildings(info.data, isStage ? Director.worldSupervisor.worldMapCurLevel : null);
            if (isStage && count < 1)
                return;
            PickTargets(info.targetBuildingIds, count, buildings);
        }
    }

    void PickTargets(List<long> targets, int count, List<OwnBuildingInfo> buildings)
    {
        for (int i = 0; i < count; i++)
        {
            if (EventBuildingIds.Count >= buildings.Count)
                return;
            Mark(GetRandomBuildingIds(buildings, EventBuildingIds));
        }
        Mark(buildings.Find(static building => building.data.buildingType == BUILDING_TYPE.HQ)?.uid);

        void Mark(long? uid)
        {
            if (uid is null)
                return;
            targets.Add(uid.Value);
            EventBuildingIds.Add(uid.Value);
        }
    }

    /// <summary>
    /// The uid of a random building, except mines, the headquarters, the last one of the list and those given; null if none is
    /// left.
    /// </summary>
    public static long? GetRandomBuildingIds(List<OwnBuildingInfo> buildings, List<long> randomBuildingIds)
    {
        var free = buildings.SkipLast(1).Where(building => building.data.defenseType != DEFENSE_TYPE.MINE
            && building.data.buildingType != BUILDING_TYPE.HQ && !randomBuildingIds.Contains(building.uid)).ToList();
        return free.Count == 0 ? null : free[GameContext.Of<RandomSource>().Range(0, free.Count)].uid;
    }

    /// <summary>Counts a destroyed building, and returns whether it gave event points.</summary>
    public bool IsRefreshEventPoint(BuildingActor buildingActor)
    {
        bool hasGained = false;
        for (int i = 0; i < CurEventInfos.Count; i++)
        {
            var info = CurEventInfos[i];
            if (!info.targetBuildingIds.Contains(buildingActor.uid))
                continue;
            CurEventInfos[i] = info with { eventPt = info.eventPt + info.PointsOf(buildingActor) };
            hasGained = CurEventInfos[i].eventPt > 0;
        }
        return hasGained;
    }

    public void OnRefreshEventBattleUi(BuildingActor buildingActor) => RefreshEventBattleUi?.Invoke(buildingActor);

    /// <summary>Adds an event's points for the battle itself, won or lost.</summary>
    public void RefreshEventPoint(bool isWin) =>
        ChangeAll(info => info with { eventPt = info.eventPt + (isWin ? info.data.winPoint : info.data.losePoint) });

    public uint[] GetEventIds() => [.. CurEventInfos.Select(static info => info.data.id)];

    public int[] GetEventPts() => [.. CurEventInfos.Select(static info => info.eventPt)];

    /// <summary>Updates the records from the answer to a battle report.</summary>
    public void RefreshEventInfos(EventInfo?[]? eventInfos)
    {
        foreach (var fresh in (eventInfos ?? []).OfType<EventInfo>())
            ChangeAll(info => info.eventInfo?.idx == fresh.idx ? info with { eventInfo = fresh } : info);
    }

    void ChangeAll(Func<CurEventInfo, CurEventInfo> change)
    {
        for (int i = 0; i < CurEventInfos.Count; i++)
            CurEventInfos[i] = change(CurEventInfos[i]);
    }
}
