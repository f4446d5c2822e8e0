namespace Orvo.Runtime;

/// <summary>Shows a control in a state that it is not in: for pages that are there to be looked at.</summary>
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
