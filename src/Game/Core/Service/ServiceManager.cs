using System.Collections;

namespace Orvo.Game;

public enum ServiceCode { ERROR = -2, RUN = 0, MAINTENANCE = 1, APP_UPDATE = 2 }

/// <summary>Where the game's servers are, and whether they run.</summary>
public sealed partial class ServiceManager
{
    public ServiceManager(PlatformBase platform, string identifier, string countryCode)
    {
    }

    /// <summary>The version of the program that runs.</summary>
    public Version version { get; } = new();

    /// <summary>The game server's address with a slash at its end; empty until the service information has come.</summary>
    public string urlServer { get; private set; } = "";

    public ServiceCode serviceCode { get; private set; } = ServiceCode.ERROR;

    public IEnumerator CheckGameService()
    {
        yield return null;
    }
}
