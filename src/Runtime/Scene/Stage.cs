namespace Orvo.Runtime;

/// <summary>
/// A world of scene objects with its clock. It belongs to the thread that created it, and new objects are created on the thread's
/// current stage. It needs neither window nor sound nor a real clock.
/// </summary>
public sealed class Stage : IDisposable
{
    [ThreadStatic] static Stage? current;

    readonly Stage? before;
    readonly HookList[] hooks = [.. Enum.GetValues<Hook>().Take(HookSlots.Count).Select(hook => new HookList(hook))];
    readonly List<Component> starting = [];
    readonly List<Thing> leaving = [];
    readonly Roster<SceneObject> roots = new();

    public Stage(Clock? clock = null)
    {
        Clock = clock ?? new PretendedClock();
        Tasks = new TaskList(this);
        before = current;
        current = this;
    }

    /// <summary>The stage of this thread.</summary>
    public static Stage Current => current ?? throw new InvalidOperationException("This thread has no stage.");

    public Clock Clock { get; }
    public Log Log { get; } = new();
    public TaskList Tasks { get; }

    /// <summary>The state that other parts of the engine keep for this stage, such as canvases, cameras and sounds.</summary>
    public Parts Parts { get; } = new();

    /// <summary>The enabled box colliders.</summary>
    public Colliders Colliders { get; } = new();

    public Roster<SceneObject> Roots => roots;

    /// <summary>Raised first in a frame, to hand over the results of background work.</summary>
    public event Action? Arriving;

    /// <summary>Raised when the frame's input events must be read.</summary>
    public event Action? TakingInput;

    /// <summary>Raised for the layout pass, after everything has moved.</summary>
    public event Action? LayingOut;

    public event Action? Drawing;

    /// <summary>Whether frames are drawn. While the window is hidden, frames run without drawing.</summary>
    public bool IsSeen { get; set; } = true;

    /// <summary>
    /// Whether there can ever be a picture. If not, a simulation need not create what is only visible or audible: particles,
    /// effects, sounds.
    /// </summary>
    public bool HasPicture { get; set; } = true;

    /// <summary>Whether this frame is the program's last one.</summary>
    public bool IsEnding { get; private set; }

    /// <summary>The fault because of which the program ends, if there is one.</summary>
    public Exception? Failure { get; private set; }

    /// <summary>
    /// Raised when the program is hidden or ends, after all components were notified, so that data can be saved.
    /// </summary>
    public event Action? Saving;

    /// <summary>Runs one frame, step by step. Nothing else calls the hooks of every frame.</summary>
    public void RunFrame()
    {
        Clock.NextFrame();
        Arriving?.Invoke();
        TakingInput?.Invoke();
        while (Clock.TakeStep())
            RunStep();
        Run(Hook.EachFrame, static component => component.OnEachFrame());
        Tasks.RunFrame();
        Run(Hook.Animate, static component => component.OnAnimate());
        Run(Hook.LateFrame, static component => component.OnLateFrame());
        LayingOut?.Invoke();
        if (IsSeen)
            Drawing?.Invoke();
        Tasks.RunEndOfFrame();
        RemoveLeaving();
    }

    /// <summary>Runs a number of frames, for tests.</summary>
    public void RunFrames(int count)
    {
        for (int i = 0; i < count; i++)
            RunFrame();
    }

    void RunStep()
    {
        Run(Hook.EachStep, static component => component.OnEachStep());
        Tasks.RunStep();
    }

    /// <summary>Notifies all components that the program was hidden, or is visible again.</summary>
    public void Pause(bool paused)
    {
        var call = paused
            ? static (Component component) => component.OnApplicationPause(true)
            : (Action<Component>)(static component => component.OnApplicationPause(false));
        hooks[(int)Hook.Pause].Run(Log, call);
        if (paused)
            Saving?.Invoke();
    }

    /// <summary>Ends the program after this frame.</summary>
    /// <param name="failure">The fault because of which the program ends; null for a normal end.</param>
    public void EndProgram(Exception? failure = null) => (IsEnding, Failure) = (true, Failure ?? failure);

    /// <summary>Notifies all components that the program ends.</summary>
    public void Quit()
    {
        hooks[(int)Hook.Quit].Run(Log, static component => component.OnApplicationQuit());
        Saving?.Invoke();
    }

    public void Dispose()
    {
        while (roots.Count > 0)
            roots[^1].DestroyNow();
        RemoveLeaving();
        Parts.Dispose();
        if (current == this)
            current = before;
    }

    void Run(Hook hook, Action<Component> call)
    {
        if (starting.Count > 0)
            RunStarts();
        hooks[(int)hook].Run(Log, call);
    }

    void RunStarts()
    {
        for (int i = 0; i < starting.Count; i++)
            starting[i].Start();
        starting.Clear();
    }

    internal void Join(Component component, bool started)
    {
        if (!started && component.Kind.Overrides(Hook.Start))
            starting.Add(component);
        for (int i = 0; i < hooks.Length; i++)
        {
            if (component.Kind.Overrides((Hook)i) && (i != (int)Hook.Animate || !JoinPacer(component)))
                hooks[i].Add(component);
        }
    }

    bool JoinPacer(Component component)
    {
        if (component is Pacer || Pacer.Of(component.Object) is not { } pacer)
            return false;
        if (component is not IAdvancing part)
        {
            Log.Once($"{component.Object.Path}: {component.GetType().Name} moves by the frame, where all should move in steps.");
            return false;
        }
        (component.Pacer = pacer).Add(part);
        return true;
    }

    internal void Leave(Component component)
    {
        foreach (var list in hooks)
            list.Remove(component);
        component.Pacer?.Remove((IAdvancing)component);
        component.Pacer = null;
    }

    /// <summary>Calls a hook outside the frame's passes. An exception is logged and ends only that call.</summary>
    internal void Call(Component component, bool wanted, Action<Component> hook)
    {
        if (!wanted)
            return;
        try
        {
            hook(component);
        }
        catch (Exception exception)
        {
            Log.Fault($"{component.Object.Path} ({component.GetType().Name})", exception);
        }
    }

    internal void DestroyLater(Thing thing) => leaving.Add(thing);

    void RemoveLeaving()
    {
        for (int i = 0; i < leaving.Count; i++)
        {
            if (leaving[i] is SceneObject sceneObject)
                sceneObject.DestroyNow();
            else if (leaving[i] is Component component)
                component.DestroyNow();
        }
        leaving.Clear();
    }

    internal void AddRoot(SceneObject root) => roots.Add(root);

    internal void RemoveRoot(SceneObject root) => roots.Remove(root);
}
