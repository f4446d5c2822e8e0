namespace Orvo.Game;

/// <summary>
/// The service by which servers reach a device while the game is closed. None runs on a desktop: a setting stands in.
/// </summary>
public sealed class PushMessaging
{
    /// <summary>Where the service would reach this device; null where there is none.</summary>
    public string? Token { get; set; }

    /// <summary>When the player wants such messages.</summary>
    public (bool ByDay, bool ByNight) Accepts { get; set; } = (true, true);

    /// <summary>Delivers the push token to a callback, if there is one.</summary>
    public void Listen(Action<object, string> onTokenReceived)
    {
        if (Token is { } token)
            onTokenReceived(this, token);
    }
}
