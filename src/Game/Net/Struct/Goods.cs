namespace Orvo.Game.Net.Struct;

/// <summary>An amount of the five resources.</summary>
public record struct Money : IWireRecord, IKnowsItsArrival
{
    public int gold, wood, titanium, fuel, cash;

    bool _IsValid;

    public Money(int gold = 0, int wood = 0, int titanium = 0, int fuel = 0, int cash = 0) =>
        (this.gold, this.wood, this.titanium, this.fuel, this.cash, _IsValid) = (gold, wood, titanium, fuel, cash, true);

    /// <summary>Whether an amount was sent, even one of zeros. False for the empty record.</summary>
    public readonly bool isValid => _IsValid || (gold | wood | titanium | fuel | cash) != 0;

    public readonly bool Equals(Money other) => (gold, wood, titanium, fuel, cash, isValid)
        == (other.gold, other.wood, other.titanium, other.fuel, other.cash, other.isValid);

    public override readonly int GetHashCode() => HashCode.Combine(gold, wood, titanium, fuel, cash);

    public override readonly string ToString() => $"[G:{gold}, W:{wood}, T:{titanium}, F:{fuel}, C:{cash}]";

    void IKnowsItsArrival.Arrived() => _IsValid = true;
}

/// <summary>A stack of items.</summary>
[MayBeAbsent]
public record struct Equipment : IWireRecord
{
    public uint idx;
    public int cnt;

    public readonly bool isValid => idx != 0 && cnt > 0;

    public override readonly string ToString() => $"[E({idx}):{cnt}]";
}

/// <summary>A stack of crafting material.</summary>
[MayBeAbsent]
public record struct Materia : IWireRecord
{
    public uint idx;
    public int cnt;

    public readonly bool isValid => idx != 0 && cnt > 0;

    public override readonly string ToString() => $"[M({idx}):{cnt}]";
}

/// <summary>An opened reward chest with its contents.</summary>
public record struct Randombox : IWireRecord
{
    public uint idx;
    public Equipment item;
    public Money resource;
    [Key(PK.material)] public Materia materia;

    public readonly bool isValid => resource.isValid || materia.isValid || item.isValid;

    public override readonly string ToString() => $"[ID:{idx}, Res:{resource}, Item:{item}, Mat:{materia}]";
}

/// <summary>A timed buff, or a pack that pays rewards over time.</summary>
public record struct BuffInfo : IWireRecord
{
    public uint idx;
    public long startDate, endDate;
    public Equipment rewardItem;
    public Money rewardMoney;

    public readonly bool isValid => idx != 0 && endDate > 0;
    public readonly bool isInvalid => idx == 0 || endDate == 0;

    public override readonly string ToString() => $"[BuffInfo({idx}):{startDate}~{endDate}]";
}

/// <summary>The reward of a stage.</summary>
public record struct PveReward : IWireRecord
{
    public int star;
    [Key(PK.reward)] public Money resReward;
    [Key(PK.rewardbox)] public Randombox boxReward;

    public readonly bool isValid => resReward.isValid || boxReward.isValid;

    public override readonly string ToString() => $"[Star:{star}, Res:{resReward}, Box:{boxReward}]";
}

/// <summary>The time of sale of a product.</summary>
public record struct ProductInfo : IWireRecord
{
    public uint idx;

    /// <summary>Dates in the form "20190301090000".</summary>
    public string start, end;

    /// <summary>A product that is not offered while this one is.</summary>
    public uint disable;
}

/// <summary>The last purchase of a product: when it was, how many there were, and the level of the headquarters then.</summary>
public record struct ProductCoolTimeInfo : IWireRecord
{
    public uint idx;
    public long last;
    public int cnt, hq;
}

/// <summary>The number of rewarded videos of today, and the time at which the count is reset.</summary>
[MayBeAbsent]
public record struct AdInfo : IWireRecord
{
    public AdRewardInfo[] rewards;
    public long reset;
}

[MayBeAbsent]
public record struct AdRewardInfo : IWireRecord
{
    public AD_TYPE type;
    public long last;
    public int today_cnt;
}

[MayBeAbsent]
public record struct FreechestInfo : IWireRecord
{
    public int remainder;
    public long cool, latestChargeDate, spawnDate;
}
