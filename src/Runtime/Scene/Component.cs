using System.Collections;

namespace Orvo.Runtime;

/// <summary>
/// Behaviour of a scene object. A type overrides the hooks it needs; a hook that it does not override costs nothing.
/// </summary>
public abstract class Component : Thing
{
    internal ComponentKind Kind => field ??= ComponentKind.Of(GetType());
    internal HookSlots Slots = HookSlots.None;
    internal Component? Copy;
    bool enabled = true;
    bool awake;
    bool started;

    /// <summary>The object to which the component belongs; null before it is added to one.</summary>
    public SceneObject Object { get; internal set; } = null!;

    public Stage Stage => Object.Stage;

    /// <summary>Whether the component itself is enabled; see also <see cref="IsOn"/>.</summary>
    public bool Enabled
    {
        get => enabled;
        set
        {
            enabled = value;
            if (Object is not null)
                FollowState();
        }
    }

    /// <summary>Whether the component is enabled and its object is active in the hierarchy, so that its hooks run.</summary>
    public bool IsOn { get; private set; }

    /// <summary>The pacer that advances the component instead of the frames, while it is on.</summary>
    protected internal Pacer? Pacer { get; internal set; }

    /// <summary>
    /// Called once, when its object is first active in the hierarchy, before the call that activated it returns.
    /// </summary>
    protected internal virtual void OnWake() { }

    protected internal virtual void OnEnabled() { }

    /// <summary>Called once, just before the component's first step or frame hook.</summary>
    protected internal virtual void OnStart() { }

    /// <summary>Called in every fixed step of <see cref="Clock.Step"/> seconds.</summary>
    protected internal virtual void OnEachStep() { }

    protected internal virtual void OnEachFrame() { }

    /// <summary>
    /// Called after all frame hooks and tasks. Components that move by themselves (<see cref="IAdvancing"/>) do so here.
    /// </summary>
    protected internal virtual void OnAnimate()
    {
        var part = (IAdvancing)this;
        part.Advance(Stage.Clock.Delta);
        part.Pose();
    }

    /// <summary>Called after everything else has moved, before layout and drawing.</summary>
    protected internal virtual void OnLateFrame() { }

    protected internal virtual void OnDisabled() { }

    /// <summary>Called once when the component is destroyed, if <see cref="OnWake"/> was called.</summary>
    protected internal virtual void OnDestroyed() { }

    protected internal virtual void OnApplicationPause(bool paused) { }

    protected internal virtual void OnApplicationQuit() { }

    /// <summary>
    /// Starts a task on its object, which ends with the object or with this component. Null if the component is off.
    /// </summary>
    public SceneTask? StartTask(IEnumerator steps) => Stage.Tasks.Start(steps, Object, this);

    /// <summary>
    /// Calls an operation now and then again at an interval in seconds, until <see cref="StopTasks"/> or the component's end.
    /// </summary>
    public SceneTask? Repeat(Action operation, float seconds)
    {
        return StartTask(Calls());

        IEnumerator Calls()
        {
            while (true)
            {
                operation();
                yield return Wait.Seconds(seconds);
            }
        }
    }

    /// <summary>Stops every task that this component has started.</summary>
    public void StopTasks() => Object.StopTasks(this);

    public void Destroy() => Stage.DestroyLater(this);

    public void DestroyNow()
    {
        if (IsDestroyed)
            return;
        Object?.Remove(this);
        End();
    }

    /// <summary>Copies the settings of another component. Types that are copied often may do it by hand.</summary>
    private protected virtual void OnTakeSettings(Component source) => Copier.CopyFields(Kind.Settings, source, this);

    internal void TakeSettings(Component source)
    {
        enabled = source.enabled;
        OnTakeSettings(source);
    }

    /// <summary>Calls the hooks that are due after a change of the component's own flag or its object's state.</summary>
    internal void FollowState()
    {
        if (IsDestroyed)
            return;
        bool on = enabled && Object.IsActiveInHierarchy;
        if (!awake && Object.IsActiveInHierarchy)
        {
            awake = true;
            Stage.Call(this, Kind.Overrides(Hook.Wake), static component => component.OnWake());
            on = enabled && Object.IsActiveInHierarchy && !IsDestroyed;
        }
        if (on == IsOn || !awake)
            return;
        IsOn = on;
        if (on)
        {
            Stage.Join(this, started);
            Stage.Call(this, Kind.Overrides(Hook.Enabled), static component => component.OnEnabled());
        }
        else
        {
            Stage.Leave(this);
            Stage.Call(this, Kind.Overrides(Hook.Disabled), static component => component.OnDisabled());
        }
    }

    internal void Start()
    {
        if (!IsOn || started)
            return;
        started = true;
        Stage.Call(this, true, static component => component.OnStart());
    }

    internal void End()
    {
        if (IsDestroyed)
            return;
        if (IsOn)
        {
            IsOn = false;
            Stage.Leave(this);
            Stage.Call(this, Kind.Overrides(Hook.Disabled), static component => component.OnDisabled());
        }
        Object.StopTasks(this);
        if (awake)
            Stage.Call(this, Kind.Overrides(Hook.Destroyed), static component => component.OnDestroyed());
        IsDestroyed = true;
    }
}
