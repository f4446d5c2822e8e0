using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.SHOP_CATEGORY;

namespace Orvo.Game.Tests;

/// <summary>Tests what the shop lists for whom, on the first of January 2024 at noon.</summary>
public sealed class CatalogueTests : IDisposable
{
    const long Hour = 3600, Day = 24 * Hour;

    static readonly long noon = NetTimer.ToSec("20240101120000");

    readonly TestGame game = new();

    public CatalogueTests()
    {
        DataTables.LoadAll();
        NetTimer.Inititalize(noon);
        NetTimer.Update();
        Director.product.Initialize();
    }

    public void Dispose() => game.Dispose();

    static TownSupervisor Town => Director.town;

    static void LogIn(int hqLevel = 5, Action<Packet.Account.AnsUserInfo>? change = null)
    {
        var answer = SamplePlayer.Answer(hqLevel);
        change?.Invoke(answer);
        TitleScene.TakePlayer(answer);
        Town.RefreshAllInfo();
    }

    /// <summary>The ids of a tab's products; those that cannot be bought now are in brackets.</summary>
    static string Tab(SHOP_CATEGORY category) =>
        string.Join(' ', Town.GetSaleProducts(category)!.Select(entry => entry.notForSale ? $"({entry.id})" : $"{entry.id}"));

    void Skip(long seconds)
    {
        ((PretendedClock)game.Stage.Clock).Advance(TimeSpan.FromSeconds(seconds));
        game.Stage.RunFrame();
        Town.UpdateSaleProducts();
    }

    [Theory]
    [InlineData(1, PACKAGE, 0, 0, 0, "1404 1105")]
    [InlineData(6, PACKAGE, 0, 0, 0, "1411 1402 1404 1105")] // of each ladder of packs the highest that is reached
    [InlineData(6, PACKAGE, 1411, 1, Day, "1401 1402 1404 1105")] // the one below moves up
    [InlineData(6, PACKAGE, 1402, 1, Day, "1411 (1402) 1404 1105")]
    [InlineData(1, TODAY, 0, 0, 0, "0 1105 1301 1311")] // the free chest, then by their places of the day
    [InlineData(1, TODAY, 1311, 1, Hour, "0 1105 1301 (1311)")]
    [InlineData(1, TODAY, 1311, 1, 13 * Hour, "0 1105 1301 1311")] // yesterday
    [InlineData(1, BOX, 1301, 2, Hour, "1301 1303")]
    [InlineData(1, BOX, 1301, 3, Hour, "1303")]
    [InlineData(1, RESOURCE, 0, 0, 0, "1004 1001 1002 1003")]
    [InlineData(1, RESOURCE, 1004, 1, 99 * Day, "1001 1002 1003")]
    [InlineData(1, CONVENIENCE, 0, 0, 0, "1101 1102 (1103) 1104 1201 1202")] // the small tanks are full
    [InlineData(5, CONVENIENCE, 1201, 1, 3 * Day - 1, "1101 1102 1106 1103 1104 (1201) 1202")]
    [InlineData(5, CONVENIENCE, 1201, 1, 3 * Day, "1101 1102 1106 1103 1104 1201 1202")]
    [InlineData(1, ZEPH_COIN, 0, 0, 0, "1501 1503 1502 1504 1505 1506 1507")]
    public void A_tab_lists(int hqLevel, SHOP_CATEGORY tab, uint bought, int times, long ago, string ids)
    {
        LogIn(hqLevel, login => login.productsCool = [new() { idx = bought, cnt = times, last = noon - ago }]);
        Assert.Equal(ids, Tab(tab));
    }

    [Fact]
    public void Midnight_brings_the_next_offers_once()
    {
        LogIn(1, login => login.productsCool = [new() { idx = 1311, cnt = 1, last = noon }]);
        Assert.Equal(12 * Hour, Town.GetSaleProducts(TODAY)![^1].notForSaleLeftTime);
        int rebuilds = 0;
        Town.onRefreshShopInfo += () => rebuilds++;
        Skip(12 * Hour);
        Assert.Equal(0, rebuilds);
        Skip(1);
        Skip(1);
        Assert.Equal((1, "0 1105 1302 1312"), (rebuilds, Tab(TODAY)));
    }

