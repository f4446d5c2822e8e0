namespace Orvo.Game;

/// <summary>Ranking seasons and rounds.</summary>
public sealed partial class RankingSupervisor
{
    /// <summary>The own standing in the season before, once the server has told it.</summary>
    public SeasonRankInfo? prevSeasonRankInfo { get; set; }
}
