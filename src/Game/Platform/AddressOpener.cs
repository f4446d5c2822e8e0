using System.Diagnostics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Opens URLs outside the game, through the system. Some come from servers, so only web and store URLs are allowed.
/// </summary>
public sealed class AddressOpener
{
    public const string StoreScheme = "market";

    /// <summary>Opens an allowed URL. Without a window nothing is opened.</summary>
    public Action<string>? Opener { get; set; }

    /// <summary>
    /// The address of the web page that shows an application if the device has no store of its own; empty for none.
    /// </summary>
    public string StorePage { get; set; } = "";

    /// <summary>Opens a URL with the system's handler. It is passed as one argument, never as a command.</summary>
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
            SystemUI.Tell("WEB_OPEN", "WEB_DESC_NO_BROWSER");
        }
    }
}
