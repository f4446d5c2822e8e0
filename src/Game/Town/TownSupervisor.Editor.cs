using System.Collections;
using System.Numerics;
using static Orvo.Game.Packet.MapEditor;

namespace Orvo.Game;

/// <summary>
/// The layout editor. The selected slot is laid out with the town's own buildings and woods, which can be moved, put away and
/// cleared at no cost; the server is told when the layout is saved. When the editor closes, the live slot comes back.
/// </summary>
public sealed partial class TownSupervisor
{
    readonly List<BuildingController> mBuildingInventory = [];
    bool mIsMapEditMode;

    /// <summary>The number of buildings in the inventory when the slot was loaded or last saved.</summary>
    int mSaveSlotInventoryCnt;

    /// <summary>The building that was taken out of the inventory and has not been put down yet.</summary>
    BuildingController? mGetInventoryBuilding;

    public event Action<bool>? onChangeMapEditMode;
    public event Action? onChangeMapEditInventory;

    /// <summary>Raised in the layout editor, with whether there are changes to save, and their price.</summary>
    public event Action<bool, int[]>? onChangeMapEditState;

    public bool isMapEditMode => mIsMapEditMode;

    /// <summary>The buildings that are not placed in the layout.</summary>
    public IReadOnlyList<BuildingController> buildingInventory => mBuildingInventory;

    public bool mapeditCanApply { get; private set; }

    /// <summary>Whether the layout has unsaved changes.</summary>
    public bool mapeditChanged { get; private set; }

    public int[] mapeditApplyCost { get; private set; } = NoCost;

    static int[] NoCost => new int[5];

    /// <summary>Opens the layout editor. Its page lays the slot out afterwards.</summary>
    public void StartMapEdit()
    {
        if (mIsMapEditMode)
            return;
        PurchaseBuildingData_Cancel();
        StabilizeSelected();
        RepairBuildingAll();
        tagAnchors.ShowAllTags(false);
        PauseWorkers();
        mMap.SetEditMode(true);
        if (selectSlot < 1)
            selectSlot = mPlayer.saveCurrMapSlot;
        LoadSlotMapEditInfo(selectSlot - 1);
        mIsMapEditMode = true;
        onChangeMapEditMode?.Invoke(true);
    }

    public void EndMapEdit()
    {
        if (!mIsMapEditMode)
            return;
        if (Director.tutorial.tutorialUseStepId == TutorialSupervisor.TutorialStep.PartStep_MapEdit)
            Director.tutorial.ResetPartStapMapEdit();
        mMap.SetEditMode(false);
        RestoreCurrMapEditInfo();
        ResumeWorkers();
        ShowGrid(null, false);
        ShowAirDefensiveArea(false, Director.selection as BuildingActor);
        tagAnchors.ShowAllTags(true);
        mIsMapEditMode = false;
        RefreshBuildingCtrls();
        onChangeMapEditMode?.Invoke(false);
        (mapeditChanged, mGetInventoryBuilding) = (false, null);
    }

    /// <summary>Discards all changes, and stays in the editor.</summary>
    public void RestoreMapEdit()
    {
        if (!mIsMapEditMode)
            return;
        RestoreCurrMapEditInfo();
        RefreshBuildingInventory();
        CheckMapEditState();
    }

    /// <param name="building">Leaves the map.</param>
    /// <param name="loadMapState">A slot is being laid out: the building holds no tiles, and nothing has changed.</param>
    public void PutBuildingInInventory(BuildingController? building, bool loadMapState)
    {
        if (building is null || !mIsMapEditMode || mBuildingInventory.Contains(building))
            return;
        if (Director.IsSelected(building.actor))
            PutBack(building.actor);
        PutAway(building, holdsTiles: !loadMapState && building.actor.isStabled);
        Director.selection = null;
        if (!loadMapState)
            CheckMapEditState();
        RefreshBuildingInventory();
    }

    public void PutAllBuildingsInInventory()
    {
        if (!mIsMapEditMode)
            return;
        Director.selection = null;
        foreach (var ctrl in mBuildingCtrls.Except(mBuildingInventory).ToList())
            PutAway(ctrl, ctrl.actor.isStabled);
        CheckMapEditState();
        RefreshBuildingInventory();
    }

    void PutAway(BuildingController building, bool holdsTiles)
    {
        var actor = building.actor;
        mBuildingInventory.Add(building);
        if (holdsTiles)
            MarkGround(actor, actor.groundPoints, false);
        if (Director.IsSelected(actor))
            mBuildingPreMoveState = null;
        if (mGetInventoryBuilding == building)
            mGetInventoryBuilding = null;
        actor.isStabled = false;
        actor.Object.SetActive(false);
    }

    /// <summary>
    /// Takes a building out of the inventory and selects it, at a point of the world. It occupies no tiles until it is put down.
    /// </summary>
    public void GetBuildingFromInventory(BuildingController? building, Vector3 pos)
    {
        if (!mIsMapEditMode)
            return;
        PutBuildingInInventory(mGetInventoryBuilding, false);
        if (building is null || !mBuildingInventory.Remove(building))
            return;
        Director.selection = null; // also removes the markers of a dragged building
        var actor = building.actor;
        actor.groundPoints = mMap.GetCorrectBuildPoints(pos, actor.buildingData.gridSize, out var center, GridSpace.World);
        (actor.centerPoint, actor.isStabled) = (center, false);
        actor.Place(pos);
        actor.Object.SetActive(true);
        building.Refresh();
        mMap.ShowBuildableArea(true, actor);
        RefreshBuildingInventory();
        mGetInventoryBuilding = building;
        Director.selection = actor;
    }

