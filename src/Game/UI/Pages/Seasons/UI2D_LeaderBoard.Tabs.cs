/*
 * Fills the three tabs of the leader board page. The page calls SetItem on the entry of the chosen
 * tab, and ReleaseAll on all entries when it opens. SetItem brings up the tab's body through
 * page.ShowOnly and requests the data; the callbacks do nothing once the page is hidden. The
 * season tab requests at each SetItem, while the two tabs of players share RankerItemInfo, which
 * keeps the fetched array and asks again only when that is empty or old enough.
 */
using Orvo.Runtime;
using static Orvo.Game.Packet.Leaderboard;
using SeasonInfo = Orvo.Game.UIPS_TierCard.SeasonInfo;

namespace Orvo.Game;

/// <summary>The three tabs. Each keeps its contents until the page opens again.</summary>
public sealed partial class UI2D_LeaderBoard
{
    [Wired] SceneObject _seasonHorizontalLayoutGroup = null!, _topRankHorizontalLayoutGroup = null!;
    [Wired] UIRect _seasonContentRt = null!;
    [Wired] GridLayoutGroup _normalRankGridLayoutGroup = null!;
    [Wired] UI2D_LeaderBoard_Season_Item _seasonInfoItem = null!;
    [Wired] UI2D_LeaderBoard_Rank_Item _topRankItem = null!, _normalRankItem = null!;

    [Wired] SceneObject _tierRankTransform = null!, _topRankerUserInfo = null!;
    [Wired] UI2D_LeaderBoard_TierRank_Item _tierRankItem = null!;
    [Wired] UI2D_LeaderBoard_Ranker_Item _rankerItem = null!;
    [Wired] UIInfiniteScroll _tierRankerInfiniteScroll = null!, _topRankersInfiniteScroll = null!;

    static RankingSupervisor Ranking => Director.ranking;

    abstract class LeaderBoardItemInfo
    {
        /// <summary>Shows the tab.</summary>
        public abstract void SetItem();

        /// <summary>Removes the contents of the last time.</summary>
        public abstract void ReleaseAll();
    }

    /// <summary>
    /// The tab of the seasons: the standing in the previous and the current one, then all tiers with their rewards, the highest
    /// first.
    /// </summary>
    sealed class SeasonItemInfo(UI2D_LeaderBoard page) : LeaderBoardItemInfo
    {
        readonly ItemList<UI2D_LeaderBoard_Season_Item> mSeasonItems =
            new(page._seasonInfoItem, page._seasonHorizontalLayoutGroup);
        readonly ItemList<UI2D_LeaderBoard_Rank_Item> mTopItems = new(page._topRankItem, page._topRankHorizontalLayoutGroup);
        readonly ItemList<UI2D_LeaderBoard_Rank_Item> mRankItems =
            new(page._normalRankItem, page._normalRankGridLayoutGroup.Object);

        /// <summary>
        /// The body appears at once, but the cards are built in the callback. It clears first
        /// because the tab can be chosen repeatedly while the page is open, and each answer would
        /// otherwise add a second set of cards. A missing current standing becomes the default
        /// value, with 0 points and rank 0.
        /// </summary>
        public override void SetItem()
        {
            page.ShowOnly(page._seasonScrollView);
            Ranking.ReqSeasonRankInfo((previous, current) =>
            {
                if (!page.isShow)
                    return;
                ReleaseAll();
                SetSeasonInfos(previous, current ?? default);
                SetTiers();
            });
        }

        public override void ReleaseAll()
        {
            mSeasonItems.Clear();
            mTopItems.Clear();
            mRankItems.Clear();
        }

        void SetSeasonInfos(SeasonRankInfo? previous, SeasonRankInfo current)
        {
            // An opening time below 1 hides the whole row and leaves it without cards; SetTiers
            // still lists the tiers afterwards.
            page._seasonHorizontalLayoutGroup.SetActive(Ranking.curSeasonInfo.openTime >= 1);
            if (!page._seasonHorizontalLayoutGroup.Active)
                return;
            if (previous is not { } last)
            {
                // With no previous standing there is a single card. Its season number comes from
                // the supervisor, since current may be just the default value. The points read 0
                // whatever current holds, while the tier still follows current.tierPoint.
                mSeasonItems.Next().Show(CardOf(current, TitleOf(Ranking.curSeasonInfo.season)) with { tp = 0 });
                return;
            }
            var card = CardOf(last, LocalHelper.GetText("UI_LEADERBOARD_TITLE_PREVIOUS_SEASON"));
            mSeasonItems.Next().Show(
                card with { isPreSeason = true, reward = last.canBeRewarded ? card.data.rankSeasonTierRewardValue : 0 });
            string title =
                Ranking.isOffSeason ? LocalHelper.GetText("UI_LEADERBOARD_TITLE_CLOSE_SEASON") : TitleOf(current.season);
            mSeasonItems.Next().Show(CardOf(current, title));
        }

        static string TitleOf(int season) => LocalHelper.GetTextFormat("UI_LEADERBOARD_TITLE_CURRENT_SEASON", season);

        static SeasonInfo CardOf(SeasonRankInfo standing, string title) =>
            new(false, title, standing.tierPoint, (int)standing.rank, 0, DataHelper.GetTierData(standing.tierPoint));

