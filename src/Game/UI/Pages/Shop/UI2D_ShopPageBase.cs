using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The base of all shops: tabs, and a row with a card for each entry of the selected tab. It follows the town's catalogue.
/// </summary>
public abstract class UI2D_ShopPageBase : UIPopupBase
{
    const float WidestCard = 400;

    [Wired] protected Button _close = null!;
    [Wired] SceneObject? _emptyItem = null;
    [Wired] SceneObject _categoryTM = null!;
    [Wired] UI2D_Shop_CategoryTab _categoryTab = null!;
    [Wired] protected UIRect _commonItemGridRTM = null!;
    [Wired] ScrollView _commonScroll = null!;
    [Wired] HorizontalLayoutGroup _commonItemGridLayout = null!;

    protected ItemList<UI2D_Shop_CategoryTab> mCategoryTabs = null!;
    protected ItemList<UI2D_Shop_ItemBase> mItems = null!;
    SceneTask? mTimerRoutine;
    Vector2 mFittedTo;

    /// <summary>The tabs of products for gems and real money.</summary>
    protected static ReadOnlySpan<SHOP_CATEGORY> NormalTabs =>
        [SHOP_CATEGORY.TODAY, SHOP_CATEGORY.PACKAGE, SHOP_CATEGORY.BOX, SHOP_CATEGORY.RESOURCE, SHOP_CATEGORY.CONVENIENCE];

    protected SHOP_CATEGORY mSelectedCategory { get; private set; } = SHOP_CATEGORY.TODAY;

    /// <summary>The visible cards, in their order.</summary>
    protected virtual IEnumerable<UI2D_Shop_ItemBase> Cards => mItems.Shown;

    /// <summary>The template of the cards.</summary>
    protected abstract UI2D_Shop_ItemBase Card { get; }

    /// <summary>The position of the row after a change of tab. It springs back from beyond its start.</summary>
    protected virtual float RowAfterTabChange => 0;

