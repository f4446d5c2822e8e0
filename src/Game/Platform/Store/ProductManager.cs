namespace Orvo.Game;

/// <summary>
/// The products of this device's store. They are the table's own rows, so that the server's changes reach all readers.
/// </summary>
public sealed class ProductManager
{
    readonly OrderedDictionary<SHOP_CATEGORY, List<ProductData>> mDataCategory = [];
    readonly HashSet<uint> mDisabledIds = [];

    public List<ProductData> dataList { get; } = [];

    /// <summary>The products that are sold for real money.</summary>
    public List<ProductData> purchaseDataList { get; private set; } = [];

    /// <summary>The store's codes of these products, each once.</summary>
    public IEnumerable<string> storePurchaseCodes =>
        purchaseDataList.Select(row => row.storePurchaseCode ?? "").Where(code => code != "").Distinct();

    public void Initialize()
    {
        dataList.AddRange(ProductDataCollection.inst.FirstRows()
            .Where(row => row.storeType == STORE_TYPE.ALL || row.storeType == LocalHelper.GetStoreType())
            .Except([.. dataList]));
        purchaseDataList = GetProductDatas(row => row.productType == PRODUCT_TYPE.PURCHASE);
        mDataCategory.Clear();
        foreach (var tab in dataList.GroupBy(row => row.shopCategory))
            mDataCategory.Add(tab.Key, [.. tab]);
        RefreshNotsales();
    }

    /// <summary>The products of a tab; null where it has none.</summary>
    public List<ProductData>? GetProductDatas(SHOP_CATEGORY category) => mDataCategory.GetValueOrDefault(category);

    public List<ProductData> GetProductDatas(Predicate<ProductData> match) => dataList.FindAll(match);

    public ProductData? FindData(Predicate<ProductData> match) => dataList.Find(match);

    /// <summary>
    /// The ids of the products whose times of sale a login requests; empty at the first login of a run, before the tables are
    /// loaded.
    /// </summary>
    public uint[] GetRefreshProductIDs() => [.. dataList.Select(row => row.id)];

    /// <summary>Updates the products' times of sale from the server's data.</summary>
    public void RefreshProductData(ProductInfo[]? products)
    {
        foreach (var info in products ?? [])
        {
            if (FindData(row => row.id == info.idx) is { } row)
                (row.startDate, row.endDate, row.disableId) = (info.start ?? "", info.end ?? "", info.disable);
        }
        RefreshNotsales();
    }

    public bool IsNotSale(ProductData data) => mDisabledIds.Contains(data.id);

    public void RefreshNotsales() => mDisabledIds.UnionWith(dataList.Select(row => row.disableId).Where(id => id != 0));
}
