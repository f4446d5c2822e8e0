using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>The buildings of the layout: placing, selecting, dragging, removing, and their levels.</summary>
public sealed partial class StageTool
{
    /// <summary>A building of the layout, as a component on the object that shows it.</summary>
    public sealed class Building : Component
    {
        /// <summary>The building's id in the layout. If its level has no row, <see cref="data"/> is that of level 1.</summary>
        public uint dataID;
        public int level;

        public Point2 center;
        public BuildingData data = null!;
        public Model model = null!;
        public Point2[] groundPoints = [];
        public RectInt groundRect;

        /// <summary>Whether the building has room at its current place.</summary>
        public bool stable = true;
    }

    /// <summary>An entry of the palette: a building's id, its first row and that of its highest level.</summary>
    public sealed record BuildInfo(uint dataID, BuildingData curData, BuildingData maxData);

    readonly List<Building> _Buildings = [];
    readonly List<BuildInfo> _CurrentBuildInfos = [];

    /// <summary>The buildings of the layout for which this game has no row or no model.</summary>
    readonly List<StageAsset.Building> unshownBuildings = [];

    SceneObject? _BuildingTM;
    Building? _SelectedBuilding;
    Point2 _DragCenter, _DragOffsetPt;

    /// <summary>Whether the selected building occupies its tiles on the map, wherever it is shown meanwhile.</summary>
    bool _DragStabled;

    public IReadOnlyList<Building> buildings => _Buildings;
    public Building? selectedBuilding { get => _SelectedBuilding; set => SelectBuilding(value); }
    public BUILDING_TYPE currentBuildType { get; set; }
    public IReadOnlyList<BuildInfo> currentBuildInfos => _CurrentBuildInfos;

    /// <summary>
    /// The number of buildings and decorations in the layout that cannot be shown. They are saved with it all the same.
    /// </summary>
    public int unshownCount => unshownBuildings.Count + unshownDecos.Count;

    SceneObject BuildingParent =>
        _BuildingTM.Exists() ? _BuildingTM : _BuildingTM = new SceneObject("Buildings", Object, viewBuildings);

    public void SetEditBuildingType(BUILDING_TYPE type)
    {
        currentBuildType = type;
        _CurrentBuildInfos.Clear();
        _CurrentBuildInfos.AddRange(
            from first in ActorDataCollection.inst.FirstRows().OfType<BuildingData>()
            where first.buildingType == type
            select new BuildInfo(first.id, first, DataHelper.GetMaxLevelActorData(first)!));
    }

    public void BuildBuildings()
    {
        _Buildings.ForEach(static building => ObjectHelper.Destroy(building.Object));
        _Buildings.Clear();
        unshownBuildings.Clear();
        _SelectedBuilding = null;
        foreach (var building in _Stage!.buildings)
        {
            if (CreateBuilding(building) is null)
                unshownBuildings.Add(building);
        }
    }

    /// <summary>
    /// Shows a building and adds it to the list. A building without room is marked as unstable, and occupies no tiles.
    /// </summary>
    public Building? CreateBuilding(StageAsset.Building info)
    {
        if (_Map is null || ShowBuilding(_Map, BuildingParent, info) is not var (row, model))
            return null;
        var shown = model.Object.Parent!;
        shown.Add(new BoxCollider { Size = new Vector3(row.gridSize * 0.9f, 0.1f, row.gridSize * 0.9f) });
        var building = shown.Add(
            new Building { dataID = info.dataID, level = info.level, center = info.center, data = row, model = model });
        building.groundPoints = _Map.GetBuildPoints(info.center, row.gridSize, out building.groundRect);
        building.stable = _Map.IsBuildable(building.groundPoints);
        if (building.stable)
            _Map.BuildMark(building.groundPoints, row, true);
        _Buildings.Add(building);
        return building;
    }

    /// <summary>Creates an object with the building's model below it. Null without a row or a model.</summary>
    internal static (BuildingData Row, Model Model)? ShowBuilding(Map map, SceneObject parent, StageAsset.Building info)
    {
        if ((DataHelper.GetBuildingData(info.dataID, info.level) ?? DataHelper.GetBuildingData(info.dataID, 1)) is not { } row)
            return null;
        var shown = new SceneObject(row.sid ?? "", parent);
        shown.LocalPosition = map.BuildPoint_To_Position(info.center, row.gridSize, GridSpace.World);
        if (ActorFactory.CreateModel(shown, row, enemy: false) is not { } model)
        {
            shown.DestroyNow();
            return null;
        }
        model.Object.LocalPosition = new Vector3(0, 0.02f, 0);
        return (row, model);
    }

