using Orvo.Game;

namespace Orvo.LocalWorld;

sealed partial class Account
{
    // Opened chests are the account's, not the guild's, so changing guilds opens nothing twice.

    /// <summary>The beginning of the day whose guild chest was opened last, plus 1: the client compares with "greater".</summary>
    public long GuildChestDay;

    /// <summary>The beginning of the week whose guild chests were opened last.</summary>
    public long GuildChestWeek;

    /// <summary>The number of that week's chests that are opened.</summary>
    public int GuildChestsOpened;
}

/// <summary>The chests of a guild as one player has them now.</summary>
readonly struct GuildChests(Guild guild, Account me)
{
    const int AllOpened = -1;

    readonly long now = NetTimer.Now;

    /// <summary>The guild's points in a day or week. One that had ended when the player joined counts as 0.</summary>
    public int PointsIn(long from, long length) =>
        from + length <= guild.Find(me.Uid)?.Joined ? 0 : guild.PointsIn(from, length, now);

    /// <summary>
    /// The number of a week's chests that count as opened. Opening one of a later week forfeits those that were left.
    /// </summary>
    public int OpenedIn(long week) => me.GuildChestWeek < week ? 0
        : me.GuildChestWeek == week ? me.GuildChestsOpened
        : DataHelper.GetGuildWeeklyMissionCount();

    public Wire.GuildMissionInfo Record()
    {
        var (day, week) = (Calendar.DayOf(now), Calendar.WeekOf(now));
        var (points, lastPoints) = (PointsIn(week, Calendar.Week), PointsIn(week - Calendar.Week, Calendar.Week));
        return new()
        {
            dmValue = PointsIn(day, Calendar.Day), dmValueLatest = PointsIn(day - Calendar.Day, Calendar.Day), dmResetDate = day,
            wmValue = points, wmValueLatest = lastPoints, wmResetDate = week, wmGMValue = Goal(week, points, lastPoints),
            myDmRewardDate = me.GuildChestDay, myWmRewardDate = me.GuildChestWeek, myWmRewardStep = me.GuildChestsOpened,
        };
    }

    /// <summary>
    /// The weekly goal that the client is told. It offers no chest while the points are below the goal, and opens all chests up
    /// to the goal with one click.
    /// </summary>
    int Goal(long week, int points, int lastPoints)
    {
        var (reached, opened) = (GuildRules.WeeklyChestsReached(points), OpenedIn(week));
        return reached > opened || GuildRules.WeeklyChestsReached(lastPoints) > OpenedIn(week - Calendar.Week)
            ? DataHelper.GetGuildWeeklyMissionData(reached - 1)?.value ?? 0
            : DataHelper.GetGuildWeeklyMissionData(opened)?.value ?? AllOpened;
    }
}
