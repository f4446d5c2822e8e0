namespace Orvo.Game;

/// <summary>What every building, unit, aircraft, shot and generator has. A row is one level.</summary>
public class ActorData : TableRow
{
    [StoredId] public uint id { get; init; }

    /// <summary>Also names the actor's scene object.</summary>
    [IconKey] public string? sid { get; init; }

    public int lv { get; init; } = 1;
    [TextKey] public string? nameKey { get; init; }
    [TextKey] public string? descKey { get; init; }
    [TextKey] public string? shopDescKey { get; init; }
    public OBJECT_TYPE objectType { get; init; }
    public int hp { get; init; }

    /// <summary>Buildings that this level asks for; their level and number stand in the next two columns.</summary>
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

    /// <summary>Seconds until a placed actor ends by itself; 0 is never.</summary>
    public float lifeTime { get; init; }

    /// <summary>Seconds between two attacks, or until a first one.</summary>
    public float chargeTime { get; init; }

    public GRADE_TYPE grade { get; init; } = GRADE_TYPE.NORMAL;

    /// <summary>The package of the models, without folder and extension.</summary>
    public string? bundleName { get; init; }

    [AssetOf(nameof(bundleName))] public string? artResourceModel { get; init; }

    /// <summary>Shown in place of the other when the actor is an enemy's.</summary>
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

    /// <summary>The shop tab that offers it; ETC is in none.</summary>
    public BUILDING_CATEGORY buildingCategory { get; init; }

    public BUILDING_TYPE buildingType { get; init; }
    public RESOURCE_TYPE produceResource { get; init; }
    public int producePerHour { get; init; }

    /// <summary>What a producer holds until it is harvested.</summary>
    public int produceMax { get; init; }

    /// <summary>What it adds to the owner's caps.</summary>
    [PerResource] public int[] storageResource { get; init; } = new int[5];

    public int[]? protectedResource { get; init; }

    /// <summary>Share of the unharvested production that no plunderer gets.</summary>
    public int producingResourceProtectionPercent { get; init; }

    /// <summary>Share of the stock that no plunderer gets.</summary>
    [PerResource] public int[] resourceProtectionPercent { get; init; } = new int[5];

    public int requirePlayerLv { get; init; }

    /// <summary>Buildings of which the headquarters of this level allows more; how many more stands in the next column.</summary>
    [IdOf<ActorData>] public uint[]? unlockedId { get; init; }

    [ParallelTo(nameof(unlockedId))] public int[]? unlockedCount { get; init; }
    [IdOf<ActorData>] public uint ammoId { get; init; }
    public int damage { get; init; }
    public DAMAGE_TYPE damageType { get; init; }
    public float damageRadius { get; init; }
    public TARGETING_TYPE targetingType { get; init; }

    /// <summary>Kind of actor that it shoots at; UNKNOWN is every kind.</summary>
    public OBJECT_TYPE targetingObjectType { get; init; }

    /// <summary>How many a tesla defence hits at once.</summary>
    public int targetLimitCount { get; init; }

    public DEFENSE_TYPE defenseType { get; init; }
    public float[]? defenseAreaDistance { get; init; }
    public int[]? defenseAreaRate { get; init; }

    /// <summary>Seconds that its end adds to the battle.</summary>
    public float timeGain { get; init; }

    /// <summary>Battle points that its end gives to the attacker.</summary>
    public float bpGain { get; init; }

    public MOBILITY_TYPE targetMobilityType { get; init; } = MOBILITY_TYPE.ALL;

    /// <summary>Whom a mine hurts.</summary>
    public MOBILITY_TYPE damageMobilityType { get; init; } = MOBILITY_TYPE.ALL;

    public float detectRange { get; init; }

    /// <summary>Inner and outer radius; a mine bursts with the outer one.</summary>
    [Filled(2)] public float[] attackRange { get; init; } = [0, 0];

    public float attackAngle { get; init; } = 360;

    /// <summary>Whether firing lifts the fog from it.</summary>
    public bool isExposed { get; init; }

    /// <summary>How fast a gun turns to its target: 3 is slow, 8 is quick, from 50 on it takes no time.</summary>
    public float turningSpeed { get; init; }

    /// <summary>Battle points with which its owner begins.</summary>
    public int startingBP { get; init; }

    /// <summary>Added to the battle points that its owner gains with time.</summary>
    public float bpChargeAmount { get; init; }

    /// <summary>Added to the most battle points that its owner can hold.</summary>
    public int maxBP { get; init; }

    public int count { get; init; }

    /// <summary>Of an office: how many engineers a town can have.</summary>
    public int totalCount { get; init; }

    /// <summary>Places for arms that this headquarters gives.</summary>
    public int formationSlot { get; init; }

    /// <summary>Places for skills that this headquarters gives.</summary>
    public int formationSkillSlot { get; init; }

    /// <summary>Workbenches of this laboratory.</summary>
    public int workbenchCount { get; init; }

    public float productionBonusChance { get; init; }

    /// <summary>Tiles along one side.</summary>
    [Between(1, 6)] public int gridSize { get; init; } = 2;

    public GROUND_TYPE groundType { get; init; }

    /// <summary>Height and depth of the camera that takes its portrait, and how far it looks down.</summary>
    [Filled(3)] public float[] thumbnailCoord { get; init; } = [6, -10, 28];

    public float uiOffset { get; init; }
    [EffectName] public string? destroyFxResName { get; init; }

    /// <summary>What stands in its place once it is destroyed.</summary>
    [AssetOf("specialobjects")] public string? ruinResName { get; init; }

    [SoundKey] public string? destroySound { get; init; }
    [IdOf<EquipmentData>] public uint produceEquipId { get; init; }

    /// <summary>Seconds for one item, whatever the name says.</summary>
    public float produceHourPerEquip { get; init; }

    public int equipProduceMax { get; init; }
    public int imitationResourceProducePercent { get; init; }
    public int[]? clanWarBonusResource { get; init; }

    /// <summary>Room in the guild's storage that this headquarters gives.</summary>
    [PerResource] public int[] clanBonusStorageResource { get; init; } = new int[5];

    public int battleTargetFlag { get; init; }
}
