using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// An offer to a player who is out of fuel. It only advertises: the purchase happens in the product's own popup.
/// </summary>
public abstract class UI2D_FuelOfferBase : UIPopupBase
{
    [Wired("txt_buy")] protected Text mTxtBuy = null!;
    [Wired("txt_gasValue")] protected Text mTxtGasValue = null!;
    [Wired("txt_gemValue")] protected Text mTxtGemValue = null!;
    [Wired("bt_close")] Button mBtnClose = null!;
    [Wired("bt_buy")] Button mBtnBuy = null!;

    TownSupervisor.SaleProduct mProduct = new();
    Action? mOnClosed;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnClose, Hide);
        AddListenerToButton(mBtnBuy, OnBuy);
    }

    public void Show(TownSupervisor.SaleProduct product, Action? onClosed)
    {
        Show();
        (mProduct, mOnClosed) = (product, onClosed);
        var data = product.productData!;
        int[] amounts = [.. data.itemCountValue.Where(amount => amount > 0), 0, 0];
        SetTxts(data, amounts[0], amounts[1]);
        mTxtGemValue.Object.SetActive(amounts[1] > 0);
    }

    /// <summary>Fills the price, and the amounts of the first two resources of the product.</summary>
    protected abstract void SetTxts(ProductData data, int first, int second);

    public override void Hide()
    {
        if (isShow)
            mOnClosed?.Invoke();
        base.Hide();
    }

    public void OnBuy() => Director.ui.GetUI<UI2D_Shop2Popup>("ui_shop2Popup")?.Show(mProduct, Hide);
}

/// <summary>The offer of fuel for gems, as a share of the tanks.</summary>
public sealed class UI2D_BuyPopup : UI2D_FuelOfferBase
{
    [Wired("txt_title")] Text mTxtTitle = null!;
    [Wired("txt_buy")] ColorSet mTxtColorSet = null!;

    protected override void SetTxts(ProductData data, int first, int second)
    {
        var resource = ProductRules.ResourceOf(data);
        int amount = ProductRules.ResourceAmount(data, Director.my!.GetMaxResource(resource), Director.my.GetResource(resource));
        int gems = ResHelper.GetRequiredGem(amount, resource);
        mTxtTitle.Value = LocalHelper.GetTextFormat("SHOP_FUEL_NAME1", first);
        mTxtGasValue.Value = $"{first}%: {TextHelper.NumberText(amount)}";
        mTxtGemValue.Value = TextHelper.SignedNumberText(second);
        mTxtBuy.Value = TextHelper.NumberText(gems);
        mTxtBuy.Colour = mTxtColorSet[Director.my.IsEnoughCash(gems) ? 1 : 0];
    }
}

/// <summary>The offer of fuel and gems for real money.</summary>
public sealed class UI2D_PackagePopup : UI2D_FuelOfferBase
{
    protected override void SetTxts(ProductData data, int first, int second) =>
        (mTxtGasValue.Value, mTxtGemValue.Value, mTxtBuy.Value) =
            (TextHelper.NumberText(first), TextHelper.NumberText(second), Director.town.GetPriceText(data));
}
