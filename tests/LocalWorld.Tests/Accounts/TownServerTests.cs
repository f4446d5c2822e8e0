/*
 * Plays the requests of a town against a local server and checks prices, times, places and
 * rewards. A test asks through Me, with Do for a request that must succeed and Ask for one whose
 * result code is examined, and then reads the answer or the server's own account. world.Host.Order
 * sets up stock or level and world.Wait moves the time on, so the order of these calls decides
 * what a request meets. The last two tests cover repeated requests and two hundred players at
 * once.
 */
using Orvo.Game;
using Orvo.Game.Net.Struct;
using static Orvo.Game.Packet.Building;
using static Orvo.Game.Packet.MapEditor;
using static Orvo.Game.Packet.Obstacle;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Fixtures.TestWorld;

namespace Orvo.LocalWorld.Tests;

public sealed class TownServerTests : IDisposable
{
    static readonly Money millCost = new(wood: 150), hqCost = new(400, 400);

    readonly TestWorld world = new();

    Caller Me => world.Me;

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Works for ReqBuild and the requests derived from it. Without a place it asks the world for
    /// free room; paid is sent as the client's claim, so that a test can offer too little.
    /// </summary>
    T Order<T>(uint id, Money paid, Point2? place = null) where T : ReqBuild, new()
    {
        var at = place ?? world.RoomFor(id);
        return new T { BIDX = id, X = at.x, Y = at.y, money = paid };
    }

    Packet.Harvest.AnsBuilding Harvest(uint id) =>
        Me.Do(new Packet.Harvest.ReqBuilding { BIDS = [world.Building(id).uid], TIMES = [Me.Now] });

    [Fact]
    public void A_building_is_paid_takes_its_time_and_brings_experience()
    {
        var begun = Me.Do(Order<ReqBuild>(GoldMill, millCost));
        // The mill costs 150 of 1000 wood, which leaves 850, and stays at level 0 until it is
        // confirmed. It takes 5 seconds: a confirmation after 4 is refused, and one second later
        // it succeeds and brings 12 experience. Confirming once more is an error.
        Assert.Equal((850, 0, Me.Now), (begun.money.wood, begun.building.lv, begun.building.upgrade));
        Assert.Equal(NOT_ENOUGH_OFFICE, Me.Ask(Order<ReqBuild>(Tower, new(150))).result);
        world.Wait(4);
        Assert.Equal(NOTYET_BUILD_TIME, Me.Ask(new ReqBuildConfirm { BIDS = begun.building.bid }).result);
        world.Wait(1);
        var done = Me.Do(new ReqBuildConfirm { BIDS = begun.building.bid });
        Assert.Equal((1, 12, Me.Now), (done.buildings[0].lv, done.level.total_exp, done.buildings[0].harvest));
        Assert.Equal(ERROR, Me.Ask(new ReqBuildConfirm { BIDS = begun.building.bid }).result);
        Assert.Equal(TOO_MANY_BUILDING, Me.Ask(Order<ReqBuild>(GoldMill, millCost)).result);
    }

    [Fact]
    public void A_building_that_stands_tells_the_achievement_that_counts_its_kind()
    {
        var row = DataHelper.GetBuildingData(Tower, 1)!;
        var begun = Me.Do(Order<ReqBuild>(Tower, ResHelper.Res2Money(row.buildCost)));
        world.Wait((long)row.buildTime);
        var told = Assert.Single(Me.Do(new ReqBuildConfirm { BIDS = begun.building.bid }).a_list);
        Assert.Equal((300, 1L), (told.idx, told.value));
    }

    /// <summary>
    /// The price is 150 wood, so 149 is one short, and a negative sum is refused as well. The row
    /// with int.MinValue and int.MaxValue checks that arithmetic on the coordinates does not
    /// overflow into a valid place.
    /// </summary>
    [Theory]
    [InlineData(GoldMill, 149, 1, 21, NOT_ENOUGH_MONEY)]
    [InlineData(GoldMill, -150, 1, 21, NOT_ENOUGH_MONEY)]
    [InlineData(GoldMill, 150, 1, 21, SUCCESS)]
    [InlineData(GoldMill, 150, 0, 21, ERROR)] // over the edge
    [InlineData(GoldMill, 150, 1, 20, ERROR)] // in the woods
    [InlineData(GoldMill, 150, 9, 27, ERROR)] // on the lighthouse
    [InlineData(GoldMill, 150, int.MinValue, int.MaxValue, ERROR)]
    [InlineData(Kiln, 150, 1, 21, REQUIRE_BUILDING)]
    [InlineData(Rocket, 150, 1, 21, ERROR)]
    public void Only_what_a_client_could_order_is_built(uint id, int wood, int x, int y, RESULT_CODE result) =>
        Assert.Equal(result, Me.Ask(Order<ReqBuild>(id, new(wood: wood), new Point2(x, y))).result);

