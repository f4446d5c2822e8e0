using Orvo.Game;
using Orvo.Game.Net.Struct;
using static Orvo.Game.Packet.Packet_ItemInventory;
using static Orvo.Game.Packet.PostBox;
using static Orvo.Game.Packet.Shop;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Fixtures.TestWorld;

namespace Orvo.LocalWorld.Tests;

/// <summary>Arms, materials, items, the post and the shop.</summary>
public sealed class GoodsServerTests : IDisposable
{
    const int Day = 86400;

    readonly TestWorld world = new("town=Dagny", "gems=1000");

    Caller Me => world.Me;

    public void Dispose() => world.Dispose();

    static ReqPurchaseGoogleBuy Receipt(long tx, string product, long? payload = null)
    {
        string order = new StoreOrder("order", product, $"{payload ?? tx}").ToJson();
        return new() { TX = (uint)tx, PURCHASE = StoreOrder.Encode(order), SIGNATURE = StoreOrder.Sign(order) };
    }

    long Begin(uint product) => Me.Do(new ReqPurchaseGoogleTx { IDX = product }).purchase_tx_idx;

    [Fact]
    public void Arms_rise_with_materials_as_far_as_the_armory_lets_them()
    {
        var upgrade = new Packet.Arms.ReqUpgrade { ARM = Rocketeers };
        Assert.Equal(NOT_ENOUGH_POWERSTONE, Me.Ask(upgrade).result);
        world.Host.Order("material=50009:3");
        var raised = Me.Do(upgrade);
        Assert.Equal((2, 200, 1), (raised.arm.lv, raised.bill.wood, world.Account.Materials[Rope]));
        Assert.Equal(NOT_ENOUGH_MONEY, Me.Ask(new Packet.Arms.ReqUpgradeInstant { ARM = Rocketeers, CASH = 24 }).result);

        RESULT_CODE result;
        do
        {
            int gems = DataHelper.GetNextLevelActorData<ArmsData>(Rocketeers, world.Account.Arms[Rocketeers])!.armsInstantCost;
            result = Me.Ask(new Packet.Arms.ReqUpgradeInstant { ARM = Rocketeers, CASH = gems }).result;
        }
        while (result == SUCCESS);
        Assert.Equal((REQUIRE_BUILDING, world.Building(Armory).level + 1), (result, world.Account.Arms[Rocketeers]));
    }

    [Fact]
    public void Arms_that_an_update_has_added_at_a_lower_lighthouse_level_come_with_the_next_login()
    {
        var older = world.Account;
        Assert.True(older.Arms.Remove(Bomber));
        world.Host.Inspect(realm => realm.Store.Transact(() =>
        {
            realm.Store.Save(older);
            return true;
        }));
        Assert.Contains(Me.LogIn().arms, arm => arm.bidx == Bomber);
        Me.Do(new Packet.Deck.ReqSet { DECKIDX = 0, ARMS = [Bomber] });
    }

    [Fact]
    public void The_laboratory_is_priced_by_the_server()
    {
        world.Host.Order("gold=250");
        Assert.Equal(NOT_ENOUGH_MONEY, Me.Ask(new Packet.Materia.ReqCreate { IDX = Fuse, CNT = 3 }).result);
        var made = Me.Do(new Packet.Materia.ReqCreateCash { IDX = Fuse, CNT = 3 });
        Assert.Equal(new(200, cash: ResHelper.GetRequiredGem(100, RESOURCE_TYPE.GOLD)), made.bill);
        Assert.Equal((3, made.ps.cnt), (made.ps.cnt - made.ps_bonus.cnt, world.Account.Materials[Fuse]));

        world.Host.Order("gold=9000");
        Assert.Equal(NOT_ENOUGH_POWERSTONE, Me.Ask(new Packet.Materia.ReqCreate { IDX = Casing, CNT = 2 }).result);
        Assert.Equal(new Materia { idx = Fuse, cnt = 3 },
            Me.Do(new Packet.Materia.ReqCreate { IDX = Casing, CNT = 1 }).spent.Single());
        Assert.Equal(new(cash: 4), Me.Do(new Packet.Materia.ReqCreateCash { IDX = Fuse, CNT = 4 }).bill);
        Assert.Equal(ERROR, Me.Ask(new Packet.Materia.ReqCreate { IDX = Fuse, CNT = 51 }).result);

        const uint stormHeart = 50014; // of no use to this town yet
        Assert.All(Enum.GetValues<MATERIAL_CRAFT_TYPE>(), where => Assert.Equal(
            REQUIRE_BUILDING, Me.Ask(new Packet.Materia.ReqCreateCash { IDX = stormHeart, CNT = 1, TYPE = where }).result));
    }

