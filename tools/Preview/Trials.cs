using System.Collections.Concurrent;
using System.Globalization;
using Orvo.App;
using Orvo.Game;

namespace Orvo.Preview;

/// <summary>A battle that the captain is to fight.</summary>
/// <param name="Island">The name of a layout.</param>
/// <param name="Stage">The id of the stage whose rules hold; 0 for a raid.</param>
/// <param name="Level">The level of the attacker's lighthouse.</param>
/// <param name="Deck">Arms and skills by their names.</param>
/// <param name="Seed">The seed of the battle's random numbers.</param>
sealed record Trial(string Island, uint Stage, int Level, string[] Deck, int Seed = 0);

/// <summary>The result of a trial.</summary>
sealed class Outcome
{
    /// <summary>
    /// For each number of stars, the share of the battle's time after which the captain had them; more than 1 for never.
    /// </summary>
    public readonly float[] Shares = [2, 2, 2, 2];

    public int Stars, Barges, BargesLost;

    /// <summary>The destroyed buildings in per cent.</summary>
    public float Destruction;

    public float Seconds;

    /// <summary>Seconds until the first building was hit.</summary>
    public float FirstHit = float.NaN;

    /// <summary>The battle points that were spent, by the card's name.</summary>
    public Dictionary<string, float> Spent = [];
}

/// <summary>A few games without a picture, each on a thread of its own, that share the work of a measurement.</summary>
sealed class Trials : IDisposable
{
    const int Threads = 3;

    readonly BlockingCollection<Action<GameHost>> jobs = [];
    readonly Task[] games;

    /// <param name="changes">A file of values that replace those of the tables: see <see cref="Change"/>.</param>
    public Trials(string? changes)
    {
        string[] lines = changes is null ? [] : File.ReadAllLines(changes);
        games = [.. Enumerable.Range(0, Threads).Select(_ => Task.Factory.StartNew(() =>
        {
            using var host = Skirmishes.Start(new HostSettings { Screen = Screen.None });
            Array.ForEach(lines, Change);
            foreach (var job in jobs.GetConsumingEnumerable())
                job(host);
        }, TaskCreationOptions.LongRunning))];
    }

    /// <summary>Does some work for each item in one of the games. The results have the order of the items.</summary>
    public TResult[] Each<T, TResult>(IEnumerable<T> items, Func<GameHost, T, TResult> work)
    {
        var results = Task.WhenAll(items.Select(item =>
        {
            var result = new TaskCompletionSource<TResult>();
            jobs.Add(host => result.SetResult(work(host, item)));
            return result.Task;
        }).ToList());
        Task.WaitAny([results, .. games]);
        return Array.Find(games, game => game.IsFaulted) is { } failed ? throw failed.Exception! : results.Result;
    }

    /// <summary>Asks one of the games a question, since only they have the tables.</summary>
    public T Ask<T>(Func<T> question) => Each([question], (_, ask) => ask())[0];

    public Outcome[] Fight(IEnumerable<Trial> trials) => Each(trials, Fight);

    public static Outcome Fight(GameHost host, Trial trial)
    {
        var (battle, outcome) = (Director.battle, new Outcome());
        battle.Release();
        host.RunFrame();
        Skirmish.Finish(new Skirmish(trial.Island, trial.Level, trial.Deck)
        {
            Type = trial.Stage == 0 ? OrvoC.BattleType.Plunder : OrvoC.BattleType.Single,
            Charted = DataHelper.GetWorldmapData(trial.Stage), Seed = trial.Seed,
        }.Build());
        var (attacker, defender) = (battle.GetProc(0), battle.GetProc(1));
        battle.onChangeStarPoint += stars =>
        {
            float share = battle.totalPlayTime / (battle.totalPlayTime + battle.remainPlayTime);
            for (int i = 1; i <= stars; i++)
                outcome.Shares[i] = MathF.Min(outcome.Shares[i], share);
        };
        foreach (var building in defender.buildings)
            building.onChangeHP += (_, _) => outcome.FirstHit = float.MinNumber(outcome.FirstHit, battle.totalPlayTime);
        Skirmish.Fight(new Captain(battle).Act);

        // The log has 2 for a barge from which a soldier has got out. Those of the last seconds were still on their way.
        var barges = battle.armsUsageLog.Values.Where(use => use.time < battle.totalPlayTime - 6
            && DataHelper.GetActorData(use.dataID, 1) is AircraftData { aircraftType: AIRCRAFT_TYPE.DROPSHIP }).ToList();
        (outcome.Barges, outcome.BargesLost) = (barges.Count, barges.Count(use => use.result < 2));
        (outcome.Stars, outcome.Seconds) = (battle.gainedStarPoint, battle.totalPlayTime);
        outcome.Destruction = BattleRules.RuinPercent(defender.destroyedBuildingCount, defender.totalBuildingCount);
        outcome.Spent = attacker.armsStats.OfType<BattleArmsStat>()
            .ToDictionary(card => card.data.sid!, card => card.usedCount * card.reqBP);
        return outcome;
    }

    public void Dispose()
    {
        jobs.CompleteAdding();
        Task.WaitAll(games);
    }

    /// <summary>Applies a line such as "Drone requiredBP=4 hp=800*1.25": single numbers, which may grow by level.</summary>
    static void Change(string line)
    {
        if (line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is not [[not '#', ..] name, .. var cells])
            return;
        var rows = ActorDataCollection.inst.collection.Values.FirstOrDefault(rows => rows[0].sid == name)
            ?? throw new UsageException($"The tables have no {name}.");
        foreach (string cell in cells)
        {
            string[] parts = cell.Split('=', '*');
            var column = rows[0].GetType().GetProperty(parts[0]) ?? throw new UsageException($"{name} has no {parts[0]}.");
            double[] numbers = [.. parts[1..].Select(part => double.Parse(part, CultureInfo.InvariantCulture)), 1];
            foreach (var row in rows)
            {
                double value = numbers[0] * double.Pow(numbers[1], row.lv - 1);
                column.SetValue(row, Convert.ChangeType(value, column.PropertyType, CultureInfo.InvariantCulture));
            }
        }
    }
}
