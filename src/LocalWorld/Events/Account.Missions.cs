using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>The daily missions that a player has worked on and been paid for on one day.</summary>
/// <param name="Day">The beginning of that day.</param>
/// <param name="Counts">The deeds, by the type of mission that counts them.</param>
/// <param name="Taken">The ids of the missions whose reward was paid.</param>
public sealed record MissionDay(long Day, Dictionary<DAILYMISSION_TYPE, int> Counts, HashSet<uint> Taken);

sealed partial class Account
{
    /// <summary>The missions of the last day on which anything was counted. On any other day they count as empty.</summary>
    public MissionDay? Missions;

    /// <summary>Counts a deed for today's missions. It must be exactly what the client counts for the same deed.</summary>
    public void CountMission(DAILYMISSION_TYPE type, int amount = 1)
    {
        if (amount <= 0)
            return;
        var counts = (Missions = MissionsToday()).Counts;
        counts[type] = int.CreateSaturating((long)counts.GetValueOrDefault(type) + amount);
    }

    public MissionDay MissionsToday()
    {
        long today = Calendar.DayOf(NetTimer.Now);
        return Missions?.Day == today ? Missions : new MissionDay(today, [], []);
    }

    /// <summary>One record for each mission that the lighthouse allows.</summary>
    public Wire.DailyMissionInfo[] MissionRecords()
    {
        var (today, rows) = (MissionsToday(), GoalRules.DailyMissions(HQ().level));
        int finished = rows.Count(row => !GoalRules.CountsMissions(row) && Progress(row) >= row.dailyMissionValue);
        return
        [
            .. rows.Select(row => new Wire.DailyMissionInfo
            {
                missionType = row.id, latestResetTime = today.Day, rewardState = today.Taken.Contains(row.id) ? 1 : 0,
                value = GoalRules.CountsMissions(row) ? finished : Progress(row),
            }),
        ];

        int Progress(DailyMissionData row) => int.Min(
            row.dailyMissionType == DAILYMISSION_TYPE.GAMEENTER ? 1 : today.Counts.GetValueOrDefault(row.dailyMissionType),
            row.dailyMissionValue);
    }
}
