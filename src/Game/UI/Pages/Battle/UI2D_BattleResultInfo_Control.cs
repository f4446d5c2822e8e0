using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>
/// The buttons below a result: home, the next battle, and after a lost raid the rewarded video that refunds the fuel.
/// </summary>
public sealed class UI2D_BattleResultInfo_Control : UIBase
{
    const string loc_On = "On", event_resultEnd = "resultEnd";

    [Wired] Animator _ani = null!;
    [Wired] UIAniEventListener _eventListener = null!;
    [Wired] Button _btnPre = null!, _btnNext = null!, _btnAds = null!;
    [Wired] Text _txtPre = null!, _txtNext = null!, _txtAds = null!, _txtBalloon = null!, _txtResource = null!;
    [Wired] SceneObject _objBalloon = null!, _objResource = null!, _objPillageBattleCnt = null!;
    [Wired] UIColorGroup mClgMatchRes = null!;
    BattleResult mResult = null!;
    Action? mOnEnd;
    Action<bool>? mOnClose;
    bool mShowAds;

    static MyPlayer My => Director.my!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnPre, () => mOnClose?.Invoke(false));
        AddListenerToButton(_btnNext, () => mOnClose?.Invoke(true));
        AddListenerToButton(_btnAds, OnAds);
        _eventListener.SetEvent(event_resultEnd, () => mOnEnd?.Invoke());
    }

    /// <summary>Shows the buttons.</summary>
    /// <param name="result">The result, whose kind determines the buttons.</param>
    /// <param name="onEnd">Called when the buttons have appeared.</param>
    /// <param name="onClose">Called with whether the player wants the next battle.</param>
    public void Show(BattleResult result, Action? onEnd, Action<bool>? onClose)
    {
        Show();
        Object.MoveToFront();
        (mResult, mOnEnd, mOnClose, mShowAds) = (result, onEnd, onClose, false);
        _objPillageBattleCnt.SetActive(false);
        SetInfo(result.battleType);
        _ani.SetTrigger(loc_On);
    }

    /// <summary>Sets up the buttons after a stage, with a label for the number of battles that are left.</summary>
    public void SetPillageWarBtn()
    {
        _objPillageBattleCnt.SetActive(true);
        SetInfo(BattleType.Single);
    }

    void SetInfo(BattleType type)
    {
        var level = My.GetLevelData();
        _txtPre.Value =
            LocalHelper.GetText(type == BattleType.ClanWar ? "GUILDWAR_POPUP_BT_WARRESULT_MAP" : "UI_BATTLERESULT_BT_TOWN");
        Label(_btnNext.Object, _txtNext, (type, mResult.pveNextState) switch
        {
            (BattleType.Single, PveNextState.NextStage) or (BattleType.Plunder or BattleType.Ranked, _) => "COMMON_NEXTMATCH",
            (BattleType.Single, PveNextState.ReMatch) => "COMMON_RETRY",
            (BattleType.Single, _) => "UI_BATTLERESULT_BT_WORLDMAP",
            _ => null,
        });

        _objResource.SetActive(type == BattleType.Plunder && level.searchCost > 0);
        _txtResource.Value = TextHelper.NumberText(level.searchCost);
        mClgMatchRes.Apply(My.GetResource(RESOURCE_TYPE.GOLD) < level.searchCost ? 1 : 0);

        bool isLostRaid = type == BattleType.Plunder && mResult.starPoint == 0;
        _btnAds.Object.SetActive(isLostRaid && !mShowAds && Director.ads.IsReadyToPlay(AD_TYPE.PVP_REFUND));
        _txtAds.Value = LocalHelper.GetTextFormat("ADS_REFUNDS_GAS", level.pvpAttackCost);

        Label(_objBalloon, _txtBalloon, NewsFromHome());
    }

    static string? NewsFromHome() =>
        Director.battle.IsTownBuildingUpgradeCompleteCheck() ? "UI_BATTLERESULT_ALARM_BUILDING_END"
        : Director.battle.IsTownBuildingUpgradeCheck() ? "UI_BATTLERESULT_ALARM_BUILDING_ABLE"
        : Director.userEvent.hasRewardableDailyMission ? "UI_INDUCE_ALARM_DAILYMISSION"
        : null;

    /// <summary>Sets the label of an object to the text of a key, or hides the object if there is no key.</summary>
    static void Label(SceneObject thing, Text label, string? key)
    {
        thing.SetActive(key is not null);
        label.Value = LocalHelper.GetText(key);
    }

    void OnAds() => Director.ads.Play(AD_TYPE.PVP_REFUND, ans =>
    {
        mShowAds = true;
        if (ans.result == RESULT_CODE.SUCCESS)
            Director.ui.GetUI<UI2D_ReceivePopup>("ui_receivePopup")?.Show(RewardInfo.Of(ans.bill), null);
        SetInfo(mResult.battleType);
    });
}