    [Fact]
    public void The_server_moves_sale_windows_and_products_hide_others()
    {
        ProductDataCollection.inst.Fill(
            Row(5), Row(4), Row(3, hides: 2), Row(2), Row(6, hides: 7), Row(7, hides: 6), Row(8, STORE_TYPE.APPLE), Row(8),
            Row(9), Row(10));
        Director.product.dataList.Clear();
        Director.product.Initialize();
        LogIn(change: login => login.products =
        [
            new() { idx = 9, start = "20240101120000", end = "20240101120001" },
            new() { idx = 10, start = "20230101000000", end = "20240101120000", disable = 5 }, new() { idx = 99 },
        ]);
        Assert.Equal(("3 4 5 9", ""), (Tab(BOX), Tab(PACKAGE)));
        Assert.True(Director.product.IsNotSale(DataHelper.GetProductData(5)!));

        static ProductData Row(uint id, STORE_TYPE store = STORE_TYPE.ALL, uint hides = 0) => new()
        {
            id = id, shopCategory = BOX, itemType = ITEM_TYPE.RANDOMBOX, storeType = store, productDisplayDisableId = hides,
            startDate = "20200101000000", endDate = "20300101000000",
        };
    }

    [Theory]
    [InlineData(6, false, 3 * Day + 1, true)]
    [InlineData(6, false, 3 * Day, false)]
    [InlineData(6, true, 30 * Day, false)]
    [InlineData(1, false, 30 * Day, false)]
    public void The_season_pass_is_for_those_who_can_still_use_it(int hqLevel, bool hasPass, long seasonLeft, bool isOffered)
    {
        LogIn(hqLevel, login => (login.season_pass.pass, login.curr_season.closeTime) = (hasPass, noon + seasonLeft));
        Assert.Equal(isOffered, Town.GetSaleProduct_Seasonpass() is not null);
    }

    [Fact]
    public void A_daily_pack_is_not_sold_while_it_delivers()
    {
        LogIn(1);
        Director.userEvent.UpdateBuffs([new BuffInfo { idx = 1, startDate = noon, endDate = noon + Day }]);
        Assert.Equal(("(1404) 1105", Day), (Tab(PACKAGE), Town.GetSaleProducts(PACKAGE)![0].notForSaleLeftTime));
        Assert.Equal(noon + 12 * Hour, Director.userEvent.nexBufftUpdateTime); // the next gems come with the next day
    }

    [Fact]
    public void Gems_of_a_daily_pack_stay_due_when_an_item_is_used_after_midnight()
    {
        LogIn();
        BuffInfo[] pack = [new() { idx = 1, startDate = noon, endDate = noon + 3 * Day }];
        Director.userEvent.UpdateBuffs(pack);
        Skip(Day);
        var line = new TestLine();
        Town.ReqUseItem(SamplePlayer.Hammer, 1, null);
        line.Answer(new Packet.Packet_ItemInventory.AnsUseItemInventory { equipment = [], buffs = pack });
        Assert.True(Director.userEvent.needUpdateBuff);
    }

    [Fact]
    public void Each_login_offers_the_next_pack_until_one_is_bought_that_day()
    {
        Assert.Equal([1411, 1406, 1411], new[] { Offer(), Offer(), Offer() });
        Assert.False(Town.NeedShowPopupShop(out _));
        Town.CheckPopupShopPurchased();
        Assert.Equal(0, Offer());
        Skip(Day);
        Assert.Equal(1406, Offer());

        static int Offer()
        {
            LogIn();
            return Town.NeedShowPopupShop(out var offer) ? (int)offer.id : 0;
        }
    }

    [Fact]
    public void Empty_tanks_are_offered_the_pack_once_a_day_and_then_fuel_for_gems()
    {
        LogIn(change: login => login.money = new Money(fuel: Constants.POPUP_APPEAR_INTOWN_PRODUCT_CONDITION));
        Assert.False(Town.NeedToShowGasPackageInTown(out _));
        Director.my!.UseResource(RESOURCE_TYPE.FUEL, 1);
        Assert.True(Town.NeedToShowGasPackageInTown(out var pack));
        Town.RecordShowGasPackageNoticeDate(pack.productData!);
        Assert.False(Town.NeedToShowGasPackageInTown(out _));
        Assert.Equal(1104u, Town.NeedToShowGasPopupInMatch(20, out var fuel) ? fuel.id : 0);

        Skip(Day);
        Assert.False(Town.NeedToShowGasPackageInTown(out _)); // the pumps have worked meanwhile
        Assert.Equal(1105u, Town.NeedToShowGasPopupInMatch(20, out fuel) ? fuel.id : 0);
    }
}
