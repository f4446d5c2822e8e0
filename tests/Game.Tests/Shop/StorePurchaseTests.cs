/*
 * Plays whole purchases, with the test in the server's place: Begin asks for a product and answers
 * with a transaction number, Pay presses the store's button, and the test then reads the receipt
 * request and answers it. Restart shows what the store still holds, so an empty result means that
 * a purchase was confirmed. Results of the callbacks gather in told, in the order in which they
 * come. Requests have to be taken before a step whose own requests are checked, or older ones
 * would be counted with them.
 */
using Orvo.Game.Net.Struct;
using static Orvo.Game.Packet.Shop;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Purchases for money: between the pretend store and a server that the test plays.</summary>
public sealed class StorePurchaseTests : IDisposable
{
    const uint Pouch = 1001, Barge = 1003;

    readonly TestTown town = new();
    readonly List<string> told = [];

    public void Dispose() => town.Dispose();

    static StoreSettings Store => GameContext.Of<StoreSettings>();

    /// <summary>Begins a purchase, up to the store's question.</summary>
    void Begin(uint product, long transaction)
    {
        // The callback writes the product and the result, such as "1001 SUCCESS", so told shows
        // which purchase was answered as well as how.
        Town.ReqPurchaseCashProduct2(DataHelper.GetProductData(product)!, ans => told.Add($"{product} {ans.result}"));
        town.Line.Answer(new AnsPurchaseTx { purchase_tx_idx = transaction });
        // Drops the requests that led to the question, so that a test which pays next finds only
        // the receipt.
        town.TakeSent();
    }

    void Pay()
    {
        // Needs an open question, and throws if there is none. The store answers over later
        // frames, so some time is run after the press.
        var question = SystemUI.canvas.Object.GetInChildren<UISys_MessageBox>()!;
        question.Object.Get<Runtime.Scope>()!.Find<Runtime.Button>("_ok")!.Clicked!();
        town.Run(0.3f);
    }

    /// <summary>Starts the store anew, which then delivers what it still holds, and returns the requests that follow.</summary>
    List<ReqPurchaseGoogleBuy> Restart()
    {
        // Clears older requests first, so the list holds only receipts that the new start itself
        // brings.
        town.TakeSent();
        Director.iap.Initialize(Director.product);
        town.Run(0.3f);
        return [.. town.TakeSent().OfType<ReqPurchaseGoogleBuy>()];
    }

    [Fact]
    public void A_purchase_is_confirmed_to_the_store_only_once_the_server_has_taken_it()
    {
        Begin(Pouch, 77);
        Pay();
        var sent = Assert.IsType<ReqPurchaseGoogleBuy>(Assert.Single(town.TakeSent()));
        // The transaction number travels twice: as the number 77 beside the receipt, and as the
        // text "77" within the signed order.
        Assert.Equal((77u, "0.99", "USD"), (sent.TX, sent.LCPRICE, sent.CCODE));
        Assert.Equal(("orvo.gems.80", "77"), StoreOrder.Verify(sent.PURCHASE, sent.SIGNATURE) is { } order
            ? (order.ProductId, order.Payload)
            : default);
        // An error leaves the order unconfirmed, which is why the restart below delivers 77 again.
        town.Line.Answer(new AnsPurchaseBuy(), RESULT_CODE.ERROR);
        SystemUI.CloseAllMessages();

        Begin(Pouch, 78); // a duplicate, which must not confirm the first
        SystemUI.ExecuteMessage();
        Assert.Equal(77u, Assert.Single(Restart()).TX);
        town.Line.Answer(new AnsPurchaseBuy(), RESULT_CODE.ERROR);
        Assert.Null(town.Game.Message); // what comes again fails in silence

        // The second error did not confirm the order either, so it comes a third time. Only the
        // success that follows ends it, and the last restart finds nothing.
        Assert.Single(Restart());
        town.Line.Answer(new AnsPurchaseBuy { money = new Money(cash: 280), equipments = [new() { idx = 202, cnt = 5 }] });
        Assert.Equal((280, 5), (My.GetCash(), My.GetEquipmentCount(202)));
        Assert.Empty(Restart());
        // Two entries for three answers to receipts: those delivered after a restart have no
        // callback left to tell.
        Assert.Equal(["1001 ERROR", "1001 UNKNOWN"], told);
    }

    [Fact]
    public void Purchases_that_overlap_keep_their_own_product_and_callback()
    {
        // The first purchase is held back and the second is not, so the server meets transaction 2
        // before 1. Each receipt must still carry its own product, and each answer must reach its
        // own callback.
        Store.Manner = StoreManner.Late;
        Begin(Pouch, 1);
        Pay();
        Store.Manner = StoreManner.Asks;
        Begin(Barge, 2);
        Pay();
        foreach (var (transaction, code) in new[] { (2u, "orvo.gems.1200"), (1u, "orvo.gems.80") })
        {
            town.RunUntil(() => town.Line.Sent[^1] is ReqPurchaseGoogleBuy receipt && receipt.TX == transaction);
            var sent = (ReqPurchaseGoogleBuy)town.Line.Sent[^1];
            Assert.Equal(code, StoreOrder.Verify(sent.PURCHASE, sent.SIGNATURE)!.ProductId);
            town.Line.Answer(new AnsPurchaseBuy());
        }
        Assert.Equal(["1003 SUCCESS", "1001 SUCCESS"], told);
    }

