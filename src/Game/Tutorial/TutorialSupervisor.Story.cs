using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class TutorialSupervisor
{
    /// <summary>The arrow in the world; null until a lesson has needed it.</summary>
    public SceneObject? tutorialArrow_3D { get; private set; }

    /// <summary>Plays a scene of the story. There are none to see yet, so it is over at once.</summary>
    public void PlayTutorialCutScene(int id, Action? endAction) => endAction?.Invoke();
}
