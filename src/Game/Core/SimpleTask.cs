using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Runs tasks strictly one after the other, a step a frame. A task that yields another one goes on after that has ended. A task
/// that fails is logged and dropped, together with the tasks that wait for its end, and the next one follows.
/// </summary>
public sealed class SimpleTask : Component
{
    readonly Queue<IEnumerator> waiting = [];
    readonly Stack<IEnumerator> running = [];
    SceneTask? loop;

    /// <summary>Whether the queue accepts further tasks.</summary>
    public bool isPlaying { get; private set; }

    /// <summary>Whether tasks are waiting. The running task does not count.</summary>
    public bool isProgress => waiting.Count > 0;

    /// <summary>Adds a task to the end of the queue. It never begins within this call.</summary>
    public void AddTask(IEnumerator task) => waiting.Enqueue(task);

    public void Play()
    {
        isPlaying = true;
        if (loop is null or { IsDone: true })
            loop = StartTask(Run());
    }

    /// <summary>Drops all waiting tasks. The running task still comes to its end.</summary>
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

    /// <summary>Takes one step of the innermost task. Returns what the engine must wait for, if anything.</summary>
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

    /// <summary>Ends the running task and its inner tasks, the innermost first.</summary>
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
