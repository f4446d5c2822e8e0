using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The two arrows of the tutorial, of which at most one shows, and its camera moves.</summary>
public sealed partial class TutorialSupervisor
{
    const float CameraSeconds = 0.5f;

    /// <summary>The height of the trees in tiles, above which the arrow floats.</summary>
    const float CrownHeight = 2;

    /// <summary>The camera's distance for each tile of height that must be visible.</summary>
    const float DistancePerHeight = 3.6f;

    /// <summary>The share of the screen's height that the town's counters and menus cover at either edge.</summary>
    const float TownPages = 0.08f;

    /// <summary>Hides its object when the pointer is next released.</summary>
    public sealed class AutoDeactiveByInput : Component
    {
        bool wasPressed;

        protected override void OnEachFrame()
        {
            bool isPressed = Kernel.input.pressed;
            if (wasPressed && !isPressed)
            {
                Enabled = false;
                Object.SetActive(false);
            }
            wasPressed = isPressed;
        }
    }

    /// <summary>The distance from which the camera looks at the arrow in the world.</summary>
    float mArrowDistance;

    /// <summary>The arrow in the world; null until a lesson has needed it.</summary>
    public SceneObject? tutorialArrow_3D { get; private set; }

    static CameraProperty View => Director.cam.GetCurrInfo()!.prop;
    static float NearestDistance => View.minDistance;
    static bool IsInBattle => Director.curSceneKey == OrvoC.Scenes.Battle;

    /// <summary>The camera position that shows all open land, as far as the camera's range allows.</summary>
    static (Vector3 Ground, float Distance) Overview => IsInBattle
        ? Battle.FindOverview()
        : Director.cam.FindOverview(Town.map.openGround, Town.GetEnableCenterPos(), NearestDistance, new(TownPages, TownPages));

    /// <summary>
    /// Points at the element that the player is to press next: on a page, or with <paramref name="is3D"/> on a sign.
    /// </summary>
    public void SetTutorialArrow2D(SceneObject? parent, bool is3D)
    {
        HideArrows();
        if (parent is not null)
            Director.ui.ShowArrow(parent, is3D, closable: false, null);
    }

    public void HideTutorialArrow2D() => Director.ui.HideArrow();

    /// <summary>Puts the arrow at a place of the world, visible or not, and moves the camera to the ground below it.</summary>
    public void SetTutorialArrow3D(SceneObject parent, Vector3 position, float distance, bool active)
    {
        HideTutorialArrow2D();
        PlaceArrow3D(parent, position).SetActive(active);
        mArrowDistance = distance;
        LookAtArrow3D();
    }

    public void LookAtArrow3D() => Director.PlayTask(CamMoveArrowr3D(mArrowDistance));

    /// <summary>Shows the arrow in the world without moving the camera, and on request only until the next click.</summary>
    public void SetTutorialArrow3D(SceneObject parent, Vector3 position, bool autoDeactive)
    {
        var arrow = PlaceArrow3D(parent, position);
        arrow.SetActive(true);
        if (autoDeactive)
            (arrow.Get<AutoDeactiveByInput>() ?? arrow.Add<AutoDeactiveByInput>()).Enabled = true;
    }

    /// <summary>Points at the piece of the woods that the player is to clear.</summary>
    public void SetObstacleArrow3D()
    {
        if (Town.map.GetMapSectionObject(obstacleSelectId) is not { } woods)
            return;
        var overCrowns = GetTownMapHeightCheckPos(woods.anchorPos) + Vector3.UnitY * CrownHeight;
        PointAt(woods, overCrowns, NearestDistance);
    }

    public static Vector3 GetTownMapHeightCheckPos(Vector3 position) =>
        Town.map.GetHeight(position, out float height) ? position + Vector3.UnitY * height : position;

    /// <summary>Moves the camera to the middle of the open land, at the usual distance.</summary>
    public static IEnumerator CamMoveDefault() =>
        Director.cam.Translate(
            Town.GetEnableCenterPos(), float.Min(View.defaultDistance, Overview.Distance), CameraSeconds, null);

