using static Orvo.Game.UI2D_GuildMissionPage_InfoItem;

namespace Orvo.Game;

/// <summary>The chest of a guild mission that comes next for the player. A chest of the previous period comes first.</summary>
/// <param name="Points">The filled part of the chest's bar, of <paramref name="Goal"/>.</param>
/// <param name="Goal">The length of the chest's bar.</param>
/// <param name="Total">The guild's points in the chest's period.</param>
/// <param name="Label">The key of the text on the chest's button; null if the chest has no button.</param>
/// <param name="Period">The period of a chest that can be opened, else None.</param>
/// <param name="Number">The number of the week's chest, from 1; 0 for the daily one.</param>
/// <param name="Row">The contents of a weekly chest.</param>
public readonly record struct GuildChest(
    int Points, int Goal, int Total, string? Label = null, TimeType Period = TimeType.None, int Number = 0,
    WeeklyMissionData? Row = null)
{
    const string Open = "GUILD_MISSION_BUTTON_OPEN_BOX", Opened = "GUILD_MISSION_BUTTON_COMPLETE_OPEN_BOX";
    const string Received = "GUILD_MISSION_BUTTON_ALREADY_RECEIVED", NotYet = "GUILD_MISSION_BUTTON_IMPOSSIBLE_OPEN_BOX";
    const string Complete = "GUILD_MISSION_BUTTON_COMPLETE_MISSION";

    public bool CanOpen => Period != TimeType.None;

    public static GuildChest Daily(MyGuildInfo guild)
    {
        var (points, yesterday) = (guild.dailyMissionPoint, guild.dailyMissionPointLatest);
        var (today, taken) = (guild.dailyMissionResetDate, guild.dailyMissionRewardDate);
        int goal = Constants.GUILD_DAILY_MISSION_GOAL_VALUE;
        if (guild.isDailyMissionUnaccept)
            return new(points, goal, points, taken > today ? Received : Complete);
        if (taken < today - TimeSpan.SecondsPerDay && yesterday >= goal)
            return new(yesterday, goal, yesterday, Open, TimeType.Past);
        if (taken > today)
            return new(points, goal, points, points < goal ? NotYet : Opened);
        return points >= goal ? new(points, goal, points, Open, TimeType.Now) : new(points, goal, points);
    }

    public static GuildChest Weekly(MyGuildInfo guild)
    {
        var (points, lastPoints) = (guild.weeklyMissionPoint, guild.weeklyMissionPointLatest);
        var (week, taken, opened) = (guild.weeklyMissionResetDate, guild.weeklyMissionRewardDate, guild.weeklyMissionRewardStep);
        int count = DataHelper.GetGuildWeeklyMissionCount();
        if (points < guild.weeklyMissionGoal)
            return Filling(IndexOf(guild.weeklyMissionGoal), points);
        if (guild.isWeeklyMissionCompleted)
            return Full(count - 1, points, Complete) with { Number = opened };
        if (taken < week)
        {
            int next = taken < week - GuildRules.Week ? 0 : opened;
            return next < count && lastPoints >= ValueOf(next) ? Full(next, lastPoints, Open) with { Period = TimeType.Past }
                : points >= ValueOf(0) ? Full(0, points, Open) with { Period = TimeType.Now }
                : Filling(0, points);
        }
        if (opened >= count)
            return Full(count - 1, points, Opened);
        if (taken > week)
            return Full(opened, points, NotYet) with { Points = 0, Number = opened };
        return points >= ValueOf(opened) ? Filling(opened, points) with { Label = Open, Period = TimeType.Now }
            : points >= ValueOf(opened - 1) ? Filling(opened, points)
            : Filling(IndexOf(points), points) with { Label = Received };
    }

    /// <summary>A weekly chest whose bar begins at the previous chest's goal and ends at its own.</summary>
    static GuildChest Filling(int index, int points)
    {
        int from = ValueOf(index - 1), length = ValueOf(index) - from;
        return Full(index, points, null) with { Points = int.Clamp(points - from, 0, length), Goal = length };
    }

    static GuildChest Full(int index, int points, string? label) =>
        new(ValueOf(index), ValueOf(index), points, label, Number: index + 1, Row: DataHelper.GetGuildWeeklyMissionData(index));

    static int ValueOf(int index) => DataHelper.GetGuildWeeklyMissionData(index)?.value ?? 0;

    /// <summary>The index of the last chest that a number of points reaches, or of the first chest.</summary>
    static int IndexOf(int points) => int.Max(GuildRules.WeeklyChestsReached(points) - 1, 0);
}
