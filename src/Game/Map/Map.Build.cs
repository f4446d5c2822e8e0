using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Builds an island from its layout and its theme, spread over several frames, and releases it.</summary>
public sealed partial class Map
{
    /// <summary>The largest number of tiles along a side. A layout that asks for more is damaged.</summary>
    public const int LargestSize = 200;

    StageAsset mStage = new();
    ThemeData? mThemeData;
    OrvoC.MapType mMapType;
    ObstacleTileSet? mObsTileSet;
    SceneObject? mSkyPlane, mEnvObject;
    IslandScenery? mScenery;
    GridRenderer? mGridPrefab, mGridObject;

    public uint themeID { get; private set; }
    public DecoSet? decoSet { get; private set; }
    public IslandModel? islandModel { get; private set; }

    /// <summary>The island's area in the world, and the areas in which the cameras of town and battle may look.</summary>
    public Box bounds { get; private set; }
    public Box townBounds { get; private set; }
    public Box battleBounds { get; private set; }

    public SceneObject obstacleTM => field ??= new SceneObject("Obstacles", Object);
    public SceneObject decoTM => field ??= new SceneObject("Decos", Object);
    public SceneObject navTM => field ??= new SceneObject("Nav", Object);

    /// <summary>Whether the grid is shown: the free tiles of a town, or the fog of a battle.</summary>
    public bool isGridVisible { get => mGridObject is { visible: true }; set => mGridObject?.visible = value; }

    /// <summary>
    /// Builds the island. The map can be used when this has run to its end. The collection of open obstacles stays the caller's,
    /// and the map changes it.
    /// </summary>
    public IEnumerator Build(
        OrvoC.MapType mapType, int index, OrvoC.Team team, StageAsset? stage, uint themeID, ICollection<uint>? openObstacleIDs)
    {
        InitGrids(stage);
        (mMapType, mapIndex, this.team, mOpenObstacleIDs) = (mapType, index, team, openObstacleIDs ?? []);
        SetTheme(themeID);
        LoadTileSet();
        yield return null;
        LoadDecoSet();
        yield return null;
        ApplyObstacleInfoToSection();
        yield return null;
        CalcSectionObstacleType();
        yield return null;
        CreateEnvironment(mThemeData);
        yield return null;
        CreateMapModel(mThemeData);
        mScenery?.Enabled = false; // it paints once, when it knows the sections, and in a frame that has time
        yield return null;
        CreateObstacles();
        yield return null;
        CreateGridSystem();
        mScenery?.Enabled = true;
        yield return null;
        if (mapType == OrvoC.MapType.Town)
            CreateMapSectionObjects();
        yield return null;
    }

    void InitGrids(StageAsset? stage)
    {
        mStage = stage ?? new StageAsset();
        bool isSound = stage?.mapSize is { x: >= 0 and <= LargestSize, y: >= 0 and <= LargestSize };
        if (!isSound)
            Stage.Log.Line(stage is null ? "An island has no layout." : $"No island is as large as {stage.mapSize}.");
        InitCoordinates(isSound ? mStage.mapSize : new StageAsset().mapSize);
        sectionSize = BuildPoint_To_SectionPoint(size);
        sections = CreateSections(sectionSize.x, sectionSize.y);
        mInnerSections = [.. sections.Cast<MapSection>().Where(section => section.open)];
        InitializeBuildTile();
        InitializeMoveTile();
        var ring = new Vector2(MapSection.TILE_EDGE);
        Stage.Parts.Get<Navigation>().Ground = Rect.Between(rect.Min - ring, rect.Max + ring);
    }

    void SetTheme(uint id)
    {
        themeID = id;
        if ((mThemeData = DataHelper.GetTheme(id)) is not null)
            return;
        Stage.Log.Line($"There is no theme {id}.");
        mThemeData = DataHelper.GetTheme(Constants.DEFAULT_THEME_ID);
    }

    void LoadTileSet() => mObsTileSet = LoadThemed<ObstacleTileSet>(mThemeData?.obstacleAsset);

    void LoadDecoSet() => decoSet = LoadThemed<DecoSet>(mThemeData?.decoAsset);