    [Theory]
    [InlineData(0, new uint[] { 2001, 0, 2002 }, SUCCESS)]
    [InlineData(0, new uint[] { 2001, 2001 }, ERROR)]
    [InlineData(0, new uint[] { 2006 }, ERROR)]
    [InlineData(0, new uint[] { 0, 0, 0, 0, 0, 2001 }, ERROR)]
    [InlineData(2, new uint[] { 2001 }, REQUIRE_BUILDING)]
    public void Decks_hold_own_arms_in_open_slots(int index, uint[] arms, RESULT_CODE result)
    {
        Assert.Equal(result, Me.Ask(new Packet.Deck.ReqSet { DECKIDX = index, ARMS = arms }).result);
        Assert.Equal(result == SUCCESS, Me.LogIn().decks.Single().arms.AsSpan().StartsWith(arms));
    }

    [Fact]
    public void Items_give_shields_and_boosts()
    {
        world.Host.Order("item=211:2", "item=221:2", "item=202");
        Assert.Equal(ERROR, Me.Ask(new ReqUseItemInventory { IDX = Hammer1h, CNT = 1 }).result);
        Assert.Equal(Me.Now + 16 * 3600, Me.Do(new ReqUseItemInventory { IDX = Shield8h, CNT = 2 }).barrierEndTime);
        Me.Do(new ReqUseItemInventory { IDX = Booster20, CNT = 1 });
        var used = Me.Do(new ReqUseItemInventory { IDX = Booster20, CNT = 1 });
        Assert.Equal((Me.Now + 7200, Hammer1h), (used.buffs.Single().endDate, used.equipment.Single().idx));
        world.Wait(7200);
        Assert.Empty(Me.Do(new Packet.Account.ReqBuffInfo()).buffs);
    }

    [Fact]
    public void Skills_are_listed_by_kind_and_level_however_they_came()
    {
        const uint scanner = 101, rain = 103, goodRain = 113, lullaby = 108;
        world.Host.Order($"item={lullaby}", $"item={goodRain}", $"item={rain}", $"item={scanner}");
        Assert.Equal([scanner, rain, goodRain, lullaby], Me.LogIn().equipment.Select(item => item.idx));
    }

    [Fact]
    public void Letters_are_taken_once_and_coupons_come_by_post()
    {
        string Redeem(string code) => Me.Do(new Packet.Redeem.ReqRedeem { CPNO = code }).resultCode;
        Assert.Equal(["C1", "C3", "C2", "C1", "C1"], new[] { " ahoy", "AHOY", "PLEASE", "TOOLBOX", "DRIFTWOOD" }.Select(Redeem));
        var letters = Me.Do(new ReqPostGetList()).postList;
        var taken = letters.Select(letter => Me.Do(new ReqPostTake { IDX = letter.idx })).ToList();
        Assert.Equal((50, 3), (taken[2].postMoney.cash, taken[3].postEquipment.Single().cnt));
        Assert.Equal(world.Account.Items.Values.Sum(), taken.SelectMany(each => each.postEquipment).Sum(item => item.cnt));
        Assert.Equal(CANNOT_FOUND_POST, Me.Ask(new ReqPostTake { IDX = letters[0].idx }).result);
    }

    [Fact]
    public void A_lighthouse_sends_a_chest_for_each_level_that_it_has_reached()
    {
        using var young = new TestWorld("gems=1000");
        Assert.Equal([], Levels());
        var hq = young.Building(HQ);
        int gems = TownRules.InstantPrice(DataHelper.GetBuildingData(HQ, 2)!);
        young.Me.Do(new Packet.Building.ReqUpgradeInstant { BID = hq.uid, CASH = gems });
        Assert.Equal([2], Levels());
        young.Host.Order("lighthouse=4");
        for (int level = 2; level <= 4; level++)
        {
            Assert.Equal([level], Levels());
            young.Me.Do(new ReqPostTake { IDX = young.Account.Post[^1].Uid });
        }
        Assert.Equal([], Levels());

        IEnumerable<int> Levels() => young.Account.Post
            .Select(letter => DataHelper.GetPostItemData(letter.Item)!.openLimitLv).Where(level => level > 0);
    }

    /// <summary>Earlier versions sent it ahead, to be opened later.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_chest_of_a_level_is_in_the_post_once_it_is_reached(bool logsIn)
    {
        using var old = new TestWorld("lighthouse=2", "lighthouse=1");
        Assert.Equal(0, Chests());
        if (logsIn)
            old.Me.LogIn();
        old.Host.Order("lighthouse=2");
        Assert.Equal(1, Chests());

        int Chests() => old.Me.Do(new ReqPostGetList()).postList
            .Count(letter => DataHelper.GetPostItemData((uint)letter.postItemIdx)!.openLimitLv > 0);
    }

