/*
 * Checks the rules of scoring, partly by calling them with plain numbers and partly by damaging
 * buildings in a running battle and reading stars, loot and clock after each blow. Damage is dealt
 * directly, without cards or soldiers, so the order of the blows decides the outcome. Begin adds
 * one building of its own after those listed, which is why a battle with three listed ones also
 * has Building(3).
 */
using static Orvo.Game.ARMS_LIMIT_TYPE;
using static Orvo.Game.StageLimiter.CheckResult;
using static Orvo.Fixtures.TestBattle;

namespace Orvo.Game.Tests;

/// <summary>Tests the stars, loot, time and limits of a battle.</summary>
public sealed class ScoreTests : IDisposable
{
    readonly TestBattle test = new();

    public void Dispose() => test.Dispose();

    /// <summary>
    /// The damage is far above the health of these buildings, so one blow is enough.
    /// </summary>
    static void Fell(int index) => Battle.Damage(Building(index), 1e6f);

    [Fact]
    public void Stars_by_destruction_and_by_loot()
    {
        (int Down, int Of, bool HQ, int Stars)[] destruction =
        [
            (0, 9, false, 0), (4, 9, false, 0), (5, 9, false, 1), (4, 8, false, 1),
            (1, 9, true, 1), (8, 9, true, 2), (9, 9, true, 3),
        ];
        // One star is for half of the buildings, one for the headquarters and one for all. 4 of 9
        // is less than half and gives none, 4 of 8 is exactly half and gives one.
        Assert.All(destruction, row => Assert.Equal(row.Stars, BattleRules.StarsOfDestruction(row.Down, row.Of, row.HQ)));
        (int Taken, int Of, int Stars)[] loot =
        [
            (0, 1000, 0), (299, 1000, 0), (300, 1000, 1), (599, 1000, 1),
            (600, 1000, 2), (899, 1000, 2), (900, 1000, 3), (0, 0, 0),
        ];
        // The stars come at 30, 60 and 90 percent, each bound included: 299 of 1000 gives none,
        // 300 gives one. A town with nothing to take gives none.
        Assert.All(loot, row => Assert.Equal(row.Stars, BattleSupervisor.StarsOfPillage(row.Taken, row.Of)));
    }

    [Fact]
    public void Round_points_for_a_star_replace_those_of_the_star_before()
    {
        test.Begin("", null, OrvoC.BattleType.Ranked, ("HQ", 0, 0), ("Tower", 6, 0), ("Tower", -6, 0));
        // With the added building there are four, so two towers make half and bring the first
        // star. The headquarters brings the second, and the points must then be those of two stars
        // alone, not the sum.
        Fell(1);
        Fell(2);
        Assert.Equal((1, Constants.RANK_SCORE_STAR[0]), Score());
        Fell(0);
        Assert.Equal((2, Constants.RANK_SCORE_STAR[1]), Score());

        static (int, int) Score() => (Battle.gainedStarPoint, Battle.gainedRoundPoint[(int)OrvoC.BattleRoundPointType.Star]);
    }

    [Fact]
    public void Fallen_buildings_bring_time_points_and_stars_and_the_last_one_the_end()
    {
        test.Begin("", ("HQ", 0, 0), ("Tower", 6, 0), ("Tower", -6, 0));
        OrvoC.BattleEndType? end = null;
        Battle.StartPlaying(type => end = type, null);
        // Starting from zero makes the points that a ruin brings visible.
        Attack.battlePoint = 0;
        Fell(1);
        // The tower brings 2 seconds and 2 points. The lazy clock stays at 120 until
        // PushLazyPlayTime hands over the 2 seconds. One ruin of four is no star yet.
        Assert.Equal(
            (122, 120, 2, 0), (Battle.remainPlayTime, Battle.lazyRemainPlayTime, Attack.battlePoint, Battle.gainedStarPoint));
        Assert.Equal((2, 122), (Battle.PushLazyPlayTime(), Battle.lazyRemainPlayTime));
        // A fallen building also hurts the headquarters, by 100 or by 8 percent of its full
        // health, whichever is less.
        Assert.Equal(MathF.Min(0.2f * 500, 0.08f * Building(0).maxHP), Lost(Building(0)), 0.01);
        Fell(2);
        Assert.Equal((1, true), (Battle.gainedStarPoint, Building(3).covered));
        Fell(0);
        // The fall of the headquarters uncovers the building that is left, but the battle goes on
        // until that one falls too.
        Assert.Equal((2, false, null), (Battle.gainedStarPoint, Building(3).covered, end));
        Fell(3);
        Assert.Equal((3, false, OrvoC.BattleEndType.Normal), (Battle.gainedStarPoint, Battle.isPlaying, end));
    }

    [Fact]
    public void Clock_never_shows_more_than_three_minutes_and_other_ruins_never_fell_the_headquarters()
    {
        // The towers stand in three rows of 14, 3 apart: x runs from -21 to 18, and z is 0, 3 or
        // 6.
        test.Begin("", [("HQ", 0, -12), .. Enumerable.Range(0, 42).Select(i => ("Tower:9", i % 14 * 3 - 21, i / 14 * 3))]);
        for (int i = 1; i <= 42; i++)
            Fell(i);
        // However many ruins hurt it, the headquarters keeps a fifth of its health.
        Assert.Equal(0.2, Building(0).hp / Building(0).maxHP, 0.0001);
        // At 2 seconds for each tower the clock would reach 120 + 84 = 204, but it is held at 180.
        // The limit of 300 leaves room to notice a longer battle.
        Assert.Equal(180, RunUntil(() => !Battle.isPlaying, most: 300), 0.1);
    }

