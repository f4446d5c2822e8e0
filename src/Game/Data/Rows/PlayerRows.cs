namespace Orvo.Game;

/// <summary>A level of the player.</summary>
public sealed class LevelData : TableRow
{
    public int level { get; init; }

    /// <summary>The experience needed from the previous level to this one.</summary>
    public int exp { get; init; }

    /// <summary>The total experience at which this level is reached.</summary>
    public int totalExp { get; init; }

    public int pveAttackCost { get; init; }

    /// <summary>The fuel that a raid costs.</summary>
    public int pvpAttackCost { get; init; }

    /// <summary>The gold that a search costs.</summary>
    public int searchCost { get; init; }

    /// <summary>The free chest. That of the first level also greets new players, in a letter.</summary>
    [IdOf<RandomboxData>]
    [IdOf<RandomboxData>(When = nameof(level), Is = 1, IsPosted = true)]
    public uint freeRandomboxId { get; init; }

    [IdOf<RandomboxData>] public uint guildDMRandomboxId { get; init; }

    /// <summary>The number of obstacles that a player of this level may have removed in total.</summary>
    public int removeObstacleCount { get; init; }

    public int victoryBonusGemReward { get; init; }
    public float[]? remainTimeGrade { get; init; }
    [IdOf<RandomboxData>] public uint[]? rewardRandomboxId { get; init; }
}

/// <summary>A tier of the ranked battles, from the lowest to the highest.</summary>
public sealed class InvadePVPClassData : TableRow
{
    [StoredId] public uint id { get; init; }
    [IconKey] public string? sid { get; init; }
    [TextKey] public string? nameKey { get; init; }

    /// <summary>The number that is shown after the tier's name.</summary>
    public string? valueKey { get; init; }

    public RANK_TYPE rankType { get; init; }
    public int rankTypeValue { get; init; }

    /// <summary>The lowest points of the tier. The highest tier has the largest value.</summary>
    public int minMMRPoint { get; init; }

    public int demoteMMRPoint { get; init; }

    /// <summary>The value 0 marks the topmost tier of the HERO family.</summary>
    public int promotionBattleValue { get; init; }

    public int promotionWinValue { get; init; }

    /// <summary>The value 0 marks the lowest tier of the BRONZE family.</summary>
    public int demotionBattleValue { get; init; }

    public int demotionWinValue { get; init; }
    public BATTLE_TYPE tierBattleType { get; init; }

    /// <summary>The reward in gems.</summary>
    public int rankTierRewardValue { get; init; }

    /// <summary>The season's reward in gems.</summary>
    public int rankSeasonTierRewardValue { get; init; }

    [IdOf<InvadePVPClassData>] public uint seasonResetRelocation { get; init; }
    public int seasonResetPoint { get; init; }
    public int promotionFailPoint { get; init; }
    public int possibleHQLevel { get; init; }
    public int limitTierPoint { get; init; }
    public int limitMmrPoint { get; init; }
    public int matchingMmrMax { get; init; }
    public int matchingMmrMin { get; init; }
    public int matchingMmrMaxExt { get; init; }
    public int matchingMmrMinExt { get; init; }

    /// <summary>The number of points from which the next tier begins.</summary>
    public int rankUpPoint { get; init; }
}

/// <summary>The rewards for a rank in a ranking group. No table of these rows is loaded.</summary>
public sealed class RoundRewardData : TableRow
{
    public uint Id { get; init; }
    public int groupRank { get; init; }
    public ROUND_REWARD_TYPE roundRewardType1 { get; init; }
    public int roundRewardValue1 { get; init; }
    public ROUND_REWARD_TYPE roundRewardType2 { get; init; }
    public int roundRewardValue2 { get; init; }
}

/// <summary>The rights of a guild member, by grade.</summary>
public sealed class MemberPowerData : TableRow
{
    [StoredId] public uint id { get; init; }
    [IconKey] public string? sid { get; init; }
    [TextKey] public string? nameKey { get; init; }
    public bool isLeave { get; init; }
    public bool isBreakup { get; init; }
    public bool isRecieveRequestJoin { get; init; }
    public bool isEditProfile { get; init; }
    public bool isKickNormal { get; init; }
    public bool isKickExcellent { get; init; }
    public bool isKickViceMaster { get; init; }
    public bool isPromoteNormal { get; init; }
    public bool isPromoteExcellent { get; init; }
    public bool isDemoteExcellent { get; init; }
    public bool isDemoteViceMaster { get; init; }
    public bool isDelegationMaster { get; init; }
}

/// <summary>An emblem for guilds. The first one is never offered, and the second one is that of new guilds.</summary>
public sealed class MarkData : TableRow
{
    [StoredId] public uint id { get; init; }
    [IconKey, Filled] public string sid { get; init; } = "";
}

/// <summary>A region that a guild can choose; the ids are consecutive.</summary>
public sealed class LocationData : TableRow
{
    [StoredId] public uint id { get; init; }
    public string? code { get; init; }
    [TextKey, Filled] public string nameKey { get; init; } = "";
}

/// <summary>A level of alliances. No table of these rows is loaded.</summary>
public sealed class AllianceData : TableRow
{
    public int allianceLv { get; init; }
    public int allianceExpRequireValue { get; init; }
}
