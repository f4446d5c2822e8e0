/*
 * Runs the stage part of the content builder on a damaged copy of the real stage sources and
 * checks the reported fault. Each case copies five source files into a temporary root, replacing
 * one piece of text in one of them. The tables are still read from the real content, and one
 * Faults object collects what the tables, the recipe and the build report. Dispose removes the
 * temporary root after every case.
 */
using Orvo.ContentBuilder;

namespace Orvo.Game.Tests;

/// <summary>Breaks a copy of one real island, and looks at the line that the build names.</summary>
public sealed class IslandCheckTests : IDisposable
{
    /// <summary>
    /// These paths are relative to content/stages. They serve both as the list to copy and as the
    /// choice of the file to damage, so a new case about another file needs its path in that list
    /// as well.
    /// </summary>
    const string Market = "islands/Market.txt", Raid = "raid.txt";
    const string Cove = "islands/Cove.txt", Marit = "neighbours/Marit.txt", Town = "Town.txt";

    readonly string root = Directory.CreateTempSubdirectory("orvo-").FullName;
    readonly GameContext context = new();

    public void Dispose()
    {
        context.Dispose();
        Directory.Delete(root, recursive: true);
    }

    [Theory]
    [InlineData(Cove, "corner 10 10", "c Cannon +1", "Cove.txt(2): there is no building called Cannon")]
    [InlineData(Cove, "corner 10 10", "corner 25 10", "Cove.txt(3): the map lies outside the 50 x 50 tiles")]
    [InlineData(Cove, ".SSSS......hhh", ".SSSS..?...hhh", "Cove.txt(21): nobody knows what \"?\" at 22 22 is")]
    [InlineData(Cove, ".SSSS......hhh", ".SSTT......hhh", "Cove.txt(18): Sawmill at 16 22 is not a square of 4 x 4 of its own")]
    [InlineData(Cove, ".SSSS......hhh", ".SSSS.#....hhh", "Cove.txt(21): the section 4 4 is woods and open ground at once")]
    [InlineData(Cove, "HHHHH", ".....", "Cove.txt(3): an island has one lighthouse, this one 0")]
    [InlineData(
        Cove, "##########..........##########", "*....#########################", "Cove.txt(9): no way leads to Mine at 10 34")]
    [InlineData(Town, " 32  26", " 32  32", "Town.txt(54): the section 1 9 is the second with the number 32")]
    [InlineData(Town, " 32  26", " 32 260", "Town.txt(54): the section 1 9 is 260, but no ObstacleData has this id")]
    [InlineData(Marit, "stock 420", "stock 420000", "Marit.txt(7): its stores hold")]
    [InlineData(Marit, "uid 1", "uid 100", "Marit.txt(4): every neighbour has a uid of his own, from 1 to 99")]
    [InlineData(Marit, "player 2", "player 1", "sections are cleared; level 1 allows")]
    [InlineData(Marit, "ggg", "CCC", "a lighthouse of level 1 allows 0 of Gun")]
    [InlineData(Raid, "Market_3 own", "Market_99 own", "raid.txt(11): the sea chart has no island Market_99")]
    [InlineData(Raid, "scene 110", "scene 4711", "the story has no scene 4711")]
    [InlineData(Raid, "Bomber", "Tower", "there are no arms Tower of level")]
    [InlineData(Raid, "strike 27 34", "strike 2 2", "the tile 2 2 is no open ground")]
    [InlineData(Raid, "speed 0\n", "speed -1\n", "a number is too small or too large")]
    public void A_fault_is_named_with_its_line(string file, string right, string wrong, string expected)
    {
        var real = Places.Find();
        foreach (string name in (string[])[Cove, Marit, Town, Market, Raid])
        {
            string text = File.ReadAllText(Path.Combine(real.Content, "stages", name));
            // Replace changes every occurrence, which is how the lighthouse case removes all rows
            // of HHHHH at once. If the text to replace is no longer in the source, the copy stays
            // whole and the case fails for want of its fault.
            FileHelper.WriteFile(
                Path.Combine(root, "content", "stages", name),
                System.Text.Encoding.UTF8.GetBytes(name == file ? text.Replace(right, wrong) : text));
        }
        var faults = new Faults();
        var places = new Places(root);
        new Build(places, faults).Run([.. new StageRecipe(places, TableRecipe.Read(real, faults), faults).Jobs()]);
        // Only a part of one line has to match, so further faults that follow from the same damage
        // do not matter.
        Assert.Contains(faults.Lines, line => line.Contains(expected));
    }
}
