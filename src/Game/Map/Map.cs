using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// One island: the player's town, or the enemy's in a battle. Build tiles of one unit lie centred on its object, x along x and y
/// along z; move tiles are half as wide. Points outside the grid do not throw: getters return false or null, and setters do
/// nothing.
/// </summary>
public sealed partial class Map : Component
{
    public const int MoveScale = 2;
    public const float Pos2Move = 2, Move2Pos = 0.5f, MoveHalfSize = 0.25f, BUILDSIZE_HALF_ROUNDVALUE = 0.5f;

    const float OpenHeight = 0.05f, ClosedHeight = 0.8f;

    /// <summary>The lower corner of the grid and the middle of its first tile, in the map's own space.</summary>
    Vector3 mLocalOrigin, mLocalFirst;

    public SceneObject TM => Object;
    public Vector3 position { get => Object.Position; set => Object.Position = origin = value; }
    public Vector3 frontDir => Object.Forward;

    /// <summary>The island's position in the world when it was last placed.</summary>
    public Vector3 origin { get; private set; }

    /// <summary>The grid's area in the world. The rectangle's height runs along z.</summary>
    public Rect rect { get; private set; }

    /// <summary>The index of the player to whom the island belongs; 0 in the town.</summary>
    public int mapIndex { get; private set; } = -1;

    public OrvoC.Team team { get; set; }
    public Point2 size { get; private set; }
    public TileB[,] buildTiles { get; private set; } = new TileB[0, 0];

    /// <summary>The middles of all tiles that are not woods.</summary>
    public IEnumerable<Vector3> openGround =>
        buildTiles.Cast<TileB>().Where(static tile => tile.isEnable).Select(static tile => tile.position);

    /// <summary>The middle of all open ground; null if there are only woods.</summary>
    [OnlyShows]
    public Vector3? middleOfOpenGround =>
        openGround.ToList() is { Count: > 0 } open ? open.Aggregate(Vector3.Add) / open.Count : null;

    public TileM[,] moveTiles { get; private set; } = new TileM[0, 0];
    public int moveXSize { get; private set; }
    public int moveYSize { get; private set; }

    void InitCoordinates(Point2 tiles)
    {
        size = tiles;
        mLocalOrigin = new Vector3(tiles.x * -0.5f, 0, tiles.y * -0.5f);
        mLocalFirst = mLocalOrigin + new Vector3(0.5f, 0, 0.5f);
        position = Vector3.UnitZ * (SV.DistanceBetweenIsland * 0.5f);
        var corner = position + mLocalOrigin;
        rect = new Rect(corner.X, corner.Z, tiles.x, tiles.y);
    }

    void InitializeBuildTile()
    {
        buildTiles = new TileB[size.x, size.y];
        for (int x = 0; x < size.x; x++)
        {
            for (int y = 0; y < size.y; y++)
                buildTiles[x, y] = new TileB(x, y) { position = BuildPoint_To_Position(x, y, GridSpace.World) };
        }
    }

    void InitializeMoveTile()
    {
        (moveXSize, moveYSize) = (size.x * MoveScale, size.y * MoveScale);
        moveTiles = new TileM[moveXSize, moveYSize];
        for (int x = 0; x < moveXSize; x++)
        {
            for (int y = 0; y < moveYSize; y++)
                moveTiles[x, y] = new TileM(new Point2(x, y), MovePoint_To_Position(new Point2(x, y)));
        }
    }

    public Point2 Position_To_BuildPoint(Vector3 pos, GridSpace space) => Floor(ToOwn(pos, space) - mLocalOrigin);

    public Vector3 BuildPoint_To_Position(int x, int y, GridSpace space) => FromOwn(new Vector3(x, 0, y) + mLocalFirst, space);

    public Vector3 BuildPoint_To_Position(Point2 point, GridSpace space) => BuildPoint_To_Position(point.x, point.y, space);

    /// <summary>The middle of a footprint. For an even one, it is half a tile beyond the centre point each way.</summary>
    public Vector3 BuildPoint_To_Position(int x, int y, int gridCount, GridSpace space)
    {
        float beyond = Math.IsEven(gridCount) ? BUILDSIZE_HALF_ROUNDVALUE : 0;
        return FromOwn(new Vector3(x + beyond, 0, y + beyond) + mLocalFirst, space);
    }

    public Vector3 BuildPoint_To_Position(Point2 point, int gridCount, GridSpace space) =>
        BuildPoint_To_Position(point.x, point.y, gridCount, space);

    public Vector3 CalcBuildPointsToCenterPosition(Point2[] pts, GridSpace space)
    {
        var sum = Point2.zero;
        foreach (var point in pts)
            sum += point;
        return FromOwn(new Vector3(sum.x, 0, sum.y) / pts.Length + mLocalFirst, space);
    }

    public Point2 Position_To_MovePoint(Vector3 worldPos) => Floor((Object.ToLocal(worldPos) - mLocalOrigin) * Pos2Move);

