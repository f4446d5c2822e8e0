using static Orvo.Game.ACHIEVMENT_TYPE;


namespace Orvo.Game;

// Achievements and guide quests. The server counts most of their progress; the client counts at once whatever it can see itself.
public sealed partial class MyPlayer
{
    public Action<int>? onAchievement_Update;
    public Action? onChangeGuideQuest;

    /// <summary>The progress of each group of achievements, with the number of steps that were claimed.</summary>
    public List<UserAchievementInfo> achievementInfos { get; } = [];

    /// <summary>The steps that can be claimed now, at most one of each group.</summary>
    public List<AchievementSubData> rewardSubDatas { get; } = [];

    public int achvCount { get; private set; }
    public UserGuideQuestInfo[]? guideQuestInfos { get; private set; }
    public bool hasGuideQuest => guideQuestInfos is { Length: > 0 };

    /// <summary>Whether one of the current quests has reached its goal.</summary>
    public bool guideQuestComplete { get; private set; }

    public int guideQuestCompletedCount { get; private set; }

    /// <summary>Whether the quests have changed since a page has shown them.</summary>
    public bool isGuideQuestUpdated { get; set; }

    public void SetAchievementInfos(UserAchievementInfo[]? infos) => UpdateAchievements(infos, isGetReward: false);

    /// <summary>Merges the achievements of an answer. The answer to a claim carries no counters.</summary>
    public void UpdateAchievements(UserAchievementInfo[]? infos, bool isGetReward)
    {
        if (infos is not { Length: > 0 })
            return;
        foreach (var info in infos)
        {
            int at = achievementInfos.FindIndex(known => known.idx == info.idx);
            if (at < 0)
                achievementInfos.Add(info);
            else
                achievementInfos[at] = Merge(achievementInfos[at], info, isGetReward);
        }
        AdjustAchievementInfos();
        SortRewardIds();
        OnAchievement_Update(achvCount);
    }

    /// <summary>
    /// Merges the answer's progress with the known one. A claim counts at once, so the answer to an earlier request may not
    /// include it yet.
    /// </summary>
    static UserAchievementInfo Merge(UserAchievementInfo known, UserAchievementInfo told, bool isGetReward) => isGetReward
        ? told with { value = known.value }
        : told with { subIdx = int.Max(known.subIdx, told.subIdx) };

    /// <summary>Updates the progress of all achievements, and finds the steps that can be claimed.</summary>
    public void AdjustAchievementInfos()
    {
        rewardSubDatas.Clear();
        for (int i = 0; i < achievementInfos.Count; i++)
        {
            var info = achievementInfos[i];
            if (info.idx == DataHelper.UnlistedAchievement)
                continue;
            if (AchievementDataCollection.inst.Find((uint)info.idx) is [var group, ..])
                info.value = Count(group.achievmentType, group.achievmentObject) ?? info.value;
            achievementInfos[i] = info;
            if (FindClaimableStep(info) is { } step)
                SetRewardSubData(step);
        }
        achvCount = rewardSubDatas.Count;
    }

    /// <summary>The step of a group that can be claimed, if any. It also unlocks the reached steps on the platform.</summary>
    static AchievementSubData? FindClaimableStep(UserAchievementInfo info)
    {
        foreach (var (_, rows) in AchievementSubDataCollection.inst.collection)
        {
            var step = rows[0];
            if (step.groupIdx != info.idx)
                continue;
            if (step.serviceachievmentObjectValue > 0 && info.value >= step.serviceachievmentObjectValue)
                UnlockOnPlatform(step.googleID);
            if (step.subIdx == info.subIdx + 1 && info.value >= step.achievmentObjectValue
                && info.subIdx <= OrvoC.MAX_ACHIEVEMENT_VALUE)
                return step;
        }
        return null;
    }

    static void UnlockOnPlatform(string? id)
    {
        foreach (var achievement in Director.accountPlatform.googleAchievements)
        {
            if (achievement.id == id && !achievement.completed)
                Director.accountPlatform.UnlockGoogleAchievement(achievement.id);
        }
    }

