namespace Orvo.Runtime;

/// <summary>Shows a control in another state than its own, for pages that only present the controls.</summary>
public sealed class ShownState : Component
{
    [Setting] SelectionState shown = SelectionState.Pressed;

    protected internal override void OnStart()
    {
        foreach (var part in Object.GetAllInChildren<IShowsState>())
            part.ShowState(shown, instant: true);
    }

    protected internal override void OnEachFrame() => Enabled = false;
}
