using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A notification as the device is asked to show it. A desktop shows only its message.</summary>
/// <param name="Id">A later notification with the same id replaces it.</param>
/// <param name="Delay">From the moment of scheduling.</param>
/// <param name="Title">What a phone shows in bold.</param>
/// <param name="Message">What the player is told.</param>
public sealed record LocalNotification(int Id, TimeSpan Delay, string Title, string Message)
{
    /// <summary>The time after which it comes again; zero for never.</summary>
    public TimeSpan Period { get; init; }

    public bool Sound { get; init; }
    public bool Vibrate { get; init; }
    public bool Lights { get; init; }
    public string BigIcon { get; init; } = "";
    public string SmallIcon { get; init; } = "";

    /// <summary>0xRRGGBB.</summary>
    public int Background { get; init; }

    public PluginNotification.NotificationExecuteMode ExecuteMode { get; init; }
}

/// <summary>Whatever shows notifications outside the game's picture.</summary>
public interface INotifier
{
    void Show(LocalNotification notification);

    /// <summary>Removes the notifications that are still shown, when the player returns.</summary>
    void Clear();
}

/// <summary>
/// Stands in for the device's notification service. It runs with the game's frames, which go on while the window is minimised,
/// so a closed game tells nothing.
/// </summary>
public sealed class NotificationScheduler
{
    /// <summary>Sorted by time.</summary>
    readonly List<(DateTime Due, LocalNotification Notification)> planned = [];

    /// <summary>Null for a game without a window.</summary>
    public INotifier? Notifier { get; set; }

    /// <summary>What is still to come, the earliest first.</summary>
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

    /// <summary>Shows what has fallen due.</summary>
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
