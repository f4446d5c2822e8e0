using static Orvo.Game.Packet.MapEditor;

namespace Orvo.Game;

/// <summary>
/// The saved layouts of the town. One is live, and one may be the layout for guild wars. A slot's number counts from 1, its index
/// from 0.
/// </summary>
public sealed partial class TownSupervisor
{
    /// <summary>
    /// A layout: where each building stands, by its uid, and which obstacles are cleared. It is immutable, so slots can share
    /// one.
    /// </summary>
    sealed record MapSlot(IReadOnlyDictionary<long, Point2> Places, IReadOnlyList<uint> OpenIds)
    {
        public static MapSlot Of(IEnumerable<(long Uid, Point2 Center)> places, IEnumerable<uint> openIds) => new(
            places.Where(place => place.Center is { x: not -1, y: not -1 }).DistinctBy(place => place.Uid)
                .ToDictionary(), [.. openIds]);

        public static MapSlot Empty => Of([], []);
    }

    MapSlot[] mSlots = [];

    /// <summary>The layout that the editor has loaded or last saved.</summary>
    MapSlot mWorkingSlot = MapSlot.Empty;

    /// <summary>Whether the player's records hold the layout of a test battle instead of the live one.</summary>
    bool mIsSlotOnTest;

    /// <summary>The number of the selected slot; -1 until the page of slots has chosen one.</summary>
    public int selectSlot { get; set; } = -1;

    public bool isMapCopyMode { get; set; }
    public IReadOnlyList<uint> selectSlotObstacleOpenIds => mWorkingSlot.OpenIds;

    MapSlot LiveSlot => SlotAt(mPlayer.saveCurrMapSlotIndex);

    MapSlot SlotAt(int index) => mSlots.ElementAtOrDefault(index) ?? MapSlot.Empty;

    void SetSlot(int number, MapSlot slot)
    {
        if (number >= 1 && number <= mSlots.Length)
            mSlots[number - 1] = slot;
    }

    /// <summary>Fills the slots from the login's answer, in its order; slots that it lacks are empty.</summary>
    public void InitSlotMapEditInfo(MapInfo[]? mapInfos)
    {
        (selectSlot, mIsSlotOnTest) = (-1, false);
        mSlots =
        [
            .. Enumerable.Range(0, (int)Constants.MAPEDIT_MAX_SLOTS).Select(index => (mapInfos ?? []).ElementAtOrDefault(index))
                .Select(info =>
                    MapSlot.Of((info.pos ?? []).Select(pos => (pos.bid, pos.position)), (info.obs ?? []).Select(id => (uint)id))),
        ];
    }

    public void LoadSlotMapEditInfo(int selectSlotIndex) => mWorkingSlot = SlotAt(selectSlotIndex);

    /// <summary>Lays out the loaded slot. Buildings that have no place in it go to the inventory.</summary>
    public void LoadMap()
    {
        LayOut(mWorkingSlot.OpenIds, ctrl => mWorkingSlot.Places.TryGetValue(ctrl.info.uid, out var center) ? center : null);
        mSaveSlotInventoryCnt = mBuildingInventory.Count;
        RefreshBuildingInventory();
    }

    /// <summary>Lays out the live slot again. For a test battle, the player's records get the selected slot instead.</summary>
    public void RestoreCurrMapEditInfo()
    {
        mapeditCanApply = false;
        if (Director.curSceneKey == OrvoC.Scenes.Battle)
        {
            mIsSlotOnTest = true;
            mBuildingInventory.Clear();
            mPlayer.SetOpenObstacleIDs(SlotAt(selectSlot - 1).OpenIds);
            WriteRecords(SlotAt(selectSlot - 1));
            return;
        }
        SetMyTownInfo();
        LayOut(LiveSlot.OpenIds, static ctrl => ctrl.info.centerPosition);
    }

    /// <summary>Builds the town from the live slot again, however a test battle has ended.</summary>
    void EndSlotTest()
    {
        if (mIsSlotOnTest)
            ShowLiveSlot();
        mIsSlotOnTest = false;
    }

    void LayOut(IReadOnlyList<uint> openIds, Func<BuildingController, Point2?> placeOf)
    {
        mPlayer.SetOpenObstacleIDs(openIds);
        mMap.ResetBuildInfo(openIds);
        mBuildingInventory.Clear();
        mGetInventoryBuilding = null;
        foreach (var ctrl in mBuildingCtrls)
        {
            if (placeOf(ctrl) is not { } center)
            {
                PutAway(ctrl, holdsTiles: false);
                continue;
            }
            ctrl.actor.Object.SetActive(true);
            ctrl.actor.isStabled = true;
            PlaceBuilding(ctrl.actor, center, mMap.GetBuildPoints(center, ctrl.actor.buildingData.gridSize));
            MarkGround(ctrl.actor, ctrl.actor.groundPoints, true);
            ctrl.Refresh();
        }
        mMap.RefreshSectionObjects();
        if (Director.selection is BuildingActor { isStabled: true } selected)
            mBuildingPreMoveState = new MapEditBuildingInfo(selected);
        else if (Director.selection is BuildingActor)
            Director.selection = null;
    }

