using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Times that run out on an open page, and what then happens there.</summary>
public sealed class CountdownTests
{
    const uint Shield = 1201, DailyPack = 1404, DailyGems = 1, Booster = 2; // two products, and the buffs of a pack and an item

    static UIBase Page(string name) => Director.ui.GetUI(name)!;

    [Theory]
    [InlineData("shield", "Again in 2m 0s", "Again in 59s", "100")]
    [InlineData("daily gems", "Again in 2m", "Again in 1m", "$4.99")]
    [InlineData("booster", "2m", "59s", "")]
    [InlineData("letter", "2m", "1m", "")]
    [InlineData("battle", "1m ago", "2m ago", "3m ago")]
    public void A_time_runs_and_what_it_waits_for_happens(string what, string first, string later, string last)
    {
        using var town = new TestTown(5);
        var read = Open(town, what);
        town.Run();
        Assert.Equal(first, read());
        town.Skip(60);
        town.Run(1.1f);
        Assert.Equal(later, read());
        town.Skip(60);
        town.Run(2.1f);
        town.Line.AnswerAll(static request => request is Packet.PostBox.ReqPostGetList);
        Assert.Equal(last, read());
    }

    /// <summary>Opens the shop. Returns how a card tells when its product is back, or what it costs.</summary>
    static Func<string> Card(SHOP_CATEGORY tab, uint product)
    {
        var shop = Director.ui.GetUI<UI2D_Shop2>("ui_shop2")!;
        shop.Show(tab, null);
        return () =>
        {
            var card = shop.Object.GetAllInChildren<UI2D_Shop_ItemBase>().Single(card => card.info.id == product);
            return card.Reads("_saleTime") + card.Reads("_price");
        };
    }

    /// <summary>Opens the page with something that is over in two minutes. Returns how it reads.</summary>
    static Func<string> Open(TestTown town, string what)
    {
        long end = NetTimer.Now + 120;
        switch (what)
        {
            case "shield":
                float rest = DataHelper.GetProductData(Shield)!.rebuyCoolTime;
                My.UpdateProductPurchaseInfo(new() { idx = Shield, cnt = 1, last = end - (long)rest });
                return Card(SHOP_CATEGORY.CONVENIENCE, Shield);
            case "daily gems":
                Director.userEvent.UpdateBuffs([new() { idx = DailyGems, startDate = 1, endDate = end }]);
                return Card(SHOP_CATEGORY.PACKAGE, DailyPack);
            case "booster":
                Director.userEvent.UpdateBuffs([new() { idx = Booster, startDate = 1, endDate = end }]);
                Director.ui.OpenUserInfos(UI2D_UserInfos.Page.PROFILE);
                return () => Page("ui_userInfos").Object.GetInChildren<UIPS_PlayerBuffInfo>()?.Reads("_txtTime") ?? "";
            case "letter":
                var gems = PostItemDataCollection.inst.FirstRows().First(row => row.itemType == POST_ITEM_TYPE.CASH);
                Director.ui.OpenUserInfos(UI2D_UserInfos.Page.POSTBOX);
                town.Line.AnswerLast<Packet.PostBox.ReqPostGetList>(new Packet.PostBox.AnsPostGetList
                {
                    postList = [new() { idx = 1, expireTime = end, postItemIdx = (int)gems.id, recvItemCnt = 5 }],
                });
                return () => Page("ui_userInfos").Object.GetInChildren<UIPS_PostBoxSlot>()?.Reads("_txtTime") ?? "";
            default:
                My.UpdateBattleRecord(
                    [new() { bsk = "b", t_n = "Bo", att = "D", end = NetTimer.Now - 90, t_arms = [], guildName = "null" }]);
                Page("ui_battleRecord").Show();
                return () => Page("ui_battleRecord").Object.GetInChildren<UI2D_BattleRecord.Item>()!.Reads("txt_time");
        }
    }
}
