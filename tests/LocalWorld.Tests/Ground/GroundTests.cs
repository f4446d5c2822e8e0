/*
 * Checks the ground that the features stand on: how rounds and seasons are counted, how world time
 * follows a wall clock that may be wrong, what the roster holds, and how an old database is taken
 * over. Times are whole seconds, which At makes from dates. A test gets its own world from the
 * field initializer and may restart it; StartAt does so with a clock that stands still, so that
 * the time in the login answer comes from the world's reckoning alone.
 */
using Microsoft.Data.Sqlite;
using Orvo.Game;
using Orvo.Runtime;
using static Orvo.LocalWorld.Calendar;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests what all features are based on: the calendar, the clock, the computer's captains and the database.</summary>
public sealed class GroundTests : IDisposable
{
    const long Year = 365 * Day;

    readonly TestWorld world = new();

    Caller Me => world.Me;

    public void Dispose() => world.Dispose();

    static long At(string date) => NetTimer.ToSec(DateTime.Parse(date));

    /// <summary>
    /// A season is four weeks from the Monday on or before the birth: a world born on Thursday, 1
    /// January 2026 counts from 29 December, and its second season begins on 26 January. The fourth
    /// round ends at 22:00 on Sunday, two hours before the season does, and in these hours the
    /// season is closed but still the current one. On 1 January 2040, 5,116 days have passed: 182
    /// full seasons and 20 days, so it is season 183, round 3.
    /// </summary>
    [Theory]
    [InlineData("2025-12-29 00:00", 1, 1, "2026-01-05 00:00", true)]
    [InlineData("2026-01-25 21:59", 1, 4, "2026-01-25 22:00", true)]
    [InlineData("2026-01-25 23:59", 1, 4, "2026-01-25 22:00", false)]
    [InlineData("2026-01-26 00:00", 2, 1, "2026-02-02 00:00", true)]
    [InlineData("2040-01-01 00:00", 183, 3, "2040-01-02 00:00", true)]
    public void Seasons_count_from_the_birth_of_the_world(string date, int season, int number, string end, bool isOpen)
    {
        var calendar = new Calendar(born: At("2026-01-01 12:00"));
        var round = calendar.RoundAt(At(date));
        Assert.Equal(
            (season, number, At(end), isOpen), (round.Season.Number, round.Number, round.Ends, round.Season.IsOpenAt(At(date))));
        // A round's id must lead back to the same round, and the next id to the round that
        // follows, also across the end of a season.
        Assert.Equal((round, round.Next), (calendar.Round(round.Id), calendar.Round(round.Id + 1)));
    }

    /// <summary>
    /// skip=season stops when the season closes, at 22:00 on its last Sunday, not when the next one
    /// opens. The fourth round has ended by then, so a skip=round from there goes to the end of the
    /// next season's first round, on 2 February. A date in the past changes nothing: time does not
    /// go back.
    /// </summary>
    [Theory]
    [InlineData("skip=round", "2026-01-05 00:00")]
    [InlineData("skip=season skip=round", "2026-02-02 00:00")]
    [InlineData("skip=season skip=season", "2026-02-22 22:00")]
    [InlineData("date=2035-06-15 date=2030-01-01", "2035-06-15 00:00")]
    public void Orders_move_time_on_to_a_date(string orders, string date)
    {
        world.Host.Order(orders.Split(' '));
        Assert.Equal(At(date), Me.LogIn().now);
    }

    [Fact]
    public void Orders_can_mean_another_player()
    {
        // The login of a second player makes orders mean that one. "as=" turns them back to the
        // first, whose gold is then read.
        world.NewCaller().LogIn();
        world.Host.Order("as=Captain1001", "gold=7");
        Assert.Equal(7, Me.Do(new Packet.Account.ReqUserInfo()).money.gold);
    }

    /// <summary>
    /// World time does not go back with the clock; it goes on by what the clock gains from one
    /// start to the next. The clock falls from a year ahead to one hour after today, and the world
    /// stands still. Then the clock gains eight hours, from 1 to 9, and so does the world.
    /// </summary>
    [Fact]
    public void Time_passes_between_starts_after_one_start_a_year_ahead()
    {
        long today = Me.Now;
        Assert.Equal(today + Year, StartAt(today + Year));
        Assert.Equal(today + Year, StartAt(today + Hour));
        Assert.Equal(today + Year + 8 * Hour, StartAt(today + 9 * Hour));
    }

    [Fact]
    public void A_clock_that_is_put_right_during_play_does_not_throw_the_world_forward()
    {
        long today = Me.Now;
        var clock = new WallClock(today - Year);
        world.Restart(clock);
        Assert.Equal(today, Me.LogIn().now);
        world.Host.Order("skip=1h");
        clock.Set(today + Minute);
        // The clock has leapt by a year and a minute, but the world goes on by the minute alone.
        // The hour that was skipped by order stays on top, here and after the restart.
        Assert.Equal(today + Minute + Hour, Me.LogIn().now);
        Assert.Equal(today + Day + Hour, StartAt(today + Day));
    }

    [Fact]
    public void A_clock_that_is_put_nearly_right_does_not_throw_the_world_forward_either()
    {
        long today = Me.Now;
        Assert.Equal(today, StartAt(today - 20 * Year));
        Assert.Equal(today, StartAt(today - 9 * Hour)); // set by hand, in the wrong time zone
        // The leap of nearly twenty years in the start before this one was taken as a correction
        // and added nothing. From then on the clock counts again, although it is still hours
        // behind: one hour on the clock is one hour in the world.
        Assert.Equal(today + Hour, StartAt(today - 8 * Hour));
    }

