using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A section of 5 x 5 tiles: open ground with its buildings, or four pieces of an obstacle.</summary>
public sealed class MapSection
{
    public const int TILE_EDGE = 5, OBSTACLE_PIECE_EDGE = 2, OBSTACLE_PIECE_COUNT = 4, OBSTACLE_PIECE_TILE = 3;
    public const int OBSTACLE_PIECE_LB = 0, OBSTACLE_PIECE_RB = 1, OBSTACLE_PIECE_LT = 2, OBSTACLE_PIECE_RT = 3;
    public const float OBSTACLE_PIECE_SIZE = 2.5f, OBSTACLE_PIECE_HALFSIZE = 1.25f;
    public const string DECO_GROUND_TILE_INDEX = "Deco Ground Tile Index";

    /// <summary>
    /// The size of the section's obstacle for path finding. With the clearance that walkers keep, it covers exactly the section.
    /// </summary>
    static readonly Vector3 navSize = new(4.8f, 5, 4.8f);

    readonly Map mMap;
    readonly List<StageAsset.Deco> mDecoInfos = [];
    readonly Dictionary<OrvoC.PointOfImpactType, int> mPointOfImpact = [];
    NavObstacle? mNavObs;

    public MapSection(Map map, int x, int y, bool open)
    {
        (mMap, sectPos, this.open) = (map, new Point2(x, y), open);
        position = map.BuildPoint_To_Position(minBuildPos + new Point2(2, 2), GridSpace.World);
    }

    public Point2 sectPos { get; }
    public Point2 minBuildPos => sectPos * TILE_EDGE;

    /// <summary>The corner one tile beyond the section's last tile.</summary>
    public Point2 maxBuildPos => minBuildPos + new Point2(TILE_EDGE, TILE_EDGE);

    /// <summary>The middle of the section in the world.</summary>
    public Vector3 position { get; }

    /// <summary>The id of the section's obstacle; 0 if there never is one.</summary>
    public uint obstacleDID { get; set; }

    public bool open { get; set; }
    public bool isOpened => open;
    public bool isClosed => !open;

    /// <summary>Whether the section is open and the layout editor may close it again.</summary>
    public bool isRestorable { get; set; }

    public MapSectionObject? sectionObj { get; private set; }

    /// <summary>All buildings that have a tile in the section.</summary>
    public List<BuildingActor> buildings { get; } = [];

    public bool isOccupied => buildings.Count > 0;
    public TileSides[] obstaclePieceTypes { get; } = new TileSides[OBSTACLE_PIECE_COUNT];
    public bool[] obstaclePieceChanged { get; } = [true, true, true, true];
    public ObstacleObject?[] obstaclePieces { get; } = new ObstacleObject?[OBSTACLE_PIECE_COUNT];
    public List<DecoObject> decoObjects { get; } = [];

    public void SetObstaclePieceType(int index, TileSides side)
    {
        obstaclePieceChanged[index] |= obstaclePieceTypes[index] != side;
        obstaclePieceTypes[index] = side;
    }

    public bool HasChangedObstaclePiece() => obstaclePieceChanged.Contains(true);

    public void ChangeObstaclePieces(SceneObject parent, ObstacleTileSet? tileSet)
    {
        for (int i = 0; i < OBSTACLE_PIECE_COUNT; i++)
        {
            if (!obstaclePieceChanged[i])
                continue;
            obstaclePieceChanged[i] = false;
            MapPool.Despawn(obstaclePieces[i]);
            var side = obstaclePieceTypes[i];
            obstaclePieces[i] = side == TileSides.Blank ? null : MapPool.SpawnObstacleObject(parent, tileSet, side);
            obstaclePieces[i]?.TM.SetWorldPlacement(
                position + Math.ToVector3YFlat(TileSidesEx.OffsetOf(i)), side.Rotation(), Vector3.One);
        }
    }

    /// <summary>Rebuilds the obstacle, decoration and path-finding objects, if a piece has changed.</summary>
    public void BuildObsDecoNavObjs(
        SceneObject obstacleParent, ObstacleTileSet? tileSet, SceneObject decoParent, DecoSet? decoSet, SceneObject navParent)
    {
        if (!HasChangedObstaclePiece())
            return;
        ChangeObstaclePieces(obstacleParent, tileSet);
        ReleaseDecos();
        foreach (var info in mDecoInfos)
        {
            if (!CanBuildDeco(info.pos)
                || MapPool.SpawnDecoObject(decoParent, decoSet, info.category, info.index) is not { } deco)
                continue;
            deco.TM.Position = mMap.BuildPoint_To_Position(info.pos, GridSpace.World);
            decoObjects.Add(deco);
        }
        PlantWoods(tileSet);
        BuildNavObs(navParent);
    }

