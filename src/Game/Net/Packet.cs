namespace Orvo.Game;

/// <summary>The requests to the game server.</summary>
public static partial class Packet
{
    /// <summary>Sends what was held back to go out together.</summary>
    public static void Update() { }
}
