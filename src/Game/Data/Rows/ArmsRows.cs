namespace Orvo.Game;

/// <summary>An attack card at one level: the columns that units, aircraft and missiles share.</summary>
public class ArmsData : ActorData
{
    /// <summary>The icons of the passive abilities; their descriptions are in the next column.</summary>
    [IconKey] public string?[]? armsPassiveSid { get; init; }

    [TextKey, ParallelTo(nameof(armsPassiveSid))] public string?[]? armsPassiveDescKey { get; init; }

    /// <summary>The battle points for one use.</summary>
    public int requiredBP { get; init; }

    public bool isDisplay { get; init; }

    /// <summary>Seconds until the card can be used again.</summary>
    public float useCoolTime { get; init; }

    /// <summary>The materials that this level costs; their amounts are in the next column.</summary>
    [IdOf<MaterialData>] public uint[]? materialId { get; init; }

    [ParallelTo(nameof(materialId))] public int[]? materialCost { get; init; }
    [AssetOf(nameof(bundleName))] public string? thumbnailResourceModel { get; init; }

    /// <summary>The types of building that the arm attacks before all others.</summary>
    public BUILDING_TYPE[]? firstTargetBuildingType { get; init; }

    /// <summary>The factor of the arm's damage to those buildings.</summary>
    public float firstTargetDamageWeight { get; init; } = 1;

    public int lvGrade { get; init; }

    /// <summary>The price in gems of reaching this level at once.</summary>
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

    [IdOf<AmmoData>(When = nameof(unitType), Is = new[] { UNIT_TYPE.ROCKETMAN, UNIT_TYPE.STRIKER, UNIT_TYPE.SUICIDER })]
    public uint ammoId { get; init; }

    public float damage { get; init; }

    /// <summary>The distance between the bodies at which a standing unit attacks.</summary>
    public float attackRange { get; init; }

    /// <summary>The radius in which the unit lifts the fog.</summary>
    public float detectRange { get; init; }

    /// <summary>The range of units that attack while they walk; it replaces <see cref="attackRange"/>.</summary>
    public float movingAttackRange { get; init; }

    public bool canAttackWhileWalking { get; init; }
    public float movementSpeed { get; init; }

    /// <summary>Seconds that the unit waits after it was placed.</summary>
    public float standby { get; init; }

    /// <summary>The number of units that one use places.</summary>
    [Between(1)] public int sendTroopsNumber { get; init; } = 1;

    public float dps { get; init; }
    [SoundKey] public string? unitDropSound { get; init; }
    [SoundKey] public string? unitMoveSound { get; init; }
    [SoundKey] public string? unitDieSound { get; init; }
    public uint cutsceneId { get; init; }
    [EffectName] public string? destroyFxResName { get; init; }
}

/// <summary>An aircraft or missile at one level, which the player sends from outside the enemy's island.</summary>
public sealed class AircraftData : ArmsData
{
    public AircraftData() => objectType = OBJECT_TYPE.AIRCRAFT;

    /// <summary>The side whose actors the impact damages.</summary>
    public DAMAGE_TARGET damageTarget { get; init; }

    /// <summary>The arrangement of one use's targets around the point that the player has chosen.</summary>
    [Between(1, 5)] public TARGETING_TYPE targetingType { get; init; }

    public float targetingValue { get; init; }
    public AIRCRAFT_TYPE aircraftType { get; init; }

    /// <summary>The distance of the targets from that point.</summary>
    public float spreadRadius { get; init; }

    /// <summary>The number of aircraft that one use sends.</summary>
    [Between(1)] public int ammoPerShot { get; init; } = 1;

    /// <summary>Seconds between the launches of these aircraft.</summary>
    public float ammoPerShotDelay { get; init; }

    public DAMAGE_TYPE damageType { get; init; }

    /// <summary>The radius of the impact, which is also the distance from which an attacker fires.</summary>
    public float damageRadius { get; init; }

    /// <summary>The radius in which the aircraft lifts the fog.</summary>
    public float detectRadius { get; init; }

    /// <summary>The radii of a scanner that widens step by step.</summary>
    public float[]? detectRadiusByTic { get; init; }

    /// <summary>The damage in percent, in equally wide rings around the impact, from the inside out.</summary>
    public int[]? damageRateByDistance { get; init; }

