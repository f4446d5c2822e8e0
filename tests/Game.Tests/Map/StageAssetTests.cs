/*
 * Checks StageAsset's text form and the layouts that StageLibrary finds in the content folder. The
 * first tests write and read layouts in memory. The last two load the data tables first, because
 * they compare the stored layouts with table rows.
 */
using System.Numerics;

namespace Orvo.Game.Tests;

/// <summary>Tests layouts as plain data: there is no stage here.</summary>
public sealed class StageAssetTests : IDisposable
{
    readonly GameContext context = new();

    public void Dispose() => context.Dispose();

    [Fact]
    public void A_layout_is_written_as_the_editors_do_and_read_back()
    {
        // The Version set here does not reach the text, which says 4, and the size that is not set
        // comes out as 50 x 50.
        var stage = new StageAsset
        {
            Version = 1, cameraType = 1, cameraPos = new Vector3(1.5f, 0, -3), sections = [new(88, new(4, 5))],
            buildings = [new(2, 3, new(12, 7))],
        };
        // Line breaks are taken from the expected text and all white space from the written one,
        // so only the content counts.
        Assert.Equal(
            """
            {"Company":"OmbrelStudio","Project":"ProjectOrvo","Type":"3","Version":"4","Size":"(50,50)","CameraType":"1",
            "CameraPos":"(1.5,0.0,-3.0)","Sections":[{"DataID":"88","SectPos":"(4,5)"}],
            "Buildings":[{"DataID":"2","Level":"3","Center":"(12,7)"}]}
            """.ReplaceLineEndings(""), string.Concat(stage.ToJsonString()!.Split()));
        var read = new StageAsset();
        Assert.True(read.FromJson(stage.ToJsonBuffer()));
        Assert.Equal(stage.ToJsonString(), read.ToJsonString());
    }

    /// <summary>
    /// Text that is no JSON leaves the layout untouched, with its default size of 50. Once the text
    /// parses, a missing or unreadable size becomes 0, and sections that are not a list become
    /// none.
    /// </summary>
    [Theory]
    [InlineData("rubbish", false, 50)]
    [InlineData("{\"Type\":3}", true, 0)]
    [InlineData("{\"Size\":\"(a, 99999999999)\",\"CameraPos\":\"(1)\",\"Sections\":7}", true, 0)]
    public void What_cannot_be_read_is_nothing(string text, bool isRead, int size)
    {
        var stage = new StageAsset();
        Assert.Equal((isRead, new Point2(size, size), 0), (stage.FromJson(text), stage.mapSize, stage.sections.Length));
    }

    [Fact]
    public void A_server_finds_the_starting_town_the_neighbours_and_every_stage()
    {
        DataTables.LoadAll("English");
        var library = new StageLibrary(Path.Combine(AppContext.BaseDirectory, "content"));
        Assert.Contains(new StageAsset.Building(2, 1, new Point2(9, 27)), library.StartingTown.buildings);
        var marit = library.Neighbours.Single(town => town.Captain == "Marit");
        // A neighbour has the starting town's sections, in the same order, without those already
        // opened.
        Assert.Equal(library.StartingTown.sections.Where(section => !marit.OpenObstacleIDs.Contains(section.dataID)),
            marit.sections);
        Assert.True(marit.Stock[0] > 0);
        // The name of a stage ends in the level of its building 2: a name ending in "_3" needs
        // that building at level 3.
        Assert.All(WorldmapDataCollection.inst.FirstRows(), row => Assert.Contains(
            library.Find(row.mapName)!.buildings, building =>
                building.dataID == 2 && row.mapName.EndsWith($"_{building.level}")));
        Assert.Null(library.Find("Atlantis"));
    }

    [Fact]
    public void The_highest_level_lets_a_player_clear_all_woods_and_no_more()
    {
        DataTables.LoadAll("English");
        var town = new StageLibrary(Path.Combine(AppContext.BaseDirectory, "content")).StartingTown;
        // Takes the last row as the highest level, so the table has to be sorted by level.
        Assert.Equal(town.sections.Length, LevelDataCollection.inst.FirstRows()[^1].removeObstacleCount);
    }
}
