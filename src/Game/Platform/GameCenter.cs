namespace Orvo.Game;

/// <summary>The signed data that proves a player's identity to the server.</summary>
public readonly record struct GameCenterInfo(
    string publicKeyUrl, string playerID, string bundleID, string signature, string salt, long timestamp);

/// <summary>Asks the device to sign the player's identity. Only devices with Game Center can.</summary>
public static class GameCenterSignature
{
    public delegate void OnSucceeded(
        string publicKeyUrl, ulong timestamp, string signature, string salt, string playerID, string bundleID);

    public delegate void OnFailed(string reason);

    public static void Generate(OnSucceeded onSucceeded, OnFailed onFailed) =>
        onFailed("GameCenter authentication is only available for iOS");
}

public sealed class IOSManager;
