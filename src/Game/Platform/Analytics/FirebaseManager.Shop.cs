/*
 * Turns a sale product into an analytics event with its id, store, code and the player's levels.
 * The three public methods differ only in the event name and in whether the price is added; all go
 * through Log, which sends by the LogEvent of the enclosing class.
 */
using static Orvo.Game.TownSupervisor;

namespace Orvo.Game;

public static partial class FirebaseManager
{
    /// <summary>Reports which products players look at, begin to buy and buy.</summary>
    public static class Shop
    {
        const string EventProductView = "product_view", EventProductBeginPurchase = "product_begin_purchase";
        const string EventProductPurchase = "product_purchase";
        const string ParamProductID = "id", ParamProductStore = "store", ParamProductCode = "code";
        const string ParamProductPriceType = "price_type", ParamProductPriceVaue = "price_value";

        public static void ViewProduct(SaleProduct? saleProduct) => Log(EventProductView, saleProduct, withPrice: false);

        public static void BeginPurchaseProduct(SaleProduct? saleProduct) =>
            Log(EventProductBeginPurchase, saleProduct, withPrice: true);

        public static void PurchaseProduct(SaleProduct? saleProduct) => Log(EventProductPurchase, saleProduct, withPrice: true);

        static void Log(string name, SaleProduct? entry, bool withPrice)
        {
            // An entry that is null or has no product data is dropped silently, so callers need
            // not check first.
            if (entry?.productData is not { } row)
                return;
            List<(string, object?)> parameters =
            [
                (ParamProductID, row.id), (ParamProductStore, Lower(row.storeType)),
                (ParamProductCode, Lower(row.storePurchaseCode)),
            ];
            // The price type goes along with the value, because gems, coins and real money are not
            // comparable as bare numbers.
            if (withPrice)
            {
                parameters.Add((ParamProductPriceType, Lower(row.productType)));
                parameters.Add((ParamProductPriceVaue, PriceOf(entry, row)));
            }
            // Director.my must be set by now, as both levels are read from it.
            LogEvent(name, [.. parameters, (CommonParamLevel, Director.my!.level), (CommonParamHQLevel, Director.my.hqLevel)]);
        }

        /// <summary>
        /// The price to report. For real money it is the English price in every country, so that the figures can be added up.
        /// </summary>
        static float PriceOf(SaleProduct entry, ProductData row) => row.productType switch
        {
            PRODUCT_TYPE.CASH => ProductHelper.GetGemPrice(entry),
            PRODUCT_TYPE.PURCHASE => row.purchasePriceEn,
            PRODUCT_TYPE.ZEPHCOIN => row.productPriceCoin,
            _ => 0,
        };

        /// <summary>
        /// Null becomes an empty string, and an enum value its name, so CASH is sent as "cash". The
        /// invariant culture keeps the result the same under every device language.
        /// </summary>
        static string Lower(object? value) => $"{value}".ToLowerInvariant();
    }
}
