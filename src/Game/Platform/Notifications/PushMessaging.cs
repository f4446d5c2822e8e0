namespace Orvo.Game;

/// <summary>
/// The service with which servers reach a device while the game is closed. None runs on a desktop, so a setting replaces it.
/// </summary>
public sealed class PushMessaging
{
    /// <summary>The token with which the service reaches this device; null if there is none.</summary>
    public string? Token { get; set; }

    /// <summary>When the player accepts such messages.</summary>
    public (bool ByDay, bool ByNight) Accepts { get; set; } = (true, true);

    /// <summary>Delivers the push token to a callback, if there is one.</summary>
    public void Listen(Action<object, string> onTokenReceived)
    {
        if (Token is { } token)
            onTokenReceived(this, token);
    }
}
