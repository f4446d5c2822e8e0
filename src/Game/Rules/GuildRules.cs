namespace Orvo.Game;

/// <summary>What a member can do to another one.</summary>
[Flags]
public enum MemberActions { None = 0, Exclude = 1, Demote = 2, Promote = 4, HandOver = 8 }

/// <summary>A guild's emblems, what a new guild begins with, and the power of its grades.</summary>
public static class GuildRules
{
    /// <summary>The seconds of a period of the weekly mission.</summary>
    public const long Week = 7 * TimeSpan.SecondsPerDay;

    const uint ViceMaster = 2, Master = 3;

    /// <summary>The region of a new guild. As a filter it finds those of every region.</summary>
    public static uint AnyRegion => LocationDataCollection.inst.collection.GetAt(0).Key;

    public static uint LowestTier => InvadePVPClassDataCollection.inst.collection.GetAt(0).Key;

    /// <summary>The emblems to choose from. A new guild has the first of them.</summary>
    public static List<MarkData> OfferedMarks() => MarkDataCollection.inst.FirstRows()[1..];

    /// <summary>The grades' numbers decide this, not the flags of their table.</summary>
    public static MemberActions ActionsOn(uint targetGrade, uint ownGrade)
    {
        if (ownGrade < ViceMaster || targetGrade >= ownGrade || DataHelper.GetGuildMemberPowerData(ownGrade) is null
            || DataHelper.GetGuildMemberPowerData(targetGrade) is null)
            return MemberActions.None;
        return MemberActions.Exclude | MemberActions.Demote
            | (targetGrade < ViceMaster ? MemberActions.Promote : 0)
            | (ownGrade >= Master && targetGrade < Master ? MemberActions.HandOver : 0);
    }
}
