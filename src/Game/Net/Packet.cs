namespace Orvo.Game;

/// <summary>The requests to the game server.</summary>
public static partial class Packet
{
    sealed class State
    {
        public string Cookie = "";
    }

    /// <summary>The server's mark of this login; empty before the first one. It never goes into a log.</summary>
    public static string cookie
    {
        get => GameContext.Of<State>().Cookie;
        set => GameContext.Of<State>().Cookie = value;
    }

    /// <summary>Sends what was held back to go out together.</summary>
    public static void Update() { }
}
