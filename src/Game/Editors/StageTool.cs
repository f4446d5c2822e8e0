using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>
/// Edits the layout of one island. It builds the island below its own object and changes it there; <see cref="Export"/> reads the
/// layout back. <see cref="StageToolPage"/> turns the pointer and its buttons into these operations.
/// </summary>
public sealed partial class StageTool : Component
{
    public enum Mode { Information, Section, Building, Deco }

    public const string PATH_PACKAGE = MainEditor.PATH_PACKAGE, PATH_DATATABLE = MainEditor.PATH_DATATABLE;

    /// <summary>The theme in which every island is first shown, because a layout does not contain one.</summary>
    public const uint FirstTheme = 1;

    sealed class State
    {
        public readonly Dictionary<string, Sprite?> Icons = [];
        public bool HasDefaults;
        public uint[]? _ThemeIDs;
    }

    public Mode editMode;

    StageAsset? _Stage;
    Map? _Map;
    Vector3 _GizmoPos, _CameraPos;
    Point2 _GizmoPt;
    bool _IsDirty, _UseCameraPos, _ViewObstacles = true, _ViewBuildings = true;

    static State Shared => GameContext.Of<State>();

    public static bool loadDefaults => Shared.HasDefaults;
    public static IReadOnlyDictionary<string, Sprite?> iconList => Shared.Icons;

    public string stageName { get; set; } = "";
    public bool isValid => loadDefaults && _Stage is not null;
    public bool isDirty => _IsDirty;
    public Map? map => _Map;

    /// <summary>
    /// Whether the island was loaded or saved under its name. For a new or imported island the name is only a suggestion.
    /// </summary>
    public bool ownsName { get; private set; }

    /// <summary>The tile below the pointer.</summary>
    public Point2 cursor => _GizmoPt;

    public bool orthoView { get; set; }
    public bool viewGrids { get; set; }
    public bool viewBuildTiles { get; set; }

    public bool viewObstacles
    {
        get => _ViewObstacles;
        set
        {
            _ViewObstacles = value;
            _Map?.obstacleTM.SetActive(value);
        }
    }

    public bool viewBuildings
    {
        get => _ViewBuildings;
        set
        {
            _ViewBuildings = value;
            if (_BuildingTM.Exists())
                _BuildingTM.SetActive(value);
        }
    }

    /// <summary>Whether a battle begins at <see cref="cameraPos"/>.</summary>
    public bool useCameraPos
    {
        get => _UseCameraPos;
        set
        {
            _UseCameraPos = value;
            _Stage?.cameraType = value ? 1 : 0;
            SetDirty();
        }
    }

    /// <summary>The camera's target in the world. In the layout it is relative to the middle of the island.</summary>
    public Vector3 cameraPos
    {
        get => _CameraPos;
        set
        {
            _CameraPos = value;
            SetDirty();
        }
    }

    public bool paintSelectedSection { get; set; }
    public Point2 selectedSectionPos { get; private set; }

    /// <summary>The obstacle of the selected section; 0 if the section is open.</summary>
    public uint selectedSectionID { get; private set; }

    public void Initialize() => (editMode, _Stage, _Map, currentBuildType) = (Mode.Information, null, null, default);

    /// <summary>Loads the tables that all instances need.</summary>
    public static void LoadDefaults()
    {
        try
        {
            MainEditor.LoadDataTables_LevelEditor();
            MainEditor.LoadTable(ThemeDataCollection.inst);
        }
        finally
        {
            LoadIcons(); // where a table is refused the game's own serves, and the tool works all the same
            (Shared.HasDefaults, Shared._ThemeIDs) = (true, null);
        }
    }

    static void LoadIcons()
    {
        foreach (var row in IconDataCollection.inst.FirstRows())
        {
            string?[] names =
                [row.UIImg0, row.UIImg1, row.UIImg2, row.UIImg3, row.UIImgResource0, row.UIImgResource1, row.UIImgResource2];
            Shared.Icons[row.IconName] = names.Select(LoadIcon).FirstOrDefault(static sprite => sprite is not null);
        }
    }

    public static Sprite? LoadIcon(string? name) => string.IsNullOrEmpty(name) ? null : IconHelper.iconTable?[name];

    public void SetDirty() => _IsDirty = true;

    public void New() => Open(new StageAsset(), "New Stage");

    /// <summary>Loads an island from a file.</summary>
    /// <exception cref="ToolException">The file is no island. The one that is open stays.</exception>
    public void Load(string path) => Open(LoadFrom(path), ToolFolder.NameOf(path), isOwnName: true);

    /// <summary>Reads a layout. A missing file gives an empty island.</summary>
    public static StageAsset LoadFrom(string path) => Drafts.ReadIsland(path) ?? new StageAsset();

