namespace Orvo.Game;

/// <summary>Cancels stale callbacks in a chain that can start over: callbacks of an earlier pass are dropped.</summary>
public sealed class Passes
{
    int current;

    public void StartOver() => current++;

    /// <summary>Wraps a callback so that it runs only while this pass is the latest.</summary>
    public Action Then(Action step)
    {
        int pass = current;
        return () =>
        {
            if (pass == current)
                step();
        };
    }

    /// <inheritdoc cref="Then(Action)"/>
    public Action<T> Then<T>(Action<T> step)
    {
        int pass = current;
        return value =>
        {
            if (pass == current)
                step(value);
        };
    }
}
