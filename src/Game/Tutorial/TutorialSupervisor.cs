namespace Orvo.Game;

/// <summary>The steps in which a new player learns the game. Before the first login answer it stands at the first one.</summary>
public sealed partial class TutorialSupervisor
{
    public enum TutorialStep
    {
        StepEnd = -1,
        NewStep0, NewStep1, NewStep2, NewStep3, NewStep4, NewStep5, NewStep6, NewStep7, NewStep8,
        PartStep_Office, PartStep_PvpOpen, PartStep_Material, PartStep_MapEdit, PartStep_FreeChest, PartStep_PveStage2,
    }

    int mServerTutoriId;

    /// <summary>Whether one of the first steps is under way.</summary>
    public bool isGeneralTutorialState { get; private set; }

    /// <summary>Whether one of the later tutorials, of a single feature, is under way.</summary>
    public bool isPartTutorialState { get; private set; }

    public TutorialStep tutorialUseStepId { get; set; }

    /// <summary>Takes the mask of completed steps. The first one of the general steps that is missing comes next.</summary>
    public void SetServerTutorialId(int tutorialId)
    {
        mServerTutoriId = tutorialId;
        isGeneralTutorialState = isPartTutorialState = false;
        tutorialUseStepId = TutorialStep.StepEnd;
        for (var step = TutorialStep.NewStep0; step <= TutorialStep.NewStep8; step++)
        {
            if (IsTutorialCompletionIdCheck((int)step))
                continue;
            isGeneralTutorialState = true;
            tutorialUseStepId = step;
            return;
        }
    }

    /// <summary>
    /// Begins the step that is due. The first steps have no guide yet, so the player goes to the town without them.
    /// </summary>
    public void GeneralTutorialStart()
    {
        if (tutorialUseStepId != TutorialStep.NewStep0)
            return;
        SetServerTutorialId(mServerTutoriId | 0x1FF);
        Director.ChangeScene(OrvoC.Scenes.Town, release: false, new TownSceneParam());
    }

    /// <summary>Turns to the tutorial of the second stage of the world map.</summary>
    public void PartTutorialPveStage2Start()
    {
        isPartTutorialState = true;
        tutorialUseStepId = TutorialStep.PartStep_PveStage2;
    }

    public bool IsTutorialCompletionIdCheck(int index) => (mServerTutoriId >> index & 1) != 0;
}
