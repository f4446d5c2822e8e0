using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>What a battle asks of the tutorial. A player who has finished it is never held back.</summary>
public sealed partial class TutorialSupervisor
{
    /// <summary>The tile that the player is to tap.</summary>
    public Point2 TutorialBattleTouchPoint { get; set; }

    public bool IsTutorialBattleTouchCheck(Point2 point) =>
        point - TutorialBattleTouchPoint is { x: >= -5 and < 10, y: >= -5 and < 10 };

    /// <summary>The display's: frees or locks the card at a place.</summary>
    public Action<int, bool>? OnTutorialUseSlot, OnTutorialUseSkillSlot;

    // Where the cards lie, in their order, for the arrow; and that one of them was chosen.

    [Awaited]
    public void SetTransformBattleSlot(SceneObject slot) { }

    [Awaited]
    public void SetTranformBattleSkillSlot(SceneObject slot) { }

    [Awaited]
    public void BattleSlotSelect() { }

    /// <summary>Shows or hides the notice that the player now attacks alone.</summary>
    [Awaited]
    public void SetTutorialFreeAttackAlarm(bool show) { }

    /// <summary>Locks or frees all cards.</summary>
    [Awaited]
    public void AllUseSlot(bool usable) { }

    /// <summary>Waits for the drone before the lesson goes on.</summary>
    public IEnumerator BattleDroneDestinationMoveTime()
    {
        yield break;
    }
}
