using Orvo.Runtime;
using SaleProduct = Orvo.Game.TownSupervisor.SaleProduct;

namespace Orvo.Game;

/// <summary>The short texts and signs that cards and popups share.</summary>
static class ProductLabels
{
    /// <summary>Sets the text of a line, or hides the line if there is none.</summary>
    public static void SetLine(SceneObject line, Text label, string? text)
    {
        line.SetActive(text is not null);
        label.Value = text ?? "";
    }

    public static void ShowPrice(UIPS_ResourceItem label, SaleProduct info)
    {
        var (data, my) = (info.productData!, Director.my!);
        switch (data.productType)
        {
            case PRODUCT_TYPE.PURCHASE:
                label.Show(Director.town.GetPriceText(data));
                break;
            case PRODUCT_TYPE.ZEPHCOIN:
                label.Show(ResHelper.zephCoinIcon, data.productPriceCoin, my.zephCoin);
                break;
            case PRODUCT_TYPE.CASH when data.itemType != ITEM_TYPE.RESOURCE && ProductRules.FullGemPrice(data) is { } full:
                label.Show(ProductHelper.GetGemPrice(info), my.GetCash(), full);
                break;
            case PRODUCT_TYPE.CASH:
                label.Show(ProductHelper.GetGemPrice(info), my.GetCash());
                break;
            default:
                ShowResourcePrice(label, data);
                break;
        }
    }

    public static void ShowResourcePrice(UIPS_ResourceItem label, ProductData data)
    {
        var resource = ResHelper.GetResourceType(data.productPrice);
        label.Show(resource, data.productPrice[(int)resource], Director.my!.GetResource(resource));
    }

    /// <summary>Fills a list with goods, a plus before each but the first.</summary>
    public static void ShowGoods(ItemList<UIPS_ShopGoodsItem> rows, IEnumerable<ProductHelper.Goods> goods)
    {
        rows.Clear();
        foreach (var (place, line) in goods.Index())
            rows.Next().Show(line.Icon ?? "", line.Amount, add: place > 0);
    }

    /// <summary>
    /// The text on the seal, if there is one. <paramref name="multiple"/> is the text for a multiple, or its key.
    /// </summary>
    public static string? Seal(ProductData data, string multiple) => data.efficiencyValue == 0 ? null : data.efficiencyType switch
    {
        EFFICIENCY_TYPE.PERCENT => LocalHelper.GetTextFormat("SHOP_PACKAGE_DESC_PERCENT", data.efficiencyValue),
        EFFICIENCY_TYPE.MULTIPLE => string.Format(LocalHelper.GetText(multiple), data.efficiencyValue),
        _ => null,
    };

    public static int PurchasesLeft(SaleProduct info) =>
        info.productData!.purchaseLimitValue - (info.purchaseInfo?.purchasedCount ?? 0);

    /// <summary>The text with the remaining number of purchases, if there is a limit.</summary>
    public static string? Limit(SaleProduct info, int leftToday) => info.productData switch
    {
        { purchaseLimitValue: < 1 } => null,
        { purchaseLimitType: PURCHASE_LIMIT_TYPE.DAY } => LocalHelper.GetTextFormat("UI_SHOP_LIMIT_TODAY", leftToday),
        { purchaseLimitType: PURCHASE_LIMIT_TYPE.COUNT } => LocalHelper.GetTextFormat("UI_SHOP_LIMIT_TOTAL", PurchasesLeft(info)),
        _ => null,
    };

    /// <summary>The key of the reason why a product cannot be bought. "Later" is used only if waiting helps.</summary>
    public static string WhyNot(SaleProduct info) => info.productData switch
    {
        { } deal when ProductRules.IsOfTheDay(deal) => "UI_SHOP_SOLD_OUT",
        { purchaseLimitType: PURCHASE_LIMIT_TYPE.COUNT, purchaseLimitValue: > 0 } when PurchasesLeft(info) < 1 =>
            "UI_SHOP_SOLD_OUT",
        { itemType: ITEM_TYPE.RESOURCE } when info.notForSaleLeftTime == 0 => "UI_SHOP_NO_ROOM",
        _ => "COMMON_LATER",
    };

    /// <summary>Says when a product can be bought again; null if waiting does not help. A shield's wait shows seconds.</summary>
    public static string? AgainIn(SaleProduct info) => info.notForSaleLeftTime switch
    {
        0 => null,
        var left => LocalHelper.GetTextFormat("UI_SHOP_DESC_COOLTIME", info.productData!.itemType == ITEM_TYPE.BARRIER
            ? TextHelper.GetTimeText2Digit(left, true)
            : TextHelper.GetMinuteTime(left, false)),
    };

    /// <summary>Writes how long an offer stays open. Returns false once it has ended.</summary>
    public static bool CountDown(Text label, SaleProduct info)
    {
        long left = long.Max(0, info.closedTime - NetTimer.Now);
        label.Value = TextHelper.GetTimeText2Digit(left, false);
        return left > 0;
    }

    /// <summary>Opens the tooltip with a chest's contents beside a button, if there is such a chest.</summary>
    public static void TellOfChest(uint randomboxId, Button at)
    {
        if (DataHelper.GetRandomboxData(randomboxId) is { } box)
        {
            Director.ui.GetUI<UI2D_TooltipRandomBox>("ui_tooltipRandomBox")
                ?.Show(UITooltipBase.Type.VerticalFirst, at.Object.Get<UIRect>()!, box);
        }
    }

    /// <summary>Asks for confirmation of a purchase, for cards that have no popup of their own.</summary>
    public static void AskToBuy(string name, RESOURCE_TYPE currency, int price, Action buy) =>
        Director.ui.MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText("GAMEPOPUP_RESOURCE_TITLE_BUYPRODUCT"),
            subTxt = LocalHelper.GetTextFormat("GAMEPOPUP_SHOP_TITLE_BUY", name),
            popupType = OrvoC.PopupTypes.CASHOK,
            resourceType = currency,
            cashValue = price,
            button1Action = buy,
        });

    public static bool NeedsRefundNotice(ProductData data) => Director.town.IsShowNonRefundable() && !data.isRefundable;
}
