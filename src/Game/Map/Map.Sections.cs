using System.Numerics;

namespace Orvo.Game;

/// <summary>The sections of 5 x 5 tiles, open or closed by an obstacle, within a ring of closed ones.</summary>
public sealed partial class Map
{
    /// <summary>
    /// The cleared obstacles. Usually this is the player's own list, so that clearing one updates the player too.
    /// </summary>
    ICollection<uint> mOpenObstacleIDs = [];

    /// <summary>How many there are each way, without the ring.</summary>
    public Point2 sectionSize { get; private set; }

    /// <summary>With the ring: the cell [i, j] is the section (i - 1, j - 1).</summary>
    public MapSection[,] sections { get; private set; } = new MapSection[0, 0];

    /// <summary>Without the ring, column by column.</summary>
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

    /// <summary>Null for the ring and beyond.</summary>
    public MapSection? GetMapSection(int x, int y) =>
        (uint)x < (uint)sectionSize.x && (uint)y < (uint)sectionSize.y ? sections[x + 1, y + 1] : null;

    MapSection? GetMapSection(Point2 point) => GetMapSection(point.x, point.y);

    /// <summary>By the cell of <see cref="sections"/>.</summary>
    public bool GetSectionOpen(int i, int j) => GetMapSection(i - 1, j - 1) is { isOpened: true };

    public MapSection? FindSectionFromObstacle(uint obstacleID) =>
        obstacleID == OrvoC.INVALID_ID ? null : Array.Find(mInnerSections, section => section.obstacleDID == obstacleID);

    /// <summary>Closes what the layout closes, and opens again what the owner has cleared.</summary>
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

    /// <summary>Its four move tiles follow.</summary>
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

    /// <summary>Chooses the pieces of all closed sections, so that their edges join.</summary>
    public void CalcSectionObstacleType()
    {
        Func<Point2, bool> isOpen = point => GetMapSection(point) is { isOpened: true };
        foreach (var section in sections)
        {
            for (int piece = 0; piece < MapSection.OBSTACLE_PIECE_COUNT; piece++)
                section.SetObstaclePieceType(piece, TileSidesEx.Choose(section.sectPos, piece, sectionSize, isOpen));
        }
    }

    /// <summary>Builds anew the pieces whose kind has changed, and no others.</summary>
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

    /// <summary>Counts where troops have landed and missiles have struck, by section.</summary>
    public void AddPointOfImpact(Vector3 pos, OrvoC.PointOfImpactType type, int value) =>
        GetMapSection(Position_To_SectionPoint(pos, GridSpace.World))?.AddPointOfImpact(type, value);

    /// <summary>The sections that were hit, most often first.</summary>
    public List<MapSection> GetPointOfImpactRank(OrvoC.PointOfImpactType type) =>
    [
        .. mInnerSections.Where(section => section.HasPointOfImpact(type))
            .OrderByDescending(section => section.GetPointOfImpact(type)),
    ];
}
