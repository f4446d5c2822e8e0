using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Tests that aircraft are displayed above what they fly over and land on, which the simulation does not know.</summary>
public sealed class ShownHeightTests
{
    /// <summary>Where the hull is displayed after a step. A clip moves it away when it leaves.</summary>
    static Vector3 ShownHull(AircraftActor aircraft) => aircraft.bodyPos + aircraft.aside;

    static bool IsOver(BuildingActor building, Vector3 hull)
    {
        var way = Vector3.Abs(hull - building.position);
        return MathF.Max(way.X, way.Z) < building.bodySize;
    }

    [Theory]
    [InlineData("Riflemen", 0)] // onto the roof
    [InlineData("Riflemen", 6)] // behind the tower
    [InlineData("Drone:10", 0)]
    [InlineData("Bomber", 2)]
    [InlineData("ScannerSkill", 0)]
    public void Nothing_flies_into_the_lighthouse_on_its_way_there_and_back(string card, int y)
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin(card, ("HQ:10", 0, 0));
        Battle.UncoverAll();
        var (lighthouse, aircraft) = (Building(0), Launch(0, y));
        int stepsAbove = 0;
        for (int i = 0; i < 600 && !aircraft.actRef.isDestroyed; i++)
        {
            Run(Clock.Step);
            var hull = ShownHull(aircraft);
            if (!IsOver(lighthouse, hull))
                continue;
            stepsAbove++;
            Assert.True(hull.Y > lighthouse.anchorPos.Y - 0.2f, $"Step {i}: {hull}");
        }
        Assert.True(stepsAbove > 5);
    }

    /// <summary>Sends aircraft to random places among high buildings, and shoots every other one down on its way.</summary>
    [Theory]
    [InlineData("Riflemen", 2.2)] // its barge sinks into the ground
    [InlineData("Drone:10", 0.1)]
    [InlineData("Bomber", 0.1)]
    [InlineData("ScannerSkill", 0.1)]
    public void Nothing_flies_into_a_building_or_jumps_and_wrecks_only_fall(string card, float depth)
    {
        using var test = new TestBattle(hasPicture: true);
        var dice = new Random(7);
        for (int flight = 0; flight < 24; flight++)
        {
            test.Begin(
                card, ("HQ:10", 0, 0), ("Armory:10", 5, 3), ("GoldMill:10", -5, 2), ("House:10", 0, -6), ("Drill:10", 1, 7));
            Battle.UncoverAll();
            var aircraft = Launch(dice.Next(-8, 9), dice.Next(-9, 12));
            int hitAt = dice.Next(60, 250);
            float raised = aircraft.aside.Y, rising = 0;
            float? wreck = null; // the lowest height that it has had
            for (int i = 0; !aircraft.actRef.isDestroyed && i < 600; i++)
            {
                if (i == hitAt && aircraft.isAlive && (flight % 2 == 0 || aircraft is AircraftActorAttacker))
                {
                    wreck = ShownHull(aircraft).Y;
                    aircraft.Destruct();
                }
                Run(Clock.Step);
                var hull = ShownHull(aircraft);
                string moment = $"Flight {flight} to {aircraft.targetPos}, step {i}, hit at {hitAt}: {hull}";
                if (wreck is { } lowest)
                {
                    Assert.True(hull.Y > -depth - 0.01f && hull.Y < lowest + 0.2f, moment);
                    wreck = MathF.Min(hull.Y, lowest);
                    continue;
                }
                Assert.False(
                    Defence.buildings.Any(building => IsOver(building, hull) && hull.Y < building.anchorPos.Y - 0.2f), moment);
                Assert.True(MathF.Abs(aircraft.aside.Y - raised - rising) < 0.1f, moment);
                (raised, rising) = (aircraft.aside.Y, aircraft.aside.Y - raised);
            }
            Assert.True(wreck is null || wreck < 2 - depth, $"The wreck of flight {flight} vanishes above the ground: {wreck}");
        }
    }

    [Fact]
    public void A_barge_comes_down_behind_the_lighthouse_and_does_not_jump()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("Riflemen", ("HQ:10", 0, 0));
        Battle.UncoverAll();
        var barge = Launch(0, 6);
        float height = barge.shownPosition.Y;
        RunUntil(() =>
        {
            Assert.InRange(barge.shownPosition.Y - height, -1, 1);
            height = barge.shownPosition.Y;
            return barge.position == barge.reachPos;
        });
        Run(1);
        Assert.InRange(barge.aside.Y, 0, 1.3f);
    }

    [Fact]
    public void A_plane_that_leaves_moves_in_every_frame()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("Scout");
        var plane = Launch(0, 0);
        float last = 0;
        for (int frame = 0, left = 0; left < 40; frame++)
        {
            if (frame % 2 == 0)
                Run(Clock.Step);
            Battle.Update(Clock.Step / 2);
            float way = plane.model!.GetBodyPosition().Z - last;
            last += way;
            if (plane.isDead && left++ > 20)
                Assert.InRange(way, 0.1f, 0.14f);
        }
    }

    [Fact]
    public void The_rings_of_a_scanner_above_a_roof_lie_on_the_ground()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("ScannerSkill", ("House", 0, 0));
        var scanner = Launch(0, 0);
        RunUntil(() => scanner.position == scanner.reachPos);
        Run(1);
        Battle.Update(60); // a frame that leaves nothing to catch up on
        Assert.All(scanner.model!.muzzlePoint, static ring => Assert.Equal(0.06f, ring.Position.Y, 0.02f));
    }

    [Fact]
    public void A_barge_does_not_tell_what_the_fog_hides()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("Riflemen", ("HQ:10", 0, 0));
        var barge = Launch(0, 15);
        RunUntil(() =>
        {
            Assert.Equal(0, barge.aside.Y);
            return barge.position == barge.reachPos;
        });
    }

    [Fact]
    public void A_barge_that_is_shot_down_bursts_where_it_hovers_without_those_who_have_left()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("Riflemen", ("House", 0, -4));
        var barge = Launch(0, -5);
        var crew = barge.model!.Object.Find("body/crew")!;
        RunUntil(() => barge.position == barge.reachPos);
        Assert.True(crew.Active);
        Run(0.6f);
        Battle.Damage(barge, float.MaxValue);
        Run(2 * Clock.Step);
        var burst = ObjectHelper.FindAllActive<FxObject>().Single(static effect => effect.key == "wreck");
        Assert.Equal(Building(0).anchorPos.Y, burst.Object.Position.Y, 0.1f);
        Assert.False(crew.Active);
    }

    [Fact]
    public void A_barge_hovers_above_the_soldiers_where_it_lands()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("Riflemen");
        Dummy(0, -4);
        var barge = Launch(0, -4);
        RunUntil(() => barge.position == barge.reachPos);
        Assert.InRange(barge.aside.Y, 1.1f, 1.3f);
    }

    [Fact]
    public void A_barge_hovers_above_the_house_on_which_it_lands()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("Riflemen", ("House", 0, -4));
        var barge = Launch(0, -5);
        RunUntil(() => barge.position == barge.reachPos);
        Assert.Equal(Building(0).anchorPos.Y, barge.aside.Y, 0.1f);
    }

    [Fact]
    public void A_rocket_hits_the_barge_where_it_hovers()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("Riflemen:10", ("Launcher", 0, 0));
        Dummy(0, -8);
        var barge = Launch(0, -8);
        RunUntil(() => barge.position == barge.reachPos);
        AmmoActorHoming? rocket = null;
        RunUntil(() => (rocket = Battle.actors.OfType<AmmoActorHoming>().FirstOrDefault(shot => shot.isAlive)) is not null);
        RunUntil(() => rocket!.isDead);
        Assert.InRange(barge.aside.Y, 1.1f, 1.3f);
        Assert.Equal(barge.aside.Y, rocket!.aside.Y, 0.1f);
    }
}
