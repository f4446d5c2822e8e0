using Orvo.Runtime;
using static Orvo.Game.ProductLabels;

namespace Orvo.Game;

/// <summary>The large card of a pack, whose button buys it without another popup.</summary>
public abstract class UI2D_Shop_PackItemBase : UI2D_Shop_ItemBase
{
    [Wired] protected Text _title = null!;
    [Wired] protected Text _subTitle = null!;
    [Wired] protected UIPS_ResourceItem _price = null!;
    [Wired] SceneObject _goodsGrid = null!;
    [Wired] UIPS_ShopGoodsItem _goods = null!;
    [Wired] SceneObject _leftTime = null!;
    [Wired] Text _leftTimeText = null!;
    [Wired] SceneObject _efficiency = null!;
    [Wired] Text _efficiencyText = null!;
    [Wired] SceneObject _NonRefundable = null!;
    [Wired] Button _tooltipBtn = null!;
    [Wired] SceneObject _saleLimit = null!;
    [Wired] Text _saleLimitText = null!;

    ItemList<UIPS_ShopGoodsItem> mGoods = null!;
    bool mUpdateLeftTimer;

    public override void Initialize()
    {
        base.Initialize();
        _tooltipBtn.Clicked += OnTooltip;
        mGoods = new(_goods, _goodsGrid);
    }

    public override void Show(TownSupervisor.SaleProduct info, Action? onClick, Action? onPurchased)
    {
        base.Show(info, onClick, onPurchased);
        var data = info.productData!;
        SetInfo(data);
        ShowGoods(mGoods, ProductHelper.GoodsOf(data));
        _leftTime.SetActive(mUpdateLeftTimer = info is { notForSale: false, isLimitedTime: true });
        UpdateTimer();
        SetLine(_saleLimit, _saleLimitText, info.notForSale ? null : Limit(info, leftToday: 1));
        SetPrice(info);
        _tooltipBtn.Object.SetActive(data.randomboxId != 0 && data.randomboxIdValue > 0);
        _NonRefundable.SetActive(NeedsRefundNotice(data));
    }

    public override void UpdateTimer()
    {
        if (mUpdateLeftTimer)
            mUpdateLeftTimer = CountDown(_leftTimeText, info);
    }

    /// <summary>Fills the titles and the picture of the pack.</summary>
    protected abstract void SetInfo(ProductData data);

    protected virtual void SetPrice(TownSupervisor.SaleProduct info)
    {
        var data = info.productData!;
        _btnBuy.IsInteractable = !info.notForSale;
        SetLine(_efficiency, _efficiencyText, Seal(data, "SHOP_PACKAGE_DESC_EFFICIENCY"));
        if (data.productType == PRODUCT_TYPE.PURCHASE)
            _price.Show(Director.town.GetPriceText(data));
        else if (data.productType == PRODUCT_TYPE.CASH)
            _price.Show(ProductRules.GemPrice(data), Director.my!.GetCash());
        else
            ShowResourcePrice(_price, data);
    }

    void OnTooltip() => TellOfChest(info.productData!.randomboxId, _tooltipBtn);

    public override void OnClick()
    {
        var data = info.productData!;
        if (data.productType == PRODUCT_TYPE.PURCHASE)
            Director.town.ReqPurchaseCashProduct2(data, ans => OnCompleted(data, ans));
        else
        {
            int price = ProductRules.GemPrice(data);
            AskToBuy(LocalHelper.GetText(data.nameKey), RESOURCE_TYPE.CASH, price, () => OnBuyProduct(data, price));
        }
        base.OnClick();
    }

    void OnBuyProduct(ProductData data, int reqCash)
    {
        if (Director.my!.IsNotEnoughCash(reqCash))
            Director.ui.MBCashShop();
        else
            Director.town.ReqPurchaseNormalProduct2(data, reqCash, false, ans => OnCompleted(data, ans));
    }

    void OnCompleted(ProductData data, Packet.Shop.AnsBuyProduct ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        PurchaseRewards.ShowPackage(data, ans);
        OnPurchased();
    }
}
