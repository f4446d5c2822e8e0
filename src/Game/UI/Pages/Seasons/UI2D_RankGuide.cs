/*
 * Shows two reward tables behind two toggles, one row per group rank and one per tier. Initialize
 * binds both lists to functions that compute a row from its index; selecting a tab activates its
 * body and sets the row count, which fills the list.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Lists the rewards for each rank of a round, and for each tier at the end of a season.</summary>
public sealed class UI2D_RankGuide : UIPopupBase
{
    public enum Type { RoundReward, SeasonReward }

    [Wired] Button _close = null!;
    [Wired] Toggle _roundTab = null!, _seasonTab = null!;
    [Wired] SceneObject _round = null!, _season = null!;
    [Wired] UIInfiniteScroll _roundScroll = null!, _seasonScroll = null!;

    /// <summary>
    /// Fetched at first use and then kept. The rows rely on its order, because each tier's range
    /// starts where its neighbor before it ends.
    /// </summary>
    List<InvadePVPClassData> mSeasonRewards => field ??= InvadePVPClassDataCollection.inst.FirstRows();

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_close, Hide);
        AddListenerToToggle(_roundTab, OnSelectRound);
        AddListenerToToggle(_seasonTab, OnSelectSeason);
        // Indexes start at 0 but ranks at 1, so row 0 shows rank 1.
        _roundScroll.Bind<UI2D_RankGuide_RoundRank>(static (row, index) => row.Show(
            index + 1, RankingHelper.GetTierPointByGroupRank(index + 1), RankingHelper.GetZephCoinByGroupRank(index + 1)));
        // For the first row the index is -1, for which ElementAtOrDefault returns null instead of
        // throwing.
        _seasonScroll.Bind<UI2D_RankGuide_SeasonRank>((row, index) => row.Show(
            mSeasonRewards.ElementAtOrDefault(index - 1), mSeasonRewards[index], isLast: index == mSeasonRewards.Count - 1));
    }

    public override void Show() => Show(Type.RoundReward);

    public void Show(Type type)
    {
        base.Show();
        bool isSeason = type == Type.SeasonReward;
        // The toggle changes without calling its handler, so both handlers are called here: one
        // hides its body, the other shows and fills its own.
        InvokeToggleWithoutAction(isSeason ? _seasonTab : _roundTab, true);
        OnSelectSeason(isSeason);
        OnSelectRound(!isSeason);
    }

    void OnSelectRound(bool on)
    {
        _round.SetActive(on);
        if (on)
            _roundScroll.InitData(Constants.RANK_MAX_GROUP_PLAYERS);
    }

    void OnSelectSeason(bool on)
    {
        _season.SetActive(on);
        if (on)
            _seasonScroll.InitData(mSeasonRewards.Count);
    }
}

public sealed class UI2D_RankGuide_RoundRank : UIBase
{
    [Wired] Text _rank = null!, _tierPointValue = null!, _battleCoinValue = null!;

    public void Show(int rank, int tierPoint, int zephCoin)
    {
        Show();
        (_rank.Value, _tierPointValue.Value, _battleCoinValue.Value) =
            (TextHelper.NumberText(rank), TextHelper.NumberText(tierPoint), TextHelper.NumberText(zephCoin));
    }
}

public sealed class UI2D_RankGuide_SeasonRank : UIBase
{
    [Wired] IconSet _tierMark = null!;
    [Wired] Text _tierPointValue = null!, _gemValue = null!;

    /// <summary>Shows the range of a tier, from the end of the previous one to its own; the last tier has no end.</summary>
    public void Show(InvadePVPClassData? pre, InvadePVPClassData cur, bool isLast)
    {
        Show();
        _tierMark.Apply(cur.sid);
        // A tier ends one point before the next begins: after a tier with a rankUpPoint of 100,
        // one with 200 reads "100 ~ 199". Without a previous tier the range starts at 0.
        string end = isLast ? "" : TextHelper.NumberText(cur.rankUpPoint - 1);
        _tierPointValue.Value = $"{TextHelper.NumberText(pre?.rankUpPoint ?? 0)} ~ {end}";
        _gemValue.Value = TextHelper.NumberText(cur.rankSeasonTierRewardValue);
    }
}
