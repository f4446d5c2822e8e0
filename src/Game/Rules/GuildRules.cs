namespace Orvo.Game;

/// <summary>The actions that a guild member can take on another one.</summary>
[Flags]
public enum MemberActions { None = 0, Exclude = 1, Demote = 2, Promote = 4, HandOver = 8 }

/// <summary>The rules of guilds: their emblems and names, the conditions for joining, and the rights of the grades.</summary>
public static class GuildRules
{
    /// <summary>The length of the weekly mission's period in seconds.</summary>
    public const long Week = 7 * TimeSpan.SecondsPerDay;

    const uint Normal = 0, ViceMaster = 2, Master = 3;

    /// <summary>The region of a new guild. As a filter it matches every region.</summary>
    public static uint AnyRegion => LocationDataCollection.inst.collection.GetAt(0).Key;

    public static uint LowestTier => InvadePVPClassDataCollection.inst.collection.GetAt(0).Key;

    public static int[] FoundingCost => ResHelper.GetResArray(RESOURCE_TYPE.GOLD, Constants.GUILD_CREATE_COST);

    /// <summary>Whether a town has a finished guild hall, which founding and joining need.</summary>
    public static bool HasHall(IEnumerable<OwnBuildingInfo> town) =>
        town.Any(building => building is { level: > 0, data.buildingType: BUILDING_TYPE.ALLIANCE });

    /// <summary>Removes blanks at the ends of a name, and all but one between its words.</summary>
    public static string TidyName(string name) => string.Join(' ', name.Trim().Split(' ', StringSplitOptions.RemoveEmptyEntries));

    /// <summary>The key of a text that says what is wrong with a guild's name; null for a good one.</summary>
    public static string? FindNameFault(string name) =>
        name.Length == 0 ? "GUILD_POPUP_DESC_ERROR_GUILD_NAME_NO_INPUT"
        : name.Length < Constants.GUILD_NAME_MIN_NUMBERR ? "GUILD_POPUP_DESC_ERROR_GUILD_NAME_NEED"
        : name.Length > Constants.GUILD_NAME_MAX_NUMBER ? "GUILD_POPUP_DESC_ERROR_GUILD_NAME_OVER"
        : !NameRules.IsAllowed(name, Constants.GUILD_NAME_MIN_NUMBERR, Constants.GUILD_NAME_MAX_NUMBER)
            ? "GUILD_POPUP_DESC_ERROR_GUILD_NAME_WRONG"
        : null;

    /// <summary>The number of the week's chests that a number of points fills.</summary>
    public static int WeeklyChestsReached(int points) =>
        WeeklyMissionDataCollection.inst.FirstRows().Count(chest => chest.value <= points);

    /// <summary>The emblems to choose from. A new guild has the first of them.</summary>
    public static List<MarkData> OfferedMarks() => MarkDataCollection.inst.FirstRows()[1..];

    /// <summary>
    /// The actions that a member can take on another one. The grades' numbers decide this, not the flags of their table.
    /// </summary>
    public static MemberActions ActionsOn(uint targetGrade, uint ownGrade)
    {
        if (ownGrade < ViceMaster || targetGrade >= ownGrade || DataHelper.GetGuildMemberPowerData(ownGrade) is null
            || DataHelper.GetGuildMemberPowerData(targetGrade) is null)
            return MemberActions.None;
        return MemberActions.Exclude
            | (targetGrade > Normal ? MemberActions.Demote : 0)
            | (targetGrade < ViceMaster ? MemberActions.Promote : 0)
            | (ownGrade >= Master && targetGrade < Master ? MemberActions.HandOver : 0);
    }
}
