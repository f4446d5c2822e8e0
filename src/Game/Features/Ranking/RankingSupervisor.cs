namespace Orvo.Game;

/// <summary>Ranking seasons and rounds.</summary>
public sealed partial class RankingSupervisor
{
    /// <summary>The own standing in the season before, once the server has told it.</summary>
    public SeasonRankInfo? prevSeasonRankInfo { get; set; }

    public Net.Struct.SeasonInfo curSeasonInfo { get; private set; }

    public bool isOffSeason => NetTimer.Now < curSeasonInfo.openTime || NetTimer.Now >= curSeasonInfo.closeTime;

    /// <summary>Takes the seasons and the round of a login.</summary>
    public void Initialize(Net.Struct.SeasonInfo curInfo, Net.Struct.SeasonInfo nextInfo, SeasonRoundInfo roundInfo) =>
        (curSeasonInfo, prevSeasonRankInfo) = (curInfo, null);
}