    /// <summary>Puts a new building on the free ground nearest to the middle, and selects it.</summary>
    public void BuildBuilding(BuildingData row)
    {
        if (_Map is null)
            return;
        var middle = _Map.size / 2;
        var center = _Map.FindBuildableCenterPoint(middle, row.gridSize, out var free) ? free : middle;
        SelectBuilding(CreateBuilding(new StageAsset.Building(row.id, row.lv, center)));
        SetDirty();
    }

    public static Building? FindBuildingComponent(SceneObject? thing) => FindAround<Building>(thing);

    public void SelectBuilding(SceneObject? thing) => SelectBuilding(FindBuildingComponent(thing));

    /// <summary>
    /// Selects a building. If the previous one has no room, it goes back to its tiles, or is removed if it has none.
    /// </summary>
    public void SelectBuilding(Building? building)
    {
        if (building != _SelectedBuilding)
        {
            if (_SelectedBuilding is { stable: false } left && _DragStabled)
                Show(left, left.center, stable: true);
            else if (_SelectedBuilding is { stable: false } homeless)
                RemoveBuilding(homeless);
            _SelectedBuilding = building;
            (_DragCenter, _DragStabled) = (building?.center ?? default, building is { stable: true });
        }
        _DragOffsetPt = _DragCenter - _GizmoPt;
    }

    /// <summary>Shows the selected building at the cursor. Its tiles stay where they are until the drag ends.</summary>
    public void DraggingBuilding()
    {
        var center = _DragOffsetPt + _GizmoPt;
        if (_SelectedBuilding is { } building && center != _DragCenter)
            Show(building, _DragCenter = center, HasRoom(building, center));
    }

    /// <summary>
    /// Ends the drag. A building without room stays at that place, marked as unstable, until another one is selected.
    /// </summary>
    public void DragEndBuilding()
    {
        DraggingBuilding();
        if (_SelectedBuilding is not { } building || _DragCenter == building.center && _DragStabled == building.stable)
            return;
        SetDirty();
        if (!building.stable)
            return;
        if (_DragStabled)
            _Map!.BuildMark(building.groundPoints, building.data, false);
        building.center = _DragCenter;
        building.groundPoints = _Map!.GetBuildPoints(_DragCenter, building.data.gridSize, out building.groundRect);
        _DragStabled = _Map.BuildMark(building.groundPoints, building.data, true);
    }

    bool HasRoom(Building building, Point2 center) =>
        _Map!.IsBuildable(_Map.GetBuildPoints(center, building.data.gridSize), _DragStabled ? building.groundPoints : null);

    void Show(Building building, Point2 center, bool stable)
    {
        building.Object.LocalPosition = _Map!.BuildPoint_To_Position(center, building.data.gridSize, GridSpace.World);
        building.stable = stable;
    }

    public void RemoveBuilding(Building? building)
    {
        if (building is null)
            return;
        if (building == _SelectedBuilding ? _DragStabled : building.stable)
            _Map!.BuildMark(building.groundPoints, building.data, false);
        if (building == _SelectedBuilding)
            _SelectedBuilding = null;
        _Buildings.Remove(building);
        building.Object.DestroyNow();
        SetDirty();
    }

    public void LevelUpSelectedBuilding()
    {
        if (_SelectedBuilding is { } building && DataHelper.GetNextLevelActorData(building.data) is { } row
            && row.lv > building.level)
            Replace(building, row);
    }

    public void LevelDownSelectedBuilding()
    {
        if (_SelectedBuilding is { } building && DataHelper.GetPrevLevelActorData(building.data) is { } row
            && row.lv < building.level)
            Replace(building, row);
    }

    void Replace(Building building, BuildingData row)
    {
        RemoveBuilding(building);
        SelectBuilding(CreateBuilding(new StageAsset.Building(row.id, row.lv, building.center)));
    }
}
