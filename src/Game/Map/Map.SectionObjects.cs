using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The clickable objects of a town's obstacles, and the rule by which cleared ones may be restored.</summary>
public sealed partial class Map
{
    readonly List<Point2> mSkipList = [];
    readonly Point2[] _CheckPts = new Point2[8];
    int _CheckPtCnt, _BasePt;
    SceneObject? mMapSectionObjParent;

    /// <summary>The clickable objects by the id of their obstacle, in the order of its table.</summary>
    public OrderedDictionary<uint, MapSectionObject> sectionObjects { get; } = [];

    /// <summary>The number of obstacles, and how many of them were closed when the objects were created.</summary>
    public int totalObstacleCount { get; private set; }
    public int curObstacleCount { get; private set; }

    public bool isEditMode { get; private set; }

    public void CreateMapSectionObjects()
    {
        totalObstacleCount = curObstacleCount = 0;
        foreach (uint id in ObstacleDataCollection.inst.collection.Keys)
            CreateMapSectionObject(id, mOpenObstacleIDs.Contains(id));
    }

    /// <summary>Creates the clickable object of an obstacle; null if the island does not have that obstacle.</summary>
    public MapSectionObject? CreateMapSectionObject(uint obstacleID, bool open)
    {
        if (sectionObjects.TryGetValue(obstacleID, out var known) || FindSectionFromObstacle(obstacleID) is not { } section)
            return known;
        var made = MapPool.SpawnMapSectionObject(mMapSectionObjParent ??= new SceneObject("MapSection Objects", Object));
        made.Initialize(this, section, open);
        totalObstacleCount++;
        curObstacleCount += open ? 0 : 1;
        return sectionObjects[obstacleID] = made;
    }

    public MapSectionObject? GetMapSectionObject(uint id) => sectionObjects.GetValueOrDefault(id);

    public void ReleaseMapSectionObjects()
    {
        foreach (var sectionObject in sectionObjects.Values)
            sectionObject.Release();
        sectionObjects.Clear();
    }

    public void SetEditMode(bool edit)
    {
        if (isEditMode == edit)
            return;
        isEditMode = edit;
        RefreshSectionObjects();
    }

    public void RefreshSectionObjects()
    {
        foreach (var sectionObject in sectionObjects.Values)
        {
            if (isEditMode && sectionObject.section is { open: true } section)
            {
                section.open = false;
                section.isRestorable = StartMapSectionObjectRestore(section);
                section.open = true;
            }
            sectionObject.ActiveMark(isEditMode);
        }
    }

    /// <summary>
    /// Whether the town stays connected if a section is closed: all open sections around it must still be reachable from one
    /// another.
    /// </summary>
    public bool StartMapSectionObjectRestore(MapSection center)
    {
        _CheckPtCnt = 0;
        foreach (var offset in (ReadOnlySpan<Point2>)
            [new(1, 1), new(1, 0), new(1, -1), new(0, -1), new(-1, -1), new(-1, 0), new(-1, 1), new(0, 1)])
        {
            if (GetMapSection(center.sectPos + offset) is { isOpened: true } around)
                _CheckPts[_CheckPtCnt++] = around.sectPos;
        }
        for (_BasePt = 1; _BasePt < _CheckPtCnt; _BasePt++) // if the first reaches the others, all are connected
        {
            mSkipList.Clear();
            if (!RecursiveMapSectionObjectRestore(GetMapSection(_CheckPts[0])!, mSkipList, null, 1))
                return false;
        }
        return true;
    }

    /// <summary>Searches through open sections, edge to edge, for the one that <see cref="CheckOpenSection"/> knows.</summary>
    public bool RecursiveMapSectionObjectRestore(MapSection center, List<Point2> skipList, MapSection? skip, int count)
    {
        skipList.Add(center.sectPos);
        foreach (var step in (ReadOnlySpan<Point2>)[new(-1, 0), new(0, -1), new(1, 0), new(0, 1)])
        {
            if (GetMapSection(center.sectPos + step) is { isOpened: true } next && !skipList.Contains(next.sectPos)
                && (CheckOpenSection(next.sectPos.x, next.sectPos.y)
                    || RecursiveMapSectionObjectRestore(next, skipList, center, count + 1)))
                return true;
        }
        return false;
    }

    /// <summary>Whether this is the section that is searched for.</summary>
    public bool CheckOpenSection(int x, int y) => _BasePt < _CheckPtCnt && _CheckPts[_BasePt] == new Point2(x, y);
}