    /// <summary>The client has asked the player: "What does not fit is lost. Take it all the same?"</summary>
    [Fact]
    public void A_letter_fills_the_stores_and_no_more()
    {
        int cap = world.Account.Caps()[(int)RESOURCE_TYPE.GOLD];
        world.Host.Order($"gold={cap - 20}", "letters=1");
        Me.Do(new ReqPostGetList());
        var letter = world.Account.Post.Find(letter => DataHelper.GetPostItemData(letter.Item)!.itemType == POST_ITEM_TYPE.GOLD)!;
        var taken = Me.Do(new ReqPostTake { IDX = letter.Uid });
        Assert.Equal((50, 20, cap), (letter.Count, taken.postMoney.gold, taken.money.gold));
    }

    /// <summary>The record of a chest names one stack of each kind. All others follow by post, in the same second.</summary>
    [Fact]
    public void A_gift_chest_posts_what_its_record_has_no_room_for()
    {
        world.Host.Order("attended=6");
        var before = world.Account;
        var given = Me.Do(new Packet.Attendance.ReqAttendance());
        var (box, booked) = (given.rbox, world.Account);
        Assert.Equal((7, box.resource), (given.reward, ResHelper.SubtractSafe(booked.Stock, before.Stock).ToMoney()));
        Assert.Equal((box.materia.cnt, box.item.cnt), (booked.Materials.Values.Sum(), booked.Items.Values.Sum()));

        var rest = Me.Do(new ReqPostGetList()).postList
            .Where(letter => DataHelper.GetPostDescData((uint)letter.postIdx)!.descSid == ChestRules.Letter).ToList();
        Assert.InRange(rest.Count, 1, 6);
        Assert.All(rest, letter => Assert.Equal(given.now, letter.regTime));
    }

    [Fact]
    public void The_post_can_bring_all_that_a_chest_can_hold() => Assert.Subset(
        PostItemDataCollection.inst.FirstRows().Select(parcel => parcel.itemId).ToHashSet(),
        RandomboxItemDataCollection.inst.FirstRows().Select(thing => thing.itemId).ToHashSet());

    [Fact]
    public void Calendars_give_one_day_a_day_and_the_first_week_ends()
    {
        List<int> week = [], month = [];
        for (int day = 0; day < 29; day++, world.Wait(Day))
        {
            week.Add(Me.Do(new Packet.Attendance.ReqAttendance()).reward);
            month.Add(Me.Do(new Packet.Attendance.ReqAttendance { BONUS_TYPE = OrvoC.ATTENDANCE_TYPE.MONTLY }).reward);
            var again = Me.Do(new Packet.Attendance.ReqAttendance { BONUS_TYPE = OrvoC.ATTENDANCE_TYPE.MONTLY });
            Assert.Equal((0, month[^1]), (again.reward, again.last));
        }
        Assert.Equal([1, 2, 3, 4, 5, 6, 7, 0], week[..8]);
        Assert.Equal([27, 28, 1], month[^3..]);
    }

    [Fact]
    public void A_chest_is_drawn_here_and_all_of_it_is_booked()
    {
        int[] before = world.Account.Stock;
        var product = DataHelper.GetProductData(1303)!;
        var bought = Me.Do(new ReqBuyProduct { IDX = product.id, CASH = product.cashPrice });
        var account = world.Account;
        int cards = DataHelper.GetRandomboxData(product.randomboxId)!.totalCount;
        Assert.Equal(cards, bought.rboxes.Count(card => card.isValid));
        Assert.Equal(before[0] + bought.rboxes.Sum(card => card.resource.gold), account.Stock[0]);
        Assert.Equal(account.Items.Values.Sum(), bought.rboxes.Sum(card => card.item.cnt));
        Assert.Equal(account.Materials.Values.Sum(), bought.materia.Sum(stack => stack.cnt));
    }

    [Fact]
    public void Prices_limits_and_waits_of_the_shop_hold()
    {
        RESULT_CODE Buy(uint id, int price) => Me.Ask(new ReqBuyProduct { IDX = id, CASH = price }).result;
        Assert.Equal([NOT_ENOUGH_MONEY, SUCCESS, ERROR], new[] { Buy(1201, 1), Buy(1201, 100), Buy(1201, 100) });
        Assert.Equal([ERROR, NOT_ENOUGH_MONEY], new[] { Buy(1001, 0), Buy(1502, 100) }); // for money, and for coins

        RESULT_CODE[] Deals() => [Buy(1311, 100), Buy(1312, 15), Buy(1313, 30)];
        var today = Deals();
        Assert.Single(today, SUCCESS);
        Assert.DoesNotContain(SUCCESS, Deals());
        world.Wait(Day);
        Assert.Equal(SUCCESS, Deals()[(Array.IndexOf(today, SUCCESS) + 1) % 3]);

        world.Host.Order("fuel=0");
        int tanks = ResHelper.GetStorageCaps(world.Account.Buildings)[ResHelper.FUEL];
        Assert.Equal([SUCCESS, ERROR], new[] { Buy(1103, (tanks + 1) / 2), Buy(1103, 0) });
        Assert.Equal(tanks, world.Account.Stock[ResHelper.FUEL]);
    }

