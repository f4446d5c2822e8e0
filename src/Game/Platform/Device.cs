using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>What the program takes its device for. Set before the game starts.</summary>
public sealed class DeviceSettings
{
    /// <summary>Runs as on a phone, with touches made from the mouse.</summary>
    public bool IsPhone { get; set; }

    /// <summary>Where packages are taken from in place of the downloaded ones; for tools that run without any server.</summary>
    public string? PackageFolder { get; set; }

    /// <summary>
    /// How the store's services answer: 0 if all is well, else a number of <see
    /// cref="AccountPlatform.GooglePlayServicesResultCode"/>.
    /// </summary>
    public int PlayServices { get; set; }

    /// <summary>Where a device gets the store's services: the id of their package in the store; empty for none.</summary>
    public string PlayServicesPackage { get; set; } = "";

    /// <summary>Holds packages that were shipped with the program, packed as on the content server.</summary>
    public string StreamingFolder { get; set; } = Path.Combine(AppContext.BaseDirectory, "content", "streaming");

    /// <summary>
    /// What the device answers when the game asks for a permission. Where nobody has to be asked, all is allowed.
    /// </summary>
    public PermissionResult Permission { get; set; } = PermissionResult.Allow;

    /// <summary>What advertisers know the device by; empty where there is no such thing.</summary>
    public string AdvertisingId { get; set; } = "";

    /// <summary>The application's own name among all applications.</summary>
    public string Identifier { get; set; } = "com.ombrel.orvo";
}

/// <summary>The device's screen and names.</summary>
public static class Device
{
    static Display Display => Stage.Current.Parts.Get<Display>();

    /// <summary>In points, as pointers count.</summary>
    public static Vector2 ScreenSize => Display.Size;

    /// <summary>The part of the screen that nothing covers: on a desktop all of it.</summary>
    public static Rect SafeArea => new(0, 0, ScreenSize.X, ScreenSize.Y);

    public static string Model => Environment.OSVersion.Platform.ToString();

    public static string OSVersion => Environment.OSVersion.Version.ToString();
}
