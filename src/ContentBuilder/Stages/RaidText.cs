/*
 * Turns the raid script into a list of timed actions, line by line, and stops at the first fault.
 * An "island" line picks the map, a "speed" line holds for the actions after it until the next
 * one, and other lines give a wait and then a view, scene or strike. Read keeps its state in
 * fields that the helpers use: Tile needs the island, Strike looks back at earlier actions, and
 * Fault names the current line. An instance therefore serves for one Read.
 */
using System.Globalization;
using Orvo.Game;
using WarInfo = Orvo.Game.WarDirectionData.WarInfo;

namespace Orvo.ContentBuilder;

/// <summary>Reads the script of the staged raid, and checks its island, arms, scenes and tiles.</summary>
/// <param name="file">The script.</param>
/// <param name="tables">The tables with the arms and the scenes.</param>
/// <param name="findIsland">Finds the island of a layout by its name; null if the game has no such layout.</param>
sealed class RaidText(string file, TableSet tables, Func<string, IslandText?> findIsland)
{
    readonly List<WarInfo> actions = [];
    IslandText? island;
    float speed = 1;
    int line;

    /// <exception cref="FaultException">The first thing that is wrong.</exception>
    public WarDirectionData Read()
    {
        var script = new WarDirectionData();
        foreach (string text in File.ReadLines(file))
        {
            line++;
            // Only the first '#' splits, so a comment may contain more of them.
            string[] parts = text.Split('#', 2, StringSplitOptions.TrimEntries);
            switch (parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                case []:
                    break;
                // A second "island" no longer matches here and ends in the last case, where Action
                // rejects it.
                case ["island", var name, .. var rest] when island is null && rest is [] or ["own"]:
                    island = findIsland(name) ?? throw Fault($"the sea chart has no island {name}");
                    (script.mapName, script.replayCover) = (name, rest.Length > 0);
                    break;
                case ["speed", var factor]:
                    speed = Number(factor);
                    break;
                case [var wait, .. var words]:
                    string? comment = parts.ElementAtOrDefault(1);
                    Add(Action(words) with { delayTime = Number(wait), timeScale = speed, comment = comment });
                    break;
            }
        }
        script.warInfos = [.. actions];
        // A script without views or strikes can get this far without an island; Tile stops those
        // sooner.
        return island is null ? throw Fault("\"island\" is missing") : script;
    }

    WarInfo Action(string[] words) => words switch
    {
        ["view", var x, var y, "from", var distance, "in", var seconds] => new()
        {
            actionType = WarDirectionActionType.Camera,
            targetPos = Tile(x, y),
            cameraDistance = Number(distance),
            cameraDuration = Number(seconds),
        },
        ["scene", var id] => new() { actionType = WarDirectionActionType.CutScene, cutSceneID = Scene(Whole(id)) },
        ["strike", var x, var y, var arms, var level] => Strike(arms, Whole(level)) with { targetPos = Tile(x, y) },
        _ => throw Fault("this is no view, scene or strike"),
    };

    /// <summary>
    /// The wait and the speed are already filled in, so the game's test sees the whole action.
    /// </summary>
    void Add(WarInfo action) =>
        actions.Add(Game.OrvoE.Drafts.IsPlayable(action) ? action : throw Fault("a number is too small or too large"));

    WarInfo Strike(string name, int level)
    {
        var arms = tables.RowsOf(typeof(AircraftData)).Where(made => made.Source.Name == name)
            .Select(made => (AircraftData)made.Row).FirstOrDefault(row => row.lv == level)
            ?? throw Fault($"there are no arms {name} of level {level}");
        // After a strike with some arms at level 3, one with the same arms at level 4 fails here.
        if (actions.Exists(earlier => earlier.armsID == arms.id && earlier.armsLv != level))
            throw Fault($"all strikes of {name} have the level of the first");
        return new() { actionType = WarDirectionActionType.Arms, armsID = arms.id, armsLv = level };
    }

    int Scene(int id) =>
        tables.RowsOf(typeof(CutsceneData)).Any(made => ((CutsceneData)made.Row).id == id)
            ? id : throw Fault($"the story has no scene {id}");

    Point2 Tile(string x, string y)
    {
        var tile = new Point2(Whole(x), Whole(y));
        // A tile is as open as its section, so 12 7 is judged by section 2 1, and a tile under a
        // building counts as open.
        return island is null ? throw Fault("\"island\" comes first")
            : tile is { x: >= 0 and < IslandText.Size, y: >= 0 and < IslandText.Size } && !island.IsClosed(tile / IslandText.Edge)
                ? tile : throw Fault($"the tile {x} {y} is no open ground");
    }

    int Whole(string word) =>
        int.TryParse(word, CultureInfo.InvariantCulture, out int number) ? number : throw Fault($"\"{word}\" is no whole number");

    /// <summary>
    /// The invariant culture reads 0.5 alike on every machine.
    /// </summary>
    float Number(string word) =>
        float.TryParse(word, CultureInfo.InvariantCulture, out float number) ? number : throw Fault($"\"{word}\" is no number");

    FaultException Fault(string message) => new(file, int.Max(line, 1), message);
}
