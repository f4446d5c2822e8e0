using static Orvo.Game.Packet.Account;

namespace Orvo.Game;

/// <summary>The rounds of the open season.</summary>
public sealed partial class RankingSupervisor
{
    /// <summary>Whether the round was compared with the last announced one since the login, or since the season opened.</summary>
    bool mRoundFirstChecked;

    /// <summary>Whether an automatic refresh of the round is under way.</summary>
    bool mRoundInfoUpdateReq;

    long mRoundInfoReqTime, mRoundInfoUpdateReqTime;
    Action<SeasonRoundInfo>? mOnAnsRoundInfo;

    /// <summary>Raised when a round has begun, with its number and the tier points and coins from the previous one.</summary>
    public event Action<int, int, int>? onChangeRound;

    public SeasonRoundInfo roundInfo { get; private set; }

    public bool isValidRound => isRankSeason && roundInfo.seasonRound > 0 && roundInfo.roundRank?.Length >= roundInfo.seasonRound;

    /// <summary>The number of further battles that count in this round.</summary>
    public int leftbattleCount => int.Max(0, Constants.RANK_RECORD_BATTLE_COUNT - roundInfo.battleCnt);

    public bool isRoundPointEnable => isValidRound && leftbattleCount > 0;

    public long secondsOfRound => long.Max(0, roundInfo.closeTime - NetTimer.Now);

    void InitRound(SeasonRoundInfo info)
    {
        (roundInfo, onChangeRound) = (info, null);
        (mRoundFirstChecked, mRoundInfoUpdateReq, mRoundInfoUpdateReqTime) = (false, false, 0);
    }

    /// <summary>Updates the standing after a ranked battle. The number of the round does not change.</summary>
    public void UpdateRoundInfo(SeasonRoundInfo info)
    {
        roundInfo = roundInfo with { roundRank = info.roundRank, roundPoint = info.roundPoint, battleCnt = info.battleCnt };
        mRoundInfoReqTime = mGroupRankReqTime = mRoundInfoUpdateReqTime = 0;
        mRoundInfoUpdateReq = false;
    }

    /// <summary>
    /// Fetches the round. Outside a season, or within a minute of the last request, the callback gets the cached one. After a
    /// failure the callback does not run.
    /// </summary>
    public void ReqRoundInfo(Action<SeasonRoundInfo>? onAns)
    {
        mOnAnsRoundInfo = onAns;
        if (isOffSeason || !PassThrottle(ref mRoundInfoReqTime))
        {
            onAns?.Invoke(roundInfo);
            return;
        }
        ReqSeasonRoundInfo.Send(SystemUI.Waiting<AnsSeasonRoundInfo>(ans =>
        {
            if (ans.result != RESULT_CODE.SUCCESS)
                return;
            TakeRound(ans);
            mOnAnsRoundInfo?.Invoke(roundInfo);
        }));
    }

    /// <summary>Fetches the next round when one is over. After the last round of a season there is none.</summary>
    void UpdateRound()
    {
        if (!mRoundInfoUpdateReq && isValidRound && roundInfo.closeTime < NetTimer.Now && NetTimer.Now < curSeasonInfo.closeTime
            && PassThrottle(ref mRoundInfoUpdateReqTime))
            RefreshRound();
    }

    /// <summary>Fetches the round with the tier points and coins, without blocking the player's input.</summary>
    void RefreshRound()
    {
        mRoundInfoUpdateReq = true;
        ReqSeasonRoundInfo.Send(ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS)
                TakeRound(ans);
            mRoundInfoUpdateReq = false;
        });
    }

    void TakeRound(AnsSeasonRoundInfo ans)
    {
        roundInfo = ans.roundInfo;
        My.SetZephCoin(ans.zephCoin);
        My.curTierInfo = new() { tierPoint = ans.tierPoint };
        bool isOfLaterSeason = ans.curr_season.season > curSeasonInfo.season;
        var later = isOfLaterSeason ? ans.curr_season : ans.next_season;
        if (later.season > curSeasonInfo.season)
            nxtSeasonInfo = later;
        if (!isOfLaterSeason)
            CheckRoundInfo(); // else its season opens first, and then asks for the round again
    }

    /// <summary>Announces the round, unless that was already done.</summary>
    void CheckRoundInfo()
    {
        mRoundFirstChecked = true;
        int round = roundInfo.seasonRound;
        if (round <= (mRankRecord.seasonIndex == curSeasonInfo.season ? mRankRecord.roundIndex : 0))
            return;
        (mRankRecord.seasonIndex, mRankRecord.roundIndex, mGroupRankReqTime) = (curSeasonInfo.season, round, 0);
        int rank = roundInfo.GetRoundRank(round - 1);
        onChangeRound?.Invoke(round, RankingHelper.GetTierPointByGroupRank(rank), RankingHelper.GetZephCoinByGroupRank(rank));
    }
}
