using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>How a building looks while it is selected or dragged. The scene decides what a click does.</summary>
public partial class BuildingActor : ISelectableObject, IPointerDown, IPointerClick, IDrag
{
    float mSelectedTime;
    bool mIsSelected;

    /// <summary>The meshes that are drawn over everything else while the building is in the player's hand.</summary>
    List<MeshRenderer> mLifted = [];

    public bool isDragable => true;

    /// <summary>Whether workers can walk to the building: it is not being moved, and its place is valid.</summary>
    public bool isOnGround => isStabled && !Director.IsDragging(this);

    public bool IsEqual(SceneObject go) => go == Object || go.Exists() && go == model?.Object;

    public SceneObject GetSceneObject() => Object;

    /// <summary>
    /// Whether the building is in the player's hand. It is drawn over its neighbours then, and so pointers find it before them.
    /// </summary>
    [OnlyShows]
    public bool isLifted
    {
        get => mLifted.Count > 0;
        set
        {
            mLifted.ForEach(static mesh => mesh.IsInFront = false);
            mLifted = value ? GetSolidMeshes() : [];
            mLifted.ForEach(static mesh => mesh.IsInFront = true);
        }
    }

    /// <summary>The place of the arrow that says that the building can be upgraded; null while there is none.</summary>
    [OnlyShows]
    public BoxCollider? upgradeArrow { get; set; }

    /// <summary>
    /// Finds the distance at which a pointer's ray meets the building, the tiles on which it stands, or its upgrade arrow. Only a
    /// building in the player's hand comes before an arrow, which nothing hides.
    /// </summary>
    [OnlyShows]
    public bool IsMet(in Ray ray, out float distance)
    {
        bool isMet = IsHit(ray, out distance);
        if (Object.Get<BoxCollider>() is { } ground && ray.Hits(ground.WorldBox, out float below))
            (isMet, distance) = (true, MathF.Min(distance, below));
        if (upgradeArrow is { } arrow && ray.Hits(arrow.WorldBox, out _))
            (isMet, distance) = (true, 0);
        if (isLifted)
            distance = -1;
        return isMet;
    }

    /// <summary>The meshes of the building's model and of its scaffold.</summary>
    public List<MeshRenderer> GetSolidMeshes() =>
    [
        .. mBodyModels.Append(model).SelectMany(static body => body?.Object.GetAllInChildren<MeshRenderer>(true) ?? [])
            .Where(static mesh => mesh.SharedMaterial.Surface == Surface.Solid),
    ];

    public virtual void OnSelected()
    {
        (mIsSelected, mSelectedTime) = (true, 0);
        modelColorFn?.PlayBlink(true, BlinkSeconds);
        Director.OnSelectObject(this, GetType());
    }

    public virtual void OnDeselect()
    {
        mIsSelected = false;
        if (model.Exists())
            model.Object.SetLocalPlacement(model.originPos, model.Object.LocalRotation, model.originScale);
        modelColorFn?.Stop();
        Director.OnDeselectObject(this, GetType());
    }

    public void OnPointerDown(PointerEvent e) => e.Selected = Object;

    public void OnPointerClick(PointerEvent e)
    {
        if (!e.IsDragging) // the drag of another finger may have ended already
            Director.OnClickObject(this, GetType());
    }

    public void OnBeginDrag(PointerEvent e) => Director.OnBeginDragObject(this, GetType(), new Vector3(e.PressPosition, 0));

    public void OnDrag(PointerEvent e) => Director.OnDragObject(this, GetType(), new Vector3(e.Position, 0));

    public void OnEndDrag(PointerEvent e) => Director.OnEndDragObject(this, GetType(), new Vector3(e.Position, 0));

    /// <summary>
    /// Animates the selection: the building swells once when it is selected, and bobs while it has no valid place.
    /// </summary>
    protected override void OnFrame(float deltaTime)
    {
        if (!mIsSelected || model is null)
            return;
        float seconds = SV.SelectedBuildingScaleTime;
        bool wasSwelling = mSelectedTime < seconds;
        mSelectedTime += deltaTime;
        if (wasSwelling)
        {
            float swelling = 1 - MathF.Abs(2 * mSelectedTime / seconds - 1);
            model.Object.LocalScale = model.originScale * SimMath.Lerp(1, SV.SelectedBuildingScale, swelling);
        }
        float height = SV.SelectedBuildingMoveDistance / 2 * (1 - SimMath.Cos(mSelectedTime * SV.SelectedBuildingMoveSpeed));
        model.Object.LocalPosition = isOnGround ? model.originPos : model.originPos with { Y = height };
    }
}
