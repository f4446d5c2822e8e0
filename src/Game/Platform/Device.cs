using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The device as the program is told to see it. Set before the game starts.</summary>
public sealed class DeviceSettings
{
    /// <summary>Whether to run as on a phone, with touches made from the mouse.</summary>
    public bool IsPhone { get; set; }

    /// <summary>
    /// The folder from which packages are loaded instead of the downloaded ones; for tools that run without any server.
    /// </summary>
    public string? PackageFolder { get; set; }

    /// <summary>
    /// The state of the store's services: 0 if they work, else a number of
    /// <see cref="AccountPlatform.GooglePlayServicesResultCode"/>.
    /// </summary>
    public int PlayServices { get; set; }

    /// <summary>The id in the store of the package that contains the store's services; empty for none.</summary>
    public string PlayServicesPackage { get; set; } = "";

    /// <summary>The folder with the packages that were shipped with the program, compressed as on the content server.</summary>
    public string StreamingFolder { get; set; } = Path.Combine(AppContext.BaseDirectory, "content", "streaming");

    /// <summary>
    /// The device's answer to a request for a permission. On devices without permissions, everything is allowed.
    /// </summary>
    public PermissionResult Permission { get; set; } = PermissionResult.Allow;

    /// <summary>The device's id for advertisers; empty if there is none.</summary>
    public string AdvertisingId { get; set; } = "";

    /// <summary>The application's identifier, which is unique among all applications.</summary>
    public string Identifier { get; set; } = "com.ombrel.orvo";
}

/// <summary>The device's screen and names.</summary>
public static class Device
{
    static Display Display => Stage.Current.Parts.Get<Display>();

    /// <summary>The size of the screen in points, the unit of pointer positions.</summary>
    public static Vector2 ScreenSize => Display.Size;

    /// <summary>The part of the screen that nothing covers; on a desktop the whole screen.</summary>
    public static Rect SafeArea => new(0, 0, ScreenSize.X, ScreenSize.Y);

    public static string Model => Environment.OSVersion.Platform.ToString();

    public static string OSVersion => Environment.OSVersion.Version.ToString();
}
