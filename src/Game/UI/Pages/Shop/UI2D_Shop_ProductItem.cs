using Orvo.Runtime;
using static Orvo.Game.Packet.Shop;
using static Orvo.Game.ProductLabels;

namespace Orvo.Game;

/// <summary>A card of the tabbed shop: a product, which it sells after one question, or the free chest.</summary>
public sealed class UI2D_Shop_ProductItem : UI2D_Shop_ProductItemBase
{
    [Wired] IconSet _icon = null!;
    [Wired] Text _title = null!, _desc = null!;
    [Wired] UIPS_ResourceItem _price = null!;
    [Wired] SceneObject _efficiency = null!;
    [Wired] Button _tooltipBtn = null!;
    [Wired] SceneObject _saleLimit = null!;
    [Wired] Text _saleLimitCountText = null!;
    [Wired] SceneObject _saleLimitTime = null!;
    [Wired] Text _saleLimitTimeText = null!;
    [Wired] SceneObject _objLimitCount = null!;
    [Wired] Text _curLimitCount = null!, _totLimitCount = null!;
    [Wired] SceneObject _unableBuy = null!;
    [Wired] Text _unableBuyText = null!;
    [Wired] SceneObject _disabled = null!;

    /// <summary>Whether one of the card's texts is still counting down.</summary>
    bool mUpdateTimer;

