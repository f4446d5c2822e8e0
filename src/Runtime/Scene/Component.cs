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

    /// <summary>The object it belongs to; null before it was added.</summary>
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

    /// <summary>Whether it is enabled and its object is active in the hierarchy, so that its hooks run.</summary>
    public bool IsOn { get; private set; }

    /// <summary>The pacer that advances it in place of the frames, while it is on.</summary>
    protected internal Pacer? Pacer { get; internal set; }

    /// <summary>Runs once, when its object is first active in the hierarchy, before the call that made it so returns.</summary>
    protected internal virtual void OnWake() { }

    protected internal virtual void OnEnabled() { }

    /// <summary>Runs once, just before its first step or frame hook.</summary>
    protected internal virtual void OnStart() { }

    /// <summary>Every fixed step of <see cref="Clock.Step"/> seconds.</summary>
    protected internal virtual void OnEachStep() { }

    protected internal virtual void OnEachFrame() { }

    /// <summary>After all frame hooks and tasks: what moves by itself (<see cref="IAdvancing"/>) does so here.</summary>
    protected internal virtual void OnAnimate()
    {
        var part = (IAdvancing)this;
        part.Advance(Stage.Clock.Delta);
        part.Pose();
    }

    /// <summary>After everything else has moved, before layout and drawing.</summary>
    protected internal virtual void OnLateFrame() { }

    protected internal virtual void OnDisabled() { }

    /// <summary>Runs once when it is destroyed, if <see cref="OnWake"/> has run.</summary>
    protected internal virtual void OnDestroyed() { }

    protected internal virtual void OnApplicationPause(bool paused) { }

    protected internal virtual void OnApplicationQuit() { }

    /// <summary>
    /// Starts a task on its object, which ends with the object or with this component. Null where it may not run.
    /// </summary>
    public SceneTask? StartTask(IEnumerator steps) => Stage.Tasks.Start(steps, Object, this);

    /// <summary>Calls an operation now and then every so many seconds, until <see cref="StopTasks"/> or its end.</summary>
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

    /// <summary>Takes over another one's settings. Types that are copied often may do it by hand.</summary>
    private protected virtual void OnTakeSettings(Component source) => Copier.CopyFields(Kind.Settings, source, this);

    internal void TakeSettings(Component source)
    {
        enabled = source.enabled;
        OnTakeSettings(source);
    }

    /// <summary>Wakes, switches on or off: whatever its switch and its object's state now ask for.</summary>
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
