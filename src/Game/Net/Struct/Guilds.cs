namespace Orvo.Game.Net.Struct;

// In these names "dm" is the daily mission of a guild, "wm" the weekly one, and "gw" the guild war.

public record struct GuildInfo : IOptionalRecord
{
    public uint guildIdx;
    public string g_name;
    public int rank, lv, exp, memberCnt, requestJoinCnt;
    public uint region;
    public int joinType;
    public uint reqTier, emblemIdx;
    public string tag, intro;
    public int dmValue, dmValueLatest;
    public long dmResetDate;
    public int wmValue, wmValueLatest;
    public long wmResetDate;
    public int gwWin, gwLose, gwDraw;
}

/// <summary>The data of the own guild that the town shows.</summary>
public record struct GuildInfoForTown : IOptionalRecord
{
    public uint guildIdx;
    public string g_name;
    public int lv;
    public uint emblemIdx;
    public int dmValue, dmValueLatest;
    public long dmResetDate;
    public int wmValue, wmValueLatest;
    public long wmResetDate;
    public int memberGrade;
    public long myDmRewardDate;
    public int myWmRewardStep;
    public long myWmRewardDate;
    public int dmAC, wmGMValue;
}

public record struct GuildMissionInfo : IOptionalRecord
{
    public int dmValue, dmValueLatest;
    public long dmResetDate;
    public int wmValue, wmValueLatest;
    public long wmResetDate;
    public long myDmRewardDate;
    public int myWmRewardStep;
    public long myWmRewardDate;
    public int dmAC, wmGMValue;
}

public record struct GuildMemeberInfo : IOptionalRecord
{
    public long uid;
    public int lv;
    public string nick;
    public int memberGrade, tp;
    public uint tier;
    public long loginTm;
    public int dmp;
    public long dmRewardDate;
    public int wmp, wmRewardStep;
    public long wmRewardDate;
    public int dmAC, wmGMValue, gwParticipation, mapIdx;
}

/// <summary>A player who has applied to a guild.</summary>
public record struct GuildReqJoinUserInfo : IOptionalRecord
{
    public long uid;
    public string nick;
    public int lv;
    public uint tier;
    public long loginTm;
}

/// <summary>A guild in a list.</summary>
public record struct SearchGuildInfo : IOptionalRecord
{
    public uint guildIdx;
    public string g_name;
    public int rank;
    [Key(PK.emblemIdx)] public uint emeblemIdx;
    public int lv, exp, joinType;
    public uint reqTier;
    public int memberCnt;
}

/// <summary>One side of a guild war.</summary>
public record struct GuildWarInfo : IOptionalRecord
{
    public long guildIdx;
    public string g_name;
    public uint emblemIdx;
    public string tag;
    public int gwStar, gwBdDestructionCnt, gwDbCnt, victoryGold, victoryWood, victoryTitanum;
}

/// <summary>A member on the map of a guild war.</summary>
public record struct GuildWarMemberInfo : IOptionalRecord
{
    public long uid;
    public string nick;
    public int hqLv, lv, lostStar, destroyedBdCnt, bdCnt, batchNum, battleCnt;
    [OrNone] public string? fog, attackerNick;
}

/// <summary>A battle of a guild war.</summary>
public record struct GuildWarBattleHistoryInfo : IOptionalRecord
{
    public long uid;
    public string nick, battleSessionKey;
    public long endDate;
    public int preStar, star, destorydBdPreCnt, destorydBdCnt, bdCnt;
    public string attNick;
    public int replayVer;
    [OrNone] public string? replayPath;
}

/// <summary>A guild war that is over.</summary>
public record struct GuildWarResultHistInfo : IOptionalRecord
{
    public GUILD_WAR_RESULT_TYPE gwResult;
    public long regDate, endDate;
    public int lv, gwStar, gwBdDestructionCnt, gwDbCnt;
    public long oppGuildIdx;
    public string oppName, oppTag;
    public uint oppEmblemIdx;
    public int oppLv, oppGwStar, oppGwBdDestructionCnt, oppGwDbCnt;
}
