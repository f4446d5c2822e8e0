/*
 * Lays out the products of the selected tab as a row of cards, and packs as pages of a snapping
 * scroll with a second row of tabs for their kinds. Each Show method ends in Open, which sets the
 * tabs and then the category in focus. BuildItems fetches the products on sale and LayOut takes a
 * card for each from the pool that suits it. In the pack tab, a card's place in mCards is also its
 * page number and the place of its indicator, so the three must stay in step.
 */
using Orvo.Runtime;
using static Orvo.Game.SHOP_PACKAGE_CATEGORY;
using SaleProduct = Orvo.Game.TownSupervisor.SaleProduct;

namespace Orvo.Game;

/// <summary>
/// The tabbed shop, whose cards sell without a popup. Packs have tabs of their own and are shown one at a time.
/// </summary>
public sealed class UI2D_Shop : UI2D_ShopPageBase
{
    /// <summary>
    /// The x at which a row starts after a change of tab or of pack kind.
    /// </summary>
    const float scroll_ani_x = 100;

    /// <summary>
    /// The order of the tabs. ChooseSubCategory looks for the first kind whose value is not below
    /// the selected one, which finds the next tab only while the values rise in this order.
    /// </summary>
    static readonly SHOP_PACKAGE_CATEGORY[] subCategories = [SEASONPASS, HQ, ARMS, DAILY, SPECIAL];

    /// <summary>
    /// The cards in use, from whichever pool, in the order of the row.
    /// </summary>
    readonly List<UI2D_Shop_ItemBase> mCards = [];
    [Wired] SceneObject _commonItemList = null!, _packageItemList = null!;
    [Wired] UIRect _packageItemGridRTM = null!;
    [Wired] UISnapScroll _packageScroll = null!;
    [Wired] SceneObject _pageIndicatorTM = null!;
    [Wired] Toggle _tglPageIndicator = null!;
    [Wired] SceneObject _emptyItem = null!;
    [Wired] SceneObject _packageSubTabTM = null!;
    [Wired] UI2D_Shop_CategoryTab _packageSubTab = null!;
    [Wired] UI2D_Shop_ProductItem _productItem = null!;
    [Wired] UI2D_Shop_ItemBase _defaultPackItem = null!, _armsPackItem = null!, _dailyPackItem = null!, _seasonpassItem = null!;
    [Wired] SceneObject _nonRefundable = null!;
    [Wired] Button _nonRefundableButton = null!;

    ItemList<UI2D_Shop_ItemBase> mDefaultPacks = null!, mArmsPacks = null!, mDailyPacks = null!, mSeasonPasses = null!;
    ItemList<UI2D_Shop_CategoryTab> mPackageSubTabs = null!;
    ItemList<Toggle> mPageIndicators = null!;
    /// <summary>
    /// Kept when the shop closes, so the packs open again on the kind last selected if it is still
    /// on sale.
    /// </summary>
    SHOP_PACKAGE_CATEGORY mSelectedPackageSubCat = SEASONPASS;
    Action? mOnClosed;

    /// <summary>The card that was last brought into view.</summary>
    public UIRect? focusPointTM { get; private set; }

    protected override UI2D_Shop_ItemBase Card => _productItem;
    protected override IEnumerable<UI2D_Shop_ItemBase> Cards => mCards;
    protected override float RowAfterTabChange => scroll_ani_x;

    bool ShowsPacks => mSelectedCategory == SHOP_CATEGORY.PACKAGE;

    public override void Initialize()
    {
        base.Initialize();
        layerData = new(Object.Name, visibleResource: true); // it has no row in the page table
        (mDefaultPacks, mArmsPacks) = (new(_defaultPackItem), new(_armsPackItem));
        (mDailyPacks, mSeasonPasses) = (new(_dailyPackItem), new(_seasonpassItem));
        mPackageSubTabs = new(_packageSubTab, _packageSubTabTM);
        mPageIndicators = new(_tglPageIndicator, _pageIndicatorTM);
        _packageScroll.onPageChanged += OnPackagePageChanged;
        AddListenerToButton(_nonRefundableButton, OnClickNonRefundable);
    }

