/*
 * Keeps the town's shop state: the building being purchased, the popup flag that Initialize
 * raises, and the listener that InitEvents drops, so that it must be set again after a login, a
 * build or the release of a loaded town.
 */
namespace Orvo.Game;

public sealed partial class TownSupervisor
{
    public sealed partial class SaleProduct
    {
        public ProductData data => null!;
    }

    BuildingActor? mPurchasingBuilding;
    bool mNeedShowPopupShop;

    public Action? onRefreshShopInfo { get; set; }
    public bool needShowPopupShop { get => mNeedShowPopupShop; set => mNeedShowPopupShop = value; }

    /// <summary>
    /// The null test comes first because, with no purchase under way, null would equal the field.
    /// </summary>
    public bool IsPurchasingBuilding(BuildingActor? actor) => actor is not null && actor == mPurchasingBuilding;
    public void PurchaseBuildingData_Confirm(BuildingActor? actor) { }
    public void PurchaseBuildingData_Cancel() { }
    public void RefreshSaleProducts() { }
    public SaleProduct? GetSaleProduct_PopupRotation() => null;
    /// <summary>
    /// The assignment itself yields null, so the result is false and product is null.
    /// </summary>
    public bool NeedToShowGasPackageInTown(out SaleProduct? product) => (product = null) is not null;
    public void RecordShowGasPackageNoticeDate(ProductData data) { }
    void InitShop_BuildingDatas() { }
    void UpdateSaleProducts() { }
    void UpdatePurchaseBuildingData(float dt) { }
    void UpdateHQBuildingDataForProductData(BuildingData data, long now) { }
    void ApplyBuildingdataForProduct(Net.Struct.Building[] buildings, long now) { }
}