    /// <summary>The progress of a goal, where the client can see it.</summary>
    long? Count(ACHIEVMENT_TYPE type, int subject) => type switch
    {
        USERLEVEL => level,
        BUILDINGLEVEL => GetCurBuildingInfo(subject)?.level,
        BUILDINGCOUNT => GetCurrentBuildingCount(subject),
        ARMSLEVEL => GetCurArmsInfo(subject)?.level,
        _ => null,
    };

    /// <summary>The progress of a group; all zeros if it has none.</summary>
    public UserAchievementInfo FindAchievement(int idx) => achievementInfos.Find(info => info.idx == idx);

    public void SetRewardSubData(AchievementSubData step)
    {
        if (!rewardSubDatas.Contains(step))
            rewardSubDatas.Add(step);
    }

    public void SortRewardIds() => rewardSubDatas.Sort(static (a, b) => a.Id.CompareTo(b.Id));

    public void OnAchievement_Update(int count) => onAchievement_Update?.Invoke(count);

    public void ClearAchievements()
    {
        achievementInfos.Clear();
        ClearGuideQuests();
    }

    public void ClearGuideQuests()
    {
        if (guideQuestInfos is null)
            return;
        Array.Clear(guideQuestInfos);
        onChangeGuideQuest = null;
    }

    /// <summary>The highest completed building of an id.</summary>
    public OwnBuildingInfo? GetCurBuildingInfo(int dataID) =>
        buildings.Where(info => info.dataID == dataID && !BuildingIsBuildUp(info)).MaxBy(static info => info.level);

    public OwnArmsInfo? GetCurArmsInfo(int dataID) => Find_ArmsInfo(dataID);

    /// <summary>The number of buildings of an id, including those that are still being built.</summary>
    public int GetCurrentBuildingCount(int dataID) => buildings.Count(info => info.dataID == dataID);

    public bool BuildingIsBuildUp(OwnBuildingInfo info) => info is { buildStartTime: >= 1, level: 0 };

    /// <summary>Sets the quests without raising events.</summary>
    public void SetGuideQuestInfos(UserGuideQuestInfo[]? infos, int completedCount)
    {
        (guideQuestInfos, guideQuestCompletedCount) = (infos, completedCount);
        AdjustGuideQuestInfos();
    }

    /// <summary>Replaces the quests after a reward was claimed.</summary>
    public void UpdateGuideQuestInfos(Packet.GuideGuestReward.AnsGuideQuestReward ans)
    {
        SetGuideQuestInfos(ans.guideQuestInfos, ans.quest_end_cnt);
        isGuideQuestUpdated |= hasGuideQuest;
        onChangeGuideQuest?.Invoke();
    }

    /// <summary>Updates the quests from the progress in any other answer, if it contains some.</summary>
    public void UpdateGuideQuestInfos(UserGuideQuestInfo[]? infos)
    {
        if (infos is not { Length: > 0 })
            return;
        guideQuestInfos = infos;
        isGuideQuestUpdated |= AdjustGuideQuestInfos();
        onChangeGuideQuest?.Invoke();
    }

    /// <summary>Recomputes the quests' progress. Returns whether there may be something new to show.</summary>
    public bool AdjustGuideQuestInfos()
    {
        if (!hasGuideQuest)
            return false;
        bool showsProgress = guideQuestComplete = false;
        foreach (ref var quest in guideQuestInfos.AsSpan())
        {
            if (DataHelper.GetGuideQuestData(quest.id) is not { } goal)
                continue;
            var (type, subject) = (goal.achievmentType, goal.achievmentObject);
            bool isStageWon = type == PVEWINSTAGE && FindStageInfo((uint)subject)?.bestStar > 0;
            quest.value = isStageWon ? goal.achievmentObjectValue : Count(type, subject) ?? quest.value;
            showsProgress |= type is BUILDINGCOUNT or PVEWINSTAGE or PVPWIN or OBSTACLEDELETECOUNT or MATERIALCRAFTCOUNT;
            guideQuestComplete |= quest.value >= goal.achievmentObjectValue;
        }
        return showsProgress || guideQuestComplete;
    }
}
