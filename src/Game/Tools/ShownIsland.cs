/*
 * Puts an island and its buildings into the scene without running a battle. LoadContent has to be
 * run to its end first, because Add looks buildings up in the tables that it parses. The
 * constructor makes a linked region and map, Build fills the map and then adds the stage's
 * buildings one by one, and Cover may follow to lay fog over them. The class acts as its own actor
 * creator, with empty callbacks for activating and destroying.
 */
using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An island with the buildings of its layout, not simulated: for pictures, tests and benchmarks.</summary>
public sealed class ShownIsland : IActorCreator
{
    public ShownIsland()
    {
        Region = new SceneObject("Region").Add<Region>();
        Region.SetMap(Map = new SceneObject("Map").Add<Map>());
    }

    public Region Region { get; }
    public Map Map { get; }
    public List<BuildingActor> Buildings { get; } = [];

    /// <summary>Loads the tables, and the assets of islands and their buildings.</summary>
    public static IEnumerator LoadContent()
    {
        bool isDone = false;
        foreach (string package in (string[])
            [OrvoPath.BUNDLE_NAME_DATATABLE, OrvoPath.BUNDLE_NAME_STAGEDATA, OrvoPath.BUNDLE_NAME_ENVIRONMENTS,
                OrvoPath.BUNDLE_NAME_SPECIALOBJECTS, OrvoPath.BUNDLE_NAME_BUILDINGS])
            Kernel.pack.RegisterPackage($"packages/{package}.qzp");
        Kernel.pack.LoadRegisteredPackages(null, () => isDone = true);
        // Waits for the callback above, one pass per frame; the tables are parsed only after the
        // packages are there.
        while (!isDone)
            yield return null;
        Director.ParseData();
    }

    /// <summary>Builds the island at once.</summary>
    public ShownIsland Build(StageAsset stage, OrvoC.MapType type, uint themeID, ICollection<uint>? openObstacleIDs = null)
    {
        // The team also decides in Add whether the buildings count as enemies: they do on a battle
        // map only.
        var team = type == OrvoC.MapType.Battle ? OrvoC.Team.Defense : OrvoC.Team.Neutral;
        // Runs all of the map's steps within this call and ignores what they yield, so the caller
        // needs no coroutine.
        for (var steps = Map.Build(type, 0, team, stage, themeID, openObstacleIDs); steps.MoveNext();)
        {
        }
        foreach (var building in stage.buildings)
            Add(building);
        return this;
    }

    /// <summary>
    /// Gives null, and registers nothing, if the tables lack this building and level or if the
    /// created actor is no building.
    /// </summary>
    public BuildingActor? Add(StageAsset.Building building)
    {
        if (DataHelper.GetBuildingData(building.dataID, building.level) is not { } data)
        {
            Map.Stage.Log.Line($"There is no building {building.dataID} of level {building.level}.");
            return null;
        }
        var place = Map.BuildPoint_To_Position(building.center, data.gridSize, GridSpace.World);
        if (CreateActor(false, data, data.lv, Map.team, 0, place, Map.team == OrvoC.Team.Defense) is not BuildingActor actor)
            return null;
        (actor.curMap, actor.centerPoint, actor.groundPoints) = (Map, building.center,
            Map.GetBuildPoints(building.center, data.gridSize));
        actor.Place(place);
        // The same ground points serve the mark, the section and the actor itself, so all three
        // agree on the tiles taken.
        Map.BuildMark(actor.groundPoints, data, true);
        Map.AddBuildingSection(actor, actor.groundPoints);
        Region.AddCoverManagedActor(Map.team, actor);
        Buildings.Add(actor);
        return actor;
    }

    /// <summary>Covers the whole island with fog, as at the beginning of a battle.</summary>
    public void Cover()
    {
        // Marks the buildings added so far, hence the call belongs after Build.
        Buildings.ForEach(static building => building.covered = true);
        Region.InitCover(null);
        ShowCover();
        Map.onUncovered += ShowCover;

        void ShowCover() => Buildings.ForEach(static building => building.SetRenderIsDirtyImmediately()); // no step does it here
    }

    /// <summary>
    /// Gives null if the factory makes nothing; otherwise the actor is initialised with this object
    /// as its creator and with no battle's ID.
    /// </summary>
    public Actor? CreateActor(bool fromPool, ActorData? data, int level, OrvoC.Team team, int group, Vector3 pos, bool enemy)
    {
        var actor = ActorFactory.Create(fromPool, data, level, pos, enemy, withNavObs: true);
        actor?.Initialize(OrvoC.ActorState.Default, this, OrvoC.INVALID_BATTLEID, data!, team, group, enemy, 1);
        return actor;
    }

    void IActorCreator.ActivateActor(Actor actor) { }

    void IActorCreator.DestroyActor(Actor actor) { }
}
