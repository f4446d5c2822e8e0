using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.SamplePlayer;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Tests the people and drones in the town.</summary>
public sealed class WorkerTests : IDisposable
{
    const uint Office = 20, Sawmill = 101;

    readonly TestTown town = new();

    public void Dispose() => town.Dispose();

    List<T> All<T>() where T : Actor =>
        [.. town.Game.Stage.Roots.SelectMany(root => root.GetAllInChildren<T>()).Where(actor => actor.isPlaying)];

    static float Away(Actor a, Actor b) => Math.DistanceOnYFlat(a.position, b.position);

    [Fact]
    public void Engineer_leaves_its_office_hammers_from_all_sides_and_goes_home()
    {
        var (office, site) = ((BuildingActorOffice)Building(Office).actor, Building(GoldMill).actor);
        office.StartWork(site, newGenerate: true);
        var engineer = Assert.Single(All<UnitActorEngineer>());
        Assert.Equal(office.GetDoorTile()!.position, engineer.position);

        var places = new HashSet<Vector3>();
        town.RunUntil(() => engineer.isMoving);
        town.RunUntil(() => !engineer.isMoving && places.Add(engineer.position) && places.Count == 3);
        Assert.True(Away(engineer, site) < site.buildingData.gridSize);

        var place = engineer.position;
        office.EndWork();
        office.StartWork(site, newGenerate: true);
        Assert.Equal(place, engineer.position); // the next work began in the same moment
        office.EndWork();
        town.Run(1);
        var onTheWay = engineer.position;
        office.StartWork(site, newGenerate: true);
        Assert.Equal(onTheWay, engineer.position); // it turns round
        office.EndWork();
        town.RunUntil(() => !engineer.isPlaying);
        Assert.Equal((office.GetDoorTile()!.position, false), (engineer.position, engineer.Object.Active));

        office.StartWork(site, newGenerate: false);
        Assert.Same(engineer, Assert.Single(All<UnitActorEngineer>()));
        Assert.True(Away(engineer, site) < site.buildingData.gridSize);
    }

    [Fact]
    public void Engineer_whose_work_ended_behind_the_layout_editor_is_seen_at_the_next()
    {
        var (office, site) = ((BuildingActorOffice)Building(Office).actor, Building(GoldMill).actor);
        office.StartWork(site, newGenerate: false);
        var engineer = Assert.Single(All<UnitActorEngineer>());
        Town.StartMapEdit();
        office.EndWork();
        town.RunUntil(() => !engineer.isPlaying);
        Town.EndMapEdit();

        office.StartWork(site, newGenerate: true);
        Assert.True(Assert.Single(All<UnitActorEngineer>()).isRendered);
    }

    [Fact]
    public void Office_shows_again_that_its_engineer_is_in_after_it_was_put_away()
    {
        var sign = Building(Office).actor.model!.Object.Get<Scope>()!.Find<SceneObject>("wait")!;
        town.Run();
        Assert.True(sign.IsActiveInHierarchy);
        Town.StartMapEdit();
        Town.PutAllBuildingsInInventory();
        Town.EndMapEdit();
        town.Run();
        Assert.True(sign.IsActiveInHierarchy);
    }

    [Fact]
    public void Resident_stays_where_it_is_when_a_full_mill_is_emptied()
    {
        town.Skip(1e6);
        town.Run();
        var places = All<UnitActorAttendant>().ConvertAll(resident => resident.position);
        Town.BuildingHarvest(Building(GoldMill), withAllSameType: true);
        Town.RefreshBuildingCtrls();
        Assert.Equal(places, All<UnitActorAttendant>().ConvertAll(resident => resident.position));
    }

    [Fact]
    public void Residents_stroll_from_building_to_building_and_never_through_one()
    {
        var resident = All<UnitActorAttendant>()[0];
        for (int walks = 0; walks < 3; walks++)
        {
            town.RunUntil(() => resident.isMoving);
            town.RunUntil(() =>
            {
                Assert.All(Town.buildingCtrls, ctrl => Assert.True(Away(resident, ctrl.actor) >= ctrl.actor.bodySize - 0.6f));
                return !resident.isMoving;
            });
            Assert.True(
                Away(resident, resident.target!) < resident.target!.buildingData.gridSize + UnitActorAttendant.around_size);
        }
    }

    [Fact]
    public void Resident_walks_out_of_a_building_that_is_put_on_its_place()
    {
        var (resident, vault, place) = (All<UnitActorAttendant>()[0], Building(Vault).actor, new Point2(30, 42));
        town.RunUntil(() => resident.isMoving);
        town.RunUntil(() => !resident.isMoving);
        resident.Place(Town.map.BuildPoint_To_Position(place, GridSpace.World));
        town.Run(2);
        Assert.False(resident.isMoving);
        Director.selection = vault;
        Drag(vault, place);
        Assert.True(vault.isStabled);
        town.Run(2);
        Assert.True(resident.isMoving);
    }

    [Fact]
    public void Drone_flies_over_the_lighthouse()
    {
        var (mill, drone, lighthouse) =
            ((BuildingActorProduce)Building(Sawmill).actor, All<AircraftActorMiner>()[0], Town.hqController!.actor);
        lighthouse.Remodeling((BuildingData)DataHelper.GetActorData(lighthouse.data.id, 10)!);
        mill.Producing(false); // or it might begin there
        drone.StartWork(mill, [new SceneObject("spot") { Position = lighthouse.position + 6 * Vector3.UnitY }]);
        drone.Working(true);
        town.RunUntil(() => Away(drone, lighthouse) < 1);
        Assert.True(drone.shownPosition.Y > lighthouse.anchorPos.Y);
        town.RunUntil(() => drone.position == mill.GetMuzzlePoint());
        town.Run(1); // it is seen to sink the last bit
        Assert.Equal(drone.position, drone.shownPosition);
    }

    [Fact]
    public void Drone_flies_its_rounds_while_the_mill_works_and_then_stays_in_its_dock()
    {
        var (mill, drone) = ((BuildingActorProduce)Building(Sawmill).actor, All<AircraftActorMiner>()[0]);
        mill.Producing(true);
        town.RunUntil(() => Away(drone, mill) > 8);
        mill.Producing(false);
        town.RunUntil(() => drone.position == mill.GetMuzzlePoint());
        drone.Working(false);
        town.Run(15);
        Assert.Equal(mill.GetMuzzlePoint(), drone.position);

        drone.Working(true);
        town.RunUntil(() => Away(drone, mill) > 8);
        Assert.InRange(drone.model!.Object.Get<Scope>()!.Find<SceneObject>("body")!.LocalEulerAngles.X, 10, 20);
        town.RunUntil(() => drone.position == mill.GetMuzzlePoint());
        drone.Working(true); // does not wait for the end of its rest
        town.Run(1);
        Assert.NotEqual(mill.GetMuzzlePoint(), drone.position);
    }

    [Fact]
    public void Explorer_waits_before_the_headquarters_and_goes_in_after_its_report()
    {
        var row = TestBattle.Row<UnitData>("Pathfinder");
        var explorer = (UnitActorExplorer)Town.CreateActor(true, row, 1, OrvoC.Team.Attack, 0, default, false)!;
        explorer.Complete(Town.map, Town.GetHQFrontyard()!.position, newGenerate: true);
        town.RunUntil(() => explorer.isMoving);
        explorer.Report();
        explorer.HomeComming();
        town.RunUntil(() => !explorer.isPlaying);
        Assert.Equal(Town.GetHQDoorPos()!.position, explorer.position);
    }
}
