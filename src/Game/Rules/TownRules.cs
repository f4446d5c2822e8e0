namespace Orvo.Game;

/// <summary>
/// The rules of towns: which buildings they may have, where those can stand, and what finishing them at once costs.
/// </summary>
public static class TownRules
{
    /// <summary>Tiles along the side of a section.</summary>
    public const int SectionSize = MapSection.TILE_EDGE;

    /// <summary>
    /// Everything that a headquarters has unlocked up to its level: arms, and buildings with the additional number of each.
    /// </summary>
    public static IEnumerable<(uint Id, int Count)> Unlocks(OwnBuildingInfo hq) =>
        DataHelper.GetActorDataList<BuildingData>(hq.dataID)
            .Where(row => row.lv <= hq.level && row.unlockedId is not null)
            .SelectMany(row => row.unlockedId!.Zip(row.unlockedCount!));

    /// <summary>Whether the building shop sells a building.</summary>
    public static bool IsOnSale(BuildingData row) => row is
    {
        objectType: OBJECT_TYPE.BUILDING, lv: 1,
        buildingCategory: BUILDING_CATEGORY.ATTACK or BUILDING_CATEGORY.DEFENSE or BUILDING_CATEGORY.ECONOMY
            or BUILDING_CATEGORY.SUPPORT,
    };

    public static int MaxCount(OwnBuildingInfo hq, uint dataID) =>
        Unlocks(hq).Where(unlock => unlock.Id == dataID).Sum(unlock => unlock.Count);

    /// <summary>The row that the next or current construction leads to; null at the highest level.</summary>
    public static BuildingData? NextData(OwnBuildingInfo building) =>
        building.level == 0 ? building.data : DataHelper.GetNextLevelActorData(building.data);

    /// <summary>The remaining seconds of a construction; 0 or less when it is over.</summary>
    public static long RemainingTime(OwnBuildingInfo building, long now) =>
        building.buildStartTime + (long)(NextData(building)?.buildTime ?? 0) - now;

    public static bool IsFreeToFinish(long remainingTime) => Constants.BUILDING_INSTANT_FREETIME >= remainingTime;

    /// <summary>The price in gems of building a level at once, without resources or an engineer.</summary>
    public static int InstantPrice(BuildingData next) =>
        ResHelper.GetRequiredGem((long)next.buildTime) + ResHelper.GetRequiredGem(next.buildCost);

    /// <summary>Whether buildings can stand at these places: all on open ground, and none overlapping another.</summary>
    public static bool Fits(IEnumerable<(Point2 Center, int GridSize)> buildings, StageAsset land, IReadOnlySet<uint> cleared)
    {
        bool[,] isTaken = new bool[land.mapSize.x, land.mapSize.y];
        foreach (var section in land.sections)
        {
            if (!cleared.Contains(section.dataID))
                Take(section.sectPos * SectionSize, SectionSize);
        }
        return buildings.All(each => Take(each.Center - new Point2(1, 1) * ((each.GridSize - 1) / 2), each.GridSize));

        bool Take(Point2 corner, int size)
        {
            var (left, bottom) = (corner.x, corner.y);
            bool wasFree = left >= 0 && bottom >= 0 && left <= land.mapSize.x - size && bottom <= land.mapSize.y - size;
            for (int i = 0; wasFree && i < size * size; i++)
            {
                ref bool tile = ref isTaken[left + i % size, bottom + i / size];
                (wasFree, tile) = (!tile, true);
            }
            return wasFree;
        }
    }

    /// <summary>Whether an obstacle can be cleared. The first one may be any; later ones must lie beside open ground.</summary>
    public static bool CanClear(uint obstacle, StageAsset land, IReadOnlySet<uint> cleared)
    {
        var closed = land.sections.Where(section => !cleared.Contains(section.dataID)).ToList();
        int index = closed.FindIndex(section => section.dataID == obstacle);
        if (index < 0)
            return false;
        var at = closed[index].sectPos;
        Point2[] beside = [new(at.x - 1, at.y), new(at.x + 1, at.y), new(at.x, at.y - 1), new(at.x, at.y + 1)];
        return cleared.Count == 0 || beside.Any(place => IsOnLand(place) && !closed.Exists(section => section.sectPos == place));

        bool IsOnLand(Point2 place) =>
            (uint)place.x < land.mapSize.x / SectionSize && (uint)place.y < land.mapSize.y / SectionSize;
    }
}
