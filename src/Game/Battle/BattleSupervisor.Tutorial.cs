using System.Numerics;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>In a player's first battle, taps go where the tutorial points.</summary>
public sealed partial class BattleSupervisor
{
    /// <summary>The moments of that lesson at which a card is sent: the last one is the drone.</summary>
    const int FirstLanding = 4, DroneFlight = 8;

    /// <summary>Whether a tap counts. One that is near enough is moved onto the very tile.</summary>
    public bool IsTutorialMapTouch(ref Vector3 point)
    {
        if (!IsTutorialAt(TutorialStep.NewStep6) || map is null)
            return true;
        var tutorial = Director.tutorial;
        if (tutorial.subStepCurr <= DroneFlight)
        {
            if (!tutorial.IsTutorialBattleTouchCheck(map.Position_To_BuildPoint(point, GridSpace.World)))
                return false;
            point = map.BuildPoint_To_Position(tutorial.TutorialBattleTouchPoint, GridSpace.World);
        }
        if (tutorial.subStepCurr is FirstLanding or DroneFlight)
            tutorial.AllUseSlot(false);
        if (tutorial.subStepCurr == DroneFlight)
            Director.PlayTask(tutorial.BattleDroneDestinationMoveTime());
        return true;
    }

    static bool IsTutorialAt(TutorialStep step) => Director.tutorial.tutorialUseStepId == step;

    /// <summary>The battle has stood still until the player did as he was shown.</summary>
    void OnTutorialUse()
    {
        if (!IsTutorialAt(TutorialStep.NewStep6))
            return;
        var tutorial = Director.tutorial;
        tutorial.TutorialBattleTouchPoint = Point2.zero;
        if (timeScale == 0)
            timeScale = 1;
        tutorial.HideTutorialArrow2D();
        ObjectHelper.SetActive(tutorial.tutorialArrow_3D, false);
    }
}
