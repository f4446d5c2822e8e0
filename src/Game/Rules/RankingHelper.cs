using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The rewards for a rank in a ranking group at the end of a round. Ranks count from 1; lower numbers mean no rank.
/// </summary>
public static class RankingHelper
{
    public static int GetTierPointByGroupRank(int rank) => Reward(Constants.RANK_REWARD_MEDAL_VALUE, rank);

    public static int GetZephCoinByGroupRank(int rank) => Reward(Constants.RANK_REWARD_COIN_VALUE, rank);

    /// <param name="curve">The share that each rank keeps of the reward above it, and the reward of the first rank.</param>
    /// <param name="rank">The rank.</param>
    static int Reward(float[] curve, int rank) => rank < 1 ? 0 : (int)MathF.Floor(SimMath.Pow(curve[0], rank - 1) * curve[1]);
}
