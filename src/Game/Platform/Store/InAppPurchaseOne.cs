using System.Globalization;
using Orvo.Runtime;
using static Orvo.Game.OneStoreManager;
using static Orvo.Game.Packet.Shop;

namespace Orvo.Game;

/// <summary>
/// Sells through the ONE store. A purchase is consumed there only after the game server has accepted it; until then the store
/// lists it at every connection, and the server grants each transaction once.
/// </summary>
public sealed class InAppPurchaseOne : IInAppPurchase
{
    /// <summary>The store's types of products: single purchases and subscriptions.</summary>
    public const string inapp_type = "inapp", auto_type = "auto";

    readonly List<ProductDetail> mProductDetails = [];
    List<string> mPurchaseCodes = [];
    OneStoreManager? mOneStoreMgr;
    bool mIsBillingSupported;

    // The purchase in progress.
    Action<AnsPurchaseBuy>? mShowPurchaseResult;
    string? mPurchaseCode, mTransactionID;

    public void Initialize(IEnumerable<string> storePurchaseCodes)
    {
        mPurchaseCodes = [.. storePurchaseCodes];
        var manager = mOneStoreMgr ??= new SceneObject("OneStore").Add<OneStoreManager>();
        manager.Initialize();
        manager.serviceConnectionEvent = GetPurchases;
        manager.serviceConnectionEvent += GetProductDetails;
        manager.getPurchaseEvent = ConsumeUnConsumedItems;
        manager.isBillingSupportedEvent = BuyProductInApp;
        manager.buyProductEvent = data => ReqPurchaseOneStoreBuy(data, recoverUnfinishedBuy: false);
        manager.buyFailedEvent = () => Complete(new AnsPurchaseBuy());
        manager.getProductDetailsEvent = AddProductDetails;
        manager.connectService(GameContext.Of<StoreSettings>().base64EncodedPublicKey);
    }

    public void Login() => mOneStoreMgr?.Login();

    public void Destroy()
    {
        mOneStoreMgr?.destroy();
        ObjectHelper.Destroy(mOneStoreMgr?.Object);
        mOneStoreMgr = null;
    }

    /// <summary>Forgets the purchase in progress. If the store still delivers it, it counts as one of an earlier run.</summary>
    public void Release() => (mShowPurchaseResult, mPurchaseCode, mTransactionID) = (null, null, null);

    public string GetPriceText(ProductData data) =>
        FindDetail(data.storePurchaseCode)?.price ?? InAppPurchaseManager.GetTablePriceText(data);

    public void Purchase(string storePurchaseCode, string transactionID, Action<AnsPurchaseBuy>? completion)
    {
        (mShowPurchaseResult, mPurchaseCode, mTransactionID) = (completion, storePurchaseCode, transactionID);
        if (mOneStoreMgr is null)
            Complete(new AnsPurchaseBuy());
        else if (mIsBillingSupported)
            BuyProductInApp(Prefix(CBType.Success));
        else
            mOneStoreMgr.isBillingSupported();
    }

    void GetPurchases(string answer)
    {
        if (Is(answer, CBType.Connected))
            mOneStoreMgr!.getPurchases(inapp_type);
    }

    void GetProductDetails(string answer)
    {
        if (Is(answer, CBType.Connected))
            mOneStoreMgr!.getProductDetails(mPurchaseCodes, inapp_type);
    }

    void AddProductDetails(ProductDetail detail) => mProductDetails.Add(detail);

    ProductDetail? FindDetail(string? code) => mProductDetails.FindLast(detail => detail.productId == code);

    void BuyProductInApp(string answer)
    {
        mIsBillingSupported = answer == Prefix(CBType.Success);
        if (mIsBillingSupported && mTransactionID is not null)
            mOneStoreMgr!.buyProduct(mPurchaseCode!, inapp_type, mTransactionID);
        else
            Complete(new AnsPurchaseBuy());
    }

    void ConsumeUnConsumedItems(PurchaseData data) => ReqPurchaseOneStoreBuy(data, recoverUnfinishedBuy: true);

    /// <summary>
    /// Sends a purchase to the server. Each request keeps its own purchase, so that an answer can never consume another one.
    /// </summary>
    void ReqPurchaseOneStoreBuy(PurchaseData data, bool recoverUnfinishedBuy)
    {
        if (!uint.TryParse(data.developerPayload, out uint tx))
        {
            PCK_AnsPurchaseBuy(new AnsPurchaseBuy(), data);
            return;
        }
        Packet.Shop.ReqPurchaseOneStoreBuy.Send(tx, data.purchaseId, recoverUnfinishedBuy, ans => PCK_AnsPurchaseBuy(ans, data));
    }

    void PCK_AnsPurchaseBuy(AnsPurchaseBuy answer, PurchaseData data)
    {
        bool isAwaited = data.developerPayload == mTransactionID;
        if (answer.result == RESULT_CODE.SUCCESS)
        {
            if (answer.money.isValid)
                Director.my!.SetResources(answer.money);
            Consume(data);
            if (FindDetail(data.productId) is { } detail)
                MarketingManager.SetRevenueTracking(AmountOf(detail.price), "", data.developerPayload);
            if (!isAwaited)
                Director.town.PCK_PurchaseBuy2(answer); // no page waits for it, but its chests and items must arrive
        }
        if (isAwaited)
            Complete(answer);
    }

    void Consume(PurchaseData data)
    {
        if (data.purchaseId == "")
            AndroidNative.showMessage("error", "no  data to consume", "ok");
        else
            mOneStoreMgr?.consume(data.ToJson());
    }

    /// <summary>Ends the purchase in progress. It is released before the callback, which may begin the next one.</summary>
    void Complete(AnsPurchaseBuy answer)
    {
        var completion = mShowPurchaseResult;
        Release();
        completion?.Invoke(answer);
    }

    /// <summary>The number in a price text such as "₩5,900".</summary>
    static double AmountOf(string price)
    {
        string digits = string.Concat(price.Where(letter => letter is '.' or (>= '0' and <= '9')));
        return double.TryParse(digits, CultureInfo.InvariantCulture, out double amount) ? amount : 0;
    }
}
