namespace Orvo.Game;

/// <summary>Notifications that this device shows while the game is closed.</summary>
public static partial class PluginNotification
{
    public static void Initialize() => CancelAllNotifications();

    public static void CancelAllNotifications() { }

    public static void CancelAlarmNotificationAll() { }

    /// <summary>Plans those for buildings, resources and a return.</summary>
    public static void LocalNotification_30MinuteCheck() { }

    /// <summary>Plans those for the shield, the workbench and the free chest.</summary>
    public static void SendLocalNotification() { }
}
