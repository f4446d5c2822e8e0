namespace Orvo.Game;

/// <summary>The rules for daily missions, and the progress within a tier.</summary>
public static class GoalRules
{
    public static List<DailyMissionData> DailyMissions(int hqLevel) =>
        DataHelper.GetDailyMissionDataList().FindAll(mission => mission.missionConditionLv <= hqLevel);

    /// <summary>Whether a mission's progress is the number of the other missions that are complete.</summary>
    public static bool CountsMissions(DailyMissionData mission) =>
        mission.dailyMissionType == DAILYMISSION_TYPE.DISPLAYMISSIONCLEAR;

    /// <summary>The reward of a mission; null for a kind of reward that the game does not know.</summary>
    public static RewardInfo? RewardOf(DailyMissionData mission) => mission.rewardType switch
    {
        >= REWARD_ITEM_TYPE.GOLD and <= REWARD_ITEM_TYPE.CASH =>
            new(RewardType.Resource, (uint)(mission.rewardType - REWARD_ITEM_TYPE.GOLD), mission.rewardValue),
        REWARD_ITEM_TYPE.MATERIAL => new(RewardType.Materia, mission.rewardId, mission.rewardValue),
        REWARD_ITEM_TYPE.EQUIPMENT => new(RewardType.Equipment, mission.rewardId, mission.rewardValue),
        _ => null,
    };

    /// <summary>The progress of a number of points within its tier, from 0 to 1.</summary>
    public static float TierProgress(float tierPoint)
    {
        int whole = Math.RoundToInt(tierPoint);
        int from = DataHelper.GetPreTierData(whole)?.rankUpPoint ?? 0, until = DataHelper.GetTierData(whole).rankUpPoint;
        return until <= from ? 0 : (tierPoint - from) / (until - from);
    }
}
