namespace Orvo.Game;

/// <summary>The turn of seasons and rounds, which the town announces.</summary>
public sealed partial class RankingSupervisor
{
    public Action? onChangeSeason { get; set; }

    /// <summary>With the round, and the tier points and coins that it has brought.</summary>
    public Action<int, int, int>? onChangeRound { get; set; }

    [Awaited]
    public void Update(float deltaTime) { }
}
