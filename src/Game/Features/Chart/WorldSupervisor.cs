namespace Orvo.Game;

/// <summary>A stage of one level of the sea chart.</summary>
public sealed class WorldStageData(WorldmapData data)
{
    public WorldmapData data { get; } = data;

    /// <summary>The stage's island, while it is near enough to be seen.</summary>
    public WorldStage? stage { get; set; }

    public int themeIndex => (int)data.stageThemeType;

    /// <summary>The indexes of the stages that this one leads to, in the list of the level.</summary>
    public List<int> linkLineStageIndexes { get; } = [];
}

/// <summary>
/// The sea chart: its stages with the player's progress, the drum that shows them, and the start of every battle. The levels
/// follow one another with the same number of stages, so a stage's id determines its level and its place.
/// </summary>
public sealed partial class WorldSupervisor
{
    readonly List<WorldStageData>[] mWorldStageDataList =
        [.. Enumerable.Range(0, OrvoC.MAX_WorldMapDifficultyType).Select(static _ => new List<WorldStageData>())];

    uint mPveCutSceneCheckStage;

    /// <summary>The difficulty that the chart shows, from 0.</summary>
    public int worldMapCurLevel { get; set; }

    /// <summary>The stage to play next, to which the chart turns.</summary>
    public uint activateStageID { get; set; } = 1;

    /// <summary>The stars of each level, as they were counted when it was last shown.</summary>
    public int[] totalStarPoint { get; } = new int[OrvoC.MAX_WorldMapDifficultyType];

    /// <summary>Stages that a victory has opened, but that look locked until the chart has turned to them.</summary>
    public List<uint> nextOpenStageIDs { get; } = [];

    static MyPlayer My => Director.my!;
    List<WorldStageData> Stages => GetWorldStageDataList(worldMapCurLevel);

    public List<WorldStageData> GetWorldStageDataList(int level)
    {
        InitWorldMapStageInfos();
        return mWorldStageDataList[level];
    }

    /// <summary>Sorts the table's rows into the levels, once.</summary>
    public void InitWorldMapStageInfos()
    {
        if (mWorldStageDataList[0].Count > 0)
            return;
        var (level, before) = (-1, (DIFFICULTY_TYPE?)null);
        foreach (var row in DataHelper.GetWorldmapDataList())
        {
            if (row.difficultyType != before)
                (level, before) = (level + 1, row.difficultyType);
            var stages = mWorldStageDataList[level];
            foreach (uint required in row.requiredStageId)
                Find(stages, required)?.linkLineStageIndexes.Add(stages.Count);
            stages.Add(new WorldStageData(row));
        }
    }

    /// <summary>Counts the stars of the current level, and finds the last of its stages to which a way is open.</summary>
    public void SetLastOpenStageId()
    {
        totalStarPoint[worldMapCurLevel] = RecordsOf(worldMapCurLevel).Sum(static record => record.bestStar);
        activateStageID = FindLastOpenStage(Stages[^1].data.id);
    }

    /// <summary>
    /// The last open stage of the current level that is not beyond a given one: the next step on the way there.
    /// </summary>
    public uint FindLastOpenStage(uint upTo) =>
        (Stages.FindLast(stage => stage.data.id <= upTo && IsWayOpen(stage.data)) ?? Stages[0]).data.id;

    /// <summary>Gives the player a record for each stage of the harder levels that victories have opened.</summary>
    public void WorldMapNextLevelStageOpenCheck()
    {
        for (int next = 1; next < mWorldStageDataList.Length; next++)
        {
            if (GetWorldStageDataList(next) is [var first, ..])
                AddNextLevelOpenStage(
                    first.data.id, next, RecordsOf(next), RecordsOf(next - 1), GetWorldStageDataList(next - 1).Count);
        }
        My.worldStages.Sort(static (a, b) => a.dataID.CompareTo(b.dataID));
    }

    /// <summary>
    /// Opens a stage of a harder level if the same stage is won a level below, and one of the stages that lead to it is won too.
    /// </summary>
    public void AddNextLevelOpenStage(
        uint nextStartId, int nextLevel, List<WorldStageInfo> nextList, List<WorldStageInfo> preLevelList, int preStageMax)
    {
        foreach (var below in preLevelList)
        {
            uint id = below.dataID + (uint)preStageMax;
            if (below.bestStar < 1 || nextList.Exists(record => record.dataID == id))
                continue;
            if (id == nextStartId || Find(GetWorldStageDataList(nextLevel), id)?.data.requiredStageId.Any(IsWon) == true)
                My.worldStages.Add(new WorldStageInfo { dataID = id });
        }
    }

    /// <summary>Whether the same stage of the level below is won; true on the first level.</summary>
    public bool IsPreLevelStageClearCheck(int level, uint stageId) =>
        level < 1 || IsWon(stageId - (uint)GetWorldStageDataList(level - 1).Count);

    /// <summary>The number of stages of a harder level that are open and not yet won.</summary>
    public int LevelStageOpenCnt(int level) => level < 1 ? 0 : RecordsOf(level).Count(static record => record.bestStar == 0);

    /// <summary>The first stage of the current level that is not won, or else its last stage.</summary>
    public WorldmapData FindNotBeenClearedStage() =>
        (Stages.Find(static stage => !IsShownAsWon(stage.data.id)) ?? Stages[^1]).data;

    /// <summary>Sets the stage whose story <see cref="PveCutSceneCheck"/> plays.</summary>
    public void PveCutSceneCheckStage(uint stageId) => mPveCutSceneCheckStage = stageId;

    /// <summary>Plays the cut scene for a moment of the stage, if there is one, and then calls <paramref name="end"/>.</summary>
    public void PveCutSceneCheck(CUTSCENE_SCREEN_TYPE type, Action? end)
    {
        uint scene = worldMapCurLevel == 0 && DataHelper.GetWorldmapData(mPveCutSceneCheckStage) is { } stage
            ? ChartRules.CutsceneAt(stage, type, My.FindStageInfo(stage.id)?.checkedStar ?? 0)
            : 0;
        if (scene == 0)
        {
            end?.Invoke();
            return;
        }
        if (type == CUTSCENE_SCREEN_TYPE.COMPLETE_BEFORE)
            Director.battle.timeScale = 0;
        Director.tutorial.PlayTutorialCutScene(scene, end);
    }

    /// <summary>Whether the chart has shown a victory on one of the stages that lead to this one.</summary>
    public static bool IsWayOpen(WorldmapData stage) => Array.Exists(stage.requiredStageId, IsShownAsWon);

    static bool IsWon(uint id) => My.FindStageInfo(id) is { bestStar: > 0 };

    public static bool IsShownAsWon(uint id) => My.FindStageInfo(id) is { checkedStar: > 0 };

    List<WorldStageInfo> RecordsOf(int level) =>
        My.worldStages.FindAll(record => Find(GetWorldStageDataList(level), record.dataID) is not null);

    /// <summary>Finds a stage in a level; null if it belongs to another level.</summary>
    static WorldStageData? Find(List<WorldStageData> level, uint id) =>
        level is [var first, ..] && id - first.data.id < level.Count ? level[(int)(id - first.data.id)] : null;
}
