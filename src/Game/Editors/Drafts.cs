using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>
/// Reads islands and scripts for the editors and for test battles: the workshop's file if there is one, else the game's own.
/// Anybody can have written such a file, so one that is damaged, foreign or overfull is a <see cref="ToolException"/>.
/// </summary>
public static class Drafts
{
    public const int MostBuildings = ReplayRecord.MostBuildings, MostDecos = 5000, MostActions = 300;

    /// <summary>Reads an island; null if there is none at this path.</summary>
    public static StageAsset? ReadIsland(string path)
    {
        if (ToolFolder.Islands.Read(path) is not { } bytes)
            return null;
        var stage = new StageAsset();
        ToolFolder.Demand(stage.FromJson(bytes) && stage.Type == FILE.COMMON.Type.MAP, path, "is damaged, or no island");
        Check(stage, path);
        return stage;
    }

    public static void Check(StageAsset stage, string path)
    {
        const int least = MapSection.TILE_EDGE, most = Map.LargestSize;
        ToolFolder.Demand(stage.mapSize is { x: >= least and <= most, y: >= least and <= most }, path, "has an impossible size");
        var sections = stage.mapSize / MapSection.TILE_EDGE;
        ToolFolder.Demand(
            stage.sections.All(closed => (uint)closed.sectPos.x < sections.x && (uint)closed.sectPos.y < sections.y),
            path, "has woods outside the island");
        ToolFolder.Demand(
            stage.buildings.Length <= MostBuildings && stage.decos.Length <= MostDecos, path, "holds more than an island can");
        ToolFolder.Demand(SimMath.Length(stage.cameraPos) <= most, path, "has its camera far out at sea");
    }

    /// <summary>Reads a script; null if there is none at this path.</summary>
    public static WarDirectionData? ReadScript(string path)
    {
        if (ToolFolder.Scripts.Read(path) is not { } bytes)
            return null;
        var script = new WarDirectionData();
        ToolFolder.Demand(script.FromJson(bytes) && !string.IsNullOrEmpty(script.mapName), path, "is damaged, or no script");
        Check(script, path);
        return script;
    }

    public static void Check(WarDirectionData script, string path)
    {
        ToolFolder.Demand(!string.IsNullOrEmpty(script.mapName), path, "needs an island to be fought on");
        ToolFolder.Demand(script.warInfos!.Length <= MostActions, path, $"has more than {MostActions} actions");
        int unplayable = Array.FindIndex(script.warInfos, static action => !IsPlayable(action));
        ToolFolder.Demand(unplayable < 0, path, $"has an action that cannot be played: E{unplayable}");
    }

    /// <summary>Whether an action is of a known kind, and has numbers with which a battle can continue.</summary>
    public static bool IsPlayable(WarDirectionData.WarInfo action) => Enum.IsDefined(action.actionType) && action is
    {
        delayTime: >= 0 and <= 600, timeScale: >= 0 and <= 16, cameraDistance: >= 0 and <= 500, cameraDuration: >= 0 and <= 600,
        targetPos: { x: >= 0 and < Map.LargestSize, y: >= 0 and < Map.LargestSize },
    };

    /// <summary>The script for "Play the staged raid".</summary>
    public static WarDirectionData? StagedRaid() => ReadScript(ToolFolder.Scripts.PathOf(OrvoPath.BUNDLE_NAME_WARDIRECTION));

    /// <summary>
    /// Creates the defender of a test battle. Buildings that this game lacks, or that stand in the sea, are left out.
    /// </summary>
    public static EnemyPlayer CreateEnemy(string mapName)
    {
        var stage = ReadIsland(ToolFolder.Islands.PathOf(mapName))
            ?? throw new ToolException($"There is no island \"{mapName}\".");
        stage.buildings = Array.FindAll(stage.buildings, building =>
            DataHelper.GetBuildingData(building.dataID, building.level) is not null
            && (uint)building.center.x < stage.mapSize.x && (uint)building.center.y < stage.mapSize.y);
        var enemy = EnemyHelper.Create(mapName, stage);
        enemy.nickName = mapName;
        return enemy.buildings.Exists(static building => BattleProcedure.IsDestBuilding(building.data))
            ? enemy
            : throw new ToolException($"\"{mapName}\" has no buildings: there is nothing to fight for.");
    }
}
