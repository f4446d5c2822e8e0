namespace Orvo.Game;

/// <summary>An effect on an actor in a battle, at one level: a change of hit points, a stun, changed values.</summary>
public sealed class AffectData : TableRow
{
    public uint id { get; init; }
    public string? sid { get; init; }
    public int lv { get; init; } = 1;

    /// <summary>The parts of the effect, in the order in which they work.</summary>
    [Filled] public AFFECT_TYPE[] affectTypes { get; init; } = [];

    /// <summary>The value that each STATE part changes, in the order of these parts.</summary>
    public AFFECT_STATE[]? stateTypes { get; init; }

    /// <summary>The amount of each part. For a STATE it is the factor of the value; for a stun it has no meaning.</summary>
    public float[]? values { get; init; }

    /// <summary>How many times a second the effect works; 0 stands for once, at the start.</summary>
    public int affectPerSecond { get; init; }

    /// <summary>The visual effect that the actor shows while this effect lasts.</summary>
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
