namespace Orvo.Game;

/// <summary>An attack card at one level: what units, aircraft and missiles share.</summary>
public class ArmsData : ActorData
{
    /// <summary>Icons of the abilities that always work; their descriptions stand in the next column.</summary>
    [IconKey] public string?[]? armsPassiveSid { get; init; }

    [TextKey, ParallelTo(nameof(armsPassiveSid))] public string?[]? armsPassiveDescKey { get; init; }

    /// <summary>Battle points for one use.</summary>
    public int requiredBP { get; init; }

    public bool isDisplay { get; init; }

    /// <summary>Seconds until the card can be used again.</summary>
    public float useCoolTime { get; init; }

    /// <summary>Materials that reaching this level takes, with their amounts in the next column.</summary>
    [IdOf<MaterialData>] public uint[]? materialId { get; init; }

    [ParallelTo(nameof(materialId))] public int[]? materialCost { get; init; }
    [AssetOf(nameof(bundleName))] public string? thumbnailResourceModel { get; init; }

    /// <summary>Buildings that it goes for before all others.</summary>
    public BUILDING_TYPE[]? firstTargetBuildingType { get; init; }

    /// <summary>Factor of its damage to those.</summary>
    public float firstTargetDamageWeight { get; init; } = 1;

    public int lvGrade { get; init; }

    /// <summary>Gems for reaching this level at once.</summary>
    public int armsInstantCost { get; init; }

    public ARMS_TYPE armsType { get; init; }
}

/// <summary>A ground unit at one level.</summary>
public sealed class UnitData : ArmsData
{
    public UnitData()
    {
        objectType = OBJECT_TYPE.UNIT;
        armsType = ARMS_TYPE.ARMS_GROUND_UNIT;
    }

    public UNIT_CATEGORY unitCategory { get; init; }
    public UNIT_TYPE unitType { get; init; }
    [IdOf<ActorData>] public uint ammoId { get; init; }
    public float damage { get; init; }

    /// <summary>From body to body, while it stands.</summary>
    public float attackRange { get; init; }

    /// <summary>Radius in which it lifts the fog.</summary>
    public float detectRange { get; init; }

    /// <summary>Takes the place of <see cref="attackRange"/> for units that attack while they walk.</summary>
    public float movingAttackRange { get; init; }

    public bool canAttackWhileWalking { get; init; }
    public float movementSpeed { get; init; }

    /// <summary>Seconds that it waits after it was placed.</summary>
    public float standby { get; init; }

    /// <summary>Units that one use places.</summary>
    [Between(1)] public int sendTroopsNumber { get; init; } = 1;

    public float dps { get; init; }
    [SoundKey] public string? unitDropSound { get; init; }
    [SoundKey] public string? unitMoveSound { get; init; }
    [SoundKey] public string? unitDieSound { get; init; }
    public uint cutsceneId { get; init; }
    [EffectName] public string? destroyFxResName { get; init; }
}

/// <summary>An aircraft or missile at one level: what the player sends from outside the enemy's island.</summary>
public sealed class AircraftData : ArmsData
{
    public AircraftData() => objectType = OBJECT_TYPE.AIRCRAFT;

    /// <summary>Whose actors its impact hurts.</summary>
    public DAMAGE_TARGET damageTarget { get; init; }

    /// <summary>How the targets of one use lie around the point that the player chose.</summary>
    [Between(1, 5)] public TARGETING_TYPE targetingType { get; init; }

    public float targetingValue { get; init; }
    public AIRCRAFT_TYPE aircraftType { get; init; }

    /// <summary>How far from that point they lie.</summary>
    public float spreadRadius { get; init; }

    /// <summary>Aircraft that one use sends.</summary>
    [Between(1)] public int ammoPerShot { get; init; } = 1;

    /// <summary>Seconds between them.</summary>
    public float ammoPerShotDelay { get; init; }

    public DAMAGE_TYPE damageType { get; init; }

    /// <summary>Of the impact; an attacker fires from this distance.</summary>
    public float damageRadius { get; init; }

    /// <summary>Radius in which it lifts the fog.</summary>
    public float detectRadius { get; init; }

    /// <summary>Radii of a scanner that widens step by step.</summary>
    public float[]? detectRadiusByTic { get; init; }

