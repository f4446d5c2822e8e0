using Orvo.Runtime;
using static Orvo.Game.Packet.Shop;
using Goods = Orvo.Game.ProductHelper.Goods;

namespace Orvo.Game;

/// <summary>The popup of one product, with its contents and the button that buys it.</summary>
public sealed class UI2D_Shop2Popup : UIPopupBase
{
    [Wired] Button _btnClose = null!;
    [Wired] Text _title = null!;
    [Wired] Text _desc = null!;
    [Wired] UIPS_ProductPicture _picture = null!;
    [Wired] UIPS_ResourceItem _price = null!;
    [Wired] Button _btnPrice = null!;
    [Wired] SceneObject _goods = null!, _goodsGrid = null!;
    [Wired] UI2D_Shop2Popup_Goods _goodsPrefab = null!;
    [Wired] Button _btnTooltip = null!;
    [Wired("_btnTooltip")] UIRect _btnTooltipRT = null!;
    [Wired] SceneObject _NonRefundable = null!;
    [Wired] SceneObject _pretendNote = null!;

    ItemList<UI2D_Shop2Popup_Goods> mGoods = null!;
    TownSupervisor.SaleProduct mInfo = new();
    Action? mOnPurchased;

    ProductData Data => mInfo.productData!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
        AddListenerToButton(_btnTooltip, OnTooltip);
        AddListenerToButton(_btnPrice, OnBuy);
        mGoods = new(_goodsPrefab, _goodsGrid);
    }

    /// <summary>Opens the popup.</summary>
    /// <param name="info">The entry of a product.</param>
    /// <param name="onPurchased">Called after the answer to a purchase, whatever it is.</param>
    public void Show(TownSupervisor.SaleProduct info, Action? onPurchased)
    {
        Show();
        (mInfo, mOnPurchased) = (info, onPurchased);
        _title.Value = ProductHelper.GetName(info);
        _picture.Show(ProductHelper.GetIcon(info), Data.salesMethodType);
        _desc.Value = ProductHelper.GetDesc(info)
            ?? LocalHelper.GetTextFormat("GAMEPOPUP_SHOP_TITLE_BUY", ProductHelper.GetNameInQuestion(info));
        mGoods.Clear();
        foreach (var (icon, name, value) in Contents().Where(line => !IsSaid(line.Name, line.Value)))
            mGoods.Next().Show(icon, name, value);
        _goods.SetActive(mGoods.Count > 0);
        _btnTooltip.Object.SetActive(!ProductHelper.IsGems(Data));
        _btnPrice.IsInteractable = !info.notForSale
            && (Data.productType != PRODUCT_TYPE.ZEPHCOIN || Director.my!.zephCoin >= Data.productPriceCoin);
        _price.Object.SetActive(!info.notForSale);
        if (!info.notForSale)
            ProductLabels.ShowPrice(_price, info); // after the button has faded: a price that is too high stays red
        _NonRefundable.SetActive(ProductLabels.NeedsRefundNotice(Data));
        _pretendNote.SetActive(Data.productType == PRODUCT_TYPE.PURCHASE);
        FirebaseManager.Shop.ViewProduct(info);
    }

    /// <summary>Whether a line of the contents would only repeat the title, or the text below it.</summary>
    bool IsSaid(string name, string value) =>
        value == _title.Value || value == _desc.Value || name == _title.Value && value == "1";

    IEnumerable<(string? Icon, string Name, string Value)> Contents() => Data.itemType switch
    {
        ITEM_TYPE.BARRIER => [(ProductHelper.GetIcon(mInfo), "", ProductHelper.GetName(mInfo))],
        ITEM_TYPE.DAILY_PACK => [(ProductHelper.GetIcon(mInfo), "", ProductHelper.GetDesc(mInfo) ?? "")],
        ITEM_TYPE.RANDOMBOX => Cards().Select(cards => (cards.Icon, cards.Name, $"X {TextHelper.NumberText(cards.Amount)}")),
        ITEM_TYPE.SEASON_TICKET => Enumerable.Range(0, ProductHelper.SeasonPassBenefits)
            .Select(i => ((string?)ProductHelper.GetSeasonPassInfoIcon(i), "", ProductHelper.GetSeasonPassInfoDesc(i))),
        _ => (Data.itemType == ITEM_TYPE.RESOURCE ? Resources() : ProductHelper.GoodsOf(Data))
            .Select(goods => (goods.Icon, goods.Name, TextHelper.NumberText(goods.Amount))),
    };

    IEnumerable<Goods> Cards() => DataHelper.GetRandomboxData(Data.randomboxId) is not { } box ? [] : ChestRules.CardCounts(box)
        .Select((count, grade) => new Goods(ProductHelper.GetCardGradeIcon(grade), ProductHelper.GetCardGradeName(grade), count))
        .Where(cards => cards.Amount > 0);

    IEnumerable<Goods> Resources()
    {
        var all = Goods.Of(mInfo.purchaseResourceType, mInfo.purchaseResourceValue);
        int bonus = ProductHelper.IsGems(Data) ? Data.bonusResourceValue[(int)mInfo.purchaseResourceType] : 0;
        if (bonus > 0)
            return [all with { Amount = all.Amount - bonus }, new(all.Icon, LocalHelper.GetText("COMMON_BONUS_CASH"), bonus)];
        // The amount of the fuel itself is a share of the tanks; the row shows the resulting number.
        return Data.salesMethodType == SALES_METHOD.GAS ? ProductHelper.GoodsOf(Data.itemCountValue).Skip(1).Prepend(all) : [all];
    }

    void OnTooltip() => Director.tooltip.GetTooltip()?.Show(
        UITooltipBase.Type.VerticalLowFirst, _btnTooltipRT, ProductHelper.GetName(mInfo), ProductHelper.GetDesc(mInfo));

    void OnBuy()
    {
        var (info, onPurchased) = (mInfo, mOnPurchased);
        FirebaseManager.Shop.BeginPurchaseProduct(info);
        switch (Data.productType)
        {
            case PRODUCT_TYPE.CASH when Director.my!.IsNotEnoughCash(ProductHelper.GetGemPrice(info)):
                Director.ui.MBCashShop(null, Hide);
                break;
            case PRODUCT_TYPE.CASH:
                Director.town.ReqPurchaseNormalProduct2(Data, ProductHelper.GetGemPrice(info), false, Completed);
                break;
            case PRODUCT_TYPE.ZEPHCOIN:
                Director.town.ReqPurchaseNormalProduct2(Data, Data.productPriceCoin, false, Completed);
                break;
            case PRODUCT_TYPE.PURCHASE:
                Director.town.ReqPurchaseCashProduct2(Data, Completed);
                break;
        }

        void Completed(AnsBuyProduct ans)
        {
            if (ans.result == RESULT_CODE.SUCCESS)
            {
                FirebaseManager.Shop.PurchaseProduct(info);
                ShowReward(info.productData!, ans);
            }
            onPurchased?.Invoke();
            if (mInfo == info) // a late store may answer while it shows something else
                Hide();
        }
    }

    static void ShowReward(ProductData data, AnsBuyProduct ans)
    {
        switch (data.itemType)
        {
            case ITEM_TYPE.RESOURCE:
                PurchaseRewards.ShowResources(ans.bill);
                break;
            case ITEM_TYPE.BARRIER:
                PurchaseRewards.ShowThanks();
                break;
            case ITEM_TYPE.SEASON_TICKET:
                PurchaseRewards.ShowSeasonPass();
                break;
            default:
                PurchaseRewards.ShowPackage(data, ans);
                break;
        }
    }
}

/// <summary>A line of a product's contents.</summary>
public sealed class UI2D_Shop2Popup_Goods : Component
{
    [Wired] IconSet _icon = null!;
    [Wired] Text _name = null!;
    [Wired] Text _value = null!;

    public void Show(string? iconKey, string name, string value)
    {
        _icon.Apply(iconKey);
        (_name.Value, _value.Value) = (name, value);
        _name.Object.SetActive(name != "");
    }
}
