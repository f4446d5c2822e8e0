/*
 * Asks the server for an opponent and turns the answer into a target on the page or into a failure
 * text. Search clears the old target and locks the page, then sends the request for mBattleType.
 * Take unlocks it and passes the answer to that mode's handler, which calls SetTarget and fills
 * its own panel. A raid or a revenge also starts a countdown, at whose end ClearTargetInfo drops
 * the opponent. mEnemyPlayer, mEnemyBarriered and mTargetHoldLimitTime describe the same target,
 * so they are reset together.
 */
using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.OrvoC;
using static Orvo.Game.Packet;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.Game;

/// <summary>The search for a target, its answers, and the time for which an opponent is held.</summary>
public sealed partial class UI2D_Match
{
    /// <summary>The reason why there is no target, as the keys of two lines.</summary>
    sealed record Failure(string Title, string Desc)
    {
        public static readonly Failure Nobody = new("GAMEPOPUP_MATCHING_TITLE_FAIL", "GAMEPOPUP_MATCHING_DESC_FAIL");
        public static readonly Failure TooLate = new("UI_MATCH_TITLE_TOO_LATE", "UI_MATCH_DESC_TOO_LATE");
        public static readonly Failure NoStart = new("UI_MATCH_TITLE_NO_START", "UI_MATCH_DESC_NO_START");
    }

    [Wired] SceneObject _searching = null!, _searchFailed = null!, _targetHoldLimit = null!;
    [Wired] Text _searchFailedTitle = null!, _searchFailedDesc = null!, _targetHoldTime = null!;

    /// <summary>
    /// Null while there is no target; RequestStart then does nothing.
    /// </summary>
    EnemyPlayer? mEnemyPlayer;

    /// <summary>Whether the target can be looked at, but not attacked now.</summary>
    bool mEnemyBarriered;

    /// <summary>
    /// The end of the hold on NetTimer's clock, or 0 if nothing is held.
    /// </summary>
    long mTargetHoldLimitTime;
    /// <summary>
    /// The countdown that is running. A guild war keeps its countdown to the next step here too, so
    /// that ClearTargetInfo, RequestStart and Hide can stop either.
    /// </summary>
    SceneTask? mTargetHoldUpdateRoutine;

    /// <summary>The time to which pages that are opened from here count down; 0 for none.</summary>
    long LimitTime => mBattleType == BattleType.Plunder ? mTargetHoldLimitTime : 0;

    void Search()
    {
        // Must come before the request, because it clears the target and would wipe out an answer
        // that is handled at once.
        WaitForEndOfSearching(true);
        switch (mBattleType)
        {
            case BattleType.Plunder:
                World.ReqPVPMatch(mReqPlunderByCash, ans => Take(ans, OnPlunderMatched));
                break;
            case BattleType.Revenge:
                World.ReqRevengeMatch(mEnemyUID, mRevengeSession, ans => Take(ans, OnPlunderMatched));
                break;
            case BattleType.Ranked:
                World.ReqRankMatch(ans => Take(ans, OnRankedMatched));
                break;
            case BattleType.ClanWar:
                War.ReqBattleMatch(mEnemyUID, ans => Take(ans, OnClanWarMatched));
                break;
            case BattleType.Friendly:
                World.ReqFriendlyMatch(mEnemyUID, ans => Take(ans, OnFriendlyMatched));
                break;
            default:
                // No request was sent, so no answer would ever unlock the page.
                WaitForEndOfSearching(false);
                break;
        }
    }

    /// <summary>
    /// Runs the handler of a search's answer and updates the buttons. An answer is dropped if the page has closed.
    /// </summary>
    void Take<T>(T ans, Action<T> handler)
    {
        if (!isShow)
            return;
        WaitForEndOfSearching(false);
        handler(ans);
        // Needed again after the handler, which has just set or cleared the target that the
        // buttons depend on.
        SetButtons();
    }

