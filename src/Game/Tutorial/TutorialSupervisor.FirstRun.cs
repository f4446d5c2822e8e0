using static Orvo.Game.OrvoC.TutorialUseInfo;
using static Orvo.Game.TutorialSupervisor.TutorialStep;

namespace Orvo.Game;

/// <summary>
/// The general steps that play in the town; the battle, step 6, has a file of its own. After a restart a step begins at its
/// sub-step 0, which checks the town and skips what is already done.
/// </summary>
public sealed partial class TutorialSupervisor
{
    const uint FirstWoods = 88, SecondWoods = 99;

    /// <summary>Seconds for which the player can enjoy a success before a character speaks.</summary>
    const float Enjoyment = 1.5f;

    /// <summary>Whether the player has put back the building that was to be placed.</summary>
    public bool subStepCancel { private get; set; }

    /// <summary>The piece of the woods that the player is to clear.</summary>
    public uint obstacleSelectId { get; private set; }

    /// <summary>Whether the step waits for a tap on its building. An earlier tap would open pages under a scene.</summary>
    public bool awaitsBuilding => (tutorialUseStepId, subStepCurr) is
        (NewStep4, 2) or (NewStep5, 1) or (NewStep7, 2) or (PartStep_MapEdit, 2 or 3);

    /// <summary>Whether the step waits for a click on the compass.</summary>
    public bool awaitsCompass => (tutorialUseStepId, subStepCurr) is (NewStep8, 2);

    static bool HasLessonArms => My.curDeck.armsIDs.Contains(MultiMisailID);

    void GoTo(int subStep)
    {
        subStepCurr = subStep;
        GeneralTutorialStart();
    }

    void Begin(TutorialStep step)
    {
        tutorialUseStepId = step;
        GoTo(0);
    }

    // Steps 0 and 1: from the title to the town.

    void NewStep0_Start()
    {
        switch (subStepCurr)
        {
            case 0:
                subStepCurr = 1;
                Report(NewStep0);
                break;
            case 1:
                (tutorialUseStepId, subStepCurr) = (NewStep1, 0);
                Director.ChangeScene(OrvoC.Scenes.Town, release: true);
                break;
        }
    }

    void NewStep1_Start()
    {
        switch (subStepCurr)
        {
            case 0:
                subStepCurr = 2;
                Report(NewStep1);
                break;
            case 2:
                Begin(NewStep2);
                break;
        }
    }

    // Step 2: two pieces of the woods are cleared. The tile that clears one adds 1 to the sub-step.

    void NewStep2_Start()
    {
        switch (subStepCurr)
        {
            case 0 when IsCleared(FirstWoods):
                GoTo(IsCleared(SecondWoods) ? 4 : 3);
                break;
            case 0:
                Director.PlayTask(CamMoveZoomOut());
                Tell(1, 55, 0.5f, NewStep2_CutEnd);
                break;
            case 2 or 3:
                obstacleSelectId = subStepCurr == 2 ? FirstWoods : SecondWoods;
                SetObstacleArrow3D();
                break;
            case 4:
                subStepCurr = 5;
                HideArrows();
                Director.PlayTask(CamMoveZoomOut());
                Report(NewStep2);
                break;
            case 5:
                Begin(NewStep3);
                break;
        }

        static bool IsCleared(uint woods) => Town.map.FindSectionFromObstacle(woods) is { isOpened: true };
    }

    void NewStep2_CutEnd() => GoTo(2);

    // Step 3: a gold mill is built. The town reports the step when the work begins, and starts it when the work is confirmed.

    void NewStep3_Start()
    {
        switch (subStepCurr)
        {
            case 0 when My.buildings.Exists(static building => IsGoldProducer(building.data)):
                GoTo(2);
                break;
            case 0 when subStepCancel:
                subStepCancel = false;
                NewStep3_CutEnd();
                break;
            case 0:
                Tell(1, 56, Enjoyment, NewStep3_CutEnd);
                break;
            case 2:
                if (!IsDone(NewStep3))
                    Report(NewStep3);
                Director.PlayTask(CamMoveDefault());
                Begin(NewStep4);
                break;
        }
    }

    void NewStep3_CutEnd()
    {
        subStepCurr = 2;
        SetFocusBuildingShop();
    }