    public int damage { get; init; }
    public string? radiusIntervalValue { get; init; }
    public string? impactCountPerAmmo { get; init; }

    /// <summary>Whether an attacker charges before each shot.</summary>
    public bool isChargeAttack { get; init; }

    public bool untargetable { get; init; }
    public MOVE_TYPE moveType { get; init; }

    /// <summary>The speed from the edge of the battle to the target.</summary>
    [Between(0)] public float entrySpeed { get; init; }

    public float moveSpeed { get; init; }
    public float acceleration { get; init; }

    /// <summary>The height at which the aircraft appears.</summary>
    public float createHeight { get; init; }

    /// <summary>The height at which the aircraft cruises.</summary>
    public float flightHeight { get; init; }

    /// <summary>The load of the aircraft: a shot, or the unit of a dropship.</summary>
    [IdOf<ActorData>]
    [IdOf<AmmoData>(When = nameof(aircraftType),
        Is = new[] { AIRCRAFT_TYPE.ATTACKER, AIRCRAFT_TYPE.STEALTH, AIRCRAFT_TYPE.BOMBER })]
    public uint airdropId { get; init; }

    public int airdropDamage { get; init; }
    public TARGETING_TYPE airdropTargetingType { get; init; }
    public float airdropTargetingVaule { get; init; }
    [Between(1, When = nameof(aircraftType), Is = AIRCRAFT_TYPE.BOMBER)] public int airdropCount { get; init; }
    public DIRECTION_TYPE airdropFireDirection { get; init; }
    public ORDER_TYPE airdropFireOrder { get; init; }

    /// <summary>The distance between two drops.</summary>
    public float airdropFireDistance { get; init; }

    public int[]? airdropDamageRateByDistance { get; init; }
    [EffectName] public string? impactFxResName { get; init; }
    [EffectName] public string? destroyFxResName { get; init; }
    public float[]? thumbnailCoord { get; init; }
    [SoundKey] public string? fireSound { get; init; }
    [SoundKey] public string? moveSound { get; init; }
    [SoundKey] public string? explosionSound { get; init; }
}

/// <summary>A shot of defences, units and aircraft. The actor that fires it determines the damage.</summary>
public sealed class AmmoData : ActorData
{
    public AmmoData() => objectType = OBJECT_TYPE.AMMO;

    public AMMO_TYPE ammoType { get; init; }

    /// <summary>The side whose actors the shot damages.</summary>
    public DAMAGE_TARGET damageTarget { get; init; }

    /// <summary>The arrangement of the shots around the target; AIMING ties the damage to the target itself.</summary>
    [Between(1, 5)] public TARGETING_TYPE targetingType { get; init; }

    public float spreadRadius { get; init; }

    /// <summary>The number of shots that are fired together.</summary>
    public int ammoPerShot { get; init; } = 1;

    /// <summary>Seconds between these shots.</summary>
    public float ammoPerShotDelay { get; init; }

    public DAMAGE_TYPE damageType { get; init; }
    public float damageRadius { get; init; }

    /// <summary>Half the width of a SECTOR, in degrees.</summary>
    public float damageAngle { get; init; }

    public float speed { get; init; }
    public int damage { get; init; }

    /// <summary>The radius in which the shot lifts the fog where it lands.</summary>
    public float detectRadius { get; init; }

    [EffectName] public string? impactFxResName { get; init; }
    [SoundKey] public string? fireSound { get; init; }
    [SoundKey] public string? moveSound { get; init; }
    [SoundKey] public string? missSound { get; init; }
    [SoundKey] public string? explosionSound { get; init; }
}

/// <summary>An object placed in a battle that affects the actors around it, or lifts the fog there.</summary>
public sealed class GeneratorData : ActorData
{
    public GeneratorData() => objectType = OBJECT_TYPE.GENERATOR;

    public GENERATOR_TYPE generatorType { get; init; }
    public DAMAGE_TARGET targetTeam { get; init; }

    /// <summary>The kind of actor that the object affects; UNKNOWN stands for every kind.</summary>
    public OBJECT_TYPE targetObjectType { get; init; }

    public MOBILITY_TYPE targetMobilityType { get; init; } = MOBILITY_TYPE.ALL;
    [IdOf<AffectData>] public uint affectID { get; init; }
    public int affectLv { get; init; }
    public float range { get; init; }
    [SoundKey] public string? invokeSound { get; init; }
}
