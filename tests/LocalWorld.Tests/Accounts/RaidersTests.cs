/*
 * Checks how raids that fall due during an absence are fought by the server and shown at a later
 * login. The constructor puts the world on the real clock and leaves a level 11 player whose town
 * a neighbour means to raid. A test then skips five days, gives the order fought, and looks at the
 * battleRecords that LogIn returns.
 */
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests that on the system's clock no login waits for a raid: it is fought beforehand, or not at all.</summary>
public sealed class RaidersTests : IDisposable
{
    readonly TestWorld world = new("town=Dagny", "level=4");

    public RaidersTests()
    {
        world.Restart(new SystemClock());
        world.Me.LogIn();
        world.Host.Order("level=11");
        world.Me.LogIn(); // a neighbour plans to come in a day or two
    }

    public void Dispose() => world.Dispose();

    void StayAway() => world.Host.Order("skip=5d", "fought");

    [Fact]
    public void A_start_of_the_server_fights_what_is_due()
    {
        world.Host.Order("skip=5d");
        world.Restart(new SystemClock());
        world.Host.Order("fought");
        Assert.Single(world.Me.LogIn().battleRecords);
    }

    [Fact]
    public void A_raid_that_was_fought_meanwhile_is_booked_with_the_login_and_not_before()
    {
        string books = world.Books;
        StayAway();
        Assert.Equal(books, world.Books);
        var state = world.Me.LogIn();
        Assert.Equal((state.damagedBattleSession, "D"), state.battleRecords.Select(raid => (raid.bsk, raid.att)).Single()!);
        Assert.Single(world.Me.LogIn().battleRecords);
        Assert.Empty(world.Log);
    }

    [Fact]
    public void A_player_who_is_back_first_is_spared_until_the_next_absence()
    {
        File.WriteAllText(Path.Combine(world.Folder, "orders.txt"), "skip=5d"); // they pass with the login itself
        Assert.Empty(world.Me.LogIn().battleRecords);
        world.Host.Order("fought");
        Assert.Empty(world.Me.LogIn().battleRecords);
        StayAway();
        Assert.Single(world.Me.LogIn().battleRecords);
    }

    [Fact]
    public void A_raid_on_a_town_that_has_changed_since_does_not_count()
    {
        StayAway();
        // The skip moved the server on by five days, so the caller's own time must follow before
        // it dates a harvest. That harvest changes the town after the raid was fought, so the
        // login brings no record and the gold stays at what the harvest left.
        world.Me.Now += 5 * 86400;
        long mill = world.Building(TestWorld.GoldMill).uid;
        int gold = world.Me.Do(new Packet.Harvest.ReqBuilding { BIDS = [mill], TIMES = [world.Me.Now] }).money.gold;
        var state = world.Me.LogIn();
        Assert.Equal((0, gold), (state.battleRecords.Length, state.money.gold));
    }
}
