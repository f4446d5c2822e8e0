using System.Numerics;

namespace Orvo.Game;

/// <summary>Creates and removes all actors of the town: buildings, and those who walk and fly between them.</summary>
public sealed partial class TownSupervisor : IActorCreator
{
    readonly List<Actor> mActors = [];
    readonly List<Actor> mDelActors = [];
    readonly List<ITownWorker> mTownWorkers = [];

    /// <summary>Creates an actor. It joins the town's lists once it begins to play.</summary>
    public Actor? CreateActor(bool fromPool, ActorData? data, int level, OrvoC.Team team, int group, Vector3 pos, bool enemy)
    {
        var actor = ActorFactory.Create(fromPool, data, level, pos, enemy, withNavObs: true);
        actor?.Initialize(OrvoC.ActorState.Default, this, OrvoC.INVALID_BATTLEID, data!, team, group, enemy, 1);
        return actor;
    }

    public void ActivateActor(Actor? actor)
    {
        if (actor is null)
            return;
        mActors.Add(actor);
        if (actor is ITownWorker worker)
            mTownWorkers.Add(worker);
    }

    /// <summary>Removes the actor after this step, because the lists may be being iterated.</summary>
    public void DestroyActor(Actor? actor)
    {
        if (actor is not null)
            mDelActors.Add(actor);
    }

    public BuildingActor? CreateBuildingActor(Map map, OwnBuildingInfo record) =>
        CreateBuildingActor(map, record.data, record.level, record.centerPosition, buildMark: true);

    /// <summary>Puts a building on the grid; with <paramref name="buildMark"/> the building also takes its tiles.</summary>
    public BuildingActor? CreateBuildingActor(Map map, BuildingData data, int level, Point2 center, bool buildMark)
    {
        var points = map.GetBuildPoints(center, data.gridSize, out var rect);
        var position = map.CalcBuildPointsToCenterPosition(points, GridSpace.World);
        if (CreateActor(false, data, level, map.team, OrvoC.INVALID_GROUP, position, false) is not BuildingActor actor)
            return null;
        actor.curMap = map;
        actor.centerPoint = center;
        actor.groundPoints = points;
        actor.groundRect = rect;
        actor.position = position;
        actor.isStabled = map.IsBuildable(points);
        if (buildMark)
            MarkGround(actor, points, true);
        mRegion?.AddCoverManagedActor(map.team, actor);
        return actor;
    }

    /// <summary>Marks the tiles of a building as taken, or as free.</summary>
    static void MarkGround(BuildingActor actor, Point2[] points, bool isTaken)
    {
        var map = actor.curMap!;
        map.BuildMark(points, actor.buildingData, isTaken);
        if (isTaken)
            map.AddBuildingSection(actor, points);
        else
            map.RemoveBuildingSection(actor, points);
    }

    void PauseWorkers()
    {
        foreach (var worker in mTownWorkers.ToArray())
            worker.WorkPause();
    }

    void ResumeWorkers()
    {
        foreach (var worker in mTownWorkers.ToArray())
            worker.WorkResume();
    }

    void DropEndedActors()
    {
        foreach (var actor in mDelActors)
        {
            mActors.Remove(actor);
            if (actor is ITownWorker worker)
                mTownWorkers.Remove(worker);
        }
        mDelActors.Clear();
    }

    void ReleaseActors()
    {
        foreach (var actor in mActors.ToArray())
            actor.Despawn();
        mActors.Clear();
        mDelActors.Clear();
        mTownWorkers.Clear();
    }
}
