using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The captain's plans: what it sees, where it would send each card, and the damage that it expects of that.</summary>
public sealed partial class Captain
{
    /// <summary>The detours in tiles that the captain accepts to avoid one gun, and to avoid landing in the fog.</summary>
    const float FearOfGuns = 8, FearOfFog = 4;

    /// <summary>The weight of the distance from the shore, if there are no troops to join.</summary>
    const float Wander = 0.2f;

    /// <summary>The weight of damage to a defence, compared with other buildings.</summary>
    const float DefenceWeight = 2;

    /// <summary>Turns the geometric mean of a squad's hit points and damage a second into the damage that it will do.</summary>
    const float SquadWeight = 4;

    /// <summary>The number of fog tiles that a card or skill must lift to be worth using for reconnaissance.</summary>
    const int LeastFog = 150;

    /// <summary>The number of actors in its ring for which a skill waits, and the seconds after which one is enough.</summary>
    const int Crowd = 3, SkillPatience = 45;

    /// <summary>The distance in tiles between the places that are tried for reconnaissance.</summary>
    const int Stride = 4;

    /// <param name="Place">The target; null for troops and gunships, whose target is slow to find, so that only the chosen card
    /// gets one.</param>
    /// <param name="Worth">The damage that the captain expects; 0 for a card that it would keep.</param>
    readonly record struct Plan(Vector3? Place, float Worth);

    readonly List<BuildingActor> seen = [];
    readonly List<BuildingActorDefense> guns = [];
    readonly List<FSMActor> troops = [];

    List<TileB> Land => field ??= [.. battle.map!.buildTiles.Cast<TileB>().Where(tile => tile.isEnable)];

    /// <summary>The position of the captain's oldest troops; without any, the near shore.</summary>
    Vector3 Front => troops.Count > 0 ? troops[0].position : Shore;

    Vector3 Shore => shore ??= Land.MinBy(tile => tile.position.Z + MathF.Abs(tile.position.X) / 2)!.position;

    Vector3? shore;

    void Look()
    {
        seen.Clear();
        guns.Clear();
        troops.Clear();
        foreach (var actor in battle.fsmActorList)
        {
            if (actor is BuildingActor { canBeTargeted: true, covered: false } building)
                seen.Add(building);
            else if (actor is UnitActor or AircraftActorAttacker && actor.isAlive && actor.team == Own.team)
                troops.Add(actor);
        }
        guns.AddRange(seen.OfType<BuildingActorDefense>());
    }

    Plan PlanFor(ActorData? what) => what switch
    {
        UnitData summoned => new(null, IsWorthASkill(guns.Count) ? WorthOf(summoned) : 0),
        AircraftData { aircraftType: AIRCRAFT_TYPE.DROPSHIP } barge =>
            new(null, WorthOf(DataHelper.GetActorData<UnitData>(barge.airdropId, barge.lv)!)),
        AircraftData { aircraftType: AIRCRAFT_TYPE.ATTACKER or AIRCRAFT_TYPE.STEALTH } gunship =>
            new(null, gunship.ammoPerShot * WorthOf(gunship.hp, gunship.damage / gunship.chargeTime)),
        AircraftData { aircraftType: AIRCRAFT_TYPE.RECON } scout => Explore(scout.detectRadius, isStrip: true),
        AircraftData { aircraftType: AIRCRAFT_TYPE.SCANNER } scanner => Lure(scanner),
        AircraftData warhead => Strike(warhead),
        GeneratorData { generatorType: GENERATOR_TYPE.UNCOVER_FOW } beacon => Explore(beacon.range, isStrip: false),
        GeneratorData generator => Cast(generator),
        _ => new(Victim(guns), 0),
    };

    static float WorthOf(UnitData unit) => unit.sendTroopsNumber * (unit.unitType == UNIT_TYPE.SUICIDER
        ? unit.damage * unit.firstTargetDamageWeight
        : WorthOf(unit.hp, unit.damage / unit.chargeTime));

    static float WorthOf(float hp, float damagePerSecond) => SquadWeight * MathF.Sqrt(hp * damagePerSecond);

    /// <summary>
    /// The target for new troops: a building near the front that few other guns protect. If none is in sight, the nearest fog.
    /// </summary>
    Vector3 Victim(List<BuildingActorDefense> feared)
    {
        var front = Front;
        return seen.MinBy(building => Distance(building.position, front) * (troops.Count > 0 ? 1 : Wander)
                + FearOfGuns * feared.Count(gun => gun != building && Protects(gun, building)))?.position
            ?? Land.Where(tile => tile.covered).MinBy(tile => Distance(tile.position, front))?.position ?? front;

        static bool Protects(BuildingActorDefense gun, BuildingActor building) =>
            Distance(gun.position, building.position) <= gun.defenseRange.maxRadius + building.bodySize;
    }

    /// <summary>The landing place for new troops: the free tile near the target that the fewest known guns reach.</summary>
    Vector3 Shelter(ActorData? what)
    {
        bool flies = what is AircraftData { aircraftType: not AIRCRAFT_TYPE.DROPSHIP };
        var feared = guns.FindAll(gun =>
            (gun.buildingData.targetMobilityType & (flies ? MOBILITY_TYPE.AIR : MOBILITY_TYPE.GROUND)) != 0);
        var victim = Victim(feared);
        var (best, least) = (victim, float.MaxValue);
        foreach (var tile in Land)
        {
            if (tile is { occupied: true, covered: false })
                continue;
            float cost = Distance(tile.position, victim) + (tile.covered ? FearOfFog : 0);
            for (int i = 0; i < feared.Count && cost < least; i++)
                cost += feared[i].defenseRange.Contains(tile.position) ? FearOfGuns : 0;
            if (cost < least)
                (best, least) = (tile.position, cost);
        }
        return best;
    }

