namespace Orvo.Game;

/// <summary>The columns that buildings, units, aircraft, shots and generators share. A row is one level.</summary>
public class ActorData : TableRow
{
    [StoredId] public uint id { get; init; }

    /// <summary>The actor's key, which also names its scene object.</summary>
    [IconKey] public string? sid { get; init; }

    public int lv { get; init; } = 1;
    [TextKey] public string? nameKey { get; init; }
    [TextKey] public string? descKey { get; init; }
    [TextKey] public string? shopDescKey { get; init; }
    public OBJECT_TYPE objectType { get; init; }
    public int hp { get; init; }

    /// <summary>The buildings that this level requires; their levels and numbers are in the next two columns.</summary>
    [IdOf<ActorData>] public uint[]? requiredBuildingId { get; init; }

    [ParallelTo(nameof(requiredBuildingId))] public int[]? requiredBuildingLv { get; init; }
    [ParallelTo(nameof(requiredBuildingId))] public int[]? requiredBuildingCount { get; init; }

    /// <summary>The resources that reaching this level costs.</summary>
    [PerResource] public int[] buildCost { get; init; } = new int[5];

    /// <summary>Seconds to reach this level.</summary>
    public float buildTime { get; init; }

    /// <summary>Experience of the player for reaching this level.</summary>
    public int xpGain { get; init; }

    public int sortPriority { get; init; }

    /// <summary>Seconds until a placed actor ends by itself; 0 stands for never.</summary>
    public float lifeTime { get; init; }

    /// <summary>Seconds between two attacks, or until a first one.</summary>
    public float chargeTime { get; init; }

    public GRADE_TYPE grade { get; init; } = GRADE_TYPE.NORMAL;

    /// <summary>The package of the models, without folder and extension.</summary>
    public string? bundleName { get; init; }

    [AssetOf(nameof(bundleName))] public string? artResourceModel { get; init; }

    /// <summary>The model for an actor of the enemy, instead of the usual one.</summary>
    [AssetOf(nameof(bundleName))] public string? artResourceModelEnemy { get; init; }

    public string? artResourceModelEnemyGrass { get; init; }
    public string? artResourceModelEnemySand { get; init; }
    public string? artResourceModelEnemySnow { get; init; }
    public string? artResourceModelEnemyVolcano { get; init; }
    public int capacity { get; init; }
}

/// <summary>A building at one level.</summary>
public sealed class BuildingData : ActorData
{
    public BuildingData() => objectType = OBJECT_TYPE.BUILDING;

    /// <summary>The shop tab that offers the building; ETC stands for none.</summary>
    public BUILDING_CATEGORY buildingCategory { get; init; }

    public BUILDING_TYPE buildingType { get; init; }
    public RESOURCE_TYPE produceResource { get; init; }
    public int producePerHour { get; init; }

    /// <summary>The most that a producer can hold until it is harvested.</summary>
    public int produceMax { get; init; }

    /// <summary>The storage that the building adds to the owner's caps.</summary>
    [PerResource] public int[] storageResource { get; init; } = new int[5];

    public int[]? protectedResource { get; init; }

    /// <summary>The percentage of the unharvested production that cannot be plundered.</summary>
    public int producingResourceProtectionPercent { get; init; }

    /// <summary>The percentage of the stock that cannot be plundered.</summary>
    [PerResource] public int[] resourceProtectionPercent { get; init; } = new int[5];

    public int requirePlayerLv { get; init; }

    /// <summary>
    /// The buildings of which this level of the headquarters allows more; the additional numbers are in the next column.
    /// </summary>
    [IdOf<ActorData>] public uint[]? unlockedId { get; init; }

    [ParallelTo(nameof(unlockedId))] public int[]? unlockedCount { get; init; }

    [IdOf<AmmoData>(When = nameof(defenseType), Is = new[] { DEFENSE_TYPE.PAC, DEFENSE_TYPE.TESLA, DEFENSE_TYPE.GUN })]
    public uint ammoId { get; init; }

