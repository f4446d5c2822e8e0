using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The objects on the drum. Islands and quarters of sea are taken from pools as they come near, and returned once they are behind
/// the camera.
/// </summary>
public sealed partial class WorldSupervisor
{
    /// <summary>Objects exist only between these angles from the top of the drum.</summary>
    public const float StageCheckUp = 54, StageCheckDown = -25, BgCheckUp = 45, BgCheckDown = -110;

    const float Quarter = 90;

    /// <summary>A quarter of the sea: its place on the drum, and its templates for each level.</summary>
    sealed record WorldBgData(float drgee, WorldBg[] templates)
    {
        public WorldBg? bg { get; set; }
    }

    WorldStage[] mWorldStageComponents = [];
    WorldBgData[] mWorldBgDataList = [];

    public Action<WorldStage>? OnSpawnWorldMap3DUI, OnDeSpawnWorldMap3DUI;

    /// <summary>Called when the chart shows another level.</summary>
    public Action? OnResetWorldMap2DUI_LevelBtn;

    public World? world { get => field.Exists() ? field : null; private set; }
    public bool IsNotBuild => world is null;

    public IEnumerator Build()
    {
        if (IsNotBuild && Copy(OrvoPath.ASSET_NEW_WORLDMAP) is { } sea)
        {
            world = sea.Get<World>();
            if (mWorldStageComponents.Length == 0)
                MakePools();
            SetWorldMapThema(worldMapCurLevel);
            Kernel.pack.UnloadPackage(OrvoPath.BUNDLE_PATH_WORLDMAP, unloadAll: false);
        }
        SetLastOpenStageId();
        WorldMapNextLevelStageOpenCheck();
        yield return null;
    }

    public void Show(bool show)
    {
        world?.Object.SetActive(show);
        (mWorldMapRotationX, mElapsedRotationX, mSearching) = (0, 0, false);
    }

    /// <summary>Removes the sea and its islands. The pools stay for the next time.</summary>
    public void Release()
    {
        if (world is not { } sea)
            return;
        ClearSea();
        sea.Object.Destroy();
        world = null;
    }

    /// <summary>Empties the sea for another level. It fills again when the drum is next turned.</summary>
    public void WorldMapLevelReSet(int setLevel)
    {
        ClearSea();
        (mWorldMapRotationX, mElapsedRotationX, worldMapCurLevel) = (0, 0, setLevel);
        SetWorldMapThema(setLevel);
        OnResetWorldMap2DUI_LevelBtn?.Invoke();
    }

    public void SetWorldMapThema(int level) => world?.ShowLevel(level);

    public void WorldMapBgCheck()
    {
        foreach (var slot in mWorldBgDataList)
        {
            if (slot.drgee - mWorldMapRotationX is not (> BgCheckDown and < BgCheckUp))
            {
                Despawn(slot);
            }
            else if (slot.bg is null && world is { } sea)
            {
                slot.bg = slot.templates[worldMapCurLevel].Spawn(sea.MapBgTM);
                slot.bg.InitWorldBgData(slot.drgee, 0);
            }
        }
    }

    public void WorldMapStageCheck()
    {
        var stages = Stages;
        for (int i = 0; i < stages.Count; i++)
        {
            var place = stages[i];
            if (place.data.rotationX - mWorldMapRotationX is not (> StageCheckDown and < StageCheckUp))
            {
                Despawn(place);
            }
            else if (place.stage is null && world is { } sea)
            {
                place.stage = mWorldStageComponents[place.themeIndex].Spawn(sea.StageTM);
                place.stage.InitWotldStageData(place.data);
                place.stage.Dress(place.data, isLast: i == stages.Count - 1);
                OnSpawnWorldMap3DUI?.Invoke(place.stage);
            }
            place.stage?.ShowTaken(IsShownAsWon(place.data.id));
            WorldMapStageLineCheck(i);
        }
    }

    /// <summary>
    /// Draws the routes that lead to a stage, also from islands that are out of sight: locked, open, or sailed.
    /// </summary>
    public void WorldMapStageLineCheck(int index)
    {
        if (Stages[index] is not { stage: { } island, data: var row })
            return;
        for (int i = 0; i < row.requiredStageId.Length; i++)
        {
            if (Find(Stages, row.requiredStageId[i])?.data is not { } from)
                continue;
            bool isOpen = IsPreLevelStageClearCheck(worldMapCurLevel, row.id) && IsShownAsWon(from.id)
                && !nextOpenStageIDs.Contains(row.id);
            int look = !isOpen ? WorldStage.LineLock : IsShownAsWon(row.id) ? WorldStage.LineClear : WorldStage.LineOpen;
            island.ShowLine(i, from, look);
        }
    }

    public void StageLineDisable()
    {
        foreach (var place in Stages)
            place.stage?.HideLines();
    }

    void MakePools()
    {
        mWorldStageComponents =
            [.. DataHelper.GetWorldmapStageResourceList().Select(static row => Pooled<WorldStage>(row.resourceName))];
        var quarters = DataHelper.GetWorldmapBackgroundResourceList().ConvertAll(static row => Pooled<WorldBg>(row.resourceName));
        mWorldBgDataList =
        [
            .. DataHelper.GetWorldmapBackgroundDataList().Select((row, slot) => new WorldBgData(
                Quarter * slot, [Of(row.easyBackgroundId), Of(row.normalBackgroundId), Of(row.hardBackgroundId)])),
        ];

        WorldBg Of(uint id) => quarters[(int)id - 1];
    }

    static SceneObject? Copy(string name) => Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_WORLDMAP, name)?.Clone();

    static T Pooled<T>(string name) where T : Component, new()
    {
        var template = Copy(name)!;
        template.CreatePool(0);
        return template.Get<T>() ?? template.Add<T>();
    }

    /// <summary>
    /// Returns the islands of all levels to their pools, because a login may have changed the level that the chart shows.
    /// </summary>
    void ClearSea()
    {
        foreach (var stages in mWorldStageDataList)
            stages.ForEach(Despawn);
        Array.ForEach(mWorldBgDataList, Despawn);
    }

    void Despawn(WorldStageData place)
    {
        if (place.stage is not { } island)
            return;
        OnDeSpawnWorldMap3DUI?.Invoke(island);
        island.Despawn();
        place.stage = null;
    }

    static void Despawn(WorldBgData slot)
    {
        slot.bg?.Despawn();
        slot.bg = null;
    }
}
