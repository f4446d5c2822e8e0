namespace Orvo.Game;

/// <summary>A stage of the sea chart.</summary>
public sealed class WorldmapData : TableRow
{
    [StoredId] public uint id { get; init; }
    public int level { get; init; }
    [AssetOf("stagedata"), Filled] public string mapName { get; init; } = "";
    [TextKey, Filled] public string nameSid { get; init; } = "";
    [TextKey] public string? descSid { get; init; }
    [IdOf<RandomboxData>] public uint randomboxId { get; init; }
    [IdOf<ThemeData>] public uint themeId { get; init; }
    [IdOf<RandomboxData>] public uint rewardBox1 { get; init; }
    [IdOf<RandomboxData>] public uint rewardBox2 { get; init; }
    [IdOf<RandomboxData>] public uint rewardBox3 { get; init; }
    public CUTSCENE_SCREEN_TYPE cutscene1ScreenType { get; init; }
    [IdOf<CutsceneData>] public uint cutscene1Id { get; init; }
    public CUTSCENE_SCREEN_TYPE cutscene2ScreenType { get; init; }
    [IdOf<CutsceneData>] public uint cutscene2Id { get; init; }
    public STAGE_THEME_TYPE stageThemeType { get; init; }

    /// <summary>
    /// The position of the stage's island on the drum: the distance to the side, and the angle around the drum.
    /// </summary>
    public float positionX { get; init; }

    public float rotationX { get; init; }
    public DIFFICULTY_TYPE difficultyType { get; init; }
    public ARMS_LIMIT_TYPE armsLimitType1 { get; init; }

    /// <summary>
    /// The arms that the restriction is about: names of <see cref="ARMS_TYPE"/> or ids of arms, separated by commas.
    /// </summary>
    public string? armsLimitValue1 { get; init; }

    public ARMS_LIMIT_TYPE armsLimitType2 { get; init; }
    public string? armsLimitValue2 { get; init; }

    /// <summary>The fuel that an attack costs.</summary>
    public int pveAttackCost { get; init; }

    [IdOf<ActorData>] public uint[]? recommendedArmsId { get; init; }

    /// <summary>The stages of which one must have a star to open this one.</summary>
    [IdOf<WorldmapData>, Filled] public uint[] requiredStageId { get; init; } = [0];

    public int[]? reward1 { get; init; }

    /// <summary>The reward of a victory until the stage has three stars.</summary>
    [PerResource] public int[] reward2 { get; init; } = new int[5];

    public int[]? reward3 { get; init; }

    /// <summary>The reward of a victory once the stage has three stars.</summary>
    [PerResource] public int[] rewardValue { get; init; } = new int[5];
}

/// <summary>A reward for the stars of a difficulty.</summary>
public sealed class WorldmapQuestData : TableRow
{
    [StoredId] public uint id { get; init; }
    public int requiredStarAmount { get; init; }
    public int rewardGem { get; init; }
    public DIFFICULTY_TYPE difficultyType { get; init; }
}

/// <summary>A model for the stages' islands. Models are numbered in the order of their rows.</summary>
public sealed class WorldmapStageResourceData : TableRow
{
    public uint id { get; init; }
    [AssetOf("worldmap"), Filled] public string resourceName { get; init; } = "";
}

/// <summary>A background of the drum.</summary>
public sealed class WorldmapBackgroundResourceData : TableRow
{
    public uint id { get; init; }
    [AssetOf("worldmap"), Filled] public string resourceName { get; init; } = "";
    public AXIS_POSITION_TYPE axisPosition { get; init; }
}

/// <summary>
/// The contents of a quarter of the drum, by difficulty: numbers of backgrounds in the order of their rows, from 1.
/// </summary>
public sealed class WorldmapBackgroundData : TableRow
{
    public uint id { get; init; }
    [Between(1)] public uint easyBackgroundId { get; init; } = 1;
    [Between(1)] public uint normalBackgroundId { get; init; } = 1;
    [Between(1)] public uint hardBackgroundId { get; init; } = 1;
}

/// <summary>A section of the island that can be cleared and restored.</summary>
public sealed class ObstacleData : TableRow
{
    [StoredId] public uint id { get; init; }
    public int requiredPlayerLevel { get; init; }
    public RESOURCE_TYPE requiredResourceType { get; init; }

    /// <summary>The price of removing the obstacle in a layout; clearing it by hand costs nothing.</summary>
    public int requiredResourceAmount { get; init; }

    /// <summary>The price of restoring the obstacle.</summary>
    public int requiredRestoreAmount { get; init; }

    [IdOf<ObstacleData>] public uint[]? requiredObstacleId { get; init; }
}

/// <summary>The look of an island. Its light is chosen at random, with the sky at the same index.</summary>
public sealed class ThemeData : TableRow
{
    [StoredId] public uint id { get; init; }
    [AssetOf("environments")] public string? islandModel { get; init; }
    [AssetOf("environments")] public string? obstacleAsset { get; init; }
    [AssetOf("environments")] public string? decoAsset { get; init; }
    [AssetOf("environments"), Filled] public string[] envObject { get; init; } = [];
    [AssetOf("environments"), Filled] public string[] envObjectBattle { get; init; } = [];

    [AssetOf("environments"), ParallelTo(nameof(envObject)), Filled]
    public string[] skyPlane { get; init; } = [];

    [AssetOf("environments"), ParallelTo(nameof(envObjectBattle)), Filled]
    public string[] skyPlaneBattle { get; init; } = [];
}
