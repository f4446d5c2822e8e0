using Orvo.Runtime;

namespace Orvo.Game;

public sealed partial class UIManager
{
    /// <summary>Points the tutorial's arrow at something. A player who has finished the tutorial is shown none.</summary>
    public void ShowArrow(SceneObject target, bool is3d, bool closable, Action? onClosed) { }
}
