using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An offer to somebody whose tanks are empty. It only tells of it: the product's own popup does the buying.</summary>
public abstract class UI2D_FuelOfferBase : UIPopupBase
{
    [Wired] protected Text txt_buy = null!;
    [Wired] protected Text txt_gasValue = null!;
    [Wired] protected Text txt_gemValue = null!;
    [Wired] Button bt_close = null!;
    [Wired] Button bt_buy = null!;

    TownSupervisor.SaleProduct mProduct = new();
    Action? mOnClosed;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(bt_close, Hide);
        AddListenerToButton(bt_buy, OnBuy);
    }

    public void Show(TownSupervisor.SaleProduct product, Action? onClosed)
    {
        Show();
        (mProduct, mOnClosed) = (product, onClosed);
        var data = product.productData!;
        int[] amounts = [.. data.itemCountValue.Where(amount => amount > 0), 0, 0];
        SetTxts(data, amounts[0], amounts[1]);
        txt_gemValue.Object.SetActive(amounts[1] > 0);
    }

    /// <summary>Writes the price, and the numbers of the first two resources of the product.</summary>
    protected abstract void SetTxts(ProductData data, int first, int second);

    public override void Hide()
    {
        if (isShow)
            mOnClosed?.Invoke();
        base.Hide();
    }

    public void OnBuy() => Director.ui.GetUI<UI2D_Shop2Popup>("ui_shop2Popup")?.Show(mProduct, Hide);
}

/// <summary>A share of the tanks, for gems.</summary>
public sealed class UI2D_BuyPopup : UI2D_FuelOfferBase
{
    [Wired] Text txt_title = null!;

    protected override void SetTxts(ProductData data, int first, int second)
    {
        var resource = ProductRules.ResourceOf(data);
        int gems = ResHelper.GetRequiredGem((float)Director.my!.GetMaxResource(resource) * first / 100, resource);
        txt_title.Value = LocalHelper.GetTextFormat("SHOP_FUEL_NAME1", first);
        txt_gasValue.Value = $"{first}%";
        txt_gemValue.Value = $"+{second}";
        txt_buy.Value = TextHelper.NumberText(gems);
        txt_buy.Colour = txt_buy.Object.Get<ColorSet>()![Director.my.IsEnoughCash(gems) ? 1 : 0];
    }
}

/// <summary>Fuel and gems, for money.</summary>
public sealed class UI2D_PackagePopup : UI2D_FuelOfferBase
{
    protected override void SetTxts(ProductData data, int first, int second) =>
        (txt_gasValue.Value, txt_gemValue.Value, txt_buy.Value) = ($"{first}", $"{second}", Director.town.GetPriceText(data));
}
