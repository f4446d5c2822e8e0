/*
 * Runs the popup for the start or end of a season. Show resets the state and branches on
 * isRankSeason: a closing shows the player's tier and follows its changes, while an opening blocks
 * input, requests the standings and lets ShowStanding fill the popup. ShowStanding sets
 * mRewardEnable, which decides in Hide whether a reward is claimed. Whether claimed or not, the
 * path ends in RefreshRound, directly or after the answer to the claim.
 */
using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Announces that a season has opened or closed. Closing the popup claims the reward of the previous season.</summary>
public sealed class UI2D_SeasonInfoPopup : UIPopupBase
{
    /// <summary>Seconds after which the popup can be closed although the server has not answered.</summary>
    const float LongestWait = 5;

    [Wired] Text _txtTitle = null!, _txtDesc = null!, _rewardTitle = null!;
    [Wired] Button _btnConfirm = null!;
    [Wired] SceneObject _centerTier = null!, _centerTierTM = null!, _leftTier = null!, _leftTierTM = null!;
    [Wired] SceneObject _reward = null!, _rewardTM = null!;
    [Wired] UI2D_SeasonInfoPopup_Item _tierItem = null!;
    [Wired] UIPS_ResourceItem _resItem = null!;
    UI2D_SeasonInfoPopup_Item mCenterItem = null!, mLeftItem = null!;
    UIPS_ResourceItem mRewardItem = null!;
    /// <summary>
    /// The running wait of an opening, stopped as soon as the standing arrives or another opening
    /// begins.
    /// </summary>
    SceneTask? mPatience;
    bool mRewardEnable;

    static RankingSupervisor Ranking => Director.ranking;

    /// <summary>
    /// Hands over a function instead of opening the popup, which leaves the moment of showing to
    /// the ui.
    /// </summary>
    public static void Announce() =>
        Director.ui.Announce(Announcement.Season, static () => Director.ui.Show("ui_seasonInfoPopup"));

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnConfirm, Hide);
        // Each list is used for one item only; the items are made once and refilled at every Show.
        mCenterItem = new ItemList<UI2D_SeasonInfoPopup_Item>(_tierItem, _centerTierTM).Next();
        mLeftItem = new ItemList<UI2D_SeasonInfoPopup_Item>(_tierItem, _leftTierTM).Next();
        mRewardItem = new ItemList<UIPS_ResourceItem>(_resItem, _rewardTM).Next();
    }

    public override void Show()
    {
        base.Show();
        // Without this reset, a flag left from an earlier showing could make Hide claim a reward
        // that this one never displayed.
        mRewardEnable = false;
        // Show can run while the popup is already open, so the handler is removed first; otherwise
        // ShowClosing would add it twice.
        Director.my!.onChangeTier -= ShowFinalTier;
        _centerTier.SetActive(false);
        _leftTier.SetActive(false);
        _reward.SetActive(false);
        if (Ranking.isRankSeason)
            ShowOpening();
        else
            ShowClosing();
    }

    public override void Hide()
    {
        // A second call would claim the reward or fetch the round again.
        if (!isShow)
            return;
        Director.my!.onChangeTier -= ShowFinalTier;
        if (mRewardEnable)
            Ranking.ReqSeasonReward(OnReward);
        else
            RefreshRound();
        base.Hide();
    }

    void ShowClosing()
    {
        _txtTitle.Value = LocalHelper.GetTextFormat("UI_SEASON_TITLE_SEASON_CLOSE", Ranking.curSeasonInfo.name);
        ShowFinalTier();
        Director.my!.onChangeTier += ShowFinalTier; // the last round's points arrive a moment later
    }

    void ShowFinalTier() => ShowCenterTier("UI_SEASON_DESC_SEASON_CLOSE", Director.my!.curTierInfo.tierPoint);

    /// <summary>
    /// Shows the opening of a season. The popup accepts no input until it knows whether there is a reward to claim.
    /// </summary>
    void ShowOpening()
    {
        _txtTitle.Value = LocalHelper.GetTextFormat("UI_SEASON_TITLE_SEASON_OPEN", Ranking.curSeasonInfo.name);
        _txtDesc.Value = "";
        interactable = false;
        // An older wait would otherwise run out during this one and unlock the popup too early.
        mPatience?.Stop();
        // The wait starts before the request, so that even an immediate answer finds a task to
        // stop. A failed request counts as an answer without standings.
        mPatience = StartTask(GiveUpWaiting());
        Ranking.ReqSeasonRankInfo(ShowStanding, onFail: () => ShowStanding(null, null));
    }

    /// <summary>
    /// Only unlocks the popup; an answer that comes later still fills it through ShowStanding.
    /// </summary>
    IEnumerator GiveUpWaiting()
    {
        yield return Wait.Seconds(LongestWait);
        interactable = true;
    }

    /// <summary>Shows the player's standing. A player who has not fought in the previous season sees where he begins.</summary>
    void ShowStanding(SeasonRankInfo? previous, SeasonRankInfo? current)
    {
        mPatience?.Stop();
        interactable = true;
        if (previous is not { } last)
        {
            // Without a current standing either, the tier stored with the player is shown.
            ShowCenterTier("UI_SEASON_DESC_SEASON_OPEN", current?.tierPoint ?? Director.my!.curTierInfo.tierPoint);
            return;
        }
        _txtDesc.Value = LocalHelper.GetText("UI_SEASON_DESC_SEASON_OPEN_PREV");
        _leftTier.SetActive(true);
        mLeftItem.Show(DataHelper.GetTierData(last.tierPoint));
        // A reward that cannot be claimed stays hidden, and Hide then goes straight to
        // RefreshRound.
        mRewardEnable = last.canBeRewarded;
        _reward.SetActive(mRewardEnable);
        _rewardTitle.Value = LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_PREVIOUS_REWARD_SEASON", last.season);
        mRewardItem.Show(RESOURCE_TYPE.CASH, last.rwValue, setColor: false);
    }

    void ShowCenterTier(string descKey, int tierPoint)
    {
        _txtDesc.Value = LocalHelper.GetText(descKey);
        _centerTier.SetActive(true);
        mCenterItem.Show(DataHelper.GetTierData(tierPoint));
    }

    /// <summary>
    /// The popup is already hidden when the answer comes, so this uses none of its fields. On
    /// success the refresh is handed to ShowGems; on failure it runs at once, so the round is not
    /// left out.
    /// </summary>
    static void OnReward(Packet.SeasonReward.AnsSeasonReward ans)
    {
        if (ans.result == RESULT_CODE.SUCCESS)
            SeasonParts.ShowGems(ans.reward.cash, RefreshRound);
        else
            RefreshRound();
    }

    /// <summary>Fetches the round, so that its notice appears.</summary>
    static void RefreshRound() => Ranking.ReqRoundInfo(null);
}

/// <summary>
/// Serves both the center and the left place, which differ only in the parent under which
/// Initialize creates the item.
/// </summary>
public sealed class UI2D_SeasonInfoPopup_Item : UIBase
{
    [Wired] IconSet _icnTier = null!;
    [Wired] Text _txtName = null!, _txtRank = null!;

    public void Show(InvadePVPClassData tier)
    {
        Show();
        SeasonParts.ShowTier(tier, _icnTier, _txtName, _txtRank);
    }
}
