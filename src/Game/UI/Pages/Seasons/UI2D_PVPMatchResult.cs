/*
 * Presents the outcome of a battle: the tier, a text for a win or a loss, and up to two rows of
 * gems. Show looks up the tier, fills the texts and passes the rewards to SetRewards, whose totals
 * and flag stay in fields until OnClose uses them for the gem display and the sound.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Shows the tier that the player has reached in a battle, and the gems for it. Only the developers' list opens it.
/// </summary>
public sealed class UI2D_PVPMatchResult : UIPopupBase
{
    /// <summary>
    /// Indexes into the colors of _tierDescColor.
    /// </summary>
    const int WonColor = 0, LostColor = 2;

    [Wired] IconSet _tierIcon = null!;
    [Wired] Text _tierName = null!, _tierNameRank = null!, _tierDesc = null!, _buttonTxt = null!;
    [Wired] UIColorGroup _tierInfoColor = null!, _tierDescColor = null!;
    [Wired] SceneObject _rewardMain = null!, _rewardItemGrid = null!;
    [Wired] UI2D_PVPMatchResult_Reward _rewardPrefab = null!;
    [Wired] Button _button = null!;
    ItemList<UI2D_PVPMatchResult_Reward> mRows = null!;
    bool mIsBeRewarded;

    /// <summary>The gems for the tier that was reached, and those for the tiers in between.</summary>
    int mMainReward, mSubReward;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_button, OnClose);
        mRows = new(_rewardPrefab, _rewardItemGrid);
    }

    public void Show(bool isSuccess, uint tier, SeasonTierRewardInfo[]? rewards)
    {
        // An unknown tier leaves the popup closed.
        if (DataHelper.GetTierData(tier) is not { } tierData)
            return;
        Show();
        // This must precede the description, which reads the tier's name back from _tierName.
        SeasonParts.ShowTier(tierData, _tierIcon, _tierName, _tierNameRank);
        _tierDesc.Value = LocalHelper.GetTextFormat(
            isSuccess ? "UI_MATCH_RESULT_DESC_TIER_WON" : "UI_MATCH_RESULT_DESC_TIER_LOST", _tierName.Value);
        _tierInfoColor.Apply((int)tierData.rankType);
        _tierDescColor.Apply(isSuccess ? WonColor : LostColor);
        SetRewards(tier, rewards ?? []);
    }

    /// <summary>
    /// Splits the gems by tier. For tier 5 with rewards of 10 for tier 3, 10 for tier 4 and 30 for
    /// tier 5, the main reward is 30 and the rest is 50 - 30 = 20. A part of 0 gets no row.
    /// </summary>
    void SetRewards(uint tier, SeasonTierRewardInfo[] rewards)
    {
        // The number of entries decides, not their sum, so entries worth 0 gems still show the
        // reward area and the button to receive.
        mIsBeRewarded = rewards.Length > 0;
        mMainReward = rewards.Where(reward => reward.tier == tier).Sum(static reward => reward.cash);
        mSubReward = rewards.Sum(static reward => reward.cash) - mMainReward;
        _rewardMain.SetActive(mIsBeRewarded);
        mRows.Clear();
        if (mMainReward > 0)
            mRows.Next().Show(LocalHelper.GetText("UI_LEADERBOARD_TITLE_TIER_REWARD"), mMainReward);
        if (mSubReward > 0)
            mRows.Next().Show(LocalHelper.GetText("UI_LEADERBOARD_TITLE_SUB_TIER_REWARD"), mSubReward);
        _buttonTxt.Value = LocalHelper.GetText(mIsBeRewarded ? "COMMON_RECEIVE" : "COMMON_CONFIRM");
    }

    void OnClose()
    {
        if (mIsBeRewarded)
        {
            SeasonParts.ShowGems(mMainReward + mSubReward, null);
            Director.audio.Play("battle_success_reward", Object);
        }
        Hide();
    }
}

public sealed class UI2D_PVPMatchResult_Reward : UIBase
{
    [Wired] Text _txtTitle = null!;
    [Wired] UIPS_ResourceItem _resItem = null!;

    /// <summary>
    /// SetRewards uses this overload, since its sums consist of cash alone.
    /// </summary>
    public void Show(string title, int value) => Show(title, RESOURCE_TYPE.CASH, value);

    public void Show(string title, RESOURCE_TYPE resType, int value)
    {
        Show();
        _txtTitle.Value = title;
        _resItem.Activate(true);
        _resItem.Show(resType, value, setColor: false);
    }
}
