using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Each arm does what its card says.</summary>
public sealed class ArmsAtWorkTests : IDisposable
{
    const string Strong = "GoldStore:10";

    readonly TestBattle test = new();

    public void Dispose() => test.Dispose();

    [Fact]
    public void Barges_land_their_troops_who_hit_as_hard_and_as_often_as_their_row_says()
    {
        foreach (var (card, name) in new[] { ("Riflemen", "Rifleman"), ("Rocketeers", "Rocketeer"), ("Lancers", "Lancer") })
        {
            var row = Row<UnitData>(name, level: 4);
            test.Begin(card + ":4", (Strong, 0, 0));
            var hits = HitsOn(Building(0));
            var barge = Launch(0, -10);
            RunUntil(() => !barge.isPlaying);
            Assert.Equal(Enumerable.Repeat(row, row.sendTroopsNumber), Attack.units.Select(unit => unit.data));
            Assert.All(Attack.units, unit => Assert.Equal(row.hp, unit.hp));

            RunUntil(() => hits.Count > 0 && Attack.units.TrueForAll(unit => !unit.isMoving));
            Assert.Equal(row.sendTroopsNumber, Attack.units.DistinctBy(unit => unit.curMoveTilePoint).Count());
            Run(1);
            hits.Clear();
            Run(3 * row.chargeTime);
            Assert.InRange(hits.Count, 2.6 * row.sendTroopsNumber, 3 * row.sendTroopsNumber);
            Assert.All(hits, hit => Assert.Equal(row.damage, hit.Damage, 0.01));
        }
    }

    [Theory]
    [InlineData("Rifleman")]
    [InlineData("Lancer")]
    public void Soldiers_swing_their_legs_against_each_other_while_they_run(string name)
    {
        test.Begin("", (Strong, 0, 0));
        Battle.UncoverAll();
        var soldier = Drop(name, 0, -14);
        RunUntil(() => soldier.isMoving);
        var strides = new List<float>();
        for (int i = 0; i < 10; i++)
        {
            Run(0.06f);
            Assert.True(soldier.bodyPos.Y > 0); // asking for the body brings the model into its pose
            var figure = soldier.model!.bodyPart!;
            strides.Add(figure.Find("leftLeg")!.LocalRotation.X - figure.Find("rightLeg")!.LocalRotation.X);
        }
        Assert.True(strides.Min() < -0.5f && strides.Max() > 0.5f, string.Join(' ', strides));
    }

    [Fact]
    public void Riflemen_shoot_while_they_run_and_rocketeers_stand_for_it()
    {
        foreach (var (name, runs) in new[] { ("Rifleman", true), ("Rocketeer", false) })
        {
            test.Begin("", (Strong, 0, 0));
            Battle.UncoverAll();
            var soldier = Drop(name, 0, -14);
            bool? wasRunning = null;
            soldier.model!.onCallAction += _ => wasRunning ??= soldier.isMoving;
            RunUntil(() => wasRunning is not null);
            Assert.Equal(runs, wasRunning);
        }
    }

    [Fact]
    public void Sappers_run_past_stores_to_a_defence_and_blow_it_up_with_themselves()
    {
        test.Begin("", (Strong, 0, -6), ("Launcher:7", 0, 4));
        var sapper = Drop("Sapper", 0, -10);
        Battle.Damage(sapper, 1000);
        Assert.Equal(1, Lost(sapper));
        RunUntil(() => sapper.isDead);
        Run(0.5f);
        Assert.Equal((0, 2 * sapper.unitData.damage), (Lost(Building(0)), Lost(Building(1))));
    }

    [Fact]
    public void Lancer_holds_one_beam_until_its_target_gives_in()
    {
        test.Begin("", ("GoldStore", 0, 0));
        Drop("Lancer", 0, -5);
        RunUntil(() => Lost(Building(0)) > 0);
        var beam = Battle.actors.OfType<AmmoActorConnected>().Single().actRef;
        RunUntil(() => beam.isDestroyed);
        Assert.True(Building(0).isDead);
    }

    [Fact]
    public void Troops_walk_around_what_stands_and_over_what_has_fallen()
    {
        foreach (bool hasFallen in (bool[])[false, true])
        {
            test.Begin("", (Strong, 0, 0), ("Launcher", 0, 8));
            if (hasFallen)
                Building(0).Destruct();
            var (sapper, nearest) = (Drop("Sapper", 0, -8), float.MaxValue);
            RunUntil(() => (nearest = MathF.Min(nearest, Math.DistanceOnYFlat(sapper.position, Building(0).position))) < 0
                || sapper.isDead);
            Assert.Equal(hasFallen, nearest < 0.8f);
        }
    }

    [Fact]
    public void Drone_hovers_at_its_target_and_does_not_let_go()
    {
        test.Begin("Drone:1", ("GoldStore", 0, 0), ("GoldStore", 8, 0));
        var hits = HitsOn(Building(0));
        var drone = Launch(0, -3);
        RunUntil(() => Building(0).isDead);
        Assert.All(hits[..^1], hit => Assert.Equal(29, hit.Damage));
        Assert.Equal(0.5, (hits[^1].Time - hits[0].Time) / (hits.Count - 1), 0.03);
        Assert.Equal((0, drone.aircraftData.flightHeight), (Lost(Building(1)), drone.position.Y));
        RunUntil(() => Lost(Building(1)) > 0);
    }

