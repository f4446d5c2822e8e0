using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Holds an island's map, and the buildings that appear when the fog is lifted from their tiles.</summary>
public sealed class Region : Component
{
    readonly Dictionary<OrvoC.Team, List<BuildingActor>> mCoverManagedActor = [];
    Map? mMap;

    public void SetMap(Map map)
    {
        mMap = map;
        map.TM.SetParent(Object);
    }

    public Map? GetMap() => mMap;

    public void ReleaseMap()
    {
        mMap?.Release();
        mMap = null;
        mCoverManagedActor.Clear();
    }

    /// <summary>The parent object of a side's actors.</summary>
    public SceneObject GetTM(OrvoC.Team team) => Object;

    public void AddCoverManagedActor(OrvoC.Team team, BuildingActor? building)
    {
        if (building is null)
            return;
        building.Object.SetParent(Object);
        BuildingsOf(team).Add(building);
    }

    /// <summary>Sets the fog that an earlier attack has left; null is an island that nobody has seen.</summary>
    public void InitCover(byte[]? coverInfo)
    {
        if (mMap is null)
            return;
        mMap.InitCover(coverInfo);
        if (coverInfo is null)
            return;
        foreach (var building in BuildingsOf(mMap.team))
        {
            if (building.covered && Array.Exists(building.groundPoints, mMap.IsUncovered))
                building.covered = false;
        }
    }

    public void UncoverAll() => mMap?.UncoverAll();

    public void CoverAll() => mMap?.CoverAll();

    public void UncoverAllFx(Point2 center) => mMap?.UncoverAllFx(center);

    public void UncoverInRange(OrvoC.Team team, Vector3 center, float radius) => Uncover(mMap, center, radius);

    /// <summary>Lifts the fog from a disc, and from all of each building that has a tile in it.</summary>
    public void Uncover(Map? map, Vector3 center, float radius)
    {
        if (map is null)
            return;
        var middle = map.Position_To_BuildPoint(center, GridSpace.World);
        var points = map.GetBuildPointsInRadius(middle, radius);
        if (points.Count == 0)
            return;
        foreach (var building in BuildingsOf(map.team))
        {
            if (building.covered && building.curMap == map
                && Math.Square(building.buildingData.gridSize / 2 + radius) >= (middle - building.centerPoint).SqrMagnitude()
                && CheckBuildPointsContainsBuilding(points, building))
            {
                building.covered = false;
                points.AddRange(building.groundPoints);
            }
        }
        map.Uncover(points);
    }

    public void UncoverPoint(Map? map, Point2 point) => map?.Uncover(point);

    public void UncoverBuilding(Map? map, BuildingActor building)
    {
        if (map is null)
            return;
        building.covered = false;
        map.Uncover(building.groundPoints);
    }

    public bool CheckBuildPointsContainsBuilding(List<Point2> points, BuildingActor building)
    {
        foreach (var point in building.groundPoints)
        {
            if (points.Contains(point))
                return true;
        }
        return false;
    }

    List<BuildingActor> BuildingsOf(OrvoC.Team team) =>
        mCoverManagedActor.TryGetValue(team, out var known) ? known : mCoverManagedActor[team] = [];
}
