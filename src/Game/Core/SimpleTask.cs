using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Runs tasks strictly one after the other, a step a frame. A task that yields another one goes on after that has ended.
/// One that fails is logged and dropped with all that wait for it, and the next one follows.
/// </summary>
public sealed class SimpleTask : Component
{
    readonly Queue<IEnumerator> waiting = [];
    readonly Stack<IEnumerator> running = [];
    SceneTask? loop;

    /// <summary>Whether it takes further tasks.</summary>
    public bool isPlaying { get; private set; }

    /// <summary>Whether tasks wait. The one that runs does not count.</summary>
    public bool isProgress => waiting.Count > 0;

    /// <summary>Puts a task behind all others. It never begins within this call.</summary>
    public void AddTask(IEnumerator task) => waiting.Enqueue(task);

    public void Play()
    {
        isPlaying = true;
        if (loop is null or { IsDone: true })
            loop = StartTask(Run());
    }

    /// <summary>Drops all that wait. The running task still comes to its end.</summary>
    public void Stop()
    {
        waiting.Clear();
        isPlaying = false;
    }

    protected override void OnStart() => Play();

    protected override void OnDestroyed() => isPlaying = false;

    IEnumerator Run()
    {
        try
        {
            while (isPlaying)
            {
                if (waiting.TryDequeue(out var task))
                {
                    running.Push(task);
                    while (running.Count > 0)
                    {
                        if (TakeStep() is { } wait)
                            yield return wait;
                        yield return null;
                    }
                }
                yield return null;
            }
        }
        finally
        {
            DropRunning();
        }
    }

    /// <summary>Takes one step of the innermost task. Gives what the engine must wait for, if anything.</summary>
    object? TakeStep()
    {
        var task = running.Peek();
        try
        {
            if (!task.MoveNext())
            {
                running.Pop();
                (task as IDisposable)?.Dispose();
                return null;
            }
            object? wish = task.Current;
            if (wish == task)
                return null;
            if (wish is IEnumerable sequence)
                running.Push(sequence.GetEnumerator());
            else if (wish is IEnumerator nested)
                running.Push(nested);
            else if (wish is IOperation or Wait)
                return wish;
        }
        catch (Exception exception)
        {
            string path = string.Join(" < ", running.Select(SceneTask.NameOf));
            Stage.Log.Fault($"{Object.Path} (task {path})", exception);
            DropRunning();
        }
        return null;
    }

    /// <summary>Ends the running task with all that wait for it, the innermost first.</summary>
    void DropRunning()
    {
        while (running.TryPop(out var task))
        {
            try
            {
                (task as IDisposable)?.Dispose();
            }
            catch (Exception exception)
            {
                Stage.Log.Fault($"{Object.Path} (end of task {SceneTask.NameOf(task)})", exception);
            }
        }
    }
}
