namespace Orvo.Game;

/// <summary>A guild as lists show it.</summary>
public partial class GuildBaseInfo
{
    public long guildUID;
    public string name = "";
    public int rank;
    public uint emblemID;
    public int lv;
    public long exp;
    public int joinType;

    /// <summary>The tier that it asks of new members.</summary>
    public uint joinTierID;

    public int memberCount;
}

/// <summary>A guild with all that is known of it.</summary>
public partial class GuildInfo : GuildBaseInfo
{
    public uint regionID;
    public int requestJoinCount;
    public string tag = "", intro = "";

    /// <summary>"Latest" are the points of the day or week before.</summary>
    public int dailyMissionPoint, dailyMissionPointLatest, weeklyMissionPoint, weeklyMissionPointLatest;

    public long dailyMissionResetDate, weeklyMissionResetDate;
    public int guildWarWin, guildWarLose, guildWarDraw;
    public readonly List<GuildMemberInfo> members = [];

    public int guildWarTotal => guildWarWin + guildWarLose + guildWarDraw;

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

    public void SetMembers(GuildMemeberInfo?[] memberInfos)
    {
        members.Clear();
        members.AddRange(memberInfos.OfType<GuildMemeberInfo>().Select(static member => new GuildMemberInfo(member)));
        memberCount = members.Count;
    }

    public GuildMemberInfo? GetMember(long uid) => members.Find(member => member.uid == uid);
}

/// <summary>A player who wants to join a guild.</summary>
public partial class GuildMemberBaseInfo
{
    public long uid;
    public int lv;
    public string nickName = "";
    public uint tier;
    public long loginTime;
}

/// <summary>A member of a guild.</summary>
public sealed partial class GuildMemberInfo : GuildMemberBaseInfo
{
    public int tierPoint, memberGrade;
    public int dailyMissionPoint, dailyMissionAcceptCount, weeklyMissionPoint, weeklyMissionRewardStep, weeklyMissionGoal;
    public long dailyMissionRewardDate, weeklyMissionRewardDate;
    public int guildWarParticipation, guildWarMapIdx;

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

    /// <summary>What the grade may do.</summary>
    public MemberPowerData? powerData => DataHelper.GetGuildMemberPowerData((uint)memberGrade);
}
