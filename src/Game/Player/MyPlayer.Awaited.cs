namespace Orvo.Game;

public sealed partial class MyPlayer
{
    public void UpdateAchievements(UserAchievementInfo[]? achievementInfos, bool isGetReward) { }

    public void UpdateGuideQuestInfos(UserGuideQuestInfo[]? infos) { }
}
