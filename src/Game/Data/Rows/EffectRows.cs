namespace Orvo.Game;

/// <summary>What can happen to an actor in battle: lost or gained hit points, a stun, changed values. One row a level.</summary>
public sealed class AffectData : TableRow
{
    public uint id { get; init; }
    public string? sid { get; init; }
    public int lv { get; init; } = 1;

    /// <summary>The parts of the effect, in the order in which they work.</summary>
    [Filled] public AFFECT_TYPE[] affectTypes { get; init; } = [];

    /// <summary>The value that each STATE part changes, in their order.</summary>
    public AFFECT_STATE[]? stateTypes { get; init; }

    /// <summary>The amount of each part; for a STATE the factor of its value, for a stun anything.</summary>
    public float[]? values { get; init; }

    /// <summary>How often a second it works; 0 is once, at the start.</summary>
    public int affectPerSecond { get; init; }

    /// <summary>Shown on the actor as long as it lasts.</summary>
    [EffectName, Filled] public string keepEffect { get; init; } = "";

    [SoundKey] public string? applySound { get; init; }
}

/// <summary>A timed advantage of the player, and the product or item that gives it.</summary>
public sealed class BuffData : TableRow
{
    [StoredId] public uint id { get; init; }
    public BUFF_CATEGORY buffType { get; init; }
    public REFER_TABLE referTable { get; init; }

    [IdOf<ProductData>(When = nameof(referTable), Is = REFER_TABLE.PRODUCT_DATA)]
    [IdOf<EquipmentData>(When = nameof(referTable), Is = REFER_TABLE.EQUIPMENT_DATA)]
    public uint referId { get; init; }
}
