using System.Collections;
using System.Globalization;
using static Orvo.Game.Packet.Shop;

namespace Orvo.Game;

/// <summary>
/// Sells through the device's store. A purchase is confirmed there only after the game server has accepted it; until then the
/// store delivers it again at every start, and the server grants each transaction once. So nothing paid is lost, wherever it
/// stops.
/// </summary>
public sealed class InAppPurchaseAOSIOS : IInAppPurchase, IStoreListener
{
    /// <summary>A purchase in progress: the account and the product, the transaction on the server, and the callback.</summary>
    sealed record Order(long UID, string PurchaseCode, string Payload, Action<AnsPurchaseBuy>? Completion)
    {
        public string Record => $"{UID}/{PurchaseCode}/{Payload}";
    }

    /// <summary>The data that the store has signed, and its signature, in the form that the server expects.</summary>
    readonly record struct Receipt(StoreOrder Order, string PurchaseData, string DataSignature);

    /// <summary>The purchases of this run that the store has neither delivered nor refused yet.</summary>
    readonly List<Order> mStarted = [];

    PretendStore? mStoreController;
    PlayerPrefsManager.PayloadRecorder mPayloadRecorder = null!;
    bool mPendingPurchaseProcessed;

    public void Initialize(IEnumerable<string> storePurchaseCodes)
    {
        mPayloadRecorder = Director.playerPrefs.GetRecorder<PlayerPrefsManager.PayloadRecorder>(PlayerPrefsManager.payLoad);
        if (PretendStore.Open(this, storePurchaseCodes, "pretendStore") is { } store)
            OnInitialized(store);
        else
            OnInitializeFailed();
    }

    /// <summary>Resumes the purchases that earlier runs have left unconfirmed.</summary>
    public void OnInitialized(PretendStore store)
    {
        mStoreController = store;
        store.ExplainsFailures = true;
        store.Unconfirmed.ForEach(OnPurchaseDelivered);
    }

    /// <summary>
    /// Called if the store does not start. Prices then come from the table, and nothing can be bought in this run.
    /// </summary>
    public void OnInitializeFailed() { }

    public string GetPriceText(ProductData data) =>
        mStoreController?.WithID(data.storePurchaseCode)?.localizedPriceString ?? InAppPurchaseManager.GetTablePriceText(data);

    public void Purchase(string storePurchaseCode, string transactionID, Action<AnsPurchaseBuy>? completion)
    {
        if (mStoreController?.WithID(storePurchaseCode) is not { } product)
        {
            SystemUI.Tell("STORE_TITLE", "STORE_DESC_CLOSED");
            completion?.Invoke(new AnsPurchaseBuy());
            return;
        }
        var order = new Order(Director.my!.uid, storePurchaseCode, transactionID, completion);
        mStarted.Add(order);
        mPayloadRecorder.AddRecord(order.Record);
        mStoreController.InitiatePurchase(product, transactionID);
    }

    /// <summary>
    /// Forgets the purchases in progress. If the store still delivers one, it counts as a purchase of an earlier run.
    /// </summary>
    public void Release() => mStarted.Clear();

    /// <summary>
    /// Ends a failed purchase. Nothing is confirmed here, even for a duplicate: the server may never have seen the first
    /// purchase.
    /// </summary>
    public void OnPurchaseFailed(StoreProduct product, PurchaseFailureReason reason) =>
        TakeStarted(product, null)?.Completion?.Invoke(new AnsPurchaseBuy());

    /// <summary>
    /// Removes and returns the purchase in progress with this transaction; without a transaction, the latest one of the product.
    /// </summary>
    Order? TakeStarted(StoreProduct product, string? payload)
    {
        var order = mStarted.FindLast(order => order.PurchaseCode == product.id && order.Payload == (payload ?? order.Payload));
        mStarted.Remove(order!);
        return order;
    }

    public void OnPurchaseDelivered(StoreProduct product) => Director.AddTask(ProcessPurchase(product));

    /// <summary>
    /// Sends a purchase to the server. It blocks the director's queue, and so the next scene change, until the server has
    /// answered.
    /// </summary>
    IEnumerator ProcessPurchase(StoreProduct product)
    {
        mPendingPurchaseProcessed = false;
        CheckPendingPurchaseStatus(product);
        while (!mPendingPurchaseProcessed)
            yield return null;
    }

    /// <summary>
    /// Matches a delivered purchase to its order by the receipt. One that this run did not start goes to the current player.
    /// </summary>
    void CheckPendingPurchaseStatus(StoreProduct product)
    {
        var receipt = ParseReceipt(product.receipt);
        var started = TakeStarted(product, receipt?.Order.Payload);
        bool isRecovery = started is null;
        var order = started ?? new Order(Director.my!.uid, product.id, receipt?.Order.Payload ?? "", null);
        if (receipt is not { } signed || order.UID != Director.my!.uid || !uint.TryParse(order.Payload, out uint tx))
        {
            mPendingPurchaseProcessed = true;
            order.Completion?.Invoke(new AnsPurchaseBuy());
            return;
        }
        ReqPurchaseGoogleBuy.Send(
            tx, signed.PurchaseData, signed.DataSignature, product.localizedPrice.ToString(CultureInfo.InvariantCulture),
            product.isoCurrencyCode, isRecovery, answer => PCK_AnsPurchaseBuy(answer, product, order, isRecovery));
    }

    static Receipt? ParseReceipt(string? receipt)
    {
        if (receipt is null)
            return null;
        try
        {
            var payload = JSONNode.Parse(JSONNode.Parse(receipt)["Payload"].Text);
            string json = payload["json"].Text;
            return new Receipt(StoreOrder.FromJson(json), StoreOrder.Encode(json), payload["signature"].Text);
        }
        catch (FormatException)
        {
            return null;
        }
    }

    void PCK_AnsPurchaseBuy(AnsPurchaseBuy answer, StoreProduct product, Order order, bool isRecovery)
    {
        mPendingPurchaseProcessed = true;
        if (answer.result == RESULT_CODE.SUCCESS)
        {
            if (answer.money.isValid)
                Director.my!.SetResources(answer.money);
            MarketingManager.SetRevenueTracking((double)product.localizedPrice, product.isoCurrencyCode, product.transactionID);
            mStoreController!.ConfirmPendingPurchase(product);
            mPayloadRecorder.RefreshRecords(order.Record);
            if (isRecovery)
                Director.town.PCK_PurchaseBuy2(answer);
        }
        order.Completion?.Invoke(answer);
    }
}
