using System.Collections;

namespace Orvo.Runtime;

/// <summary>Background work that a task can wait for: a request, a file, a film.</summary>
public interface IOperation
{
    bool IsDone { get; }
}

/// <summary>
/// A value that a task can yield to wait for something. It can also yield null (the next frame), another task, an iterator or an
/// <see cref="IOperation"/>.
/// </summary>
public abstract class Wait
{
    /// <summary>Waits until the next fixed step has run.</summary>
    public static readonly Wait Step = new StepWait();

    /// <summary>Waits until this frame has been drawn.</summary>
    public static readonly Wait EndOfFrame = new EndWait();

    /// <summary>Waits for seconds of game time; 0 is one frame.</summary>
    public static Wait Seconds(float seconds) => new TimeWait(seconds);

    internal sealed class StepWait : Wait;

    internal sealed class EndWait : Wait;

    internal sealed class TimeWait(float length) : Wait
    {
        public float Length => length;
    }
}

/// <summary>
/// A running coroutine: an iterator that takes one step a frame, with the iterators that it has yielded stacked on it. It ends by
/// itself, when stopped, or with its object, and is then disposed, so that its <c>finally</c> blocks run.
/// </summary>
public sealed class SceneTask : IOperation, IEnrolled
{
    readonly TaskList list;
    readonly Stack<(IEnumerator Steps, long LastFrame)> stack = new(2);
    object? awaited;
    double wakeTime;
    bool isRunning;
    List<SceneTask>? waiting;

    internal SceneTask(TaskList list, SceneObject host, Component? owner, IEnumerator steps)
    {
        this.list = list;
        Host = host;
        Owner = owner;
        stack.Push((steps, -1));
    }

    public SceneObject Host { get; }
    internal Component? Owner { get; }
    internal TaskMoment Moment { get; private set; }

    int IEnrolled.Slot { get; set; }

    /// <summary>Whether the task has ended, in whatever way.</summary>
    public bool IsDone { get; private set; }

    /// <summary>The exception that has ended the task, if there is one.</summary>
    public Exception? Fault { get; private set; }

    /// <summary>
    /// The name of the method that an iterator was written as, for messages: the compiler hides it in a class such as
    /// "&lt;Open&gt;d__4".
    /// </summary>
    public static string NameOf(IEnumerator steps)
    {
        string name = steps.GetType().Name;
        int local = name.IndexOf("g__", StringComparison.Ordinal); // one within another method: "<<Open>g__Inner|4_0>d"
        int from = local < 0 ? name.LastIndexOf('<') + 1 : local + 3;
        int end = name.AsSpan(from).IndexOfAny('>', '|');
        var owner = steps.GetType().DeclaringType;
        while (owner is { DeclaringType: not null } && owner.Name[0] == '<')
            owner = owner.DeclaringType;
        return end < 0 ? name : $"{owner?.Name}.{name.AsSpan(from, end)}";
    }

    public void Stop()
    {
        if (IsDone)
            return;
        IsDone = true;
        Host.Forget(this);
        if (!isRunning)
            Unwind();
    }

    /// <summary>Continues the task in this frame if its wait is over.</summary>
    internal void RunFrame()
    {
        if (IsDone || Moment != TaskMoment.Frame || stack.Peek().LastFrame == list.Clock.Frame)
            return;
        if (awaited is IOperation { IsDone: false } || wakeTime > list.Clock.Time)
            return;
        Run();
    }

    /// <summary>
    /// Takes one step. When a nested task ends, its parent continues in the same frame, unless it has already had its step.
    /// </summary>
    internal void Run()
    {
        Moment = TaskMoment.Frame;
        awaited = null;
        wakeTime = 0;
        isRunning = true;
        try
        {
            bool goesOn = true;
            while (goesOn && !IsDone)
                goesOn = TakeStep();
        }
        catch (Exception exception)
        {
            list.Log.Fault($"{Host.Path} (task {NameOf(stack.Peek().Steps)})", exception);
            (Fault, IsDone) = (exception, true);
        }
        isRunning = false;
        if (!IsDone && stack.Count > 0)
            return;
        IsDone = true;
        Host.Forget(this);
        Unwind();
    }

    /// <summary>
    /// Takes a step of the innermost task. Returns true if another one follows at once: of a nested task, or of a parent.
    /// </summary>
    bool TakeStep()
    {
        long frame = list.Clock.Frame;
        var steps = stack.Pop().Steps;
        stack.Push((steps, frame));
        if (steps.MoveNext())
            return TakeWish(steps.Current, steps);
        stack.Pop();
        (steps as IDisposable)?.Dispose();
        return stack.TryPeek(out var parent) && parent.LastFrame != frame;
    }

    /// <summary>Stores what the task waits for. Returns true if it continues at once, with a nested task.</summary>
    bool TakeWish(object? wish, IEnumerator steps)
    {
        switch (wish)
        {
            case Wait.TimeWait time:
                wakeTime = list.Clock.Time + time.Length - 1e-6;
                return false;
            case Wait.StepWait:
                Moment = TaskMoment.Step;
                return false;
            case Wait.EndWait:
                Moment = TaskMoment.EndOfFrame;
                return false;
            case SceneTask { IsDone: false } task:
                awaited = task;
                (task.waiting ??= []).Add(this);
                return false;
            case IOperation { IsDone: false } operation:
                awaited = operation;
                return false;
            case IEnumerator nested when nested != steps:
                stack.Push((nested, -1));
                return true;
            default:
                return false;
        }
    }

    void Unwind()
    {
        while (stack.TryPop(out var level))
        {
            try
            {
                (level.Steps as IDisposable)?.Dispose();
            }
            catch (Exception exception)
            {
                list.Log.Fault($"{Host.Path} (end of task {NameOf(level.Steps)})", exception);
            }
        }
        if (waiting is null)
            return;
        var others = waiting;
        waiting = null;
        foreach (var other in others)
        {
            if (!other.IsDone && other.awaited == this)
                other.RunFrame();
        }
    }
}

/// <summary>The moments at which a waiting task is checked.</summary>
enum TaskMoment { Frame, Step, EndOfFrame }

/// <summary>All tasks of a stage, in the order in which they were started.</summary>
public sealed class TaskList
{
    readonly Stage stage;
    readonly List<SceneTask> tasks = [];

    internal TaskList(Stage stage) => this.stage = stage;

    internal Clock Clock => stage.Clock;
    internal Log Log => stage.Log;

    /// <summary>Starts a task; its first step runs before this returns. Null when its object is inactive or gone.</summary>
    public SceneTask? Start(IEnumerator steps, SceneObject host, Component? owner = null)
    {
        if (host.IsDestroyed || !host.IsActiveInHierarchy)
            return null;
        var task = new SceneTask(this, host, owner, steps);
        host.Keep(task);
        task.Run();
        if (!task.IsDone)
            tasks.Add(task);
        return task;
    }

    internal void RunFrame()
    {
        int count = tasks.Count;
        for (int i = 0; i < count; i++)
            tasks[i].RunFrame();
        tasks.RemoveAll(static task => task.IsDone);
    }

    internal void RunStep() => RunMoment(TaskMoment.Step);

    internal void RunEndOfFrame() => RunMoment(TaskMoment.EndOfFrame);

    void RunMoment(TaskMoment moment)
    {
        int count = tasks.Count;
        for (int i = 0; i < count; i++)
        {
            if (tasks[i].Moment == moment && !tasks[i].IsDone)
                tasks[i].Run();
        }
    }
}
