using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.Packet.SeasonMissionJump;
using static Orvo.Game.Packet.SeasonMissionReward;

namespace Orvo.Game;

/// <summary>
/// The season's ladder of rewards, a page at a time, with the missions that earn its points. Rewards arrive by post.
/// </summary>
public sealed partial class UI2D_SeasonPass : UIPopupBase
{
    public const string evt_closed = "on_closed";

    [Wired] Button _btnClose = null!, _btnGetAll = null!, _btnGoToShop = null!, _btnJump = null!;
    [Wired] Text _txtTitle = null!, _txtTime = null!, _txtAllBadge = null!, _txtEffectLevel = null!, _txtEffectSeason = null!;
    [Wired] SceneObject _allBadge = null!, _goToShop = null!, _complete = null!, _pageEffect = null!, _earnItemGrid = null!;
    [Wired] UI2D_SeasonPass_EarnItem _earnItem = null!;
    ItemList<UI2D_SeasonPass_EarnItem> mEarnItems = null!;
    SceneTask? mCountDown;

    static MyPlayer My => Director.my!;
    static int Points => My.seasonPassInfo.point;
    static bool HasPass => My.seasonPassInfo.pass;

    /// <summary>The record of the last page whose unlocking was celebrated.</summary>
    static NoticeRecorder mSeasonpassPrePage =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.SeasonPassPrePage>(PlayerPrefsManager.seasonPassPrePage);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
        AddListenerToButton(_btnGetAll, OnReviceAll);
        AddListenerToButton(_btnGoToShop, OnGoToShop);
        AddListenerToButton(_btnJump, OnLevelJump);
        InitLadder();
        mEarnItems = new(_earnItem, _earnItemGrid);
        _pageEffect.Get<UIAniEventListener>()!.SetEvent(evt_closed, OnPageEffectClosed);
        _pageEffect.SetActive(false);
    }

    public override void Show()
    {
        if (isShow)
            return;
        base.Show();
        (My.onSSP_UIRefresh, My.onSSP_SingleReward, My.onSSP_ChangeCheck) = (Refresh, OnSingleReward, OnChangeSeasonCheck);
        Refresh();
        NewPageEffectCheck();
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        _pageEffect.SetActive(false);
        My.OnSSP_Update();
        Director.tooltip.CloseTooltip();
        (My.onSSP_UIRefresh, My.onSSP_SingleReward, My.onSSP_ChangeCheck) = (null, null, null);
        ReleaseMissionSeasonTime();
        base.Hide();
    }

    public void Refresh()
    {
        SeasonCheck();
        EarnItemInfoCheck();
        ShowProgress();
    }

    /// <summary>Updates everything that depends on the points and the claimed rewards.</summary>
    void ShowProgress()
    {
        SetPage();
        ReciveAllCheck();
        GoToShopBtnCheck();
        _complete.SetActive(SeasonPassRules.IsComplete(Points));
    }

    void OnChangeSeasonCheck(bool open)
    {
        if (open)
            Refresh();
        else
            SeasonCheck();
    }

    void SeasonCheck()
    {
        ReleaseMissionSeasonTime();
        _txtTitle.Value = ProductHelper.GetSeasonPassName();
        mCountDown = StartTask(CountDown());
    }

    IEnumerator CountDown()
    {
        var ranking = Director.ranking;
        while (isShow)
        {
            _txtTime.Value = LocalHelper.GetTextFormat(
                ranking.isRankSeason ? "UI_BATTLE_MISSION_REMAIN_TIME_NORMAL" : "UI_BATTLE_MISSION_DESC_CLOSE",
                TextHelper.GetTimeText2Digit(ranking.secondsToTurn, false));
            yield return Wait.Seconds(1);
        }
    }

    void ReleaseMissionSeasonTime() => mCountDown?.Stop();

    void EarnItemInfoCheck()
    {
        mEarnItems.Clear();
        for (int type = 0; type < OrvoC.MAX_BattleMissionType; type++)
        {
            var item = mEarnItems.Next();
            item.InitShow(type);
            item.SetLock(UI2D_SeasonPass_EarnItem.IsLocked(type));
        }
    }

    // Claims

    void ReciveAllCheck()
    {
        _btnGetAll.IsInteractable = My.sspReceptibleTotalCnt > 0;
        SetBadge(_allBadge, _txtAllBadge, My.sspReceptibleTotalCnt);
    }

    static void SetBadge(SceneObject badge, Text label, int count)
    {
        badge.SetActive(count > 0);
        label.Value = TextHelper.NumberText(count);
    }

    void OnSingleReward()
    {
        _scroll.Redraw();
        SetPrevNextAlarm();
        ReciveAllCheck();
    }

    void OnReviceAll() =>
        ReqSeasonMissionRewardAll.Send(SystemUI.Waiting<AnsSeasonMissionReward>(PCK_SeasonMissionRewardAll));

    void PCK_SeasonMissionRewardAll(AnsSeasonMissionReward ans)
    {
        if (ans.result == RESULT_CODE.SUCCESS)
            TakeClaims(ans);
        ShowProgress();
    }

    /// <summary>
    /// Books the claimed rewards. The remaining ones are counted again, as the player may have changed the page meanwhile.
    /// </summary>
    public static void TakeClaims(AnsSeasonMissionReward ans)
    {
        My.SetSeasonMissionRewards(ans.season_mission_rewards);
        My.SetSeasonPass(ans.season_pass);
        My.SetReceptibleMissionRewardCnt();
        My.Postbox_UpdateCount(ans.mailbox_cnt);
        My.OnSSP_Update();
        Director.ui.Alarm(LocalHelper.GetText("ONTEXT_BATTLE_MISSION_SENDPOST"), true);
    }

    // Purchases

    /// <summary>
    /// The offer of the season pass. It is computed anew, because the town's cached entry may belong to another season.
    /// </summary>
    static TownSupervisor.SaleProduct? Offer => Director.town.ProductDataToSaleProduct_Seasonpass();

    void GoToShopBtnCheck() => _goToShop.SetActive(!SeasonPassRules.IsComplete(Points) && Offer is not null);

    static void OnGoToShop()
    {
        if (Offer is not { productData: { } product })
            return;
        Director.town.RefreshSaleProducts();
        Director.ui.GetUI<UI2D_Shop2>("ui_shop2")?.Show(product, null);
    }

    void OnLevelJump()
    {
        int index = mCurrMissionPage;
        var page = mBattleMissionPases[index];
        bool isLast = index == mBattleMissionPases.Count - 1;
        Director.ui.MessageBox(new MessageBoxParam
        {
            popupType = OrvoC.PopupTypes.CASHOK,
            title = LocalHelper.GetText("GAMEPOPUP_RESOURCE_TITLE_BUYPRODUCT"),
            subTxt = LocalHelper.GetText(isLast ? "UI_BATTLE_MISSION_DESC_NOTI_JUMP" : "UI_BATTLE_MISSION_BT_JUMP_POINT"),
            cashValue = page.requiredGem,
            isOutdated = () => !SeasonPassRules.CanJump(index, Points, HasPass), // a new season begins without pass and points
            button1Action = () => Director.ui.WithGems(page.requiredGem, () => ReqSeasonMissionJump.Send(
                (int)page.id, SystemUI.Waiting<AnsSeasonMissionJump>(PCK_SeasonMissionJump))),
        });
    }

    void PCK_SeasonMissionJump(AnsSeasonMissionJump ans)
    {
        bool hasJumped = ans.result == RESULT_CODE.SUCCESS;
        if (hasJumped)
        {
            My.SetResources(ans.money);
            My.SetSeasonPass(ans.season_pass);
            My.SetReceptibleMissionRewardCnt();
            My.OnSSP_Update();
        }
        ShowProgress();
        if (hasJumped && isShow)
            ShowNewPageEffect();
    }

    // The effect for a new page

    void NewPageEffectCheck()
    {
        if ((int.TryParse(mSeasonpassPrePage.GetRecord(), out int recorded) ? recorded : 0) < mCurrMissionPage)
            ShowNewPageEffect();
    }

    void ShowNewPageEffect()
    {
        _pageEffect.SetActive(true);
        _txtEffectLevel.Value =
            LocalHelper.GetTextFormat("UI_BATTLE_MISSION_EFFECT_UPGRADE", TextHelper.NumberText(mCurrMissionPage + 1));
        _txtEffectSeason.Value = ProductHelper.GetSeasonPassName();
        mSeasonpassPrePage.SetRecord($"{mCurrMissionPage}");
    }

    void OnPageEffectClosed() => _pageEffect.SetActive(false);
}
