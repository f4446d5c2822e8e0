using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class NetTimerTests : IDisposable
{
    readonly GameContext game = new();
    readonly PretendedClock device = new(start: new DateTime(2001, 9, 9, 1, 46, 40, DateTimeKind.Utc));
    readonly Stage stage;

    public NetTimerTests() => stage = new(device);

    public void Dispose()
    {
        stage.Dispose();
        game.Dispose();
    }

    [Fact]
    public void Follows_the_machine_at_the_distance_that_a_login_gave()
    {
        NetTimer.Update();
        Assert.Equal(1_000_000_000, NetTimer.Now);
        NetTimer.Inititalize(1_000_000_100);
        Assert.Equal(1_000_000_000, NetTimer.Now);
        NetTimer.Update();
        Assert.Equal(1_000_000_100, NetTimer.Now);
        device.Advance(TimeSpan.FromHours(-1));
        stage.RunFrame();
        NetTimer.Update();
        Assert.Equal(999_996_500, NetTimer.Now);
    }

    [Theory]
    [InlineData("19700101000000", 0)]
    [InlineData("20190301090000", 1551430800)]
    [InlineData("2019-03-01", 0)]
    [InlineData("20190230000000", 0)]
    [InlineData(null, 0)]
    public void Reads_dates(string? text, long seconds) => Assert.Equal(seconds, NetTimer.ToSec(text));

    [Theory]
    [InlineData("20190301235959", "20190302000000")]
    [InlineData("20190302000000", "20190303000000")]
    public void Knows_when_the_next_day_begins(string now, string next)
    {
        NetTimer.Inititalize(NetTimer.ToSec(now));
        Assert.Equal(NetTimer.ToSec(next), NetTimer.NextDateSec());
    }

    [Fact]
    public void Shows_dates_in_the_zone_of_the_player()
    {
        GameContext.Of<ServerClock>().Zone = TimeZoneInfo.CreateCustomTimeZone("east", TimeSpan.FromHours(9), null, null);
        Assert.Equal(new DateTime(2019, 3, 1, 18, 0, 0), NetTimer.ConvertDateTimeByTimeZone(NetTimer.ToDate(1551430800)));
    }

    /// <summary>An event that is looked at in summer and ends in winter ends at the winter's hour.</summary>
    [Theory]
    [InlineData("20190301000000", "20190301010000")]
    [InlineData("20190601000000", "20190601020000")]
    public void Shows_dates_with_the_summer_time_of_their_own_day(string date, string shown)
    {
        var rule = TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(
            DateTime.MinValue.Date, DateTime.MaxValue.Date, TimeSpan.FromHours(1),
            TimeZoneInfo.TransitionTime.CreateFloatingDateRule(new DateTime(1, 1, 1, 2, 0, 0), 3, 5, DayOfWeek.Sunday),
            TimeZoneInfo.TransitionTime.CreateFloatingDateRule(new DateTime(1, 1, 1, 3, 0, 0), 10, 5, DayOfWeek.Sunday));
        GameContext.Of<ServerClock>().Zone =
            TimeZoneInfo.CreateCustomTimeZone("middle", TimeSpan.FromHours(1), null, null, null, [rule]);
        Assert.Equal(NetTimer.ToDate(shown), NetTimer.ConvertDateTimeByTimeZone(NetTimer.ToDate(date)));
    }

    [Theory]
    [InlineData(DayOfWeek.Friday, 10, false, "20190308100000")]
    [InlineData(DayOfWeek.Friday, 13, false, "20190301130000")]
    [InlineData(DayOfWeek.Sunday, 5, false, "20190303050000")]
    [InlineData(DayOfWeek.Friday, 10, true, "20190302100000")]
    public void Finds_the_next_time_of_a_weekly_hour(DayOfWeek day, int hour, bool isDaily, string next)
    {
        NetTimer.Inititalize(NetTimer.ToSec("20190301120000"));
        Assert.Equal(NetTimer.ToDate(next), NetTimer.GetTargetTime(day, hour, isDaily));
    }
}
