/*
 * Runs the leader board popup: it links three toggles to three tab entries and keeps one body
 * visible at a time. Show empties all tabs, selects the season tab and subscribes Hide to the
 * change of season; Hide unsubscribes it. A selected toggle leads through OnSelectToggle to
 * SetItem of its entry, which calls back into ShowOnly.
 */
using Orvo.Runtime;
using static Orvo.Game.OrvoC;

namespace Orvo.Game;

/// <summary>
/// The seasons with the rewards of all tiers, the own group, and the best of all players. The page closes when a season ends or
/// begins.
/// </summary>
public sealed partial class UI2D_LeaderBoard : UIPopupBase
{
    [Wired] Button _btnClose = null!;
    [Wired] Toggle _tglSeason = null!, _tglTierRank = null!, _tglTopRank = null!;

    /// <summary>The contents of the three tabs.</summary>
    [Wired] SceneObject _seasonScrollView = null!, _tierRankersHorizontalLayoutGroup = null!;
    [Wired] SceneObject _topRankersVerticalLayoutGroup = null!;

    Toggle[] mTglTabs = [];
    LeaderBoardItemInfo[] mItemInfos = [];

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
        // Both arrays must keep the order of LeaderBoardCategory, because the index is cast to it
        // and back.
        mTglTabs = [_tglSeason, _tglTierRank, _tglTopRank];
        mItemInfos = [new SeasonItemInfo(this), new TierRankItemInfo(this), new TopRankItemInfo(this)];
        foreach (var (index, toggle) in mTglTabs.Index())
            AddListenerToToggle(toggle, isOn => OnSelectToggle((LeaderBoardCategory)index, isOn));
    }

    public override void Show()
    {
        // A second Show while open would subscribe Hide twice.
        if (isShow)
            return;
        base.Show();
        foreach (var tab in mItemInfos)
            tab.ReleaseAll();
        SetCurrentToggle(LeaderBoardCategory.SeasonInfo);
        Director.ranking.onChangeSeason += Hide;
    }

    public override void Hide()
    {
        Director.ranking.onChangeSeason -= Hide;
        base.Hide();
    }

    public void SetCurrentToggle(LeaderBoardCategory category)
    {
        // The toggle is set silently and its handler called by hand, so the tab loads exactly
        // once, even if its toggle was already on.
        InvokeToggleWithoutAction(mTglTabs[(int)category], true);
        OnSelectToggle(category, true);
    }

    void OnSelectToggle(LeaderBoardCategory category, bool isOn)
    {
        if (isOn)
            mItemInfos[(int)category].SetItem();
    }

    void ShowOnly(SceneObject body)
    {
        _seasonScrollView.SetActive(body == _seasonScrollView);
        _tierRankersHorizontalLayoutGroup.SetActive(body == _tierRankersHorizontalLayoutGroup);
        _topRankersVerticalLayoutGroup.SetActive(body == _topRankersVerticalLayoutGroup);
    }
}