    [Fact]
    public void Gems_pay_what_lacks_to_the_last_one()
    {
        world.Host.Order("wood=40");
        // The mill needs 150 wood and 40 are in stock, so gems are priced for the missing 110. One
        // gem less is refused; the exact sum uses up the wood and comes off the 50 gems in stock.
        int gems = ResHelper.GetRequiredGem(110, RESOURCE_TYPE.WOOD);
        Assert.Equal(NOT_ENOUGH_MONEY, Me.Ask(Order<ReqBuild>(GoldMill, millCost)).result);
        Assert.Equal(NOT_ENOUGH_MONEY, Me.Ask(Order<ReqBuildCash>(GoldMill, new(wood: 40, cash: gems - 1))).result);
        Assert.Equal(new(1000, 0, 0, 100, 50 - gems), Me.Do(Order<ReqBuildCash>(GoldMill, new(wood: 40, cash: gems))).money);
    }

    [Fact]
    public void Gems_that_lack_are_not_bought_with_gems()
    {
        const uint secondOffice = 21;
        world.Host.Order("town=OldHenk", "gems=10");
        // Offers what GetRequiredGem asks for 140 missing gems, with 10 in stock. Any refusal will
        // do here; what matters is that the 10 are still there afterwards.
        var paid = new Money(cash: ResHelper.GetRequiredGem(140, RESOURCE_TYPE.CASH));
        Assert.NotEqual(SUCCESS, Me.Ask(Order<ReqBuildCash>(secondOffice, paid)).result);
        Assert.Equal(10, world.Account.Stock[ResHelper.CASH]);
    }

    [Fact]
    public void A_cancelled_building_is_gone_and_gives_half_back()
    {
        long uid = Me.Do(Order<ReqBuild>(GoldMill, millCost)).building.bid;
        Assert.Equal(ERROR, Me.Ask(new ReqUpgradeCancel { BID = uid }).result);
        // Half of 150 is 75, so 850 + 75 = 925. The next mill must get another uid, so that the id
        // of the cancelled one cannot mean a new building.
        Assert.Equal(925, Me.Do(new ReqBuildCancel { BID = uid }).money.wood);
        Assert.NotEqual(uid, Me.Do(Order<ReqBuild>(GoldMill, millCost)).building.bid);
    }

    [Fact]
    public void Only_the_last_minutes_are_finished_for_nothing()
    {
        long hq = world.Building(HQ).uid;
        Me.Do(new ReqUpgrade { BID = hq, money = hqCost });
        // Offers 2 gems but also asks for the free finish. The upgrade is short enough for that,
        // so nothing is taken and 50 remain.
        Assert.Equal(50, Me.Do(new ReqUpgradeConfirmCash { BID = hq, CASH = 2, INSTANT_FREE = true }).money.cash);

        world.Host.Order("gold=2500", "wood=2500", "item=201:1");
        var third = new ReqUpgrade { BID = hq, money = new(2500, 2500, 0, 20) };
        Assert.Equal(PLAYER_LV, Me.Ask(third).result);
        world.Host.Order("level=3");
        Me.Do(third);
        Assert.Equal(NOTYET_BUILD_TIME, Me.Ask(new ReqUpgradeConfirmCash { BID = hq, INSTANT_FREE = true }).result);
        Assert.Equal(NOT_ENOUGH_POWERSTONE, Me.Ask(new ReqAccelerateBuild { BID = hq, IDX = Hammer5m, CNT = 2 }).result);
        Me.Do(new ReqAccelerateBuild { BID = hq, IDX = Hammer5m, CNT = 1 });
        // One hammer has been used and the world's time has stood still, so 15 minutes are left.
        // The price is for these 900 seconds, and one gem less is refused.
        int gems = ResHelper.GetRequiredGem(15 * 60L);
        Assert.Equal(NOT_ENOUGH_MONEY, Me.Ask(new ReqUpgradeConfirmCash { BID = hq, CASH = gems - 1 }).result);
        var done = Me.Do(new ReqUpgradeConfirmCash { BID = hq, CASH = gems });
        Assert.Equal((3, 50 - gems), (done.buildings[0].lv, done.money.cash));
        Assert.Equal(world.Account.Arms.Keys.Order(), done.arms.Select(arm => arm.bidx).Order());
        Assert.Contains(done.arms, static arm => arm.bidx == SamplePlayer.Scout); // the lighthouse has just unlocked it
    }

