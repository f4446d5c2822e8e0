using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>A battle that a player has reported, as every <see cref="Feature"/> hears of it.</summary>
/// <param name="Enemy">The id of the stage, or the uid of the opponent.</param>
/// <param name="Began">The second of its start.</param>
sealed record Fought(OrvoC.BattleType Type, long Enemy, long Began, int Stars)
{
    public Fought(OpenBattle battle, int stars) : this(battle.Type, battle.Enemy, battle.Began, stars)
    {
    }

    /// <summary>Includes all that the report of a battle against a town tells.</summary>
    public Fought(OpenBattle battle, int stars, BattleSupervisor.BattleInfo report, IEnumerable<OwnBuildingInfo> town)
        : this(battle, stars)
    {
        DefencesDestroyed = int.Clamp(report.DDBC, 0, town.Count(each => BattleProcedure.IsDefenseBuilding(each.data)));
        (Skills, EventPoints) = (report.USEDSKILL ?? [], Pair(report.EVI, report.EVP));
    }

    /// <summary>Includes all that the report of a stage tells.</summary>
    public Fought(OpenBattle battle, int stars, BattleSupervisor.PVEBattleInfo report) : this(battle, stars) =>
        (Skills, EventPoints) = (report.USEDSKILL ?? [], Pair(report.EVI, report.EVP));

    /// <summary>
    /// The seconds left on the battle's clock, with the time that ruins have added. Only raids and ranked battles report them.
    /// </summary>
    public int SecondsLeft { get; init; }

    /// <summary>The number of defences that were destroyed, never more than the town has.</summary>
    public int DefencesDestroyed { get; }

    /// <summary>The ids of the skills that were used.</summary>
    public uint[] Skills { get; } = [];

    /// <summary>The points that the report claims for each event. Nobody has checked them yet.</summary>
    public (uint Event, int Points)[] EventPoints { get; } = [];

    /// <summary>The resources that went into the stores: the answer's bill.</summary>
    public int[] Loot { get; init; } = ResHelper.EMPTY;

    /// <summary>Whether the battle has brought chests.</summary>
    public bool HasChests { get; init; }

    static (uint, int)[] Pair(uint[]? events, int[]? points) =>
        [.. (events ?? []).Zip(points ?? []).DistinctBy(each => each.First)];
}