    void WaitForEndOfSearching(bool onSearching)
    {
        // Must come first: ClearTargetInfo hides _searching and makes the page interactable, which
        // the next lines have to override.
        if (onSearching)
            ClearTargetInfo(null);
        _searching.SetActive(onSearching);
        interactable = !onSearching;
        SetButtons();
    }

    /// <summary>
    /// With null, the page is emptied without a message and mEnemyUID is kept, because the search
    /// that follows still sends it. With a failure the UID is reset, so a caller that wants to
    /// search again has to copy it first, as OnAnsStartClanWarBattle does.
    /// </summary>
    void ClearTargetInfo(Failure? failure)
    {
        (mEnemyPlayer, mEnemyBarriered, mTargetHoldLimitTime) = (null, false, 0);
        // A countdown left running would later drop the next target as too late.
        mTargetHoldUpdateRoutine?.Stop();
        HideInfoElements();
        if (failure is not null)
        {
            mEnemyUID = 0;
            _searchFailed.SetActive(true);
            _searchFailedTitle.Value = LocalHelper.GetText(failure.Title);
            _searchFailedDesc.Value = LocalHelper.GetText(failure.Desc);
        }
        interactable = true;
        SetButtons();
    }

    /// <summary>
    /// Starts a search at once if the player has the gold, else offers gems for it. The callback gets whether gems are used.
    /// </summary>
    public static void AffordSearch(Action<bool> search)
    {
        var ui = Director.ui;
        // The missing amounts, indexed by resource. If a search cost 500 and the player had 300
        // gold, the gold entry would be 200 and gems would be offered.
        int[] lack = My.GetLackResources(ResHelper.GetResArray(RESOURCE_TYPE.GOLD, My.GetLevelData().searchCost));
        if (lack[ResHelper.GOLD] == 0)
            search(false);
        else
            ui.MBResourceByCash(lack, () => ui.WithGems(ResHelper.GetRequiredGem(lack), () => search(true)));
    }

    void OnSearchTarget() => AffordSearch(ReqSearchPlunderTarget);

    void ReqSearchPlunderTarget(bool cash)
    {
        // Search reads the choice from this field, so it has to be stored first.
        mReqPlunderByCash = cash;
        Search();
    }

    static bool IsBarriered(PacketAnsWeb ans) => ans.result is TARGET_IN_BATTLE or TARGET_IN_BARRIER or TARGET_IN_LOGINSHIELD;

    /// <summary>
    /// A revenge has a fixed target, so a barriered one still counts as matched and is shown. The
    /// same result in a raid is a failure.
    /// </summary>
    bool IsMatched(PacketAnsWeb ans) => ans.result == SUCCESS || mBattleType == BattleType.Revenge && IsBarriered(ans);

    /// <summary>The opponent of a raid or a ranked battle. The answer also updates the season.</summary>
    EnemyPlayer? FindOpponent(InvadePVP.AnsMatch? ans)
    {
        if (ans is { result: NOT_FOUND_MATCHING })
            Tell(Failure.Nobody.Title, Failure.Nobody.Desc);
        if (ans is null || !IsMatched(ans))
            return null;
        // Remembered because UpdateSeasonInfo can change the index; the deck is drawn again only
        // if it did.
        int deck = My.curDeckIndex;
        Director.ranking.UpdateSeasonInfo(ans.curr_season);
        if (deck != My.curDeckIndex)
            SetDeck(); // a new season has closed the chosen one
        My.curTierInfo = ans.stier;
        return EnemyHelper.Create(ans);
    }

