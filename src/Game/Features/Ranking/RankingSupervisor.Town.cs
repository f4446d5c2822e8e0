namespace Orvo.Game;

/// <summary>The turn of seasons and rounds, which the town announces.</summary>
public sealed partial class RankingSupervisor
{
    /// <summary>Whether a season is open in which the player takes part.</summary>
    public bool isRankSeason => false;

    public Action? onChangeSeason { get; set; }

    /// <summary>With the round, and the tier points and coins that it has brought.</summary>
    public Action<int, int, int>? onChangeRound { get; set; }

    public void Update(float deltaTime) { }
}
