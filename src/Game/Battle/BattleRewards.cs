namespace Orvo.Game;

/// <summary>What the server granted for a battle.</summary>
public sealed class BattleRewards
{
    public Money rewardRes, rewardResBonus, incomeRes;

    /// <summary>The player's stock afterwards.</summary>
    public Money totRes;

    public Randombox[]? randomBoxes;
}
