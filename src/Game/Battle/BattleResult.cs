namespace Orvo.Game;

/// <summary>The outcome and rewards of a battle. Fields that do not apply to its kind stay zero.</summary>
public sealed class BattleResult
{
    public OrvoC.BattleType battleType;

    /// <summary>The server has refused the end of a battle of a guild war: the figures are those from before it.</summary>
    public bool invalidBattle;

    /// <summary>The best stars of the stage by now; in a guild war those that the defender had lost before.</summary>
    public int starPointRecord;

    public int starPoint;
    public int remainTime;
    public bool activeTitanium;
    public int destroyedBuildingCnt, totalBuildingCnt;

    /// <summary>Of a raid: what was taken of the loot, and all of it.</summary>
    public int pillaged, pillagable;

    public BattleRewards? rewards;

    // A ranked battle
    public int acquireZephCoin, totalZephCoin;
    public bool roundPointEnable, isRankingSeason;

    /// <summary>By <see cref="OrvoC.BattleRoundPointType"/>.</summary>
    public int[] gainedRoundPoint = [];

    public int totalRoundPoint;
    public int preCumRoundPoint, curCumRoundPoint;
    public int preTierPoint, curTierPoint;

    /// <summary>In the round's group, from 1; 0 for a player who had none.</summary>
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