    [Fact]
    public void A_harvest_fills_the_stores_and_leaves_the_rest_in_the_mill()
    {
        world.Host.Order("wood=4900");
        world.Wait(3600);
        var first = Harvest(Sawmill);
        // The mill makes 240 in an hour and the stores hold 5000, so with 4900 in them 100 go in
        // and 140 stay in temp_res. After another hour nothing fits. Once the wood is set to 0,
        // the harvest brings 140 + 240 = 380.
        Assert.Equal((100, 5000, 140), (first.bill.wood, first.money.wood, first.harvests[0].building.temp_res));
        Assert.Equal((500, 100L), (first.a_list.Single().idx, first.a_list.Single().value));
        world.Wait(3600);
        Assert.Equal(0, Harvest(Sawmill).bill.wood);
        world.Host.Order("wood=0");
        Assert.Equal(380, Harvest(Sawmill).bill.wood);
        Assert.Equal(0, Harvest(Sawmill).bill.wood);
        var early = new Packet.Harvest.ReqBuilding { BIDS = [world.Building(Sawmill).uid], TIMES = [Me.Now + 3600] };
        Assert.Equal(TIME_INVALID, Me.Ask(early).result);
    }

    [Fact]
    public void A_harvest_dated_before_the_last_one_does_not_wind_the_mill_back()
    {
        world.Host.Order("wood=4900");
        world.Wait(3600);
        Harvest(Sawmill); // leaves wood in the mill, so that the next one takes something
        world.Host.Order("wood=0");
        var late = Me.Do(new Packet.Harvest.ReqBuilding { BIDS = [world.Building(Sawmill).uid], TIMES = [Me.Now - 30] });
        // The 140 left over are paid out, yet harvestTime stays at the later harvest and does not
        // move back by 30 seconds. Otherwise those seconds would be harvested twice.
        Assert.Equal((140, Me.Now), (late.bill.wood, world.Building(Sawmill).harvestTime));
    }

    [Fact]
    public void A_harvest_may_come_late_but_days_that_have_passed_are_not_harvested_one_by_one()
    {
        const int day = 86400;
        long mill = world.Building(Sawmill).uid, left = Me.Now;
        RESULT_CODE HarvestAt(params long[] times) =>
            Me.Ask(new Packet.Harvest.ReqBuilding { BIDS = [.. times.Select(_ => mill)], TIMES = times }).result;

        world.Wait(3 * day);
        // Three harvests a day apart, sent together after the fact, are refused. Of the single
        // ones below, 600 seconds after the start is accepted and a whole day after it is not,
        // although both lie in the past.
        Assert.Equal(TIME_INVALID, HarvestAt(left + day, left + 2 * day, left + 3 * day));
        Assert.Equal([SUCCESS, TIME_INVALID], new[] { HarvestAt(left + 600), HarvestAt(left + day) });
        world.Wait(2 * day);
        Me.Do(new Packet.Account.ReqLogin_Guest { ID = Me.GuestId, device = Caller.Device });
        // After the login a harvest dated a day back is refused, while one dated now passes. The
        // array is filled from left to right, so the refused request really goes first.
        Assert.Equal([TIME_INVALID, SUCCESS], new[] { HarvestAt(Me.Now - day), HarvestAt(Me.Now) });
    }

    [Fact]
    public void An_upgrade_harvests_by_itself_and_can_be_bought_outright()
    {
        long mill = world.Building(Sawmill).uid, hq = world.Building(HQ).uid;
        Assert.Equal(REQUIRE_BUILDING, Me.Ask(new ReqUpgrade { BID = mill, money = new(600) }).result);
        int gems = TownRules.InstantPrice(DataHelper.GetBuildingData(HQ, 2)!);
        Assert.Equal(NOT_ENOUGH_MONEY, Me.Ask(new ReqUpgradeInstant { BID = hq, INSTANT_FREE = true }).result);
        // Bought outright, the level costs gems alone: gold and wood stay at 1000 instead of
        // falling by 400 each. It also lifts the HQ to level 2, without which the mill's upgrade
        // was refused above.
        Assert.Equal(new(1000, 1000, 0, 100, 50 - gems), Me.Do(new ReqUpgradeInstant { BID = hq, CASH = gems }).money);
        world.Wait(3600);
        // The upgrade pays out the hour's 240 wood as it begins. A minute at that rate would bring
        // 4 more, but the harvest below finds 0, so the mill makes nothing while it is being
        // upgraded.
        Assert.Equal(240, Me.Do(new ReqUpgrade { BID = mill, money = new(600) }).harvest.wood);
        world.Wait(60);
        Assert.Equal(0, Harvest(Sawmill).bill.wood);
    }

