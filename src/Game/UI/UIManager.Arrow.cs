using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UIManager
{
    const string ArrowPage = "ui_tutorialArrow";

    /// <inheritdoc cref="UI2D_TutorialArrow.Show(SceneObject, bool, bool, Action)"/>
    public void ShowArrow(SceneObject target, bool is3d, bool closable, Action? onClosed) =>
        GetUI<UI2D_TutorialArrow>(ArrowPage)?.Show(target, is3d, closable, onClosed);

    public void HideArrow() => IsLoaded<UIBase>(ArrowPage)?.Hide();
}
