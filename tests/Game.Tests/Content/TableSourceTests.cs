/*
 * Feeds small table sources to the builder and looks at the rows or the faults that come out. Read
 * passes the text through TableText and then TableSet, and both report into the same Faults
 * object. The tests of good sources therefore first demand that it is empty, while the last test
 * demands exactly one message. xUnit makes a new instance for each case, so faults do not carry
 * over.
 */
using Orvo.ContentBuilder;

namespace Orvo.Game.Tests;

/// <summary>Tests what the sources of the tables can express, and the builder's messages about their faults.</summary>
public sealed class TableSourceTests : IDisposable
{
    readonly GameContext context = new();
    readonly Faults faults = new();

    public void Dispose() => context.Dispose();

    TableSet Read(string source) => new(TableText.Read("source.txt", source.Split('\n'), faults), faults);

    /// <summary>A building of five levels, and the values of its levels in one column.</summary>
    [Theory]
    [InlineData("hp=400 *1.25", "hp", "400 500 625 780 975")]
    [InlineData("hp=400 +50", "hp", "400 450 500 550 600")]
    [InlineData("hp=100|150|1000 *2", "hp", "100 150 1000 2000 4000")]
    [InlineData("hp=1|2|...", "hp", "1 2 1 2 1")]
    [InlineData("buildTime=5s|1m|1.5h *2", "buildTime", "5 60 5400 10800 21600")]
    [InlineData("buildCost=0,100 *2", "buildCost", "0,100,0,0,0 0,200,0,0,0 0,400,0,0,0 0,800,0,0,0 0,1600,0,0,0")]
    [InlineData("hp=10\n    3+  hp=50 +1\n    5  hp=7", "hp", "10 10 50 51 7")]
    [InlineData("sid={name}_{n} nameKey=X_{NAME}", "nameKey", "X_GOLD_MILL X_GOLD_MILL X_GOLD_MILL X_GOLD_MILL X_GOLD_MILL")]
    [InlineData("sid={look}{n} look=Big", "sid", "Big1 Big2 Big3 Big4 Big5")]
    [InlineData("hp=10 *2 xpGain=sum(hp)", "xpGain", "10 30 70 150 310")]
    [InlineData("requiredBuildingId=Tower,GoldMill", "requiredBuildingId", "8,7 8,7 8,7 8,7 8,7")]
    [InlineData("", "gridSize", "3 3 3 3 3")]
    [InlineData("", "targetMobilityType", "ALL ALL ALL ALL ALL")]
    public void Levels_come_from_few_words(string cells, string column, string expected)
    {
        // The table line gives defaults for all rows, which is where gridSize 3 comes from when a
        // case has no cells. Grown values are rounded to more than whole numbers: 400 *1.25
        // reaches 781.25 at level 4, but the row holds 780. A line "3+" changes level 3 and those
        // above it, and a later "5" overrides that again, so 10 becomes 10 10 50 51 7. sum(hp)
        // adds up to the row's own level: 10, 10+20, 10+20+40. Tower stands below GoldMill to show
        // that a row can name a later one.
        var set = Read($"table BuildingData gridSize=3\n\nGoldMill id=7 levels=5\n    {cells}\nTower id=8\n");
        Assert.Empty(faults.Lines);
        var rows = set.RowsOf(typeof(BuildingData)).Where(made => made.Source.Name == "GoldMill").ToList();
        Assert.Equal([1, 2, 3, 4, 5], rows.Select(made => ((BuildingData)made.Row).lv));
        // All levels of a building share one id and differ in lv.
        Assert.All(rows, made => Assert.Equal(7u, ((BuildingData)made.Row).id));
        var layout = ActorDataCollection.inst.FindLayout("BuildingData")!;
        // The column is read through the layout by its name, so one test can serve columns of
        // different types.
        Assert.Equal(expected, string.Join(' ', rows.Select(made => Text(layout.Find(column)!.Get(made.Row)))));
    }

    /// <summary>
    /// Arrays are joined with commas, because spaces already separate the levels in the expected
    /// text. A null becomes an empty text.
    /// </summary>
    static string Text(object? value) => value is Array array ? string.Join(',', array.Cast<object>()) : $"{value}";

    [Fact]
    public void Rows_without_ids_count_by_themselves()
    {
        var set = Read("table WeeklyMissionData\nFirst\nSecond id=5\nThird\n");
        Assert.Empty(faults.Lines);
        // A row without an id takes the one after its predecessor: Third follows 5 and gets 6, not
        // 3.
        Assert.Equal([1u, 5u, 6u], set.RowsOf(typeof(WeeklyMissionData)).Select(made => ((WeeklyMissionData)made.Row).id));
    }

    /// <summary>
    /// Levels of LocationData use up ids of their own, unlike those of a building: A with id 1 and
    /// three levels takes 1, 2 and 3, so B collides at 3. A wrong cell on a continuation line is
    /// reported at that line, not at the line of its row.
    /// </summary>
    [Theory]
    [InlineData("GoldMill id=7", "source.txt(1): it begins without \"table\" and the class of its rows")]
    [InlineData("table Building", "source.txt(1): there is no row class Building")]
    [InlineData("table BuildingData\nA id=1 hitpoints=3", "source.txt(2): BuildingData has no column hitpoints")]
    [InlineData("table BuildingData\nA id=1\n    hp=much", "source.txt(3): hp: \"much\" is not a whole number")]
    [InlineData("table BuildingData\nA id=1\nA id=2", "source.txt(3): there are two rows A")]
    [InlineData("table SoundData\ncoin\ncoin", "source.txt(3): there are two rows coin")]
    [InlineData("table BuildingData\nA id=1 hp=sum(", "source.txt(2): hp: \"sum(\" is not a whole number")]
    [InlineData("table LocationData nameKey=X\nA id=1 levels=3\nB id=3", "source.txt(3): B has the id 3, which is that of A")]
    [InlineData("table PostItemData\nA id=1\nB\nC id=3",
        "source.txt(3): B has no id of its own, but accounts keep it: write \"id=\" and a number that was never used")]
    [InlineData("table BuildingData\nA id=1 levels=3 hp=1|2",
        "source.txt(2): hp: 2 values for 3 levels; \"|...\" repeats them, \" *1.2\" lets the last one grow")]
    [InlineData("table BuildingData\nA id=1 levels=3\n    4  hp=1", "source.txt(3): A has no level 4")]
    [InlineData("table BuildingData\nA id=1 unlockedId=Bakery", "source.txt(2): there is no ActorData called Bakery")]
    public void Faults_have_their_line(string source, string expected)
    {
        Read(source);
        // The whole list is compared, so one mistake must not draw a second message after it.
        Assert.Equal([expected], faults.Lines);
    }
}
