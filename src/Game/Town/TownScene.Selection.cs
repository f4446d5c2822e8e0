using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.TownSupervisor;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>Sorts taps and drags by what they meet: a building, a piece of the woods, somebody who walks by.</summary>
public sealed partial class TownScene
{
    const string audio_obstacle_select = "obstacle_select";

    /// <summary>Seconds in which the camera moves to the selected building or section.</summary>
    const float LookTime = 0.2f;

    UI2D_BuildSelect? mUI2BuildSelect;
    UI3D_BuildSelect? mUI3BuildSelect;

    /// <summary>
    /// The way from the point at which the dragged building is held, such as one of its roof, down to its middle tile. That point
    /// stays under the pointer.
    /// </summary>
    Vector3 grip;

    /// <summary>Whether the tutorial keeps the player at one building.</summary>
    static bool IsLedToBuilding =>
        Tutorial.tutorialUseStepId is TutorialStep.NewStep4 or TutorialStep.NewStep5 or TutorialStep.NewStep7;

    static bool IsTeachingEditor => Tutorial.tutorialUseStepId == TutorialStep.PartStep_MapEdit;

    public override bool AllowClick() => !IsLedToBuilding;

    /// <summary>
    /// Handles the back key: closes or deselects one thing at a time. Only if nothing is open or selected does it ask whether to
    /// quit.
    /// </summary>
    public override void OnClickBackButton()
    {
        if (Director.ui.hasTooltip || Director.selection is { } held && Director.IsDragging(held))
            return; // the key closes a tooltip; a building stays in the hand until that lets go
        if (Town.IsPurchasingBuilding(Director.selection as BuildingActor))
            Town.PurchaseBuildingData_Cancel();
        else if (Director.ui.IsLoaded<UI2D_TownMain>("ui_townMain") is { isMetaShown: true } main)
            main.SetShowMeta(false);
        else if (Director.selection is not null)
            Director.selection = null;
        else
            base.OnClickBackButton();
    }

    public override void OnSelectObject(ISelectableObject obj, Type type)
    {
        switch (obj)
        {
            case BuildingActor actor:
                Town.SelectBuilding(actor);
                break;
            case MapSectionObject section when Town.isMapEditMode:
                Town.ToggleObstacle(section);
                Director.selection = null;
                break;
            case MapSectionObject section:
                // In the first run the camera goes on to the next piece, and not to the one that was cleared.
                mUI2BuildSelect?.Show(section, Tutorial.isGeneralTutorialState ? null : OnBuildSelectItemClick);
                Director.audio.Play(audio_obstacle_select, section.Object.Position);
                break;
            case UnitActor unit:
                mUI2BuildSelect?.Show(unit, OnBuildSelectItemClick);
                break;
        }
    }

    public override void OnDeselectObject(ISelectableObject obj, Type type)
    {
        if (obj is BuildingActor actor)
        {
            Town.DeselectBuilding(actor);
            return;
        }
        mUI2BuildSelect?.Hide();
        if (obj is MapSectionObject && Tutorial.tutorialUseStepId == TutorialStep.NewStep2)
            Tutorial.GeneralTutorialStart();
    }

    public override void OnBeginDragObject(ISelectableObject obj, Type type, Vector3 eventPos)
    {
        if (obj is not BuildingActor actor)
            return;
        float toTile = actor.buildingData.gridSize % 2 == 0 ? 0.5f : 0; // its middle lies between four tiles
        var centerTile = actor.position - new Vector3(toTile, 0, toTile);
        Director.cam.Rest(); // or the ground would leave the building behind
        grip = FindHeldPoint(actor, eventPos, out var held) ? centerTile - held : default;
        Town.BeginDragBuilding(actor);
    }

    public override void OnDragObject(ISelectableObject obj, Type type, Vector3 eventPos)
    {
        if (obj is BuildingActor actor && Director.cam.ctrl.GetRayPos(eventPos, -grip.Y, out var held))
            Town.DragBuilding(actor, held + grip);
        else if (obj is UnitActor unit && Director.cam.ctrl.GetRayPos(eventPos, out var ground))
            unit.position = ground;
    }

    /// <summary>
    /// Finds the point of a building at a point of the screen. It is never taken as higher than half of the camera's height: near
    /// the horizon of a point, a step of the pointer would throw the building across the island.
    /// </summary>
    static bool FindHeldPoint(BuildingActor actor, Vector3 screenPos, out Vector3 held)
    {
        var view = Director.cam.ctrl;
        var ray = view.main.ScreenPointToRay(new Vector2(screenPos.X, screenPos.Y));
        float height = actor.IsHit(ray, out float distance) ? float.Clamp(ray.At(distance).Y, 0, view.position.Y / 2) : 0;
        return view.GetRayPos(screenPos, height, out held);
    }

