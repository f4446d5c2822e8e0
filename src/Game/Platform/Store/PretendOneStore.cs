using static Orvo.Game.OneStoreManager;

namespace Orvo.Game;

/// <summary>
/// Simulates the ONE store's billing plug-in: it accepts that plug-in's calls and answers in its texts, while a
/// <see cref="PretendStore"/> asks the player, signs and stores purchases. An error is a number and words: "onError1: Cancelled".
/// </summary>
sealed class PretendOneStore(OneStoreManager manager) : IStoreListener
{
    const string Shelf = "pretendOneStore";
    const int UserCancelled = 1, BillingUnavailable = 3, ItemUnavailable = 4, AlreadyOwned = 7;

    PretendStore? store;

    static string Success => Prefix(CBType.Success);

    /// <summary>
    /// Connects to the store. The key would let the game verify the store's signatures; here the server does that.
    /// </summary>
    public void connect(string publicKey)
    {
        store = PretendStore.Open(this, Director.product.storePurchaseCodes, Shelf);
        manager.ServiceConnectionListener(Prefix(store is null ? CBType.Disconnected : CBType.Connected));
    }

    public void dispose() => store = null;

    public void launchUpdateOrInstallFlow() => Director.service.OpenReview();

    /// <summary>Signs in at once, because the simulated store has no accounts.</summary>
    public void launchLoginFlow(int version) => manager.LoginFlowListener(Success);

    public void isBillingSupported(int version) =>
        manager.BillingSupportedListener(version == IAP_API_VERSION ? Success : Error(BillingUnavailable, "STORE_DESC_DECLINED"));

    public void getProductDetails(int version, IEnumerable<string> products, string type)
    {
        foreach (var product in products.Select(store!.WithID).OfType<StoreProduct>())
        {
            var detail = new ProductDetail(product.id, type, product.localizedPriceString, product.id);
            manager.QueryProductsListener(Success + detail.ToJson());
        }
    }

    /// <summary>Answers once for each purchase that is paid and not consumed, or with an empty list.</summary>
    public void getPurchase(int version, string type)
    {
        foreach (string purchase in store!.Unconfirmed.Select(Describe).DefaultIfEmpty("[]").ToList())
            manager.QueryPurchaseListener(Success + purchase);
    }

    public void launchPurchaseFlow(int version, string productId, string productType, string payload)
    {
        if (productType == InAppPurchaseOne.inapp_type && store!.WithID(productId) is { } product)
            store.InitiatePurchase(product, payload);
        else
            manager.PurchaseFlowListener(Error(ItemUnavailable, "ONETEXT_SHOP_OFFER_ENDED"));
    }

    public void consumeItem(int version, string json)
    {
        var purchase = PurchaseData.FromJson(json);
        if (store!.WithID(purchase.productId) is { } product && product.transactionID == purchase.orderId)
            store.ConfirmPendingPurchase(product);
    }

    void IStoreListener.OnPurchaseDelivered(StoreProduct product) => manager.PurchaseFlowListener(Success + Describe(product));

    void IStoreListener.OnPurchaseFailed(StoreProduct product, PurchaseFailureReason reason) =>
        manager.PurchaseFlowListener(Error(
            reason switch
            {
                PurchaseFailureReason.UserCancelled => UserCancelled,
                PurchaseFailureReason.DuplicateTransaction => AlreadyOwned,
                _ => BillingUnavailable,
            },
            PretendStore.TextOf(reason)));

    static string Error(int number, string key) => $"{Prefix(CBType.Error)}{number}: {LocalHelper.GetText(key)}";

    static string Describe(StoreProduct product)
    {
        var order = product.Pending!;
        string purchase = new PurchaseData(
            order.OrderId, GameContext.Of<DeviceSettings>().Identifier, order.ProductId, NetTimer.Now * 1000,
            order.ToPurchaseId(), order.Payload).ToJson();
        return new Onestore_PurchaseResponse(InAppPurchaseOne.inapp_type, purchase, StoreOrder.Sign(purchase)).ToJson();
    }
}
