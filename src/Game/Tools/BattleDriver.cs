using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Advances a battle's steps and frames where no scene does.</summary>
public sealed class BattleDriver : Component
{
    public Action? AfterStep { get; set; }

    protected override void OnEachStep()
    {
        Director.battle.FixedUpdate(Clock.Step);
        AfterStep?.Invoke();
    }

    protected override void OnEachFrame() => Director.battle.Update(Stage.Clock.Delta);
}
