using System.Numerics;
using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Piloting;

/// <summary>Reads the story and follows the arrows, as a player who does only what he is shown.</summary>
public sealed partial class Pilot
{
    /// <summary>Seconds in which a page comes to rest, so that an arrow stands in its final place.</summary>
    const double Glance = 0.6;

    int picturesOfLessons;

    static UI2D_CutScene? Story => Director.initialized ? Director.tutorial.playingCutScene : null;
    static TutorialSupervisor Tutorial => Director.tutorial;

    /// <summary>Whether the first run or a later lesson is under way.</summary>
    public static bool IsInLesson => Director.initialized && (Tutorial.isGeneralTutorialState || Tutorial.isPartTutorialState);

    /// <summary>Whether a picture is saved of every line that is read and of every arrow that is followed.</summary>
    public bool PicturesLessons { get; set; }

    /// <summary>Waits for a scene of the story, and reads it to its end.</summary>
    public void ReadStory()
    {
        WaitUntil(() => Story is not null, 10, () => "Nobody has anything to say.");
        ReadStoryIfAny();
    }

    /// <summary>Plays any scene of the story by its id, which no player could, and reads it.</summary>
    public void ReadStory(uint id)
    {
        Tutorial.PlayTutorialCutScene(id, null);
        ReadStoryIfAny();
    }

    /// <summary>Reads the scene that is playing to its end. The result is false if none is.</summary>
    public bool ReadStoryIfAny()
    {
        if (Story?.currPlayId is not { } id)
            return false;
        WaitUntil(
            () =>
            {
                if (Story is { awaitsClick: true })
                    ClickAsShown(WindowSize / 2, $"scene-{id}");
                return Story?.currPlayId != id;
            },
            30, () => $"Scene {id} does not end.");
        return true;
    }

    /// <summary>Does what the lessons show until none runs, or until a step of the first run has begun.</summary>
    public void FollowLessons(TutorialStep? until = null)
    {
        WaitUntil(() => IsInLesson, Patience, () => "No lesson runs.");
        WaitUntil(
            () =>
            {
                if (!IsInLesson || Tutorial.tutorialUseStepId >= until)
                    return true;
                FollowHint();
                return false;
            },
            BattleLength, () => $"The lesson stands at {Tutorial.tutorialUseStepId}, sub-step {Tutorial.subStepCurr}.");
    }

    /// <summary>Does what a lesson shows now, if it shows anything.</summary>
    public void FollowHint()
    {
        if (ReadStoryIfAny())
            return;
        if (Director.ui.IsShow("ui_chestOpen"))
            Click(WindowSize / 2);
        else if (FindArrow() is not null)
            ClickArrowAtRest();
    }

    /// <summary>Waits for an arrow, and clicks where it points.</summary>
    public void ClickArrow()
    {
        WaitUntil(() => FindArrow() is not null, 10, () => "No arrow comes.");
        ClickArrowAtRest();
    }

    /// <summary>The point of an arrow, from the window's upper left; null if no arrow is visible.</summary>
    public Vector2? FindArrow()
    {
        if (Director.sceneChanging || Director.cam.translate || Story is not null)
            return null;
        if (Director.ui.IsLoaded<UI2D_TutorialArrow>("ui_tutorialArrow") is { isVisible: true } arrow)
            return FromTop(Director.canvas2D.ToScreen(Director.canvas2DTM.ToLocal(arrow.tip).AsVector2()));
        return Tutorial.tutorialArrow_3D is { Active: true } marker ? ToWindow(marker.Position) : null;
    }

    /// <summary>Clicks where the arrow points. If the arrow is out of view, the view is dragged to it first.</summary>
    void ClickArrowAtRest()
    {
        Sleep(Glance);
        if (FindArrow() is not { } point)
            return;
        bool isInWorld = Tutorial.tutorialArrow_3D is { Active: true };
        if (point == Vector2.Clamp(point, default, WindowSize) && !(isInWorld && sight.IsUnderPage(FromTop(point))))
            ClickAsShown(point, "arrow");
        else
            DragToMiddle(point);
    }

    void ClickAsShown(Vector2 point, string what)
    {
        if (PicturesLessons)
            SavePicture($"lesson-{++picturesOfLessons:000}-{what}.png");
        Click(point);
    }
}
