using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>
/// Keeps the script of a staged raid while it is edited, and shows its island so that tiles can be chosen.
/// <see cref="WarToolPage"/> changes the public fields.
/// </summary>
public sealed class WarDirectionTool : Component
{
    public const string MAP_PATH = MainEditor.PATH_STAGEDATA;
    public const string PATH_PACKAGE = MainEditor.PATH_PACKAGE, PATH_DATATABLE = MainEditor.PATH_DATATABLE;

    public string MapName = "";
    public bool ReplayCover;
    public readonly List<WarDirectionData.WarInfo> WarInfos = [];

    Map? mMap;
    StageAsset? mStage;
    bool mIsLoadDefaults;
    SceneObject? buildings, decos;

    /// <summary>The script that was last loaded or saved.</summary>
    public WarDirectionData? mWarDirectionData { get; private set; }

    public Map? map => mMap;

    public void Initialize()
    {
        DestroyObjs();
        mStage = null;
        LoadDefaults();
    }

    public void LoadDefaults()
    {
        mIsLoadDefaults = true; // a damaged table is refused once, and the game's own serves
        MainEditor.LoadTable(ActorDataCollection.inst);
        MainEditor.LoadTable(ThemeDataCollection.inst);
    }

    /// <summary>
    /// Loads a script. A missing file changes nothing. If the script's island is missing, the current one stays.
    /// </summary>
    /// <exception cref="ToolException">The script or its island is damaged. Nothing has changed.</exception>
    public void Load(string path)
    {
        if (Drafts.ReadScript(path) is not { } script)
            return;
        MapLoad(ToolFolder.Islands.PathOf(script.mapName!), script.mapName!);
        (mWarDirectionData, ReplayCover) = (script, script.replayCover);
        WarInfos.Clear();
        WarInfos.AddRange(script.warInfos!);
    }

    public void MapLoad(string path, string mapName)
    {
        CreateMap(path);
        MapName = mapName;
    }

    public void CreateMap(string path)
    {
        if (Drafts.ReadIsland(path) is not { } stage)
            return;
        mStage = stage;
        GenerateNewObjects();
    }

    public void GenerateNewObjects()
    {
        DestroyObjs();
        CreateMapObj();
        CreateBuildingObj();
        CreateDecoObj();
    }

    /// <summary>Destroys the tool's objects by reference, not by name: the game has objects called "Map" too.</summary>
    public void DestroyObjs()
    {
        mMap?.Release();
        buildings?.DestroyNow();
        decos?.DestroyNow();
        (mMap, buildings, decos) = (null, null, null);
    }

    public void CreateMapObj()
    {
        if (!mIsLoadDefaults)
            LoadDefaults();
        mMap = new SceneObject("Map").Add<Map>();
        mMap.UE_Build(mStage!, StageTool.FirstTheme);
    }

    public void CreateBuildingObj()
    {
        buildings = new SceneObject("buildings");
        foreach (var building in mStage!.buildings)
            StageTool.ShowBuilding(mMap!, buildings, building);
    }

    /// <summary>Creates the decorations, up to the first one that the theme lacks.</summary>
    public void CreateDecoObj()
    {
        decos = new SceneObject("decos");
        foreach (var deco in mStage!.decos)
        {
            if (StageTool.ShowDeco(mMap!, decos, deco) is null)
                break;
        }
    }

    public WarDirectionData Export() => new() { mapName = MapName, replayCover = ReplayCover, warInfos = [.. WarInfos] };

    /// <summary>Saves the script, unless it could not be opened again.</summary>
    /// <exception cref="ToolException">It was not written.</exception>
    public void Save(string path)
    {
        var script = Export();
        Drafts.Check(script, path);
        ToolFolder.Write(path, script);
        mWarDirectionData = script;
    }

    /// <summary>Marks the tile of every strike with a diamond and that of every view with its outline.</summary>
    /// <param name="chosen">The index of the action that is highlighted.</param>
    public void DrawMarkers(int chosen)
    {
        if (mMap is null)
            return;
        foreach (var (index, action) in WarInfos.Index())
        {
            var place = mMap.BuildPoint_To_Position(action.targetPos, GridSpace.World);
            var colour = index == chosen ? EGizmo.Yellow : EGizmo.Cyan;
            if (action.actionType == WarDirectionActionType.CutScene)
                continue;
            EGizmo.Dia2D(place, index == chosen ? 2 : 1, colour);
            if (action.actionType == WarDirectionActionType.Arms)
                EGizmo.Dia(place, new Vector3(0.8f, 0.2f, 0.8f), colour.WithAlpha(0.7f));
        }
    }
}