    public override void OnEndDragObject(ISelectableObject obj, Type type, Vector3 eventPos)
    {
        if (obj is not BuildingActor actor)
            return;
        Town.EndDragBuilding(actor);
        if (Town.IsPurchasingBuilding(actor) && mUI3BuildSelect?.FindWayToButtons(out var way) == true)
            Director.AddTask(Director.cam.Translate(Director.cam.GetCurrInfo()!.ground + way, LookTime, null));
    }

    public override void OnClickObject(ISelectableObject obj, Type type)
    {
        switch (obj)
        {
            case BuildingActor actor when CheckBuildingClickable(actor):
                Town.ClickBuilding(actor);
                break;
            case MapSectionObject section when CheckMapSectionClickable(section):
                Director.selection = Director.IsSelected(section) ? null : section;
                break;
            case UnitActorExplorer:
                Director.selection = obj;
                break;
            default:
                return;
        }
        Stage.Current.Parts.Get<Input>().TakeBurstAsOne(); // or a double click would select the object and deselect it again
    }

    /// <summary>
    /// Whether a tap on a building has its normal effect. In a tutorial it only selects the building, and only the one that the
    /// step is about.
    /// </summary>
    static bool CheckBuildingClickable(BuildingActor actor)
    {
        if (!IsTeachingEditor && !Tutorial.isGeneralTutorialState)
            return true;
        BUILDING_TYPE? wanted = Tutorial.tutorialUseStepId switch
        {
            TutorialStep.PartStep_MapEdit or TutorialStep.NewStep4 => BUILDING_TYPE.HQ,
            TutorialStep.NewStep5 or TutorialStep.NewStep7 => BUILDING_TYPE.ARMORY,
            _ => null,
        };
        if (wanted is not null && (wanted != actor.buildingData.buildingType || !Tutorial.awaitsBuilding))
            return false;
        Director.selection = actor;
        if (IsTeachingEditor && Tutorial.subStepCurr != 3)
            Tutorial.PartTutorialStart();
        return false;
    }

    static bool CheckMapSectionClickable(MapSectionObject mso) => !IsTeachingEditor && (!Tutorial.isGeneralTutorialState
        || Tutorial is { tutorialUseStepId: TutorialStep.NewStep2, subStepCurr: > 1 }
        && mso.obstacleID == Tutorial.obstacleSelectId);

    void OnSelectBuilding(BuildingActor actor)
    {
        var ctrl = Town.GetController(actor);
        if (ctrl is not null && !Town.isMapEditMode)
            UI2_ShowBuildSelect(ctrl);
        UI3_SelectBuilding(actor, ctrl?.info.level ?? 0);
    }

    void OnDeselectBuilding(BuildingActor actor)
    {
        if (!Town.isMapEditMode)
            mUI2BuildSelect?.Hide();
        if (Town.isMapEditMode || !Town.IsPurchasingBuilding(actor))
            UI3_DeselectBuilding();
        if (actor.buildingData.buildingType == BUILDING_TYPE.OFFICE)
            Tutorial.DeclineOffice();
    }

    void UI2_ShowBuildSelect(BuildingController ctrl)
    {
        if (!Tutorial.isGeneralTutorialState || IsLedToBuilding)
            mUI2BuildSelect?.Show(ctrl, OnBuildSelectItemClick);
    }

    /// <summary>Redraws the building bar if it shows this building; without a building, redraws it in any case.</summary>
    void UI2_UpdateBuildSelect(BuildingController? ctrl)
    {
        if (mUI2BuildSelect is { isShow: true })
            mUI2BuildSelect.Refresh(ctrl);
    }

    void UI3_SelectBuilding(BuildingActor actor, int level) =>
        mUI3BuildSelect?.Show(actor, Town.tagAnchors.GetAnchor(actor)!, level);

    void UI3_DeselectBuilding()
    {
        if (IsTeachingEditor && Tutorial.subStepCurr == 3)
            Tutorial.PartTutorialStart();
        mUI3BuildSelect?.Hide();
    }

    static void OnBuildSelectItemClick(SceneObject target) =>
        Director.AddTask(Director.cam.Translate(target.Position, Director.cam.GetCurrInfo()!.targetDist, LookTime, null));

    /// <summary>
    /// Clears the selection, so that a moved building is put down, and remembers it for the return to the town.
    /// </summary>
    static void BackupSelection()
    {
        (Town.lastSelection, Town.lastSelectionFixed) = (Director.selection, Director.fixSelection is not null);
        Director.fixSelection = null;
    }

    static void RestoreSelection()
    {
        if (Town.lastSelection is not { } last)
            return;
        if (Town.lastSelectionFixed)
            Director.fixSelection = last;
        else
            Director.selection = last;
    }
}
