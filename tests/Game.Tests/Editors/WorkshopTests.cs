/*
 * Checks the tools around the editors: the log console, the paths of builds, and the tables that
 * MainEditor swaps in for editing. A swap always goes the same way here: note what the game has
 * now, load the editor's tables, look at the difference, then call RestoreTables and compare with
 * what was noted. Each test makes and disposes its own game.
 */
using Orvo.Game.OrvoE;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class WorkshopTests
{
    [Fact]
    public void The_console_keeps_the_last_lines_and_folds_equal_ones()
    {
        using var game = new TestGame();
        var logger = new SceneObject().Add<Logger>();
        // This fills the console to its limit of 500; the fault and the report then push out the
        // two oldest lines. That is why the folded line counts 498.
        for (int i = 0; i < Logger.MostLines; i++)
            game.Stage.Log.Line("again");
        game.Stage.Log.Fault("there", new InvalidOperationException("no"));
        Reports.Add(Reports.Social, "seen");

        Assert.Equal(Logger.MostLines, logger.GetLines(collapse: false).Count);
        var lines = logger.GetLines(collapse: true);
        Assert.Equal(
            [
                ("[498] again", LogType.Warning), ("there: InvalidOperationException: no", LogType.Exception),
                ("social seen", LogType.Log),
            ],
            lines.Select(line => (line.message, line.type)));
        Assert.Contains(nameof(The_console_keeps_the_last_lines_and_folds_equal_ones), lines[0].stackTrace);
        Assert.Equal(Logger.MostLines + 1, game.Log.Count); // the listener hears all as before
    }

    [Fact]
    public void Builds_go_below_the_workshop()
    {
        using var game = new TestGame();
        string project = game.Stage.Parts.Get<UserFolder>().Path + "/workshop";
        Assert.Equal(project + "/XCODE/DEV", PathHelper.GetOutputPath(Platform.Type.IOS, Version.Type.DEV));
        Assert.Equal(project + "/Output/Live/Android", PathHelper.GetOutputPath(Platform.Type.AOS, Version.Type.Live));
        // 7 is no member of the enum and gives a folder named Unknown instead of an exception.
        Assert.Equal(project + "/assetbundles/Unknown", PathHelper.GetAssetBundlePath((Platform.Type)7));
    }

    [Fact]
    public void A_table_of_the_workshop_serves_the_editors_until_they_close()
    {
        using var game = new TestIsland();
        var (kernel, tower) = (Kernel.pack, DataHelper.GetBuildingData(TestIsland.Tower, 1));
        int obstacles = ObstacleDataCollection.inst.collection.Count;
        string path = ToolFolder.Tables.PathOf(ObstacleDataCollection.fileName);
        // The workshop gets a file for this one table. The others must stay the very same objects,
        // which the two Same checks prove, so a single row is enough to tell the tables apart.
        FileHelper.WriteFile(path, ObstacleDataCollection.inst.Save("", [new ObstacleData { id = 4711 }]));

        MainEditor.LoadDataTables_LevelEditor();
        Assert.Equal([4711u], ObstacleDataCollection.inst.collection.Keys);
        Assert.Same(kernel, Kernel.pack);
        Assert.Same(tower, DataHelper.GetBuildingData(TestIsland.Tower, 1));
        MainEditor.RestoreTables();
        Assert.Equal(obstacles, ObstacleDataCollection.inst.collection.Count);

        // Written after the restore, so the failure comes from this file and not from a table
        // still swapped in.
        File.WriteAllText(path, "no table");
        Assert.Throws<ToolException>(MainEditor.LoadDataTables_LevelEditor);
    }

    [Fact]
    public void The_preview_speaks_another_language_and_gives_the_player_s_back()
    {
        const string key = "COMMON_GIVEUP";
        using var game = new TestIsland();
        // Taken before the swap, as the text to expect again after RestoreTables.
        string english = LocalHelper.GetText(key);
        var label = new SceneObject("label");
        var text = label.Add<Text>();
        label.Add<UILocalizationText>().textSID = key;

        MainEditor.LoadDataTable_Localization();
        Assert.True(MainEditor.isLocalData);
        // The list has one entry more than the table, the "-" that stands for no text.
        Assert.Equal(LocalTextDataCollection.inst.collection.Count + 1, MainEditor.localTextSIDList!.Length);
        Assert.Equal(["-", key], MainEditor.MakeLocalTextSIDs(key));
        MainEditor.ChangeLanguage("Korean");
        MainEditor.RefreshAllLocalData();
        Assert.Equal(1, MainEditor.curLanguageIndex);
        // Any Hangul syllable will do, so the test holds when the translation is reworded.
        Assert.Matches("[가-힣]", text.Value);

        MainEditor.RestoreTables();
        Assert.Equal((english, "Cancel"), (LocalHelper.GetText(key), LocalHelper.GetText("COMMON_CANCEL")));
    }
}
