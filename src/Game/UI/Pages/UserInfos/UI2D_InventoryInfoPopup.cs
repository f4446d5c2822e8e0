using System.Text;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The panel beside the inventory. Its first side describes an item; its second shows the effect of using it.</summary>
public sealed class UI2D_InventoryInfoPopup : UIBase
{
    const string ShieldIcon = "ResourceIcomShield";

    readonly StringBuilder mTimeText = new(), mOneTime = new();
    [Wired] UIRaypassButton _clickObj = null!;
    [Wired] SceneObject _objUse = null!, _objApply = null!, _objSldr = null!;
    [Wired] Button _btnUse = null!, _btnApply = null!, _btnItemDecrease = null!, _btnItemIncrease = null!;
    [Wired] IconSet _useItemIcon = null!, _applyItemIcon = null!, _applySelectIcon = null!;
    [Wired] ImageSet _imgUseIconBg = null!, _imgApplyIconBg = null!;
    [Wired] Text _txtBtnUse = null!, _txtUseItemName = null!, _txtUseItemCount = null!, _txtUseItemDes = null!;
    [Wired] Text _txtApplyItemDes = null!, _txtApplyCount = null!, _txtSldrCount = null!;
    [Wired] Slider _sldrItem = null!;
    EquipmentData mEquipData = null!;
    Action? mOnRefeshItemList;
    Action<int>? mOnDecreaseCnt;
    int mUseCount, mMaxCount;
    long mEquipBuffEndTime, mShownSecond;

    bool IsBarrier => mEquipData.equipmentType == EQUIPMENT_TYPE.BARRIER;
    bool IsBooster => mEquipData.equipmentType == EQUIPMENT_TYPE.REWARD_BOOSTER;

    public override void Initialize()
    {
        base.Initialize();
        _clickObj.onClick = Hide;
        _sldrItem.IsWhole = true;
        AddListenerToButton(_btnUse, SetApplyState);
        AddListenerToButton(_btnApply, OnApply);
        AddListenerToButton(_btnItemDecrease, () => SetUseCount(mUseCount - 1));
        AddListenerToButton(_btnItemIncrease, () => SetUseCount(mUseCount + 1));
        AddListenerToSlider(_sldrItem, value => SetUseCount((int)value));
    }

    /// <summary>Opens the panel for an item.</summary>
    /// <param name="info">The stack that was tapped.</param>
    /// <param name="onRefeshItemList">Called when the stack is used up.</param>
    /// <param name="onDecreaseCnt">Receives the number that is left after each use.</param>
    public void Show(Equipment info, Action? onRefeshItemList, Action<int>? onDecreaseCnt)
    {
        if (DataHelper.GetEquipmentData(info.idx) is not { } row)
            return;
        (mEquipData, mOnRefeshItemList, mOnDecreaseCnt) = (row, onRefeshItemList, onDecreaseCnt);
        (mUseCount, mMaxCount) = (0, info.cnt);
        Show();
        SetDefaultState();
    }

    void SetDefaultState()
    {
        _objUse.SetActive(true);
        _objApply.SetActive(false);
        _useItemIcon.Apply(mEquipData.sid);
        _imgUseIconBg.Apply(DataHelper.GetGradeIndex(mEquipData));
        _txtUseItemCount.Value = $"X {mMaxCount}";
        _txtUseItemName.Value = DataHelper.GetEquipmentName(mEquipData);
        _txtUseItemDes.Value = _txtApplyItemDes.Value = DataHelper.GetEquipmentDesc(mEquipData);
        _txtBtnUse.Value = LocalHelper.GetText(IsBarrier ? "UI_USEITEMPOPUP_BTN_MOVE" : "UI_USEITEMPOPUP_BTN_OK");
        _btnUse.Object.SetActive(mEquipData.useType == USE_ITEM_TYPE.USE);
    }

    void SetApplyState()
    {
        _objUse.SetActive(false);
        _objApply.SetActive(true);
        _applyItemIcon.Apply(mEquipData.sid);
        _imgApplyIconBg.Apply(DataHelper.GetGradeIndex(mEquipData));
        _objSldr.SetActive(IsBarrier);
        Director.userEvent.GetExistEquipmentBuff(mEquipData.equipmentType, out var active);
        mEquipBuffEndTime = IsBarrier ? Director.my!.barrierEndTime : active?.endTime ?? 0;
        if ((IsBarrier ? ShieldIcon : active?.referEquipmentData?.sid) is { } icon)
            _applySelectIcon.Apply(icon);
        int count = IsBooster ? 1 : IsBarrier ? mUseCount : 0;
        _sldrItem.Max = mMaxCount;
        SetUseCount(count);
    }

    void SetUseCount(int count)
    {
        mUseCount = int.Clamp(count, 0, mMaxCount);
        _sldrItem.SetWithoutEvent(mUseCount);
        _txtSldrCount.Value = TextHelper.NumberText(mUseCount);
        _btnApply.IsInteractable = mUseCount > 0;
        UpdateTimeItem();
    }

    protected override void OnEachFrame()
    {
        if (_objApply.Active && mShownSecond != NetTimer.Now)
            UpdateTimeItem();
    }

    /// <summary>Shows how long the running effect lasts, and for a barrier how long it would last afterwards.</summary>
    void UpdateTimeItem()
    {
        mShownSecond = NetTimer.Now;
        long left = long.Max(mEquipBuffEndTime - mShownSecond, 0);
        mTimeText.Clear().Append(TimeText(left));
        if (IsBarrier)
            mTimeText.Append(" -> ").Append(TimeText(left + mUseCount * (long)mEquipData.timeValue));
        _txtApplyCount.Write(mTimeText);
        _applySelectIcon.Activate(IsBarrier || left > 0);
    }

    StringBuilder TimeText(long seconds) => seconds > 0
        ? TextHelper.WriteTime2Digit(mOneTime, seconds, false)
        : mOneTime.Clear().Append(LocalHelper.GetText("BARRIER_DEACTIVATE"));

    /// <summary>Uses the item. If a running booster would be lost, the player is asked first.</summary>
    void OnApply()
    {
        if (Director.userEvent.GetExistEquipmentBuff(mEquipData.equipmentType, out var active)
            && (mEquipData.variationType == VARIATION_TYPE.FIX_RATIO || active!.referEquipmentData != mEquipData))
        {
            string warning = LocalHelper.GetText("GAMEPOPUP_HOTTIME_DESC_FIXED");
            Director.ui.Warn("GAMEPOPUP_USEDITEM_TITLE", warning, "GAMEPOPUP_USEDITEM_BT", "COMMON_CANCEL", Use);
            return;
        }
        Use();
    }

    void Use()
    {
        Stage.Parts.Get<Input>().TakeDoubleClickAsOne(); // the same button now uses up further ones
        Director.town.ReqUseItem(mEquipData.id, mUseCount, OnUsed);
    }

    void OnUsed(Packet.Packet_ItemInventory.AnsUseItemInventory ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        mMaxCount = Director.my!.GetEquipmentCount(mEquipData.id);
        mOnDecreaseCnt?.Invoke(mMaxCount);
        if (mMaxCount > 0)
        {
            SetApplyState();
            return;
        }
        mOnRefeshItemList?.Invoke();
        Hide();
    }
}