    public override void Show() => Show(SHOP_CATEGORY.NONE);

    public void Show(SHOP_CATEGORY focusCategory) =>
        Open(focusCategory == SHOP_CATEGORY.NONE ? SHOP_CATEGORY.TODAY : focusCategory, null, NormalTabs);

    /// <summary>Opens the shop with one tab only.</summary>
    public void Show(SHOP_CATEGORY category, Action? closeAction) => Open(category, closeAction, category);

    /// <summary>Opens only the packs, with one of them in view.</summary>
    public void Show(ProductData package)
    {
        // Set before opening, because only cards of the selected kind are laid out and the search
        // below would not find the pack otherwise.
        mSelectedPackageSubCat = package.shopPackageCategory;
        Show(SHOP_CATEGORY.PACKAGE, null);
        // The result is -1 if the pack is not on sale; the shop then stays open on its first page,
        // and focusPointTM keeps its former value.
        int page = mCards.FindIndex(card => card.info.productData == package);
        if (page < 0)
            return;
        focusPointTM = mCards[page].RTM;
        _packageScroll.SetPage(page);
    }

    public override void Hide()
    {
        // Keeps the close action from running again when the shop is already hidden.
        if (!isShow)
            return;
        base.Hide();
        mOnClosed?.Invoke();
    }

    public override void OnRefresh()
    {
        SetAlarms();
        base.OnRefresh();
    }

    /// <summary>
    /// No action for a purchase is passed here, whereas UI2D_Shop2 passes one that refreshes its
    /// cards.
    /// </summary>
    protected override void Fill(UI2D_Shop_ItemBase card, SaleProduct entry) => card.Show(entry, null, null);

    protected override void BuildItems()
    {
        var entries = Director.town.GetSaleProducts(mSelectedCategory) ?? [];
        _commonItemList.SetActive(!ShowsPacks);
        _packageItemList.SetActive(ShowsPacks);
        // Must come before LayOut, which filters by the kind that is selected here. A missing list
        // counts as empty and leads to the empty sign.
        if (ShowsPacks)
            ChooseSubCategory(entries);
        LayOut(entries);
    }

    protected override void InitScrollPosition(float x)
    {
        if (!ShowsPacks)
        {
            base.InitScrollPosition(x);
            return;
        }
        // Packs lie in a row of their own, so the base class cannot place it. Only x changes, and
        // the snapping scroll is rebuilt after the move.
        _packageItemGridRTM.AnchoredPosition = _packageItemGridRTM.AnchoredPosition with { X = x };
        _packageScroll.ReBuild();
    }

    void Open(SHOP_CATEGORY focus, Action? closeAction, params ReadOnlySpan<SHOP_CATEGORY> tabs)
    {
        // Replaces the action of an earlier opening, also with null. The tabs are set before the
        // focus, which is chosen among them.
        mOnClosed = closeAction;
        ShowPage();
        FollowCatalogue();
        _nonRefundable.SetActive(Director.town.IsShowNonRefundable());
        SetCategories(tabs);
        SetAlarms();
        InitFocusCategory(focus);
    }

    /// <summary>
    /// Gives a tab to each kind of pack that is on sale. If the selected kind has none, the next one is selected.
    /// </summary>
    void ChooseSubCategory(List<SaleProduct> packs)
    {
        // Say the values rise in the order of subCategories. With HQ selected and only SEASONPASS
        // and DAILY on sale, DAILY is selected. With DAILY selected and only HQ on sale, no later
        // kind is left and the first one on sale, HQ, is taken. With nothing on sale the selection
        // stays and the tabs are hidden.
        var onSale = Array.FindAll(subCategories, kind => packs.Exists(pack => pack.productData!.shopPackageCategory == kind));
        if (onSale.Length > 0)
            mSelectedPackageSubCat = onSale.FirstOrDefault(kind => kind >= mSelectedPackageSubCat, onSale[0]);
        _packageSubTabTM.SetActive(onSale.Length > 0);
        mPackageSubTabs.Clear();
        foreach (var kind in onSale)
        {
            string title = LocalHelper.GetText(OrvoC.ShopCategoryEx.PACKAGE_CATEGORY_NAME[(int)kind]);
            mPackageSubTabs.Next().InitShow(kind, title, OnSelectPackageSubCategory);
        }
        // Marks the selected tab without raising its event, so that building the tabs does not run
        // OnSelectPackageSubCategory.
        foreach (var tab in mPackageSubTabs.Shown)
            tab.FocusWithoutEvent(tab.packageCategory == mSelectedPackageSubCat);
    }