    [Fact]
    public void Goals_are_rewarded_once_and_only_when_reached()
    {
        var quest = new Packet.GuideGuestReward.ReqGuideQuestReward { ID = 3 };
        var achievement = new Packet.AchievementReward.ReqAchievementReward { IDX = 200 };
        Assert.Equal((FAIL_TO_ACHIEVE_GUIDE_QUEST, FAIL_TO_ACHIEVE), (Me.Ask(quest).result, Me.Ask(achievement).result));
        Me.Do(new ReqUpgrade { BID = world.Building(HQ).uid, money = hqCost });
        var done = Me.Do(new ReqUpgradeConfirmCash { BID = world.Building(HQ).uid, INSTANT_FREE = true });
        Assert.Equal(new UserGuideQuestInfo { id = 3, value = 2 }, done.guideQuestInfos.Single());
        var taken = Me.Do(quest);
        // The free finish left the 50 gems alone, so the quest brings 10 and the achievement 5
        // more. Taking the quest also hands out the next one, with id 1, and a second claim for
        // either is refused.
        Assert.Equal((60, 1u, 1), (taken.money.cash, taken.guideQuestInfos.Single().id, taken.quest_end_cnt));
        Assert.Equal(65, Me.Do(achievement).money.cash);
        Assert.Equal((CANNOT_FOUND_GUIDE_QUEST, FAIL_TO_ACHIEVE), (Me.Ask(quest).result, Me.Ask(achievement).result));
    }

    [Fact]
    public void Two_buildings_can_change_places_in_one_move()
    {
        var (mill, armory) = (world.Building(Sawmill), world.Building(Armory));
        // The two centres are listed crosswise: index 0 puts the mill on the armory's place, index
        // 1 the reverse. The mill alone is refused because the armory still stands there, so a
        // move must be judged by where its buildings end up together.
        int[] x = [armory.centerPosition.x, mill.centerPosition.x], y = [armory.centerPosition.y, mill.centerPosition.y];
        Assert.Equal(ERROR, Me.Ask(new ReqMove { BIDS = [mill.uid], X = x[..1], Y = y[..1] }).result);
        Me.Do(new ReqMove { BIDS = [mill.uid, armory.uid], X = x, Y = y });
        Assert.Equal(armory.centerPosition, world.Building(Sawmill).centerPosition);
    }

    [Fact]
    public void Woods_are_cleared_from_the_edge_as_far_as_the_level_allows()
    {
        Me.Do(new ReqRemove { OBID = 4 });
        Assert.Equal(ERROR, Me.Ask(new ReqRemove { OBID = 4 }).result);
        Assert.Equal(ERROR, Me.Ask(new ReqRemove { OBID = 86 }).result);
        Me.Do(new ReqRemove { OBID = 16 });
        Assert.Equal(PLAYER_LV, Me.Ask(new ReqRemove { OBID = 1 }).result);

        Me.Do(Order<ReqBuild>(GoldMill, millCost, new Point2(1, 16)));
        // Obstacle 4 is asked for after a mill was ordered at (1, 16) and is refused, while 16
        // comes back for a bill worth its requiredRestoreAmount. Removing 16 a second time reports
        // no achievement, so clearing and restoring in turn does not drive the count up.
        Assert.Equal(ERROR, Me.Ask(new ReqRestore { OBID = 4 }).result);
        var back = Me.Do(new ReqRestore { OBID = 16 });
        Assert.Equal(DataHelper.GetObstacle(16)!.requiredRestoreAmount, ResHelper.GetTotalValue(back.bill));
        Assert.Empty(Me.Do(new ReqRemove { OBID = 16 }).achievements);
    }

