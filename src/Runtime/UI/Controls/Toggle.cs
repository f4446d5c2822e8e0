namespace Orvo.Runtime;

/// <summary>
/// A switch. Its callback is called only for real changes, whether by a person or by code. In a group at most one toggle is on:
/// the others are switched off, and their callbacks have run, before the callback of the one that is switched on.
/// </summary>
public class Toggle : Selectable, IPointerClick
{
    [Setting] bool on;
    [Setting] ToggleGroup? group;
    [Setting] SceneObject? onPart;
    [Setting] SceneObject? offPart;

    /// <summary>Called after a change, with the new state.</summary>
    public Action<bool>? Changed { get; set; }

    /// <summary>Called on a click on the selected toggle of a group, so that a tab can lead back to its first page.</summary>
    public Action? ClickedAgain { get; set; }

    public bool On { get => on; set => Set(value, withEvent: true); }

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            if (group == value)
                return;
            group?.Remove(this);
            group = value;
            group?.Add(this);
        }
    }

    /// <summary>An object that is active only while the toggle is on.</summary>
    public SceneObject? OnPart { get => onPart; set => onPart = value; }

    /// <summary>An object that is active only while the toggle is off.</summary>
    public SceneObject? OffPart { get => offPart; set => offPart = value; }

    /// <summary>Raised at every change, even one without a callback, for visuals that follow the state.</summary>
    public event Action<bool>? Shown;

    /// <summary>Changes the toggle, and the others of its group, without any callback.</summary>
    public void SetWithoutEvent(bool value) => Set(value, withEvent: false);

    /// <summary>
    /// Switches the toggle as a person does: the selected one of a group stays on, and quick clicks switch only once.
    /// </summary>
    public virtual void OnPointerClick(PointerEvent e)
    {
        if (!IsUsable)
            return;
        if (on && group is { AllowsNone: false } && group.Exists())
        {
            ClickedAgain?.Invoke();
        }
        else
        {
            On = !on;
            Stage.Parts.Get<Input>().TakeBurstAsOne();
        }
        e.TellUse(this);
    }

    protected internal override void OnWake()
    {
        group?.Add(this);
        ShowOn();
    }

    protected internal override void OnDestroyed() => group?.Remove(this);

    /// <summary>Shows whether the toggle is on.</summary>
    protected virtual void ShowOn()
    {
        onPart?.SetActive(on);
        offPart?.SetActive(!on);
    }

    internal void Set(bool value, bool withEvent)
    {
        if (on == value)
            return;
        on = value;
        ShowOn();
        Shown?.Invoke(on);
        if (on)
            group?.SwitchOthersOff(this, withEvent);
        if (withEvent && on == value)
            Changed?.Invoke(on);
    }
}

/// <summary>A group of toggles, of which at most one is on.</summary>
public sealed class ToggleGroup : Component
{
    readonly List<Toggle> toggles = [];
    [Setting] bool allowsNone;

    /// <summary>Whether a person can switch the selected toggle off. Code always can.</summary>
    public bool AllowsNone { get => allowsNone; set => allowsNone = value; }

    /// <summary>The toggle that is on.</summary>
    public Toggle? Chosen => toggles.Find(static toggle => toggle.On);

    /// <summary>
    /// Adds a toggle. One that a template has switched on is switched off if another one was selected before it woke.
    /// </summary>
    internal void Add(Toggle toggle)
    {
        if (toggles.Contains(toggle))
            return;
        if (toggle.On && Chosen is not null)
            toggle.SetWithoutEvent(false);
        toggles.Add(toggle);
    }

    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal void SwitchOthersOff(Toggle chosen, bool withEvent)
    {
        if (!toggles.Contains(chosen))
            toggles.Add(chosen);
        for (int i = 0; i < toggles.Count; i++)
        {
            if (toggles[i] != chosen)
                toggles[i].Set(false, withEvent);
        }
    }
}
