using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Plays the story's cutscenes, for the lessons and for other callers.</summary>
public sealed partial class TutorialSupervisor
{
    const string CutScenePage = "ui_tutorialCutScene", SkipPage = "ui_tutorialSkip";

    /// <summary>The page with the button that skips the film.</summary>
    public UI2D_TutorialSkip? introTutorialSkip => Director.ui.GetUI<UI2D_TutorialSkip>(SkipPage);

    /// <summary>The page of cutscenes while it is playing one.</summary>
    public UI2D_CutScene? playingCutScene =>
        Director.ui.IsLoaded<UI2D_CutScene>(CutScenePage) is { isShow: true } page ? page : null;

    /// <summary>
    /// Plays a cutscene. The action runs at its end, even if the cutscene has no lines or is closed from outside.
    /// </summary>
    public void PlayTutorialCutScene(uint id, Action? endAction)
    {
        if (Director.ui.GetUI<UI2D_CutScene>(CutScenePage) is { } page)
            page.PlayCutScene(id, endAction);
        else
            endAction?.Invoke();
        if (Director.ui.IsShow(SkipPage))
            introTutorialSkip!.Object.MoveToFront();
    }

    /// <summary>A task that plays a cutscene after some seconds, and can pause the battle meanwhile.</summary>
    public IEnumerator WaitTutorialCutScene(uint id, float deley, bool battleAllPuase, Action? endAction)
    {
        yield return Wait.Seconds(deley);
        if (battleAllPuase)
            Director.battle.timeScale = 0;
        PlayTutorialCutScene(id, endAction);
    }

    /// <summary>Ends the current cutscene, without its end action.</summary>
    public void SkipTutorialCutScene() => playingCutScene?.SkipCut();

    /// <summary>Continues a cutscene that has waited for the player's name.</summary>
    public void NickNameCompletion() => playingCutScene?.PlayCutNext();
}
