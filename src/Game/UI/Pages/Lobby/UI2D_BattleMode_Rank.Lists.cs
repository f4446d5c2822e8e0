using System.Numerics;
using Orvo.Runtime;
using Ranker = Orvo.Game.RankingSupervisor.Ranker;

namespace Orvo.Game;

/// <summary>The three lists: the own group, the rounds of the season, and the best of all players.</summary>
public sealed partial class UI2D_BattleMode_Rank
{
    public enum RankListCategory { Group, Season, Global }

    /// <summary>The tier and the reward of the previous season, below the rounds.</summary>
    public sealed class PreseasonInfo
    {
        [Wired] public SceneObject body = null!, rewardRecv = null!, rewardRecved = null!;
        [Wired] public Text name = null!, tierName = null!, tierNameRank = null!, rewardValue = null!;
        [Wired] public IconSet tierIcon = null!;
        [Wired] public Button rewardRecvButton = null!;

        public void Show(SeasonRankInfo? previous)
        {
            body.SetActive(previous is not null);
            if (previous is not { } last)
                return;
            var tier = DataHelper.GetTierData(last.tierPoint);
            name.Value = LocalHelper.GetText("UI_LEADERBOARD_TITLE_PREVIOUS_SEASON");
            SeasonParts.ShowTier(tier, tierIcon, tierName, tierNameRank);
            rewardValue.Value = TextHelper.NumberText(tier.rankSeasonTierRewardValue);
            rewardRecv.SetActive(last.canBeRewarded);
            rewardRecved.SetActive(!last.canBeRewarded);
        }
    }

    const string ani_open = "open";

    /// <summary>The number of columns in the top list, which has none for the remaining battles.</summary>
    const int GlobalColumns = 2;

    /// <summary>The share of the list's range that must be scrolled before the own row slides in or out.</summary>
    const float LeastScroll = 0.01f;

    [Wired] Toggle _groupTab = null!, _seasonTab = null!, _globalTab = null!;
    [Wired] SceneObject _groupPage = null!, _roundsPage = null!, _notifyPage = null!;
    [Wired] SceneObject[] _groupHeader = [];
    [Wired] UIInfiniteScroll _groupScroll = null!, _roundScroll = null!;
    [Wired(nameof(_groupScroll))] ScrollView _groupScrollRect = null!;
    [Wired] UI2D_BattleMode_Rank_Player _myRanker = null!;
    [Wired] Animator _myRankerAni = null!;
    [Wired] PreseasonInfo _preseason = new();
    RankListCategory mCurCategory;
    List<Ranker> mGroupRank = [], mShownRank = [];
    SeasonRoundInfo mRoundInfo;
    float mPreScrollY;

    Ranker? MyGroupRank => mGroupRank.Find(static ranker => ranker.uid == My.uid);

    /// <summary>Binds the lists. This runs whenever the tab is shown, so each listener replaces the previous one.</summary>
    void InitList()
    {
        foreach (var (index, tab) in ((Toggle[])[_groupTab, _seasonTab, _globalTab]).Index())
        {
            AddListenerToToggle(tab, on =>
            {
                if (on)
                    Select((RankListCategory)index);
            });
        }
        AddListenerToButton(_preseason.rewardRecvButton, OnPreSeasonReward);
        _groupScroll.FillItem -= FillRanker;
        _groupScroll.FillItem += FillRanker;
        _roundScroll.FillItem -= FillRounds;
        _roundScroll.FillItem += FillRounds;
        _groupScrollRect.Changed = OnRankScrollChanged;
        _myRanker.InitView();
    }

    void SetList()
    {
        mGroupRank = [];
        InvokeToggleWithoutAction(_groupTab, true);
        Select(RankListCategory.Group);
    }

    void Select(RankListCategory category)
    {
        mCurCategory = category;
        bool isRanking = category != RankListCategory.Season;
        _roundsPage.SetActive(!isRanking);
        _groupPage.SetActive(isRanking && Ranking.isValidRound);
        _notifyPage.SetActive(isRanking && !Ranking.isValidRound);
        if (!isRanking)
            AskForRounds();
        else if (Ranking.isValidRound)
            AskForRankers(category);
    }

    // The group and the top list

    void AskForRankers(RankListCategory category)
    {
        foreach (var (i, header) in _groupHeader.Index())
            header.SetActive(category == RankListCategory.Group || i < GlobalColumns);
        ShowRankers(category, null, []);
        if (category == RankListCategory.Global)
        {
            Ranking.ReqGlobalRank((mine, list) => ShowRankers(category, mine, list));
            return;
        }
        Ranking.ReqGroupRank(list =>
        {
            mGroupRank = list;
            ShowRankers(category, MyGroupRank, list);
        });
    }

    void ShowRankers(RankListCategory category, Ranker? mine, List<Ranker> list)
    {
        if (category != mCurCategory)
            return;
        mShownRank = list;
        _groupScroll.InitData(list.Count);
        mPreScrollY = _groupScrollRect.NormalizedY;
        _myRankerAni.SetBool(ani_open, mine is not null);
        if (mine is null)
            _myRanker.Hide();
        else
            _myRanker.Show(category == RankListCategory.Group, mine);
    }

    void FillRanker(int index, SceneObject item) =>
        item.Get<UI2D_BattleMode_Rank_Player>()!.Show(mCurCategory == RankListCategory.Group, mShownRank[index]);

    /// <summary>Hides the own row while the player scrolls down, and shows it again on the way up.</summary>
    void OnRankScrollChanged(Vector2 position)
    {
        float y = float.Clamp(position.Y, 0, 1);
        if (!_myRanker.isShow || float.Abs(mPreScrollY - y) <= LeastScroll)
            return;
        _myRankerAni.SetBool(ani_open, y > mPreScrollY);
        mPreScrollY = y;
    }

    // The rounds

    void AskForRounds()
    {
        _preseason.Show(null);
        _roundScroll.InitData(0);
        Ranking.ReqSeasonRankInfo((previous, _) => _preseason.Show(previous));
        Ranking.ReqRoundInfo(info =>
        {
            mRoundInfo = info;
            _roundScroll.InitData(info.roundRank?.Length ?? 0);
            _roundScroll.Center(info.seasonRound - 1);
        });
    }

    /// <summary>Fills the row of a round. The rank in the current round is taken from the group's list, which is newer.</summary>
    void FillRounds(int index, SceneObject item)
    {
        int round = index + 1;
        int rank = round == mRoundInfo.seasonRound && MyGroupRank is { } mine ? (int)mine.rank : mRoundInfo.GetRoundRank(round);
        item.Get<UI2D_BattleMode_Rank_Round>()!.Show(round, rank, mRoundInfo.seasonRound);
    }

    void OnPreSeasonReward()
    {
        if (Ranking.prevSeasonRankInfo is not { canBeRewarded: true })
            return; // the button stays until the gems have been shown
        Ranking.ReqSeasonReward(ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS)
                SeasonParts.ShowGems(ans.reward.cash, () => _preseason.Show(Ranking.prevSeasonRankInfo));
        });
    }
}
