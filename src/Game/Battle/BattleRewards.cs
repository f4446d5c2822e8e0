namespace Orvo.Game;

/// <summary>The rewards that the server granted for a battle.</summary>
public sealed class BattleRewards
{
    public Money rewardRes, rewardResBonus, incomeRes;

    /// <summary>The player's resources after the battle.</summary>
    public Money totRes;

    public Randombox[]? randomBoxes;
}
