using System.Numerics;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>The guidance in a player's first battle: taps count only where the tutorial points.</summary>
public sealed partial class BattleSupervisor
{
    /// <summary>Whether the tutorial accepts a tap. One that is close enough is moved onto the exact tile.</summary>
    public bool IsTutorialMapTouch(ref Vector3 point)
    {
        var tutorial = Director.tutorial;
        if (!tutorial.leadsBattleTaps || map is null)
            return true;
        if (!tutorial.IsTutorialBattleTouchCheck(map.Position_To_BuildPoint(point, GridSpace.World)))
            return false;
        point = map.BuildPoint_To_Position(tutorial.TutorialBattleTouchPoint, GridSpace.World);
        return true;
    }

    static bool IsTutorialAt(TutorialStep step) => Director.tutorial.tutorialUseStepId == step;
}
