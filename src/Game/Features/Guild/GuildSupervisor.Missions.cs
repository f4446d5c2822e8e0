/*
 * Compares the time of the player's last reward with the reset date to decide whether the previous
 * period's points, the current ones or both can still open a chest.
 */
namespace Orvo.Game;

/// <summary>The check for chests of the guild's missions that can be opened, for the badges.</summary>
public sealed partial class GuildSupervisor
{
    public bool CheckMissionRewardEnable() => CheckDailyMissionEnableReward() || CheckWeeklyMissionEnableReward();

    public bool CheckDailyMissionEnableReward()
    {
        if (My.guildInfo is not { isDailyMissionUnaccept: false } guild)
            return false;
        int goal = Constants.GUILD_DAILY_MISSION_GOAL_VALUE;
        var (today, taken) = (guild.dailyMissionResetDate, guild.dailyMissionRewardDate);
        // With a reset date of 1,000,000, a reward taken at 900,000 lets either day's points
        // count, one at 950,000 only the current day's, and one at 1,000,001 neither.
        return taken < today - TimeSpan.SecondsPerDay && guild.dailyMissionPointLatest >= goal
            || taken <= today && guild.dailyMissionPoint >= goal;
    }

    public bool CheckWeeklyMissionEnableReward()
    {
        if (My.guildInfo is not { isWeeklyMissionCompleted: false } guild || guild.weeklyMissionPoint < guild.weeklyMissionGoal)
            return false;
        var (week, taken, opened) = (guild.weeklyMissionResetDate, guild.weeklyMissionRewardDate, guild.weeklyMissionRewardStep);
        var (points, lastPoints) = (guild.weeklyMissionPoint, guild.weeklyMissionPointLatest);
        if (taken < week - GuildRules.Week)
            return Reaches(lastPoints, 0) || Reaches(points, 0);
        // Steps already opened belong to the previous week here: with 2 opened, its points must
        // reach step 2, but the new week's only step 0.
        if (taken < week)
            return opened <= DataHelper.GetGuildWeeklyMissionCount() && (Reaches(lastPoints, opened) || Reaches(points, 0));
        return taken == week && Reaches(points, opened);

        // A step without a table row gives null, and comparing with null is false, so no chest is
        // reported.
        static bool Reaches(int points, int step) => points >= DataHelper.GetGuildWeeklyMissionData(step)?.value;
    }
}
