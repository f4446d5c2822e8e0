using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.Packet.Shop;
using static Orvo.Game.SHOP_CATEGORY;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>The shops' pages in a running town, with a server that the test plays.</summary>
public sealed class ShopPageTests
{
    static UI2D_Shop2 Shop => Director.ui.GetUI<UI2D_Shop2>("ui_shop2")!;
    static UI2D_HqPackageGet Rewards => Director.ui.GetUI<UI2D_HqPackageGet>("ui_hqPackage")!;

    /// <summary>All texts of a page or a card.</summary>
    static string Words(Component part) =>
        part.Object.Reads().Replace("|", " | ");

    static UI2D_Shop_ItemBase Card(UIBase page, uint id) =>
        page.Object.GetAllInChildren<UI2D_Shop_ItemBase>().Single(card => card.info.id == id);

    static Randombox Chest(int gold = 0, uint material = 0) =>
        new() { idx = 1, resource = new Money(gold: gold), materia = new() { idx = material, cnt = 2 } };

    [Fact]
    public void Every_card_and_its_popup_read_without_a_gap_or_a_key()
    {
        using var town = new TestTown(9, login => login.curr_season = new() { name = "Spring", closeTime = long.MaxValue / 2 });
        var popup = Director.ui.GetUI<UI2D_Shop2Popup>("ui_shop2Popup")!;
        var offer = Director.ui.GetUI<UI2D_PopupShop>("ui_popupShop")!;
        foreach (var tab in new[] { TODAY, PACKAGE, BOX, RESOURCE, CONVENIENCE, ZEPH_COIN })
        {
            Shop.Show(tab, null);
            foreach (var entry in Town.GetSaleProducts(tab)!.Where(entry => entry.productData is not null))
            {
                popup.Show(entry, null);
                if (tab == PACKAGE)
                    offer.Show(entry);
                Assert.DoesNotMatch("[{_]", Words(Shop) + Words(popup) + Words(offer) + ProductHelper.GetDesc(entry));
            }
        }
    }

    [Theory]
    [InlineData(CONVENIENCE, 1101, "^Gold \\| A quarter of your stores \\| Gold \\| [0-9,]+ \\|")]
    [InlineData(RESOURCE, 1002, "^500 gems .*Gems \\| 450 \\| Bonus gems \\| 50 ")]
    [InlineData(PACKAGE, 1404, "^30 days of gems \\| 50 every morning, 1,500 in all \\| [^|]* \\| Buy")]
    [InlineData(ZEPH_COIN, 1502, "^Mending rain \\| Heals all troops that stand in it, except sappers. \\| Buy \\| 100$")]
    public void The_popup_of_a_product_says_how_much_it_brings(SHOP_CATEGORY tab, uint id, string words)
    {
        using var town = new TestTown(9);
        var popup = Director.ui.GetUI<UI2D_Shop2Popup>("ui_shop2Popup")!;
        popup.Show(Town.GetSaleProducts(tab)!.Single(entry => entry.id == id), null);
        Assert.Matches(words, Words(popup));
    }

    [Fact]
    public void A_price_in_coins_is_red_only_while_it_cannot_be_paid()
    {
        using var town = new TestTown(9);
        Director.my!.SetZephCoin(500);
        var popup = Director.ui.GetUI<UI2D_Shop2Popup>("ui_shop2Popup")!;
        foreach (int coins in new[] { 900, 100, 900, 900, 100 })
        {
            popup.Show(Town.GetSaleProducts(ZEPH_COIN)!.First(entry => entry.productData!.productPriceCoin == coins), null);
            var price = popup.Object.GetAllInChildren<Text>().Single(text => text.Value == $"{coins}");
            Assert.Equal(CV.Table![coins > 500 ? "common_red" : "common_ink"], price.Colour);
        }
    }

