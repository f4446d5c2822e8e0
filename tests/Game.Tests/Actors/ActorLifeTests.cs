using System.Collections;
using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>The life of a building and of a walker, step by step.</summary>
public sealed class ActorLifeTests : IDisposable
{
    sealed class Thinker : FSMActor
    {
        public readonly List<string> Thoughts = [];

        protected override void OnPlay() => SetState(Outer());

        IEnumerator Outer()
        {
            Thoughts.Add("outer");
            yield return WaitforSec(2.5f * Clock.Step);
            Thoughts.Add("waited");
            SetState(Inner());
            yield return null;
            Thoughts.Add("outer again");
        }

        IEnumerator Inner()
        {
            Thoughts.Add("inner");
            yield break;
        }
    }

    readonly TestBattle test = new(hasPicture: true);

    public void Dispose() => test.Dispose();

    static bool IsDrawn(Actor actor) => actor.model!.Object.GetAllInChildren<MeshRenderer>().Exists(mesh => mesh.Enabled);

    [Fact]
    public void Buildings_appear_when_the_clouds_leave_them()
    {
        test.Begin("", ("House", 0, 0), ("House", -18, 0));
        var (near, far) = (Building(0), Building(1));
        Run(Clock.Step);
        Assert.Equal((false, false), (near.model!.renderable, far.model!.renderable));
        Battle.UncoverAllFx(near.centerPoint);
        Run(Clock.Step);
        Assert.Equal((true, false), (near.model.renderable, far.model.renderable));
        Assert.Equal((true, false), (near.isRendered, far.isRendered));
        test.Game.Stage.RunFrames(60);
        Assert.True(far.model.renderable && far.isRendered);
    }

    [Fact]
    public void Nothing_hangs_over_the_clouds_that_hide_a_damaged_tower()
    {
        test.Begin("", ("House", 0, 0), ("Tower", -18, 0));
        var tower = Building(1);
        tower.AddAffect(AffectOf("Stunned"), 0, false, 0);
        Battle.Damage(tower, 1);
        var hung = tower.Object.GetInChildren<FxObject>(inactiveToo: true)!.Object;
        var bar = ObjectHelper.FindAllActive<UI3D_BattleGauge>().Single().GetUIObject("_hp")!;
        var range = tower.Object.GetInChildren<AreaModel>()!;
        Battle.UncoverAllFx(Building(0).centerPoint);
        Run(Clock.Step);
        Assert.Equal((false, false, false), (bar.Active, hung.Active, range.renderable));
        test.Game.Stage.RunFrames(60);
        Run(Clock.Step);
        Assert.Equal((true, true, true), (bar.Active, hung.Active, range.renderable));
    }

    [Fact]
    public void Attackers_shoot_as_far_as_a_building_is_wide_whatever_its_boxes_are()
    {
        test.Begin("", ("House", 0, 0));
        var house = Building(0);
        Assert.Equal(1.5f * 0.75f, house.modelSize);
        Assert.Single(house.model!.Object.GetAllInChildren<BoxCollider>());
    }

    [Fact]
    public void The_mark_of_the_loot_comes_out_of_the_clouds_with_its_building()
    {
        test.Begin("", null, OrvoC.BattleType.Plunder, ("GoldMill", 0, 0));
        var mill = Building(0);
        Battle.UncoverAllFx(mill.centerPoint);
        Run(Clock.Step);
        var mark = mill.Object.Find("Marker")!.GetAllInChildren<MeshRenderer>();
        Assert.NotEmpty(mark);
        Assert.All(mark, static mesh => Assert.True(mesh is { Enabled: true, Veil.A: > 0 }));
        test.Game.Stage.RunFrames(60);
        Assert.All(mark, static mesh => Assert.Equal(0, mesh.Veil.A));
    }

    [Fact]
    public void A_building_comes_out_of_the_fog_flashes_falls_and_rises()
    {
        test.Begin("", ("Armory", 0, 0));
        ((PretendedClock)test.Game.Stage.Clock).FrameLength = 1 / 60.0;
        var house = Building(0);
        List<string> told = [];
        house.onChangeHP += (_, bySelf) => told.Add($"{house.hp}{(bySelf ? " by itself" : "")}");
        house.onDeadOrAlive += (_, _) => told.Add(house.isDead ? "dead" : "alive");
        var tile = Battle.map!.GetMoveTile(house.position)!;
        Assert.Equal((true, false, false), (house.covered, IsDrawn(house), tile.isMovable));

        Battle.Uncover(Battle.map, house);
        Run(Clock.Step);
        Assert.Equal((true, true), (IsDrawn(house), Flashes()));
        test.Game.Stage.RunFrames(60);
        Assert.False(Flashes());

        Battle.Damage(house, house.hp - 100);
        Assert.True(Flashes());
        house.invincible = true;
        Battle.Damage(house, 50);
        Battle.Damage(house, -20);
        house.invincible = false;
        Battle.Damage(house, 500);
        Battle.Damage(house, 500);
        Run(Clock.Step);
        Assert.Equal((false, true, true), (IsDrawn(house), house.ruinModel!.Object.Active, tile.isMovable));

        house.RefreshHP();
        Run(Clock.Step);
        Assert.Equal((true, false, false), (IsDrawn(house), house.ruinModel.Object.Active, tile.isMovable));
        Assert.Equal(["100", "120", "0", "dead", $"{house.maxHP} by itself", "alive"], told);

        bool Flashes()
        {
            test.Game.Stage.RunFrames(2);
            return house.model!.Object.GetAllInChildren<MeshRenderer>().Exists(mesh => mesh.AddColour != default);
        }
    }

