using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// Plays the attacker of a battle in a plain way: uses its cards in turns as soon as it can pay, lands troops near one another
/// where few guns reach, and sends all else at the defence that is nearest to them. It sees through the fog.
/// </summary>
public sealed class Captain(BattleSupervisor battle)
{
    /// <summary>Steps between two of its decisions.</summary>
    const int Pause = 25;

    /// <summary>How many extra tiles the bot will walk to avoid one gun.</summary>
    const float FearOfGuns = 8;

    /// <summary>It tries three decks: troops first, the dearest cards, the cheapest.</summary>
    static readonly Func<ArmsData, int>[] tastes =
    [
        arms => (arms.armsType == ARMS_TYPE.ARMS_GROUND_UNIT ? -100 : 0) - arms.requiredBP,
        arms => -arms.requiredBP,
        arms => arms.requiredBP,
    ];

    int turn;
    int lastAct = -Pause;

    /// <summary>The step from which the bot uses skills.</summary>
    public int SkillsFrom { get; init; } = 1000;

    BattleProcedure Own => battle.GetProc(0);

    /// <summary>The decks that it would try with such a headquarters within a stage's rules, by their cards' names.</summary>
    public static IEnumerable<string[]> DecksFor(int hqLevel, WorldmapData? stage)
    {
        var rules = new StageLimiter(stage);
        var allowed = Skirmish.ArmsOf(hqLevel)
            .Where(arms => rules.Check(arms) && arms is not AircraftData { aircraftType: AIRCRAFT_TYPE.RECON });
        return tastes.Select(Choose).Where(Fits).Select(deck => deck.Select(arms => arms.sid!).ToArray())
            .DistinctBy(names => string.Join(' ', names));

        bool Fits(List<ArmsData> deck) => rules.Check(deck) == StageLimiter.CheckResult.NoProblem;

        List<ArmsData> Choose(Func<ArmsData, int> taste)
        {
            var liked = allowed.OrderBy(taste).ToList();
            var demanded = liked.Find(arms => Fits([arms]));
            return [.. liked.OrderBy(arms => arms != demanded).Take(Skirmish.SlotsOf(hqLevel))];
        }
    }

    /// <summary>To be called after each step.</summary>
    public void Act()
    {
        if (!battle.isPlaying || SysMath.Abs(battle.frames - lastAct) < Pause)
            return;
        lastAct = battle.frames;
        var cards = Own.armsStats;
        for (int i = 0; i < cards.Length && cards[turn] is not { coolTime: <= 0 }; i++)
            turn = (turn + 1) % cards.Length;
        if (cards.ElementAtOrDefault(turn)?.data is AircraftData card && Own.IsUsableArms(card.id) && Aim(card) is { } target)
        {
            battle.UseArms(0, card.id, target);
            turn = (turn + 1) % cards.Length;
        }
        if (battle.frames > SkillsFrom && Array.Find(Own.skillStats, stat => stat.isUsable)?.equipData is { } skill
            && Aim(DataHelper.GetActorData(skill.referenceID, skill.referenceLv)) is { } place)
            battle.UseSkill(0, skill.id, place);
    }

    /// <summary>Where it would send something now; null when nothing is left to attack.</summary>
    public Vector3? Aim(ActorData? what)
    {
        var standing = battle.defenseTeamBuildings.Where(building => building.canBeTargeted).ToList();
        if (standing.Count == 0)
            return null;
        var guns = standing.OfType<BuildingActorDefense>().ToList();
        var troops = Own.units.FindAll(unit => unit.isAlive);
        var front = troops.Count > 0 ? troops[0].position : standing.MinBy(building => building.position.Z)!.position;
        var victim = (guns.Count > 0 ? guns.Cast<BuildingActor>() : standing)
            .MinBy(building => Math.DistanceOnYFlat(building.position, front))!;
        return what switch
        {
            UnitData or AircraftData { aircraftType: AIRCRAFT_TYPE.DROPSHIP } =>
                Shelter(victim, guns, MOBILITY_TYPE.GROUND, front),
            AircraftData { aircraftType: AIRCRAFT_TYPE.ATTACKER or AIRCRAFT_TYPE.STEALTH } =>
                Shelter(victim, guns, MOBILITY_TYPE.AIR, front),
            GeneratorData { targetObjectType: OBJECT_TYPE.UNIT } => front,
            _ => victim.position,
        };
    }

    /// <summary>The free tile near a victim and the front that the fewest guns reach.</summary>
    Vector3 Shelter(BuildingActor victim, List<BuildingActorDefense> guns, MOBILITY_TYPE mobility, Vector3 front)
    {
        guns = guns.FindAll(gun => (gun.buildingData.targetMobilityType & mobility) != 0);
        var (best, least) = (victim.position, float.MaxValue);
        foreach (var tile in battle.map!.buildTiles)
        {
            if (!tile.isBuildable)
                continue;
            float cost = Math.DistanceOnYFlat(tile.position, victim.position) + Math.DistanceOnYFlat(tile.position, front) / 2;
            for (int i = 0; i < guns.Count && cost < least; i++)
                cost += guns[i].defenseRange.Contains(tile.position) ? FearOfGuns : 0;
            if (cost < least)
                (best, least) = (tile.position, cost);
        }
        return best;
    }
}
