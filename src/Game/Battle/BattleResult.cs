namespace Orvo.Game;

/// <summary>The outcome and rewards of a battle. Fields that do not apply to its kind stay zero.</summary>
public sealed class BattleResult
{
    public OrvoC.BattleType battleType;

    /// <summary>
    /// Whether the server has refused the result of a guild war's battle: the figures are then those from before it.
    /// </summary>
    public bool invalidBattle;

    /// <summary>
    /// The player's best stars for the stage so far; in a guild war, the stars that the defender had lost before.
    /// </summary>
    public int starPointRecord;

    public int starPoint;
    public int remainTime;
    public bool activeTitanium;
    public int destroyedBuildingCnt, totalBuildingCnt;

    /// <summary>Where loot gives the stars: what was taken, and all that could have been taken.</summary>
    public int pillaged, pillagable;

    public BattleRewards? rewards;

    // A ranked battle
    public int acquireZephCoin, totalZephCoin;
    public bool roundPointEnable, isRankingSeason;

    /// <summary>The round points gained, by <see cref="OrvoC.BattleRoundPointType"/>.</summary>
    public int[] gainedRoundPoint = [];

    public int totalRoundPoint;
    public int preCumRoundPoint, curCumRoundPoint;
    public int preTierPoint, curTierPoint;

    /// <summary>
    /// The player's ranks in the round's group before and after the battle, from 1; 0 for a player who had none.
    /// </summary>
    public int preRank, curRank;

    // A stage
    public uint stageID;
    public OrvoC.PveNextState pveNextState;

    public ReplayResult? repResult;
}

/// <summary>The two sides of a replay, as they stand at its end.</summary>
public sealed class ReplayResult(BattleProcedure attacker, BattleProcedure defender)
{
    public readonly int attackerLv = attacker.level, attackerTierPoint = attacker.tierPoint;
    public readonly string? attackerName = attacker.nickName, attackerGuildName = attacker.guildName;
    public readonly uint attackerGuildEmblemID = attacker.guildEmblemID;
    public readonly uint[] attackerArmsIDs = [.. attacker.armsInfo.Select(arms => arms?.dataID ?? 0)];
    public readonly int[] attackerArmsLvs = [.. attacker.armsInfo.Select(arms => arms?.level ?? 0)];

    public readonly int defenderLv = defender.level, defenderTierPoint = defender.tierPoint;
    public readonly string? defenderName = defender.nickName, defenderGuildName = defender.guildName;
    public readonly uint defenderGuildEmblemID = defender.guildEmblemID;
    public readonly int[] pillagableRes = defender.pillagable, pillagedRes = defender.pillaged;
    public readonly int destroyedBuildingCnt = defender.destroyedBuildingCount, totalBuildingCnt = defender.totalBuildingCount;
}
