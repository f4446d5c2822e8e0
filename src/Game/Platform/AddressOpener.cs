using System.Diagnostics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Hands addresses to the system, which shows them outside the game. Some come from servers: only pages of the web and of the
/// store are opened.
/// </summary>
public sealed class AddressOpener
{
    public const string StoreScheme = "market";

    /// <summary>Opens an address that is allowed. A game that nobody sees opens nothing.</summary>
    public Action<string>? Opener { get; set; }

    /// <summary>The page that shows an application where the device has no store of its own; empty for none.</summary>
    public string StorePage { get; set; } = "";

    /// <summary>The way of this machine's system. The address is one argument, never a command.</summary>
    public static void OpenBySystem(string address)
    {
        using var process = Process.Start(new ProcessStartInfo(address) { UseShellExecute = true });
    }

    public static void OpenURL(string? address)
    {
        var own = GameContext.Of<AddressOpener>();
        var log = Stage.Current.Log;
        if (!Uri.TryCreate(address, UriKind.Absolute, out var uri) || uri.Scheme is not ("http" or "https" or StoreScheme))
        {
            log.Line($"\"{address}\" is no page that the game opens.");
            return;
        }
        string page = uri.Scheme == StoreScheme && own.StorePage.Length > 0 ? own.StorePage + uri.Query : uri.AbsoluteUri;
        try
        {
            own.Opener?.Invoke(page);
        }
        catch (Exception exception) when (exception is System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            log.Fault(page, exception);
        }
    }
}
