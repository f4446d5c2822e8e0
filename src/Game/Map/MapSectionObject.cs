using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The clickable object of an obstacle in the town. In the layout editor it shows a mark of what can be done with it.
/// </summary>
[OnlyShows]
public sealed class MapSectionObject : Component, IAnchorObject, ISelectableObject, IPointerClick, IPointerDown, IDrag
{
    public const float SELECTED_SCALE = 1.5f, SELECTED_TIME = 0.5f;

    /// <summary>The size of the box that encloses a section's woods, whose crowns reach over its edge, and its mark.</summary>
    const float RoomWidth = MapSection.TILE_EDGE + 2.2f, RoomHeight = 6;

    public enum Type { Nothing, Restorable, Unrestorable, Removable }

    Map mMap = null!;
    SceneObject? mMarkObj;

    /// <summary>The corner marks around the section while it is selected.</summary>
    SceneObject? mChosenObj;

    public uint obstacleID { get; private set; }
    public MapSection? section { get; set; }
    public ObstacleData? data { get; private set; }

    /// <summary>The mark that the object shows, or has shown last.</summary>
    public Type type { get; private set; }

    public SceneObject TM => Object;
    public Vector3 position => Object.Position;
    public Vector3 anchorPos => position;
    public bool isRemoveArea => type == Type.Removable;
    public bool isDragable => false;
    public bool canSelected => section is not { isOpened: true } || mMap.isEditMode && section.isRestorable;

    public void Initialize(Map map, MapSection section, bool open)
    {
        (mMap, obstacleID, type) = (map, section.obstacleDID, Type.Nothing);
        Object.SetLocalPlacement(Vector3.Zero, Quaternion.Identity, Vector3.One);
        this.section = obstacleID == OrvoC.INVALID_ID ? null : section;
        if (this.section is null)
            return;
        data = DataHelper.GetObstacle(obstacleID);
        section.SetSectionObject(this, open);
        Object.Position = section.position;
        var room = Object.Get<BoxCollider>() ?? Object.Add<BoxCollider>();
        (room.Size, room.Center) = (new Vector3(RoomWidth, RoomHeight, RoomWidth), new Vector3(0, RoomHeight / 2, 0));
    }

    public void ActiveMark(bool activate)
    {
        ReleaseMark();
        if (!activate || section is null)
            return;
        type = section.isOpened ? section.isRestorable && !section.isOccupied ? Type.Restorable : Type.Unrestorable
            : CheckNeighborOpened() || CheckObstacleRemovedAll() ? Type.Removable
            : Type.Nothing;
        mMarkObj = type switch
        {
            Type.Restorable => MapPool.SpawnMapObstacleRestorable(Object),
            Type.Unrestorable => MapPool.SpawnMapObstacleUnrestorable(Object),
            Type.Removable => MapPool.SpawnMapObstacleRemovable(Object),
            _ => null,
        };
    }

    public void ReleaseMark()
    {
        MapPool.Despawn(mMarkObj);
        mMarkObj = null;
    }

    public void Release()
    {
        ReleaseMark();
        ReleaseChosen();
        MapPool.Despawn(this);
    }

    void ReleaseChosen()
    {
        MapPool.Despawn(mChosenObj);
        mChosenObj = null;
    }

    /// <summary>Whether the player has not cleared anything yet.</summary>
    public bool CheckObstacleRemovedAll() => Director.my?.openObstacleIDs.Count == 0;

    /// <summary>Whether the player's level allows clearing one more section.</summary>
    public bool CheckObstacleRemoveCount() => Director.my?.GetRemovableObstacleCount() > 0;

    public bool CheckNeighborOpened() => section?.CheckNeighborOpened() ?? false;

    public bool CheckMapSectionOpened(int x, int y) => mMap.GetMapSection(x, y) is { isOpened: true };

    public void OnSelected()
    {
        if (!canSelected)
        {
            Director.selection = null;
        }
        else if (section is { isOpened: true, isOccupied: true })
        {
            Director.ui.Refuse(LocalHelper.GetText("ONETEXT_RESTORE_ERRORBUILDING"), true);
            Director.selection = null;
            section.OnSelectFailed();
        }
        else
        {
            section?.OnSelected();
            mChosenObj ??= MapPool.SpawnMapObstacleChosen(Object);
            StartTask(Pulse());
            Director.OnSelectObject(this, GetType());
        }
    }

    public void OnDeselect()
    {
        StopTasks();
        ReleaseChosen();
        Object.LocalScale = Vector3.One;
        Director.OnDeselectObject(this, GetType());
        section?.OnDeselected();
    }

    IEnumerator Pulse() => DecoObject.Pulse(Object, Vector3.One, new Vector3(SELECTED_SCALE, 1, SELECTED_SCALE), SELECTED_TIME);

    public bool IsEqual(SceneObject go) => go == Object;

    public SceneObject GetSceneObject() => Object;

    /// <summary>
    /// Finds the distance at which a pointer's ray meets the woods, or in the layout editor the land that they can have back.
    /// </summary>
    public bool IsMet(in Ray ray, out float distance)
    {
        distance = float.MaxValue;
        if (section is null || !canSelected)
            return false;
        var land = new Box(position, new Vector3(MapSection.TILE_EDGE, 0, MapSection.TILE_EDGE) / 2);
        if (section.isOpened && ray.Hits(land, out float found))
            distance = found;
        foreach (var piece in section.obstaclePieces)
            ModelBase.Meet(piece?.model, ray, ref distance);
        foreach (var deco in section.decoObjects)
            ModelBase.Meet(deco.model, ray, ref distance);
        ModelBase.Meet(mMarkObj?.Get<ModelBase>(), ray, ref distance);
        return distance < float.MaxValue;
    }

    public void OnPointerClick(PointerEvent e)
    {
        if (!e.IsDragging)
            Director.OnClickObject(this, GetType());
    }

    public void OnPointerDown(PointerEvent e) => e.Selected = Object;

    // Drags are handled only so that a drag which begins on this object does not count as a click.
    public void OnBeginDrag(PointerEvent e) { }

    public void OnDrag(PointerEvent e) { }

    public void OnEndDrag(PointerEvent e) { }
}
