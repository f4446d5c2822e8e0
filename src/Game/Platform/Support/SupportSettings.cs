namespace Orvo.Game;

/// <summary>The game's account at the support service. The local world's service accepts any.</summary>
public sealed class SupportSettings
{
    public string ApiKey { get; set; } = "00000000000000000000000000000000";
    public string Domain { get; set; } = "localhost";
    public string AppId { get; set; } = "orvo_platform_00000000000000000-000000000000000";
}