    [Fact]
    public void Loot_comes_with_each_hit_in_whole_pieces_and_ends_a_raid()
    {
        test.Begin("", defender =>
        {
            (defender.buildings[0].pillagableRes, defender.buildings[1].pillagableRes) = ([700, 0, 0], [0, 300, 0]);
            // The total of the town must match the sum over its buildings, because the stars are
            // reckoned from it.
            defender.pillagableRes = [700, 300, 0];
        }, OrvoC.BattleType.Plunder, ("GoldStore", 0, 0), ("WoodStore", 6, 0));
        (int Building, float Share, int Gold, int Wood, int Stars)[] hits =
        [
            (0, 0.001f, 0, 0, 0), (0, 0.001f, 1, 0, 0), (0, 0.499f, 350, 0, 1), (1, 2, 350, 300, 2), (0, 0.4f, 630, 300, 3),
        ];
        // Shares add up before they are rounded down. Of 700 gold, 0.001 gives 0.7, so nothing;
        // the second hit makes 1.4, so 1; the third 350.7, so 350. A blow of twice the health
        // takes no more than the 300 wood. The last hit makes 630 + 300 = 930 of 1000, which is
        // over 90 percent and ends the raid.
        foreach (var (index, share, gold, wood, stars) in hits)
        {
            Assert.True(Battle.isPlaying);
            Battle.Damage(Building(index), share * Building(index).maxHP);
            Assert.Equal((gold, wood, stars), (Defence.pillaged[0], Defence.pillaged[1], Battle.gainedStarPoint));
        }
        Assert.False(Battle.isPlaying);
    }

    [Fact]
    public void Raid_that_ends_before_a_building_has_fallen_shows_the_plundered_one()
    {
        test.Begin("", defender => defender.buildings[0].pillagableRes = defender.pillagableRes = [700, 0, 0],
            OrvoC.BattleType.Plunder, ("HQ", 0, 0));
        // 95 percent of the health takes 665 of 700, enough for the third star, so the raid ends
        // while the building still stands.
        Battle.Damage(Building(0), 0.95f * Building(0).maxHP);
        Assert.Equal((false, Building(0).position), (Battle.isPlaying, Battle.lastEventPosition));
    }

    [Fact]
    public void Time_scale_changes_how_many_steps_are_taken()
    {
        test.Begin("");
        // Run(2) takes 100 steps at normal speed, 50 a second. The margin of one step allows for a
        // remainder carried over from the run before.
        foreach (var (scale, steps) in new[] { (1, 100), (4, 400), (0.5f, 50), (0, 0) })
        {
            int before = Battle.frames;
            Battle.timeScale = scale;
            Run(2);
            Assert.InRange(Battle.frames - before, steps - 1, steps + 1);
        }
    }

    [Fact]
    public void What_stages_ask_of_a_deck()
    {
        (ARMS_LIMIT_TYPE Type, string Values, string Deck, StageLimiter.CheckResult Result)[] table =
        [
            (NONE, "", "Rocket", NoProblem), (NONE, "", "", NotMeetCondition),
            (ONLY_USE_ARMS_GROUP, "ARMS_MISSILE", "Rocket Cruise", NoProblem),
            (ONLY_USE_ARMS_GROUP, "ARMS_MISSILE", "Rocket Drone", ContainDiableArms),
            (ONLY_USE_ARMS_GROUP, "ARMS_MISSILE,ARMS_AIR_UNIT", "Riflemen", NotMeetCondition),
            (ONLY_USE_ARMS_ID, "2001,2000", "Drone Cruise", ContainDiableArms),
            (UNABLE_ARMS_GROUP, "ARMS_AIR_UNIT", "Rocket Riflemen", NoProblem),
            (UNABLE_ARMS_ID, "2001", "Rocket Riflemen", ContainDiableArms), (UNABLE_ARMS_ID, "2001", "Rocket", NotMeetCondition),
            (INCLUDE_ARMS_GROUP, "ARMS_MISSILE", "Rocket Drone", NoProblem),
            (INCLUDE_ARMS_GROUP, "ARMS_MISSILE", "Drone", NotMeetCondition),
            (INCLUDE_ARMS_ID, "2001,2000", "Rocket Cruise", NotMeetCondition),
            (INCLUDE_ARMS_ID, "2001,2000", "Drone Rocket Cruise", NoProblem),
        ];
        // A deck with some barred cards beside allowed ones gives ContainDiableArms; one that is
        // empty or has only barred cards gives NotMeetCondition. To include a group, one card of
        // it is enough, but listed ids must all be there: Rocket and Cruise without the Drone
        // fail. Empty entries are removed so that "" becomes an empty deck and not a card without
        // a name.
        Assert.All(table, row => Assert.Equal(
            row.Result,
            new StageLimiter(new WorldmapData { armsLimitType1 = row.Type, armsLimitValue1 = row.Values })
                .Check([.. row.Deck.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(name => Row<AircraftData>(name))])));
    }
}
