namespace Orvo.Game;

/// <summary>
/// The rules of the shop's products: when they are on sale, how often, and what they cost and bring. Times are seconds of the
/// server's clock.
/// </summary>
public static class ProductRules
{
    public static bool IsInSaleWindow(ProductData product, long now) =>
        NetTimer.ToSec(product.startDate) <= now && now < NetTimer.ToSec(product.endDate);

    public static bool IsOpenTo(ProductData product, int hqLevel) =>
        product.limitType != LIMIT_TYPE.HQ_LEVEL || hqLevel >= product.limitValue;

    /// <summary>The number of purchases that count against the limit. For a daily limit, only today's count.</summary>
    public static int CountedPurchases(ProductData product, int count, long lastPurchase, long now) =>
        product.purchaseLimitType == PURCHASE_LIMIT_TYPE.DAY && !IsSameDay(lastPurchase, now) ? 0 : count;

    /// <summary>Whether a player may buy a product again, after this number of purchases, the last one at that time.</summary>
    public static bool IsBelowLimit(ProductData product, int count, long last, long now) => product.purchaseLimitType switch
    {
        PURCHASE_LIMIT_TYPE.DAY => !IsSameDay(last, now) || count < product.purchaseLimitValue,
        PURCHASE_LIMIT_TYPE.COUNT => product.purchaseLimitValue == 0 || count < product.purchaseLimitValue,
        _ => false,
    };

    /// <summary>Seconds until a barrier can be bought again; 0 or less when it can.</summary>
    public static long BarrierWait(ProductData product, long lastPurchase, long now) =>
        (long)MathF.Ceiling(product.rebuyCoolTime) + lastPurchase - now;

    /// <summary>A product's price in gems. It does not apply to resources, whose price depends on the amount.</summary>
    public static int GemPrice(ProductData product) =>
        product.cashPrice != 0 ? product.cashPrice : product.productPrice[(int)RESOURCE_TYPE.CASH];

    /// <summary>The former price in gems that is shown struck through beside the price, if there is one.</summary>
    public static int? FullGemPrice(ProductData product) =>
        product.efficiencyType == EFFICIENCY_TYPE.UNKNOWN || product.efficiencyOriginalID == 0
            ? null
            : GemPrice(DataHelper.GetProductData(product.efficiencyOriginalID) ?? product);

    /// <summary>The resource that a product of the kind RESOURCE sells.</summary>
    public static RESOURCE_TYPE ResourceOf(ProductData product) =>
        (RESOURCE_TYPE)int.Max(0, Array.FindIndex(product.itemCountValue, amount => amount > 0));

    /// <summary>The amount of its resource that a product brings to a player whose stores have this cap and this stock.</summary>
    public static int ResourceAmount(ProductData product, int cap, int held)
    {
        var resource = ResourceOf(product);
        int value = product.itemCountValue[(int)resource];
        if (resource == RESOURCE_TYPE.CASH)
            return value;
        return int.Max(0, product.itemCountType == ITEM_COUNT_TYPE.FIX_RATIO
            ? cap - held
            : (int)MathF.Ceiling((long)cap * value * 0.01f));
    }

    /// <summary>Whether the stores have room for an amount with this price in gems.</summary>
    public static bool HasRoom(ProductData product, int amount, int price, int cap, int held) => product.itemCountType switch
    {
        ITEM_COUNT_TYPE.ADD_VALUE => true,
        ITEM_COUNT_TYPE.FIX_RATIO => price >= 1 && cap > 0 && cap != held,
        _ => cap - held >= amount,
    };

    public static bool IsOfTheDay(ProductData product) => product.todayType != SHOP_TODAY_TYPE.NONE && product.todayGroupID != 0;

    /// <summary>
    /// The products of a tab that are not offered today, because another one of their group is. The products of a group take
    /// turns by their ids.
    /// </summary>
    public static HashSet<uint> RestingToday(IEnumerable<ProductData> tab, long now)
    {
        var today = NetTimer.ToDate(now);
        int day = today.DayOfYear + 365 * (today.Year - 1);
        return
        [
            .. tab.Where(IsOfTheDay).GroupBy(product => product.todayGroupID, product => product.id)
                .SelectMany(group => group.Order().Where((_, place) => place != day % group.Count())),
        ];
    }

    /// <summary>The packs of a tab that have been replaced by one for a higher level of the headquarters.</summary>
    public static HashSet<uint> Outgrown(IEnumerable<ProductData> tab) =>
    [
        .. tab.Where(product => product.salesMethodType is SALES_METHOD.HQ_MAX_LEVEL or SALES_METHOD.ARMS_MAX_LEVEL
                && product.limitType == LIMIT_TYPE.HQ_LEVEL)
            .GroupBy(product => product.salesMethodValue)
            .SelectMany(group => group.Where(product => product.limitValue < group.Max(other => other.limitValue)))
            .Select(product => product.id),
    ];

    static bool IsSameDay(long a, long b) => NetTimer.ToDate(a).Date == NetTimer.ToDate(b).Date;
}
