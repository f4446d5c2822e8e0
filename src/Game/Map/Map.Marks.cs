using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The footprints of buildings: which tiles they cover, what they block, and where there is room for one.</summary>
public sealed partial class Map
{
    const int SearchRings = 49;

    BuildableArea? mBuildableArea;

    /// <summary>
    /// The tiles of a footprint, row by row. The centre of an even footprint is the lower left of its four middle tiles.
    /// </summary>
    public Point2[] GetBuildPoints(Point2 center, int gridSize, out RectInt rect)
    {
        var corner = CornerOf(center, gridSize);
        rect = new RectInt(corner.x, corner.y, gridSize - 1, gridSize - 1);
        var points = new Point2[gridSize * gridSize];
        for (int i = 0; i < points.Length; i++)
            points[i] = corner + new Point2(i % gridSize, i / gridSize);
        return points;
    }

    /// <inheritdoc cref="GetBuildPoints(Point2, int, out RectInt)"/>
    public Point2[] GetBuildPoints(Point2 center, int gridSize) => GetBuildPoints(center, gridSize, out _);

    public Point2[] GetCorrectBuildPoints(Vector3 pos, int gridSize, out Point2 center, GridSpace space) =>
        GetBuildPoints(center = Position_To_BuildPoint(pos, space), gridSize);

    static Point2 CornerOf(Point2 center, int gridSize) => center - new Point2(gridSize - 1, gridSize - 1) / 2;

    /// <summary>The smallest rectangle around some points.</summary>
    public static RectInt RectAround(ReadOnlySpan<Point2> points)
    {
        if (points.IsEmpty)
            return default;
        Point2 low = points[0], high = low;
        foreach (var point in points)
        {
            low = new Point2(int.Min(low.x, point.x), int.Min(low.y, point.y));
            high = new Point2(int.Max(high.x, point.x), int.Max(high.y, point.y));
        }
        return new RectInt(low.x, low.y, high.x - low.x, high.y - low.y);
    }

    /// <summary>Marks a footprint as taken or free on both grids, whatever the building is.</summary>
    public bool BuildMark(Point2[] points, BuildingData? data, bool mark)
    {
        foreach (var point in points)
            SetBuildTileOccupied(point.x, point.y, mark);
        SetBlockMoveTileFromBuildPoints(points, mark);
        mGridObject?.ApplyGrids(points);
        return true;
    }

    /// <summary>
    /// Blocks or frees the move tiles of a footprint, except the outermost ones, so that there is a way between all buildings.
    /// </summary>
    public void SetBlockMoveTileFromBuildPoints(Point2[] points, bool block)
    {
        var around = RectAround(points);
        foreach (var point in points)
        {
            for (int quarter = 0; quarter < MoveScale * MoveScale; quarter++)
            {
                var half = point * MoveScale + new Point2(quarter % MoveScale, quarter / MoveScale);
                if (half.x > around.xMin * MoveScale && half.x <= around.xMax * MoveScale
                    && half.y > around.yMin * MoveScale && half.y <= around.yMax * MoveScale)
                    GetMoveTile(half)?.enable = !block;
            }
        }
    }

    public bool IsMarkable(BuildingData data) =>
        data is not { buildingType: BUILDING_TYPE.DEFENSE, defenseType: DEFENSE_TYPE.MINE };

    /// <summary>Adds a building to the sections in which it stands, and creates its yard and its path.</summary>
    public void AddBuildingSection(BuildingActor building, Point2[] points)
    {
        foreach (var section in SectionsOf(points))
            section.AddBuilding(building);
        if (points.Length <= 1) // nothing on the ground tells where a mine lies
            return;
        var around = RectAround(points);
        mScenery?.AddFoot(building, new IslandFoot(
            new Point2(around.xMin, around.yMin), around.width + 1, building.Object.GetInChildren<Doorstep>(true)?.Place));
    }

    public void RemoveBuildingSection(BuildingActor building, Point2[] points)
    {
        foreach (var section in SectionsOf(points))
            section.RemoveBuilding(building);
        if (mMapType == OrvoC.MapType.Town) // a ruin keeps its yard
            mScenery?.RemoveFoot(building);
    }

    IEnumerable<MapSection> SectionsOf(Point2[] points) =>
        points.Select(point => GetMapSection(BuildPoint_To_SectionPoint(point))).OfType<MapSection>().Distinct();

    public bool IsBuildable(int x, int y) => GetBuildTile(x, y) is { isBuildable: true };

    public bool IsNotBuildable(Point2 point) => !IsBuildable(point.x, point.y);

    public bool IsBuildable(Point2[] points) => IsBuildable(points, null);

    /// <summary>
    /// Whether a building can stand on some tiles. Those in <paramref name="except"/>, on which the building itself stands, count
    /// as free.
    /// </summary>
    public bool IsBuildable(Point2[] points, Point2[]? except)
    {
        foreach (var point in points)
        {
            if (!InBuildTileArea(point) || IsNotBuildable(point) && !except.AsSpan().Contains(point))
                return false;
        }
        return true;
    }

    public bool IsBuildable(Point2 center, int gridSize, GridSpace space = GridSpace.World)
    {
        var corner = CornerOf(center, gridSize);
        for (int i = 0; i < gridSize * gridSize; i++)
        {
            if (!IsBuildable(corner.x + i % gridSize, corner.y + i / gridSize))
                return false;
        }
        return IsBuildable(center.x, center.y);
    }

    /// <summary>
    /// The nearest free place for a footprint. It searches ring by ring, anticlockwise from the lower left corner.
    /// </summary>
    public bool FindBuildableCenterPoint(Point2 start, int size, out Point2 center, GridSpace space = GridSpace.World)
    {
        if (IsBuildable(center = start, size))
            return true;
        for (int ring = 1; ring <= SearchRings; ring++)
        {
            center = start - new Point2(ring, ring);
            foreach (var step in (ReadOnlySpan<Point2>)[new(1, 0), new(0, 1), new(-1, 0), new(0, -1)])
            {
                for (int i = 0; i < 2 * ring; i++, center += step)
                {
                    if (IsBuildable(center, size))
                        return true;
                }
            }
        }
        return false;
    }

    /// <summary>Creates the tiles that show below a building while it is placed.</summary>
    public void CreateBuildingArea(BuildableArea template)
    {
        ObjectHelper.Destroy(mBuildableArea?.Object);
        mBuildableArea = template.Object.Clone(Object).Get<BuildableArea>()!;
        mBuildableArea.Object.SetActive(false);
    }

    public void ShowBuildableArea(bool show, BuildingActor? building)
    {
        mBuildableArea?.Object.SetActive(show);
        if (show)
            mBuildableArea?.SetActor(building);
    }

    public void SetColorBuildableArea(bool buildable) => mBuildableArea?.SetColor(buildable);
}
