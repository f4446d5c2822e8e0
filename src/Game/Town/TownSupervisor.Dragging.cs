using System.Numerics;

namespace Orvo.Game;

/// <summary>
/// Selecting, dragging and dropping a building: in the town, while buying one, and in the layout editor. A building takes its new
/// tiles only on a valid drop; deselecting returns it to its last valid place.
/// </summary>
public sealed partial class TownSupervisor
{
    /// <summary>Where a building stood before it was moved.</summary>
    public sealed class MapEditBuildingInfo(BuildingActor actor)
    {
        public long uid { get; } = actor.uid;

        /// <summary>Whether the building occupied the tiles there.</summary>
        public bool stabled { get; } = actor.isStabled;

        public Point2 center { get; } = actor.centerPoint;
        public Point2[] grounds { get; } = actor.groundPoints;
    }

    const string audio_building_select = "building_select", audio_building_construct = "construct_hammer";
    const string audio_building_badplace = "building_bad_place", audio_building_place = "building_place";
    const string audio_building_move = "building_move", fx_building_place = "Dust";
    const int audio_building_move_count = 3;

    MapEditBuildingInfo? mBuildingPreMoveState;

    public event Action<BuildingActor>? onSelectBuilding;
    public event Action<BuildingActor>? onDeselectBuilding;
    public event Action<BuildingActor>? onBeginDragBuilding;
    public event Action<BuildingActor, Vector3>? onDragBuilding;
    public event Action<BuildingActor>? onEndDragBuilding;
    public event Action<BuildingActor>? onClickBuilding;

    /// <summary>The object that was selected when the town was left.</summary>
    public ISelectableObject? lastSelection { get; set; }

    public bool lastSelectionFixed { get; set; }

    /// <summary>
    /// Handles a tap on a building: collects its harvest if there is one, else selects the building or deselects it.
    /// </summary>
    public void ClickBuilding(BuildingActor actor)
    {
        if (GetController(actor) is not { isHarvestable: true } ctrl || !IsStorageEnough(ctrl))
        {
            Director.selection = Director.IsSelected(actor) ? null : actor;
        }
        else if (isMapEditMode)
        {
            Director.selection = actor;
        }
        else
        {
            BuildingHarvest(ctrl, withAllSameType: true);
            Director.selection = null;
        }
        onClickBuilding?.Invoke(actor);
    }

    public bool IsStorageEnough(BuildingController ctrl) =>
        ctrl.buildingType != BUILDING_TYPE.PRODUCE || !mPlayer.IsFull(ctrl.info.data.produceResource);

    public void SelectBuilding(BuildingActor actor)
    {
        mBuildingPreMoveState = new MapEditBuildingInfo(actor);
        if (IsPurchasingBuilding(actor))
        {
            ShowGrid(actor, true);
            mMap.SetColorBuildableArea(actor.isStabled);
            ShowAirDefensiveArea(true, null);
            tagAnchors.ShowAllTags(false);
        }
        bool isSite = GetController(actor) is { isConstruction: true };
        Director.audio.Play(isSite ? audio_building_construct : audio_building_select, actor.position);
        onSelectBuilding?.Invoke(actor);
    }

    public void DeselectBuilding(BuildingActor actor)
    {
        PutBack(actor);
        mBuildingPreMoveState = null;
        ShowGrid(actor, false);
        ShowAirDefensiveArea(false, null);
        if (!isMapEditMode)
        {
            tagAnchors.ShowAllTags(true);
            BuildingMoveConfirm(actor); // one that is still being bought has no record to move
        }
        else if (IsGetInventoryBuilding(actor) && !actor.isStabled)
        {
            PutBuildingInInventory(GetController(actor), false);
        }
        onDeselectBuilding?.Invoke(actor);
    }

    public void BeginDragBuilding(BuildingActor actor)
    {
        if (IsPurchasingBuilding(actor))
        {
            tagAnchors.GetAnchor(actor)?.Show(false);
        }
        else
        {
            ShowGrid(actor, true);
            mMap.SetColorBuildableArea(actor.isStabled);
            tagAnchors.ShowAllTags(false);
        }
        ShowAirDefensiveArea(true, actor);
        if (actor.isStabled)
            mBuildingPreMoveState = new MapEditBuildingInfo(actor);
        onBeginDragBuilding?.Invoke(actor);
    }

