using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The card of one saved layout: its picture, its use, and the number of buildings that it lacks.</summary>
public sealed class UI2D_MapMainSlot : UIBase
{
    [Wired] Button _btnSlot = null!;
    [Wired] RawImage _mapImage = null!;
    [Wired] SceneObject _lock = null!, _empty = null!, _select = null!, _ArrowPoint = null!, _invenCnt = null!;
    [Wired] SceneObject _iconError = null!, _iconMyTown = null!, _iconClanTown = null!;

    Action<int>? OnSetCurrentSlot;
    Action? OnRestCopy, OnBtnInteractable;

    public int slotIndex { get; private set; }

    static TownSupervisor Town => Director.town;
    static MyPlayer My => Director.my!;

    uint RequiredLevel => Constants.MAPEDIT_SLOT_OPEN_HQ_LEVEL[slotIndex];
    public bool IsLocked => My.hqLevel < RequiredLevel;

    /// <summary>Whether a slot is used in battles: the live one, or that for guild wars.</summary>
    public static bool IsInUse(int index) => index == My.saveCurrMapSlotIndex || index == My.saveGuildMapSlotIndex;

    /// <summary>Shows the picture of a slot in place of the previous one; null clears it.</summary>
    public static void ShowPicture(RawImage image, int? index)
    {
        (image.Texture as PixelTexture)?.Dispose();
        image.Texture = index is null ? null : Town.LoadMapCaptureImage(index.Value);
        image.Enabled = image.Texture is not null;
    }

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnSlot, () => OnSelectSlot(slotIndex));
    }

    public void InitShow(int index, Action<int> onSetCurrentSlot, Action onRestCopy, Action onBtnInteractable)
    {
        (slotIndex, OnBtnInteractable) = (index, null);
        SetSlotMapImage();
        (OnSetCurrentSlot, OnRestCopy, OnBtnInteractable) = (onSetCurrentSlot, onRestCopy, onBtnInteractable);
    }

    public void SetSlotMapImage()
    {
        ShowPicture(_mapImage, slotIndex);
        RefreshSlot();
        OnBtnInteractable?.Invoke();
    }

    public void RefreshSlot()
    {
        ActiveArrow(false);
        SetBtninteractable(true);
        _lock.SetActive(IsLocked);
        _lock.GetInChildren<Text>(inactiveToo: true)!.Value = LocalHelper.GetTextFormat(
            "MAPEDIT_SLOT_DESC_REQUIRED_HQLEVEL", RequiredLevel);
        bool isDrawn = !IsLocked && !Town.GetMapSlotEmptyCheck(slotIndex), isLive = slotIndex == My.saveCurrMapSlotIndex;
        _empty.SetActive(!IsLocked && !isDrawn);
        _iconMyTown.SetActive(isDrawn && isLive);
        _iconClanTown.SetActive(isDrawn && slotIndex == My.saveGuildMapSlotIndex);
        int missing = isDrawn && !isLive ? Town.GetMapSlotRemainBuildingCnt(slotIndex) : 0;
        _invenCnt.GetInChildren<Text>(inactiveToo: true)!.Value = missing.ToString();
        _invenCnt.SetActive(missing > 0);
        _iconError.SetActive(missing > 0);
    }

    public void SelectSlot(bool selected) => _select.SetActive(selected);

    public void ActiveArrow(bool active) => _ArrowPoint.SetActive(active);

    public void SetBtninteractable(bool on) => _btnSlot.IsInteractable = on;

    /// <summary>Shows the arrow if the selected slot can be copied to this one.</summary>
    public void SlotArrowCheck(int selectedIndex) => ActiveArrow(selectedIndex != slotIndex && !IsLocked);

    public void OnSelectSlot(int index)
    {
        int from = Town.selectSlot, to = index + 1;
        if (IsLocked || Town.isMapCopyMode && from == to)
            return;
        if (Town.isMapCopyMode)
        {
            if (Town.GetMapSlotEmptyCheck(index))
                Town.RequestMapCopy(from, to, SetSlotMapImage);
            else if (!IsInUse(index) || Town.GetMapSlotRemainBuildingCnt(from - 1) == 0)
                MapCopyCheckPopup(from, to);
            else
                Director.ui.Refuse(LocalHelper.GetText("MAPEDIT_ONETEXT_UNFINISHED_MAPEDIT_UNABLE_TO_COPY"), true);
            OnRestCopy?.Invoke();
        }
        OnSetCurrentSlot?.Invoke(index);
    }

    void MapCopyCheckPopup(int from, int to) => Director.ui.Warn(
        "MAPEDIT_BUTTON_COPY", LocalHelper.GetText("MAPEDIT_POPUP_DESC_ASK_CHANGE_MAP"), "MAPEDIT_BT_DRAW_OVER", "COMMON_CANCEL",
        () => Town.RequestMapCopy(from, to, SetSlotMapImage));
}
