namespace Orvo.Game;

/// <summary>
/// When a product is on sale, how often, and what it costs and brings. Times are seconds of the server's clock.
/// </summary>
public static class ProductRules
{
    public static bool IsInSaleWindow(ProductData product, long now) =>
        NetTimer.ToSec(product.startDate) <= now && now < NetTimer.ToSec(product.endDate);

    public static bool IsOpenTo(ProductData product, int hqLevel) =>
        product.limitType != LIMIT_TYPE.HQ_LEVEL || hqLevel >= product.limitValue;

    /// <summary>The purchases that count against the limit: of a daily one only today's.</summary>
    public static int CountedPurchases(ProductData product, int count, long lastPurchase, long now) =>
        product.purchaseLimitType == PURCHASE_LIMIT_TYPE.DAY && !IsSameDay(lastPurchase, now) ? 0 : count;

    /// <summary>Whether somebody who has bought it before, so often and last at that time, may buy it again.</summary>
    public static bool IsBelowLimit(ProductData product, int count, long last, long now) => product.purchaseLimitType switch
    {
        PURCHASE_LIMIT_TYPE.DAY => !IsSameDay(last, now) || count < product.purchaseLimitValue,
        PURCHASE_LIMIT_TYPE.COUNT => product.purchaseLimitValue == 0 || count < product.purchaseLimitValue,
        _ => false,
    };

    /// <summary>Seconds until a barrier can be bought again; 0 or less when it can.</summary>
    public static long BarrierWait(ProductData product, long lastPurchase, long now) =>
        (long)MathF.Ceiling(product.rebuyCoolTime) + lastPurchase - now;

    /// <summary>What it costs in gems, unless it is a resource: their price hangs on the amount.</summary>
    public static int GemPrice(ProductData product) =>
        product.cashPrice != 0 ? product.cashPrice : product.productPrice[(int)RESOURCE_TYPE.CASH];

    /// <summary>The gems that are shown struck through beside the price, if any.</summary>
    public static int? FullGemPrice(ProductData product) =>
        product.efficiencyType == EFFICIENCY_TYPE.UNKNOWN || product.efficiencyOriginalID == 0
            ? null
            : GemPrice(DataHelper.GetProductData(product.efficiencyOriginalID) ?? product);

    /// <summary>What a product of the kind RESOURCE sells.</summary>
    public static RESOURCE_TYPE ResourceOf(ProductData product) =>
        (RESOURCE_TYPE)int.Max(0, Array.FindIndex(product.itemCountValue, amount => amount > 0));

    /// <summary>How much of its resource it brings to somebody whose stores take and hold so much.</summary>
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

    /// <summary>Whether the stores have room for an amount that costs so many gems.</summary>
    public static bool HasRoom(ProductData product, int amount, int price, int cap, int held) => product.itemCountType switch
    {
        ITEM_COUNT_TYPE.ADD_VALUE => true,
        ITEM_COUNT_TYPE.FIX_RATIO => price >= 1 && cap > 0 && cap != held,
        _ => cap - held >= amount,
    };

    public static bool IsOfTheDay(ProductData product) => product.todayType != SHOP_TODAY_TYPE.NONE && product.todayGroupID != 0;

    /// <summary>Of the products of one tab, those whose group offers another one today. They take turns by their ids.</summary>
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

    /// <summary>Of packs that follow the headquarters' level, those whose group has one for a higher level.</summary>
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
