using System.Numerics;
using Orvo.Game;
using static Orvo.ContentBuilder.IslandText;

namespace Orvo.ContentBuilder;

/// <summary>
/// Reads, checks and packs the islands: the players' starting town, the neighbours' towns, and each island of the sea chart at
/// the levels at which the chart asks for it. Also the script of the staged raid, which plays on one of them.
/// </summary>
public sealed class StageRecipe(Places places, TableSet tables, Faults faults)
{
    /// <summary>The category of landmarks among every theme's decorations: hill, pond and stones.</summary>
    const int LandmarkCategory = 3;

    /// <summary>The obstacle id that all woods of the sea chart's islands share, since only players clear woods.</summary>
    const uint AnyObstacle = 1;

    readonly IslandCheck check = new(tables, faults);
    readonly string townFile = Path.Combine(places.Content, "stages", "Town.txt");
    readonly string raidFile = Path.Combine(places.Content, "stages", "raid.txt");
    readonly IReadOnlyList<string> islandFiles = places.Files("content/stages/islands", "*.txt");
    readonly IReadOnlyList<string> neighbourFiles = places.Files("content/stages/neighbours", "*.txt");

    Dictionary<string, BuildingData[]> Kinds => field ??= tables.RowsOf(typeof(BuildingData))
        .GroupBy(made => made.Source.Name, made => (BuildingData)made.Row).ToDictionary(same => same.Key, same => same.ToArray());

    public IEnumerable<Job> Jobs()
    {
        if (!File.Exists(townFile))
            yield break;
        string key = FileHelper.EncryptionKey;
        string[] from = [townFile, .. islandFiles, .. neighbourFiles, .. places.Files("content/tables"), .. TableRecipe.Code];
        yield return Enciphered("stagedata", "stages", from, Make);
        if (File.Exists(raidFile))
        {
            yield return Enciphered("wardirectiondata", "staged raid", [raidFile, .. from],
                write => write(OrvoPath.BUNDLE_NAME_WARDIRECTION, new RaidText(raidFile, tables, FindCharted).Read()));
        }

        Job Enciphered(string package, string name, string[] sources, Action<Action<string, IJsonSerializable>> make) =>
            new(package, name, sources, output =>
            {
                using var context = new GameContext(); // jobs run on threads of their own
                GameContext.Of<CipherKeys>().File = key;
                make((file, document) => output.Write(file + ".bytes", document.ToJsonBuffer()));
            });
    }

    /// <summary>The island of a layout such as "Market_3", if a stage of the sea chart has it.</summary>
    IslandText? FindCharted(string layout) =>
        tables.RowsOf(typeof(WorldmapData)).Any(made => ((WorldmapData)made.Row).mapName == layout)
        && islandFiles.FirstOrDefault(file => Path.GetFileNameWithoutExtension(file) == Contents.WithoutLevel(layout)) is { } file
            ? new IslandText(file, Kinds) : null;

    void Make(Action<string, StageAsset> write)
    {
        var charted = tables.RowsOf(typeof(WorldmapData)).Select(made => ((WorldmapData)made.Row).mapName).Distinct()
            .Where(name => name != Contents.WithoutLevel(name))
            .ToLookup(Contents.WithoutLevel, name => int.Parse(name.AsSpan(name.LastIndexOf('_') + 1)));
        foreach (string file in islandFiles)
        {
            With(file, island =>
            {
                foreach (int lighthouse in charted[island.Name].DefaultIfEmpty(1).Where(level => HasLevel(island, level)))
                    write($"{island.Name}_{lighthouse}", Fill(new StageAsset(), island, lighthouse, island));
            });
        }
        With(townFile, town =>
        {
            check.Land(town);
            write(town.Name, Fill(new StageAsset(), town, 1, town));
            var uids = new HashSet<int>();
            foreach (string file in neighbourFiles)
            {
                With(file, island =>
                {
                    var made = Neighbour(island, town);
                    if (made.Uid is < 1 or > NeighbourTown.LastUid || !uids.Add(made.Uid))
                    {
                        faults.Add(file, island.LineOf("uid"),
                            $"every neighbour has a uid of his own, from 1 to {NeighbourTown.LastUid}");
                    }
                    write(NeighbourTown.Folder + island.Name, made);
                });
            }
        });
    }

    void With(string file, Action<IslandText> use) => faults.Catch(file, () =>
    {
        var island = new IslandText(file, Kinds);
        check.Island(island);
        use(island);
    });

    static bool HasLevel(IslandText island, int lighthouse) =>
        lighthouse >= 1 && lighthouse <= island.Buildings.First(building => building.IsHeadquarters).Levels.Length;

    NeighbourTown Neighbour(IslandText island, IslandText town)
    {
        int lighthouse = island.Numbers("lighthouse", 1)[0];
        if (!HasLevel(island, lighthouse))
            throw island.Fault(island.LineOf("lighthouse"), $"there is no lighthouse of level {lighthouse}");
        var made = new NeighbourTown
        {
            Uid = island.Numbers("uid", 1)[0], Captain = island.Text("captain"), PlayerLevel = island.Numbers("player", 1)[0],
            Stock = [.. island.Numbers("stock", 3), 0, 0],
            OpenObstacleIDs = [.. town.Obstacles.Where(one => !island.IsClosed(one.Key)).Select(one => one.Value.Id).Order()],
        };
        check.Neighbour(island, made, town, lighthouse);
        return Fill(made, island, lighthouse, town);
    }

    /// <summary>Writes an island into a layout; its obstacles get the numbers that they have on the given land.</summary>
    static T Fill<T>(T stage, IslandText island, int lighthouse, IslandText land) where T : StageAsset
    {
        stage.mapSize = new Point2(Size, Size);
        if (island.Has("look") && island.Numbers("look", 2) is [var x, var y])
            (stage.cameraType, stage.cameraPos) = (1, new Vector3(x + 0.5f - Size / 2f, 0, y + 0.5f - Size / 2f));
        stage.sections =
        [
            .. Square(Point2.zero, Sections).Where(island.IsClosed)
                .Select(at => new StageAsset.Section(land.Obstacles.TryGetValue(at, out var own) ? own.Id : AnyObstacle, at)),
        ];
        stage.decos =
        [
            .. island.Landmarks.Select(
                mark => new StageAsset.Deco(LandmarkCategory, mark.Index, DeepTile(island, mark.Tile / Edge) ?? mark.Tile)),
        ];
        stage.buildings =
        [
            .. island.Buildings.Select(one => new StageAsset.Building(
                one.Levels[0].id, one.At(lighthouse).lv, one.Corner + new Point2(one.Size - 1, one.Size - 1) / 2)),
        ];
        return stage;
    }

    /// <summary>Finds a tile of a closed section where a landmark shows: the game leaves the edge of the woods bare.</summary>
    internal static Point2? DeepTile(IslandText island, Point2 section)
    {
        Point2[] corners = [new(-1, -1), new(1, -1), new(-1, 1), new(1, 1)];
        var deep = Array.FindAll(corners, to => island.IsClosed(section + to)
            && island.IsClosed(section + new Point2(to.x, 0)) && island.IsClosed(section + new Point2(0, to.y)));
        return deep.Length == 0
            ? null : section * Edge + new Point2(2, 2) + (deep.Length == corners.Length ? Point2.zero : deep[0]);
    }
}