    static MyPlayer My => Director.my!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_tooltipBtn, OnTooltip);
    }

    public override void UpdateTimer()
    {
        if (mUpdateTimer)
            mUpdateTimer = IsFreechestProduct() ? SetFreechestTimer() : SetTimes(info.productData!);
    }

    public override void OnClick()
    {
        if (info.productData is { productType: PRODUCT_TYPE.PURCHASE } forMoney)
        {
            Director.town.ReqPurchaseCashProduct2(forMoney, ans => OnPurchasedCompleted(forMoney, ans));
        }
        else if (info.productData is { } data)
        {
            var currency = data.productType == PRODUCT_TYPE.CASH
                ? RESOURCE_TYPE.CASH : ResHelper.GetResourceType(data.productPrice);
            int amount = data.productType == PRODUCT_TYPE.CASH
                ? ProductHelper.GetGemPrice(info) : data.productPrice[(int)currency];
            AskToBuy(ProductHelper.GetNameInQuestion(info), currency, amount, () => OnBuyProduct(data, amount));
        }
        else if (Director.ads.isFreechestAcquirable)
        {
            Director.ads.Play(AD_TYPE.FREECHEST, OnAcquiredFreechest);
        }
        base.OnClick();
    }

    public void OnTooltip() => TellOfChest(info.productData?.randomboxId ?? My.GetLevelData().freeRandomboxId, _tooltipBtn);

    protected override void RefreshItem()
    {
        if (info.productData is not { } data)
        {
            SetFreechest();
            return;
        }
        _icon.Apply(data.sid ?? "");
        _title.Value = ProductHelper.GetName(info);
        _desc.Value = data.itemType == ITEM_TYPE.RESOURCE ? Amounts(data) : ProductHelper.GetDesc(info) ?? "";
        _efficiency.SetActive(data is { itemType: ITEM_TYPE.RESOURCE, salesMethodType: SALES_METHOD.GEM_DOUBLE });
        bool isDaily = data.purchaseLimitType == PURCHASE_LIMIT_TYPE.DAY;
        SetCount(isDaily, data.purchaseLimitValue - BoughtToday(), data.purchaseLimitValue);
        bool isOnce = data is { purchaseLimitType: PURCHASE_LIMIT_TYPE.COUNT, purchaseLimitValue: 1 };
        SetLine(_saleLimit, _saleLimitCountText, isOnce ? LocalHelper.GetText("UI_PRODUCT_PACKAGE_DESC_ONETIME_LIMITED") : null);
        _saleLimitTime.SetActive(info.isLimitedTime);
        mUpdateTimer = SetTimes(data);
        SetBuyable(!info.notForSale);
        if (!info.notForSale)
            ShowPrice(_price, info);
        _tooltipBtn.Object.SetActive(data.randomboxId != 0 && data.randomboxIdValue > 0);
    }

    /// <summary>The amounts of a product as a text, such as "800 Gems + 200 Gems" if a part is a bonus.</summary>
    string Amounts(ProductData data)
    {
        int bonus = ResHelper.GetArrayValueSafe(data.bonusResourceValue, (int)info.purchaseResourceType);
        return bonus > 0 ? $"{Of(info.purchaseResourceValue - bonus)} + {Of(bonus)}" : Of(info.purchaseResourceValue);

        string Of(int amount) => TextHelper.GetAmountText(info.purchaseResourceType, amount);
    }

    int BoughtToday() =>
        info.purchaseInfo is { } last && NetTimer.ToDate(last.lastPurchasedTime).Date == NetTimer.NowDateTime().Date
            ? last.purchasedCount : 0;

    /// <summary>
    /// Shows how long the offer stays open, and why it cannot be bought. Returns false once there is nothing left to count.
    /// </summary>
    bool SetTimes(ProductData data)
    {
        string? wait = data.itemType == ITEM_TYPE.BARRIER ? AgainIn(info) : null;
        _unableBuyText.Value = wait ?? LocalHelper.GetText(WhyNot(info));
        return info.isLimitedTime && CountDown(_saleLimitTimeText, info) || wait is not null;
    }

    void SetCount(bool isShown, int left, int total)
    {
        _objLimitCount.SetActive(isShown);
        (_curLimitCount.Value, _totLimitCount.Value) = (TextHelper.NumberText(left), $"/ {total}");
    }

    void SetBuyable(bool isBuyable)
    {
        _btnBuy.IsInteractable = isBuyable;
        _icon.SetMaterial(isBuyable ? null : UIHelper.GetShopGrayedMaterial());
        _price.Object.SetActive(isBuyable);
        _unableBuy.SetActive(!isBuyable);
        _disabled.SetActive(!isBuyable);
    }

    // Buying. The callbacks get the product as an argument, because the rebuilt catalogue has given this card another entry by
    // then.

    void OnBuyProduct(ProductData data, int amount)
    {
        int[] missing = My.GetLackResources(data.productPrice);
        if (data.productType == PRODUCT_TYPE.CASH)
            Director.ui.WithGems(amount, () => Buy(amount, exchange: false));
        else if (missing[ResHelper.CASH] > 0)
            Director.ui.MBCashShop();
        else if (ResHelper.GetValidResourceCount(missing) == 0)
            Buy(amount, exchange: false);
        else
            Director.ui.MBResourceByCash(missing, Exchange);

        void Exchange()
        {
            int gems = ResHelper.GetRequiredGem(missing);
            Director.ui.WithGems(gems, () => Buy(gems, exchange: true));
        }

        void Buy(int paid, bool exchange) =>
            Director.town.ReqPurchaseNormalProduct2(data, paid, exchange, ans => OnBuyProductCompleted(data, ans));
    }

    void OnBuyProductCompleted(ProductData data, AnsBuyProduct ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        if (data.itemType == ITEM_TYPE.RESOURCE)
            PurchaseRewards.ShowResources(ans.bill);
        else if (data.itemType != ITEM_TYPE.RANDOMBOX)
            PurchaseRewards.ShowThanks();
        else if (ans.rboxes.Length > 0)
            PurchaseRewards.ShowPackage(data, ans);
        OnPurchased();
    }

    void OnPurchasedCompleted(ProductData data, AnsPurchaseBuy ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        if (data.itemType == ITEM_TYPE.RESOURCE)
            PurchaseRewards.ShowResources(ResHelper.Res2Money(data.itemCountValue));
        else
            PurchaseRewards.ShowThanks();
        OnPurchased();
    }

    // The free chest

    void SetFreechest()
    {
        var box = DataHelper.GetRandomboxData(My.GetLevelData().freeRandomboxId);
        int left = Director.ads.freechestLeftCount;
        _icon.Apply(box?.sid ?? "");
        (_title.Value, _desc.Value) = (LocalHelper.GetText(box?.nameKey), LocalHelper.GetText(box?.descKey));
        SetBuyable(Director.ads.isFreechestAcquirable);
        _price.Show(LocalHelper.GetText("COMMON_FREE"));
        _saleLimit.SetActive(false);
        _saleLimitTime.SetActive(false);
        _efficiency.SetActive(false);
        _tooltipBtn.Object.SetActive(true);
        SetCount(left > 0, left, Constants.ADS_FREECHEST_COUNT);
        mUpdateTimer = left > 0 && SetFreechestTimer();
        if (left < 1)
            _unableBuyText.Value = LocalHelper.GetText("COMMON_TODAY_COMPLETE");
    }

    /// <summary>Updates the time until the next free chest. Returns false once there is nothing left to count.</summary>
    bool SetFreechestTimer()
    {
        long remaining = Director.ads.freechestChargedTime - NetTimer.Now;
        _unableBuyText.Value = remaining < 1
            ? LocalHelper.GetText("COMMON_REWARDRECEIVE")
            : LocalHelper.GetTextFormat("UI_CHESTSHOP_FREE_REMAINTIME", TextHelper.GetTimeText2Digit(remaining, true));
        return remaining > 0;
    }
}
