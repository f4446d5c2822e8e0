/*
 * Looks up table rows by id and hands out whole tables as lists. A lookup by id goes straight to
 * the table's collection and can yield null, which callers have to handle. The list methods pass
 * their collection to ListOf, which builds a list on the first call and stores it in a Kept holder
 * taken from GameContext; later calls that get the same holder receive the same list object. The
 * quest list is the exception, as it filters the stored list into a new one.
 */
namespace Orvo.Game;

/// <summary>Rows by id, and lists of them. Lists are cached, so callers must not change them.</summary>
public static partial class DataHelper
{
    /// <summary>
    /// A slot for one cached result, obtained through GameContext.Of. The type argument is the
    /// slot's only key, so two different results of the same type would share it, and whichever was
    /// built first would be returned for both. Give a new cache a type that no other cache uses.
    /// </summary>
    sealed class Kept<T>
    {
        /// <summary>
        /// Null means not built yet. The callers fill it with ??=, so an empty list counts as built
        /// and is kept.
        /// </summary>
        public T? Value;
    }

    public static EquipmentData? GetEquipmentData(uint dataID) => EquipmentDataCollection.inst.First(dataID);

    public static MaterialData? GetMateriaData(uint dataID) => MaterialDataCollection.inst.First(dataID);

    public static RandomboxData? GetRandomboxData(uint dataID) => RandomboxDataCollection.inst.First(dataID);

    public static MarkData? GetGuildMarkData(uint mark) => MarkDataCollection.inst.First(mark);

    public static LocationData? GetLocationData(uint loc) => LocationDataCollection.inst.First(loc);

    public static MemberPowerData? GetGuildMemberPowerData(uint mp) => MemberPowerDataCollection.inst.First(mp);

    public static ThemeData? GetTheme(uint id) => ThemeDataCollection.inst.First(id);

    public static ObstacleData? GetObstacle(uint id) => ObstacleDataCollection.inst.First(id);

    public static PostItemData? GetPostItemData(uint dataID) => PostItemDataCollection.inst.First(dataID);

    public static PostDescData? GetPostDescData(uint dataID) => PostDescDataCollection.inst.First(dataID);

    public static ProductData? GetProductData(uint dataID) => ProductDataCollection.inst.First(dataID);

    public static WorldmapData? GetWorldmapData(uint id) => WorldmapDataCollection.inst.First(id);

    public static GuideQuestData? GetGuideQuestData(uint id) => GuideQuestDataCollection.inst.First(id);

    public static DailyMissionData? GetDailyMissionData(uint id) => DailyMissionDataCollection.inst.First(id);

    public static List<BattleMissionData> GetBattleMissionDataList() => ListOf(BattleMissionDataCollection.inst);

    public static List<BattleMissionRewardData> GetBattleMissionRewardDataList() =>
        ListOf(BattleMissionRewardDataCollection.inst);

    public static List<BattleMissionPageData> GetBattleMissionPageList() => ListOf(BattleMissionPageDataCollection.inst);

    /// <summary>
    /// Counts the cached list, so the first call also builds it.
    /// </summary>
    public static int GetBattleMissionPageCount() => GetBattleMissionPageList().Count;

    public static List<DailyMissionData> GetDailyMissionDataList() => ListOf(DailyMissionDataCollection.inst);

    public static List<WorldmapData> GetWorldmapDataList() => ListOf(WorldmapDataCollection.inst);

    public static List<WorldmapStageResourceData> GetWorldmapStageResourceList() =>
        ListOf(WorldmapStageResourceDataCollection.inst);

    public static List<WorldmapBackgroundResourceData> GetWorldmapBackgroundResourceList() =>
        ListOf(WorldmapBackgroundResourceDataCollection.inst);

    public static List<WorldmapBackgroundData> GetWorldmapBackgroundDataList() => ListOf(WorldmapBackgroundDataCollection.inst);

    /// <summary>The star quests of a difficulty, in a new list.</summary>
    public static List<WorldmapQuestData> GetWorldmapQuestList(DIFFICULTY_TYPE level) =>
        ListOf(WorldmapQuestDataCollection.inst).FindAll(quest => quest.difficultyType == level);

    /// <summary>Whether the player already had all three stars of a stage, so that it pays its lower reward.</summary>
    public static bool IsStageRepeatRewardCheck(uint stageID) => Director.my?.FindStageInfo(stageID)?.checkedStar == 3;

    /// <summary>
    /// Counts the keys of the collection, not the rows below them. It is also the upper bound for
    /// the step lookup: with 5 keys, steps 0 to 4 give a row and step 5 gives null.
    /// </summary>
    public static int GetGuildWeeklyMissionCount() => WeeklyMissionDataCollection.inst.collection.Count;

    /// <summary>A step of the guild's weekly mission, from 0.</summary>
    public static WeeklyMissionData? GetGuildWeeklyMissionData(int step) =>
        step >= 0 && step < GetGuildWeeklyMissionCount()
            ? WeeklyMissionDataCollection.inst.collection.GetAt(step).Value[0]
            : null;

    /// <summary>
    /// Row type alone selects the cache slot, not the table passed in. Lists that are filtered or
    /// sorted differently must not be stored under a row type that is also requested here, since
    /// the first one stored would be returned to both.
    /// </summary>
    internal static List<TRow> ListOf<TSelf, TKey, TRow>(DataCollection<TSelf, TKey, TRow> table)
        where TSelf : DataCollection<TSelf, TKey, TRow>, new()
        where TKey : notnull
        where TRow : TableRow =>
        GameContext.Of<Kept<List<TRow>>>().Value ??= table.FirstRows();
}
