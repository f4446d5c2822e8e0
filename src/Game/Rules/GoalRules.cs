namespace Orvo.Game;

/// <summary>The missions of a day, the steps of a guild's week and the way through a tier.</summary>
public static class GoalRules
{
    public static List<DailyMissionData> DailyMissions(int hqLevel) =>
        DataHelper.GetDailyMissionDataList().FindAll(mission => mission.missionConditionLv <= hqLevel);

    /// <summary>The last step, from 0, that so many points reach; 0 also while they reach none.</summary>
    public static int WeeklyStep(int points) =>
        int.Max(0, WeeklyMissionDataCollection.inst.FirstRows().FindLastIndex(step => step.value <= points));

    /// <summary>How far so many points have come in their tier, from 0 to 1.</summary>
    public static float TierProgress(int tierPoint)
    {
        int from = DataHelper.GetPreTierData(tierPoint)?.rankUpPoint ?? 0, until = DataHelper.GetTierData(tierPoint).rankUpPoint;
        return until <= from ? 0 : (float)(tierPoint - from) / (until - from);
    }
}
