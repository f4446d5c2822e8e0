using Orvo.Runtime;
using static Orvo.Game.PluginNotification.NotificationID;
using static Orvo.Game.TownSupervisor;

namespace Orvo.Game;

/// <summary>
/// Plans notifications of everything that becomes ready while the player is away. <see cref="Main"/> plans them when the game
/// goes to the background, and cancels them when it comes back.
/// </summary>
public static class PluginNotification
{
    /// <summary>
    /// The ids of notifications. Constructions have the ids from <see cref="NotificationID.Building"/> on, in the order of their
    /// ends.
    /// </summary>
    public enum NotificationID
    {
        ResGold = 1, ResWood, ResTitanium, ResFuel, Day3, Day7, Day14, ShieldExpired, LabComplete, FreeChest, EQUIP, Building,
    }

    public enum NotificationExecuteMode { Inexact, Exact, ExactAndAllowWhileIdle }

    /// <summary>A reminder that is due in <paramref name="pushTime"/> seconds. Only constructions have a building.</summary>
    public readonly record struct NotificationItem(NotificationID notiID, long pushTime, BuildingController? building = null);

    sealed class State
    {
        public int mBuildingNotiIdCnt;
    }

    const long Minute30 = 1800, Day = (long)NetTimer.DAY2SEC;
    const string BigIcon = "app_icon", SmallIcon = "notify_icon_small";

    static NotificationItem[] Comebacks => [new(Day3, 3 * Day), new(Day7, 7 * Day), new(Day14, 14 * Day)];
    static State Own => GameContext.Of<State>();
    static NotificationScheduler Scheduler => GameContext.Of<NotificationScheduler>();

    /// <summary>The player; null until somebody has signed in, as the game can be closed before its director is set up.</summary>
    static MyPlayer? Player => Director.initialized ? Director.my : null;

    public static void Initialize() => CancelAllNotifications();

    public static void CancelAllNotifications() => Scheduler.CancelAll();

    public static void CancelAlarmNotification(int id) => Scheduler.CancelNotification(id);

    public static void CancelAlarmNotificationAll()
    {
        if (Player is null)
            return;
        for (int id = (int)ResGold; id < (int)NotificationID.Building + Director.town.buildingCtrls.Count; id++)
            CancelAlarmNotification(id);
    }

    /// <summary>
    /// Plans the reminders of constructions, full producers and coming back. One that follows another within half an hour is
    /// dropped.
    /// </summary>
    public static void LocalNotification_30MinuteCheck()
    {
        if (Player is null)
            return;
        Own.mBuildingNotiIdCnt = 0;
        long earliest = 1;
        foreach (var item in TownItems(NetTimer.Now).Concat(Comebacks).OrderBy(item => item.pushTime))
        {
            if (item.pushTime < earliest)
                continue;
            SendLocalNotification_30Minute(item);
            earliest = item.pushTime + Minute30 + 1;
        }
    }

    static IEnumerable<NotificationItem> TownItems(long now)
    {
        var buildings = Director.town.buildingCtrls;
        foreach (var ctrl in buildings.Where(ctrl => ctrl.isConstruction))
            yield return new(NotificationID.Building, ctrl.GetRemainTime(now), ctrl);
        foreach (var kind in buildings.GroupBy(FullId).Where(kind => kind.Key is not null).OrderBy(kind => kind.Key))
            yield return new(kind.Key!.Value, kind.Max(ctrl => SecondsUntilFull(ctrl, now)));
    }

    /// <summary>
    /// The notification for the time when all buildings of this kind are full; null for buildings that produce nothing.
    /// </summary>
    static NotificationID? FullId(BuildingController ctrl) => ctrl.info.data switch
    {
        { buildingType: BUILDING_TYPE.EQUIP } => EQUIP,
        not { buildingType: BUILDING_TYPE.PRODUCE, producePerHour: > 0 } => null,
        { produceResource: RESOURCE_TYPE.GOLD } => ResGold,
        { produceResource: RESOURCE_TYPE.WOOD } => ResWood,
        { produceResource: RESOURCE_TYPE.TITANIUM } => ResTitanium,
        { produceResource: RESOURCE_TYPE.FUEL } => ResFuel,
        _ => null,
    };

    /// <summary>
    /// Seconds until a building is full. The harvest is computed here, because controllers are not updated while the player is in
    /// another scene.
    /// </summary>
    static long SecondsUntilFull(BuildingController ctrl, long now)
    {
        var row = ctrl.info.data;
        if (row.buildingType == BUILDING_TYPE.EQUIP)
            return (long)(row.produceHourPerEquip * row.equipProduceMax) - (now - ctrl.info.harvestTime);
        int ready = ctrl.isConstruction ? ctrl.harvestableValue : ResHelper.CalcHarvestableRes(ctrl.info, now);
        return (long)((float)(row.produceMax - ready) / row.producePerHour * 3600);
    }