    /// <summary>Moves the camera far enough away to show all open land.</summary>
    public static IEnumerator CamMoveZoomOut()
    {
        var (ground, distance) = Overview;
        return Director.cam.Translate(ground, distance, CameraSeconds, null);
    }

    IEnumerator CamMoveArrowr3D(float distance) =>
        Director.cam.Translate(tutorialArrow_3D!.Position with { Y = 0 }, distance, CameraSeconds, null);

    /// <summary>Puts the arrow on a building and clears the selection, so that a tap on the building selects it.</summary>
    void PointAtBuilding(TownSupervisor.BuildingController? building)
    {
        Director.selection = null;
        if (building is not null)
            PointAt(building.actor, building.actor.anchorPos, NearestDistance);
    }

    /// <summary>
    /// Points at an object, with the camera far enough away to show the arrow above a tall one, below the counters.
    /// </summary>
    void PointAt(ISelectableObject thing, Vector3 top, float distance)
    {
        distance = float.Clamp((top.Y + ArrowColumn.ArrowHeight) * DistancePerHeight, distance, View.maxDistance);
        SetTutorialArrow3D(Director.canvas3DTM, top, distance, active: true);
        tutorialArrow_3D!.Get<ArrowColumn>()!.StandOn(thing);
    }

    SceneObject PlaceArrow3D(SceneObject parent, Vector3 position)
    {
        var arrow = tutorialArrow_3D ??= CreateArrow3D();
        arrow.Get<ArrowColumn>()!.StandOn(null);
        arrow.SetParent(parent, keepWorldPlacement: true);
        arrow.Position = position;
        return arrow;
    }

    /// <summary>
    /// Creates the arrow in the world. It is drawn over the whole scene, because in a battle it stands on the ground, deep in the
    /// fog.
    /// </summary>
    static SceneObject CreateArrow3D()
    {
        var arrow = ObjectHelper.Instantiate(
            Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_SPECIALOBJECTS, "Tutorial_Arrow.prefab"), null, false)!;
        arrow.GetAllInChildren<MeshRenderer>(inactiveToo: true).ForEach(static mesh => mesh.IsInFront = true);
        arrow.Add<ArrowColumn>();
        return arrow;
    }

    void HideArrows()
    {
        tutorialArrow_3D?.SetActive(false);
        HideTutorialArrow2D();
    }
}

/// <summary>
/// Passes clicks on the arrow in the world, and on the air below it, to the object at which it points. The ground that is visible
/// behind the arrow is tiles away from that object. Whoever has dragged the arrow out of the window gets it back with any click.
/// </summary>
public sealed class ArrowColumn : Component, IPreferredByPointers, IPointerDown, IPointerClick
{
    /// <summary>The height of the arrow in tiles, including its floating.</summary>
    public const float ArrowHeight = 2.4f;

    const float Width = 2.5f;

    ISelectableObject? target;

    /// <summary>Sets the target of the clicks; with null they pass through.</summary>
    public void StandOn(ISelectableObject? thing)
    {
        var column = Object.Get<BoxCollider>() ?? Object.Add<BoxCollider>();
        float below = Object.Position.Y;
        (target, column.Enabled) = (thing, thing is not null);
        column.Center = new Vector3(0, (ArrowHeight - below) / 2, 0);
        column.Size = new Vector3(Width, ArrowHeight + below, Width);
    }

    public void OnPointerDown(PointerEvent e) => e.Selected = target?.GetSceneObject();

    public void OnPointerClick(PointerEvent e) => target?.GetSceneObject().Get<IPointerClick>()?.OnPointerClick(e);

    protected override void OnEachFrame()
    {
        if (Kernel.input.isClick && target is not null && !IsInWindow())
            Director.tutorial.LookAtArrow3D();
    }

    /// <summary>Whether the middle of the arrow is in the window. It floats above the place at which it points.</summary>
    bool IsInWindow()
    {
        var place = Director.cam.ctrl.main.WorldToScreenPoint(Object.Position + Vector3.UnitY * (ArrowHeight / 2));
        return place.Z > 0 && Device.SafeArea.Contains(place.AsVector2());
    }
}
