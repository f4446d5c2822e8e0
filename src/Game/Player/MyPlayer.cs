namespace Orvo.Game;

/// <summary>The player on this device.</summary>
public sealed partial class MyPlayer
{
    /// <summary>Empties it for a new login.</summary>
    public void Clear() { }
}