        void SetTiers()
        {
            var (top, grid) = (DataHelper.GetTopTierData()!, page._normalRankGridLayoutGroup);
            // Rounding down keeps the cells of a line within the content's width: 1000 across 3
            // columns gives 333 each, 999 together, where 334 would need 1002.
            grid.CellSize = grid.CellSize with { X = MathF.Floor(page._seasonContentRt.Size.X / grid.Columns) };
            mTopItems.Next().Show(top, isNormalItem: false);
            // The top tier already has its own card, so the grid leaves it out.
            foreach (var tier in InvadePVPClassDataCollection.inst.FirstRows().Except([top]).OrderByDescending(tier => tier.id))
                mRankItems.Next().Show(tier, isNormalItem: true);
        }
    }

    /// <summary>A tab with a list of players that it fetches itself. Between two seasons there is no list.</summary>
    abstract class RankerItemInfo<TRanker> : LeaderBoardItemInfo
    {
        readonly UI2D_LeaderBoard page;
        readonly SceneObject body;
        readonly UIInfiniteScroll list;
        /// <summary>
        /// Rows look up their player here by index, so the array must always match the count last
        /// given to the list.
        /// </summary>
        TRanker[] mRankers = [];
        double mReqTime;

        protected RankerItemInfo(
            UI2D_LeaderBoard page, SceneObject body, UIInfiniteScroll list, Action<UI2D_LeaderBoard_Ranker_Item, TRanker> fill)
        {
            (this.page, this.body, this.list) = (page, body, list);
            // The lambda reads the field whenever a row is filled, so this single binding also
            // serves the arrays of later answers.
            list.Bind<UI2D_LeaderBoard_Ranker_Item>((row, index) => fill(row, mRankers[index]));
        }

        public sealed override void SetItem()
        {
            if (Ranking.isOffSeason)
            {
                Director.ui.Alarm(LocalHelper.GetText("UI_LEADERBOARD_DESC_CALCULATE"), true);
                return;
            }
            page.ShowOnly(body);
            Fill(asks: IsReqIntervalEnd());
        }

        public override void ReleaseAll()
        {
            if (mRankers.Length > 0)
                SetRankers([]);
        }

        protected abstract void Fill(bool asks);

        protected bool Counts(PacketAnsWeb ans) => ans.result == RESULT_CODE.SUCCESS && page.isShow;

        protected void SetRankers(TRanker[] rankers)
        {
            // The array is replaced before InitData, because filling the rows already reads it.
            mRankers = rankers;
            list.InitData(rankers.Length);
        }

        /// <summary>
        /// Decides whether to ask again, and notes the time only when it says yes. With a wait of
        /// 30 and a request at 100, choosing the tab at 130 keeps the list and at 131 asks anew. An
        /// empty list asks each time, so a failed first request or a reopened page does not have to
        /// wait.
        /// </summary>
        bool IsReqIntervalEnd()
        {
            double now = page.Stage.Clock.RealTime;
            if (mRankers.Length > 0 && now - mReqTime <= SV.NetworkTopRankerRequestWaitTime)
                return false;
            mReqTime = now;
            return true;
        }
    }

    sealed class TierRankItemInfo(UI2D_LeaderBoard page) : RankerItemInfo<SeasonGroupRanker>(
        page, page._tierRankersHorizontalLayoutGroup, page._tierRankerInfiniteScroll, static (row, ranker) => row.Show(ranker))
    {
        readonly ItemList<UI2D_LeaderBoard_TierRank_Item> mMyRankInfo = new(page._tierRankItem, page._tierRankTransform);

        protected override void Fill(bool asks)
        {
            // The standing of the season comes first; until the supervisor has one, the tier
            // stored with the player stands in.
            int tierPoint = Ranking.curSeasonRankInfo?.tierPoint ?? Director.my!.curTierInfo.tierPoint;
            // ReleaseAll of the base empties only the list, so the old card is removed here, even
            // when no request follows.
            mMyRankInfo.Clear();
            mMyRankInfo.Next().Show(new SeasonInfo { data = DataHelper.GetTierData(tierPoint) });
            if (asks)
                ReqInvadePVPTierRankers.Send(OnAnswer);
        }

        void OnAnswer(AnsInvadePVPTierRankers ans)
        {
            if (Counts(ans))
                SetRankers(ans.ranks);
        }
    }

    sealed class TopRankItemInfo(UI2D_LeaderBoard page) : RankerItemInfo<SeasonTopRanker>(
        page, page._topRankersVerticalLayoutGroup, page._topRankersInfiniteScroll, static (row, ranker) => row.Show(ranker))
    {
        readonly ItemList<UI2D_LeaderBoard_Ranker_Item> mUserItem = new(page._rankerItem, page._topRankerUserInfo);

        /// <summary>
        /// The player's own row lies outside the list, so the base would leave it standing.
        /// </summary>
        public override void ReleaseAll()
        {
            base.ReleaseAll();
            mUserItem.Clear();
        }

        protected override void Fill(bool asks)
        {
            if (asks)
                ReqInvadePVPTopRankers.Send(OnAnswer);
        }

        void OnAnswer(AnsInvadePVPTopRankers ans)
        {
            if (!Counts(ans))
                return;
            SetRankers(ans.ranks);
            mUserItem.Clear();
            mUserItem.Next().Show(ans.me);
        }
    }
}