    public static bool IsGoldProducer(BuildingData row) =>
        row is { buildingType: BUILDING_TYPE.PRODUCE, produceResource: RESOURCE_TYPE.GOLD };

    // Step 4: the lighthouse is upgraded. The town reports the step when the upgrade is confirmed.

    void NewStep4_Start()
    {
        switch (subStepCurr)
        {
            case 0:
                ResumeUpgrade();
                break;
            case 2:
                HideArrows();
                Director.selection = null;
                Tell(3, 58, 2, Newstep4_CutEnd);
                break;
            case 4:
                Director.ui.Hide("ui_buildSelect");
                Director.ui.Hide("ui_unlockArms");
                Begin(NewStep5);
                break;
        }
    }

    void ResumeUpgrade()
    {
        Town.FixedUpdate(0); // an upgrade that has ended while the player was away is completed first
        if (My.hqLevel > 1)
        {
            GoTo(2);
            Report(NewStep4);
        }
        else if (Town.hqController is { isConstruction: true } lighthouse)
        {
            subStepCurr = 2;
            Director.selection = lighthouse.actor; // its action bar points at the tile that finishes the work
        }
        else
        {
            Director.selection = null; // the mill's name would lie over the lighthouse
            Tell(1, 57, Enjoyment, Newstep4_CutEnd);
        }
    }

    void Newstep4_CutEnd()
    {
        if (subStepCurr == 3)
        {
            GoTo(4);
            return;
        }
        subStepCurr = 2;
        PointAtBuilding(Town.hqController);
    }

    // Step 5: the rocketeers and a lent scanner go into the deck. The armory starts the step after each of them.

    void NewStep5_Start()
    {
        switch (subStepCurr)
        {
            case 0 when HasLessonArms:
                GoTo(4);
                break;
            case 0:
                subStepCurr = 1;
                My.EarnEquipment(ScannerID, 1);
                PointAtBuilding(Town.armoryController);
                break;
            case 1:
                Tell(2, 59, 0, Newstep5_CutEnd);
                break;
            case 3:
                Director.ui.Hide("ui_armory");
                Director.PlayTask(CamMoveDefault());
                GoTo(4);
                break;
            case 4 when IsDone(NewStep5):
                GoTo(5);
                break;
            case 4:
                subStepCurr = 5;
                Report(NewStep5);
                break;
            case 5:
                My.UseEquipment(ScannerID, 1);
                Begin(NewStep6);
                break;
        }
    }

    void Newstep5_CutEnd()
    {
        subStepCurr = 3;
        if (My.curDeck.skillIDs.Contains(ScannerID)) // it was saved before, unlike the rocketeers: nothing is left to do
            GeneralTutorialStart();
    }

    // Step 7: the drone is upgraded. The armory starts the step when it opens, and reports it when it shows the drone.

    void NewStep7_Start()
    {
        switch (subStepCurr)
        {
            case 0 when My.Find_ArmsInfo(DroneID) is { level: > 1 }:
                subStepCurr = 2;
                Report(NewStep7);
                break;
            case 0:
                Tell(1, 62, 0.5f, Newstep7_CutEnd);
                break;
            case 2:
                Tell(0, 63, 0, null);
                break;
        }
    }

    void Newstep7_CutEnd()
    {
        subStepCurr = 2;
        PointAtBuilding(Town.armoryController);
    }

    // Step 8: the list of goals. The compass starts the step when it is clicked.

    void NewStep8_Start()
    {
        switch (subStepCurr)
        {
            case 0:
                HideArrows();
                SetBtnQuest(true);
                Tell(1, 64, 0.5f, NewStep8_CutEnd);
                break;
            case 2:
                HideArrows();
                Tell(3, 65, 0.5f, NewStep8_CutEnd);
                break;
        }
    }

    void NewStep8_CutEnd()
    {
        if (subStepCurr == 1)
        {
            subStepCurr = 2;
            SetFocusQuest();
            return;
        }
        subStepCurr = 0;
        TownUI_Active(true);
        foreach (string page in (string[])["ui_townMain", "ui_etcBt", "ui_resource"])
            Director.ui.Deactive(page); // the answer leads to the sea chart, and no page may open before that
        Director.ui.Hide("ui_quest");
        Director.PlayTask(CamMoveDefault());
        Report(NewStep8);
    }
}
