namespace Orvo.Game;

/// <summary>A group of achievements, which are reached step by step.</summary>
public sealed class AchievementData : TableRow
{
    [StoredId] public uint groupIdx { get; init; }
    [TextKey] public string? nameKey { get; init; }

    [TextKey(2)]
    [TextKey(1, When = nameof(achievmentType), Is = new[]
    {
        ACHIEVMENT_TYPE.USERLEVEL, ACHIEVMENT_TYPE.ARMSRESERCHCOUNT, ACHIEVMENT_TYPE.PVPWIN, ACHIEVMENT_TYPE.OBSTACLEDELETECOUNT,
        ACHIEVMENT_TYPE.OBSTACLEDCOSTGOLD, ACHIEVMENT_TYPE.CLANWAR_PARTICIPATION_COUNT, ACHIEVMENT_TYPE.CLANWAR_GAIN_STAR,
    })]
    public string? descKey { get; init; }

    public ACHIEVMENT_TYPE achievmentType { get; init; }

    /// <summary>The object to count: an id, a resource, a number of stars or seconds, depending on the kind of goal.</summary>
    public int achievmentObject { get; init; }

    public int sortPriority { get; init; }
}

/// <summary>A step of a group of achievements.</summary>
public sealed class AchievementSubData : TableRow
{
    public uint Id { get; init; }
    [IdOf<AchievementData>] public uint groupIdx { get; init; }

    /// <summary>The number of the step, from 1.</summary>
    [Between(1, 5)] public uint subIdx { get; init; }

    /// <summary>The progress that completes the step.</summary>
    public int achievmentObjectValue { get; init; }

    /// <summary>The reward in gems.</summary>
    [Between(1)] public int rewardValue { get; init; }

    public string? googleID { get; init; }
    public string? iosID { get; init; }

    /// <summary>The progress that unlocks the platform's achievement; 0 stands for never.</summary>
    public int serviceachievmentObjectValue { get; init; }
}

/// <summary>A goal for new players. The goals follow one after the other.</summary>
public sealed class GuideQuestData : TableRow
{
    [StoredId] public uint id { get; init; }
    [TextKey(2)] public string? nameKey { get; init; }

    [TextKey(2)]
    [TextKey(1, When = nameof(achievmentType), Is = new[]
    {
        ACHIEVMENT_TYPE.USERLEVEL, ACHIEVMENT_TYPE.BUILDINGCOUNT, ACHIEVMENT_TYPE.PVPWIN, ACHIEVMENT_TYPE.OBSTACLEDELETECOUNT,
        ACHIEVMENT_TYPE.PVEWINSTAGE, ACHIEVMENT_TYPE.MATERIALCRAFTCOUNT,
    })]
    public string? descKey { get; init; }

    public ACHIEVMENT_TYPE achievmentType { get; init; }

    /// <summary>The object to count, as for achievements.</summary>
    public int achievmentObject { get; init; }

    public int achievmentObjectValue { get; init; }

    /// <summary>The reward in gems.</summary>
    [Between(1)] public int rewardValue { get; init; }

    /// <summary>Has no effect: goals follow the order of the table.</summary>
    public int sortIndex { get; init; }
}

/// <summary>A daily mission.</summary>
public sealed class DailyMissionData : TableRow
{
    [StoredId] public uint id { get; init; }
    [TextKey] public string? nameKey { get; init; }

    /// <summary>Shown nowhere.</summary>
    [TextKey] public string? descKey { get; init; }

    /// <summary>The level of the headquarters from which the mission is offered.</summary>
    public int missionConditionLv { get; init; }

    public DAILYMISSION_TYPE dailyMissionType { get; init; } = DAILYMISSION_TYPE.GAMEENTER;
    [Between(1)] public int dailyMissionValue { get; init; }
    [Filled] public REWARD_ITEM_TYPE rewardType { get; init; }

