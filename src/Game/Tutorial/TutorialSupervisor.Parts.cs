using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor.TutorialStep;

namespace Orvo.Game;

/// <summary>The short lessons. The page of a feature asks for its lesson whenever it opens; each is given once.</summary>
public sealed partial class TutorialSupervisor
{
    const uint SecondStage = 2;

    Action<TutorialStep>? mEndStep;

    /// <summary>Whether the page of layouts must lead the player to the editor.</summary>
    public bool isMapEditLessonDue => !IsDone(PartStep_MapEdit);

    static UI2D_MapEditor? MapEditor => Director.ui.IsLoaded<UI2D_MapEditor>("ui_mapEdit");

    /// <summary>Makes a part step the current one, replacing one that was still waiting for its cutscene.</summary>
    void Enter(TutorialStep step)
    {
        if (step != tutorialUseStepId)
        {
            mWaiting?.Stop();
            subStepCurr = 0;
        }
        (isPartTutorialState, tutorialUseStepId) = (true, step);
    }

    /// <summary>Starts a part step unless the player has already had it. Returns whether it is running.</summary>
    bool StartIfDue(TutorialStep step)
    {
        if (IsDone(step))
            return false;
        Enter(step);
        PartTutorialStart();
        return true;
    }

    // The second office. The shop points at it once it can be bought; the town starts the step when the work begins.

    public void PartTutorialOfficeCheck()
    {
        if (IsDone(PartStep_Office))
            return;
        if (My.buildings.Count(static building => building.data.buildingType == BUILDING_TYPE.OFFICE) > 1)
        {
            HideTutorialArrow2D();
            Report(PartStep_Office);
        }
        else if (Town.isNextOfficeBuildable)
        {
            Enter(PartStep_Office);
        }
    }

    /// <summary>Ends the lesson about the second office when the player ignores the shop's hint.</summary>
    public void DeclineOffice()
    {
        if (tutorialUseStepId == PartStep_Office && subStepCurr == 0)
            PartTutorialCancel();
    }

    void PartStapOffice_Start()
    {
        if (subStepCurr == 0)
            Tell(1, 31, 1, PartStapOffice_CutEnd);
    }

    void PartStapOffice_CutEnd()
    {
        subStepCurr = 0;
        HideTutorialArrow2D();
        Report(PartStep_Office);
    }

    // Battles against other players. The lobby's tab stays locked until the scene has ended.

    public void PartTutorialPvpOpenCheck(Action<TutorialStep> on_end)
    {
        if (StartIfDue(PartStep_PvpOpen))
            mEndStep = on_end;
    }

    void PartStapPvpOpen_Start()
    {
        if (subStepCurr == 0)
            Tell(1, 33, 0, PartStapPvpOpen_CutEnd);
    }

    void PartStapPvpOpen_CutEnd()
    {
        mEndStep?.Invoke(PartStep_PvpOpen);
        subStepCurr = 0;
        Report(PartStep_PvpOpen);
    }

    // The laboratory. The town only notes the lesson as done; nothing in the game starts it.

    public bool IsPartTutorialMaterialCheck()
    {
        if (!IsDone(PartStep_Material))
            Report(PartStep_Material);
        return false;
    }

    public void PartTutorialMaterialStart() => StartIfDue(PartStep_Material);

    void PartStapMaterial_Start()
    {
        if (subStepCurr == 0)
            TellNow(1, 34, PartStapMaterial_CutEnd);
        else if (subStepCurr == 2)
            Tell(3, 35, 1, PartStapMaterial_CutEnd);
    }

    void PartStapMaterial_CutEnd()
    {
        if (subStepCurr == 1)
        {
            subStepCurr = 2;
            TownAllBtnInteractable(false);
            SetFocusBuildingShop();
            return;
        }
        subStepCurr = 0;
        Director.ui.IsLoaded<UI2D_ShopBuilding>("ui_shopBuilding")?.SetTutorialLockInteractable(false);
        HideTutorialArrow2D();
        Report(PartStep_Material);
    }

    // The layout editor. The player clears the layout, is shown the other buttons, and gets the town back.

    public void PartTutorialMapEditCheck()
    {
        Director.PlayTask(CamMoveZoomOut());
        StartIfDue(PartStep_MapEdit);
    }

    /// <summary>Resets the lesson if the editor was closed in the middle of it. It begins anew at the next visit.</summary>
    public void ResetPartStapMapEdit()
    {
        Interrupt();
        PartTutorialCancel();
    }

