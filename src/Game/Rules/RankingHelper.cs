using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>What a place in a ranking group earns at the end of a round. Places count from 1; below that is no place.</summary>
public static class RankingHelper
{
    public static int GetTierPointByGroupRank(int rank) => Reward(Constants.RANK_REWARD_MEDAL_VALUE, rank);

    public static int GetZephCoinByGroupRank(int rank) => Reward(Constants.RANK_REWARD_COIN_VALUE, rank);

    /// <param name="curve">The share that each place keeps of the one above it, and the reward of the first.</param>
    /// <param name="rank">The place.</param>
    static int Reward(float[] curve, int rank) => rank < 1 ? 0 : (int)MathF.Floor(SimMath.Pow(curve[0], rank - 1) * curve[1]);
}
