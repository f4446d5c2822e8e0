using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor.TutorialStep;

namespace Orvo.Game;

/// <summary>
/// The lessons: the nine general steps of the first run, and the part steps that introduce one feature each. A step is a small
/// state machine over <see cref="subStepCurr"/>. Its start does nothing at a sub-step that it does not handle, so pages call it
/// whenever the player has done what was asked. Only the server remembers which steps are done.
/// </summary>
[OnlyShows]
public sealed partial class TutorialSupervisor
{
    /// <summary>The value of a step is its bit in the mask of completed steps.</summary>
    public enum TutorialStep
    {
        StepEnd = -1,
        NewStep0, NewStep1, NewStep2, NewStep3, NewStep4, NewStep5, NewStep6, NewStep7, NewStep8,
        PartStep_Office, PartStep_PvpOpen, PartStep_Material, PartStep_MapEdit, PartStep_FreeChest, PartStep_PveStage2,
    }

    int mCompletionBit;

    /// <summary>The task that the lesson is waiting for: a cutscene that is about to begin, or the drone's flight.</summary>
    SceneTask? mWaiting;

    /// <summary>Whether the first run is under way.</summary>
    public bool isGeneralTutorialState { get; private set; }

    /// <summary>Whether the lesson about a single feature is under way.</summary>
    public bool isPartTutorialState { get; private set; }

    /// <summary>The current step. Before the first login it is the first one.</summary>
    public TutorialStep tutorialUseStepId { get; set; }

    /// <summary>The progress within the current step, which begins at 0.</summary>
    public int subStepCurr { get; set; }

    /// <summary>Whether the back key must not lead out of a lesson. The one about offices is only an offer.</summary>
    public bool holdsBackKey => isGeneralTutorialState || isPartTutorialState && tutorialUseStepId != PartStep_Office;

    static MyPlayer My => Director.my!;
    static TownSupervisor Town => Director.town;

    /// <summary>Sets the mask of completed steps at a login. The first general step that is missing comes next.</summary>
    public void SetServerTutorialId(int tutorialId)
    {
        Interrupt();
        mCompletionBit = tutorialId;
        var step = NewStep0;
        while (step <= NewStep8 && IsDone(step))
            step++;
        (isGeneralTutorialState, isPartTutorialState) = (step <= NewStep8, false);
        (tutorialUseStepId, subStepCurr, subStepCancel) = (isGeneralTutorialState ? step : StepEnd, 0, false);
    }

    /// <summary>Removes a lesson's arrows, cutscenes and pending waits, and unlocks what it has locked.</summary>
    public void Interrupt()
    {
        mWaiting?.Stop();
        SkipTutorialCutScene();
        playingCutScene?.Hide();
        HideArrows();
        ForgetBattle();
        if (isGeneralTutorialState)
            SetResourcesAndButtons(active: true);
        if (!isGeneralTutorialState && !isPartTutorialState)
            return;
        TownAllBtnInteractable(true);
        MapEditor?.SetTutorialState(true);
    }

    public bool IsTutorialCompletionIdCheck(int index) => (mCompletionBit >> index & 1) != 0;

    public void SetTutorialCompletionId(int index) => mCompletionBit |= 1 << index;

    /// <summary>
    /// Marks a step as done and reports it; the server's answer advances the tutorial. A repeated report sends no mask.
    /// </summary>
    public void ReqTutorialInfo(int tutorialIdx, uint vilIdx, uint mIdx)
    {
        bool isNew = !IsTutorialCompletionIdCheck(tutorialIdx);
        SetTutorialCompletionId(tutorialIdx);
        Packet.Account.ReqTutorialInfo.Send(isNew ? mCompletionBit : 0, vilIdx, mIdx, ans => PCKTutorialInfo(ans, tutorialIdx));
    }

    /// <summary>Continues the current general step.</summary>
    public void GeneralTutorialStart()
    {
        Action? start = tutorialUseStepId switch
        {
            NewStep0 => NewStep0_Start,
            NewStep1 => NewStep1_Start,
            NewStep2 => NewStep2_Start,
            NewStep3 => NewStep3_Start,
            NewStep4 => NewStep4_Start,
            NewStep5 => NewStep5_Start,
            NewStep6 => NewStep6_Start,
            NewStep7 => NewStep7_Start,
            NewStep8 => NewStep8_Start,
            _ => null,
        };
        start?.Invoke();
    }

