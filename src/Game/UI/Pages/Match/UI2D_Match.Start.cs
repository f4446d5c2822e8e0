using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet;

namespace Orvo.Game;

/// <summary>
/// The steps from the tap on "Attack" to the battle scene: the questions before it, the request, and its answer.
/// </summary>
public sealed partial class UI2D_Match
{
    /// <summary>The remaining seconds of a war below which it may end before the battle does.</summary>
    const int SafeWarTime = 420;

    void OnStartBattle()
    {
        if (mBattleType == BattleType.Single && Director.tutorial.isGeneralTutorialState && IsFirstBattle)
            StartTutorialSingleMode();
        else if (mBattleType is BattleType.Plunder or BattleType.Revenge)
            CheckLimit(() => CheckBarrier(RequestStart));
        else
            CheckLimit(RequestStart);
    }

    /// <summary>Starts the tutorial's first battle, without a request to the server.</summary>
    void StartTutorialSingleMode()
    {
        LockTutorialElements(false);
        EnterBattle(null);
    }

    /// <summary>Checks the deck against the stage's restrictions before any fuel is paid.</summary>
    void CheckLimit(Action onOK)
    {
        var verdict = mStageLimiter.Check(DeckRows());
        if (verdict == StageLimiter.CheckResult.NotMeetCondition)
            Director.ui.Tell("GAMEPOPUP_MATCH_TITLE_CANNOT_START", "GAMEPOPUP_MATCH_DESC_CANNOTSTART", isRefusal: true);
        else if (verdict == StageLimiter.CheckResult.ContainDiableArms)
            Ask("GAMEPOPUP_MATCH_TITLE_CANNOTUSE_ARMS", "GAMEPOPUP_MATCH_DESC_CANNOTUSE_ARMS", onOK);
        else if (mBattleType == BattleType.ClanWar && War.step != GUILD_WAR_STATE_TYPE.START_GW)
            LeaveEndedWar();
        else if (mBattleType == BattleType.ClanWar && War.myLeftBattleCount < 1)
            Director.ui.Refuse(LocalHelper.GetText("ONETEXT_GUILDWAR_DESC_ALL_SPEND"), true);
        else if (mBattleType == BattleType.ClanWar && War.nextStepLeftTime < SafeWarTime)
            Ask("GUILDWAR_POPUP_TITLE_IMMEDIATE_CLOSE", "GUILDWAR_POPUP_DESC_IMMEDIATE_CLOSE", onOK);
        else
            onOK();
    }

    /// <summary>
    /// Updates the page when the war has changed. On the war day an island that was scouted before can be attacked, and its
    /// layout may be different.
    /// </summary>
    void OnChangeWar(bool changeStep)
    {
        if (mBattleType != BattleType.ClanWar || !changeStep)
            return;
        if (War.step == GUILD_WAR_STATE_TYPE.START_GW)
            Search();
        else
            LeaveEndedWar();
    }

    /// <summary>Leaves the page because the war has ended while it was open.</summary>
    void LeaveEndedWar()
    {
        Director.ui.Alarm(LocalHelper.GetText("GUILDWAR_DAY_TITLE_WAREND"));
        Hide();
    }

    static void CheckBarrier(Action onOK)
    {
        if (NetTimer.Now >= My.barrierEndTime)
            onOK();
        else
            Tell("BARRIER_WARNING_WEAKEN_TITLE", "BARRIER_WARNING_DELETE_DESC", "BARRIER_WARNING_WEAKEN_BT", onOK);
    }

    /// <summary>Whether the player has enough fuel. If not, some may be offered; the player taps again after buying it.</summary>
    bool CheckFuel()
    {
        if (My.GetLackResource(RESOURCE_TYPE.FUEL, mAttackCost) == 0)
            return true;
        if (!Director.town.NeedToShowGasPopupInMatch(mAttackCost, out var offer))
            return false;
        if (offer.productData!.shopCategory == SHOP_CATEGORY.CONVENIENCE)
            Director.ui.GetUI<UI2D_BuyPopup>("ui_gasBuy")?.Show(offer, SetButtons);
        else if (offer.productData.shopCategory == SHOP_CATEGORY.PACKAGE)
        {
            Director.ui.GetUI<UI2D_PackagePopup>("ui_gasPackage")?.Show(offer, SetButtons);
            Director.town.RecordShowGasPackageNoticeDate(offer.productData);
        }
        return false;
    }

