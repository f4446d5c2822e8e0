namespace Orvo.Game;

/// <summary>Selects the products of a tab that this player is offered now, and those that can be bought.</summary>
public sealed partial class TownSupervisor
{
    public List<SaleProduct> CreateSaleProducts(SHOP_CATEGORY category) => InShopOrder(
    [
        category == SHOP_CATEGORY.PACKAGE ? ProductDataToSaleProduct_Seasonpass() : null,
        .. ProductDataToSaleProducts(category) ?? [],
    ]);

    /// <summary>The cards of a tab in the order of the table; null where the table has nothing for it.</summary>
    public List<SaleProduct>? ProductDataToSaleProducts(SHOP_CATEGORY category)
    {
        if (Director.product.GetProductDatas(category) is not [_, ..] all)
            return null;
        var rows = all.FindAll(row => IsExceptProductData(row) && CheckProductData_Date(row) && CheckProductData_LimitType(row));
        CheckSaleProducts_TodayRotation(rows);
        List<SaleProduct> entries = [.. rows.Select(Offer).Where(entry => !entry.notForSale || StaysWhenSoldOut(entry))];

        List<uint> hidden = [];
        CheckProductData_MaxLevel(entries, hidden);
        entries.RemoveAll(entry => hidden.Contains(entry.id));
        hidden = [.. entries.Select(entry => entry.productData!.productDisplayDisableId).Where(id => id != 0)];
        entries.RemoveAll(entry => hidden.Contains(entry.id));
        return entries;
    }

    SaleProduct Offer(ProductData row)
    {
        var history = Director.my!.GetProductPurchaseInfo(row.id);
        var (resource, amount, price) = row.itemType == ITEM_TYPE.RESOURCE ? PriceResource(row) : default;
        long wait = 0;
        bool isWanted = row.itemType switch
        {
            ITEM_TYPE.RESOURCE =>
                resource == RESOURCE_TYPE.CASH || CheckProductData_PurchasableResourceValue(row, resource, amount, price),
            ITEM_TYPE.BARRIER => CheckProductData_BarrierRepurchasable(row, history, out wait),
            ITEM_TYPE.DAILY_PACK => CheckProductData_GroupRepurchasable(row, out wait),
            _ => true,
        };
        bool isBuyable = CheckProductData_PurchaseLimitType(row, history) && isWanted;
        bool isDaily = row.purchaseLimitType == PURCHASE_LIMIT_TYPE.DAY;
        long closes = isDaily ? NetTimer.NextDateSec() : 0;
        return new SaleProduct
        {
            type = SaleProduct.Type.Product,
            id = row.id,
            productData = row,
            purchaseInfo = history,
            isLimitedTime = isDaily,
            closedTime = closes,
            priority = row.sortPriority,
            purchaseResourceType = resource,
            purchaseResourceValue = amount,
            price = price,
            notForSale = !isBuyable,
            forSaleTime = isDaily && !isBuyable ? closes : wait > 0 ? NetTimer.Now + wait : 0,
        };
    }

    static (RESOURCE_TYPE Resource, int Amount, int Gems) PriceResource(ProductData row)
    {
        var resource = ProductRules.ResourceOf(row);
        int amount = ProductRules.ResourceAmount(row, Director.my!.GetMaxResource(resource), Director.my.GetResource(resource));
        return (resource, amount, resource == RESOURCE_TYPE.CASH ? 0 : ResHelper.GetRequiredGem(amount, resource));
    }

    static bool StaysWhenSoldOut(SaleProduct entry) => entry.productData switch
    {
        { shopCategory: SHOP_CATEGORY.BOX, purchaseLimitType: PURCHASE_LIMIT_TYPE.DAY } => false,
        { salesMethodType: SALES_METHOD.GEM_DOUBLE } => false,
        { shopCategory: SHOP_CATEGORY.PACKAGE, salesMethodType: SALES_METHOD.HQ_MAX_LEVEL } => entry.purchaseInfo is null,
        _ => true,
    };

    /// <summary>
    /// Whether the tabs list a product by themselves. The season pass is excluded, since it has an entry of its own.
    /// </summary>
    public bool IsExceptProductData(ProductData data) => data.salesMethodType != SALES_METHOD.SEASON_TICKET;

    public bool CheckProductData_Date(ProductData data) => ProductRules.IsInSaleWindow(data, NetTimer.Now);

    public bool CheckProductData_LimitType(ProductData data) => ProductRules.IsOpenTo(data, Director.my!.hqLevel);

    public bool CheckProductData_PurchaseLimitType(ProductData data) =>
        CheckProductData_PurchaseLimitType(data, Director.my!.GetProductPurchaseInfo(data.id));

    /// <summary>
    /// Whether the purchase limit allows another purchase. For a daily limit, purchases of earlier days are dropped from the
    /// player's history.
    /// </summary>
    public bool CheckProductData_PurchaseLimitType(ProductData data, PurchaseInfo? purchaseInfo)
    {
        if (purchaseInfo is not { lastPurchasedTime: var last })
            return true;
        purchaseInfo.purchasedCount = ProductRules.CountedPurchases(data, purchaseInfo.purchasedCount, last, NetTimer.Now);
        return ProductRules.IsBelowLimit(data, purchaseInfo.purchasedCount, last, NetTimer.Now);
    }

    public bool CheckProductData_BarrierRepurchasable(ProductData data, PurchaseInfo? info, out long leftTime)
    {
        leftTime = info is null ? 0 : long.Max(0, ProductRules.BarrierWait(data, info.lastPurchasedTime, NetTimer.Now));
        return leftTime == 0;
    }

    /// <summary>Whether no pack of the same group is still being delivered.</summary>
    public bool CheckProductData_GroupRepurchasable(ProductData data, out long leftTime)
    {
        var running = data.purchaseLimitGroup == 0 ? null : Director.userEvent.buffInfos.Find(buff =>
            buff.referProductData?.purchaseLimitGroup == data.purchaseLimitGroup && buff.endTime > NetTimer.Now);
        leftTime = running?.endTime - NetTimer.Now ?? 0;
        return running is null;
    }

    public bool CheckProductData_PurchasableResourceValue(ProductData data, RESOURCE_TYPE resType, int value, int price) =>
        ProductRules.HasRoom(data, value, price, Director.my!.GetMaxResource(resType), Director.my.GetResource(resType));

    public void CheckProductData_MaxLevel(List<SaleProduct> datas, List<uint> disableIDs) =>
        disableIDs.AddRange(ProductRules.Outgrown(datas.Select(entry => entry.productData!)));

    public void CheckSaleProducts_TodayRotation(List<ProductData> pList)
    {
        var resting = ProductRules.RestingToday(pList, NetTimer.Now);
        pList.RemoveAll(row => resting.Contains(row.id));
    }
}
