using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The tab for ranked battles: the own tier, the clocks of season and round, three lists, and the button that starts a battle.
/// </summary>
public sealed partial class UI2D_BattleMode_Rank : LockedModeItem
{
    [Wired] Text _seasonName = null!, _tierName = null!, _tierNameRank = null!, _tierPoint = null!, _zephCoinValue = null!;
    [Wired] Text _limitTimeTitle = null!, _limitTimeValue = null!, _roundLabel = null!;
    [Wired] IconSet _tierIcon = null!;
    [Wired] Button _start = null!, _zephShop = null!, _rewardGuide = null!, _seasonRewardGuide = null!;

    static RankingSupervisor Ranking => Director.ranking;
    static UI2D_RankGuide? Guide => Director.ui.GetUI<UI2D_RankGuide>("ui_rankGuide");

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_start, OnMatch);
        AddListenerToButton(_zephShop, static () => Director.ui.GetUI<UI2D_Shop2>("ui_shop2")?.ShowZephShop());
        AddListenerToButton(_rewardGuide, static () => Guide?.Show(UI2D_RankGuide.Type.RoundReward));
        AddListenerToButton(_seasonRewardGuide, static () => Guide?.Show(UI2D_RankGuide.Type.SeasonReward));
        InitList();
    }

    public override void Hide()
    {
        Ranking.onChangeRound -= OnChangeRound;
        Ranking.onChangeSeason -= OnTurn;
        My.onChangeZephCoin -= OnChangeZephCoin;
        _myRanker.Hide();
        base.Hide();
    }

    public override IEnumerator ModeProc()
    {
        UpdateTimers();
        yield return Wait.Seconds(1);
    }

    protected override void Fill()
    {
        SetInfos();
        SetList();
        Ranking.onChangeRound += OnChangeRound;
        Ranking.onChangeSeason += OnTurn;
        My.onChangeZephCoin += OnChangeZephCoin;
    }

    void SetInfos()
    {
        _seasonName.Value = LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_CURRENT_SEASON", Ranking.curSeasonInfo.name);
        _limitTimeTitle.Value = Ranking.isRankSeason
            ? LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_SEASON_LIMIT_TIME", Ranking.curSeasonInfo.season)
            : LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_NEXT_SEASON_LIMIT_TIME", Ranking.nxtSeasonInfo.season);
        UpdateTimers();
        SeasonParts.ShowTier(My.curTierData, _tierIcon, _tierName, _tierNameRank);
        _tierPoint.Value = TextHelper.NumberText(My.curTierInfo.tierPoint);
        OnChangeZephCoin(0, My.zephCoin);
    }

    void UpdateTimers()
    {
        _limitTimeValue.Value = TextHelper.GetTimeText2Digit(Ranking.secondsToTurn, false);
        string round = LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_ROUND", Ranking.roundInfo.seasonRound);
        _roundLabel.Value = Ranking.isValidRound
            ? $"{round} ({SeasonParts.RoundTimeText()})"
            : LocalHelper.GetText("UI_LEADERBOARD_TITLE_ROUND_FINAL");
    }

    void OnChangeRound(int round, int tierPoint, int coins) => OnTurn();

    /// <summary>
    /// Updates the tab when a round or a season has ended. A closed lobby requests nothing: it fills its tab when it opens.
    /// </summary>
    void OnTurn()
    {
        if (!Director.ui.IsShow("ui_battleMode"))
            return;
        if (Ranking.secondsOfRound == 0)
            Ranking.ReqRoundInfo(null); // the new season's popup, which asks for its first round, waits for the lobby to close
        mGroupRank = [];
        Select(mCurCategory);
        SetInfos();
    }

    void OnChangeZephCoin(int before, int now) => _zephCoinValue.Value = TextHelper.NumberText(now);

    void OnMatch()
    {
        Director.ui.GetUI<UI2D_Match>("ui_match")?.Show(OrvoC.BattleType.Ranked, false, -1, "", null);
        mOnClick?.Invoke();
    }
}