    [Fact]
    public void Rocket_hits_where_one_points_when_its_mark_says_and_less_at_its_rim()
    {
        test.Begin("Rocket:1", ("Tower:9", 0, 0), ("Tower:9", 3, 0), ("Tower:9", -5, 0));
        Battle.UseArms(0, Attack.armsDatas[0]!.id, Building(0).position);
        Run(0.02f);
        var rocket = Battle.actors.OfType<AircraftActor>().Single();
        rocket.invincible = true;
        Assert.Equal(rocket.GetReachDuration(), RunUntil(() => Lost(Building(0)) > 0), 0.05);
        Assert.Equal([370, 185, 0], Defence.buildings[..3].Select(Lost));
        Assert.Equal([false, false, true], Defence.buildings[..3].Select(building => building.covered));
    }

    [Fact]
    public void One_ring_has_its_share_of_the_damage_as_several_have()
    {
        var row = Row<AircraftData>("Rocket");
        typeof(AircraftData).GetProperty(nameof(row.damageRateByDistance))!.SetValue(row, new[] { 50 });
        test.Begin("Rocket:1", ("Tower:9", 0, 0));
        Launch(0, 0);
        RunUntil(() => Lost(Building(0)) > 0);
        Assert.Equal(185, Lost(Building(0)));
    }

    [Fact]
    public void Cruise_missile_bursts_at_the_first_building_in_its_way()
    {
        test.Begin("Cruise:1", (Strong, 0, 0), (Strong, 0, 10));
        var missile = Launch(0, 10);
        RunUntil(() => missile.isDead);
        Assert.Equal((true, 0), (Lost(Building(0)) >= 2500 * 0.7f, Lost(Building(1))));
    }

    [Fact]
    public void Bomber_drops_five_barrels_in_a_line_inside_its_mark()
    {
        test.Begin("Bomber:1", (Strong, 0, 3));
        var bomber = Launch(0, 0);
        var bombs = new HashSet<System.Numerics.Vector3>();
        RunUntil(() =>
        {
            bombs.UnionWith(Battle.actors.OfType<AmmoActor>().Select(bomb => bomb.targetPos));
            return Battle.actors.Count == Defence.buildings.Count;
        });
        Assert.Equal((5, 1), (bombs.Count, bombs.DistinctBy(at => at.X).Count()));
        Assert.All(bombs, at => Assert.True(bomber.workingRect.Contains(Math.ToVector2YFlat(at))));
        Assert.Equal(5 * 460, Lost(Building(0)));
    }

    [Fact]
    public void Cluster_scatters_its_bomblets_to_both_sides()
    {
        test.Begin("Cluster:1", (Strong, -5, 0), (Strong, 0, 0), (Strong, 5, 0), (Strong, 0, 10));
        Launch(0, 0);
        RunUntil(() => Battle.actors.OfType<AmmoActor>().Count() == 7);
        Run(5);
        Assert.Equal([true, true, true, false], Defence.buildings[..4].Select(building => Lost(building) >= 1250));
    }

    [Fact]
    public void Scout_lifts_the_fog_of_a_strip_and_nobody_shoots_at_it()
    {
        test.Begin("Scout:1", ("Launcher", 0, -12), ("Tower", 4, 18), (Strong, 12, 0));
        var scout = Launch(0, 0);
        var hits = HitsOn(scout);
        RunUntil(() => Battle.actors.OfType<AmmoActor>().Any() || scout.isDead);
        Assert.Equal([false, false, true], Defence.buildings[..3].Select(building => building.covered));
        Assert.True(scout.isDead && hits.Count == 1);
    }

    [Fact]
    public void No_rocket_sees_the_shadow_until_it_has_fired()
    {
        test.Begin("Shadow:1", ("Launcher:7", 0, 0));
        var shadow = Launch(0, -3);
        RunUntil(() => Battle.actors.OfType<AmmoActor>().Any());
        Assert.Equal(shadow.data, Battle.actors.OfType<AmmoActor>().Single().launcherData);
        RunUntil(() => Lost(shadow) > 0);
    }

    [Fact]
    public void A_card_costs_points_and_time_and_is_refused_without_them_or_on_the_sea()
    {
        test.Begin("Rocket:1 Cruise:1", (Strong, 0, 0));
        var (rocket, cruise) = (Attack.armsDatas[0]!.id, Attack.armsDatas[1]!.id);
        Assert.False(Battle.UseArms(0, rocket, At(0, 0) with { X = 90 }));
        Assert.False(Battle.UseArms(0, rocket, At(0, 0) with { X = float.NaN }));
        Assert.False(Battle.UseArms(0, 12345, At(0, 0)));
        Assert.True(Battle.UseArms(0, rocket, At(0, 0)));
        Assert.Equal(10 - 2, Attack.battlePoint);
        Assert.False(Battle.UseArms(0, rocket, At(0, 0)));
        Assert.Equal(12, RunUntil(() => Attack.IsUsableArms(rocket)), 0.03);

        Attack.battlePoint = 5;
        Assert.False(Battle.UseArms(0, cruise, At(0, 0)));
        Assert.Equal(1 / Attack.battlePointPerTime, RunUntil(() => Attack.IsUsableArms(cruise)), 0.03);
    }
}