    [Fact]
    public void A_town_is_harvested_and_built_after_January_2038()
    {
        // Seconds since 1970 no longer fit a signed 32-bit number at this date, so a time that is
        // cut to an int anywhere on the way would come back wrong.
        world.Host.Order("date=2040-03-01");
        Me.LogIn();
        long mill = world.Building(TestWorld.Sawmill).uid;
        var harvest = Me.Do(new Packet.Harvest.ReqBuilding { BIDS = [mill], TIMES = [Me.Now] });
        Assert.Equal(Me.Now, harvest.harvests[0].building.harvest);
        var hq = world.Building(TestWorld.HQ);
        var upgrade = new Packet.Building.ReqUpgrade { BID = hq.uid, money = TownRules.NextData(hq)!.buildCost.ToMoney() };
        Assert.Equal(Me.Now, new OwnBuildingInfo(Me.Do(upgrade).building).buildStartTime);
    }

    [Fact]
    public void Every_captain_has_a_marked_name_of_his_own_and_a_town_that_fits() => world.Host.Inspect(realm =>
    {
        var captains = realm.Roster.Captains;
        Assert.Equal(Enumerable.Range(101, 120), captains.Select(captain => (int)realm.Roster.Find(captain.Uid)!.Uid));
        Assert.Equal([3, 3, 4, 5, 5, 6, 7, 8, 9, 10], realm.Roster.Crew(11).Select(captain => captain.Lighthouse));
        Islander[] all = [.. captains, .. realm.Lands.Neighbours];
        Assert.Distinct(all.Select(each => each.Name));
        Assert.All(captains, captain => Assert.Matches(@"^[A-Za-z]{2,7} \(AI\)$", captain.Name));
        Assert.All(all, each => Assert.True(TownRules.Fits(
            each.Buildings.Select(building => (building.centerPosition, building.data.gridSize)), realm.Lands.Home,
            each.Cleared.ToHashSet()), each.Name));
        // The 120 captains share 80 layouts, told apart by the positions of their buildings.
        Assert.Equal(80, captains.DistinctBy(each => string.Join(' ', each.Buildings.Select(b => b.centerPosition))).Count());
        return Assert.IsType<PlayerIslander>(realm.Roster.Find(1001));
    });

    [Fact]
    public void A_captain_plays_once_a_day_and_doubles_his_points_in_a_season() => world.Host.Inspect(realm =>
    {
        var (captain, season) = (realm.Roster.Captains[^1], realm.Calendar.Season(3));
        int[] points = [.. Enumerable.Range(0, 28).Select(day => captain.TierPoints(realm.Calendar, season.Opens + day * Day))];
        // Sorting and removing duplicates must change nothing, which means that the points grow on
        // each of the 28 days.
        Assert.Equal(points.Order().Distinct(), points);
        Assert.InRange(points[^1], 5000 * captain.Skill * 0.85, 5000 * captain.Skill * 1.15);
        // The last day has twice the points of the first, or one more through rounding.
        Assert.InRange(points[^1] - 2 * points[0], 0, 1);
        long seen = captain.LastSeen(season.Opens);
        // The time last seen holds for a full day less a second and then moves on by exactly one
        // day.
        Assert.Equal((seen, seen + Day), (captain.LastSeen(seen + Day - 1), captain.LastSeen(seen + Day)));
        return seen;
    });

    [Fact]
    public void A_database_of_the_first_version_keeps_its_towns()
    {
        world.Restart();
        string file = Path.Combine(world.Folder, "accounts.db");
        Array.ForEach(Directory.GetFiles(world.Folder), File.Delete);
        // Without pooling the file is let go when the connection is disposed, before the login
        // makes the world open it.
        using (var database = new SqliteConnection($"Data Source={file};Pooling=False"))
        {
            database.Open();
            using var script = database.CreateCommand();
            using var text = new StreamReader(typeof(GroundTests).Assembly.GetManifestResourceStream("accounts-1.sql")!);
            // The script has a placeholder for the digest of the guest id. With this caller's
            // digest in its place, the login finds the old account instead of founding a new one.
            script.CommandText = text.ReadToEnd().Replace("GUEST_DIGEST", Secrets.Digest(Me.GuestId));
            script.ExecuteNonQuery();
        }
        var state = Me.LogIn();
        Assert.Equal(("Amber", 4321, 4), (state.account.nick, state.money.gold, state.buildings.Length));
        // The old database knows no birth of the world, so the calendar starts with this login.
        Assert.Equal(state.now, world.Host.Inspect(realm => realm.Calendar.Born));
        Assert.Empty(world.Log);
    }

    long StartAt(long time)
    {
        world.Restart(new WallClock(time));
        return Me.LogIn().now;
    }

    /// <summary>A clock that the world takes for a real one, and that moves only when it is set.</summary>
    sealed class WallClock : Clock
    {
        public WallClock(long time) => Set(time);

        public void Set(long time) => UtcNow = NetTimer.ToDate(time);

        /// <summary>
        /// No time passes by itself, so the exact comparisons of seconds in the tests hold however
        /// long a test takes.
        /// </summary>
        protected override double Pass() => 0;

        protected override DateTime ReadUtc() => UtcNow;
    }
}
