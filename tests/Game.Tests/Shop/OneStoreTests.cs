using Orvo.Game.Net.Struct;
using Orvo.Runtime;
using static Orvo.Game.Packet.Shop;
using static Orvo.Game.Tests.TestTown;

namespace Orvo.Game.Tests;

/// <summary>Purchases through the second store: between its pretend plug-in and a server that the test plays.</summary>
public sealed class OneStoreTests : IDisposable
{
    const uint Pouch = 1001, Barge = 1003;

    readonly TestTown town = new();
    readonly List<string> told = [];

    public OneStoreTests()
    {
        Store.Market = StoreMarket.One;
        Restart();
    }

    public void Dispose() => town.Dispose();

    static StoreSettings Store => GameContext.Of<StoreSettings>();
    static OneStoreManager Manager => ObjectHelper.FindAllActive<OneStoreManager>().Single();

    void Begin(uint product, long transaction)
    {
        Town.ReqPurchaseCashProduct2(DataHelper.GetProductData(product)!, ans => told.Add($"{product} {ans.result}"));
        Assert.IsType<ReqPurchaseOneStoreTx>(town.TakeSent().Single());
        town.Line.Answer(new AnsPurchaseTx { purchase_tx_idx = transaction });
    }

    void Pay()
    {
        SystemUI.canvas.Object.GetInChildren<UISys_MessageBox>()!.Object.Get<Scope>()!.Find<Button>("_ok")!.Clicked!();
        town.Run(0.3f);
    }

    /// <summary>
    /// Connects to the store anew, as at a start, and returns the transactions that are sent to the server again.
    /// </summary>
    List<uint> Restart()
    {
        town.TakeSent();
        (Director.iap.InAppPurchase as InAppPurchaseOne)?.Destroy();
        town.Run();
        Director.iap.Initialize(Director.product);
        return [.. town.TakeSent().OfType<ReqPurchaseOneStoreBuy>().Select(sent => sent.TX)];
    }

    [Fact]
    public void Only_the_purchase_that_the_server_has_taken_is_consumed()
    {
        Begin(Pouch, 77);
        Pay();
        var sent = Assert.IsType<ReqPurchaseOneStoreBuy>(town.TakeSent().Single());
        Assert.NotNull(StoreOrder.VerifyPurchaseId(sent.TID, "orvo.gems.80", "77"));
        town.Line.Answer(new AnsPurchaseBuy(), RESULT_CODE.ERROR);
        SystemUI.CloseAllMessages();
        Begin(Barge, 78);
        Pay();
        town.Line.Answer(new AnsPurchaseBuy());
        Assert.Equal(["1001 ERROR", "1003 SUCCESS"], told);

        Assert.Equal([77u], Restart());
        town.Line.Answer(new AnsPurchaseBuy(), RESULT_CODE.ERROR);
        Assert.Null(town.Game.Message);
        Assert.Equal([77u], Restart());
        town.Line.Answer(new AnsPurchaseBuy { money = new Money(cash: 280), equipments = [new() { idx = 202, cnt = 5 }] });
        Assert.Equal((280, 5), (My.GetCash(), My.GetEquipmentCount(202)));
        Assert.Contains("attribution bought revenue=0.99 currency= transaction=77", GameContext.Of<Reports>().All);
        Assert.Empty(Restart());
    }

    [Theory]
    [InlineData(StoreManner.Asks, "getPurchaseIntent error", "$0.99")]
    [InlineData(StoreManner.Refuses, "getPurchaseIntent error", "$0.99")]
    [InlineData(StoreManner.Closed, "Warning!!", "＄ 0")]
    public void What_is_not_paid_ends_with_an_empty_answer_and_a_message(StoreManner manner, string title, string price)
    {
        Store.Manner = manner;
        Restart();
        Begin(Pouch, 5);
        if (manner == StoreManner.Asks)
            SystemUI.ExecuteMessage(); // cancels
        else if (manner == StoreManner.Refuses)
            Pay();
        else
            Assert.True(town.Game.Log.Remove("No Service Created"));
        Assert.Equal(("1001 UNKNOWN", title, ""), (told.Single(), town.Game.Message?.Title, town.TakePaths()));
        Assert.False(SystemUI.canvas.Object.GetInChildren<UISys_Waiting>()?.isShow ?? false);
        Assert.Equal(price, Director.iap.GetPriceText(DataHelper.GetProductData(Pouch)!));
    }

    [Fact]
    public void The_plug_ins_errors_are_told_apart()
    {
        (Action<string> Listener, string Answer, string? Title)[] cases =
        [
            (Manager.PurchaseFlowListener, "onError10: sign in", "getLoginIntent "),
            (Manager.PurchaseFlowListener, "onError4: no product orvo.gems.100", "getPurchaseIntent error"),
            (Manager.PurchaseFlowListener, "onSuccess{", "PurchaseFlowListener Exception"),
            (Manager.QueryPurchaseListener, "onError100", "getPurchase error"),
            (Manager.QueryPurchaseListener, "onSuccess{}", "QueryPurchaseListener Exception"),
            (Manager.QueryPurchaseListener, "onSuccess[]", null),
            (Manager.QueryProductsListener, "10 seconds have passed", "queryProducts error"),
        ];
        foreach (var (listener, answer, title) in cases)
        {
            listener(answer);
            Assert.Equal((answer, title), (answer, town.Game.Message?.Title));
            SystemUI.CloseAllMessages();
        }
    }
}
