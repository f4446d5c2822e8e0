/*
 * Runs two shops on one page, the normal one and the one for coins. The methods that open it call
 * InitCommon, which stores the close action and shows the page, and then SetShop, which sets the
 * kind of shop, its buttons and tabs and the tab in focus. The switch buttons call SetShop alone,
 * so the close action outlasts a change of shop. Hide goes back to the normal kind, which also
 * restores the resource bar.
 */
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The shop: five tabs for gems and real money, or the single one for coins.</summary>
public sealed class UI2D_Shop2 : UI2D_ShopPageBase
{
    public enum ShopType { Normal, ZephCoin }

    [Wired] SceneObject _normalShop = null!;
    [Wired] Button _normalShopButton = null!;
    [Wired] SceneObject _zephCoinShop = null!;
    [Wired] Button _zephCoinShopButton = null!;
    [Wired] SceneObject _nonRefundable = null!;
    [Wired] Button _nonRefundableButton = null!;
    [Wired] UI2D_Shop2_ProductItem _productItem = null!;

    /// <summary>
    /// Tells SetShopType whether the resource bar is showing coins and has to be restored.
    /// </summary>
    ShopType mShopType;
    Action? mOnClosed;

    protected override UI2D_Shop_ItemBase Card => _productItem;

    protected override void Fill(UI2D_Shop_ItemBase card, TownSupervisor.SaleProduct entry) =>
        card.Show(entry, null, OnPurchased);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_normalShopButton, OnSwitchNormalShop);
        AddListenerToButton(_zephCoinShopButton, OnSwitchZephCoinShop);
        AddListenerToButton(_nonRefundableButton, OnClickNonRefundable);
    }

    public override void Show() => Show(SHOP_CATEGORY.TODAY, null);

    public void Show(SHOP_CATEGORY focusCategory, Action? closeAction)
    {
        InitCommon(closeAction);
        SetShop(ShopType.Normal, focusCategory, typeSwitchable: true, NormalTabs);
    }

    public void Show(ProductData focusItem, Action? closeAction)
    {
        // The product's own tab is opened first, so that its entry is among those FocusItem
        // searches.
        Show(focusItem.shopCategory, closeAction);
        FocusItem(entry => entry.productData == focusItem);
    }

    /// <summary>Opens the shop with one tab only.</summary>
    public void ShowOnly(SHOP_CATEGORY showCategory, Action? closeAction)
    {
        // The single tab comes without a button to the other shop, since typeSwitchable is false.
        InitCommon(closeAction);
        SetShop(ShopType.Normal, showCategory, typeSwitchable: false, showCategory);
    }

    public void ShowZephShop()
    {
        InitCommon(null);
        SetShop(ShopType.ZephCoin, SHOP_CATEGORY.ZEPH_COIN, typeSwitchable: true, SHOP_CATEGORY.ZEPH_COIN);
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        // Done before closing, so that the resource bar does not keep showing coins after the shop
        // has gone. The close action comes last and, thanks to the check above, once per showing.
        SetShopType(ShopType.Normal);
        base.Hide();
        mOnClosed?.Invoke();
    }

    void InitCommon(Action? closed)
    {
        FollowCatalogue();
        // Overwrites the action of an earlier opening; ShowZephShop passes null and so leaves
        // none.
        mOnClosed = closed;
        ShowPage();
    }

    void SetShop(ShopType type, SHOP_CATEGORY focus, bool typeSwitchable, params ReadOnlySpan<SHOP_CATEGORY> tabs)
    {
        SetShopType(type);
        _nonRefundable.SetActive(type == ShopType.Normal && Director.town.IsShowNonRefundable());
        // Each button leads to the other shop, so at most one is visible: the coin button in the
        // normal shop, the normal button in the coin shop, and neither if switching is not
        // allowed.
        _normalShop.SetActive(typeSwitchable && type == ShopType.ZephCoin);
        _zephCoinShop.SetActive(typeSwitchable && type == ShopType.Normal);
        SetCategories(tabs);
        InitFocusCategory(focus == SHOP_CATEGORY.NONE ? SHOP_CATEGORY.TODAY : focus);
    }

    /// <summary>Selects the kind of shop. The resource bar shows coins while their shop is open.</summary>
    void SetShopType(ShopType type)
    {
        // The bar is restored only on leaving the coin shop; going from normal to normal does not
        // touch it. The field is set last because the second test needs the former kind.
        if (type == ShopType.ZephCoin)
            Director.ui.GetUI<UI2D_Resources>("ui_resource")?.ShowZephCoin();
        else if (mShopType == ShopType.ZephCoin)
            Director.ui.GetUI<UI2D_Resources>("ui_resource")?.RestoreDefault();
        mShopType = type;
    }

    void OnSwitchNormalShop()
    {
        // Does nothing in the shop that is already open, so the selected tab is kept there; a real
        // switch starts at TODAY.
        if (mShopType != ShopType.Normal)
            SetShop(ShopType.Normal, SHOP_CATEGORY.TODAY, typeSwitchable: true, NormalTabs);
    }

    void OnSwitchZephCoinShop()
    {
        if (mShopType != ShopType.ZephCoin)
            SetShop(ShopType.ZephCoin, SHOP_CATEGORY.ZEPH_COIN, typeSwitchable: true, SHOP_CATEGORY.ZEPH_COIN);
    }

    /// <summary>Updates the cards after a purchase, unless that has already closed the shop, as the season pass does.</summary>
    void OnPurchased()
    {
        if (isShow)
            OnRefresh();
    }
}
