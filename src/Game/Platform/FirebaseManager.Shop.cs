/*
 * Turns a store product into one line for Reports: the entry points differ only in the event's
 * name and in whether the price is added, and a shared method builds the text.
 */
namespace Orvo.Game;

public static partial class FirebaseManager
{
    /// <summary>Which products are looked at, tried and bought.</summary>
    public static class Shop
    {
        public static void ViewProduct(TownSupervisor.SaleProduct? saleProduct) =>
            Tell("product_view", saleProduct, withPrice: false);

        public static void BeginPurchaseProduct(TownSupervisor.SaleProduct? saleProduct) =>
            Tell("product_begin_purchase", saleProduct, withPrice: true);

        public static void PurchaseProduct(TownSupervisor.SaleProduct? saleProduct) =>
            Tell("product_purchase", saleProduct, withPrice: true);

        static void Tell(string what, TownSupervisor.SaleProduct? entry, bool withPrice)
        {
            if (entry?.productData is not { } row)
                return;
            // Which field holds the price depends on the product's type; a type without a case
            // here is reported as price_value=0.
            float value = row.productType switch
            {
                PRODUCT_TYPE.CASH => ProductHelper.GetGemPrice(entry),
                PRODUCT_TYPE.PURCHASE => row.purchasePriceEn,
                PRODUCT_TYPE.ZEPHCOIN => row.productPriceCoin,
                _ => 0,
            };
            string price = withPrice ? $" price_type={row.productType} price_value={value}" : "";
            // Only the product's part is lowered, so CASH becomes price_type=cash. Director.my
            // must be set by now, because both levels are read from it.
            Reports.Add($"{what} id={row.id} store={row.storeType} code={row.storePurchaseCode}{price}".ToLowerInvariant()
                + $" level={Director.my!.level} hq_level={Director.my.hqLevel}");
        }
    }
}
