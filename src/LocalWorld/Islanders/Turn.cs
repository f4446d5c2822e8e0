using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>One of the eight ways to mirror and turn a town on the square land. Way 0 leaves it as it is.</summary>
readonly record struct Turn(int Way)
{
    public const int Ways = 8;

    public List<OwnBuildingInfo> BuildingsOf(NeighbourTown town, StageAsset land, long harvestedAt)
    {
        var buildings = Lands.BuildingsOf(town, harvestedAt);
        foreach (var building in buildings)
        {
            int size = building.data.gridSize;
            var toCentre = new Point2(1, 1) * ((size - 1) / 2);
            building.centerPosition = Move(building.centerPosition - toCentre, land.mapSize.x - size) + toCentre;
        }
        return buildings;
    }

    /// <summary>The obstacles of the land that lie where the turned town has open ground.</summary>
    public uint[] ClearedOf(NeighbourTown town, StageAsset land)
    {
        var turn = this;
        int last = land.mapSize.x / TownRules.SectionSize - 1;
        var closed = land.sections.Where(section => !town.OpenObstacleIDs.Contains(section.dataID))
            .Select(section => turn.Move(section.sectPos, last)).ToHashSet();
        return [.. land.sections.Where(section => !closed.Contains(section.sectPos)).Select(section => section.dataID).Order()];
    }

    /// <param name="corner">The lower left corner of a square.</param>
    /// <param name="last">The highest coordinate that such a corner can have.</param>
    Point2 Move(Point2 corner, int last)
    {
        var (x, y) = ((Way & 1) == 0 ? corner.x : last - corner.x, (Way & 2) == 0 ? corner.y : last - corner.y);
        return (Way & 4) == 0 ? new Point2(x, y) : new Point2(y, x);
    }
}
