using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>The state of an island after an attack.</summary>
/// <param name="HitPoints">What is left of the buildings that were hit, by their uids.</param>
/// <param name="Fog">One bit for each tile that nobody has seen yet; empty if the attacker does not tell.</param>
sealed record WarDamage(Dictionary<long, int> HitPoints, byte[] Fog);

/// <summary>A member's island in a war. Its damage and the gaps in its fog stay from one attack to the next.</summary>
sealed class WarIsland
{
    /// <summary>The first star on an island wins this fraction of what its lighthouse's vault holds.</summary>
    const int PrizeDivisor = 5;

    public List<OwnBuildingInfo> Buildings = [];
    public HashSet<uint> Cleared = [];

    /// <summary>The lowest hit points that were reported, by the building's uid.</summary>
    public Dictionary<long, int> HitPoints = [];

    /// <summary>The fog that is left, as in <see cref="WarDamage"/>; null before the first attack.</summary>
    public byte[]? Fog;

    public OwnBuildingInfo Lighthouse => Buildings.First(building => building.data.buildingType == BUILDING_TYPE.HQ);
    public int Total => Counted.Count();
    public int Ruins => Counted.Count(IsRuin);
    public int Stars => BattleRules.StarsOfDestruction(Ruins, Total, IsRuin(Lighthouse));
    public bool IsDestroyed => Ruins == Total;
    public int[] Prize => [.. Lighthouse.data.clanBonusStorageResource.Select(amount => amount / PrizeDivisor)];

    /// <summary>The prize that the next attacker can still win here.</summary>
    public int[] OpenPrize => Stars == 0 ? Prize : ResHelper.EMPTY;

    IEnumerable<OwnBuildingInfo> Counted => Buildings.Where(building => BattleRules.Counts(building.data));

    /// <summary>An undamaged copy of a town, without the buildings that are not finished yet.</summary>
    public static WarIsland Of(IEnumerable<OwnBuildingInfo> buildings, IEnumerable<uint> cleared) => new()
    {
        Buildings =
        [
            .. buildings.Where(building => building.level > 0).Select(building => new OwnBuildingInfo
            {
                uid = building.uid, dataID = building.dataID, level = building.level, centerPosition = building.centerPosition,
            }),
        ],
        Cleared = [.. cleared],
    };

    /// <summary>A player's war layout. Buildings that are newer than the layout have no place in it, and stay away.</summary>
    public static WarIsland Of(Account player)
    {
        var (places, cleared) = player.LayoutOf(player.HasWarLayout() ? player.GuildSlot : player.LiveSlot);
        var island = Of(player.Buildings.Where(building => places.ContainsKey(building.uid)), cleared);
        foreach (var building in island.Buildings)
            building.centerPosition = places[building.uid];
        return island;
    }

    public int HitPointsOf(OwnBuildingInfo building) => HitPoints.GetValueOrDefault(building.uid, building.data.hp);

    /// <summary>Adds an attack's damage. Nothing heals and no fog comes back, whatever is reported.</summary>
    public void Suffer(WarDamage damage)
    {
        foreach (var building in Buildings)
        {
            if (damage.HitPoints.TryGetValue(building.uid, out int left))
                HitPoints[building.uid] = int.Min(left, HitPointsOf(building));
        }
        if (damage.Fog.Length > 0)
            Fog = [.. damage.Fog.Zip(Fog ?? damage.Fog, (now, before) => (byte)(now & before))];
    }

    bool IsRuin(OwnBuildingInfo building) => HitPointsOf(building) <= 0;
}
