using System.Numerics;

namespace Orvo.Game;

/// <summary>The sections of 5 x 5 tiles, each open or closed by an obstacle, within a ring of closed ones.</summary>
public sealed partial class Map
{
    /// <summary>
    /// The cleared obstacles. Usually this is the player's own list, so that clearing one updates the player too.
    /// </summary>
    ICollection<uint> mOpenObstacleIDs = [];

    /// <summary>The number of sections along each side, without the ring.</summary>
    public Point2 sectionSize { get; private set; }

    /// <summary>All sections with the ring: the cell [i, j] is the section (i - 1, j - 1).</summary>
    public MapSection[,] sections { get; private set; } = new MapSection[0, 0];

    /// <summary>The sections without the ring, column by column.</summary>
    MapSection[] mInnerSections = [];

    /// <inheritdoc cref="mInnerSections"/>
    public IReadOnlyList<MapSection> innerSections => mInnerSections;

    public MapSection[,] CreateSections(int xs, int ys)
    {
        var made = new MapSection[xs + 2, ys + 2];
        for (int x = -1; x <= xs; x++)
        {
            for (int y = -1; y <= ys; y++)
                made[x + 1, y + 1] = new MapSection(this, x, y, open: x >= 0 && x < xs && y >= 0 && y < ys);
        }
        return made;
    }

    /// <summary>The section at a position; null for the ring and beyond.</summary>
    public MapSection? GetMapSection(int x, int y) =>
        (uint)x < (uint)sectionSize.x && (uint)y < (uint)sectionSize.y ? sections[x + 1, y + 1] : null;

    MapSection? GetMapSection(Point2 point) => GetMapSection(point.x, point.y);

    /// <summary>Whether a section is open, by its cell in <see cref="sections"/>.</summary>
    public bool GetSectionOpen(int i, int j) => GetMapSection(i - 1, j - 1) is { isOpened: true };

    public MapSection? FindSectionFromObstacle(uint obstacleID) =>
        obstacleID == OrvoC.INVALID_ID ? null : Array.Find(mInnerSections, section => section.obstacleDID == obstacleID);

    /// <summary>Closes the sections that the layout closes, and opens those that the owner has cleared.</summary>
    public void ApplyObstacleInfoToSection()
    {
        foreach (var closed in mStage.sections)
        {
            if (GetMapSection(closed.sectPos) is { } section)
                (section.obstacleDID, section.open) = (closed.dataID, false);
            else
                Stage.Log.Line($"The layout closes the section {closed.sectPos}, which lies outside the island.");
        }
        foreach (uint id in mOpenObstacleIDs)
            FindSectionFromObstacle(id)?.open = true;
        foreach (var section in sections)
        {
            if (section.isClosed)
                SetSectionOpen(section, false);
        }
    }

    /// <summary>Sets whether a tile is blocked by an obstacle, with its four move tiles.</summary>
    public void SetTileObstacle(int x, int y, bool obstacle)
    {
        if (GetBuildTile(x, y) is not { } tile)
            return;
        tile.obstacle = obstacle;
        for (int quarter = 0; quarter < MoveScale * MoveScale; quarter++)
            moveTiles[x * MoveScale + quarter % MoveScale, y * MoveScale + quarter / MoveScale].enable = tile.isEnable;
    }

    void SetSectionOpen(MapSection section, bool open)
    {
        section.open = open;
        for (int x = section.minBuildPos.x; x < section.maxBuildPos.x; x++)
        {
            for (int y = section.minBuildPos.y; y < section.maxBuildPos.y; y++)
                SetTileObstacle(x, y, !open);
        }
    }

    public void RemoveObstacle(uint id)
    {
        if (!mOpenObstacleIDs.Contains(id))
            mOpenObstacleIDs.Add(id);
        ChangeObstacle(id, open: true);
    }

    public void RestoreObstacle(uint id)
    {
        mOpenObstacleIDs.Remove(id);
        ChangeObstacle(id, open: false);
    }

    void ChangeObstacle(uint id, bool open)
    {
        if (FindSectionFromObstacle(id) is { } section)
        {
            SetSectionOpen(section, open);
            section.isRestorable = open;
        }
        ShowChangedLand();
    }

    /// <summary>Opens exactly these obstacles and forgets all buildings; the caller marks them again.</summary>
    public void ResetBuildInfo(IEnumerable<uint> ids)
    {
        mOpenObstacleIDs = [.. ids.Distinct()];
        foreach (var section in mInnerSections)
        {
            if (section.obstacleDID != OrvoC.INVALID_ID)
                section.isRestorable = section.open = mOpenObstacleIDs.Contains(section.obstacleDID);
            SetSectionOpen(section, section.open);
            section.ClearBuildings();
        }
        foreach (var tile in buildTiles)
            tile.occupied = false;
        mScenery?.RemoveAllFeet();
        ShowChangedLand();
    }

    void ShowChangedLand()
    {
        RefreshObstacles();
        mGridObject?.ApplyGrids();
        isGridVisible = false;
    }

    /// <summary>Chooses the obstacle pieces of all closed sections, so that their edges join.</summary>
    public void CalcSectionObstacleType()
    {
        Func<Point2, bool> isOpen = point => GetMapSection(point) is { isOpened: true };
        foreach (var section in sections)
        {
            for (int piece = 0; piece < MapSection.OBSTACLE_PIECE_COUNT; piece++)
                section.SetObstaclePieceType(piece, TileSidesEx.Choose(section.sectPos, piece, sectionSize, isOpen));
        }
    }

    /// <summary>Rebuilds only the obstacle pieces whose kind has changed.</summary>
    public void RefreshObstacles() => RefreshPieces(CreateObstacleObj);

    void RefreshPieces(Func<MapSection, bool> create)
    {
        CalcSectionObstacleType();
        foreach (var section in sections)
            create(section);
        foreach (var section in mInnerSections)
            mScenery?.SetOpen(section.sectPos, section.open);
    }

    public bool CreateObstacleObj(MapSection? section)
    {
        section?.BuildObsDecoNavObjs(obstacleTM, mObsTileSet, decoTM, decoSet, navTM);
        return section is not null;
    }

    /// <summary>Adds landings or missile impacts to the count of the section in which they happened.</summary>
    public void AddPointOfImpact(Vector3 pos, OrvoC.PointOfImpactType type, int value) =>
        GetMapSection(Position_To_SectionPoint(pos, GridSpace.World))?.AddPointOfImpact(type, value);

    /// <summary>The sections with landings or impacts, those with the most first.</summary>
    public List<MapSection> GetPointOfImpactRank(OrvoC.PointOfImpactType type) =>
    [
        .. mInnerSections.Where(section => section.HasPointOfImpact(type))
            .OrderByDescending(section => section.GetPointOfImpact(type)),
    ];
}