    /// <summary>Updates the live slot with what was built, moved and cleared in the town since.</summary>
    public void RefreshMyTownSaveSlotInfo() => SetSlot(
        mPlayer.saveCurrMapSlot,
        MapSlot.Of(mBuildingCtrls.Select(ctrl => (ctrl.info.uid, ctrl.actor.centerPoint)), mPlayer.openObstacleIDs));

    /// <summary>Saves a layout in the selected slot; a place of -1 stands for a building in the inventory.</summary>
    public void SetSaveSlots(long[] bids, Point2[] points, uint[] obs)
    {
        SetSlot(selectSlot, mWorkingSlot = MapSlot.Of(bids.Zip(points), obs));
        if (selectSlot == mPlayer.saveCurrMapSlot)
            SetMyTownInfo();
    }

    /// <summary>Writes the live slot's places to the player's records.</summary>
    public void SetMyTownInfo() => WriteRecords(LiveSlot);

    /// <summary>
    /// Writes a slot's places to the player's records. A building that was built after the slot was saved stays where it is.
    /// </summary>
    void WriteRecords(MapSlot slot)
    {
        foreach (var record in mPlayer.buildings)
            record.centerPosition = slot.Places.GetValueOrDefault(record.uid, record.centerPosition);
    }

    /// <summary>Copies a slot with its picture. The town is laid out again if the live slot was overwritten.</summary>
    public void SetCopySaveSlot(int formSlot, int toSlot)
    {
        SaveMapCaptureBytes(LoadMapCaptureBytes(formSlot - 1), toSlot);
        SetSlot(toSlot, SlotAt(formSlot - 1));
        if (toSlot == mPlayer.saveCurrMapSlot)
            ShowLiveSlot();
    }

    /// <summary>
    /// Lays out the live slot after an answer, which may come when the player is in the editor or has left the town.
    /// </summary>
    void ShowLiveSlot()
    {
        SetMyTownInfo();
        if (mIsMapEditMode)
            return;
        mPlayer.SetOpenObstacleIDs(LiveSlot.OpenIds);
        if (isLoaded)
            LayOut(LiveSlot.OpenIds, static ctrl => ctrl.info.centerPosition);
    }

    /// <summary>Makes the selected slot the live one.</summary>
    public void RequestMyTownMap(Action? onTownMapImage)
    {
        int slot = selectSlot;
        ReqMapDefault.Send(slot, SystemUI.Waiting<AnsMapDefault>(ans =>
        {
            if (ans.result != RESULT_CODE.SUCCESS)
                return;
            mPlayer.SetSaveCurrMapSlot(slot);
            ShowLiveSlot();
            onTownMapImage?.Invoke();
        }));
    }

    /// <summary>Makes the selected slot the layout for guild wars, unless it is the live one.</summary>
    public void RequestGuildMap(Action? onGuildMapImage)
    {
        int slot = selectSlot;
        if (slot == mPlayer.saveCurrMapSlot)
            return;
        ReqMapGuild.Send(slot, ans =>
        {
            if (ans.result != RESULT_CODE.SUCCESS)
                return;
            mPlayer.SetSaveGuildMapSlot(slot);
            onGuildMapImage?.Invoke();
        });
    }

    /// <summary>
    /// Copies a slot on the server. It blocks input, since an editor opened meanwhile would report its changes against the old
    /// slot.
    /// </summary>
    public void RequestMapCopy(int formMapSlot, int toMapSlot, Action? onSetSlotMapImage) =>
        ReqMapCopy.Send(formMapSlot, toMapSlot, SystemUI.Waiting<AnsMapCopy>(ans =>
        {
            if (ans.result != RESULT_CODE.SUCCESS)
                return;
            SetCopySaveSlot(formMapSlot, toMapSlot);
            onSetSlotMapImage?.Invoke();
            isMapCopyMode = false;
        }));

    /// <summary>The level of the headquarters that opens the last slot.</summary>
    public uint MapSlotOpenMaxLv() => Constants.MAPEDIT_SLOT_OPEN_HQ_LEVEL[Constants.MAPEDIT_MAX_SLOTS - 1];

    /// <summary>
    /// Whether a slot has neither buildings nor cleared land. A layout on the starting ground alone has no cleared land.
    /// </summary>
    public bool GetMapSlotEmptyCheck(int index) => SlotAt(index) is { OpenIds.Count: 0, Places.Count: 0 };

    /// <summary>The layout in a slot: the place of each building, by its uid, and the obstacles that are cleared.</summary>
    public (IReadOnlyDictionary<long, Point2> Places, IReadOnlyList<uint> OpenIds) GetMapSlot(int index) =>
        (SlotAt(index).Places, SlotAt(index).OpenIds);

    /// <summary>The number of the town's buildings that have no place in a slot.</summary>
    public int GetMapSlotRemainBuildingCnt(int index) =>
        mBuildingCtrls.Count(ctrl => !SlotAt(index).Places.ContainsKey(ctrl.info.uid));
}