    [Fact]
    public void Every_level_of_every_building_has_its_model_its_ruin_and_more_hit_points()
    {
        test.Begin("");
        foreach (var first in ActorDataCollection.inst.FirstRows().OfType<BuildingData>())
        {
            var house = (BuildingActor)Battle.CreateActor(false, first, 1, OrvoC.Team.Defense, 0, At(0, 0), enemy: true)!;
            Assert.True(house.ruinModel is not null, first.sid);
            foreach (var row in DataHelper.GetActorDataList<BuildingData>(first.id))
            {
                float before = house.hp;
                house.Remodeling(row);
                Assert.True(house.hp == row.hp && house.hp >= before && IsDrawn(house), $"{row.sid} {row.lv}");
            }
        }
    }

    [Fact]
    public void A_walker_lands_books_its_place_walks_falls_and_comes_back_as_somebody_else()
    {
        test.Begin("", ("GoldStore", 0, 10));
        var walker = Drop("Rifleman", 0, -10);
        var (handle, start) = (walker.actRef, walker.position);
        Assert.Equal((MOBILITY_TYPE.AIR, false), (walker.mobility, Battle.map!.GetMoveTile(start)!.isMovable));
        Assert.False(Battle.map.IsCovered(walker.curBuildTilePoint));

        RunUntil(() => walker.isMoving);
        Assert.Equal((MOBILITY_TYPE.GROUND, true), (walker.mobility, Battle.map.GetMoveTile(start)!.isMovable));
        Run(2);
        Assert.Equal(2 * 3, Vector3.Distance(start, walker.position), 3.1 * Clock.Step);
        RunUntil(() => !walker.isMoving);
        var place = Battle.map.GetMoveTile(walker.position)!;
        Assert.False(place.isMovable);

        walker.Destruct();
        Assert.Equal((true, null, true), (handle.isDestroyed, handle.actor, place.isMovable));
        Run(Clock.Step);
        Assert.Empty(Attack.units);
        Assert.Same(walker, Drop("Rifleman", 5, -10));
        Assert.Equal((true, walker.maxHP, false), (handle.isDestroyed, walker.hp, walker.isMoving));
    }

    [Fact]
    public void The_picture_goes_evenly_between_the_steps()
    {
        test.Begin("");
        var walker = Drop("Rifleman", -10, -10);
        ((PretendedClock)test.Game.Stage.Clock).FrameLength = Clock.Step / 4;
        new SceneObject("driver").Add<BattleDriver>();
        test.Game.Stage.RunFrames(600);
        for (int i = 0; i < 20; i++)
        {
            var before = walker.Object.Position;
            test.Game.Stage.RunFrame();
            Assert.Equal(3 * Clock.Step / 4, Vector3.Distance(before, walker.Object.Position), 0.001);
            Assert.True(Vector3.Distance(walker.shownPosition, walker.Object.Position) <= 2 * 3 * Clock.Step);
        }
    }

    [Fact]
    public void A_routine_waits_for_those_that_it_begins()
    {
        test.Begin("");
        var thinker = new SceneObject("thinker").Add<Thinker>();
        thinker.Initialize(OrvoC.ActorState.Battle, Battle, 0, Row<UnitData>("Porter"), OrvoC.Team.Neutral, 0, false, 1);
        thinker.Play(null);
        for (int step = 1; step <= 9; step++)
        {
            thinker.Thoughts.Add($"{step}");
            thinker.Simulate(Clock.Step);
        }
        Assert.Equal("1 2 outer 3 4 5 6 waited 7 inner 8 outer again 9", string.Join(" ", thinker.Thoughts));
    }

    [Fact]
    public void A_row_without_a_model_gets_a_stand_in_and_is_reported()
    {
        test.Begin("");
        var actor = ActorFactory.Create(
            false, new UnitData { unitType = UNIT_TYPE.STRIKER, artResourceModel = "Nobody" }, 1, default, false, false);
        Assert.NotNull(actor!.Object.GetInChildren<Model>());
        Assert.Contains("no model \"Nobody\"", test.Game.Log[^1]);
        test.Game.Log.Clear();
    }
}
