namespace Orvo.LocalWorld;

sealed partial class Account
{
    /// <summary>The season that the fields below belong to; 0 as long as it is the one in which the account was made.</summary>
    public int Season;

    /// <summary>The id of the round in which the player has a score that is not paid yet; 0 for none.</summary>
    public int UnpaidRound;

    /// <summary>The places in this season's finished rounds, from 1; 0 where the player did not fight.</summary>
    public int[] RoundPlaces = new int[Calendar.RoundsInSeason];

    /// <summary>The id of the highest tier that was rewarded in this season, or in which it began.</summary>
    public uint RewardedTier;

    /// <summary>The result of the previous season; null unless the player fought in it.</summary>
    public PastSeason? LastSeason;

    /// <summary>The opponent of the next ranked battle, once one was drawn.</summary>
    public long RankedTarget;

    /// <summary>The number of ranked battles that the player has ever reported.</summary>
    public int RankedBattles;

    public Tally RankedVictories = new();

    public bool HasSeasonPass;
    public int PassPoints;

    /// <summary>The ids of the pass's rewards that were sent.</summary>
    public HashSet<uint> PassClaims = [];
}

/// <summary>A player's result in a season.</summary>
/// <param name="Reward">The reward in gems.</param>
public sealed record PastSeason(int Number, int TierPoints, int Reward, bool IsClaimed = false);
