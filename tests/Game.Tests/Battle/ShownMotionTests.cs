using System.Numerics;
using Orvo.Runtime;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Tests that nothing on the screen jumps, whatever meets in a battle.</summary>
public sealed class ShownMotionTests
{
    /// <summary>
    /// What is watched of an actor, and how much its speed may change in a step: in tiles, or radians of a barrel. Null where any
    /// change is right, as with a warhead that bursts.
    /// </summary>
    static (Vector3 Shown, float Most)? Watched(Actor actor) => actor switch
    {
        UnitActor => (Math.ToVector3YFlat(actor.shownPosition), 0.2f),
        AircraftActor and not AircraftActorWarhead => (Vector3.UnitY * (actor.bodyPos + actor.aside).Y, 0.4f),
        BuildingActorGun => (Vector3.UnitY * MathF.Asin(actor.model!.GetMuzzleDir(0).Y), 0.25f),
        _ => null,
    };

    [Fact]
    public void Nothing_jumps_in_random_battles()
    {
        using var test = new TestBattle(hasPicture: true);
        List<string> jumps = [];
        string[] islands = Islands;
        for (uint number = 0; number < ReplayTests.Count; number++)
        {
            var chance = new RandomSource(number);
            var cards = Skirmish.ArmsOf(10).Select(static row => row.sid!).OrderBy(_ => chance.Next()).Take(6);
            test.Build(new Skirmish(islands[chance.Range(0, islands.Length)], 10, [.. cards]).Build());
            var captain = new Captain(Battle);
            Dictionary<ActorRef, (Vector3 Place, Vector3 Way)> last = [];
            Skirmish.Fight(() =>
            {
                captain.Act();
                Battle.Update(Clock.Step);
                foreach (var actor in Battle.actors)
                {
                    if (actor.actRef.isDestroyed || Watched(actor) is not var (now, most))
                        continue;
                    bool isKnown = last.TryGetValue(actor.actRef, out var before);
                    var way = isKnown ? now - before.Place : default;
                    if (Vector3.Distance(way, before.Way) > most)
                        jumps.Add($"Battle {number}, step {Battle.frames}: {actor.data.sid} {before.Place} to {now}");
                    last[actor.actRef] = (now, way);
                }
            });
        }
        Assert.True(jumps.Count == 0, $"{jumps.Count} jumps:\n" + string.Join('\n', jumps.Take(40)));
    }
}
