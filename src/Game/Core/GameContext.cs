using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// All state of one game. The classes of the game have no static fields that change: what they offer as static members lives
/// here, one context a thread. A test makes its own, the local world has its own on its thread.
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

    /// <summary>The state of one kind, made when it is first asked for.</summary>
    public static T Of<T>() where T : class, new() => Current.Parts.Get<T>();

    public Parts Parts { get; } = new();

    public void Dispose()
    {
        if (current == this)
            current = before;
    }
}
