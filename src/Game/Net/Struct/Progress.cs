namespace Orvo.Game.Net.Struct;

public record struct DailyMissionInfo : IWireRecord
{
    public long latestResetTime;
    public uint missionType;
    public int rewardState, value;
}

/// <summary>The player's progress in a step of a group of achievements.</summary>
public record struct UserAchievementInfo : IWireRecord
{
    public int idx, subIdx;
    public long value;
}

public record struct UserGuideQuestInfo : IWireRecord
{
    public uint id;
    public long value;
}

/// <summary>A letter in the post box.</summary>
public record struct UserPostInfo : IWireRecord
{
    public long idx, regTime, expireTime;
    public int postIdx, postItemIdx, recvItemCnt;
    [OrNone] public string? msg;
}

[NeverNull]
public record struct WorldMapArea : IWireRecord
{
    public int aidx;
}

[NeverNull]
public record struct WorldMapStage : IWireRecord
{
    public uint vidx;
    public int star;
}

[NeverNull]
public record struct EnemyKill : IWireRecord
{
    public uint eidx;
    public int kills;
}

/// <summary>The points of an event and its sections, and whether their rewards were claimed.</summary>
public record struct EventInfo : IOptionalRecord
{
    public uint idx;
    public int pt;
    public bool rw;
    public EventSectionInfo?[] sec;
}

public record struct EventSectionInfo : IOptionalRecord
{
    public uint idx;
    public int pt;
    public bool rw;
}

/// <summary>The points that an event has gained.</summary>
public record struct IncrEventPointInfo : IOptionalRecord
{
    public uint idx;
    public int incr;
}

/// <summary>An arm of an opponent.</summary>
public record struct InvPvpArms : IWireRecord
{
    public uint armsIdx;
    public int lv;
}

/// <summary>
/// A battle in the history. Fields with "t_" are the opponent's; fields with "s_" are resources that were won or lost.
/// </summary>
public record struct BattleRecord : IWireRecord
{
    /// <summary>The key of the battle's session, which also identifies its replay.</summary>
    public string bsk;

    public long end;

    /// <summary>
    /// The player's part in the battle: <see cref="PK.BATTLE_RECORD_TYPE_ATTACK"/>, or one of its siblings for a defence and a
    /// friendly battle.
    /// </summary>
    public string att;

    /// <summary>The kind of battle.</summary>
    public string btt;

    public int lv, mmr;
    public long t_uid;
    public string t_n;
    public int t_lv, t_mmr;
    public string win;
    public int s_g, s_w, s_t, s_mmr, rep_ver, rep_view;

    /// <summary>The number of times that the player took revenge for it.</summary>
    public int rvg;

    public InvPvpArms[] t_arms;
    public uint t_tier;
    public int star;
    [Key(PK.ei)] public uint guildEmblemID;
    [Key(PK.gn)] public string guildName;

    /// <summary>The coins that the player has earned with a defence.</summary>
    public int a_r;
}
