/*
 * Offers a single pack on one of four cards, chosen by its sales method. The card gets OnPurchased
 * as its action, which tells the town of the purchase and closes the popup.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The pack that is offered when the town opens, on the card for its kind.</summary>
public sealed class UI2D_PopupShop : UIPopupBase
{
    [Wired] Button _btnClose = null!;
    [Wired] SceneObject _pretendNote = null!;
    [Wired] UI2D_Shop_DefaultPackItem _defaultPackItem = null!;
    [Wired] UI2D_Shop_SeasonPassItem _seasonpassItem = null!;
    [Wired] UI2D_Shop_DailyPackItem _dailyPackItem = null!;
    [Wired] UI2D_Shop_ArmsPackItem _armsPackItem = null!;

    UI2D_Shop_ItemBase? mShown;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
    }

    public void Show(TownSupervisor.SaleProduct pi)
    {
        Show();
        // The next pack may need a different card, and the one shown before would otherwise stay
        // visible beside it.
        mShown?.Hide();
        mShown = pi.productData!.salesMethodType switch
        {
            SALES_METHOD.ARMS_GENERAL or SALES_METHOD.ARMS_MAX_LEVEL => _armsPackItem,
            SALES_METHOD.SEASON_TICKET => _seasonpassItem,
            SALES_METHOD.DAILY_PACK => _dailyPackItem,
            _ => _defaultPackItem,
        };
        mShown.Show(pi, null, OnPurchased);
        // The note appears only for products of type PURCHASE, not for those paid with gems or
        // coins.
        _pretendNote.SetActive(pi.productData.productType == PRODUCT_TYPE.PURCHASE);
    }

    void OnPurchased()
    {
        Director.town.CheckPopupShopPurchased();
        Hide();
    }
}
