namespace Orvo.Game;

public static partial class BattleHelper
{
    /// <summary>The opponents that the player has passed over, oldest first; null if there are none.</summary>
    public static long[]? GetInvadePVPSkipUser() => null;
}
