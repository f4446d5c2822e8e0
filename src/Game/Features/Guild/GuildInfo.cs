/*
 * Turns the server's answers about guilds, members and applicants into objects that pages can
 * read. Lists need only the base class, whose constructor copies a search result; a full guild
 * starts empty and is filled by Set, which passes any member data on to SetMembers. That leaves
 * the members unsorted and unnumbered, so SortMembers has to run before their order or index is
 * used. Its numbers hold until the members are next set or sorted.
 */
namespace Orvo.Game;

/// <summary>The data of a guild that lists show.</summary>
public class GuildBaseInfo
{
    public long guildUID;
    public string name = "";
    public int rank;
    public uint emblemID;
    public int lv;
    public long exp;
    public int joinType;

    /// <summary>The lowest tier that the guild accepts in new members.</summary>
    public uint joinTierID;

    public int memberCount;

    /// <summary>
    /// GuildInfo.Set copies the same nine fields from another type, so a field added here has to be
    /// added there too.
    /// </summary>
    public GuildBaseInfo(SearchGuildInfo info)
    {
        (guildUID, name, rank, emblemID, lv, exp) = (info.guildIdx, info.g_name, info.rank, info.emeblemIdx, info.lv, info.exp);
        (joinType, joinTierID, memberCount) = (info.joinType, info.reqTier, info.memberCnt);
    }

    protected GuildBaseInfo() { }
}

/// <summary>The full data of a guild.</summary>
public class GuildInfo : GuildBaseInfo
{
    public uint regionID;
    public int requestJoinCount;
    public string tag = "", intro = "";

    /// <summary>The guild's points for its missions. "Latest" stands for the previous day or week.</summary>
    public int dailyMissionPoint, dailyMissionPointLatest, weeklyMissionPoint, weeklyMissionPointLatest;

    public long dailyMissionResetDate, weeklyMissionResetDate;
    public int guildWarWin, guildWarLose, guildWarDraw;
    /// <summary>
    /// SetMembers refills this list and SortMembers reorders it in place, so neither may be called
    /// from a loop over it.
    /// </summary>
    public readonly List<GuildMemberInfo> members = [];

    public int guildWarTotal => guildWarWin + guildWarLose + guildWarDraw;

    /// <summary>
    /// Without member data, the old members stay and memberCount is the number that the server
    /// told. Otherwise SetMembers runs last and replaces that number with the list's own.
    /// </summary>
    public void Set(Net.Struct.GuildInfo info, GuildMemeberInfo?[]? memberInfos)
    {
        (guildUID, name, rank, emblemID, lv, exp) = (info.guildIdx, info.g_name, info.rank, info.emblemIdx, info.lv, info.exp);
        (joinType, joinTierID, memberCount) = (info.joinType, info.reqTier, info.memberCnt);
        (regionID, requestJoinCount, tag, intro) = (info.region, info.requestJoinCnt, info.tag, info.intro);
        (dailyMissionPoint, dailyMissionPointLatest, dailyMissionResetDate) =
            (info.dmValue, info.dmValueLatest, info.dmResetDate);
        (weeklyMissionPoint, weeklyMissionPointLatest, weeklyMissionResetDate) =
            (info.wmValue, info.wmValueLatest, info.wmResetDate);
        (guildWarWin, guildWarLose, guildWarDraw) = (info.gwWin, info.gwLose, info.gwDraw);
        if (memberInfos is not null)
            SetMembers(memberInfos);
    }

    /// <summary>
    /// Builds new objects, so a member fetched earlier with GetMember is no longer the one in the
    /// list. OfType drops null entries, which memberCount therefore leaves out.
    /// </summary>
    public void SetMembers(GuildMemeberInfo?[] memberInfos)
    {
        members.Clear();
        members.AddRange(memberInfos.OfType<GuildMemeberInfo>().Select(static member => new GuildMemberInfo(member)));
        memberCount = members.Count;
    }

    public GuildMemberInfo? GetMember(long uid) => members.Find(member => member.uid == uid);

    /// <summary>Sorts and numbers the members: the strongest first, or those who have contributed most this week.</summary>
    public void SortMembers(bool forMission)
    {
        // Comparing b with a gives descending order, and the tuple decides by its first unequal
        // value. With 50 weekly points at tier 1 against 30 at tier 9, the first member leads for
        // missions; otherwise both start with 0 and the tier puts the second ahead. The negated
        // uid places the lower uid first in a full tie, which List.Sort alone would leave in no
        // fixed order.
        members.Sort((a, b) => Rank(b).CompareTo(Rank(a)));
        for (int i = 0; i < members.Count; i++)
            members[i].index = i + 1;

        (int, uint, int, int, int, long) Rank(GuildMemberInfo member) =>
            (forMission ? member.weeklyMissionPoint : 0, member.tier, member.tierPoint, member.lv, member.grade, -member.uid);
    }
}

/// <summary>A player who wants to join a guild.</summary>
public class GuildMemberBaseInfo
{
    public long uid;
    public int lv;
    public string nickName = "";
    public uint tier;
    public long loginTime;

    public GuildMemberBaseInfo(GuildReqJoinUserInfo info) =>
        (uid, lv, nickName, tier, loginTime) = (info.uid, info.lv, info.nick, info.tier, info.loginTm);

    protected GuildMemberBaseInfo() { }
}

/// <summary>A member of a guild.</summary>
public sealed class GuildMemberInfo : GuildMemberBaseInfo
{
    public int tierPoint, memberGrade;
    public int dailyMissionPoint, dailyMissionAcceptCount, weeklyMissionPoint, weeklyMissionRewardStep, weeklyMissionGoal;
    public long dailyMissionRewardDate, weeklyMissionRewardDate;
    public int guildWarParticipation, guildWarMapIdx;

    /// <summary>The place in the sorted list, from 1; 0 before it was sorted.</summary>
    public int index;

    /// <summary>
    /// Fills the inherited fields itself, because the base constructor takes an applicant's type; a
    /// new base field must be copied in both.
    /// </summary>
    public GuildMemberInfo(GuildMemeberInfo info)
    {
        (uid, lv, nickName, tier, loginTime) = (info.uid, info.lv, info.nick, info.tier, info.loginTm);
        (tierPoint, memberGrade) = (info.tp, info.memberGrade);
        (dailyMissionPoint, dailyMissionRewardDate, dailyMissionAcceptCount) = (info.dmp, info.dmRewardDate, info.dmAC);
        (weeklyMissionPoint, weeklyMissionRewardStep) = (info.wmp, info.wmRewardStep);
        (weeklyMissionRewardDate, weeklyMissionGoal) = (info.wmRewardDate, info.wmGMValue);
        (guildWarParticipation, guildWarMapIdx) = (info.gwParticipation, info.mapIdx);
    }

    public int grade => memberGrade;
    /// <summary>
    /// Only -1 means no map; index 0 counts as one.
    /// </summary>
    public bool hasWarMap => guildWarMapIdx != -1;
    public bool warParticipation => guildWarParticipation == 1;

    /// <summary>The rights that the member's grade gives.</summary>
    public MemberPowerData? powerData => DataHelper.GetGuildMemberPowerData((uint)memberGrade);
}
