using static Orvo.Game.Packet.Leaderboard;
using static Orvo.Game.Packet.SeasonReward;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.Game;

/// <summary>
/// The rankings and the own standing. Each is requested once a minute at most, and otherwise answered from the cache.
/// </summary>
public sealed partial class RankingSupervisor
{
    public sealed class Ranker : RankerInfo
    {
        public Ranker(SeasonGroupRanker row) : base(row) { }

        public Ranker(SeasonTopRanker row) : base(row) { }
    }

    List<Ranker> mGroupRank = [], mGlobalRank = [];
    Ranker? mMyGlobalRank;
    long mGroupRankReqTime, mGlobalRankReqTime, mSeasonRankInfoReqTime;
    Action<Ranker?, List<Ranker>>? mOnAnsGlobalRank;
    Action<SeasonRankInfo?, SeasonRankInfo?>? mOnAnsSeasonRankInfo;

    /// <summary>
    /// The own standing in the previous season, once the server has sent it; null for a player who has not fought in it.
    /// </summary>
    public SeasonRankInfo? prevSeasonRankInfo { get; set; }

    public SeasonRankInfo? curSeasonRankInfo { get; private set; }

    void InitRank()
    {
        (mGroupRank, mGlobalRank, mMyGlobalRank, prevSeasonRankInfo, curSeasonRankInfo) = ([], [], null, null, null);
        mGroupRankReqTime = mGlobalRankReqTime = mSeasonRankInfoReqTime = 0;
    }

    /// <summary>Fetches the own group of this round. After a failure, the callback gets the previous list.</summary>
    public void ReqGroupRank(Action<List<Ranker>>? onAns)
    {
        if (!PassThrottle(ref mGroupRankReqTime))
        {
            onAns?.Invoke(mGroupRank);
            return;
        }
        ReqInvadePVPTierRankers.Send(SystemUI.Waiting<AnsInvadePVPTierRankers>(ans =>
        {
            if (ans.result == SUCCESS)
                mGroupRank = [.. ans.ranks.Select(static row => new Ranker(row))];
            onAns?.Invoke(mGroupRank);
        }));
    }

    /// <summary>Fetches the own row and the list of the best. After a failure, the callback gets the previous ones.</summary>
    public void ReqGlobalRank(Action<Ranker?, List<Ranker>>? onAns)
    {
        mOnAnsGlobalRank = onAns;
        if (!PassThrottle(ref mGlobalRankReqTime))
        {
            onAns?.Invoke(mMyGlobalRank, mGlobalRank);
            return;
        }
        ReqInvadePVPTopRankers.Send(SystemUI.Waiting<AnsInvadePVPTopRankers>(ans =>
        {
            if (ans.result == SUCCESS)
                (mMyGlobalRank, mGlobalRank) = (new Ranker(ans.me), [.. ans.ranks.Select(static row => new Ranker(row))]);
            mOnAnsGlobalRank?.Invoke(mMyGlobalRank, mGlobalRank);
        }));
    }

    /// <summary>
    /// Fetches the own standing in the previous and the current season. After a failure only the second callback runs.
    /// </summary>
    public void ReqSeasonRankInfo(Action<SeasonRankInfo?, SeasonRankInfo?>? onAns, Action? onFail = null)
    {
        mOnAnsSeasonRankInfo = onAns;
        if (!PassThrottle(ref mSeasonRankInfoReqTime))
        {
            onAns?.Invoke(prevSeasonRankInfo, curSeasonRankInfo);
            return;
        }
        Packet.SeasonInfo.ReqSeasonInfo.Send(ans =>
        {
            if (ans.result != SUCCESS)
            {
                onFail?.Invoke();
                return;
            }
            (prevSeasonRankInfo, curSeasonRankInfo) = (ans.prev_season_rank, ans.curr_season_rank);
            mOnAnsSeasonRankInfo?.Invoke(prevSeasonRankInfo, curSeasonRankInfo);
        });
    }

    /// <summary>Claims the gems of the previous season. The player already has them when the callback runs.</summary>
    public void ReqSeasonReward(Action<AnsSeasonReward>? onAns) =>
        Packet.SeasonReward.ReqSeasonReward.Send(SystemUI.Waiting<AnsSeasonReward>(ans =>
        {
            if (ans.result == SUCCESS)
            {
                My.EarnResource(RESOURCE_TYPE.CASH, ans.reward.cash);
                if (prevSeasonRankInfo is { } previous)
                    prevSeasonRankInfo = previous with { canBeRewarded = false };
                mSeasonRankInfoReqTime = 0;
            }
            onAns?.Invoke(ans);
        }));
}
