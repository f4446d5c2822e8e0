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
