using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The player's saved layouts. One can be made the live one or that for guild wars, copied or edited.</summary>
public sealed class UI2D_MapMain : UIPopupBase
{
    [Wired] Button _btnClose = null!, _btnMyTown = null!, _btnClanTown = null!, _btnCopy = null!, _btnEdit = null!;
    [Wired] SceneObject _mapSlotGrid = null!, _objMapSlot = null!, _objGuildMap = null!;
    [Wired] RawImage _myTownMapImage = null!, _guildMapImage = null!;

    ItemList<UI2D_MapMainSlot> mMapMainSlots = null!;
    Text mTxtCopy = null!;

    /// <summary>Whether the page is closing because the editor opens.</summary>
    bool mIsSelectMapEdit;

    int mSelectedSlotIndex = -1;

    static TownSupervisor Town => Director.town;
    static MyPlayer My => Director.my!;

    IEnumerable<UI2D_MapMainSlot> Cards => Enumerable.Range(0, mMapMainSlots.Count).Select(index => mMapMainSlots[index]);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
        AddListenerToButton(_btnMyTown, OnMyTown);
        AddListenerToButton(_btnClanTown, OnClanTown);
        AddListenerToButton(_btnCopy, OnCopy);
        AddListenerToButton(_btnEdit, OnEdit);
        mTxtCopy = _btnCopy.Object.GetInChildren<Text>(inactiveToo: true)!;
        mMapMainSlots = new(_objMapSlot.Get<UI2D_MapMainSlot>()!, _mapSlotGrid);
    }

    /// <summary>Opens the page once all buildings have their uids, by which layouts identify them.</summary>
    public override void Show()
    {
        if (!isShow)
            Town.WithUids(ShowSlots);
    }

    void ShowSlots()
    {
        base.Show();
        Town.onBuildingConstructionComplete -= OnBuildingConstructionComplete; // two clicks may have waited for the uids
        Town.onBuildingConstructionComplete += OnBuildingConstructionComplete;
        Director.ui.Hide("ui_townMain");
        if (Town.selectSlot == -1 || mSelectedSlotIndex == -1)
            mSelectedSlotIndex = My.saveCurrMapSlotIndex;
        Town.LocalSaveCaptureEmptyCheck();
        mMapMainSlots.Clear();
        for (int index = 0; index < Constants.MAPEDIT_MAX_SLOTS; index++)
            mMapMainSlots.Next().InitShow(index, OnSetCurrentSlot, OnCopy, OnRefreshMapSlots);
        OnRefreshMapSlots();
        OnSetCurrentSlot(mSelectedSlotIndex);
        if (!Director.tutorial.isMapEditLessonDue)
            return;
        AllBtnInteractable(false);
        AllSlotInteractable(false);
        (_btnClose.IsInteractable, _btnEdit.IsInteractable) = (false, true);
        Director.tutorial.SetTutorialArrow2D(_btnEdit.Object, false);
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        base.Hide();
        Town.onBuildingConstructionComplete -= OnBuildingConstructionComplete;
        if (!mIsSelectMapEdit)
        {
            mSelectedSlotIndex = My.saveCurrMapSlotIndex;
            Director.ui.Show("ui_townMain");
        }
        (mIsSelectMapEdit, _btnClose.IsInteractable) = (false, true);
        SetCopyMode(false);
        Render3DHelper.ReleaseMapSaveRenderTexture();
    }

    public void OnSetCurrentSlot(int index)
    {
        (mSelectedSlotIndex, Town.selectSlot) = (index, index + 1);
        foreach (var card in Cards)
        {
            card.SelectSlot(card.slotIndex == index);
            card.ActiveArrow(false);
        }
        BtnInteractable();
    }

    /// <summary>Updates the marks of all slots, and the actions for the selected one.</summary>
    public void OnRefreshMapSlots()
    {
        if (!isShow) // an answer may come late
            return;
        foreach (var card in Cards)
            card.RefreshSlot();
        UI2D_MapMainSlot.ShowPicture(_myTownMapImage, My.saveCurrMapSlotIndex);
        _objGuildMap.SetActive(My.joinedGuild);
        UI2D_MapMainSlot.ShowPicture(_guildMapImage, My.joinedGuild && !My.notSetGuildMapYet ? My.saveGuildMapSlotIndex : null);
        BtnInteractable();
    }

    void OnBuildingConstructionComplete(TownSupervisor.BuildingController building, bool isBuildUp)
    {
        if (building.buildingType == BUILDING_TYPE.HQ)
            SlotOpenCheck();
    }

    /// <summary>Updates the slots that the headquarters has opened.</summary>
    public void SlotOpenCheck()
    {
        foreach (var card in Cards.Where(static card => !card.IsLocked))
            card.RefreshSlot();
    }

    public void BtnInteractable()
    {
        AllSlotInteractable(true);
        int index = mSelectedSlotIndex;
        bool isDrawn = !Town.GetMapSlotEmptyCheck(index);
        bool canServe = isDrawn && Town.GetMapSlotRemainBuildingCnt(index) == 0 && !UI2D_MapMainSlot.IsInUse(index);
        (_btnMyTown.IsInteractable, _btnClanTown.IsInteractable) = (canServe, canServe && My.joinedGuild);
        (_btnCopy.IsInteractable, _btnEdit.IsInteractable) = (isDrawn, true);
    }

    public void AllBtnInteractable(bool on) =>
        _btnMyTown.IsInteractable = _btnClanTown.IsInteractable = _btnCopy.IsInteractable = _btnEdit.IsInteractable = on;

    public void AllSlotInteractable(bool on)
    {
        foreach (var card in Cards)
            card.SetBtninteractable(on);
    }

    void OnMyTown() => Ask(Town.RequestMyTownMap);

    void OnClanTown() => Ask(Town.RequestGuildMap);

    /// <summary>Sends a request, and disables everything except leaving until the server agrees.</summary>
    void Ask(Action<Action> request)
    {
        AllBtnInteractable(false);
        AllSlotInteractable(false);
        request(OnRefreshMapSlots);
    }

    /// <summary>Begins to ask for the destination of a copy, or cancels that.</summary>
    void OnCopy()
    {
        SetCopyMode(!Town.isMapCopyMode);
        Stage.Parts.Get<Input>().TakeBurstAsOne(); // the same button now cancels the copy
        if (!Town.isMapCopyMode)
        {
            OnSetCurrentSlot(mSelectedSlotIndex);
            return;
        }
        foreach (var card in Cards)
            card.SlotArrowCheck(mSelectedSlotIndex);
        AllBtnInteractable(false);
        _btnCopy.IsInteractable = true;
    }

    void SetCopyMode(bool on)
    {
        Town.isMapCopyMode = on;
        mTxtCopy.Value = LocalHelper.GetText(on ? "COMMON_CANCEL" : "MAPEDIT_BUTTON_COPY");
    }

    void OnEdit()
    {
        mIsSelectMapEdit = true;
        Town.selectSlot = mSelectedSlotIndex + 1;
        Town.StartMapEdit();
    }
}