    void OnPlunderMatched(InvadePVP.AnsMatch? ans)
    {
        if (FindOpponent(ans) is not { } target)
        {
            // A barriered revenge target has passed IsMatched, so the cache is kept for it.
            if (mBattleType == BattleType.Revenge)
                World.ClearCachedRevenges();
            ClearTargetInfo(Failure.Nobody);
            return;
        }
        BattleHelper.AddInvadePVPSkipUser(target.uid);
        // A barrier time that has already passed is not copied. FindOpponent returns a target only
        // for an answer that is not null, hence the "!".
        if (ans!.t_barrier > NetTimer.Now)
            target.barrierEndTime = ans.t_barrier;
        SetTarget(target);
        // A resource is listed only if it is enabled for both the player and the target.
        _plunderMode.Show(target.pillagableRes, type => My.IsEnableRes(type) && target.IsEnableRes(type));
        SetBoostInfo();
        mEnemyBarriered = IsBarriered(ans);
        // Must be set before the timer starts, which reads it at once.
        mTargetHoldLimitTime = NetTimer.Now + (long)Constants.PLUNDER_MATCH_TIME;
        mTargetHoldUpdateRoutine = StartTask(UpdateTargetHoldTimer());
    }

    /// <summary>
    /// There is no yield here, so the body runs during the call and not as a step of the task: the
    /// panel appears and the end time is read immediately.
    /// </summary>
    IEnumerator UpdateTargetHoldTimer()
    {
        _targetHoldLimit.SetActive(true);
        return CountDown(_targetHoldTime, mTargetHoldLimitTime, () => ClearTargetInfo(Failure.TooLate));
    }

    /// <summary>
    /// Compares with the clock on each step and does not count ticks, so a late step cannot shift
    /// the end. With an end of 1030 and a start at 1000, the first text is for 30, and "then" runs
    /// on the first step at or after 1030. If the end has already passed, the label is never
    /// written.
    /// </summary>
    static IEnumerator CountDown(Text label, long end, Action then, string format = "{0}")
    {
        while (NetTimer.Now < end)
        {
            label.Value = string.Format(format, TextHelper.GetTimeText2Digit(end - NetTimer.Now, false));
            yield return Wait.Seconds(1);
        }
        // May stop this very task through ClearTargetInfo, so nothing may follow it.
        then();
    }

    void OnRankedMatched(RankPVP.AnsMatch? ans)
    {
        if (FindOpponent(ans) is not { } target)
        {
            ClearTargetInfo(Failure.Nobody);
            return;
        }
        SetTarget(target);
        _rankedMode.body.SetActive(true);
        _rankedMode.zephCoinReward.SetActive(true);
        _rankedMode.coinLimit.Value = SeasonParts.CoinLimitText();
        SetRoundRewards();
    }

    /// <summary>
    /// Kept apart from OnRankedMatched because OnChangeRound repeats it while the page is open.
    /// </summary>
    void SetRoundRewards()
    {
        _rankedMode.tierPointReward.SetActive(Director.ranking.isValidRound);
        _rankedMode.roundPointReward.SetActive(Director.ranking.isRoundPointEnable);
    }

    void OnFriendlyMatched(InvadePVP.AnsMatch? ans)
    {
        // Does not use FindOpponent, so a friendly battle leaves the season alone and a failure
        // appears only on the page.
        if (ans is not { result: SUCCESS } || EnemyHelper.Create(ans) is not { } target)
        {
            ClearTargetInfo(Failure.Nobody);
            return;
        }
        SetTarget(target);
        _defaultMode.Show(
            LocalHelper.GetText("UI_GUILD_TITLE_FRIENDLY_BATTLE_START"), LocalHelper.GetText("UI_MATCH_DESC_FRIENDLY_BATTLE"));
    }

    /// <summary>Sets the target of a guild war. Failures are reported by the war's own code.</summary>
    void OnClanWarMatched(GuildWar.AnsBattleMatch? ans)
    {
        // After a failure the page stays as Search cleared it, with no target, but Take has
        // already unlocked it.
        if (ans is { result: SUCCESS } && EnemyHelper.Create(ans) is { } target)
        {
            SetTarget(target);
            SetClanWarInfo(target);
        }
    }
}
