using Orvo.App;
using Orvo.Game;

namespace Orvo.Preview;

/// <summary>
/// Measures what each arm and skill is worth, and how a fight goes. All of it is measured in close fights: on stages where the
/// usual deck of a town destroys much, but not all.
/// </summary>
sealed class Balance(Trials trials, Arguments arguments)
{
    /// <summary>
    /// The levels at which cards are measured. The first arms are measured at the level at which a deck first has room for all of
    /// them.
    /// </summary>
    const int FirstLevel = 3, HighestLevel = 10;

    const float LeastClose = 55;

    static readonly int[] skillLevels = [4, 8];

    readonly int sample = (int)arguments.Number("sample", 24);

    /// <summary>The number of stages that share the battles of one figure.</summary>
    readonly int stages = (int)arguments.Number("stages", 12);

    /// <summary>The cards to measure; by default, all.</summary>
    readonly string[]? only = arguments.Text("only")?.Split(',');

    /// <param name="Name">The arm's name in the tables.</param>
    /// <param name="Level">The level of the lighthouse that unlocks the arm.</param>
    sealed record Arm(string Name, int Level);

    readonly Dictionary<int, Trial[]> closeFights = [];
    readonly Dictionary<string, Outcome[]> fought = [];

    /// <summary>The arms, in the order in which they are unlocked.</summary>
    readonly List<Arm> arms = trials.Ask(() => Enumerable.Range(1, HighestLevel)
        .SelectMany(level => Skirmish.ArmsOf(level).Select(row => new Arm(row.sid!, level)))
        .DistinctBy(arm => arm.Name).ToList());

    public static int Measure(string[] subjects, Arguments arguments)
    {
        using var trials = new Trials(arguments.Text("set"));
        var balance = new Balance(trials, arguments);
        foreach (string subject in subjects)
        {
            Action measure = subject switch
            {
                "arms" => balance.Arms,
                "points" => balance.Points,
                "skills" => balance.Skills,
                "fights" => balance.Fights,
                _ => throw new UsageException($"\"{subject}\" is not arms, points, skills or fights."),
            };
            measure();
        }
        return 0;
    }

    void Arms()
    {
        Console.WriteLine("What an arm adds to a deck of its time, in points of destruction");
        foreach (var (name, unlocked) in arms.Where(arm => IsWanted(arm.Name)))
        {
            int level = int.Max(FirstLevel, unlocked);
            string[] others = [.. DeckOf(level).Where(other => other != name).Take(DeckOf(level).Length - 1)];
            Console.WriteLine($"  {name,-11} lighthouse {level,2}  {Gain(level, others, name)}");
        }
    }

    void Points()
    {
        Console.WriteLine($"What an arm adds to three of the first arms at lighthouse {HighestLevel}, and for 100 battle points");
        foreach (var (name, _) in arms.Where(arm => IsWanted(arm.Name)))
        {
            string[] others = [.. arms.Select(arm => arm.Name).Where(other => other != name).Take(3)];
            var with = Fight(HighestLevel, [.. others, name]);
            float gain = with.Average(one => one.Destruction) - Fight(HighestLevel, others).Average(one => one.Destruction);
            float spent = with.Average(one => one.Spent[name]);
            Console.WriteLine($"  {name,-11} {Gain(HighestLevel, others, name)}  {100 * gain / spent,4:0}");
        }
    }

    void Skills()
    {
        Console.WriteLine($"What one plain skill adds at lighthouse {string.Join(" and ", skillLevels)}");
        foreach (string skill in trials.Ask(() => EquipmentDataCollection.inst.FirstRows()
            .Where(row => row.skillType == SKILL_TYPE.SUMMON).Select(row => row.sid!).Distinct().Where(IsWanted).ToList()))
        {
            var gains = skillLevels.Select(level => Gain(level, DeckOf(level), skill));
            Console.WriteLine($"  {skill,-13} {string.Join("  ", gains)}");
        }
    }

    void Fights()
    {
        Console.WriteLine("Close fights: destruction, seconds in all and until the first hit, barges lost with all aboard");
        for (int level = FirstLevel; level <= HighestLevel; level++)
        {
            var all = Fight(level, DeckOf(level));
            float firstHit = all.Select(one => one.FirstHit).Order().ElementAt(all.Length / 2);
            Console.WriteLine($"  lighthouse {level,2}  {all.Average(one => one.Destruction),3:0} %"
                + $"  {all.Average(one => one.Seconds),3:0} s  {firstHit,4:0.0} s"
                + $"  {all.Sum(one => one.BargesLost)} of {all.Sum(one => one.Barges)}");
        }
    }

    bool IsWanted(string card) => only?.Contains(card) ?? true;

    string[] DeckOf(int level) => trials.Ask(() => Skirmish.DeckOf(level).Select(row => row.sid!).ToArray());

    /// <summary>The mean gain of one more card, and its standard error.</summary>
    string Gain(int level, string[] deck, string card)
    {
        float[] gains = [.. Fight(level, [.. deck, card]).Zip(Fight(level, deck), (a, b) => a.Destruction - b.Destruction)];
        float mean = gains.Average();
        return $"{mean,5:+0.0;-0.0} ± {MathF.Sqrt(gains.Average(gain => (gain - mean) * (gain - mean)) / gains.Length):0.0}";
    }

    Outcome[] Fight(int level, string[] deck)
    {
        deck = [.. deck.Order()];
        string key = $"{level} {string.Join(' ', deck)}";
        return fought.TryGetValue(key, out var known) ? known
            : fought[key] = trials.Fight(CloseFights(level).Select(trial => trial with { Deck = deck }));
    }

    /// <summary>
    /// Chooses the stages of close fights. They are chosen with one seed and fought with others, so that luck in the choice is no
    /// gain.
    /// </summary>
    Trial[] CloseFights(int level)
    {
        if (closeFights.TryGetValue(level, out var known))
            return known;
        string[] deck = DeckOf(level);
        var candidates = trials.Ask(() => WorldmapDataCollection.inst.FirstRows()
            .Where(stage => stage.armsLimitType1 == ARMS_LIMIT_TYPE.NONE).DistinctBy(stage => stage.mapName)
            .OrderBy(stage => MathF.Abs(int.Parse(stage.mapName!.Split('_')[1]) - level - 1.25f))
            .Select(stage => new Trial(stage.mapName!, stage.id, level, deck)).ToList());
        List<(Trial Trial, Outcome Outcome)> tried = [];
        foreach (var some in candidates.Chunk(6).TakeWhile(_ => tried.Count(one => IsClose(one.Outcome)) < stages))
            tried.AddRange(some.Zip(trials.Fight(some)));

        // If too few fights are close, the longest victories make up the number.
        Trial[] close = [.. tried.Where(one => one.Outcome.Destruction >= LeastClose)
            .OrderBy(one => !IsClose(one.Outcome)).ThenByDescending(one => IsClose(one.Outcome) ? 0 : one.Outcome.Seconds)
            .Select(one => one.Trial).Take(stages)];
        return closeFights[level] = [.. Enumerable.Range(0, sample).Select(i => close[i % close.Length] with { Seed = i + 1 })];

        static bool IsClose(Outcome outcome) => outcome.Destruction is >= LeastClose and < 100;
    }
}