    void PartStapMapEdit_Start()
    {
        if (MapEditor is not { } editor || IsDone(PartStep_MapEdit))
            return; // a message that closes before the report is answered would begin it anew, and lock the town
        switch (subStepCurr)
        {
            case 0:
                Director.selection = null;
                editor.SetTutorialState(false);
                TownAllBtnInteractable(false);
                Tell(1, 40, 0, PartStapMapEdit_CutEnd);
                break;
            case 2: // the lighthouse is selected
                subStepCurr = 3;
                SetTutorialArrow2D(editor.transformTutorialPointRemoveBt, is3D: false);
                break;
            case 3 when !Town.buildingInventory.Contains(Town.hqController): // it was let go, and not put away
                PointAtEditorsLighthouse();
                break;
            case 3:
                HideTutorialArrow2D();
                Tell(4, 41, 2, PartStapMapEdit_CutEnd);
                break;
            case 5 when My.openObstacleIDs.Count == 0: // no woods can come back
                editor.SetTutorialRemoveBuildingAll(false);
                Explain(editor.transformTutorialPointApplyBt, 10, 44);
                break;
            case 5:
                editor.SetTutorialRemoveBuildingAll(false);
                Tell(6, 42, 1, PartStapMapEdit_CutEnd);
                break;
            case 7:
                editor.SetTutorialRestoreTileAll(false);
                Tell(8, 43, 1, PartStapMapEdit_CutEnd);
                break;
        }
    }

    void PartStapMapEdit_CutEnd()
    {
        var editor = MapEditor!;
        switch (subStepCurr)
        {
            case 1:
                PointAtEditorsLighthouse();
                break;
            case 4:
                subStepCurr = 5;
                SetTutorialArrow2D(editor.transformTutorialPointRemoveBuildingAllBt, is3D: false);
                editor.SetTutorialRemoveBuildingAll(true);
                break;
            case 6:
                subStepCurr = 7;
                SetTutorialArrow2D(editor.transformTutorialPointRemoveTileAllBt, is3D: false);
                editor.SetTutorialRestoreTileAll(true);
                break;
            case 8:
                Explain(editor.transformTutorialPointApplyBt, 10, 44);
                break;
            case 10:
                Explain(editor.transformTutorialPointTestMapBt, 12, 45);
                break;
            case 12:
                HideTutorialArrow2D();
                Town.RestoreMapEdit();
                Tell(14, 46, 1, PartStapMapEdit_CutEnd);
                break;
            case 14:
                subStepCurr = 0;
                editor.SetTutorialState(true);
                TownAllBtnInteractable(true);
                Report(PartStep_MapEdit);
                break;
        }
    }

    /// <summary>
    /// Points at the headquarters without <see cref="PointAtBuilding"/>, because this may run while the selection is being
    /// cleared.
    /// </summary>
    void PointAtEditorsLighthouse()
    {
        subStepCurr = 2;
        var lighthouse = Town.hqController!.actor;
        PointAt(lighthouse, lighthouse.anchorPos, Overview.Distance);
    }

    /// <summary>Points at a locked button of the editor while a cutscene explains it.</summary>
    void Explain(SceneObject? button, int subStep, uint scene)
    {
        SetTutorialArrow2D(button, is3D: false);
        Tell(subStep, scene, 1, PartStapMapEdit_CutEnd);
    }

    // The free chest. Its page stays open until the scene has ended.

    /// <summary>Whether the lesson has taken over the page of rewards.</summary>
    public bool PartTutorialFreeChestCheck(bool freechestReward) => freechestReward && StartIfDue(PartStep_FreeChest);

    void PartStapFreeChest_Start()
    {
        if (subStepCurr == 0)
            Tell(1, 52, 5, PartStapFreeChest_CutEnd);
    }

    void PartStapFreeChest_CutEnd()
    {
        subStepCurr = 0;
        Director.ui.Hide("ui_hqPackage");
        Report(PartStep_FreeChest);
    }

    // The second island, which ends the first run. Its popup on the sea chart starts the step when it opens.

    /// <summary>Completes the lesson if the player has already fought at the second stage. Returns whether it did.</summary>
    public bool IsPartTutorialPveStage2ClearCheck()
    {
        if (Director.my?.FindStageInfo(SecondStage) is null)
            return false;
        Report(PartStep_PveStage2);
        return true;
    }

    public void PartTutorialPveStage2Start()
    {
        Enter(PartStep_PveStage2);
        PartTutorialStart();
    }

    void PartStapPveStage2_Start()
    {
        if (subStepCurr == 0)
        {
            Tell(1, 30, 0, PartStapPveStage2_CutEnd);
        }
        else if (subStepCurr == 2)
        {
            subStepCurr = 3; // the popup may open again before the answer has come
            Report(PartStep_PveStage2);
        }
    }

    void PartStapPveStage2_CutEnd()
    {
        subStepCurr = 2;
        Director.ChangeScene(OrvoC.Scenes.World);
    }
}
