using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Plays the story's cutscenes, for the lessons and for other callers.</summary>
public sealed partial class TutorialSupervisor
{
    const string CutScenePage = "ui_tutorialCutScene", SkipPage = "ui_tutorialSkip";

    /// <summary>The page with which the film is skipped.</summary>
    public UI2D_TutorialSkip? introTutorialSkip => Director.ui.GetUI<UI2D_TutorialSkip>(SkipPage);

    /// <summary>The story's page while it plays a scene.</summary>
    public UI2D_CutScene? playingCutScene =>
        Director.ui.IsLoaded<UI2D_CutScene>(CutScenePage) is { isShow: true } page ? page : null;

    /// <summary>Plays a scene. The action runs at its end, also where the scene has no lines or is closed from outside.</summary>
    public void PlayTutorialCutScene(uint id, Action? endAction)
    {
        if (Director.ui.GetUI<UI2D_CutScene>(CutScenePage) is { } page)
            page.PlayCutScene(id, endAction);
        else
            endAction?.Invoke();
        if (Director.ui.IsShow(SkipPage))
            introTutorialSkip!.Object.MoveToFront();
    }

    /// <summary>A task that plays a scene after some seconds, and may stop the battle under it.</summary>
    public IEnumerator WaitTutorialCutScene(uint id, float deley, bool battleAllPuase, Action? endAction)
    {
        yield return Wait.Seconds(deley);
        if (battleAllPuase)
            Director.battle.timeScale = 0;
        PlayTutorialCutScene(id, endAction);
    }

    /// <summary>Ends the scene that plays, without its end action.</summary>
    public void SkipTutorialCutScene() => playingCutScene?.SkipCut();

    /// <summary>Goes on with a scene that has waited for the player's name.</summary>
    public void NickNameCompletion() => playingCutScene?.PlayCutNext();
}
