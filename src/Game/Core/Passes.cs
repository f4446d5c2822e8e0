namespace Orvo.Game;

/// <summary>For a chain of callbacks that can start over in its middle: what an older pass still waits for is dropped.</summary>
public sealed class Passes
{
    int current;

    public void StartOver() => current++;

    /// <summary>The step, but only for as long as this pass is the latest.</summary>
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
