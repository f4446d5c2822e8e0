using System.Diagnostics.CodeAnalysis;

namespace Orvo.Game;

/// <summary>The offers besides the tabs' own lists: those of the day, after a login, with a season or a new level.</summary>
public sealed partial class TownSupervisor
{
    SaleProduct? _Seasonpass;
    List<SaleProduct> mPopupProducts = [];
    bool mNeedShowPopupShop;

    static PlayerPrefsManager.PopupShopRecorder PopupRecord =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.PopupShopRecorder>(PlayerPrefsManager.popupShop);

    static PlayerPrefsManager.LimitedTimeProductRecord CloseTimeRecord =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.LimitedTimeProductRecord>(PlayerPrefsManager.limitedTimeProduct);

    static PlayerPrefsManager.HQUpgradeTime HQUpgradeRecord =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.HQUpgradeTime>(PlayerPrefsManager.hqUpgradeTime);

    // Offers of the day

    public SaleProduct CreateSaleProduct_Freechest() => new() { type = SaleProduct.Type.Freechest };

    void CreateSaleProducts_Today()
    {
        var copies = CopyListed(
            ProductRules.IsOfTheDay, row => row.todaySortPriority, row => row.todayType == SHOP_TODAY_TYPE.TODAY_ONLY);
        mSaleProducts.Add(SHOP_CATEGORY.TODAY, InShopOrder([CreateSaleProduct_Freechest(), .. copies]));
    }

    /// <summary>
    /// Copies listed products for another list, with their places there. Those that <paramref name="moves"/> picks leave their
    /// own tabs.
    /// </summary>
    List<SaleProduct> CopyListed(Predicate<ProductData> belongs, Func<ProductData, int> priority, Predicate<ProductData> moves)
    {
        List<SaleProduct> copies =
        [
            .. Listed.Where(entry => entry.productData is { } row && belongs(row))
                .Select(entry => entry with { priority = priority(entry.productData!) }),
        ];
        foreach (var entries in mSaleProducts.Values)
            entries.RemoveAll(entry => entry.productData is { } row && belongs(row) && moves(row));
        return copies;
    }

    // The offer after a login

    void CreateSaleProducts_Popup()
    {
        var copies = CopyListed(
            row => IsExceptProductData(row) && row.popupShopType != SHOP_POPUP_TYPE.NONE,
            row => row.popupShopSortPriority,
            row => row.popupShopType == SHOP_POPUP_TYPE.POPUP_ONLY);
        mPopupProducts = InShopOrder([ProductDataToSaleProduct_Seasonpass(), .. copies.Where(entry => !entry.notForSale)]);
    }

    public void InitializePopupShop() => mNeedShowPopupShop = true;

    /// <summary>Whether to show the popup offer, which comes at most once after each login.</summary>
    public bool NeedShowPopupShop([NotNullWhen(true)] out SaleProduct? product)
    {
        product = mNeedShowPopupShop ? GetSaleProduct_PopupRotation() : null;
        mNeedShowPopupShop = false;
        return product is not null;
    }

    /// <summary>The next popup offer in turn; none for the rest of a day on which one was bought.</summary>
    public SaleProduct? GetSaleProduct_PopupRotation()
    {
        if (mPopupProducts.Count == 0)
            return null;
        var record = PopupRecord;
        var now = NetTimer.NowDateTime();
        if (record.openTime / TimeSpan.TicksPerDay != now.Ticks / TimeSpan.TicksPerDay)
            record.purchased = false;
        if (record.purchased)
            return null;
        record.openTime = now.Ticks;
        uint turn = (uint)record.openCount++;
        record.Save();
        return mPopupProducts[(int)(turn % mPopupProducts.Count)];
    }

    public void CheckPopupShopPurchased()
    {
        PopupRecord.purchased = true;
        PopupRecord.Save();
    }

    // Packs

    /// <summary>The season pass, while it is on sale to the player.</summary>
    public SaleProduct? ProductDataToSaleProduct_Seasonpass()
    {
        var my = Director.my!;
        long closes = Director.ranking.curSeasonInfo.closeTime;
        if (!SeasonPassRules.IsOnSale(my.seasonPassInfo.pass, my.level, closes - NetTimer.Now)
            || FindPackage(row => row.salesMethodType == SALES_METHOD.SEASON_TICKET) is not { } row
            || !CheckProductData_Date(row))
            return null;
        return new SaleProduct
        {
            type = SaleProduct.Type.Product,
            id = row.id,
            productData = row,
            isLimitedTime = true,
            closedTime = closes - (long)Constants.SEASON_PASS_END_CRITERION,
            priority = row.sortPriority,
        };
    }

    /// <summary>The card of the season pass. Once found, it is kept until the program ends.</summary>
    public SaleProduct? GetSaleProduct_Seasonpass() => _Seasonpass ??=
        GetSaleProducts(SHOP_CATEGORY.PACKAGE)?.Find(entry => entry.productData!.salesMethodType == SALES_METHOD.SEASON_TICKET);

    public SaleProduct? GetSaleProduct_CurrentNewArms(uint armsID) => GetSaleProducts(SHOP_CATEGORY.PACKAGE)?.Find(entry =>
        entry.productData is { salesMethodType: SALES_METHOD.ARMS_MAX_LEVEL, armsIconId: { } arms } && arms.Contains(armsID));

    static ProductData? FindPackage(Predicate<ProductData> match) =>
        Director.product.GetProductDatas(SHOP_CATEGORY.PACKAGE)?.Find(match);

    /// <summary>Records when the pack of a new headquarters level ends. That is stored once the server agrees.</summary>
    public void UpdateHQBuildingDataForProductData(BuildingData data, long completedTime)
    {
        if (data.buildingType != BUILDING_TYPE.HQ)
            return;
        (HQUpgradeRecord.hqLevel, HQUpgradeRecord.upCompleteTime) = (data.lv, completedTime);
        var pack = FindPackage(row =>
            row is { salesMethodType: SALES_METHOD.ARMS_MAX_LEVEL, limitType: LIMIT_TYPE.HQ_LEVEL } && row.limitValue == data.lv);
        if (pack is not null)
            CloseTimeRecord.SetSaleCloseTime(pack.id, completedTime + (long)pack.productDisplayTime);
    }

    /// <returns>Whether the headquarters is among the buildings.</returns>
    public bool ApplyBuildingdataForProduct(Net.Struct.Building[]? buildings, long completedTime) =>
        (buildings ?? []).Any(building => ApplyBuildingdataForProduct(building, completedTime));

    /// <returns>Whether the building is the headquarters.</returns>
    public bool ApplyBuildingdataForProduct(Net.Struct.Building building, long completedTime)
    {
        if (DataHelper.GetBuildingData(building.bidx, 1)?.buildingType != BUILDING_TYPE.HQ)
            return false;
        HQUpgradeRecord.Apply();
        CloseTimeRecord.Apply();
        return true;
    }
}
