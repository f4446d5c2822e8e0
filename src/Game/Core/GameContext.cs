using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// All state of one game. The game has no static fields that change: what its classes offer as static members lives here, in one
/// context for each thread. Each test makes its own, and the servers have theirs.
/// </summary>
public sealed class GameContext : IDisposable
{
    [ThreadStatic] static GameContext? current;

    readonly GameContext? before;

    public GameContext()
    {
        before = current;
        current = this;
    }

    public static GameContext Current => current ?? throw new InvalidOperationException("This thread has no game context.");

    /// <summary>The state of one type, created on first use.</summary>
    public static T Of<T>() where T : class, new() => Current.Parts.Get<T>();

    public Parts Parts { get; } = new();

    public void Dispose()
    {
        if (current == this)
            current = before;
    }
}