    [Theory]
    [InlineData(PACKAGE)]
    [InlineData(CONVENIENCE)]
    public void All_names_of_a_tab_stand_on_one_line(SHOP_CATEGORY tab)
    {
        using var town = new TestTown(9);
        Shop.Show(tab, null);
        town.Run(1);
        var cards = Shop.Object.GetAllInChildren<UI2D_Shop_ItemBase>();
        Assert.NotInRange(cards.Count, 0, 3);
        Assert.Single(cards.Select(card => UIManager.GetRectFromRT(card.GetUIComponent<UIRect>("_title")!).Top).Distinct());
    }

    [Fact]
    public void The_tabbed_shop_turns_to_a_pack_among_those_of_its_kind()
    {
        using var town = new TestTown(9);
        var shop = Workshop.Page<UI2D_Shop>("ui_shop");
        shop.Show(PACKAGE);
        foreach (var pack in Town.GetSaleProducts(PACKAGE)!.Select(entry => entry.productData!).Reverse())
        {
            shop.Show(pack);
            town.Run(2);
            var cards = shop.Object.GetAllInChildren<UI2D_Shop_ItemBase>();
            Assert.All(cards, card => Assert.Equal(pack.shopPackageCategory, card.info.productData!.shopPackageCategory));
            Assert.Equal(cards.Select(card => card.info.productData == pack),
                shop.GetUIObject("_pageIndicatorTM")!.GetAllInChildren<Toggle>().Select(dot => dot.On));
            Assert.Equal(
                UIManager.GetRectFromRT(shop.GetUIComponent<UIRect>("_packageScroll")!).Center.X,
                UIManager.GetRectFromRT(shop.focusPointTM!).Center.X, tolerance: 2);
            Assert.DoesNotMatch("[{_]", Words(shop));
        }
    }

    [Theory]
    [InlineData(500)]
    [InlineData(200)]
    public void The_tabbed_shop_sells_for_wood_and_offers_what_is_missing_for_gems(int wood)
    {
        using var town = new TestTown();
        var shop = Workshop.Page<UI2D_Shop>("ui_shop");
        shop.Show(BOX);
        var card = Card(shop, 1303);
        var chest = card.info.productData!;
        var forWood = new ProductData
        {
            id = chest.id, sid = chest.sid, itemType = chest.itemType, startDate = chest.startDate, endDate = chest.endDate,
            productType = PRODUCT_TYPE.WOOD, productPrice = [0, 500, 0, 0, 0],
        };
        My.SetResource(RESOURCE_TYPE.WOOD, wood);
        card.Show(card.info with { productData = forWood }, null, null);
        card.OnClick();
        town.Press("ui_gamePopup", "500");
        bool isShort = wood < 500;
        int paid = isShort ? ResHelper.GetRequiredGem(500 - wood, RESOURCE_TYPE.WOOD) : 500;
        if (isShort)
            town.Press("ui_gamePopup", $"{paid}");
        var asked = Assert.Single(town.TakeSent().OfType<ReqBuyProduct>());
        Assert.Equal((paid, isShort), (asked.CASH, asked.EXCHANGE));
    }