    [IdOf<MaterialData>(When = nameof(rewardType), Is = REWARD_ITEM_TYPE.MATERIAL)]
    [IdOf<EquipmentData>(When = nameof(rewardType), Is = REWARD_ITEM_TYPE.EQUIPMENT)]
    public uint rewardId { get; init; }

    [Between(1)] public int rewardValue { get; init; }

    /// <summary>Has no effect: missions are listed in the order of the table.</summary>
    public int sortPriority { get; init; }
}

/// <summary>A step of a guild's weekly mission.</summary>
public sealed class WeeklyMissionData : TableRow
{
    public uint id { get; init; }
    [IconKey] public string? sid { get; init; }
    public int reward { get; init; }

    /// <summary>The guild points, counted from the start of the week, that complete the step.</summary>
    public int value { get; init; }
}

/// <summary>A battle mission of the season pass. Its index in the table determines its task.</summary>
public sealed class BattleMissionData : TableRow
{
    public uint id { get; init; }
    [IconKey] public string? sid { get; init; }
    public MISSION_TYPE missionType { get; init; }
    public bool isPremium { get; init; }

    /// <summary>The number in the mission's texts.</summary>
    public float timeValue { get; init; }

    public int score { get; init; }
    [TextKey(1)] public string? conditionDesc { get; init; }
    [TextKey(1)] public string? conditionDescResult { get; init; }
}

/// <summary>A page of the season pass.</summary>
public sealed class BattleMissionPageData : TableRow
{
    public uint id { get; init; }

    /// <summary>The points that the player gets for buying the rest of the page.</summary>
    public int receiveScore { get; init; }

    public int requiredGem { get; init; }
    public int minScore { get; init; }
    public int maxScore { get; init; }
}

/// <summary>A reward of the season pass.</summary>
public sealed class BattleMissionRewardData : TableRow
{
    [StoredId] public uint id { get; init; }
    public int requiredScore { get; init; }
    [Filled] public MISSION_REWARD_TYPE missionRewardType { get; init; }

    [IdOf<EquipmentData>(When = nameof(missionRewardType), Is = MISSION_REWARD_TYPE.EQUIPMENT, IsPosted = true)]
    [IdOf<MaterialData>(When = nameof(missionRewardType), Is = MISSION_REWARD_TYPE.MATERIAL, IsPosted = true)]
    [IdOf<RandomboxData>(When = nameof(missionRewardType), Is = MISSION_REWARD_TYPE.RANDOM_BOX, IsPosted = true)]
    public uint missionRewardId { get; init; }

    public int missionRewardValue { get; init; }
    public bool isPremium { get; init; }

    /// <summary>The number of the reward's page, from 1.</summary>
    public int step { get; init; }

    /// <summary>The points between two lines. The value of the page's first reward counts.</summary>
    public int stepInterval { get; init; }
}

/// <summary>A day of a new player's first week; the rows are the days in order.</summary>
public sealed class LoginBonusData : TableRow
{
    public uint id { get; init; }
    [IconKey] public string? sid { get; init; }

    /// <summary>The reward in gems, if there is no chest.</summary>
    public int rewardGemCount { get; init; }

    [IdOf<RandomboxData>] public uint rewardBoxId { get; init; }
}

/// <summary>A day of the monthly calendar; the rows are the days in order.</summary>
public sealed class AttendanceLoginData : TableRow
{
    public uint id { get; init; }
    [IconKey] public string? sid { get; init; }
    [Filled] public ATT_ITEM_TYPE RewardType { get; init; }

    [IdOf<MaterialData>(When = nameof(RewardType), Is = ATT_ITEM_TYPE.ATT_MATERIAL)]
    [IdOf<EquipmentData>(When = nameof(RewardType), Is = ATT_ITEM_TYPE.ATT_EQUIPMENT)]
    [IdOf<RandomboxData>(When = nameof(RewardType), Is = ATT_ITEM_TYPE.ATT_RANDOMBOX)]
    public int RewardId { get; init; }

    public int RewardCount { get; init; }
}
