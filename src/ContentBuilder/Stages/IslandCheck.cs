using Orvo.Game;
using static Orvo.ContentBuilder.IslandText;

namespace Orvo.ContentBuilder;

/// <summary>Checks that an island can be played, and that a player could have built a neighbour's town.</summary>
sealed class IslandCheck(TableSet tables, Faults faults)
{
    const int RoomToLand = 60;

    static readonly Point2[] steps = [new(1, 0), new(-1, 0), new(0, 1), new(0, -1)];

    /// <summary>
    /// Checks that there is one lighthouse, room to land and a way to every building, and that all landmarks can be seen.
    /// </summary>
    public void Island(IslandText island)
    {
        var lighthouses = island.Buildings.FindAll(building => building.IsHeadquarters);
        if (lighthouses.Count != 1)
            throw island.Fault(island.MapLine, $"an island has one lighthouse, this one {lighthouses.Count}");
        bool[,] reached = Walk(island, lighthouses[0].Corner * 2);
        foreach (var building in island.Buildings.Where(building => !reached[2 * building.Corner.x, 2 * building.Corner.y]))
            faults.Add(island.File, island.LineOf(building.Corner), $"no way leads to {building}");
        foreach (var (_, tile) in island.Landmarks.Where(mark => StageRecipe.DeepTile(island, mark.Tile / Edge) is null))
            faults.Add(island.File, island.LineOf(tile),
                $"the landmark at {tile.x} {tile.y} is too near the open ground to show");
        int free = Square(Point2.zero, Size)
            .Count(island.IsOpen) - island.Buildings.Sum(building => building.Size * building.Size);
        if (free < RoomToLand)
            faults.Add(island.File, island.MapLine, $"only {free} tiles are free to land on");
    }

    /// <summary>
    /// Finds all half tiles that soldiers can reach from a start. They can walk on the outer half tiles of a building.
    /// </summary>
    static bool[,] Walk(IslandText island, Point2 start)
    {
        bool[,] blocked = new bool[2 * Size, 2 * Size], reached = new bool[2 * Size, 2 * Size];
        foreach (var half in island.Buildings.SelectMany(one => Square(one.Corner * 2 + new Point2(1, 1), 2 * one.Size - 2)))
            blocked[half.x, half.y] = true;
        var edge = new Stack<Point2>([start]);
        while (edge.TryPop(out var half))
        {
            if (half.x < 0 || half.y < 0 || !island.IsOpen(half / 2) || blocked[half.x, half.y] || reached[half.x, half.y])
                continue;
            reached[half.x, half.y] = true;
            foreach (var step in steps)
                edge.Push(half + step);
        }
        return reached;
    }

    /// <summary>Checks the starting town: each piece of woods needs an obstacle of its own, or nobody can clear it.</summary>
    public void Land(IslandText town)
    {
        var known = tables.RowsOf(typeof(ObstacleData)).Select(made => ((ObstacleData)made.Row).id).ToHashSet();
        var used = new HashSet<uint>();
        foreach (var section in Square(Point2.zero, Sections))
        {
            bool hasNumber = town.Obstacles.TryGetValue(section, out var obstacle);
            string? fault = (town.IsClosed(section), hasNumber) switch
            {
                (true, false) => "is woods without a number",
                (false, true) => "is open ground with a number",
                (true, true) when !known.Contains(obstacle.Id) => $"is {obstacle.Id}, but no ObstacleData has this id",
                (true, true) when !used.Add(obstacle.Id) => $"is the second with the number {obstacle.Id}",
                _ => null,
            };
            if (fault is not null)
            {
                faults.Add(town.File, hasNumber ? obstacle.Line : town.LineOf(section * Edge),
                    $"the section {section.x} {section.y} {fault}");
            }
        }
        Limits(town, 1);
    }

    /// <summary>
    /// Checks that a neighbour's town fits the players' land, and has no more buildings than its lighthouse allows.
    /// </summary>
    public void Neighbour(IslandText island, NeighbourTown made, IslandText town, int lighthouse)
    {
        foreach (var section in Square(Point2.zero, Sections).Where(one => island.IsClosed(one) && !town.IsClosed(one)))
            faults.Add(island.File, island.LineOf(section * Edge),
                $"every town has open ground at section {section.x} {section.y}");
        var level = tables.RowsOf(typeof(LevelData)).Select(row => (LevelData)row.Row)
            .FirstOrDefault(row => row.level == made.PlayerLevel)
            ?? throw island.Fault(island.LineOf("player"), $"there is no level {made.PlayerLevel}");
        if (made.OpenObstacleIDs.Length > level.removeObstacleCount)
        {
            faults.Add(island.File, island.LineOf("player"),
                $"{made.OpenObstacleIDs.Length} sections are cleared; level {level.level} allows {level.removeObstacleCount}");
        }
        for (int resource = 0; resource < made.Stock.Length; resource++)
        {
            int room = island.Buildings.Sum(building => building.At(lighthouse).storageResource[resource]);
            if (made.Stock[resource] > room)
                faults.Add(island.File, island.LineOf("stock"),
                    $"its stores hold {room} {(RESOURCE_TYPE)resource}, not {made.Stock[resource]}");
        }
        Limits(island, lighthouse);
    }

    void Limits(IslandText island, int lighthouse)
    {
        var rows = tables.RowsOf(typeof(BuildingData)).Select(made => (BuildingData)made.Row).ToList();
        var unlocked = island.Buildings.First(building => building.IsHeadquarters).Levels.Take(lighthouse)
            .SelectMany(row => (row.unlockedId ?? []).Zip(row.unlockedCount ?? [])).ToList();
        foreach (var same in island.Buildings.Where(building => !building.IsHeadquarters).GroupBy(building => building.Name))
        {
            // The offices share one letter but have an id each, so buildings are counted by their sid.
            var ids = rows.Where(row => row.sid == same.First().Levels[0].sid).Select(row => row.id).ToHashSet();
            int allowed = unlocked.Where(more => ids.Contains(more.First)).Sum(more => more.Second);
            if (same.Count() > allowed)
                faults.Add(island.File, island.LineOf(same.Last().Corner),
                    $"a lighthouse of level {lighthouse} allows {allowed} of {same.Key}");
        }
    }
}
