using System.Globalization;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The client's estimate of the server's clock.</summary>
public sealed class ServerClock
{
    Clock? clock;

    /// <summary>The clock of this machine: that of the stage unless another one is set.</summary>
    public Clock Device
    {
        get => clock ?? Stage.Current.Clock;
        set => clock = value;
    }

    /// <summary>The time zone in which dates are shown; a setting can name another than the machine's.</summary>
    public TimeZoneInfo Zone { get; set; } = TimeZoneInfo.Local;

    /// <summary>The number of seconds by which the server's clock is ahead of this machine's.</summary>
    internal long Gap;

    internal long Now;
}

/// <summary>
/// The game's only clock: whole seconds since 1970 by the server's time. All code of a frame sees the same second.
/// </summary>
public static class NetTimer
{
    public const double HOUR2SEC = 3600, ONE_DIV_HOUR2SEC = 1 / HOUR2SEC, SEC2HOUR = ONE_DIV_HOUR2SEC;
    public const double DAY2SEC = 86400, ONE_DIV_DAY2SEC = 1 / DAY2SEC, SEC2DAY = ONE_DIV_DAY2SEC;
    public const double WEEK2SEC = 7 * DAY2SEC;

    const string _dateFormat = "yyyyMMddHHmmss";

    static ServerClock State => GameContext.Of<ServerClock>();

    /// <summary>The server's second of this frame.</summary>
    public static long Now => State.Now;

    /// <summary>Synchronises the clock with the server's time from a login. It takes effect from the next frame on.</summary>
    public static void Inititalize(long serverTime) => State.Gap = serverTime - ToSec(State.Device.UtcNow);

    /// <summary>Reads the clock; called first in every frame.</summary>
    public static void Update() => State.Now = ToSec(State.Device.UtcNow) + State.Gap;

    public static DateTime NowDateTime() => State.Device.UtcNow.AddSeconds(State.Gap);

    /// <summary>The second at which the server's next day begins.</summary>
    public static long NextDateSec() => ToSec(NowDateTime().Date.AddDays(1));

    /// <summary>The second at which the server's current day began.</summary>
    public static long NowDateSec() => ToSec(NowDateTime().Date);

    public static DateTime ToDate(long sec) => DateTimeOffset.FromUnixTimeSeconds(
        long.Clamp(sec, DateTimeOffset.MinValue.ToUnixTimeSeconds(), DateTimeOffset.MaxValue.ToUnixTimeSeconds())).UtcDateTime;

    /// <summary>Parses a date such as "20190301090000". Any other text gives the start of 1970.</summary>
    public static DateTime ToDate(string? text) =>
        DateTime.TryParseExact(text, _dateFormat, CultureInfo.InvariantCulture, DateTimeStyles.None, out var date)
            ? date
            : new DateTime(1970, 1, 1);

    public static long ToSec(DateTime date) => (date - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerSecond;

    public static long ToSec(string? text) => ToSec(ToDate(text));

    /// <summary>
    /// Converts a date to the player's time zone, with the offset that the zone has on that day. The date that stands for "for
    /// ever" does not change.
    /// </summary>
    public static DateTime ConvertDateTimeByTimeZone(DateTime date)
    {
        long ticks = date.Ticks + State.Zone.GetUtcOffset(DateTime.SpecifyKind(date, DateTimeKind.Utc)).Ticks;
        return new DateTime(long.Clamp(ticks, DateTime.MinValue.Ticks, DateTime.MaxValue.Ticks));
    }

    /// <summary>The next time at which the clock shows an hour, on a day of the week or on any day.</summary>
    public static DateTime GetTargetTime(DayOfWeek targetDay, int targetHour, bool isDaily)
    {
        var date = NowDateTime();
        if (date.DayOfWeek == targetDay && date.Hour >= targetHour)
            date = date.AddDays(1);
        while (!isDaily && date.DayOfWeek != targetDay)
            date = date.AddDays(1);
        return date.Date.AddHours(targetHour);
    }
}
