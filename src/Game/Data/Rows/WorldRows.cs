namespace Orvo.Game;

/// <summary>A stage of the world map.</summary>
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

    /// <summary>Where its marker stands on the drum: how far to the side, and by which angle around it.</summary>
    public float positionX { get; init; }

    public float rotationX { get; init; }
    public DIFFICULTY_TYPE difficultyType { get; init; }
    public ARMS_LIMIT_TYPE armsLimitType1 { get; init; }

    /// <summary>Names of <see cref="ARMS_TYPE"/> or ids of arms, with commas between them.</summary>
    public string? armsLimitValue1 { get; init; }

    public ARMS_LIMIT_TYPE armsLimitType2 { get; init; }
    public string? armsLimitValue2 { get; init; }

    /// <summary>The fuel that an attack costs.</summary>
    public int pveAttackCost { get; init; }

    [IdOf<ActorData>] public uint[]? recommendedArmsId { get; init; }

    /// <summary>It is open when one of these has a star.</summary>
    [IdOf<WorldmapData>, Filled] public uint[] requiredStageId { get; init; } = [0];

    public int[]? reward1 { get; init; }

    /// <summary>What a victory gives until the stage has three stars.</summary>
    [PerResource] public int[] reward2 { get; init; } = new int[5];

    public int[]? reward3 { get; init; }

    /// <summary>What a victory gives from then on.</summary>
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

/// <summary>A marker of stages; they are counted in their order.</summary>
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

/// <summary>What fills a quarter of the drum in each difficulty: numbers of backgrounds in their order, from 1.</summary>
public sealed class WorldmapBackgroundData : TableRow
{
    public uint id { get; init; }
    [Between(1)] public uint easyBackgroundId { get; init; } = 1;
    [Between(1)] public uint normalBackgroundId { get; init; } = 1;
    [Between(1)] public uint hardBackgroundId { get; init; } = 1;
}

/// <summary>A piece of the island that can be cleared and put back.</summary>
public sealed class ObstacleData : TableRow
{
    [StoredId] public uint id { get; init; }
    public int requiredPlayerLevel { get; init; }
    public RESOURCE_TYPE requiredResourceType { get; init; }

    /// <summary>What a layout pays that removes it; by hand it costs nothing.</summary>
    public int requiredResourceAmount { get; init; }

    /// <summary>What putting it back costs.</summary>
    public int requiredRestoreAmount { get; init; }

    [IdOf<ObstacleData>] public uint[]? requiredObstacleId { get; init; }
}

/// <summary>How an island is dressed. One sky and the surroundings of the same place are drawn by lot.</summary>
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