    void OnSelectPackageSubCategory(SHOP_PACKAGE_CATEGORY category)
    {
        // Selecting the same kind again would lay out the cards anew and lose the page in view.
        // For another kind only the cards are replaced; the tabs stay as they are.
        if (category == mSelectedPackageSubCat)
            return;
        mSelectedPackageSubCat = category;
        LayOut(Director.town.GetSaleProducts(SHOP_CATEGORY.PACKAGE) ?? []);
        InitScrollPosition(scroll_ani_x);
    }

    /// <summary>Fills the row of cards; for packs only those of the selected kind, each with its page indicator.</summary>
    void LayOut(List<SaleProduct> entries)
    {
        // Gives back the cards of the last layout first, so that the pools can hand them out again
        // and mCards starts empty.
        ReleaseItems();
        var row = (ShowsPacks ? _packageItemGridRTM : _commonItemGridRTM).Object;
        foreach (var entry in entries)
        {
            if (ShowsPacks && entry.productData!.shopPackageCategory != mSelectedPackageSubCat)
                continue;
            var card = PoolOf(entry.productData).Next();
            // Cards come from several pools and may have been used in another order before.
            // Setting the parent and then moving each card in turn makes the row follow the order
            // of the entries.
            card.Object.SetParent(row, keepWorldPlacement: false);
            card.Object.MoveToFront();
            Fill(card, entry);
            mCards.Add(card);
            // The card has just been added, so a count of 1 means the first one. Its indicator
            // alone is on, which agrees with page 0 set below.
            if (ShowsPacks)
                mPageIndicators.Next().On = mCards.Count == 1;
        }
        // There is one empty sign for both rows, so it moves to the row in use.
        _emptyItem.SetParent(row, keepWorldPlacement: false);
        _emptyItem.SetActive(mCards.Count == 0);
        if (ShowsPacks)
            _packageScroll.SetPage(0);
        else
            FitCards();
    }

    /// <summary>
    /// The first case must stay first: it also matches a null product, and it keeps the sales
    /// method from mattering for anything but packs.
    /// </summary>
    ItemList<UI2D_Shop_ItemBase> PoolOf(ProductData? product) => product switch
    {
        not { shopCategory: SHOP_CATEGORY.PACKAGE } => mItems,
        { salesMethodType: SALES_METHOD.ARMS_GENERAL or SALES_METHOD.ARMS_MAX_LEVEL } => mArmsPacks,
        { salesMethodType: SALES_METHOD.SEASON_TICKET } => mSeasonPasses,
        { salesMethodType: SALES_METHOD.DAILY_PACK } => mDailyPacks,
        _ => mDefaultPacks,
    };

    /// <summary>
    /// Clears each pool, not only those of the current tab, because the layout before may have
    /// drawn on others.
    /// </summary>
    void ReleaseItems()
    {
        foreach (var pool in new[] { mItems, mDefaultPacks, mArmsPacks, mDailyPacks, mSeasonPasses })
            pool.Clear();
        mCards.Clear();
        mPageIndicators.Clear();
    }

    void OnPackagePageChanged(int page)
    {
        // A page without an indicator is ignored: with three packs, 0 to 2 are accepted and 3 is
        // not.
        if (page >= 0 && page < mPageIndicators.Count)
            mPageIndicators[page].On = true;
    }
}