    public void BuildObstacleObjOnly(SceneObject obstacleParent, ObstacleTileSet? tileSet)
    {
        if (!HasChangedObstaclePiece())
            return;
        ChangeObstaclePieces(obstacleParent, tileSet);
        PlantWoods(tileSet);
    }

    void PlantWoods(ObstacleTileSet? tileSet)
    {
        var decos = decoObjects.ConvertAll(deco => deco.TM);
        for (int i = 0; i < OBSTACLE_PIECE_COUNT; i++)
        {
            if (obstaclePieces[i] is { } piece)
                IslandWoods.Fill(tileSet!, piece.TM, obstaclePieceTypes[i], TileSidesEx.MiddleOf(sectPos, i), decos);
        }
    }

    /// <summary>Whether a decoration can stand on a tile: only where the obstacle has no edge.</summary>
    public bool CanBuildDeco(Point2 buildPos)
    {
        var quarter = (buildPos - minBuildPos) / OBSTACLE_PIECE_TILE;
        return obstaclePieceTypes[quarter.y * OBSTACLE_PIECE_EDGE + quarter.x] == TileSides.Fill;
    }

    public bool IsDecoInfoInSection(StageAsset.Deco deco) =>
        deco.pos - minBuildPos is { x: >= 0 and < TILE_EDGE, y: >= 0 and < TILE_EDGE };

    public void AddDecoInfo(StageAsset.Deco deco)
    {
        if (IsDecoInfoInSection(deco))
            mDecoInfos.Add(deco);
    }

    /// <summary>
    /// Creates the section's obstacle for path finding. Only a closed section that borders on open ground needs one.
    /// </summary>
    public void BuildNavObs(SceneObject navParent)
    {
        ReleaseNavObs();
        if (open || !CheckNeighborOpened())
            return;
        mNavObs = MapPool.SpawnMapNavMesh(navParent);
        (mNavObs.Object.Position, mNavObs.Size) = (position, navSize);
    }

    public void ReleaseNavObs()
    {
        MapPool.Despawn(mNavObs);
        mNavObs = null;
    }

    /// <summary>Returns all objects of the section to their pools; the next refresh builds them again.</summary>
    public void ReleaseObstacles()
    {
        foreach (var piece in obstaclePieces)
            MapPool.Despawn(piece);
        Array.Clear(obstaclePieces);
        Array.Fill(obstaclePieceChanged, true);
        ReleaseDecos();
        ReleaseNavObs();
    }

    void ReleaseDecos()
    {
        decoObjects.ForEach(MapPool.Despawn);
        decoObjects.Clear();
    }

    public bool CheckNeighborOpened() =>
        CheckMapSectionOpened(sectPos.x - 1, sectPos.y) || CheckMapSectionOpened(sectPos.x, sectPos.y - 1)
        || CheckMapSectionOpened(sectPos.x + 1, sectPos.y) || CheckMapSectionOpened(sectPos.x, sectPos.y + 1);

    public bool CheckMapSectionOpened(int x, int y) => mMap.GetMapSection(x, y) is { isOpened: true };

    public void AddBuilding(BuildingActor? building)
    {
        if (building is not null && !buildings.Contains(building))
            buildings.Add(building);
        sectionObj?.ActiveMark(mMap.isEditMode);
    }

    public void RemoveBuilding(BuildingActor building)
    {
        buildings.Remove(building);
        sectionObj?.ActiveMark(mMap.isEditMode);
    }

    public void ClearBuildings() => buildings.Clear();

    public void SetSectionObject(MapSectionObject? sectionObject, bool open)
    {
        (sectionObj, this.open, isRestorable) = (sectionObject, open, false);
        ClearBuildings();
    }

    public void OnSelected() => Play(static shown => shown.PlaySelected());

    public void OnDeselected() => Play(static shown => shown.PlayDeselected());

    public void OnSelectFailed() => Play(static shown => shown.PlaySelectFailed());

    void Play(Action<DecoObject> play)
    {
        foreach (var shown in decoObjects.Concat(obstaclePieces.OfType<DecoObject>()))
            play(shown);
    }

    public void AddPointOfImpact(OrvoC.PointOfImpactType type, int value) =>
        mPointOfImpact[type] = mPointOfImpact.GetValueOrDefault(type) + value;

    public bool HasPointOfImpact(OrvoC.PointOfImpactType type) => mPointOfImpact.ContainsKey(type);

    /// <summary>The number of landings or impacts in the section; -1 if there were none.</summary>
    public int GetPointOfImpact(OrvoC.PointOfImpactType type) => mPointOfImpact.GetValueOrDefault(type, -1);
}
