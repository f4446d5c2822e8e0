namespace Orvo.Game.Net.Struct;

public record struct SeasonInfo : IWireRecord
{
    public int season;
    public string name;
    [Key(PK.open)] public long openTime;
    [Key(PK.close)] public long closeTime;
    public int seasonRound;
}

/// <summary>Whether the player has bought the season pass, and its points.</summary>
public record struct SeasonPassInfo : IWireRecord
{
    public bool pass;
    public int point;
}

public record struct SeasonRoundInfo : IWireRecord
{
    public int seasonRound;
    [Key(PK.close)] public long closeTime;
    public int roundPoint, battleCnt;

    /// <summary>The player's rank in each round, counted from 0.</summary>
    public int[] roundRank;

    public int seasonGroup;

    /// <summary>The player's rank in a round, both counted from 1; 0 if there is none.</summary>
    public readonly int GetRoundRank(int round) => round >= 1 && round <= roundRank?.Length ? roundRank[round - 1] + 1 : 0;

    public readonly int GetCurRank() => GetRoundRank(seasonRound);
}

/// <summary>The own standing in a season.</summary>
public record struct SeasonRankInfo : IOptionalRecord
{
    public int season;
    [Rank] public long rank;
    [Key(PK.rw)] public bool canBeRewarded;
    [Key(PK.rw_value)] public int rwValue;
    [Key(PK.tp)] public int tierPoint;

    // The server does not send these.
    public int name { get; set; }
    public int round { get; set; }
    public int score { get; set; }
    public int battleCount { get; set; }
}

public record struct SeasonTierInfo : IWireRecord
{
    [Key(PK.tp)] public int tierPoint;
}

public record struct SeasonTierRewardInfo : IWireRecord
{
    public uint tier;
    public int cash;
}

/// <summary>A player of the own ranking group: tier points, the guild's name and emblem, round points and battles.</summary>
public record struct SeasonGroupRanker : IWireRecord
{
    [Rank] public long rank;
    public long uid;
    public int lv;
    public string nick;
    public int tp;
    public string gn;
    public uint ei;
    public int rp, btCnt;

    /// <summary>The player's tier, which the server does not send.</summary>
    public uint tier { get; set; }
}

/// <summary>A player of the global top list.</summary>
public record struct SeasonTopRanker : IWireRecord
{
    [Rank] public long rank;
    public long uid;
    [OrNone] public string? nick;
    public int lv, tp;
    public string gn;
    public uint ei;
}
