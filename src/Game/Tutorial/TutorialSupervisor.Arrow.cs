using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>What pages ask of the tutorial. A player who has finished it is shown nothing.</summary>
public sealed partial class TutorialSupervisor
{
    /// <summary>Points at what the player is to press next.</summary>
    [Awaited]
    public void SetTutorialArrow2D(SceneObject? target, bool is3D) { }

    public void HideTutorialArrow2D() => Director.ui.IsLoaded<UIBase>("ui_tutorialArrow")?.Hide();

    /// <summary>Goes on with the lesson of a single feature.</summary>
    [Awaited]
    public void PartTutorialStart() { }
}