    [Fact]
    public void Layouts_are_saved_copied_and_made_the_town()
    {
        Assert.Equal(REQUIRE_BUILDING, Me.Ask(new ReqMapCopy { FROM_MAPSLOT = 1, TO_MAPSLOT = 2 }).result);
        world.Host.Order("town=Dagny");
        var (town, hq) = (world.Account.Buildings, world.Building(HQ));
        ReqMapEdit Edit(int slot, Func<OwnBuildingInfo, Point2> place) => new()
        {
            MAPSLOT = slot, BIDS = [.. town.Select(each => each.uid)],
            X = [.. town.Select(each => place(each).x)], Y = [.. town.Select(each => place(each).y)],
        };
        Point2 WithoutHQ(OwnBuildingInfo building) => building.uid == hq.uid ? Point2.invalid : building.centerPosition;

        // Slot 1 is the town in use and may not be without its HQ. Slot 2 may be saved that way,
        // but then it can be made neither the town nor the guild's layout.
        Assert.Equal(ERROR, Me.Ask(Edit(1, WithoutHQ)).result);
        Me.Do(new ReqMapCopy { FROM_MAPSLOT = 1, TO_MAPSLOT = 2 });
        Me.Do(Edit(2, WithoutHQ));
        Assert.Equal((ERROR, ERROR),
            (Me.Ask(new ReqMapDefault { MAPSLOT = 2 }).result, Me.Ask(new ReqMapGuild { MAPSLOT = 2 }).result));

        var (house, room) = (world.Building(House), world.RoomFor(House));
        Me.Do(Edit(2, building => building.uid == house.uid ? room : building.centerPosition));
        Me.Do(new ReqMapDefault { MAPSLOT = 2 });
        var state = Me.LogIn();
        Assert.Equal((2, room), (state.cur_map, world.Building(House).centerPosition));
        // Making slot 2 the town must leave slot 1 as it was, so mapInfos[0] still has the house
        // at its old place.
        Assert.Equal(house.centerPosition, state.mapInfos[0].pos.Single(place => place.bid == house.uid).position);
    }

    [Fact]
    public void A_request_that_comes_again_is_answered_again_and_one_that_comes_late_is_refused()
    {
        world.Host.Order("lighthouse=3", "gems=1000");
        var buy = new Packet.Shop.ReqBuyProduct { IDX = 1406, CASH = 150 };
        // The form is built once, so each post of it carries the same cookie and time. The server
        // must recognise it even after a restart and charge it once: 1000 - 150 = 850. After a
        // newer request has been booked, the same form counts as late and is refused.
        var form = Me.FormOf(buy);
        Assert.Equal(Me.Post(buy.url, form), Me.Post(buy.url, form));
        world.Restart();
        Assert.Equal(850, Me.Ask<Packet.Shop.AnsBuyProduct>(buy.url, form).money.cash);
        Assert.Equal(700, Me.Do(buy).money.cash); // the same deed in the same second, with the next cookie
        Assert.Equal(TIME_INVALID, Me.Ask<Packet.Shop.AnsBuyProduct>(buy.url, form).result);

        Me.LogIn();
        foreach (int offset in new[] { -61, 4 })
            Assert.Equal(TIME_INVALID,
                Me.Ask(new ReqUpgrade { TIME = Me.Now + offset, BID = world.Building(HQ).uid, money = hqCost }).result);
        Assert.Equal(700, world.Account.Stock[ResHelper.CASH]);
    }

    [Fact]
    public void Two_hundred_play_at_once_and_no_deed_is_lost()
    {
        // Place and uid are read from one town and used by all callers, which works because new
        // players start with the same town and uids are told apart by account.
        var (place, hq) = (world.RoomFor(GoldMill), world.Building(HQ).uid);
        var callers = Enumerable.Range(0, 200).Select(_ => world.NewCaller()).ToList();
        using var together = new Barrier(callers.Count);
        // LongRunning gives each play a thread of its own. All 200 block at the barrier, and on
        // the thread pool they would have to wait for threads that it adds slowly.
        var plays = callers.Select((caller, number) => Task.Factory.StartNew(() =>
        {
            together.SignalAndWait();
            caller.LogIn();
            long mill = caller.Do(Order<ReqBuild>(GoldMill, millCost, place)).building.bid;
            caller.Do(new ReqBuildConfirmCash { BID = mill, INSTANT_FREE = true });
            caller.Do(new Packet.Account.ReqChangeNickname { NICK = $"Sailor {number}" });
            caller.Do(new ReqUpgrade { BID = hq, money = hqCost });
        }, TaskCreationOptions.LongRunning)).ToList();
        plays.ForEach(play => play.GetAwaiter().GetResult());

        world.Restart();
        // The world has been restarted, so these values come from what was saved: 1000 - 400 gold,
        // 1000 - 150 - 400 wood, and 12 experience from the mill alone, as the HQ is still being
        // upgraded.
        Assert.All(callers.Select(caller => caller.LogIn()), (state, number) => Assert.Equal(
            ($"Sailor {number}", new Money(600, 450, 0, 100, 50), 5, 12),
            (state.account.nick, state.money, state.buildings.Length, state.level.total_exp)));
        Assert.Empty(world.Log);
    }
}