    [Fact]
    public void Too_few_gems_lead_to_the_gems_alone()
    {
        using var town = new TestTown();
        int closed = 0;
        Shop.Show(BOX, () => closed++);
        Card(Shop, 1303).OnClick();
        town.Press("ui_shop2Popup", "300");
        town.Press("ui_gamePopup", LocalHelper.GetText("COMMON_GOTOSHOP"));
        Assert.Equal([RESOURCE], Shop.Object.GetAllInChildren<UI2D_Shop_CategoryTab>().Select(tab => tab.category));
        Assert.False(Director.ui.IsShow("ui_shop2Popup"));
        Shop.Hide();
        Assert.Equal(("", 0), (town.TakePaths(), closed));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_offer_that_has_ended_under_its_popup_is_not_ordered(bool isPass)
    {
        using var town = TestSeason.Town(static ans => ans.curr_season.closeTime += 4 * (long)NetTimer.DAY2SEC);
        My.SetResource(RESOURCE_TYPE.CASH, 900);
        var offer = isPass
            ? Town.ProductDataToSaleProduct_Seasonpass()!
            : Town.GetSaleProducts(TODAY)!.Single(entry => entry.productData?.todayGroupID == 2);
        var popup = Director.ui.GetUI<UI2D_Shop2Popup>("ui_shop2Popup")!;
        popup.Show(offer, null);
        town.Skip(2 * NetTimer.DAY2SEC);
        popup.Press("_btnPrice");
        Assert.DoesNotContain(town.TakeSent(), request => request is ReqBuyProduct);
        Assert.False(popup.isShow);
    }

    [Fact]
    public void Fuel_is_not_ordered_at_the_price_of_smaller_tanks()
    {
        using var town = new TestTown();
        My.SetResource(RESOURCE_TYPE.CASH, 900);
        Shop.Show(CONVENIENCE, null);
        Card(Shop, 1103).OnClick();
        My.SetMaxResources([0, 0, 0, My.GetMaxResource(RESOURCE_TYPE.FUEL) * 2, 0]);
        Director.ui.GetUI("ui_shop2Popup")!.Press("_btnPrice");
        Assert.DoesNotContain(town.TakeSent(), request => request is ReqBuyProduct);
        Assert.False(Director.ui.IsShow("ui_shop2Popup"));
    }

    [Fact]
    public void Goods_come_with_the_answer_and_what_was_in_chests_shows_once()
    {
        using var town = new TestTown();
        Shop.Show(DataHelper.GetProductData(1303)!, null);
        My.SetResource(RESOURCE_TYPE.CASH, 300);
        Card(Shop, 1303).OnClick();
        town.Press("ui_shop2Popup", "300");
        Assert.Equal(
            (1303u, 300L, 300), town.TakeSent() is [ReqBuyProduct asked] ? (asked.IDX, asked.CASH, My.GetCash()) : default);
        town.Line.Answer(new AnsBuyProduct
        {
            bill = new Money(gold: 1500), money = new Money(gold: 4500), cooltime = new() { idx = 1303, cnt = 1 },
            materia = [new() { idx = SamplePlayer.Rope, cnt = 2 }],
            rboxes = [Chest(gold: 500), Chest(material: SamplePlayer.Rope)],
        });
        Assert.Equal((0, 12), (My.GetCash(), My.GetMateriaCount(SamplePlayer.Rope)));
        Assert.Equal("Pearl chest | 1,000 | Gold", Words(Rewards));

        town.RunUntil(() => Director.ui.IsShow("ui_chestOpen"));
        town.RunUntil(() => !Director.ui.IsShow("ui_chestOpen"));
        town.Run();
        Assert.Matches(@"\+500 \| Gold \| \+2 \| Coil of rope \| 12/\d+ \| Collect$", Words(Rewards));
    }

    [Fact]
    public void A_show_without_chests_can_be_closed_and_that_of_a_battle_closes_itself()
    {
        using var town = new TestTown();
        Rewards.Show([5, 0, 0, 0, 7], null, [new() { idx = 4, cnt = 1 }], null, "Gift");
        town.Run(2.3f);
        Assert.Equal("Gift | 5 | Gold | 7 | Gems", Words(Rewards));
        town.Run(0.5f);
        town.Press("ui_hqPackage", "Collect");
        Assert.False(Rewards.isShow);

        int ends = 0;
        Rewards.ShowBattleReward([Chest(gold: 1)], () => ends++);
        town.RunUntil(() => Director.ui.IsShow("ui_chestOpen"));
        Director.ui.GetUI<UI2D_ChestOpen>("ui_chestOpen")!.OnClickBackButton();
        Rewards.OnClickBackButton();
        town.Run(1.3f);
        Assert.Equal((true, 0), (Rewards.isShow, ends));
        town.Run(5);
        Assert.Equal((false, 1), (Rewards.isShow, ends));
    }

    [Fact]
    public void A_chest_from_an_earlier_scene_stays_closed()
    {
        using var town = new TestTown();
        Packet.PostBox.ReqPostGetCount.Send(_ => Rewards.ShowBoxReward(Chest(gold: 1), null, false));
        town.Visit(release: false);
        town.Run(2);
        Assert.Equal((false, false), (Rewards.isShow, Director.ui.IsShow("ui_chestOpen")));
    }

    [Fact]
    public void A_card_that_cannot_be_bought_says_whether_waiting_helps()
    {
        using var town = new TestTown(5);
        foreach (uint bought in new uint[] { 1403, 1201 })
            My.UpdateProductPurchaseInfo(new() { idx = bought, cnt = 1, last = NetTimer.Now });
        My.SetResource(RESOURCE_TYPE.GOLD, My.GetMaxResource(RESOURCE_TYPE.GOLD));
        Assert.Contains("Sold out", Says(1403));
        Assert.Contains("Later", Says(1201));
        Assert.Contains("No room", Says(1101));

        var deal = Town.GetSaleProducts(TODAY)!.Single(entry => entry.productData?.todayGroupID == 2);
        My.UpdateProductPurchaseInfo(new() { idx = deal.id, cnt = 1, last = NetTimer.Now });
        Shop.Show(TODAY, null);
        Assert.Contains("Sold out", Words(Card(Shop, deal.id)));
        Assert.DoesNotContain("Again in", Words(Card(Shop, deal.id))); // tomorrow's deal is another one

        static string Says(uint id)
        {
            Shop.Show(DataHelper.GetProductData(id)!, null);
            return Words(Card(Shop, id));
        }
    }

    [Fact]
    public void A_free_chest_offers_one_more_for_a_video_and_that_one_none()
    {
        using var town = new TestTown();
        town.RunUntil(() => Director.ads.IsReadyToPlay(AD_TYPE.FREECHEST));
        int closings = 0;
        Rewards.ShowBoxReward(Chest(gold: 1), () => closings++, freechestReward: true);
        town.RunUntil(() => Words(Rewards).Contains("Open one more"));
        town.Press("ui_hqPackage", "Open one more");
        town.RunUntil(() => town.TakePaths() == "acc/ad_reward");
        town.Line.Answer(new Packet.Advertising.AnsRewards { rbox = Chest(gold: 77) });
        town.Line.Answer(new Packet.PostBox.AnsPostGetList { postList = [] });
        town.RunUntil(() => Words(Rewards).Contains("Collect"));
        Assert.Equal((true, 1), (Rewards.isShow, closings));
        Assert.EndsWith("+77 | Gold | Collect", Words(Rewards));
    }

    [Theory]
    [InlineData(RESULT_CODE.SUCCESS, "+77 | Gold | +3 | Hammer: 5m | +2 | Beacon | Collect", 2)]
    [InlineData(RESULT_CODE.CANNOT_FOUND_POST, "+77 | Gold | +3 | Hammer: 5m | Collect", 3)]
    public void What_the_server_had_to_post_comes_out_of_the_chest_as_well(RESULT_CODE second, string cards, int left)
    {
        using var town = new TestTown();
        town.RunUntil(() => Director.ads.IsReadyToPlay(AD_TYPE.FREECHEST));
        Rewards.OnAds();
        town.RunUntil(() => town.TakePaths() == "acc/ad_reward");
        town.Line.Answer(new Packet.Advertising.AnsRewards { rbox = Chest(gold: 77) });

        UserPostInfo Letter(long id, string text, long time) => new()
        {
            idx = id, regTime = time, postIdx = (int)PostDescDataCollection.inst.FirstRows().First(row => row.descSid == text).id,
        };
        town.Line.Answer(new Packet.PostBox.AnsPostGetList
        {
            postList =
            [
                Letter(1, "POST_CHEST", NetTimer.Now - 9), Letter(2, "POST_WELCOME", NetTimer.Now),
                Letter(3, ChestRules.Letter, NetTimer.Now), Letter(4, ChestRules.Letter, NetTimer.Now),
            ],
        });
        town.Line.Answer(new Packet.PostBox.AnsPostTake { postEquipment = [new() { idx = SamplePlayer.Hammer, cnt = 3 }] });
        town.Line.Answer(new Packet.PostBox.AnsPostTake { postEquipment = [new() { idx = 102, cnt = 2 }] }, second);
        Assert.Equal("post/get_list post/take post/take", town.TakePaths());
        town.RunUntil(() => Words(Rewards).Contains("Collect"));
        Assert.EndsWith(cards, Words(Rewards));
        Assert.Equal(left, My.postboxCount);
    }

    [Fact]
    public void A_purchase_for_show_is_remembered_and_gives_nothing()
    {
        using var town = new TestTown();
        var (pack, gold) = (DataHelper.GetProductData(1401)!, My.GetResource(RESOURCE_TYPE.GOLD));
        AnsPurchaseBuy? shown = null;
        Town.ReqTestPurchaseCashProduct2(pack, ans => shown = ans);
        Assert.True(shown is { bill.gold: 4000, equipments: [{ cnt: 5 }] });
        Assert.Equal(("", gold), (town.TakePaths(), My.GetResource(RESOURCE_TYPE.GOLD)));
        Assert.DoesNotContain(Town.GetSaleProducts(PACKAGE)!, entry => entry.id == pack.id);
    }

    [Theory]
    [InlineData(TutorialSupervisor.TutorialStep.NewStep3, 100u, true)]
    [InlineData(TutorialSupervisor.TutorialStep.PartStep_Office, 22u, false)]
    [InlineData(TutorialSupervisor.TutorialStep.PartStep_Material, SamplePlayer.Lab, true)]
    public void A_lesson_opens_the_buildings_on_its_own_card(TutorialSupervisor.TutorialStep step, uint building, bool isLocked)
    {
        using var town = Young(100, SamplePlayer.Lab);
        if (step == TutorialSupervisor.TutorialStep.NewStep3)
            Director.tutorial.SetServerTutorialId(0b111);
        Director.tutorial.tutorialUseStepId = step;
        var shop = Director.ui.GetUI<UI2D_ShopBuilding>("ui_shopBuilding")!;
        shop.Show(BUILDING_BATTLE);
        Assert.Same(Card(shop, building).GetUIComponent<UIRect>("_icon"), shop.focusPointTM);
        shop.OnClose();
        Assert.Equal(isLocked, shop.isShow);
        Assert.Equal(isLocked, Card(shop, building).GetUIComponent<Button>("_btnBuy")!.IsUsable);
    }

    [Fact]
    public void Buildings_that_can_be_built_come_first_and_the_others_say_why_not()
    {
        using var town =
            new TestTown(3, login => login.buildings = Array.FindAll(login.buildings, built => built.bidx != SamplePlayer.Lab));
        var shop = Director.ui.GetUI<UI2D_ShopBuilding>("ui_shopBuilding")!;
        shop.Show(NONE);
        Assert.Equal(
            (SamplePlayer.Lab, 1), (shop.Object.GetInChildren<UI2D_Shop_ItemBase>()!.info.id, Town.totalSaleBuildingAlarm));
        var complete = Card(shop, SamplePlayer.Armory);
        Assert.EndsWith("All built", Words(complete));
        Assert.Equal(SkinState.Normal, complete.Object.GetInChildren<Image>()!.State);

        shop.Show(BUILDING_ECONOMY);
        var office = Card(shop, Town.saleOfficeData[2].id);
        Assert.Equal(SkinState.Disabled, office.Object.GetInChildren<Image>()!.State);
        Assert.Matches("^2/4 .*Needs Lighthouse level 6$", Words(office));
        office.OnClick();
        Assert.Null(Director.selection);

        shop.Show(DataHelper.GetBuildingData(SamplePlayer.Lab, 1)!);
        shop.SetTutorialLockInteractable(true);
        shop.OnClickBackButton();
        Assert.True(shop.isShow);
        shop.focusPointTM!.Object.GetInParents<UI2D_Shop_ItemBase>()!.OnClick();
        Assert.False(shop.isShow);
        var site = Assert.IsAssignableFrom<BuildingActor>(Director.selection);
        Town.PurchaseBuildingData_Confirm(site);
        Assert.Equal(("bd/build", false, 0), (town.TakePaths(), Town.IsPurchasingBuilding(site), Town.totalSaleBuildingAlarm));
    }
}
