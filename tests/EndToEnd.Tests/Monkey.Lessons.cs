using Orvo.App;
using Orvo.Game;
using Orvo.LocalWorld;

namespace Orvo.EndToEnd.Tests;

sealed partial class Monkey
{
    /// <summary>
    /// The number of random actions in one step. After them the monkey only follows the arrows, which must then lead on.
    /// </summary>
    const int DeedsInAStep = 70;

    /// <summary>Goes through the first run and the editor's lesson, and does anything else between two hints.</summary>
    public string? Learn() => Watch(() =>
    {
        pilot.SetWorld(new Conditions { Lessons = Lessons.On }, $"luck={seed}");
        pilot.Enter();
        StrayThroughLessons();
        GoHome();
        if (!Director.tutorial.isMapEditLessonDue) // it was met on the way
            return;
        Director.tooltip.CloseAll(); // one that the way home has opened may lie over the button, until the next tap anywhere
        pilot.ClickElement("btnMapEditor");
        pilot.ClickArrow();
        StrayThroughLessons();
    });

    void StrayThroughLessons()
    {
        while (Pilot.IsInLesson)
        {
            var step = Director.tutorial.tutorialUseStepId;
            for (int i = 0; i < DeedsInAStep && Pilot.IsInLesson && Director.tutorial.tutorialUseStepId == step; i++)
                Do(SystemUI.HasMessages ? Escape : chance.Next(5) == 0 ? FollowHint : Choose());
            while (SystemUI.HasMessages)
                Do(Escape);
            if (Pilot.IsInLesson && Director.tutorial.tutorialUseStepId == step)
                Do(() => pilot.FollowLessons(until: step + 1));
        }
    }

    void FollowHint()
    {
        Note($"follows {Director.tutorial.tutorialUseStepId}, sub-step {Director.tutorial.subStepCurr}");
        pilot.FollowHint();
    }
}
