namespace Orvo.Game;

/// <summary>The tiers of the ranked battles. Mind the types: a tier's id is a uint, tier points are an int.</summary>
public static partial class DataHelper
{
    static OrderedDictionary<uint, List<InvadePVPClassData>> Tiers => InvadePVPClassDataCollection.inst.collection;

    public static InvadePVPClassData? GetTierData(uint tier) => InvadePVPClassDataCollection.inst.First(tier);

    /// <summary>The tier of a number of points; the first tier if none contains them.</summary>
    public static InvadePVPClassData GetTierData(int tierPoint) => TierAt(FindTier(tierPoint, 0)) ?? Tiers.GetAt(0).Value[0];

    /// <summary>The tier below that of a number of points.</summary>
    public static InvadePVPClassData? GetPreTierData(int tierPoint) => TierAt(FindTier(tierPoint, 0) - 1);

    /// <summary>The tier above that of a number of points.</summary>
    public static InvadePVPClassData? GetNextTierData(int tierPoint) => TierAt(FindTier(tierPoint, FindTier(tierPoint, 0) + 1));

    public static InvadePVPClassData? GetNextTierData(uint tier)
    {
        foreach (var (id, rows) in Tiers)
        {
            if (id > tier)
                return rows[0];
        }
        return null;
    }

    public static bool IsTopmostTier(InvadePVPClassData data) => data is { rankType: RANK_TYPE.HERO, promotionBattleValue: 0 };

    public static bool IsLowestTier(InvadePVPClassData data) => data is { rankType: RANK_TYPE.BRONZE, demotionBattleValue: 0 };

    public static InvadePVPClassData? GetTopTierData() => GameContext.Of<Kept<InvadePVPClassData>>().Value ??=
        InvadePVPClassDataCollection.inst.FirstRows().OrderBy(tier => tier.minMMRPoint).LastOrDefault();

    /// <summary>
    /// The index of the first tier, from a given one on, that these points have not outgrown; the number of tiers if there is
    /// none.
    /// </summary>
    static int FindTier(int tierPoint, int place)
    {
        while (TierAt(place)?.rankUpPoint <= tierPoint)
            place++;
        return place;
    }

    static InvadePVPClassData? TierAt(int place) => place >= 0 && place < Tiers.Count ? Tiers.GetAt(place).Value[0] : null;
}
