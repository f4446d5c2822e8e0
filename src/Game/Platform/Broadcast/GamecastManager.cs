using Orvo.Runtime;

namespace Orvo.Game;

public static class Gamecast
{
    public enum Type { Record, Broadcast }

    public enum State { Nothing, Recording, Broadcasting, Processing }
}

/// <summary>
/// Recording and broadcasting of the game. No device here supports either, so this class reports both as unavailable, and its
/// methods do nothing.
/// </summary>
public sealed class GamecastManager
{
    public delegate void ChangeStateDelegate(Gamecast.State state);

    public GamecastManager() => new SceneObject("Gamecaster").Add<SimpleTask>();

    public event ChangeStateDelegate? onChangeState;

    public Gamecast.State state { get; private set; }
    public bool isAvailable => false;
    public bool isBroadcastable => false;
    public bool camEnabled { get => false; set { } }
    public bool micEnabled { get => false; set { } }

    public void Update() { }

    public void StartRecording() { }

    public void StopRecording() { }

    public void CancelRecording() { }

    public void StartBroadcasting() { }

    public void StopBroadcasting() { }

    public void OnBroadcast(bool hasStarted, string errorMessage) { }

    public void SetState(Gamecast.State next)
    {
        if (next == state)
            return;
        state = next;
        onChangeState?.Invoke(next);
    }
}
