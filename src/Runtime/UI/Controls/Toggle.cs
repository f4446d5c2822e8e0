namespace Orvo.Runtime;

/// <summary>
/// A switch. Its event comes only when it really changes, be it by hand or by code. Of a group one is on at the most: the
/// others go off, and their events have run, before the event of the one that goes on.
/// </summary>
public class Toggle : Selectable, IPointerClick
{
    [Setting] bool on;
    [Setting] ToggleGroup? group;
    [Setting] SceneObject? onPart;
    [Setting] SceneObject? offPart;

    /// <summary>What a change does, with the new state.</summary>
    public Action<bool>? Changed { get; set; }

    /// <summary>What a click on the chosen one of a group does: a tab can lead back to its first page.</summary>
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

    /// <summary>Raised at every change, also at one without an event: for visuals that follow the state.</summary>
    public event Action<bool>? Shown;

    /// <summary>Changes it, and the others of its group, without any event.</summary>
    public void SetWithoutEvent(bool value) => Set(value, withEvent: false);

    /// <summary>Flips it as a person does: the chosen one of a group stays on.</summary>
    public virtual void OnPointerClick(PointerEvent e)
    {
        if (!IsUsable)
            return;
        if (on && group is { AllowsNone: false } && group.Exists())
            ClickedAgain?.Invoke();
        else
            On = !on;
        e.TellUse(this);
    }

    protected internal override void OnWake()
    {
        group?.Add(this);
        ShowOn();
    }

    protected internal override void OnDestroyed() => group?.Remove(this);

    /// <summary>Shows whether it is on.</summary>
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

/// <summary>Toggles of which one is on at the most.</summary>
public sealed class ToggleGroup : Component
{
    readonly List<Toggle> toggles = [];
    [Setting] bool allowsNone;

    /// <summary>Whether a person can switch the chosen one off. Code always can.</summary>
    public bool AllowsNone { get => allowsNone; set => allowsNone = value; }

    /// <summary>The one that is on.</summary>
    public Toggle? Chosen => toggles.Find(static toggle => toggle.On);

    /// <summary>A toggle that a template has switched on gives way to one that was chosen before it woke.</summary>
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
