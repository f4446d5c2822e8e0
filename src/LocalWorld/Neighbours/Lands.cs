using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>The island on which every player builds, and the neighbours: towns of the content that the computer plays.</summary>
sealed class Lands
{
    public Lands(StageLibrary library)
    {
        Home = library.StartingTown;
        Neighbours = [.. library.Neighbours.Select(town => new Neighbour(town, Home))];
    }

    /// <summary>The players' island, with the buildings that a new player finds.</summary>
    public StageAsset Home { get; }

    /// <summary>The neighbours, weakest first.</summary>
    public List<Neighbour> Neighbours { get; }

    public Neighbour? Find(long uid) => Neighbours.Find(neighbour => neighbour.Uid == uid);

    /// <summary>Finds a neighbour by name, given without the computer's mark. Case and spaces are ignored.</summary>
    public Neighbour? Find(string name) => Neighbours.Find(neighbour =>
        neighbour.Town.Captain.Replace(" ", "").Equals(name.Replace(" ", ""), StringComparison.OrdinalIgnoreCase));

    /// <summary>
    /// The neighbours whose headquarters are closest to a level: at least a handful, and all that are as close as these.
    /// </summary>
    public List<Neighbour> Near(int hqLevel)
    {
        const int handful = 5;
        int farthest = Neighbours.Select(Distance).Order().Take(handful).LastOrDefault();
        return Neighbours.FindAll(neighbour => Distance(neighbour) <= farthest);

        int Distance(Neighbour neighbour) => int.Abs(neighbour.Lighthouse - hqLevel);
    }

    /// <summary>Whether a player's buildings can stand on the land as a layout says.</summary>
    public bool Fits(Layout layout, Account owner) => TownRules.Fits(
        owner.Buildings.Where(building => layout.Places.ContainsKey(building.uid))
            .Select(building => (layout.Places[building.uid], building.data.gridSize)),
        Home, layout.Cleared);

    /// <summary>The buildings of a layout, numbered from 1.</summary>
    public static List<OwnBuildingInfo> BuildingsOf(StageAsset town, long harvestedAt) =>
    [
        .. town.buildings.Select((building, index) => new OwnBuildingInfo
        {
            uid = index + 1, dataID = building.dataID, level = building.level, centerPosition = building.center,
            harvestTime = harvestedAt,
        }),
    ];
}
