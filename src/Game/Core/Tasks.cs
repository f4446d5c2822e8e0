using System.Collections;

namespace Orvo.Game;

/// <summary>Helpers that make tasks out of callbacks and other tasks.</summary>
public static class Tasks
{
    /// <summary>Starts an operation that takes a callback, and waits until the callback is called.</summary>
    public static IEnumerator Await(Action<Action> start)
    {
        bool isOver = false;
        start(() => isOver = true);
        while (!isOver)
            yield return null;
    }

    /// <summary>
    /// Runs several steps of a task in each frame, those of its inner tasks too. Behind the loading screen a frame for each small
    /// step would only make the player wait.
    /// </summary>
    public static IEnumerator Hurry(IEnumerator task, int stepsPerFrame)
    {
        int steps = 0;
        foreach (object? wish in Steps(task))
        {
            if (wish is not null || ++steps % stepsPerFrame == 0)
                yield return wish;
        }
    }

    static IEnumerable<object?> Steps(IEnumerator task)
    {
        using var end = task as IDisposable;
        while (task.MoveNext())
        {
            foreach (object? wish in task.Current is IEnumerator inner ? Steps(inner) : [task.Current])
                yield return wish;
        }
    }
}
