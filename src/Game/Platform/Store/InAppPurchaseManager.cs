using static Orvo.Game.Packet.Shop;

namespace Orvo.Game;

/// <summary>A store in which products can be bought for real money.</summary>
public interface IInAppPurchase
{
    void Initialize(IEnumerable<string> storePurchaseCodes);

    /// <summary>Buys a product. The callback gets the server's answer, or an empty one if the store sold nothing.</summary>
    void Purchase(string storePurchaseCode, string transactionID, Action<AnsPurchaseBuy>? completion);

    string GetPriceText(ProductData data);
}

/// <summary>Purchases for real money, in the device's store.</summary>
public sealed class InAppPurchaseManager
{
    public IInAppPurchase? InAppPurchase { get; private set; }

    public void Initialize(ProductManager productManager)
    {
        InAppPurchase = GameContext.Of<StoreSettings>().Market == StoreMarket.One
            ? new InAppPurchaseOne()
            : new InAppPurchaseAOSIOS();
        InAppPurchase.Initialize(productManager.storePurchaseCodes);
    }

    public void Purchase(string storePurchaseCode, string transactionID, Action<AnsPurchaseBuy>? completion) =>
        InAppPurchase?.Purchase(storePurchaseCode, transactionID, completion);

    public string? GetPriceText(ProductData data) => InAppPurchase?.GetPriceText(data);

    /// <summary>The price from the table, which is shown if no store supplies one.</summary>
    internal static string GetTablePriceText(ProductData data)
    {
        int language = GameContext.Of<DeviceLocale>().Language;
        return TextHelper.GetCurrencySymbol(
            language, (int)(language == LanguageCodes.Find("English") ? data.purchasePriceEn : data.purchasePriceKr));
    }
}