    public bool IsGetInventoryBuilding(BuildingActor actor) => mGetInventoryBuilding?.actor == actor;

    public void RefreshBuildingInventory()
    {
        UIManager.InsertionSort(
            mBuildingInventory, static (a, b) => a.info.data.sortPriority.CompareTo(b.info.data.sortPriority));
        onChangeMapEditInventory?.Invoke();
    }

    /// <summary>
    /// Ends the selection. A selected building returns to its last valid place, or to the inventory if it has none.
    /// </summary>
    public void StabilizeSelected()
    {
        if (Director.selection is not BuildingActor actor)
        {
            Director.selection = null;
            return;
        }
        PutBack(actor);
        if (!actor.isStabled)
        {
            if (IsGetInventoryBuilding(actor))
                PutBuildingInInventory(mGetInventoryBuilding, false);
            return;
        }
        ShowGrid(actor, false);
        ShowAirDefensiveArea(false, actor);
        if (!mIsMapEditMode)
            BuildingMoveConfirm(actor);
    }

    /// <summary>Restores the woods on all cleared sections, one section per frame.</summary>
    public void RestoreAllObstacles(Action? start, Action<MapSection>? onrestore, Action? end)
    {
        if (mIsMapEditMode)
            Director.AddTask(Restore());

        IEnumerator Restore()
        {
            start?.Invoke();
            ShowSectionMarks(false);
            foreach (var section in mMap.sectionObjects.Values.Select(one => one.section).OfType<MapSection>().ToList())
            {
                if (!mIsMapEditMode || section.isClosed)
                    continue;
                onrestore?.Invoke(section);
                RestoreObstacle(section.obstacleDID);
                yield return null;
            }
            if (mIsMapEditMode)
            {
                ShowSectionMarks(true);
                CheckMapEditState();
            }
            end?.Invoke();
        }
    }

    void ShowSectionMarks(bool show)
    {
        foreach (var section in mMap.sectionObjects.Values)
            section.ActiveMark(show);
    }

    public void CheckMapEditState()
    {
        mapeditChanged = mapeditCanApply = IsChangedMapEditInfo();
        onChangeMapEditState?.Invoke(mapeditChanged, mapeditApplyCost = NoCost);
    }

    public bool IsChangedMapEditInfo() =>
        mBuildingInventory.Count != mSaveSlotInventoryCnt
        || mWorkingSlot.Places.Any(place => GetController(place.Key) is { } ctrl && PlaceOf(ctrl) != place.Value)
        || !mPlayer.openObstacleIDs.SetEquals(mWorkingSlot.OpenIds);

    Point2 PlaceOf(BuildingController ctrl) => mBuildingInventory.Contains(ctrl) ? Point2.invalid : ctrl.actor.centerPoint;

    /// <summary>
    /// Lists the obstacles that the editor has cleared and restored, and returns what that costs by the tables.
    /// </summary>
    public int[] GetMapEditApplyCost(out uint[] removeObsList, out uint[] restoreObsList)
    {
        removeObsList = [.. mPlayer.openObstacleIDs.Except(mWorkingSlot.OpenIds)];
        restoreObsList = [.. mWorkingSlot.OpenIds.Except(mPlayer.openObstacleIDs)];
        int[] cost = NoCost;
        foreach (var row in removeObsList.Select(DataHelper.GetObstacle).OfType<ObstacleData>())
            cost[(int)row.requiredResourceType] += row.requiredResourceAmount;
        foreach (var row in restoreObsList.Select(DataHelper.GetObstacle).OfType<ObstacleData>())
            cost[(int)row.requiredResourceType] += row.requiredRestoreAmount;
        return cost;
    }

    /// <summary>Saves the layout in the selected slot. A layout that can be attacked must contain every building.</summary>
    public void RequestApplyMapEditInfo(bool cash)
    {
        if (!mIsMapEditMode)
            return;
        StabilizeSelected();
        int slot = selectSlot;
        if (mBuildingInventory.Count > 0 && (slot == mPlayer.saveCurrMapSlot || slot == mPlayer.saveGuildMapSlot))
        {
            Director.ui.Refuse(LocalHelper.GetText("MAPEDIT_ONETEXT_MAPEDIT_UNABLE_TO_SAVE"), true);
            return;
        }
        long[] bids = [.. mBuildingCtrls.Select(ctrl => ctrl.info.uid)];
        Point2[] points = [.. mBuildingCtrls.Select(PlaceOf)];
        mapeditApplyCost = GetMapEditApplyCost(out uint[] removed, out uint[] restored);
        mSaveSlotInventoryCnt = mBuildingInventory.Count;
        SetSaveSlots(bids, points, [.. mPlayer.openObstacleIDs]);
        mapeditChanged = mapeditCanApply = false;
        onChangeMapEditState?.Invoke(false, NoCost);
        byte[] picture = TakeMapPicture(); // now: when the answer comes, the town may show another layout
        ReqMapEdit.Send(bids, points, removed, restored, cash, slot, ans => PCK_MapEditor(ans, slot, picture));
    }

    void PCK_MapEditor(AnsMapEdit ans, int slot, byte[] picture)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        Director.ui.Alarm(LocalHelper.GetText("MAPEDIT_ONETEXT_MAPEDIT_COMPLETE"), true);
        mPlayer.UpdateAchievements(ans.achievements, false);
        mPlayer.UpdateGuideQuestInfos(ans.guideQuests);
        SaveMapCaptureBytes(picture, slot);
    }
}
