namespace Orvo.Game;

/// <summary>Ranking seasons and rounds.</summary>
public sealed partial class RankingSupervisor
{
    /// <summary>The own standing in the season before, once the server has told it.</summary>
    public SeasonRankInfo? prevSeasonRankInfo { get; set; }

    public Net.Struct.SeasonInfo curSeasonInfo { get; private set; }

    public SeasonRoundInfo roundInfo { get; private set; }

    public bool isOffSeason => NetTimer.Now < curSeasonInfo.openTime || NetTimer.Now >= curSeasonInfo.closeTime;

    /// <summary>Whether a season is open in which the player takes part.</summary>
    public bool isRankSeason => !isOffSeason && Director.my?.level >= Constants.REQUIRED_PVP_USER_LEVEL;

    public bool isValidRound => isRankSeason && roundInfo.seasonRound > 0 && roundInfo.roundRank?.Length >= roundInfo.seasonRound;

    /// <summary>How many more battles count in this round.</summary>
    public int leftbattleCount => int.Max(0, Constants.RANK_RECORD_BATTLE_COUNT - roundInfo.battleCnt);

    public bool isRoundPointEnable => isValidRound && leftbattleCount > 0;

    /// <summary>Takes the seasons and the round of a login.</summary>
    public void Initialize(Net.Struct.SeasonInfo curInfo, Net.Struct.SeasonInfo nextInfo, SeasonRoundInfo roundInfo) =>
        (curSeasonInfo, this.roundInfo, prevSeasonRankInfo) = (curInfo, roundInfo, null);

    public void UpdateSeasonInfo(Net.Struct.SeasonInfo curInfo) => curSeasonInfo = curInfo;

    /// <summary>Takes the standing after a ranked battle. Which round it is stays as it was.</summary>
    public void UpdateRoundInfo(SeasonRoundInfo info) =>
        roundInfo = roundInfo with { roundRank = info.roundRank, roundPoint = info.roundPoint, battleCnt = info.battleCnt };
}
