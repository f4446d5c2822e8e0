using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The card of a building: the number that the player has and the price of the next one, or the reason why there is no next one.
/// </summary>
public sealed class UI2D_Shop_BuildingItem : UI2D_Shop_ItemBase
{
    [Wired] IconSet _icon = null!;
    [Wired] Text _title = null!;
    [Wired] Text _desc = null!;
    [Wired] Text _buildTime = null!;
    [Wired] Text _buildCount = null!;
    [Wired] Text _unableBuild = null!;
    [Wired("_unableBuild")] ColorSet _unableColour = null!;
    [Wired] SceneObject _resGrid = null!;
    [Wired] UIPS_ResourceItem _res = null!;
    [Wired] SceneObject _buildable = null!;
    [Wired] SceneObject _disabled = null!;
    [Wired] SceneObject _check = null!;

    ItemList<UIPS_ResourceItem> mResList = null!;
    bool mIsOrderable;

    public BuildingData? buildingData => info.buildingData;

    /// <summary>The element at which arrows point, because elsewhere they would hide the texts below it.</summary>
    public UIRect picture => _icon.Object.Get<UIRect>()!;

    public override void Initialize()
    {
        base.Initialize();
        mResList = new(_res, _resGrid);
    }

    public override void Show(TownSupervisor.SaleProduct info, Action? onClick, Action? onPurchased)
    {
        base.Show(info, onClick, onPurchased);
        mIsOrderable = false;
        if (info is not { buildingData: { } data, buildingInfo: { } counter })
            return;
        var (curNum, maxNum) = data.buildingType == BUILDING_TYPE.OFFICE
            ? (Director.town.engineerTotalCount, data.totalCount)
            : (counter.curCount, counter.maxCount);
        mIsOrderable = curNum < maxNum && !counter.isLocked; // the next office may need a higher headquarters
        _btnBuy.IsInteractable = mIsOrderable;
        _icon.Apply(data.sid ?? "");
        bool isComplete = counter is { isLocked: true, reqHQLv: < 0 };
        _btnBuy.Fades = !isComplete;
        _icon.SetMaterial(mIsOrderable || isComplete ? null : UIHelper.GetShopGrayedMaterial());
        _title.Value = LocalHelper.GetText(data.nameKey);
        _desc.Value = LocalHelper.GetText(data.shopDescKey);
        _buildTime.Value = TextHelper.GetTimeText2Digit((long)data.buildTime, false);
        _buildCount.Value = TextHelper.SlashNumberText(curNum, maxNum);

        ProductLabels.SetLine(_unableBuild.Object, _unableBuild, counter.isLocked ? WhyNot(counter) : null);
        _unableBuild.Colour = _unableColour[isComplete ? 1 : 0];
        _check.SetActive(isComplete);
        _disabled.SetActive(counter.isLocked && !isComplete);
        _buildable.SetActive(!counter.isLocked);
        _resGrid.SetActive(!counter.isLocked);
        if (!counter.isLocked)
            ShowCosts(data.buildCost);
    }

    static string WhyNot(BuildingInfo counter) => counter.reqHQLv < 0
        ? LocalHelper.GetText("UI_SHOP_DESC_NOBUILD")
        : LocalHelper.GetTextFormat(
            counter.maxCount == 0 ? "COMMON_LEEDLV_L_UNLOCK" : "COMMON_LEEDLV_L_UPGRADE",
            counter.reqHQLv, LocalHelper.GetText(Director.town.GetHQData(counter.reqHQLv)?.nameKey));

    void ShowCosts(int[] costs)
    {
        mResList.Clear();
        var slots = ResHelper.GetValidResourceTypeIndexes(costs);
        foreach (int slot in slots)
            mResList.Next().Show((RESOURCE_TYPE)slot, costs[slot], Director.my!.GetResource(slot));
        if (slots.Count == 0)
            mResList.Next().Show(RESOURCE_TYPE.CASH, LocalHelper.GetText("COMMON_FREE"));
    }

    public override void OnClick()
    {
        if (!mIsOrderable || !Director.town.PurchaseBuildingData(buildingData!))
            return;
        base.OnClick();
        OnPurchased();
    }
}