    [Fact]
    public void A_receipt_is_booked_once_for_its_own_product_and_player()
    {
        long tx = Begin(1411);
        var other = world.NewCaller();
        other.LogIn();
        Assert.Equal(ERROR, other.Ask(Receipt(tx, "orvo.pack.hq5")).result);
        Assert.Equal(ERROR, Me.Ask(Receipt(tx, "orvo.gems.80")).result);
        Assert.Equal(ERROR, Me.Ask(Receipt(tx, "orvo.pack.hq5", payload: tx + 1)).result);
        var unsigned = Receipt(tx, "orvo.pack.hq5");
        unsigned.SIGNATURE = StoreOrder.Sign("");
        Assert.Equal(ERROR, Me.Ask(unsigned).result);

        var first = Me.Do(Receipt(tx, "orvo.pack.hq5"));
        Assert.Equal((1300, 8), (first.money.cash, first.equipments.Single().cnt));
        world.Wait(400 * Day);
        Me.LogIn();
        var again = Me.Do(Receipt(tx, "orvo.pack.hq5"));
        Assert.Equal((1300, 0, 8), (again.money.cash, again.equipments.Length, world.Account.Items[Hammer1h]));
        Assert.Equal(ERROR, Me.Ask(new ReqPurchaseGoogleTx { IDX = 1411 }).result);
    }

    [Fact]
    public void The_second_store_proves_its_purchase_by_the_id()
    {
        const string pouch = "orvo.gems.80";
        long tx = Me.Do(new ReqPurchaseOneStoreTx { IDX = 1001 }).purchase_tx_idx;
        string real = new StoreOrder("order", pouch, $"{tx}").ToPurchaseId();
        string[] forged =
        [
            "", "order", "order.", "other" + real, real + ".", new StoreOrder("order", pouch, $"{tx + 1}").ToPurchaseId(),
            new StoreOrder("order", "orvo.gems.1200", $"{tx}").ToPurchaseId(),
        ];
        Assert.All(forged, id => Assert.Equal(ERROR, Me.Ask(Paid(id)).result));
        var other = world.NewCaller();
        other.LogIn();
        Assert.Equal(ERROR, other.Ask(Paid(real)).result);

        int gems = Me.Do(Paid(real)).money.cash;
        Assert.True(gems >= 1080);
        Me.LogIn();
        Assert.Equal((gems, gems), (Me.Do(Paid(real)).money.cash, Me.Do(Receipt(tx, pouch)).money.cash));

        ReqPurchaseOneStoreBuy Paid(string id) => new() { TX = (uint)tx, TID = id };
    }

    [Fact]
    public void A_daily_pack_pays_each_of_its_days_once_also_those_that_were_missed()
    {
        int Collect() => Me.Do(new Packet.Account.ReqBuffInfo()).buffs.Sum(buff => buff.rewardMoney.cash);
        Assert.Equal(1050, Me.Do(Receipt(Begin(1404), "orvo.pack.daily")).money.cash);
        Assert.Equal((0, ERROR), (Collect(), Me.Ask(new ReqPurchaseGoogleTx { IDX = 1404 }).result));
        world.Wait(Day);
        Assert.Equal((50, 0), (Collect(), Collect()));
        world.Wait(40 * Day);
        Assert.Equal((28 * 50, 0, 2500), (Collect(), Collect(), world.Account.Stock[ResHelper.CASH]));
        Begin(1404);
    }

    [Fact]
    public void Advertisements_are_counted_by_the_day()
    {
        Packet.Advertising.AnsRewards Watch(AD_TYPE type) => Me.Ask(new Packet.Advertising.ReqRewards { AD_TYPE = type });
        Assert.Equal([20, 20, 20, 0], Enumerable.Range(0, 4).Select(_ => Watch(AD_TYPE.ACQ_GAS).bill.fuel));
        Assert.Equal(ERROR, Watch(AD_TYPE.PVP_REFUND).result);

        var chest = Watch(AD_TYPE.FREECHEST);
        Assert.True(chest.rbox.isValid);
        Assert.Equal((chest.rbox.materia.cnt, 0), (world.Account.Materials.Values.Sum(), world.Account.Items.Count));
        Assert.Equal(ERROR, Watch(AD_TYPE.FREECHEST).result);
        world.Wait(Day);
        Assert.Equal([1, 0], Watch(AD_TYPE.ACQ_GAS).ads.rewards.Select(ad => ad.today_cnt));
    }
}
