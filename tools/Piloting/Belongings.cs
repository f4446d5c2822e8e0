using Orvo.Game;
using Orvo.LocalWorld;

namespace Orvo.Piloting;

/// <summary>What a player has, as lines to compare: by the game's count, by the server's, and as the island shows it.</summary>
static class Belongings
{
    public static string Of(MyPlayer my) => Write(
        my.resources, my.zephCoin, my.exp, my.buildings, my.openObstacleIDs,
        [Shield(my.barrierEndTime), Season(my.curTierInfo.tierPoint, my.seasonPassInfo.pass, my.seasonPassInfo.point),
            .. Counts("item", my.equipments), .. Counts("material", my.materias),
            .. Counts("arms", my.arms.Select(arms => KeyValuePair.Create(arms.dataID, arms.level))),
            .. Counts("stars", my.worldStages.Select(stage => KeyValuePair.Create(stage.dataID, stage.bestStar))),
            .. Counts("claims", my.achievementInfos.Select(info => KeyValuePair.Create((uint)info.idx, info.subIdx))),
            .. my.completeQuestIDs.Select(id => $"star reward {id}")]);

    public static string Of(Account me) => Write(
        me.Stock, me.Coins, me.Exp, me.Buildings, me.Cleared,
        [Shield(me.ShieldEnd), Season(me.TierPoints, me.HasSeasonPass, me.PassPoints),
            .. Counts("item", me.Items), .. Counts("material", me.Materials), .. Counts("arms", me.Arms),
            .. Counts("stars", me.Stars), .. Counts("claims", me.Achieved),
            .. me.StarQuestsDone.Select(id => $"star reward {id}")]);

    /// <summary>The missions of the day and the progress in events, as the game counts them.</summary>
    public static string Goals(UserEventSupervisor events) => Join([
        .. events.dailyMissionInfos.Select(mission => Mission(mission.dataID, mission.value, mission.rewardState)),
        .. UserEventSupervisor.RefreshCurEventDatas().Select(row => Event(events.GetEventInfo(row.id).GetValueOrDefault()))]);

    public static string Goals(Account me) => Join([
        .. me.MissionRecords().Select(record => Mission(record.missionType, record.value, record.rewardState)),
        .. EventRules.Current(NetTimer.Now).Select(row => Event(me.ProgressIn(row).ToRecord(row)))]);

    /// <summary>Which buildings stand where, and which woods are cleared.</summary>
    public static string Seen(TownSupervisor town) => Join([
        .. town.buildingCtrls.Select(ctrl => $"{ctrl.actor.data.sid} {ctrl.actor.data.lv} at {ctrl.actor.centerPoint}"),
        .. town.map.sections.Cast<MapSection>().Where(section => section.isOpened).Select(section => $"open {section.sectPos}")]);

    static string Write(
        int[] stock, int coins, int exp, List<OwnBuildingInfo> buildings, HashSet<uint> cleared, string[] more) => Join([
        $"resources {ResHelper.GetResString(stock)}", $"coins {coins}", $"experience {exp}", .. more,
        .. cleared.Select(id => $"cleared {id}"), .. buildings.Select(Write)]);

    /// <summary>
    /// Describes a building, with the exact start of its work and production: one second off gives a different harvest later.
    /// </summary>
    static string Write(OwnBuildingInfo building) =>
        $"{building.data.sid} #{building.uid} level {building.level} at {building.centerPosition} work {building.buildStartTime}"
        + (building.data.produceMax > 0 ? $" harvest {building.harvestTime} + {building.temporaryRes}" : "");

    static string Mission(uint id, int value, int rewardState) => $"mission {id} at {value}, reward {rewardState}";

    static string Event(Game.Net.Struct.EventInfo info) =>
        $"event {info.idx} with {info.pt} pennants, taken {info.rw}: {string.Join(", ", info.sec ?? [])}";

    static string Shield(long end) => end > NetTimer.Now ? $"shield until {end}" : "no shield";

    static string Season(int tierPoints, bool hasPass, int passPoints) =>
        $"tier points {tierPoints}, pass points {passPoints} {(hasPass ? "with" : "without")} the pass";

    static IEnumerable<string> Counts(string kind, IEnumerable<KeyValuePair<uint, int>> counts) =>
        counts.Where(static count => count.Value != 0).Select(count => $"{kind} {count.Key}: {count.Value}");

    static string Join(string[] lines) => string.Join('\n', lines.Order(StringComparer.Ordinal));
}