    [Theory]
    [InlineData("cancelled")]
    [InlineData("declined")]
    [InlineData("closed")]
    [InlineData("too high a transaction")]
    public void What_does_not_reach_the_server_ends_with_an_empty_answer(string why)
    {
        Store.Manner = why switch { "declined" => StoreManner.Refuses, "closed" => StoreManner.Closed, _ => StoreManner.Asks };
        Restart();
        // 1L << 32 is 4,294,967,296, one more than a uint holds, and the receipt's TX is a uint.
        // Such a purchase must end without a request.
        Begin(Pouch, why == "too high a transaction" ? 1L << 32 : 5);
        if (why is "declined" or "too high a transaction")
            Pay();
        // For "cancelled" this ends the store's question in place of Pay; for "declined" it ends
        // the message that follows the payment.
        if (why is "declined" or "cancelled")
            SystemUI.ExecuteMessage();
        Assert.Equal(["1001 UNKNOWN"], told);
        Assert.Equal(why == "closed", town.Game.Message is not null);
        Assert.Equal("", town.TakePaths());
        // An indicator that was never made counts as hidden.
        Assert.False(SystemUI.canvas.Object.GetInChildren<UISys_Waiting>()?.isShow ?? false);
    }

    [Theory]
    [InlineData(false, "1001 SUCCESS")]
    [InlineData(true, "")]
    public void A_silent_store_gives_the_screen_back_and_may_deliver_later(bool leaves, string presented)
    {
        // Time counts from the payment, not from the question: after 30 seconds of an open
        // question and 9 more once paid, the screen still waits, and 2 seconds later it is given
        // back with a message.
        Store.Manner = StoreManner.Late;
        Begin(Pouch, 9);
        town.Run(30); // the question can wait
        Assert.True(SystemUI.isWaiting);
        Pay();
        town.Run(9);
        Assert.True(SystemUI.isWaiting);
        town.Run(2);
        Assert.Equal((false, "Pretend store"), (SystemUI.isWaiting, town.Game.Message?.Title));
        SystemUI.ExecuteMessage();
        // Leaving the scene drops only the callback, so told stays empty, while the cash of 280 is
        // credited in both cases.
        if (leaves)
            town.Visit(release: false);
        town.RunUntil(() => town.Line.Sent[^1] is ReqPurchaseGoogleBuy);
        town.Line.Answer(new AnsPurchaseBuy { money = new Money(cash: 280) });
        Assert.Equal((280, presented), (My.GetCash(), string.Concat(told)));
    }

    [Fact]
    public void A_scene_that_ends_during_a_purchase_leaves_no_waiting_indicator()
    {
        Begin(Pouch, 9);
        SystemUI.CloseAllMessages(); // the idle check drops the store's question, and returns to the title
        town.Visit(release: false);
        town.Run(1);
        Assert.False(SystemUI.isWaiting);
    }

    [Fact]
    public void A_late_delivery_leaves_the_popup_of_another_product_open()
    {
        // The purchase of the pouch runs past the waiting time, and the same popup is then shown
        // for the barge. The late answer for the pouch must not close it.
        Store.Manner = StoreManner.Late;
        var popup = Director.ui.GetUI<UI2D_Shop2Popup>("ui_shop2Popup")!;
        var gems = Town.GetSaleProducts(SHOP_CATEGORY.RESOURCE)!;
        popup.Show(gems.Find(entry => entry.id == Pouch)!, null);
        popup.Press("_btnPrice");
        town.Line.Answer(new AnsPurchaseTx { purchase_tx_idx = 3 });
        Pay();
        town.Run(11);
        SystemUI.ExecuteMessage();
        popup.Hide();
        popup.Show(gems.Find(entry => entry.id == Barge)!, null);
        town.RunUntil(() => town.Line.Sent[^1] is ReqPurchaseGoogleBuy);
        town.Line.Answer(new AnsPurchaseBuy());
        Assert.True(popup.isShow);
    }

    [Fact]
    public void A_receipt_that_was_changed_proves_nothing()
    {
        // Changing "80" to "1200" would turn the small product into the big one, but the signature
        // still belongs to the old text. Verify tells this by null and does not throw, even for
        // text that is no receipt.
        string json = new StoreOrder("a", "orvo.gems.80", "1").ToJson();
        Assert.NotNull(StoreOrder.Verify(StoreOrder.Encode(json), StoreOrder.Sign(json)));
        Assert.Null(StoreOrder.Verify(StoreOrder.Encode(json.Replace("80", "1200")), StoreOrder.Sign(json)));
        Assert.Null(StoreOrder.Verify("no Base64", ""));
    }
}
