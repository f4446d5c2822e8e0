using System.Numerics;

namespace Orvo.Game;

/// <summary>The search of actors for their enemies, and the lifting of the fog.</summary>
public sealed partial class BattleSupervisor
{
    /// <summary>A query for actors of the other side.</summary>
    public sealed record SearchFSMItem
    {
        public ActorRef? requester;

        /// <summary>The team of the actor that searches.</summary>
        public OrvoC.Team team;

        /// <summary>Whether to return only the first actor that passes the filter.</summary>
        public bool single;

        /// <summary>A condition on the searching actor; if it is not met, the result is null.</summary>
        public Predicate<ActorRef>? condition;

        public Predicate<FSMActor>? filter;
        public Action<FSMActor?>? singleProcedure;

        /// <summary>Receives the result. The battle reuses the list: do not keep or change it.</summary>
        public Action<List<FSMActor>?>? listProcedure;
    }

    /// <summary>The fewest tiles whose uncovering makes a sound, so that a soldier's steps are silent.</summary>
    const int FogTilesHeard = 12;

    readonly List<FSMActor> buf_fsmactor = new(256);
    readonly List<UnitActor> buf_unit = new(128);
    readonly List<BuildingActor> buf_building = new(128);
    List<FSMActor>? mSpareAnswer;

    /// <summary>Runs a search and calls back before it returns, with null if there are no candidates.</summary>
    public void RegisterSearchQueue(SearchFSMItem item)
    {
        if (DoSearch(item))
            return;
        if (item.single)
            item.singleProcedure?.Invoke(null);
        else
            item.listProcedure?.Invoke(null);
    }

    public FSMActor? GetFSMActor(int battleID) => FindActor(actor => actor.actRef.battleID == battleID);

    public FSMActor? FindActor(Predicate<FSMActor> match) => mFSMActorList.Find(match);

    public UnitActor? FindUnit(Predicate<UnitActor> match) => mUnits.Find(match);

    /// <summary>The matching actors, in a list that the next call overwrites.</summary>
    public List<FSMActor> FindActors(Predicate<FSMActor> match) => Collect(mFSMActorList, match, buf_fsmactor);

    /// <inheritdoc cref="FindActors"/>
    public List<UnitActor> FindUnits(Predicate<UnitActor> match) => Collect(mUnits, match, buf_unit);

    /// <inheritdoc cref="FindActors"/>
    public List<BuildingActor> FindBuildings(Predicate<BuildingActor> match) => Collect(mBuildings, match, buf_building);

    /// <summary>Lifts the fog from the tile of a unit, or from all of a building.</summary>
    public void Uncover(Map? island, Actor actor)
    {
        if (actor is UnitActor unit)
            mRegion?.UncoverPoint(island, unit.curBuildTilePoint);
        else if (actor is BuildingActor building)
            mRegion?.UncoverBuilding(island, building);
    }

    public void Uncover(OrvoC.Team team, Vector3 centre, float radius) => Uncover(map, team, centre, radius);

    /// <summary>
    /// Lifts the fog from a disc, and from all of each building that has a tile in it. The owner of an island uncovers nothing on
    /// it.
    /// </summary>
    public void Uncover(Map? island, OrvoC.Team team, Vector3 centre, float radius)
    {
        if (island is null || team == island.team)
            return;
        var points = island.GetBuildPointsInRadius(island.Position_To_BuildPoint(centre, GridSpace.World), radius);
        buf_building.Clear();
        foreach (var building in mBuildings)
        {
            if (building.covered && building.curMap == island
                && Math.DistanceOnYFlat(building.position, centre) <= radius + building.bodySize + 1
                && mRegion!.CheckBuildPointsContainsBuilding(points, building))
                buf_building.Add(building);
        }
        foreach (var building in buf_building)
        {
            building.covered = false;
            points.AddRange(building.groundPoints);
        }
        if (island.Uncover(points) >= FogTilesHeard && hasPicture)
            PlayFogSound(centre);
    }

    [OnlyShows]
    static void PlayFogSound(Vector3 at) => Director.audio.Play("fog_lift", at);

    /// <summary>Lifts all fog at once. It is shown as a growing circle.</summary>
    public void UncoverAllFx(Point2 centre)
    {
        mRegion?.UncoverAllFx(centre);
        UncoverDefenders();
    }

    public void UncoverAll()
    {
        mRegion?.UncoverAll();
        UncoverDefenders();
    }

    void UncoverDefenders() => mFSMActorList_Defense.ForEach(static actor => actor.covered = false);

    bool DoSearch(SearchFSMItem item)
    {
        var candidates = item.team == OrvoC.Team.Attack ? mFSMActorList_Defense : mFSMActorList_Attack;
        if (candidates.Count == 0 || item.condition?.Invoke(item.requester!) == false)
            return false;
        if (item.filter is null)
        {
            item.listProcedure?.Invoke(candidates);
        }
        else if (item.single)
        {
            item.singleProcedure?.Invoke(candidates.Find(item.filter));
        }
        else
        {
            var answer = mSpareAnswer ?? [];
            mSpareAnswer = null; // whoever takes the answer may ask again meanwhile
            item.listProcedure?.Invoke(Collect(candidates, item.filter, answer));
            mSpareAnswer = answer;
        }
        return true;
    }

    static List<T> Collect<T>(List<T> all, Predicate<T> match, List<T> found)
    {
        found.Clear();
        foreach (var one in all)
        {
            if (match(one))
                found.Add(one);
        }
        return found;
    }
}
