using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Shows one set of objects in high quality and another in low quality. The option is read when the component is enabled.
/// </summary>
public sealed class QualityOptionComponent : Component
{
    [Setting] List<SceneObject> mLows = [];
    [Setting] List<SceneObject> mHighs = [];

    protected override void OnEnabled()
    {
        bool isHigh = Options.Graphic == Options.On;
        foreach (var low in mLows)
            low.SetActive(!isHigh);
        foreach (var high in mHighs)
            high.SetActive(isHigh);
    }
}
