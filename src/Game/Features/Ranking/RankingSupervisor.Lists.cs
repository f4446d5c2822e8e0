using static Orvo.Game.Packet.Leaderboard;
using static Orvo.Game.Packet.SeasonReward;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.Game;

/// <summary>The rankings and the own standing. Each is asked for once a minute at most, and else answered from memory.</summary>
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

    /// <summary>The own standing in the season before, once the server has told it; only for who has fought in it.</summary>
    public SeasonRankInfo? prevSeasonRankInfo { get; set; }

    public SeasonRankInfo? curSeasonRankInfo { get; private set; }

    void InitRank()
    {
        (mGroupRank, mGlobalRank, mMyGlobalRank, prevSeasonRankInfo, curSeasonRankInfo) = ([], [], null, null, null);
        mGroupRankReqTime = mGlobalRankReqTime = mSeasonRankInfoReqTime = 0;
    }

    /// <summary>The own group of this round. After a failure it answers with the list as it was.</summary>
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

    /// <summary>The own row and the best of all. After a failure it answers with them as they were.</summary>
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

    /// <summary>The own standing in the season before and in this one. After a failure only the second callback runs.</summary>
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

    /// <summary>Claims the gems of the season before. The player has them when the callback runs.</summary>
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
