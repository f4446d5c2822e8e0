/*
 * Starts the table loading of the game on the real content and on a package with one table
 * missing. The first test follows Director.ParseData and then a change of language, the second how
 * a failed load cleans up and ends the game. Each test makes its own TestGame, as the tables and
 * the director are static.
 */
using System.IO.Compression;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class DataLoadingTests
{
    [Fact]
    public void All_tables_load_and_each_language_adds_its_banned_words()
    {
        using var game = new TestGame(language: "English");
        Assert.True(Director.ParseData());
        Assert.All(DataTables.Main, table => Assert.True(table.isLoaded, table.FileName));
        Assert.NotNull(Director.colorTable);
        Assert.Equal([0], ProhibitedWordFilter.prohibitedWorldData!.Keys);

        // ParseLocalData alone must bring in the new language. It keeps the words under key 0 and
        // adds those under key 1.
        Options.language = "Korean";
        Director.ParseLocalData();
        Assert.Equal([0, 1], ProhibitedWordFilter.prohibitedWorldData!.Keys.Order());
        Assert.Equal("나중에", LocalHelper.GetText("COMMON_LATER"));
    }

    [Fact]
    public void A_missing_table_ends_the_start()
    {
        using var game = new TestGame(language: "English");
        var damaged = new MemoryStream();
        // The bytes are written into an empty stream because one built around an array could not
        // grow.
        damaged.Write(File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "content", "packages", "datatables.qzp")));
        // Changes reach the stream when the archive is disposed, so this block must end before
        // ToArray is called.
        using (var archive = new ZipArchive(damaged, ZipArchiveMode.Update, leaveOpen: true))
            archive.Entries.Single(entry => entry.Name.StartsWith("DT_MarkData", StringComparison.OrdinalIgnoreCase)).Delete();
        Kernel.pack.FindPackage(OrvoPath.BUNDLE_DATATABLE)!.assetBundle = AssetPackage.Open(damaged.ToArray());
        // A dummy file is enough here, since only its removal is checked.
        FileHelper.WriteFile(Kernel.service.pathResourcesFile, [1]);
        Assert.False(Director.ParseData());
        Assert.False(File.Exists(Kernel.service.pathResourcesFile), "The next start would not fetch anything.");
        // Tables that were read before the failure stay loaded, but staticTable is not set.
        Assert.Equal(
            (true, true, false), (Constants.isLoaded, LocationDataCollection.inst.isLoaded, MarkDataCollection.inst.isLoaded));
        Assert.Null(Director.staticTable);
        Assert.Equal("Damaged cargo", game.Message?.Title);
        // Confirming the message is what ends the game, not the failed load itself.
        SystemUI.ExecuteMessage();
        Assert.True(game.Stage.IsEnding);
    }
}
