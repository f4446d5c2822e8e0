namespace Orvo.Game;

/// <summary>
/// The lists of cards that the shop shows, one for each tab. Every rebuild makes new lists, and the open pages follow.
/// </summary>
public sealed partial class TownSupervisor
{
    /// <summary>One card of a shop, as it stood at the last rebuild.</summary>
    public sealed record SaleProduct
    {
        public enum Type { Invalid, Building, Product, Freechest }

        public Type type { get; init; }

        /// <summary>The id of the product or of the building.</summary>
        public uint id { get; init; }

        public BuildingData? buildingData { get; init; }
        public BuildingInfo? buildingInfo { get; init; }
        public ProductData? productData { get; init; }

        /// <summary>The player's earlier purchases of the product; null if there were none.</summary>
        public PurchaseInfo? purchaseInfo { get; init; }

        public bool isLimitedTime { get; init; }

        /// <summary>The time at which the offer ends; 0 if it has no end.</summary>
        public long closedTime { get; init; }

        /// <summary>The time at which the product can be bought again; 0 if waiting does not help.</summary>
        public long forSaleTime { get; init; }

        /// <summary>The card's place in its list: the lowest comes first.</summary>
        public int priority { get; init; }

        /// <summary>For a resource: which one, how much of it fits the player's stores, and its price in gems.</summary>
        public RESOURCE_TYPE purchaseResourceType { get; init; }

        public int purchaseResourceValue { get; init; }
        public int price { get; init; }
        public bool notForSale { get; init; }

        /// <summary>Seconds until the product can be bought again; 0 if waiting does not help.</summary>
        public long notForSaleLeftTime => long.Max(0, forSaleTime - NetTimer.Now);

        public bool isValid => type != Type.Invalid;
    }

    public delegate void ShopInfoHandler();

    readonly OrderedDictionary<SHOP_CATEGORY, List<SaleProduct>> mSaleProducts = [];
    readonly Dictionary<SHOP_CATEGORY, int> mSaleProductsAlarms = [];
    long mLastUpdatedTime;

    /// <summary>The time at which the first of the listed offers ends, or the first sold-out product is back.</summary>
    long mUpdateTime = long.MaxValue;

    public event ShopInfoHandler? onRefreshShopInfo;

    public int totalSaleProductAlarm { get; private set; }
    public int totalSaleBuildingAlarm { get; private set; }

    /// <summary>The cards of a tab; null where there is no such tab.</summary>
    public List<SaleProduct>? GetSaleProducts(SHOP_CATEGORY category) => mSaleProducts.GetValueOrDefault(category);

    public int GetSaleProduct_Alarm(SHOP_CATEGORY category) => mSaleProductsAlarms.GetValueOrDefault(category);

    public string GetPriceText(ProductData data) => Director.iap.GetPriceText(data) ?? "";

    public bool IsShowNonRefundable() => PluginDevice.countryCode == "KR";

    public void RefreshSaleProducts()
    {
        mSaleProducts.Clear();
        foreach (var tab in ProductTabs)
            mSaleProducts.Add(tab, CreateSaleProducts(tab));
        CreateSaleProducts_Today();
        CreateSaleProducts_Popup();
        for (var tab = SHOP_CATEGORY.BUILDING_ECONOMY; tab <= SHOP_CATEGORY.BUILDING_SUPPORT; tab++)
            mSaleProducts.Add(tab, CreateSaleProduct_Buildings(tab));

        mLastUpdatedTime = NetTimer.Now;
        mUpdateTime = Listed.SelectMany(static entry => (long[])[entry.closedTime, entry.forSaleTime])
            .Where(time => time > mLastUpdatedTime).DefaultIfEmpty(long.MaxValue).Min();
        RefreshShopAlarmCount2();
    }

    public void RefreshSaleProductImmediately()
    {
        RefreshSaleProducts();
        UpdateSaleProducts();
    }

    /// <summary>
    /// Rebuilds the lists once an offer has ended or a product is back. Called in every frame of the town, and by open shops.
    /// </summary>
    public void UpdateSaleProducts()
    {
        if (mLastUpdatedTime < mUpdateTime && mUpdateTime < NetTimer.Now)
            RefreshSaleProducts();
    }

    /// <summary>Counts the tabs' badges again, from the lists as they are.</summary>
    public void RefreshShopAlarmCount2()
    {
        mSaleProductsAlarms.Clear();
        totalSaleProductAlarm = totalSaleBuildingAlarm = 0;
        foreach (var (tab, entries) in mSaleProducts)
        {
            if (tab >= SHOP_CATEGORY.BUILDING_ECONOMY)
                totalSaleBuildingAlarm += mSaleProductsAlarms[tab] = entries.Sum(StillToBuild);
            else
                totalSaleProductAlarm += mSaleProductsAlarms[tab] = HasNews(tab, entries) ? 1 : 0;
        }
        onRefreshShopInfo?.Invoke();

        int StillToBuild(SaleProduct entry) =>
            entry.buildingData!.buildingType != BUILDING_TYPE.OFFICE && GetBuildingInfo(entry.id) is { } counter
                ? counter.maxCount - counter.curCount
                : 0;

        static bool HasNews(SHOP_CATEGORY tab, List<SaleProduct> entries) =>
            tab == SHOP_CATEGORY.PACKAGE && entries.Count > 0 || tab == SHOP_CATEGORY.TODAY && Director.ads.isFreechestAcquirable;
    }

    public static int SortSaleProduct(SaleProduct a, SaleProduct b) => (a.priority, a.id).CompareTo((b.priority, b.id));

    static ReadOnlySpan<SHOP_CATEGORY> ProductTabs =>
        [SHOP_CATEGORY.PACKAGE, SHOP_CATEGORY.BOX, SHOP_CATEGORY.RESOURCE, SHOP_CATEGORY.CONVENIENCE, SHOP_CATEGORY.ZEPH_COIN];

    /// <summary>The cards of all tabs, tab by tab.</summary>
    IEnumerable<SaleProduct> Listed => mSaleProducts.Values.SelectMany(entries => entries);

    static List<SaleProduct> InShopOrder(IEnumerable<SaleProduct?> entries) =>
        [.. entries.OfType<SaleProduct>().Order(Comparer<SaleProduct>.Create(SortSaleProduct))];
}