    public int damage { get; init; }
    public DAMAGE_TYPE damageType { get; init; }
    public float damageRadius { get; init; }
    public TARGETING_TYPE targetingType { get; init; }

    /// <summary>The kind of actor that the building shoots at; UNKNOWN stands for every kind.</summary>
    public OBJECT_TYPE targetingObjectType { get; init; }

    /// <summary>The number of targets that a tesla defence hits at once.</summary>
    public int targetLimitCount { get; init; }

    public DEFENSE_TYPE defenseType { get; init; }
    public float[]? defenseAreaDistance { get; init; }
    public int[]? defenseAreaRate { get; init; }

    /// <summary>Seconds that the building's destruction adds to the battle.</summary>
    public float timeGain { get; init; }

    /// <summary>Battle points that the building's destruction gives to the attacker.</summary>
    public float bpGain { get; init; }

    public MOBILITY_TYPE targetMobilityType { get; init; } = MOBILITY_TYPE.ALL;

    /// <summary>The mobility of the actors that a mine damages.</summary>
    public MOBILITY_TYPE damageMobilityType { get; init; } = MOBILITY_TYPE.ALL;

    public float detectRange { get; init; }

    /// <summary>The inner and outer radius of the range; a mine's explosion has the outer one.</summary>
    [Filled(2)] public float[] attackRange { get; init; } = [0, 0];

    public float attackAngle { get; init; } = 360;

    /// <summary>Whether firing lifts the fog from the building.</summary>
    public bool isExposed { get; init; }

    /// <summary>How fast a gun turns to its target: 3 is slow, 8 is fast, and from 50 on it takes no time.</summary>
    public float turningSpeed { get; init; }

    /// <summary>The battle points with which the building's owner begins.</summary>
    public int startingBP { get; init; }

    /// <summary>The amount that the building adds to the regeneration of its owner's battle points.</summary>
    public float bpChargeAmount { get; init; }

    /// <summary>The amount that the building adds to its owner's maximum of battle points.</summary>
    public int maxBP { get; init; }

    public int count { get; init; }

    /// <summary>For an office: the number of engineers that a town can have.</summary>
    public int totalCount { get; init; }

    /// <summary>For a headquarters: the number of slots for arms.</summary>
    public int formationSlot { get; init; }

    /// <summary>For a headquarters: the number of slots for skills.</summary>
    public int formationSkillSlot { get; init; }

    /// <summary>For a laboratory: the number of workbenches.</summary>
    public int workbenchCount { get; init; }

    public float productionBonusChance { get; init; }

    /// <summary>The number of tiles along one side.</summary>
    [Between(1, 6)] public int gridSize { get; init; } = 2;

    public GROUND_TYPE groundType { get; init; }

    /// <summary>The height, depth and downward angle of the camera that takes the building's portrait.</summary>
    [Filled(3)] public float[] thumbnailCoord { get; init; } = [6, -10, 28];

    public float uiOffset { get; init; }
    [EffectName] public string? destroyFxResName { get; init; }

    /// <summary>The model that replaces the building once it is destroyed.</summary>
    [AssetOf("specialobjects")] public string? ruinResName { get; init; }

    [SoundKey] public string? destroySound { get; init; }
    [IdOf<EquipmentData>] public uint produceEquipId { get; init; }

    /// <summary>Seconds for one item, in spite of the name.</summary>
    public float produceHourPerEquip { get; init; }

    public int equipProduceMax { get; init; }
    public int imitationResourceProducePercent { get; init; }
    public int[]? clanWarBonusResource { get; init; }

    /// <summary>For a headquarters: the capacity of the player's vault for guild wars.</summary>
    [PerResource] public int[] clanBonusStorageResource { get; init; } = new int[5];

    public int battleTargetFlag { get; init; }
}