    protected abstract void Fill(UI2D_Shop_ItemBase card, TownSupervisor.SaleProduct entry);

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_close, OnClose);
        mCategoryTabs = new(_categoryTab, _categoryTM);
        mItems = new(Card, _commonItemGridRTM.Object);
        _commonScroll.Changed += _ =>
        {
            if (_commonScroll.Viewport.Size != mFittedTo) // the window has another size
                FitCards();
        };
    }

    /// <summary>Opens the page without having the town rebuild its catalogue.</summary>
    protected void ShowPage()
    {
        base.Show();
        mTimerRoutine?.Stop();
        mTimerRoutine = StartTask(UpdateTimerRoutine());
    }

    /// <summary>Rebuilds the catalogue, and follows its changes from now on.</summary>
    protected void FollowCatalogue()
    {
        Director.town.onRefreshShopInfo -= OnRefresh; // it may be open already
        Director.town.RefreshSaleProductImmediately();
        Director.town.onRefreshShopInfo += OnRefresh;
    }

    public override void Hide()
    {
        mTimerRoutine?.Stop();
        Director.town.onRefreshShopInfo -= OnRefresh;
        Director.tooltip.CloseTooltipPart();
        base.Hide();
    }

    public virtual void OnClose() => Hide();

    public virtual void OnRefresh() => BuildItems();

    protected void SetCategories(params ReadOnlySpan<SHOP_CATEGORY> categories)
    {
        mCategoryTabs.Clear();
        foreach (var category in categories)
        {
            string title = LocalHelper.GetText(OrvoC.ShopCategoryEx.MAIN_CATEGORY_NAME[(int)category]);
            mCategoryTabs.Next().InitShow(category, title, OnSelectMainCategory);
        }
    }

    /// <summary>Shows a badge on each tab with new entries.</summary>
    protected void SetAlarms()
    {
        foreach (var tab in mCategoryTabs.Shown)
            tab.SetAlarm(HasAlarm(tab));
    }

    protected static bool HasAlarm(UI2D_Shop_CategoryTab tab) => Director.town.GetSaleProduct_Alarm(tab.category) > 0;

    protected static void OnClickNonRefundable() => AddressOpener.OpenURL(Service.URL.PURCHASE_CANCELLATION);

    /// <summary>Selects a tab for the player, and shows its cards from the first one on.</summary>
    protected void InitFocusCategory(SHOP_CATEGORY category)
    {
        mSelectedCategory = category;
        foreach (var tab in mCategoryTabs.Shown)
            tab.FocusWithoutEvent(tab.category == category);
        BuildItems();
        InitScrollPosition(0);
    }

    void OnSelectMainCategory(SHOP_CATEGORY category)
    {
        if (category == mSelectedCategory)
            return;
        mSelectedCategory = category;
        BuildItems();
        InitScrollPosition(RowAfterTabChange);
    }

    protected virtual void BuildItems()
    {
        mItems.Clear();
        foreach (var entry in Director.town.GetSaleProducts(mSelectedCategory) ?? [])
            Fill(mItems.Next(), entry);
        _emptyItem?.SetActive(mItems.Count == 0);
        FitCards();
    }

    /// <summary>
    /// Enlarges the cards if there are too few to fill the row, and centres them if that is not enough. Packs keep their size.
    /// </summary>
    protected void FitCards()
    {
        mFittedTo = _commonScroll.Viewport.Size;
        if (mItems.Count == 0)
            return;
        float spacing = _commonItemGridLayout.Spacing, room = _commonScroll.Viewport.Size.X + spacing;
        foreach (var card in Cards)
            room -= spacing + (card.GetType() == Card.GetType() ? 0 : card.RTM.SizeDelta.X);
        float width = float.Clamp(MathF.Floor(room / mItems.Count), Card.RTM.SizeDelta.X, WidestCard);
        for (int i = 0; i < mItems.Count; i++)
            mItems[i].RTM.SizeDelta = mItems[i].RTM.SizeDelta with { X = width };
        int margin = (int)float.Max(0, (room - mItems.Count * width) / 2);
        if (margin != _commonItemGridLayout.Padding.Left)
            _commonItemGridLayout.Padding = new LayoutPadding(margin, 0, 0, 0);
        if (mItems.Shown.OfType<UI2D_Shop_ProductItemBase>().ToList() is { Count: > 0 } products)
            UI2D_Shop_ProductItemBase.Align(products, _commonItemGridRTM);
    }

    /// <summary>Scrolls the first matching card towards the middle, as far as the row's ends allow.</summary>
    protected UI2D_Shop_ItemBase? FocusItem(Predicate<TownSupervisor.SaleProduct> fits)
    {
        var card = Cards.FirstOrDefault(card => fits(card.info));
        if (card is not null)
            StartTask(UpdateFocusItem(card));
        return card;
    }

    IEnumerator UpdateFocusItem(UI2D_Shop_ItemBase card)
    {
        while (card.isShow && !card.Object.IsActiveInHierarchy)
            yield return null;
        _commonItemGridRTM.RebuildLayoutNow();
        InitScrollPosition(_commonScroll.Viewport.Size.X / 2 + _commonItemGridLayout.Padding.Left - card.RTM.OffsetMin.X);
        _commonScroll.NormalizedX = float.Clamp(_commonScroll.NormalizedX, 0, 1);
    }

    protected virtual void InitScrollPosition(float x)
    {
        _commonScroll.Velocity = default;
        _commonItemGridRTM.AnchoredPosition = _commonItemGridRTM.AnchoredPosition with { X = x };
    }

    IEnumerator UpdateTimerRoutine()
    {
        for (var second = Wait.Seconds(1); isShow;)
        {
            Director.town.UpdateSaleProducts(); // shops also open where no town runs
            foreach (var card in Cards)
                card.UpdateTimer();
            yield return second;
        }
    }
}