    /// <summary>Saves the island to a file.</summary>
    /// <exception cref="ToolException">It was not written, and stays unsaved.</exception>
    public void Save(string path)
    {
        var exported = Export();
        SaveTo(exported, path);
        (_Stage, stageName, ownsName, _IsDirty) = (exported, ToolFolder.NameOf(path), true, false);
    }

    /// <summary>Saves a layout, unless it could not be opened again.</summary>
    public static void SaveTo(StageAsset asset, string path)
    {
        Drafts.Check(asset, path);
        ToolFolder.Write(path, asset);
    }

    /// <summary>
    /// The current layout, always of the usual size. Buildings and decorations that cannot be shown here are included.
    /// </summary>
    public StageAsset Export() => _Map is null ? new StageAsset() : new StageAsset
    {
        cameraType = useCameraPos ? 1 : 0,
        cameraPos = _Map.World2Local(cameraPos - _Map.position),
        sections =
        [
            .. _Map.innerSections.Where(static section => section.isClosed)
                .Select(static section => new StageAsset.Section(section.obstacleDID, section.sectPos)),
        ],
        buildings =
        [
            .. _Buildings.Select(static one => new StageAsset.Building(one.dataID, one.level, one.center)), .. unshownBuildings,
        ],
        decos = [.. AllDecos()],
    };

    void Open(StageAsset stage, string name, bool isOwnName = false)
    {
        (_Stage, stageName, ownsName) = (stage, name, isOwnName);
        GenerateNewObjects();
        SetDirty();
    }

    public void GenerateNewObjects()
    {
        _Map?.Release();
        foreach (var child in Object.Children.ToArray())
            child.DestroyNow();
        _Map = new SceneObject("Map", Object).Add<Map>();
        _Map.UE_Build(_Stage!, FirstTheme);
        _Map.obstacleTM.SetActive(viewObstacles);
        (_GizmoPt, selectedSectionPos, selectedSectionID) = (_Map.size / 2, Point2.invalid, 0);
        _GizmoPos = _Map.BuildPoint_To_Position(_GizmoPt, GridSpace.World);
        BuildCameraMarker();
        BuildBuildings();
        BuildDecos();
        InitDecoEditor();
    }

    /// <summary>Returns the pieces of the woods to their pools. Call it before the tool's object is destroyed.</summary>
    public void Release()
    {
        _Map?.Release();
        Initialize();
    }

    public void BuildCameraMarker()
    {
        useCameraPos = _Stage!.cameraType == 1;
        cameraPos = _Map!.position + _Map.Local2World(_Stage.cameraPos);
    }

    /// <summary>Moves the cursor to the tile at a position. Returns false if it was already there.</summary>
    public bool UpdateGizmoPos(Vector3 worldPos)
    {
        if (_Map is null)
            return false;
        var tile = _Map.Position_To_BuildPoint(worldPos, GridSpace.World);
        if (tile == _GizmoPt)
            return false;
        (_GizmoPt, _GizmoPos) = (tile, _Map.BuildPoint_To_Position(tile, GridSpace.World));
        return true;
    }

    /// <summary>Selects the section below the cursor, unless it is selected.</summary>
    public void SelectSection()
    {
        if (_Map?.BuildPoint_To_SectionPoint(_GizmoPt) is { } point && point != selectedSectionPos)
            SelectSection(point);
    }

    public void SelectSectionAnyway()
    {
        if (_Map is not null)
            SelectSection(_Map.BuildPoint_To_SectionPoint(_GizmoPt));
    }

    /// <summary>Selects a section. While painting is on, this also opens or closes it.</summary>
    public void SelectSection(Point2 selPt)
    {
        selectedSectionPos = selPt;
        if (_Map?.GetMapSection(selPt.x, selPt.y) is not { } section)
            return;
        if (paintSelectedSection)
            SetSelectedSectionID(section.obstacleDID == 0 ? 1u : 0);
        selectedSectionID = section.obstacleDID;
    }

    public void SetSelectedSectionID(uint id)
    {
        var (x, y) = (selectedSectionPos.x, selectedSectionPos.y);
        if (_Map?.GetMapSection(x, y) is not { } section)
            return;
        _Map.UE_ObstacleSectionOpen(x, y, open: id == 0);
        selectedSectionID = section.obstacleDID = id;
        SetDirty();
    }

    /// <summary>The ids of all themes; null until the tables are loaded.</summary>
    public static uint[]? GetThemeIDs() =>
        loadDefaults ? Shared._ThemeIDs ??= [.. ThemeDataCollection.inst.collection.Keys] : null;

    public uint GetCurrThemeID() => _Map?.themeID ?? 0;

    public void ChangeTheme(uint themeID)
    {
        if (_Map is null)
            return;
        _Map.UE_ChangeTheme(themeID);
        ChangeDecoTheme();
        InitDecoEditor();
    }

    /// <summary>Finds a component on an object, below it, or above it.</summary>
    static T? FindAround<T>(SceneObject? thing) where T : Component => thing?.GetInChildren<T>() ?? thing?.GetInParents<T>();
}
