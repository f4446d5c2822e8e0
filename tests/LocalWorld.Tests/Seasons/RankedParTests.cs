/*
 * Plays computer captains' towns as ranked battles and compares the points of three-star victories
 * with the par of each league. The towns and pars are first read from the realm, then each
 * league's battles run in an arena of their own. Each league yields one share of its par, and the
 * mean of these shares decides the test.
 */
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>
/// Tests whether the computer's captains score in ranked battles what a player of their league would. It runs only when
/// "ORVO_RANKED=24" asks for so many battles in each league. Run it after a change of arms, defences or the battle's clock.
/// </summary>
public sealed class RankedParTests(ITestOutputHelper output)
{
    const int Lowest = 3, Highest = 10;

    [Fact]
    public async Task Par_is_what_a_clean_victory_brings()
    {
        string? asked = Environment.GetEnvironmentVariable("ORVO_RANKED");
        // An unset variable and one that is not a number both skip the test.
        Assert.SkipUnless(int.TryParse(asked, out int count), "ORVO_RANKED is not set.");
        using var world = new TestWorld();
        // The lists are completed inside Inspect, so the battles later work without reading the
        // realm. Take gives fewer towns where a league has fewer captains.
        var leagues = world.Host.Inspect(realm => Enumerable.Range(Lowest, Highest - Lowest + 1).Select(league => (
            League: league, Par: new Leagues(realm).ParOf(league),
            Towns: realm.Roster.Captains.Where(captain => captain.Lighthouse == league)
                .Select(captain => (captain.Buildings, captain.Cleared)).Take(count).ToList())).ToList());
        List<float> shares = [];
        foreach (var (league, par, towns) in leagues)
        {
            var scores = (await Arena.Open(new Log { Listener = world.Log.Add }, () => towns.Select((town, i) =>
            {
                // The town's index is the seed, so a repeated run starts its battles from the same
                // seeds.
                var skirmish = new Skirmish(Constants.DEFAULT_STAGE_FILENAME!, league)
                {
                    Type = OrvoC.BattleType.Ranked, Seed = i,
                };
                skirmish.Defender.SetOpenObstacleIDs(town.Cleared);
                skirmish.Defender.ClearBuildingInfos();
                foreach (var building in town.Buildings)
                    skirmish.Defender.Add_BuildingInfo(building.clone);
                var battle = Arena.Play(skirmish, float.MaxValue);
                // The points are copied because the score is used after the battle is released.
                var score = (Stars: battle.gainedStarPoint, Points: battle.gainedRoundPoint.ToArray());
                battle.Release();
                return score;
            }).ToList()))!;
            // Average throws on an empty list, so each league needs at least one victory with
            // three stars.
            var clean = scores.FindAll(score => score.Stars == 3);
            output.WriteLine($"League {league}: {clean.Count} of {scores.Count} clean, par {par}, points for "
                + string.Join(", ", Enum.GetValues<OrvoC.BattleRoundPointType>()
                    .Select(kind => $"{kind} {clean.Average(score => score.Points[(int)kind]):0}")));
            shares.Add((float)clean.Average(score => score.Points.Sum()) / par);
        }
        Assert.Empty(world.Log);
        // Leagues weigh the same and can balance each other: shares of 0.90 and 1.10 average 1.00
        // and pass.
        Assert.InRange(shares.Average(), 0.95, 1.05);
    }
}
