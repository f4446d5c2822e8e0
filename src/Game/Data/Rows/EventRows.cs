namespace Orvo.Game;

/// <summary>An event that lasts for some days or weeks.</summary>
public sealed class EventData : TableRow
{
    [StoredId] public uint id { get; init; }
    [TextKey] public string? titleSid { get; init; }
    [TextKey] public string? descSid { get; init; }
    [TextKey(1)] public string? sectionRewardInfo { get; init; }
    [TextKey] public string? event_Box_name { get; init; }
    [TextKey] public string? event_Notice { get; init; }
    [AssetOf("ui")] public string? event_Background_Preset { get; init; }

    /// <summary>
    /// The announcement of the event, which is listed from this date to the closing date and played between the other two.
    /// </summary>
    [DateText, Filled] public string promoteDate { get; init; } = "";

    [DateText, Filled] public string startDate { get; init; } = "";
    [DateText, Filled] public string endDate { get; init; } = "";
    [DateText, Filled] public string closeDate { get; init; } = "";
    public EVENT_TYPE eventType { get; init; }
    [IdOf<EventSectionGroupData>, Filled] public uint[] eventSectionGroupId { get; init; } = [];

    /// <summary>The numbers of completed groups that earn the rewards of the next column: from all groups down to one.</summary>
    [ParallelTo(nameof(eventSectionGroupId)), Filled] public int[] requiredGroupValue { get; init; } = [];

    /// <summary>The <see cref="EventRewardData.eventRewardId"/> of the rewards for each of these numbers.</summary>
    [ParallelTo(nameof(requiredGroupValue)), Filled] public uint[] eventRewardId { get; init; } = [];

    [IconKey] public string? eventBuildingPointResource { get; init; }

    /// <summary>The number of buildings with points in a raid, besides the headquarters.</summary>
    public int eventBuildingCount { get; init; }

    /// <summary>
    /// The number of buildings with points in a stage of the sea chart, besides the headquarters, by difficulty.
    /// </summary>
    [Filled(3)] public int[] eventBuildingCountByPVE { get; init; } = [0, 0, 0];

    public int eventBuildingDestroyPoint { get; init; }
    public int hqDestroyPoint { get; init; }
    public int winPoint { get; init; }
    public int losePoint { get; init; }
    [Between(1)] public int requiredPointForBox { get; init; } = 100;
}

/// <summary>A group of sections of an event, with a time of its own.</summary>
public sealed class EventSectionGroupData : TableRow
{
    public uint id { get; init; }
    [IdOf<EventSectionData>, Filled] public uint[] eventSectionId { get; init; } = [];
    [IdOf<EventData>] public uint eventDataId { get; init; }
    public uint substituteEventRewardId { get; init; }
    [TextKey] public string? groupSid { get; init; }
    [DateText, Filled] public string startDate { get; init; } = "";
    [DateText, Filled] public string endDate { get; init; } = "";
}

/// <summary>A section of an event: points to collect, and what they earn.</summary>
public sealed class EventSectionData : TableRow
{
    [StoredId] public uint id { get; init; }
    [IdOf<EventSectionGroupData>] public uint eventGroupDataId { get; init; }
    [TextKey] public string? titleSid { get; init; }
    [TextKey] public string? descSid { get; init; }
    [IconKey, TextKey] public string? sid { get; init; }
    public int requiredSectionPointValue { get; init; }

    /// <summary>The <see cref="EventRewardData.eventRewardId"/> of the section's rewards.</summary>
    public uint eventRewardId { get; init; }

    public int[]? sectionPointNumByBox { get; init; }
}

/// <summary>One of the rewards that share an <see cref="eventRewardId"/>.</summary>
public sealed class EventRewardData : TableRow
{
    public uint id { get; init; }
    public uint eventRewardId { get; init; }
    [Filled] public REWARD_TYPE rewardType { get; init; }

    [IdOf<MaterialData>(When = nameof(rewardType), Is = REWARD_TYPE.MATERIAL, IsPosted = true)]
    [IdOf<RandomboxData>(When = nameof(rewardType), Is = REWARD_TYPE.RANDOM_BOX, IsPosted = true)]
    public uint rewardId { get; init; }

    [Between(1)] public int rewardValue { get; init; }
}