    public Vector3 MovePoint_To_Position(Point2 movePoint) => Object.ToWorld(
        mLocalOrigin + new Vector3(movePoint.x * Move2Pos + MoveHalfSize, 0, movePoint.y * Move2Pos + MoveHalfSize));

    /// <summary>
    /// The section of a build point. Rounds towards zero, so the four tiles before the grid count to its first section.
    /// </summary>
    public Point2 BuildPoint_To_SectionPoint(Point2 buildPoint) => buildPoint / MapSection.TILE_EDGE;

    public Point2 Position_To_SectionPoint(Vector3 pos, GridSpace space) =>
        BuildPoint_To_SectionPoint(Position_To_BuildPoint(pos, space));

    /// <summary>Applies rotation and scale, but no translation. Battle logs store their positions this way.</summary>
    public Vector3 World2Local(Vector3 v) => SimMath.Transform(v, Object.WorldToLocal with { Translation = default });

    /// <inheritdoc cref="World2Local"/>
    public Vector3 Local2World(Vector3 v) => SimMath.Transform(v, Object.LocalToWorld with { Translation = default });

    Vector3 ToOwn(Vector3 pos, GridSpace space) => space == GridSpace.Self ? pos : Object.ToLocal(pos);

    Vector3 FromOwn(Vector3 pos, GridSpace space) => space == GridSpace.Self ? pos : Object.ToWorld(pos);

    static Point2 Floor(Vector3 v) => new((int)MathF.Floor(v.X), (int)MathF.Floor(v.Z));

    public bool InBuildTileArea(int x, int y) => (uint)x < (uint)size.x && (uint)y < (uint)size.y;

    public bool InBuildTileArea(Point2 point) => InBuildTileArea(point.x, point.y);

    public bool InBuildTileArea(Point2[] points) => Array.TrueForAll(points, InBuildTileArea);

    public bool IsIn_MoveArea(int x, int y) => (uint)x < (uint)moveXSize && (uint)y < (uint)moveYSize;

    public bool IsIn_MoveArea(Point2 point) => IsIn_MoveArea(point.x, point.y);

    /// <summary>The build tile at a point; null outside the grid.</summary>
    public TileB? GetBuildTile(int x, int y) => InBuildTileArea(x, y) ? buildTiles[x, y] : null;

    public bool IsBuildTileEnable(int x, int y) => GetBuildTile(x, y) is { isEnable: true };

    public bool GetBuildTileEnable(int x, int y) => GetBuildTile(x, y) is { enable: true };

    public void SetBuildTileEnable(int x, int y, bool enable) => GetBuildTile(x, y)?.enable = enable;

    public bool GetBuildTileOccupied(int x, int y) => GetBuildTile(x, y) is { occupied: true };

    public void SetBuildTileOccupied(int x, int y, bool occupied) => GetBuildTile(x, y)?.occupied = occupied;

    public bool IsFOW(int x, int y) => GetBuildTile(x, y) is { isCorved: true };

    public bool IsObstacleArea(int x, int y) => GetBuildTile(x, y) is { obstacle: true };

    /// <summary>The middle of a build tile. The point must be on the grid.</summary>
    public Vector3 GetBuildTilePosition(int x, int y) => buildTiles[x, y].position;

    public void SetBuildTilePosition(int x, int y, Vector3 pos) => GetBuildTile(x, y)?.position = pos;

    public bool IsValidBuildPos(Vector3 pos, GridSpace space)
    {
        var point = Position_To_BuildPoint(pos, space);
        return IsBuildTileEnable(point.x, point.y);
    }

    public TileM? GetMoveTile(Point2 point) => IsIn_MoveArea(point) ? moveTiles[point.x, point.y] : null;

    /// <summary>The move tile at a point, which must be on the grid.</summary>
    public TileM GetMoveTile(int x, int y) => moveTiles[x, y];

    public TileM? GetMoveTile(Vector3 worldPos) => GetMoveTile(Position_To_MovePoint(worldPos));

    public bool IsMovable(Point2 point) => GetMoveTile(point) is { isMovable: true };

    public void AddMoveMark(Point2 point, ActorRef actor) => GetMoveTile(point)?.AddActor(actor);

    public void AddMoveMark(int x, int y, ActorRef actor) => AddMoveMark(new Point2(x, y), actor);

    public void RemoveMoveMark(Point2 point, ActorRef actor) => GetMoveTile(point)?.RemoveActor(actor);

    public void RemoveMoveMark(int x, int y, ActorRef actor) => RemoveMoveMark(new Point2(x, y), actor);

    public void SetBlockMoveTiles(Point2[] movePoints, bool block)
    {
        foreach (var point in movePoints)
            GetMoveTile(point)?.enable = !block;
    }

    /// <summary>The height of the ground at a position. Returns false over the sea.</summary>
    public bool GetHeight(Vector3 worldPos, out float height)
    {
        var point = Position_To_BuildPoint(worldPos, GridSpace.World);
        height = IsBuildTileEnable(point.x, point.y) ? OpenHeight
            : InBuildTileArea(point) || bounds.Contains(worldPos with { Y = bounds.Center.Y }) ? ClosedHeight
            : 0;
        return height > 0;
    }
}
