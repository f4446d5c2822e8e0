/*
 * Puts single defences before soldiers that stand still, walkers or aircraft, runs the battle, and
 * reads the outcome from the health lost or from the list of hits. Expected damage and charge time
 * come from the building's own data row, so the tests hold when the balance changes. Several tests
 * keep a defence under construction while its victims take their places, since it does nothing
 * until that flag is cleared. The last test needs no battle and checks the geometry of a range
 * alone.
 */
using System.Numerics;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Each defence does what its card says.</summary>
public sealed class DefenceTests : IDisposable
{
    readonly TestBattle test = new();

    public void Dispose() => test.Dispose();

    /// <summary>
    /// Read anew from the first building of the current battle, so it has a meaning only after
    /// Begin and follows its level.
    /// </summary>
    static float Damage => Building(0).buildingData.damage;

    [Fact]
    public void Who_reaches_whom()
    {
        (string Name, int Distance, bool Ground, bool Air)[] table =
        [
            ("Tower", 3, true, true), ("Tower", 8, true, true), ("Tower", 11, false, false),
            ("Gun", 3, false, false), ("Gun", 5, true, false), ("Gun", 12, true, false), ("Gun", 14, false, false),
            ("Coil", 7, true, false), ("Coil", 10, false, false),
            ("Launcher", 5, false, true), ("Launcher", 13, false, true), ("Launcher", 15, false, false),
        ];
        // Each row is rebuilt from two fresh battles, one with a victim on the ground and one in
        // the air, and compared with itself, so a failure shows the row that differs.
        Assert.Equal(table, table.Select(
            row => (row.Name, row.Distance, Hits(row.Name, row.Distance, false), Hits(row.Name, row.Distance, true))));

        bool Hits(string name, int distance, bool inTheAir)
        {
            test.Begin("Drone:10", (name, 0, 0));
            // Construction keeps the defence idle until the victim is in place; otherwise an
            // aircraft could be hit on its way, at another distance than the row states.
            Building(0).invincible = Building(0).construction = true;
            FSMActor victim = inTheAir ? Launch(0, -distance) : Dummy(0, -distance);
            // A soldier is in place at once, but an aircraft only when onReached fires. For a
            // soldier the cast below gives null and the subscription is skipped.
            bool isThere = !inTheAir;
            (victim as AircraftActor)?.onReached += _ => isThere = true;
            RunUntil(() => isThere);
            victim.AddAffect(AffectOf("Stunned"), 0, false, 0);
            Building(0).construction = false;
            Run(8);
            return Lost(victim) > 0;
        }
    }

    [Fact]
    public void Each_hits_as_hard_and_as_often_as_its_row_says_and_gives_itself_away()
    {
        foreach (string name in (string[])["Tower", "Gun", "Coil"])
        {
            test.Begin("", (name + ":3", 0, 0));
            var row = Building(0).buildingData;
            // Seven away is within reach of all three defences, going by the table of reaches
            // above.
            var victim = Dummy(0, -7);
            Run(4);
            var hits = HitsOn(victim);
            RunUntil(() => hits.Count == 6);
            Assert.All(hits, hit => Assert.Equal(row.damage, hit.Damage, 0.01));
            // Six hits enclose five intervals, hence the division by 5.
            Assert.Equal(row.chargeTime, (hits[5].Time - hits[0].Time) / 5, 0.05);
            Assert.False(Building(0).covered);
        }
    }

    [Fact]
    public void Gun_hurts_all_who_stand_together()
    {
        test.Begin("", ("Gun", 0, 0));
        Building(0).construction = true;
        // The first two stand 1 apart and the third 6 away. Both neighbours must lose the full
        // damage, not a share of it, and the third nothing.
        UnitActor[] troops = [Dummy(0, -8), Dummy(1, -8), Dummy(6, -8)];
        Building(0).construction = false;
        RunUntil(() => Lost(troops[0]) > 0);
        Assert.Equal([Damage, Damage, 0], troops.Select(Lost));
    }

    [Fact]
    public void Coil_strikes_three_at_once()
    {
        test.Begin("", ("Coil", 0, 0));
        Building(0).construction = true;
        // All five are about 7 away, within the coil's reach, so only its limit of three can spare
        // two of them.
        UnitActor[] troops = [Dummy(0, -7), Dummy(2, -7), Dummy(-2, -7), Dummy(7, 0), Dummy(-7, 0)];
        Assert.All(troops, unit => Assert.Equal(0, Lost(unit))); // one that is being built does nothing
        Building(0).construction = false;
        RunUntil(() => troops.Any(unit => Lost(unit) > 0));
        // The extra half second lets the other strikes land after the first, and would also show a
        // fourth victim. The losses are sorted because it does not matter which three are struck.
        Run(0.5f);
        Assert.Equal([0, 0, Damage, Damage, Damage], troops.Select(Lost).Order());
    }

    [Fact]
    public void Launcher_rockets_find_every_kind_of_plane_from_every_side()
    {
        foreach (string card in (string[])["Drone:10", "Bomber:8", "Riflemen:10"])
        {
            foreach (var (x, y) in new[] { (0, -4), (6, 0), (-5, 5), (0, 9) })
            {
                test.Begin(card, ("Launcher", 0, 0));
                Building(0).invincible = true;
                var hits = HitsOn(Launch(x, y));
                Run(12);
                // One hit of exactly the launcher's damage is enough; the others in the list are
                // not judged.
                Assert.True(hits.Exists(hit => hit.Damage == Damage), $"{card} at {x}, {y}");
            }
        }
    }

    [Fact]
    public void Mine_sleeps_until_somebody_steps_on_it_and_counts_for_nothing()
    {
        test.Begin("", ("Mine", 0, -4), ("GoldStore:10", 0, 10));
        var (walker, bystander) = (Drop("Rifleman", 0, -12), Dummy(3, -4));
        RunUntil(() => Building(0).isDead);
        // The mine is dead first and its blast follows: RunUntil returns the time that passes
        // until the walker is hurt, about 0.6.
        Assert.Equal(0.6, RunUntil(() => Lost(walker) > 0), 0.07);
        Assert.Equal((Damage, 0), (Lost(walker), Lost(bystander)));
        // The mine has fallen, yet the count of destroyed buildings stays at 0.
        Assert.Equal((2, 0), (Defence.totalBuildingCount, Defence.destroyedBuildingCount));
    }

    [Fact]
    public void Ranges_are_rings_and_fans()
    {
        (float Angle, float X, float Z, bool IsIn)[] table =
        [
            (0, 0, 2, false), (0, 0, 2.01f, true), (0, 6, 8, true), (0, 6, 8.01f, false), (360, -5, 0, true),
            (90, 0, -5, true), (90, 3.9f, -4, true), (90, -3.9f, -4, true), (90, 4.1f, -4, false), (90, 0, 5, false),
        ];
        // The inner radius is outside and the outer one inside: 2 is out, 2.01 is in, and (6, 8),
        // exactly 10 away, is in. Angles 0 and 360 both mean a full ring. A fan of 90 opens 45
        // degrees to each side of negative Z, so 3.9 across at 4 ahead is in and 4.1 is out. The
        // height of 30 must not count.
        Assert.All(
            table, row => Assert.Equal(row.IsIn, new DefenseRange(2, 10, row.Angle).Contains(new Vector3(row.X, 30, row.Z))));
    }
}
