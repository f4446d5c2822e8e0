using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A notification to show on the device. A desktop shows only its message.</summary>
/// <param name="Id">A later notification with the same id replaces it.</param>
/// <param name="Delay">The time from the moment of scheduling.</param>
/// <param name="Title">The title, which a phone shows in bold.</param>
/// <param name="Message">The text for the player.</param>
public sealed record LocalNotification(int Id, TimeSpan Delay, string Title, string Message)
{
    /// <summary>The interval at which the notification is repeated; zero for never.</summary>
    public TimeSpan Period { get; init; }

    public bool Sound { get; init; }
    public bool Vibrate { get; init; }
    public bool Lights { get; init; }
    public string BigIcon { get; init; } = "";
    public string SmallIcon { get; init; } = "";

    /// <summary>The background colour as 0xRRGGBB.</summary>
    public int Background { get; init; }

    public PluginNotification.NotificationExecuteMode ExecuteMode { get; init; }
}

/// <summary>Shows notifications outside the game's window.</summary>
public interface INotifier
{
    void Show(LocalNotification notification);

    /// <summary>Removes the notifications that are still shown, when the player returns.</summary>
    void Clear();
}

/// <summary>
/// Replaces the device's notification service. It runs with the game's frames, which go on while the window is minimised, so a
/// closed game shows no notifications.
/// </summary>
public sealed class NotificationScheduler
{
    /// <summary>The planned notifications, sorted by time.</summary>
    readonly List<(DateTime Due, LocalNotification Notification)> planned = [];

    /// <summary>Shows the notifications; null for a game without a window.</summary>
    public INotifier? Notifier { get; set; }

    /// <summary>The planned notifications, the earliest first.</summary>
    public IEnumerable<LocalNotification> Planned => planned.Select(entry => entry.Notification);

    static DateTime Now => Stage.Current.Clock.UtcNow;

    public void SetNotification(LocalNotification notification)
    {
        CancelNotification(notification.Id);
        Plan(Now + notification.Delay, notification);
    }

    public void CancelNotification(int id) => planned.RemoveAll(entry => entry.Notification.Id == id);

    public void CancelAll()
    {
        planned.Clear();
        Notifier?.Clear();
    }

    /// <summary>Shows the notifications that are due.</summary>
    public void Update()
    {
        while (planned is [var (due, notification), ..] && due <= Now)
        {
            planned.RemoveAt(0);
            if (notification.Period > TimeSpan.Zero)
                Plan(Now + notification.Period, notification);
            Notifier?.Show(notification);
        }
    }

    void Plan(DateTime due, LocalNotification notification) =>
        planned.Insert(planned.FindLastIndex(entry => entry.Due <= due) + 1, (due, notification));
}
