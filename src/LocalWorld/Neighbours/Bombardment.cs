using System.Numerics;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// A neighbour's raid on a player's town, worked out without a battle: rockets from the sea, on one store after the other. How far
/// it gets hangs on the defences of both towns, and on luck.
/// </summary>
sealed class Bombardment
{
    const int MostRockets = 150;

    /// <summary>What a rocket has done to a building, which is named by its place in the town's list.</summary>
    public readonly record struct Hit(int Building, float Damage, bool IsEnd);

    /// <param name="At">In tiles.</param>
    public sealed record Shot(Vector2 At, List<Hit> Hits);

    readonly List<OwnBuildingInfo> own;
    readonly float[] hitPoints;

    public Bombardment(Neighbour attacker, Account defender, long time, RandomSource chance)
    {
        (Attacker, Defender, Seed, own) = (attacker, defender, chance.Range(0, int.MaxValue), defender.Buildings);
        Rocket = attacker.Arms.OfType<AircraftData>().First(arms => arms.aircraftType == AIRCRAFT_TYPE.MISSILE);
        Stock = [.. defender.Stock];
        Buildings = own.ConvertAll(building => building.clone);
        for (int i = 0; i < own.Count; i++)
            Buildings[i].temporaryRes = own[i].temporaryRes;
        Loot = ResHelper.FillPillagableRes(Buildings, Stock, ResHelper.GetPillagePenaltyRate(attacker.HQ.level, defender.HQ().level), time);
        hitPoints = [.. Buildings.Select(building => (float)building.data.hp)];

        float odds = (Defences(Lands.BuildingsOf(attacker.Town, 0)) + 1) / (Defences(own) + 1);
        var from = new Vector2(chance.Range(0f, 50f), 0);
        var targets = Enumerable.Range(0, own.Count)
            .Where(i => Buildings[i].data.buildingType is BUILDING_TYPE.HQ or BUILDING_TYPE.STORAGE or BUILDING_TYPE.PRODUCE)
            .OrderBy(i => Vector2.Distance(CentreOf(Buildings[i]), from)).ToList();
        float damage = targets.Sum(i => hitPoints[i]) * float.Clamp(0.6f * odds * chance.Range(0.6f, 1.4f), 0.1f, 1);
        int rockets = int.Min(MostRockets, (int)MathF.Ceiling(damage / Rocket.damage));
        foreach (int target in targets)
        {
            while (hitPoints[target] > 0 && Shots.Count < rockets)
                Fire(CentreOf(Buildings[target]) + chance.InDisc());
        }
        Stars = Loot.Sum() == 0 ? 0 : Constants.PLUNDER_STAR_CONDITION.Count(share => Taken().Sum() >= share * Loot.Sum());
    }

    public Neighbour Attacker { get; }
    public Account Defender { get; }
    public AircraftData Rocket { get; }
    public int Seed { get; }

    /// <summary>As they were before, with the loot in them.</summary>
    public List<OwnBuildingInfo> Buildings { get; }

    public int[] Stock { get; }
    public int[] Loot { get; }
    public List<Shot> Shots { get; } = [];
    public int Stars { get; }

    /// <summary>From each of the player's buildings the same share of its loot as of its hit points.</summary>
    public IEnumerable<(OwnBuildingInfo Building, int Resource, int Amount)> Takings() =>
        from i in Enumerable.Range(0, own.Count)
        from loot in Buildings[i].pillagableRes.Index()
        let amount = (int)(loot.Item * (1 - hitPoints[i] / Buildings[i].data.hp))
        where amount > 0
        select (own[i], loot.Index, amount);

    public int[] Taken() => [.. Loot.Select((_, resource) => Takings().Where(each => each.Resource == resource).Sum(each => each.Amount))];

    /// <summary>Of the buildings that were hit, by their uids.</summary>
    public Dictionary<long, int> HitPointsLeft() => Buildings.Zip(hitPoints)
        .Where(each => each.Second < each.First.data.hp)
        .ToDictionary(each => each.First.uid, each => (int)each.Second);

    /// <summary>The sections on which most rockets fell, as the client is told of them.</summary>
    public int[] Marks() =>
    [
        .. Shots.CountBy(shot => new Point2((int)shot.At.X, (int)shot.At.Y) / TownRules.SectionSize)
            .OrderByDescending(section => section.Value).Take(5)
            .SelectMany(section => new[] { (int)OrvoC.PointOfImpactType.MissileImpact, section.Key.x, section.Key.y, section.Value }),
    ];

    /// <summary>The damage falls in rings around the point, measured to the edge of a building.</summary>
    void Fire(Vector2 at)
    {
        int[] rates = Rocket.damageRateByDistance ?? [100];
        List<Hit> hits = [];
        foreach (var (i, building) in Buildings.Index())
        {
            var outside = Vector2.Max(Vector2.Abs(at - CentreOf(building)) - new Vector2(building.data.gridSize / 2f), Vector2.Zero);
            int ring = (int)(outside.Length() / Rocket.damageRadius * rates.Length);
            if (ring >= rates.Length || hitPoints[i] <= 0 || building.data.defenseType == DEFENSE_TYPE.MINE)
                continue;
            float damage = float.Min(hitPoints[i], Rocket.damage * rates[ring] / 100f);
            hits.Add(new Hit(i, damage, IsEnd: (hitPoints[i] -= damage) <= 0));
        }
        Shots.Add(new Shot(at, hits));
    }

    /// <summary>An even footprint lies to the right of its centre tile, and above it.</summary>
    static Vector2 CentreOf(OwnBuildingInfo building) =>
        new Vector2(building.centerPosition.x, building.centerPosition.y) + new Vector2(building.data.gridSize % 2 == 0 ? 1 : 0.5f);

    static float Defences(List<OwnBuildingInfo> town) =>
        town.Where(building => building.level > 0 && building.data.buildingType == BUILDING_TYPE.DEFENSE).Sum(building => building.data.hp);
}