    /// <summary>Continues the current part step.</summary>
    public void PartTutorialStart()
    {
        Action? start = tutorialUseStepId switch
        {
            PartStep_Office => PartStapOffice_Start,
            PartStep_PvpOpen => PartStapPvpOpen_Start,
            PartStep_Material => PartStapMaterial_Start,
            PartStep_MapEdit => PartStapMapEdit_Start,
            PartStep_FreeChest => PartStapFreeChest_Start,
            PartStep_PveStage2 => PartStapPveStage2_Start,
            _ => null,
        };
        start?.Invoke();
    }

    /// <summary>Ends the current part step without reporting it.</summary>
    public void PartTutorialCancel() => (isPartTutorialState, tutorialUseStepId, subStepCurr) = (false, StepEnd, 0);

    bool IsDone(TutorialStep step) => IsTutorialCompletionIdCheck((int)step);

    void Report(TutorialStep step) => ReqTutorialInfo((int)step, 0, 0);

    /// <summary>
    /// Handles the answer to a completed step. Only the answer for the current step counts: a late or repeated one would complete
    /// the next step unplayed.
    /// </summary>
    void PCKTutorialInfo(Packet.Account.AnsTutorialInfo answer, int tutorialIdx)
    {
        if (tutorialIdx != (int)tutorialUseStepId)
            return;
        bool isFirstRun = isGeneralTutorialState || tutorialUseStepId == PartStep_PveStage2;
        if (answer.result != RESULT_CODE.SUCCESS)
        {
            if (isFirstRun)
                Await(ReturnToTitle());
            return;
        }
        if (isFirstRun)
            MarketingManager.SetEventTutorialStepEndTracking(tutorialUseStepId);
        if (answer.vidx > 0 && Director.curSceneKey == OrvoC.Scenes.Battle)
            Director.battle.PCK_TutorialPveEnd(answer);
        StepCompletion();
    }

    /// <summary>
    /// Returns to the title after a refusal, since the interface stays locked until a new login and not every error message goes
    /// there.
    /// </summary>
    static IEnumerator ReturnToTitle()
    {
        do
            yield return null;
        while (SystemUI.HasMessages || Director.sceneChanging);
        SystemUI.GoToTitleScene();
    }

    void StepCompletion()
    {
        switch (tutorialUseStepId)
        {
            case NewStep0 or NewStep1 or NewStep2 or NewStep4 or NewStep5:
                GeneralTutorialStart();
                break;
            case NewStep7:
                tutorialUseStepId = NewStep8;
                if (Director.ui.IsLoaded<UI2D_Armory>("ui_armory") is { isShow: true } armory)
                    armory.FreeCloseButton(); // its closing starts the step
                else
                    GeneralTutorialStart();
                break;
            case NewStep8:
                isGeneralTutorialState = false;
                PartTutorialPveStage2Start();
                break;
            case PartStep_Material:
                HideTutorialArrow2D();
                goto case PartStep_PveStage2;
            case PartStep_PveStage2:
                TownAllBtnInteractable(true);
                PartTutorialCancel();
                break;
            case PartStep_Office or PartStep_PvpOpen or PartStep_MapEdit or PartStep_FreeChest:
                PartTutorialCancel();
                break;
        }
    }

    /// <summary>Moves to a sub-step at which the lesson waits, and plays a cutscene after some seconds.</summary>
    void Tell(int subStep, uint scene, float delay, Action? end, bool pausesBattle = false)
    {
        subStepCurr = subStep;
        Await(WaitTutorialCutScene(scene, delay, pausesBattle, ForThisStep(end)));
    }

    /// <summary>Like <see cref="Tell"/>, without the delay.</summary>
    void TellNow(int subStep, uint scene, Action end)
    {
        subStepCurr = subStep;
        PlayTutorialCutScene(scene, ForThisStep(end));
    }

    /// <summary>
    /// Wraps a cutscene's end callback, so that it is skipped if its step is over or the return to the title has closed the
    /// cutscene.
    /// </summary>
    Action ForThisStep(Action? end)
    {
        var step = tutorialUseStepId;
        return () =>
        {
            if (step == tutorialUseStepId && Director.curSceneKey != OrvoC.Scenes.Title)
                end?.Invoke();
        };
    }

    void Await(IEnumerator task)
    {
        mWaiting?.Stop();
        mWaiting = Director.PlayTask(task);
    }
}