    /// <summary>
    /// Plans a reconnaissance: the circle, or the strip across the island, with the most fog, preferably near the front.
    /// </summary>
    Plan Explore(float radius, bool isStrip)
    {
        var front = Front;
        var fog = Land.FindAll(tile => tile.covered && tile.point.x % Stride == 0 && tile.point.y % Stride == 0)
            .ConvertAll(tile => tile.position);
        if (fog.Count == 0)
            return new(front, 0);
        var place = fog.MaxBy(middle => TilesAround(middle) - Distance(middle, front));
        return new(place, TilesAround(place) >= LeastFog ? float.MaxValue : 0);

        int TilesAround(Vector3 middle) => Stride * Stride
            * fog.Count(other => (isStrip ? MathF.Abs(other.X - middle.X) : Distance(other, middle)) <= radius);
    }

    /// <summary>
    /// Plans an air strike, by trying each blast of a weapon on each building. With nothing in sight and no troops, it fires
    /// blind.
    /// </summary>
    Plan Strike(AircraftData weapon)
    {
        if (seen.Count == 0)
            return new(Explore(weapon.detectRadius, isStrip: false).Place, troops.Count == 0 ? 1 : 0);
        var blasts = BlastsOf(weapon);
        Plan best = default;
        foreach (var building in seen)
        {
            foreach (var blast in blasts)
            {
                var place = building.position - blast.Offset;
                if (!battle.map!.IsValidBuildPos(place, GridSpace.World))
                    continue;
                float worth = Harm(blasts, weapon.aircraftType == AIRCRAFT_TYPE.CRUISE ? FirstInColumn(building) : place);
                if (worth > best.Worth)
                    best = new(place, worth);
            }
        }
        return best;
    }

    readonly record struct Blast(Vector3 Offset, float Radius, float Damage);

    /// <summary>The blasts of a weapon: its own warhead, and the row of bombs that it drops ahead or to both sides.</summary>
    static List<Blast> BlastsOf(AircraftData weapon)
    {
        List<Blast> blasts = [];
        if (weapon.damage > 0) // damage falls off towards the rim, so only the inner rings count
            blasts.Add(new(Vector3.Zero, weapon.damageRadius * 2 / 3, weapon.damage));
        for (int i = 0; i < weapon.airdropCount; i++)
        {
            var bomb = DataHelper.GetActorData<AmmoData>(weapon.airdropId, 1)!;
            blasts.Add(new(Drops.Offset(weapon, i), bomb.damageRadius, weapon.airdropDamage));
        }
        return blasts;
    }

    float Harm(List<Blast> blasts, Vector3 place)
    {
        float harm = 0;
        foreach (var building in seen)
        {
            float damage = 0;
            foreach (var (offset, radius, each) in blasts)
                damage += battle.IncludeInRangeFlatY(building, place + offset, radius) ? each : 0;
            damage = MathF.Min(damage, building.hp);
            float finish = 0.5f + damage / building.hp; // only what falls stops firing, and gives time and battle points
            harm += damage * finish * (building is BuildingActorDefense ? DefenceWeight : 1);
        }
        return harm;
    }

    /// <summary>
    /// Where a cruise missile that is aimed at a building would explode: at the first known building in its way.
    /// </summary>
    Vector3 FirstInColumn(BuildingActor aim)
    {
        int column = battle.map!.Position_To_BuildPoint(aim.position, GridSpace.World).x;
        var first = seen.Where(building => Array.Exists(building.groundPoints, point => point.x == column))
            .MinBy(building => building.position.Z) ?? aim;
        return aim.position with { Z = first.position.Z - first.bodySize };
    }

    /// <summary>
    /// Plans a skill: its ring goes where it covers the most of its targets, which are troops under fire, guns that fire, or any
    /// buildings.
    /// </summary>
    Plan Cast(GeneratorData skill)
    {
        bool burns = DataHelper.GetAffectData(skill.affectID, skill.affectLv)!.affectTypes.Contains(AFFECT_TYPE.HP_RATE);
        List<FSMActor> subjects = skill.targetObjectType == OBJECT_TYPE.UNIT
            ? troops.FindAll(one => one is UnitActor && guns.Exists(gun => gun.defenseRange.Contains(one.position)))
            : burns ? [.. seen.Where(building => building.hp > building.maxHP / 2)]
            : [.. guns.Where(gun => troops.Exists(one => gun.defenseRange.Contains(one.position)))];
        if (subjects.Count == 0)
            return new(Victim(guns), 0);
        var place = subjects.Select(one => one.position).MaxBy(Inside);
        return new(place, IsWorthASkill(Inside(place)) ? Inside(place) : 0);

        int Inside(Vector3 middle) => subjects.Count(one => battle.IncludeInRangeFlatY(one, middle, skill.range));
    }

    /// <summary>
    /// Plans a scanner as a decoy: over the tower where the most other towers reach it too. They keep it as their target.
    /// </summary>
    Plan Lure(AircraftData scanner)
    {
        var subjects = guns.FindAll(static gun => gun.buildingData.targetMobilityType == MOBILITY_TYPE.ALL);
        if (subjects.Count == 0)
            return Explore(scanner.detectRadiusByTic![^1], isStrip: false) with { Worth = 0 };
        var place = subjects.Select(one => one.position).MaxBy(InReach);
        return new(place, IsWorthASkill(InReach(place)) ? InReach(place) : 0);

        int InReach(Vector3 middle) => subjects.Count(gun => gun.defenseRange.Contains(middle));
    }

    bool IsWorthASkill(int subjects) => subjects >= Crowd || battle.totalPlayTime > SkillPatience;

    static float Distance(Vector3 a, Vector3 b) => Math.DistanceOnYFlat(a, b);
}
