/*
 * Derives the state of the buttons from the type of battle, the target, the player's resources and
 * whether the page accepts input. SetButtons recomputes everything and keeps nothing, so it can be
 * called after any change, as the deck and the rewarded video do. The four buttons that start a
 * battle share one handler, and the type of battle decides which of them is shown.
 */
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>The row of buttons: which ones are shown, their costs, and whether they are enabled.</summary>
public sealed partial class UI2D_Match
{
    [Wired] SceneObject _doSearch = null!, _doAttack = null!, _doRanked = null!, _doClanWar = null!, _doFriendly = null!;
    [Wired] SceneObject _doAD = null!, _enemyShield = null!;
    [Wired] Button _doSearchBtn = null!, _doAttackBtn = null!, _doRankedBtn = null!, _doClanWarBtn = null!;
    [Wired] Button _doFriendlyBtn = null!, _doADBtn = null!;
    [Wired] Text _doSearchCost = null!, _doAttackCost = null!, _doRankedCost = null!, _doClanWarLeftCount = null!;
    [Wired] Text _doADLabel = null!;
    [Wired] UIColorGroup _doSearchCostClg = null!, _doAttackCostClg = null!, _doClanWarLeftCountColor = null!;

    /// <summary>The price of a search in gold.</summary>
    int mSearchCost => mBattleType == BattleType.Plunder ? My.GetLevelData().searchCost : 0;

    /// <summary>The price of an attack in fuel.</summary>
    int mAttackCost => mBattleType switch
    {
        BattleType.Single => IsFirstBattle ? 0 : mStageData!.pveAttackCost,
        BattleType.Plunder or BattleType.Revenge => My.GetLevelData().pvpAttackCost,
        _ => 0,
    };

    /// <summary>
    /// Covers the page and the target only. A lack of fuel or gold doesn't disable a button; it
    /// just changes the colour of the cost.
    /// </summary>
    bool CanStart => interactable && mEnemyPlayer is not null && !mEnemyBarriered;

    void InitializeButtons()
    {
        AddListenerToButton(_doSearchBtn, OnSearchTarget);
        // SetButtons runs after the video, because the fuel it pays may change the colour of the
        // cost and end the offer.
        AddListenerToButton(_doADBtn, () => OnShowAD(SetButtons));
        foreach (var start in (Button[])[_doAttackBtn, _doRankedBtn, _doClanWarBtn, _doFriendlyBtn])
            AddListenerToButton(start, OnStartBattle);
    }

    public void SetButtons()
    {
        _doSearch.SetActive(mBattleType == BattleType.Plunder);
        // Has to be set before SetCost, which reads IsInteractable from the button to choose the
        // colour; the same goes for the attack button below.
        _doSearchBtn.IsInteractable = interactable;
        SetCost(_doSearchBtn, _doSearchCost, _doSearchCostClg, RESOURCE_TYPE.GOLD, mSearchCost);

        _doAttack.SetActive(mBattleType is BattleType.Single or BattleType.Plunder or BattleType.Revenge);
        _doRanked.SetActive(mBattleType == BattleType.Ranked);
        _doFriendly.SetActive(mBattleType == BattleType.Friendly);
        _doAttackBtn.IsInteractable = _doRankedBtn.IsInteractable = _doFriendlyBtn.IsInteractable = CanStart;
        // For a battle of type Single other than the first, the cost is read from mStageData,
        // which must be set by then.
        SetCost(_doAttackBtn, _doAttackCost, _doAttackCostClg, RESOURCE_TYPE.FUEL, mAttackCost);
        _doRankedCost.Value = Director.ranking.isValidRound
            ? LocalHelper.GetTextFormat("UI_RANK_DESC_APPLY_COUNT", Director.ranking.leftbattleCount)
            : LocalHelper.GetText("UI_LEADERBOARD_TITLE_NONE_RANK");
        _enemyShield.SetActive(mEnemyBarriered);
        SetClanWarButton();

        // The video is offered only when it helps: the page accepts input, the target has no
        // barrier, the fuel doesn't cover the attack, and a video is ready.
        _doAD.SetActive(
            interactable && !mEnemyBarriered && My.GetLackResource(RESOURCE_TYPE.FUEL, mAttackCost) > 0
            && Director.ads.IsReadyToPlay(AD_TYPE.ACQ_GAS));
        _doADLabel.Value = LocalHelper.GetTextFormat("ADS_RECEIVE_GAS", Constants.ADS_ACQ_GAS_VALUE);
    }

    void SetClanWarButton()
    {
        // Clamped, so that a negative count shows as 0 and disables the button.
        int left = int.Max(0, War.myLeftBattleCount);
        // Unlike the other start buttons, this one also disappears if the war doesn't allow an
        // attack on this target; having no attacks left only disables it.
        _doClanWar.SetActive(mBattleType == BattleType.ClanWar && War.CanAttackable(mEnemyPlayer) == GuildWarBattleMatch.Enable);
        _doClanWarBtn.IsInteractable = CanStart && left > 0;
        _doClanWarLeftCount.Value = LocalHelper.GetTextFormat("GUILDWAR_MATCH_SUBDESC_REMAIN_ATTACKCOUNT", left);
        _doClanWarLeftCountColor.Apply(left > 0 ? 0 : 1);
    }

    static void SetCost(Button button, Text label, UIColorGroup colours, RESOURCE_TYPE resource, int cost)
    {
        label.Value = TextHelper.NumberText(cost);
        colours.Apply(GetCostColorIndex(button, My.GetResource(resource) >= cost));
    }

    /// <summary>
    /// Being disabled outranks the price. With 250 gold and a cost of 300 the index is 1, with 300
    /// gold it is 0, and on a disabled button it is 2 in both cases.
    /// </summary>
    static int GetCostColorIndex(Button button, bool enough) => !button.IsInteractable ? 2 : enough ? 0 : 1;

    /// <summary>Plays the rewarded video that pays in fuel, and continues whatever the outcome.</summary>
    public static void OnShowAD(Action then) => Director.ads.Play(AD_TYPE.ACQ_GAS, ans =>
    {
        // Only a success opens the popup with the reward; a failure goes straight on to the
        // continuation.
        if (ans.result == RESULT_CODE.SUCCESS)
            Director.ui.GetUI<UI2D_ReceivePopup>("ui_receivePopup")?.Show(RewardInfo.Of(ans.bill), null);
        then();
    });
}