    /// <summary>Percent of the damage in equally wide rings around the impact, from the inside out.</summary>
    public int[]? damageRateByDistance { get; init; }

    public int damage { get; init; }
    public string? radiusIntervalValue { get; init; }
    public string? impactCountPerAmmo { get; init; }

    /// <summary>Whether an attacker charges before each shot.</summary>
    public bool isChargeAttack { get; init; }

    public bool untargetable { get; init; }
    public MOVE_TYPE moveType { get; init; }

    /// <summary>Speed from the edge of the battle to the target.</summary>
    [Between(0)] public float entrySpeed { get; init; }

    public float moveSpeed { get; init; }
    public float acceleration { get; init; }

    /// <summary>Height at which it appears.</summary>
    public float createHeight { get; init; }

    /// <summary>Height at which it cruises.</summary>
    public float flightHeight { get; init; }

    /// <summary>What it carries: a shot, or the unit of a dropship.</summary>
    [IdOf<ActorData>] public uint airdropId { get; init; }

    public int airdropDamage { get; init; }
    public TARGETING_TYPE airdropTargetingType { get; init; }
    public float airdropTargetingVaule { get; init; }
    public int airdropCount { get; init; }
    public DIRECTION_TYPE airdropFireDirection { get; init; }
    public ORDER_TYPE airdropFireOrder { get; init; }

    /// <summary>From one drop to the next.</summary>
    public float airdropFireDistance { get; init; }

    public int[]? airdropDamageRateByDistance { get; init; }
    [EffectName] public string? impactFxResName { get; init; }
    [EffectName] public string? destroyFxResName { get; init; }
    public float[]? thumbnailCoord { get; init; }
    [SoundKey] public string? fireSound { get; init; }
    [SoundKey] public string? moveSound { get; init; }
    [SoundKey] public string? explosionSound { get; init; }
}

/// <summary>What defences, units and aircraft fire. How much it hurts is decided by whoever fires it.</summary>
public sealed class AmmoData : ActorData
{
    public AmmoData() => objectType = OBJECT_TYPE.AMMO;

    public AMMO_TYPE ammoType { get; init; }

    /// <summary>Whose actors it hurts.</summary>
    public DAMAGE_TARGET damageTarget { get; init; }

    /// <summary>How the shots of one firing lie around the target; AIMING ties the damage to the target itself.</summary>
    [Between(1, 5)] public TARGETING_TYPE targetingType { get; init; }

    public float spreadRadius { get; init; }

    /// <summary>Shots in one firing.</summary>
    public int ammoPerShot { get; init; } = 1;

    /// <summary>Seconds between them.</summary>
    public float ammoPerShotDelay { get; init; }

    public DAMAGE_TYPE damageType { get; init; }
    public float damageRadius { get; init; }

    /// <summary>Half the width of a SECTOR, in degrees.</summary>
    public float damageAngle { get; init; }

    public float speed { get; init; }
    public int damage { get; init; }

    /// <summary>Radius in which it lifts the fog where it lands.</summary>
    public float detectRadius { get; init; }

    [EffectName] public string? impactFxResName { get; init; }
    [SoundKey] public string? fireSound { get; init; }
    [SoundKey] public string? moveSound { get; init; }
    [SoundKey] public string? missSound { get; init; }
    [SoundKey] public string? explosionSound { get; init; }
}

/// <summary>A thing placed in battle that changes the actors around it, or lifts the fog there.</summary>
public sealed class GeneratorData : ActorData
{
    public GeneratorData() => objectType = OBJECT_TYPE.GENERATOR;

    public GENERATOR_TYPE generatorType { get; init; }
    public DAMAGE_TARGET targetTeam { get; init; }

    /// <summary>Kind of actor that it works on; UNKNOWN is every kind.</summary>
    public OBJECT_TYPE targetObjectType { get; init; }

    public MOBILITY_TYPE targetMobilityType { get; init; } = MOBILITY_TYPE.ALL;
    [IdOf<AffectData>] public uint affectID { get; init; }
    public int affectLv { get; init; }
    public float range { get; init; }
    [SoundKey] public string? invokeSound { get; init; }
}