    static T? LoadThemed<T>(string? name) where T : Thing =>
        string.IsNullOrEmpty(name) ? null : MapPool.LoadAsset<T>(OrvoPath.BUNDLE_NAME_ENVIRONMENTS, name);

    /// <summary>Creates a random one of the theme's lights, with its sky.</summary>
    [OnlyShows]
    public void CreateEnvironment(ThemeData? theme)
    {
        mEnvObject?.DestroyNow();
        mSkyPlane?.DestroyNow();
        var (lights, skies) = mMapType == OrvoC.MapType.Battle
            ? (theme?.envObjectBattle, theme?.skyPlaneBattle)
            : (theme?.envObject, theme?.skyPlane);
        int drawn = GameContext.Of<RandomSource>().Range(0, lights?.Length ?? 0);
        mEnvObject = LoadThemed<SceneObject>(lights?.ElementAtOrDefault(drawn))?.Clone(Object);
        mSkyPlane = LoadThemed<SceneObject>(skies?.ElementAtOrDefault(drawn))?.Clone(Object);
        mSkyPlane?.Add<CameraFollower>();
    }

    /// <summary>
    /// Creates land and sea, with the surroundings of the grid. The colours of the ground are those of the environment.
    /// </summary>
    [OnlyShows]
    public void CreateMapModel(ThemeData? theme)
    {
        islandModel?.Object.DestroyNow();
        mScenery?.Object.DestroyNow();
        (islandModel, mScenery) = (null, null);
        if (LoadThemed<SceneObject>(theme?.islandModel) is not { } template || template.Get<IslandModel>() is null)
            return;
        var model = islandModel = template.Clone(Object).Get<IslandModel>()!;
        (model.Object.LocalPosition, model.Object.Name) = (new Vector3(0, -0.1f, 0), template.Name);
        (bounds, townBounds, battleBounds) = (Moved(model.bounds), Moved(model.townBounds), Moved(model.battleBounds));
        if (model.shape is null || mObsTileSet is null)
            return;
        mScenery = new SceneObject("Scenery", Object) { LocalPosition = mLocalOrigin }.Add(
            new IslandScenery(model.shape, mObsTileSet));
        mScenery.IsSeen = mMapType == OrvoC.MapType.Battle ? IsUncovered : null;
        mScenery.MakeCollar();
        mScenery.MakeCoast();

        Box Moved(Box box) => box with { Center = box.Center + position };
    }

    /// <summary>Redraws the ground now, instead of at the end of the frame.</summary>
    public void SettleScenery() => mScenery?.Settle();

    public void CreateObstacles()
    {
        ApplyDecoInfos();
        RefreshObstacles();
    }

    public void ApplyDecoInfos() => Array.ForEach(mStage.decos, ApplyDecoInfo);

    /// <summary>Adds a decoration to its section. Decorations outside all sections are dropped.</summary>
    public void ApplyDecoInfo(StageAsset.Deco deco) => GetMapSection(BuildPoint_To_SectionPoint(deco.pos))?.AddDecoInfo(deco);

    public void CreateGridSystem()
    {
        mGridPrefab = MapPool.LoadSpecial(OrvoPath.ASSET_GRID)?.Get<GridRenderer>() ?? mGridPrefab;
        CreateGridRenderer();
        isGridVisible = mMapType == OrvoC.MapType.Battle;
    }

    public void CreateGridRenderer()
    {
        ObjectHelper.Destroy(mGridObject?.Object);
        mGridObject = mGridPrefab?.Object.Clone(Object).Get<GridRenderer>();
        mGridObject?.Object.SetLocalPlacement(Vector3.Zero, Quaternion.Identity, Vector3.One);
        mGridObject?.Initialize(size.x, size.y, this, mMapType);
    }

    public void CreateGridObject() => CreateGridRenderer();

    public void Release()
    {
        ReleaseMapSectionObjects();
        ReleaseObstacleObjects();
        Object.SetActive(false); // its light and its land must not outlast the first frame of the next island
        ObjectHelper.Destroy(Object);
    }

    public void ReleaseObstacleObjects()
    {
        foreach (var section in sections)
            section.ReleaseObstacles();
    }
}
