using System.Diagnostics.CodeAnalysis;
using System.Globalization;

namespace Orvo.Game;

/// <summary>The offers for a player who is out of fuel.</summary>
public sealed partial class TownSupervisor
{
    /// <summary>The format in which the day of the last fuel offer is stored, independent of the device's region.</summary>
    const string NoticeDateFormat = "s";

    static PlayerPrefsManager.PackagePopupRecorder FuelNoticeRecord =>
        Director.playerPrefs.GetRecorder<PlayerPrefsManager.PackagePopupRecorder>(PlayerPrefsManager.packagePopup);

    public bool NeedToShowGasPackageInTown([NotNullWhen(true)] out SaleProduct? product)
    {
        product = CheckGasLessThan(Constants.POPUP_APPEAR_INTOWN_PRODUCT_CONDITION, includeHarvestable: true)
            ? FuelOffers(Constants.POPUP_APPEAR_INTOWN_PRODUCT_ID).Find(CheckGasPackCondition)
            : null;
        return product is not null;
    }

    /// <summary>Whether to offer fuel before a battle, and what: the fuel pack once a day, after that fuel for gems.</summary>
    public bool NeedToShowGasPopupInMatch(int requiredGas, [NotNullWhen(true)] out SaleProduct? product)
    {
        var offers = CheckGasLessThan(requiredGas, includeHarvestable: false)
            ? FuelOffers(Constants.POPUP_APPEAR_MATCH_PRODUCT_ID)
            : [];
        product = offers.Find(CheckGasPackCondition)
            ?? offers.Find(entry => entry.productData!.shopCategory == SHOP_CATEGORY.CONVENIENCE);
        return product is not null;
    }

    /// <summary>The fuel offers: from each tab, the first product that has one of these ids.</summary>
    List<SaleProduct> FuelOffers(uint[] ids) =>
    [
        .. mSaleProducts.Values
            .Select(entries => entries.Find(entry => entry.productData is not null && ids.Contains(entry.id)))
            .OfType<SaleProduct>(),
    ];

    public bool CheckGasLessThan(int standardAmount, bool includeHarvestable)
    {
        var my = Director.my!;
        long waiting = !includeHarvestable ? 0 : my.buildings
            .Where(building => building.data is { buildingType: BUILDING_TYPE.PRODUCE, produceResource: RESOURCE_TYPE.FUEL })
            .Sum(pump => ResHelper.CalcHarvestableRes(pump, NetTimer.Now));
        return my.GetResource(RESOURCE_TYPE.FUEL) + waiting < standardAmount;
    }

    public bool CheckGasPackCondition(SaleProduct product) =>
        product.productData is { shopCategory: SHOP_CATEGORY.PACKAGE } row
        && CheckProductData_Date(row) && !CheckGasPackageNoticeDate() && CheckProductData_PurchaseLimitType(row);

    /// <summary>Whether the fuel pack was offered today.</summary>
    public bool CheckGasPackageNoticeDate() =>
        DateTime.TryParseExact(
            FuelNoticeRecord.GetRecord(), NoticeDateFormat, CultureInfo.InvariantCulture, default, out var shown)
        && shown.Date == NetTimer.NowDateTime().Date;

    public void RecordShowGasPackageNoticeDate(ProductData data)
    {
        FuelNoticeRecord.RefreshRecords();
        FuelNoticeRecord.AddRecord(NetTimer.NowDateTime().ToString(NoticeDateFormat, CultureInfo.InvariantCulture));
        CloseTimeRecord.SetSaleCloseTime(data.id, NetTimer.Now + (long)data.productDisplayTime);
        CloseTimeRecord.Apply();
    }
}
