/*
 * Shows the state of the loot booster next to the target and explains it in a tooltip.
 * SetBoostInfo reads the current buff, keeps its item in mBoostData for OnBoostInfo, and starts a
 * countdown that gets SetBoostInfo itself as its callback, so the panel can bring itself up to
 * date. The inventory gets OnChangeBoostInfo for the same purpose.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The loot booster, shown while one is active.</summary>
public sealed partial class UI2D_Match
{
    public sealed class BoostInfo
    {
        [Wired] public SceneObject body = null!, active = null!;
        [Wired] public IconSet icon = null!;
        [Wired] public Text name = null!, desc = null!;
        [Wired] public Button button = null!, inventory = null!;
        [Wired] public UIRect rect = null!;
    }

    [Wired] BoostInfo _boostInfo = null!;

    EquipmentData? mBoostData;
    SceneTask? mBoostRoutine;

    public void ShowInventory() => Director.ui.OpenUserInfos(UI2D_UserInfos.Page.INVENTORY, OnChangeBoostInfo, LimitTime);

    public void OnChangeBoostInfo() => SetBoostInfo();

    void SetBoostInfo()
    {
        // A countdown from an earlier call would go on writing to the same label, so it is stopped
        // before the label is set again.
        mBoostRoutine?.Stop();
        // The panel depends on the target and the type of battle, not on a buff; without a buff it
        // shows the default icon and the text for an empty slot.
        _boostInfo.body.SetActive(mEnemyPlayer is not null && BattleHelper.IsRewardBoostBattle(mBattleType));
        _boostInfo.active.SetActive(Director.userEvent.GetExistEquipmentBuff(EQUIPMENT_TYPE.REWARD_BOOSTER, out var buff));
        mBoostData = buff?.referEquipmentData;
        _boostInfo.name.Value = LocalHelper.GetText("UI_USED_ITEM");
        _boostInfo.icon.Apply(mBoostData?.sid ?? "RewardBoosterResTime0");
        if (buff is null)
            _boostInfo.desc.Value = LocalHelper.GetText("UI_DETAIL_EMPTY");
        else
            mBoostRoutine = StartTask(CountDown(_boostInfo.desc, buff.endTime, SetBoostInfo));
    }

    void OnBoostInfo()
    {
        var (title, text) = mBoostData is null
            ? ("", LocalHelper.GetText("UI_MATCH_TOOLTIP_DESC_NO_ITEM"))
            : (DataHelper.GetEquipmentName(mBoostData), DataHelper.GetEquipmentDesc(mBoostData));
        Director.tooltip.GetTooltip()?.Show(UITooltipBase.Type.HorizonFirst, _boostInfo.rect, title, text);
    }
}
