using Orvo.Game;

namespace Orvo.EndToEnd.Tests;

/// <summary>
/// Tests the game with monkeys. "ORVO_MONKEYS=1-200" uses those seeds in place of the usual few, and "ORVO_DEEDS=2000" lets each
/// play for longer. Such a run ends by naming the pages that no monkey has seen.
/// </summary>
public class MonkeyTests(MonkeyTests.UnseenPages unseen) : IClassFixture<MonkeyTests.UnseenPages>
{
    public sealed class UnseenPages : IDisposable
    {
        public SortedSet<string> Names { get; } = [.. PlayersPages];

        public void Dispose()
        {
            if (Environment.GetEnvironmentVariable("ORVO_MONKEYS") is not null)
                Console.Error.WriteLine($"No monkey has seen: {string.Join(' ', Names)}");
        }
    }

    /// <summary>The pages to which only "--dev" and "--intro" lead. Their walks open them.</summary>
    static readonly string[] developersPages =
    [
        "ui_battleStartMatch", "ui_leaderBoard", "ui_noticePopup", "ui_pvpMatchResult", "ui_redeem", "ui_tooltipPart",
        "ui_tooltipPart2", "ui_tutorialCinema", "ui_tutorialSkip",
    ];

    /// <summary>
    /// The pages that players can reach. Signs in the scene are left out: they are copies, which the page table does not know as
    /// open.
    /// </summary>
    static IEnumerable<string> PlayersPages =>
        UIElementData.All.Where(page => page.is2D).Select(page => page.templateName).Except(developersPages);

    public static TheoryData<int> Seeds =>
        Environment.GetEnvironmentVariable("ORVO_MONKEYS")?.Split('-').Select(int.Parse).ToArray() is [var first, ..] range
            ? [.. Enumerable.Range(first, range[^1] - first + 1)]
            : [1, 2, 3, 4, 5];

    static int Deeds => int.TryParse(Environment.GetEnvironmentVariable("ORVO_DEEDS"), out int count) ? count : 400;

    [Theory]
    [MemberData(nameof(Seeds))]
    public void NothingThatAPlayerDoesBreaksTheGame(int seed) => LetLoose(seed, monkey => monkey.Play(Deeds));

    [Theory]
    [MemberData(nameof(Seeds))]
    public void NothingThatAPlayerDoesStopsTheLessons(int seed) => LetLoose(seed, monkey => monkey.Learn());

    /// <summary>A new page needs an errand, unless it lies on the way of another.</summary>
    [Fact]
    public void TheErrandsLeadToEveryPage() => LetLoose(6, monkey =>
        monkey.Tour() ?? (PlayersPages.Except(monkey.SeenPages).ToList() is [_, ..] missed
            ? $"No errand leads to {string.Join(", ", missed)}."
            : null));

    void LetLoose(int seed, Func<Monkey, string?> play)
    {
        string folder = Directory.CreateTempSubdirectory("orvo-monkey-").FullName;
        string? fault;
        using (var monkey = new Monkey(seed, folder))
        {
            fault = play(monkey);
            unseen.Names.ExceptWith(monkey.SeenPages);
        }
        Assert.True(fault is null, fault);
        Directory.Delete(folder, recursive: true); // after a fault its diary and a picture stay
    }
}
