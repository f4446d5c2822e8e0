namespace Orvo.Game;

/// <summary>A level of the player.</summary>
public sealed class LevelData : TableRow
{
    public int level { get; init; }

    /// <summary>The experience from the level below to this one.</summary>
    public int exp { get; init; }

    /// <summary>The total experience at which this level is reached.</summary>
    public int totalExp { get; init; }

    public int pveAttackCost { get; init; }

    /// <summary>The fuel that a raid costs.</summary>
    public int pvpAttackCost { get; init; }

    /// <summary>The gold that a search costs.</summary>
    public int searchCost { get; init; }

    [IdOf<RandomboxData>] public uint freeRandomboxId { get; init; }
    [IdOf<RandomboxData>] public uint guildDMRandomboxId { get; init; }

    /// <summary>Obstacles that a player of this level may have removed in all.</summary>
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

    /// <summary>The number after the name, as it is shown.</summary>
    public string? valueKey { get; init; }

    public RANK_TYPE rankType { get; init; }
    public int rankTypeValue { get; init; }

    /// <summary>The highest tier is the one with the largest.</summary>
    public int minMMRPoint { get; init; }

    public int demoteMMRPoint { get; init; }

    /// <summary>0 marks the topmost tier of the HERO family.</summary>
    public int promotionBattleValue { get; init; }

    public int promotionWinValue { get; init; }

    /// <summary>0 marks the lowest tier of the BRONZE family.</summary>
    public int demotionBattleValue { get; init; }

    public int demotionWinValue { get; init; }
    public BATTLE_TYPE tierBattleType { get; init; }

    /// <summary>Gems.</summary>
    public int rankTierRewardValue { get; init; }

    /// <summary>Gems.</summary>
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

    /// <summary>The first points that belong to the next tier.</summary>
    public int rankUpPoint { get; init; }
}

/// <summary>The rewards of a place in a ranking group. No table of it is loaded.</summary>
public sealed class RoundRewardData : TableRow
{
    public uint Id { get; init; }
    public int groupRank { get; init; }
    public ROUND_REWARD_TYPE roundRewardType1 { get; init; }
    public int roundRewardValue1 { get; init; }
    public ROUND_REWARD_TYPE roundRewardType2 { get; init; }
    public int roundRewardValue2 { get; init; }
}

/// <summary>What a member of a guild may do, by grade.</summary>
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

/// <summary>An emblem of guilds. The first is offered to nobody, the second is what a new guild has.</summary>
public sealed class MarkData : TableRow
{
    [StoredId] public uint id { get; init; }
    [IconKey, Filled] public string sid { get; init; } = "";
}

/// <summary>A region that a guild can name; the ids follow one another.</summary>
public sealed class LocationData : TableRow
{
    [StoredId] public uint id { get; init; }
    public string? code { get; init; }
    [TextKey, Filled] public string nameKey { get; init; } = "";
}

/// <summary>A level of alliances. No table of it is loaded.</summary>
public sealed class AllianceData : TableRow
{
    public int allianceLv { get; init; }
    public int allianceExpRequireValue { get; init; }
}
