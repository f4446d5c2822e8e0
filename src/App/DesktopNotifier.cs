using System.ComponentModel;
using System.Diagnostics;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.App;

/// <summary>Shows a notification on a desktop: the window asks for attention and carries the text in its title.</summary>
/// <param name="window">The game's window.</param>
/// <param name="command">A program like "notify-send" that shows the text as well, if it is installed; null for none.</param>
public sealed class DesktopNotifier(Window window, string? command) : INotifier
{
    readonly string name = window.Title;

    public void Show(LocalNotification notification)
    {
        window.Title = $"{notification.Message} – {name}";
        window.AskForAttention();
        if (command is null)
            return;
        try
        {
            // No shell reads the text, and after "--" it cannot be taken for an option.
            using var process = Process.Start(command, [$"--app-name={name}", "--", name, notification.Message]);
        }
        catch (Win32Exception)
        {
            command = null; // not installed
        }
    }

    public void Clear() => window.Title = name;
}