    void RequestStart()
    {
        // The hold on the target may have expired while a dialog was open. Stop now, or the fuel could be paid for nothing.
        if (mEnemyPlayer is not { } target || !CheckFuel())
            return;
        mTargetHoldUpdateRoutine?.Stop();
        interactable = false;
        SetButtons();
        int[] spent = ResHelper.GetResArray(RESOURCE_TYPE.FUEL, mAttackCost);
        switch (mBattleType)
        {
            case BattleType.Single:
                World.PveCutSceneCheckStage(mStageData!.id);
                World.PveCutSceneCheck(CUTSCENE_SCREEN_TYPE.MATCH, () =>
                {
                    if (isShow && !Director.sceneChanging) // leaving the chart ends the story too
                        World.ReqStartPVE(mStageData, spent, ans => OnAnsStart(ans?.battle_session_key));
                });
                break;
            case BattleType.Plunder or BattleType.Revenge:
                World.ReqStartPVP(spent, target, ans => OnAnsStart(ans?.battle_session_key));
                break;
            case BattleType.Ranked:
                World.ReqStartRank(target, ans => OnAnsStart(ans?.battle_session_key));
                break;
            case BattleType.Friendly:
                World.ReqStartFriendly(target, ans => OnAnsStart(ans?.battle_session_key));
                break;
            case BattleType.ClanWar:
                War.ReqBattleStart(target, OnAnsStartClanWarBattle);
                break;
        }
    }

    /// <summary>Goes to the battle when the server has started it.</summary>
    /// <param name="session">The session of the battle; null after a refusal, of which the player was already told.</param>
    void OnAnsStart(string? session)
    {
        if (!isShow)
            return;
        if (session is not null)
            EnterBattle(session);
        else if (mBattleType is BattleType.Friendly or BattleType.ClanWar)
            Hide();
        else
            ClearTargetInfo(Failure.NoStart);
    }

    void OnAnsStartClanWarBattle(GuildWar.AnsBattleStart? ans)
    {
        if (ans?.result == RESULT_CODE.GUILD_POPUP_DESC_ERROR_FAIL_GWB_INACTIVE_GW)
        {
            LeaveEndedWar();
            return;
        }
        if (ans?.result != RESULT_CODE.GUILD_POPUP_DESC_ERROR_INVALID_GW_MATCH)
        {
            OnAnsStart(ans is { result: RESULT_CODE.SUCCESS } ? ans.battle_session_key : null);
            return;
        }
        long uid = mEnemyUID;
        ClearTargetInfo(Failure.NoStart);
        SystemUI.Tell("GUILDWAR_MATCH_TITLE_RENEW", "GUILDWAR_MATCH_DESC_RENEW", () => RequestClanWarMatchInfo(uid));
    }

    void RequestClanWarMatchInfo(long uid)
    {
        mEnemyUID = uid;
        Search();
    }

    void EnterBattle(string? session)
    {
        var ranking = Director.ranking;
        bool isRanked = mBattleType == BattleType.Ranked;
        Director.ChangeScene(Scenes.Battle, release: true, new BattleSceneParam
        {
            battleType = mBattleType, enemy = mEnemyPlayer, stageDataID = mStageData?.id ?? 0,
            battleSession = session, revengeSession = mRevengeSession,
            isRankingSeason = (isRanked || mBattleType == BattleType.Friendly) && ranking.isRankSeason,
            roundPointEnable = isRanked && ranking.isRoundPointEnable,
            preRoundPoint = isRanked ? ranking.roundInfo.roundPoint : 0,
        });
        Director.audio.PlayBGM(audio_battle, loop: false);
        Hide();
    }

    static void Tell(string title, string text, string ok = "COMMON_CONFIRM", Action? onOk = null) =>
        Director.ui.MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText(title), subTxt = LocalHelper.GetText(text), button1Txt = LocalHelper.GetText(ok),
            button1Action = onOk,
        });

    static void Ask(string title, string text, Action onOk) =>
        Director.ui.Ask(title, LocalHelper.GetText(text), "COMMON_BATTLESTART", onOk);
}
