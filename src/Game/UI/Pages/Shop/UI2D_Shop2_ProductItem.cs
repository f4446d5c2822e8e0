using Orvo.Runtime;
using static Orvo.Game.ProductLabels;

namespace Orvo.Game;

/// <summary>A card of the shop: a product, which opens its popup, or the free chest, which plays a video.</summary>
public sealed class UI2D_Shop2_ProductItem : UI2D_Shop_ProductItemBase
{
    [Wired] UIPS_ProductPicture _picture = null!;
    [Wired] Text _title = null!;
    [Wired] Text _desc = null!;
    [Wired] UIPS_ResourceItem _price = null!;
    [Wired] SceneObject _efficiency = null!;
    [Wired] Text _efficiencyText = null!;
    [Wired] SceneObject _freechestAcquirable = null!;
    [Wired] SceneObject _saleLimitCount = null!;
    [Wired] Text _saleLimitCountText = null!;
    [Wired] SceneObject _saleTime = null!;
    [Wired] Text _saleTimeText = null!;
    [Wired] SceneObject _disabled = null!;
    [Wired] Text _disabledText = null!;
    [Wired] SceneObject _goodsGrid = null!;
    [Wired] UIPS_ShopGoodsItem _goods = null!;

    ItemList<UIPS_ShopGoodsItem> mGoods = null!;

    /// <summary>Whether the card's time is still counting down.</summary>
    bool mUpdateTimer;

    public override void Initialize()
    {
        base.Initialize();
        mGoods = new(_goods, _goodsGrid);
    }

    public override void UpdateTimer()
    {
        if (mUpdateTimer)
            mUpdateTimer = IsFreechestProduct() ? SetFreechestTimer() : SetLimitedTime(info.productData!);
    }

    public override void OnClick()
    {
        if (!IsFreechestProduct())
            Director.ui.GetUI<UI2D_Shop2Popup>("ui_shop2Popup")?.Show(info, OnPurchased);
        else if (Director.ads.isFreechestAcquirable)
            Director.ads.Play(AD_TYPE.FREECHEST, OnAcquiredFreechest);
    }

    protected override void RefreshItem()
    {
        mUpdateTimer = false;
        if (info.productData is not { } data)
        {
            SetFreechest();
            return;
        }
        _picture.Show(ProductHelper.GetIcon(info), data.salesMethodType);
        _title.Value = ProductHelper.GetName(info);
        SetContents(data);
        SetLine(_saleLimitCount, _saleLimitCountText, Limit(info, PurchasesLeft(info)));
        mUpdateTimer = SetLimitedTime(data);
        SetBuyable(!info.notForSale);
        if (!info.notForSale)
            ShowPrice(_price, info);
        SetLine(_efficiency, _efficiencyText, Seal(data, "x{0}"));
    }

    /// <summary>Lists the contents of a product, or describes one that has no parts. A share of the stores has both.</summary>
    void SetContents(ProductData data)
    {
        ShowGoods(mGoods, data switch
        {
            _ when IsToldInWords(data) => [],
            { itemType: ITEM_TYPE.RESOURCE } => [ProductHelper.Goods.Of(info.purchaseResourceType, info.purchaseResourceValue)],
            _ => ProductHelper.GoodsOf(data),
        });
        _goodsGrid.SetActive(mGoods.Count > 0);
        bool isDescribed = mGoods.Count == 0 || data.itemType == ITEM_TYPE.RESOURCE;
        SetLine(_desc.Object, _desc, isDescribed ? ProductHelper.GetDesc(info) : null);
    }

    /// <summary>
    /// Whether a product is described by a text. With one day's gems alone, the daily pack would look as if it brought nothing
    /// else. A chest, a skill, a shield and a deal of the day are named after their contents, and the season pass has no goods of
    /// its own.
    /// </summary>
    static bool IsToldInWords(ProductData data) =>
        ProductHelper.IsGems(data)
        || data.itemType is ITEM_TYPE.DAILY_PACK or ITEM_TYPE.SEASON_TICKET or ITEM_TYPE.RANDOMBOX or ITEM_TYPE.BARRIER
        || data.salesMethodType is SALES_METHOD.ARMS_GENERAL or SALES_METHOD.SKILL_GENERAL
        || data is { shopCategory: SHOP_CATEGORY.CONVENIENCE, itemType: ITEM_TYPE.PACKAGE };

    /// <summary>
    /// Shows when the product is back, or how long its offer stays open. Returns false once there is nothing left to count.
    /// </summary>
    bool SetLimitedTime(ProductData data)
    {
        string? wait = ProductRules.IsOfTheDay(data) ? null : AgainIn(info); // tomorrow's deal is another one
        SetLine(_saleTime, _saleTimeText, wait);
        bool hidesItsTime = data.purchaseLimitType == PURCHASE_LIMIT_TYPE.DAY || data.itemType == ITEM_TYPE.SEASON_TICKET;
        if (wait is not null || !info.isLimitedTime || hidesItsTime)
            return wait is not null;
        _saleTime.SetActive(true);
        return CountDown(_saleTimeText, info);
    }

    void SetBuyable(bool isBuyable)
    {
        _btnBuy.IsInteractable = isBuyable;
        _disabled.SetActive(!isBuyable);
        _disabledText.Value = LocalHelper.GetText(WhyNot(info));
        _picture.SetGrey(!isBuyable);
        _price.Object.SetActive(isBuyable && !IsFreechestProduct());
        _freechestAcquirable.SetActive(isBuyable && IsFreechestProduct());
    }

    // The free chest

    void SetFreechest()
    {
        var box = DataHelper.GetRandomboxData(Director.my!.GetLevelData().freeRandomboxId);
        int left = Director.ads.freechestLeftCount;
        _picture.Show(box?.sid, SALES_METHOD.GENERAL);
        _title.Value = LocalHelper.GetText(box?.nameKey);
        SetLine(_desc.Object, _desc, LocalHelper.GetText(box?.descKey));
        _goodsGrid.SetActive(false);
        _efficiency.SetActive(false);
        SetLine(_saleLimitCount, _saleLimitCountText,
            left < 1 ? null : TextHelper.SlashNumberText(left, Constants.ADS_FREECHEST_COUNT));
        if (left < 1)
            SetLine(_saleTime, _saleTimeText, LocalHelper.GetText("COMMON_TODAY_COMPLETE"));
        else
            mUpdateTimer = SetFreechestTimer();
        SetBuyable(Director.ads.isFreechestAcquirable);
    }

    /// <summary>Updates the time until the next free chest. Returns false once there is nothing left to count.</summary>
    bool SetFreechestTimer()
    {
        long remaining = Director.ads.freechestChargedTime - NetTimer.Now;
        SetLine(_saleTime, _saleTimeText, Director.ads.isFreechestAcquirable ? null
            : remaining < 1 ? LocalHelper.GetText("ADS_FREECHEST_OPEN_AFTER")
            : LocalHelper.GetTextFormat("UI_CHESTSHOP_FREE_REMAINTIME", TextHelper.GetTimeText2Digit(remaining, true)));
        return remaining > 0;
    }
}
