using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Tests that soldiers, who are simulated shoulder to shoulder, are displayed apart.</summary>
public sealed class UnitSpacingTests
{
    /// <summary>A figure's width; a little of it may overlap.</summary>
    const float Width = 0.95f, Overlap = 0.1f;

    static List<UnitActor> Units => Attack.units;

    /// <summary>Sets soldiers down half a tile apart, who then stay where they are.</summary>
    static void DropRow(int count)
    {
        for (int i = 0; i < count; i++)
            Battle.DropUnit(Row<UnitData>("Lancer").id, 6, 0, At(-10, -10) + Vector3.UnitX * (i * Map.Move2Pos));
        foreach (var unit in Units)
            unit.AddAffect(AffectOf("Stunned"), 0, false, 0);
    }

    static float Gap(Actor one, Actor other) => Math.DistanceOnYFlat(one.shownPosition, other.shownPosition);

    static float LeastGap() =>
        Units.SelectMany(one => Units.Where(other => other != one).Select(other => Gap(one, other))).Min();

    /// <summary>Whether a place is open, or right beside open ground: soldiers may cut corners a little.</summary>
    static bool IsNearlyOpen(Vector3 at) => Array.Exists<Vector3>(
        [default, Vector3.UnitX, -Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ],
        way => Battle.map!.GetMoveTile(at + way * 0.15f) is { enable: true });

    [Fact]
    public void A_row_steps_apart_and_then_stands_still()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("");
        DropRow(6);
        Run(5);
        Assert.True(LeastGap() > Width - Overlap, $"Two are displayed {LeastGap()} apart.");
        Vector3[] Shown() => [.. Units.Select(unit => unit.shownPosition)];
        var settled = Shown();
        Run(2);
        Assert.Equal(settled, Shown());

        Units[2].Destruct(); // the others may use his room, but do not rush into it
        for (int i = 0; i < 100; i++)
        {
            var before = Shown();
            Run(Clock.Step);
            if (before.Length == Units.Count)
                Assert.All(before.Zip(Shown()), pair => Assert.InRange(Vector3.Distance(pair.First, pair.Second), 0, 0.03f));
        }
    }

    [Fact]
    public void In_a_siege_nobody_is_displayed_in_a_wall_or_far_away()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Build(new Skirmish("Crater_4", 10, "Riflemen:10", "Rocketeers:10").Build());
        var captain = new Captain(Battle);
        int simulated = 0, displayed = 0;
        Skirmish.Fight(() =>
        {
            captain.Act();
            for (int i = 0; i < Units.Count; i++)
            {
                var (unit, shown) = (Units[i], Units[i].shownPosition);
                Assert.True(Math.DistanceOnYFlat(unit.position, shown) < 1.2f);
                Assert.True(IsNearlyOpen(shown) || !IsNearlyOpen(unit.position), $"Step {Battle.frames}: {shown}");
                for (int j = 0; j < i; j++)
                {
                    simulated += Math.DistanceOnYFlat(unit.position, Units[j].position) < 0.7f ? 1 : 0;
                    displayed += Gap(unit, Units[j]) < 0.7f ? 1 : 0;
                }
            }
        });
        Assert.True(displayed * 3 < simulated, $"Of {simulated} who stand in one another {displayed} are left.");
    }

    [Fact]
    public void A_shot_leaves_from_the_displayed_soldier_and_hits_the_displayed_one()
    {
        using var test = new TestBattle(hasPicture: true);
        test.Begin("", ("Tower", 0, 0));
        Battle.UncoverAll();
        var soldier = Drop("Rifleman", 0, -4);
        AmmoActor? from = null, at = null;
        RunUntil(() =>
        {
            soldier.aside = new Vector3(0.5f, 0, 0);
            soldier.SetHP(soldier.maxHP, true);
            var shots = Battle.actors.OfType<AmmoActor>().Where(shot => shot.isAlive).ToList();
            from ??= shots.Find(shot => shot.team == OrvoC.Team.Attack);
            at ??= shots.Find(shot => shot.team == OrvoC.Team.Defense);
            return from is not null && at is not null;
        });
        Assert.Equal(0.5f, from!.aside.X);
        RunUntil(() => at!.isDead);
        Assert.Equal(0.5f, at!.aside.X, 0.1f);
    }
}
