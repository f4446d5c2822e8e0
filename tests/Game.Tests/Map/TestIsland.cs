using System.Collections;

namespace Orvo.Game.Tests;

/// <summary>A game that has loaded what islands are made of, and builds them from sketches.</summary>
sealed class TestIsland : IDisposable
{
    public const uint Tower = 350;

    public TestIsland()
    {
        Game = new TestGame(frame: 0.05f, language: "English");
        Run(ShownIsland.LoadContent());
    }

    public TestGame Game { get; }

    /// <summary>
    /// Makes a layout from rows of sections, the top one first: "." is open for good, "#" closed, "o" closed but cleared. The
    /// obstacles are numbered from 1 in the order of reading.
    /// </summary>
    public static (StageAsset Stage, HashSet<uint> Open) Sketch(string sketch)
    {
        string[] rows = sketch.Split(' ');
        var cells = rows.SelectMany(
            (row, line) => row.Select((sign, x) => (Sign: sign, At: new Point2(x, rows.Length - 1 - line))))
            .Select((cell, index) => (cell.Sign, Section: new StageAsset.Section((uint)index + 1, cell.At))).ToList();
        var stage = new StageAsset
        {
            mapSize = new Point2(rows[0].Length, rows.Length) * MapSection.TILE_EDGE,
            sections = [.. cells.Where(cell => cell.Sign != '.').Select(cell => cell.Section)],
        };
        return (stage, [.. cells.Where(cell => cell.Sign == 'o').Select(cell => cell.Section.dataID)]);
    }

    public static ShownIsland Build(string sketch, OrvoC.MapType type = OrvoC.MapType.Town)
    {
        var (stage, open) = Sketch(sketch);
        return Build(stage, type, open);
    }

    public static ShownIsland Build(StageAsset stage, OrvoC.MapType type = OrvoC.MapType.Town, HashSet<uint>? open = null) =>
        new ShownIsland().Build(stage, type, Constants.DEFAULT_THEME_ID, open);

    /// <summary>Runs a task to its end, and returns the number of frames that it took.</summary>
    public int Run(IEnumerator task)
    {
        int frames = 0;
        for (; task.MoveNext(); frames++)
            Game.Stage.RunFrame();
        return frames;
    }

    public static string Text(IEnumerable<Point2> points) => string.Join(" ", points.Select(point => $"{point.x},{point.y}"));

    public static string Text(IEnumerable<TileM?> tiles) => Text(tiles.Select(tile => tile?.point ?? Point2.invalid));

    /// <summary>Also checks that nothing was logged which the test has not taken from the log.</summary>
    public void Dispose()
    {
        string[] log = [.. Game.Log];
        Game.Dispose();
        Assert.True(log.Length == 0, string.Join("\n", log));
    }
}
