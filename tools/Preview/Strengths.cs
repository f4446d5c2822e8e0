using System.Globalization;
using Orvo.App;
using Orvo.Game;

namespace Orvo.Preview;

/// <summary>
/// Lets the captain attack every stage and every neighbour with towns of all levels, and writes down which one it takes.
/// </summary>
static class Strengths
{
    const int HighestLevel = 10, Threads = 4;

    const string Head = """
        # How strong a town must be to take an island with all three stars, and with one. Measured with real battles of the
        # captain, who sees through the fog, plays plainly and has no skills: "Preview strength FILE" writes it anew.
        # 3.4 is a lighthouse of level 4 with the best arms that it may have, after 40% of the time; 11 is beyond every town.
        # stage island           three  one
        """;

    public static int Measure(string file)
    {
        var lines = new SortedDictionary<int, string>();
        Task.WaitAll(Enumerable.Range(0, Threads).Select(thread => Task.Factory.StartNew(() =>
        {
            using var host = Skirmishes.Start(new HostSettings { Screen = Screen.None });
            var library = new StageLibrary(Path.Combine(AppContext.BaseDirectory, "content"));
            var stages = WorldmapDataCollection.inst.FirstRows().Select(row => (Island: row.mapName!, Stage: (WorldmapData?)row));
            var towns = library.Names.Where(name => library.Find(name) is NeighbourTown).Order()
                .Select(name => (name, (WorldmapData?)null));
            foreach (var (index, (island, stage)) in stages.Concat(towns).Index().Where(job => job.Index % Threads == thread))
            {
                string line = Describe(host, island, stage);
                lock (lines)
                    lines[index] = line;
            }
        }, TaskCreationOptions.LongRunning)));
        File.WriteAllLines(file, [Head, .. lines.Values]);
        return 0;
    }

    static string Describe(GameHost host, string island, WorldmapData? stage)
    {
        var tried = new Dictionary<int, float[]>();
        return string.Create(
            CultureInfo.InvariantCulture, $"{stage?.id.ToString() ?? "-",-7} {island,-16} {Least(3),5:0.0} {Least(1),4:0.0}");

        float Least(int stars)
        {
            var (loses, wins) = (0, HighestLevel + 1);
            while (wins - loses > 1)
            {
                int level = (loses + wins) / 2;
                (loses, wins) = Try(level)[stars] <= 1 ? (loses, level) : (level, wins);
            }
            return wins > HighestLevel ? wins : loses + Try(wins)[stars];
        }

        float[] Try(int level) =>
            tried.TryGetValue(level, out var known) ? known : tried[level] = Attack(host, island, stage, level);
    }

    /// <summary>
    /// By the number of stars: the least share of its time after which some deck had them; more than 1 for never.
    /// </summary>
    static float[] Attack(GameHost host, string island, WorldmapData? stage, int level)
    {
        var battle = Director.battle;
        float[] shares = [2, 2, 2, 2];
        foreach (string[] deck in Captain.DecksFor(level, stage))
        {
            battle.Release();
            host.RunFrame();
            var type = stage is null ? OrvoC.BattleType.Plunder : OrvoC.BattleType.Single;
            Skirmish.Finish(new Skirmish(island, level, deck) { Type = type, Charted = stage }.Build());
            battle.onChangeStarPoint += stars =>
            {
                for (int i = 1; i <= stars; i++)
                    shares[i] = MathF.Min(shares[i], battle.totalPlayTime / (battle.totalPlayTime + battle.remainPlayTime));
            };
            Skirmish.Fight(new Captain(battle).Act);
        }
        return shares;
    }
}
