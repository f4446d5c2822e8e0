namespace Orvo.Game;

/// <summary>The player on this device.</summary>
public sealed partial class MyPlayer : Player
{
    /// <summary>Empties it for a new login.</summary>
    public void Clear() { }

    /// <summary>Forgets what the services outside know of the player's achievements.</summary>
    public void ClearAchievements() { }
}
