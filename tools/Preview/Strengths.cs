using System.Globalization;
using Orvo.App;
using Orvo.Game;

namespace Orvo.Preview;

/// <summary>
/// Finds the smallest town with which the captain takes each stage and each neighbour, and writes the results to a file.
/// </summary>
static class Strengths
{
    const int HighestLevel = 10;

    const string Head = """
        # How strong a town must be to take an island with all three stars, and with one. Measured with real battles of the
        # captain, who sees only what is out of the fog and has no skills: "Preview strength FILE" writes it anew.
        # 3.4 is a lighthouse of level 4 with the best arms that it may have, after 40% of the time; 11 is beyond every town.
        # stage island           three  one
        """;

    /// <param name="Name">The name of the island's layout.</param>
    /// <param name="Stage">The stage's id; 0 for a neighbour.</param>
    sealed record Island(string Name, uint Stage);

    public static int Measure(string file, Arguments arguments)
    {
        using var trials = new Trials(arguments.Text("set"));
        string[]? only = arguments.Text("only")?.Split(',');
        var islands = trials.Ask(FindIslands).FindAll(island => only?.Contains(island.Name) ?? true);
        var needs = trials.Each(islands, Measure);
        File.WriteAllLines(file, [Head, .. islands.Zip(needs, (island, need) => string.Create(CultureInfo.InvariantCulture,
            $"{(island.Stage == 0 ? "-" : island.Stage),-7} {island.Name,-16} {need.Three,5:0.00} {need.One,5:0.00}"))]);

        int[] levels = [.. needs.Where((_, i) => islands[i].Stage > 0).Select(need => (int)MathF.Ceiling(need.Three))];
        Console.WriteLine("Stages with three stars, by lighthouse: " + string.Join(", ",
            Enumerable.Range(1, HighestLevel).Select(level => $"{level}: {levels.Count(need => need <= level)}")));
        foreach (int[] sea in levels.Chunk(60))
            Console.WriteLine(string.Join(' ', sea));
        return 0;
    }

    static List<Island> FindIslands()
    {
        var library = new StageLibrary(Path.Combine(AppContext.BaseDirectory, "content"));
        return
        [
            .. WorldmapDataCollection.inst.FirstRows().Select(row => new Island(row.mapName!, row.id)),
            .. library.Names.Where(name => library.Find(name) is NeighbourTown).Order().Select(name => new Island(name, 0)),
        ];
    }

    /// <summary>
    /// Measures an island. It begins with a town a little smaller than the island's, and goes up or down from there.
    /// </summary>
    static (float Three, float One) Measure(GameHost host, Island island)
    {
        var tried = new Dictionary<int, float[]>();
        int light = StageHelper.Load(island.Name)!.buildings
            .First(one => DataHelper.GetBuildingData(one.dataID, 1)!.buildingType == BUILDING_TYPE.HQ).level;
        float three = Least(3, int.Max(1, light - 1));
        return (three, Least(1, int.Min((int)three + 1, HighestLevel)));

        float Least(int stars, int level)
        {
            while (level > 1 && Try(level)[stars] <= 1 && Try(level - 1)[stars] <= 1)
                level--;
            while (level <= HighestLevel && Try(level)[stars] > 1)
                level++;
            return level > HighestLevel ? level : level - 1 + float.Clamp(Try(level)[stars], 0.01f, 0.99f);
        }

        float[] Try(int level) => tried.TryGetValue(level, out var known) ? known : tried[level] = Attack(host, island, level);
    }

    /// <summary>The median of three attacks, so that one lucky battle does not count. If two agree, they are enough.</summary>
    static float[] Attack(GameHost host, Island island, int level)
    {
        float[] a = Attack(host, island, level, 0), b = Attack(host, island, level, 1);
        float[] c = a.Zip(b).All(both => both.First <= 1 == both.Second <= 1) ? a : Attack(host, island, level, 2);
        return [.. a.Select((_, stars) => new[] { a[stars], b[stars], c[stars] }.Order().ElementAt(1))];
    }

    /// <summary>The best <see cref="Outcome.Shares"/> of the captain's decks, up to the first that takes all stars.</summary>
    static float[] Attack(GameHost host, Island island, int level, int seed)
    {
        float[] shares = new Outcome().Shares;
        var decks = Captain.DecksFor(level, DataHelper.GetWorldmapData(island.Stage));
        foreach (string[] deck in decks.TakeWhile(_ => shares[3] > 1))
        {
            var outcome = Trials.Fight(host, new Trial(island.Name, island.Stage, level, deck, seed));
            shares = [.. shares.Zip(outcome.Shares, MathF.Min)];
        }
        return shares;
    }
}