    /// <summary>
    /// Moves a dragged building from tile to tile within the grid; in the editor it also follows the pointer beyond the grid.
    /// It comes back with the pointer, to its last tiles if the new ones are not all on the grid.
    /// </summary>
    public void DragBuilding(BuildingActor actor, Vector3 worldPos)
    {
        if (isMapEditMode && !IsOverGrid(worldPos))
        {
            actor.Place(worldPos);
            mMap.SetColorBuildableArea(false);
        }
        else
        {
            var points = mMap.GetCorrectBuildPoints(worldPos, actor.buildingData.gridSize, out var center, GridSpace.World);
            bool isBack = !IsOverGrid(actor.position);
            if (isBack && !mMap.InBuildTileArea(points))
                (center, points) = (actor.centerPoint, actor.groundPoints);
            if ((isBack || center != actor.centerPoint) && mMap.InBuildTileArea(points))
            {
                PlaceBuilding(actor, center, points);
                mMap.SetColorBuildableArea(IsBuildable(mMap, actor));
                Director.audio.Play(GetBuildingMoveSound(), actor.Object);
            }
        }
        onDragBuilding?.Invoke(actor, worldPos);
    }

    /// <summary>
    /// Ends the drag and leaves the building where it is. The pointer may be far from there, as it can hold a tall building by
    /// its roof.
    /// </summary>
    public void EndDragBuilding(BuildingActor actor)
    {
        if (isMapEditMode && !IsOverGrid(actor.position))
            actor.isStabled = false;
        else
            TryStable(actor);
        mMap.SetColorBuildableArea(actor.isStabled);
        if (actor.isStabled)
            ShowDrop(actor);
        Director.audio.Play(actor.isStabled ? audio_building_place : audio_building_badplace, actor.position);
        onEndDragBuilding?.Invoke(actor);
    }

    void ShowDrop(BuildingActor actor)
    {
        PlaceBuilding(actor, actor.centerPoint, actor.groundPoints);
        mGetInventoryBuilding = null;
        if (!IsPurchasingBuilding(actor))
            EndPlacing(actor);
        tagAnchors.GetAnchor(actor)?.Show(true);
        if (isMapEditMode)
            CheckMapEditState();
        ShowAirDefensiveArea(false, actor);
        Director.fx.Play(fx_building_place, actor.position);
    }

    /// <summary>Hides the grid and the ranges that helped to find a place.</summary>
    void EndPlacing(BuildingActor actor)
    {
        ShowGrid(actor, false);
        ShowAirDefensiveArea(false, actor);
        if (!isMapEditMode)
            tagAnchors.ShowAllTags(true);
    }

    /// <summary>Puts a dragged building down where it is, if the place is valid.</summary>
    public bool TryStable(BuildingActor actor)
    {
        actor.isStabled = IsBuildable(mMap, actor);
        if (!actor.isStabled)
            return false;
        if (!IsPurchasingBuilding(actor))
        {
            if (mBuildingPreMoveState is { stabled: true } before)
                MarkGround(actor, before.grounds, false);
            MarkGround(actor, actor.groundPoints, true);
        }
        mBuildingPreMoveState = new MapEditBuildingInfo(actor);
        return true;
    }

    /// <summary>Whether a dragged building may stand where it is. The tiles that it still occupies count as free.</summary>
    public bool IsBuildable(Map map, BuildingActor actor) =>
        !IsGetInventoryBuilding(actor) && mBuildingPreMoveState is { stabled: true } before
            ? map.IsBuildable(actor.groundPoints, before.grounds)
            : map.IsBuildable(actor.groundPoints);

    public string GetBuildingMoveSound() => $"{audio_building_move}{Chance.Range(1, audio_building_move_count + 1)}";

    /// <summary>Returns the selected building to its last valid place.</summary>
    void PutBack(BuildingActor actor)
    {
        if (mBuildingPreMoveState is not { } before)
            return;
        actor.isStabled = before.stabled;
        PlaceBuilding(actor, before.center, before.grounds);
    }

    /// <summary>Moves a building's actor to some tiles, without occupying them.</summary>
    void PlaceBuilding(BuildingActor actor, Point2 center, Point2[] grounds)
    {
        actor.centerPoint = center;
        actor.groundPoints = grounds;
        actor.Place(mMap.CalcBuildPointsToCenterPosition(grounds, GridSpace.World));
    }

    void ShowGrid(BuildingActor? actor, bool show)
    {
        mMap.isGridVisible = show;
        mMap.ShowBuildableArea(show, actor);
    }

    bool IsOverGrid(Vector3 worldPos) => mMap.IsIn_MoveArea(mMap.Position_To_MovePoint(worldPos));
}
