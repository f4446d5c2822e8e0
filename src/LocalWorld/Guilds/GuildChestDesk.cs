/*
 * Opens a guild's daily or weekly chest for one player, of the current period or the one before.
 * Open checks the request and passes it on, and GuildChests supplies the points and the chests
 * already opened. The account is marked before the reward is given, and Open reads Money last,
 * after any gems are paid.
 */
using Orvo.Game;
using static Orvo.Game.Packet.Guild;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Game.UI2D_GuildMissionPage_InfoItem;

namespace Orvo.LocalWorld;

/// <summary>The chests that a guild earns together: one for today or yesterday, several for this week or the last.</summary>
sealed class GuildChestDesk : GuildDeskBase
{
    public AnsGuildReward Open(ReqGuildReward ask)
    {
        var (type, period) = ((MissionType)ask.MT, (TimeType)ask.DT);
        var chests = new GuildChests(Own, Me);
        Refusal.Unless(Enum.IsDefined(type) && period is (TimeType.Past or TimeType.Now));
        var answer = type == MissionType.Daily
            ? OpenDaily(chests, period == TimeType.Past)
            : OpenWeekly(chests, period == TimeType.Past, ask.SP);
        (answer.missionType, answer.dayType, answer.cash) = (ask.MT, ask.DT, Money.cash);
        return answer;
    }

    AnsGuildReward OpenDaily(GuildChests chests, bool isPast)
    {
        long day = Calendar.DayOf(Now) - (isPast ? Calendar.Day : 0);
        // GuildChestDay is the opened day's beginning plus 1. After today's chest, for a day that
        // begins at D, it is D + 1, so D and the day before are refused and the next day passes.
        Refusal.Unless(
            Me.GuildChestDay <= day,
            isPast ? GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_LATEST_DM : GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_DM);
        Refusal.Unless(
            chests.PointsIn(day, Calendar.Day) >= Constants.GUILD_DAILY_MISSION_GOAL_VALUE,
            GUILD_POPUP_DESC_ERROR_NOT_ENOUGH_MISSION_VALUE);
        Me.GuildChestDay = day + 1;
        Me.CountMission(DAILYMISSION_TYPE.CHESTOPEN);
        return new() { rewardDate = Me.GuildChestDay, rbox = OpenAsGift(Me.LevelRow().guildDMRandomboxId) };
    }

    AnsGuildReward OpenWeekly(GuildChests chests, bool isPast, int step)
    {
        long week = Calendar.WeekOf(Now) - (isPast ? Calendar.Week : 0);
        var chest = DataHelper.GetGuildWeeklyMissionData(step - 1);
        // Together with the next check this admits just one step, the one after those opened. With
        // 2 opened, step 4 is wrong, step 2 is already rewarded and step 3 passes. Steps count
        // from 1, rows from 0.
        Refusal.Unless(chest is not null && step <= chests.OpenedIn(week) + 1, GUILD_POPUP_DESC_ERROR_WRONG_WM_STEP);
        Refusal.Unless(
            step > chests.OpenedIn(week),
            isPast ? GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_LATEST_WM : GUILD_POPUP_DESC_ERROR_ALREADY_REWARD_WM);
        Refusal.Unless(chests.PointsIn(week, Calendar.Week) >= chest.value, GUILD_POPUP_DESC_ERROR_NOT_ENOUGH_MISSION_VALUE);
        (Me.GuildChestWeek, Me.GuildChestsOpened) = (week, step);
        Me.ReceiveGems(chest.reward);
        return new() { rewardDate = week, step = step, takeCash = chest.reward };
    }
}