    public static void SendLocalNotification_30Minute(NotificationItem item)
    {
        if (TextOf(item) is not { } text)
            return;
        int offset = item.notiID == NotificationID.Building ? Own.mBuildingNotiIdCnt++ : 0;
        SendNotification((int)item.notiID + offset, item.pushTime, text);
    }

    static string? TextOf(NotificationItem item) => item.notiID switch
    {
        ResGold => ProducersAreFull(RESOURCE_TYPE.GOLD),
        ResWood => ProducersAreFull(RESOURCE_TYPE.WOOD),
        ResTitanium => ProducersAreFull(RESOURCE_TYPE.TITANIUM),
        ResFuel => LocalHelper.GetText("PUSH_PRODUCE_GAS_COMPLETE"),
        Day3 => LocalHelper.GetText("PUSH_COMEBACK_01"),
        Day7 => LocalHelper.GetText("PUSH_COMEBACK_02"),
        Day14 => LocalHelper.GetText("PUSH_COMEBACK_03"),
        EQUIP => LocalHelper.GetText("PUSH_PRODUCE_TIMER_COMPLETE"),
        NotificationID.Building when item.building?.info is { } info => info.level > 0
            ? LocalHelper.GetTextFormat("PUSH_UPGRADE_COMPLETE", LocalHelper.GetText(info.data.nameKey), info.level + 1)
            : LocalHelper.GetTextFormat("PUSH_BUILD_COMPLETE", LocalHelper.GetText(info.data.nameKey)),
        _ => null,
    };

    static string ProducersAreFull(RESOURCE_TYPE type) =>
        LocalHelper.GetTextFormat("PUSH_PRODUCE_COMPLETE", TextHelper.GetResourceTypeText(type));

    /// <summary>
    /// Plans the notifications of the shield, the workbench and the free chest. They may follow one another closely.
    /// </summary>
    public static void SendLocalNotification()
    {
        if (Player is not { } my)
            return;
        SendAt(ShieldExpired, my.barrierEndTime, "PUSH_SHIELD_EXPIRED");
        SendAt(LabComplete, my.workbenchInfos.Select(bench => bench.endTime).DefaultIfEmpty().Max(), "PUSH_LAB_COMPLETE");
        SendAt(FreeChest, Director.ads.freechestChargedTime, "PUSH_FREECHEST_READY");

        static void SendAt(NotificationID id, long time, string key)
        {
            if (time > NetTimer.Now)
                SendNotification((int)id, time - NetTimer.Now, LocalHelper.GetText(key));
        }
    }

    /// <summary>Plans a notification after a delay in seconds.</summary>
    public static void SendNotification(int id, long delay, string message) => SendNotification(
        id, delay, message, Colour.White, true, true, true, BigIcon, NotificationExecuteMode.ExactAndAllowWhileIdle);

    public static void SendNotification(
        int id, long delay, string message, Colour bgColor, bool sound, bool vibrate, bool lights, string bigIcon,
        NotificationExecuteMode executeMode) => Scheduler.SetNotification(
            Describe(id, delay, message, message, bgColor, sound, vibrate, lights, bigIcon) with { ExecuteMode = executeMode });

    /// <summary>
    /// Plans a notification that comes after <paramref name="delay"/> seconds, and then every <paramref name="timeout"/> seconds.
    /// </summary>
    public static void SendRepeatingNotification(
        int id, long delay, long timeout, string title, string message, Colour bgColor, bool sound, bool vibrate, bool lights,
        string bigIcon) => Scheduler.SetNotification(
            Describe(id, delay, title, message, bgColor, sound, vibrate, lights, bigIcon) with { Period = Seconds(timeout) });

    /// <summary>Sets whether the device accepts messages from servers, by day and by night: 1 or 0.</summary>
    public static void NativePushOnOff(int push, int nightPush) =>
        GameContext.Of<PushMessaging>().Accepts = (push != 0, nightPush != 0);

    static LocalNotification Describe(
        int id, long delay, string title, string message, Colour colour, bool sound, bool vibrate, bool lights, string bigIcon) =>
        new(id, Seconds(delay), title, message)
        {
            Sound = sound,
            Vibrate = vibrate,
            Lights = lights,
            BigIcon = bigIcon,
            SmallIcon = SmallIcon,
            Background = (int)(colour.R * 255) << 16 | (int)(colour.G * 255) << 8 | (int)(colour.B * 255),
        };

    /// <summary>
    /// Converts seconds to a time span. Times come from the server, where "for ever" is a number that exceeds any date.
    /// </summary>
    static TimeSpan Seconds(long seconds) => TimeSpan.FromSeconds(long.Clamp(seconds, 0, int.MaxValue));
}
