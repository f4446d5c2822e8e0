using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>
/// The shop for buildings. A selected card passes its building to the town; a lesson restricts the choice to one.
/// </summary>
public sealed class UI2D_ShopBuilding : UI2D_ShopPageBase
{
    [Wired] UI2D_Shop_BuildingItem _buildingItem = null!;

    bool mTutorialLockInteractable;

    /// <summary>The picture of the card that was last scrolled into view, for arrows to point at.</summary>
    public UIRect? focusPointTM { get; private set; }

    protected override UI2D_Shop_ItemBase Card => _buildingItem;
    protected override float RowAfterTabChange => 100;

    static TutorialSupervisor Tutorial => Director.tutorial;

    protected override void Fill(UI2D_Shop_ItemBase card, TownSupervisor.SaleProduct entry) => card.Show(entry, Hide, null);

    public override void Show() => Show(SHOP_CATEGORY.NONE);

    /// <summary>Opens the shop on a tab; without one, on the first tab with something to build.</summary>
    public void Show(SHOP_CATEGORY focusCategory)
    {
        if (!Tutorial.isGeneralTutorialState)
            Tutorial.PartTutorialOfficeCheck();
        else if (Tutorial.tutorialUseStepId == TutorialStep.NewStep3)
        {
            ShowFirstBuilding();
            return;
        }
        ShowAllTabs();
        if (Tutorial.tutorialUseStepId == TutorialStep.PartStep_Office)
            PointAtOffice();
        else if (Tutorial.tutorialUseStepId == TutorialStep.PartStep_Material)
            PointAtLab();
        else if (focusCategory != SHOP_CATEGORY.NONE)
            InitFocusCategory(focusCategory);
        else
            InitFocusCategory((mCategoryTabs.Shown.FirstOrDefault(HasAlarm) ?? mCategoryTabs[0]).category);
    }

    public void Show(BuildingData focusItem)
    {
        ShowAllTabs();
        var category = Director.town.FindBuildingData_CategoryBy(focusItem); // none for an office that is not on sale
        Focus(category == SHOP_CATEGORY.NONE ? SHOP_CATEGORY.BUILDING_ECONOMY : category, row => row == focusItem);
    }

    public override void Hide()
    {
        if (isShow && Director.fixSelection is not BuildingActor { buildingData.buildingType: BUILDING_TYPE.OFFICE })
            Tutorial.DeclineOffice();
        base.Hide();
    }

    public override void OnClose()
    {
        if (!mTutorialLockInteractable)
            Hide();
    }

    public override void OnBackButton() => OnClose();

    public override void OnRefresh()
    {
        SetAlarms();
        base.OnRefresh();
    }

    public void SetTutorialLockInteractable(bool lockInteractable)
    {
        _close.IsInteractable = !lockInteractable;
        foreach (var part in mCategoryTabs.Shown.Concat<UIBase>(mItems.Shown))
            part.interactable = !lockInteractable;
        mTutorialLockInteractable = lockInteractable;
    }

    void ShowAllTabs()
    {
        ShowPage();
        FollowCatalogue();
        SetTutorialLockInteractable(false);
        SetCategories(SHOP_CATEGORY.BUILDING_ECONOMY, SHOP_CATEGORY.BUILDING_BATTLE, SHOP_CATEGORY.BUILDING_SUPPORT);
        SetAlarms();
    }

    UI2D_Shop_BuildingItem? Focus(SHOP_CATEGORY category, Predicate<BuildingData> fits)
    {
        InitFocusCategory(category);
        var card = FocusItem(entry => entry.buildingData is { } row && fits(row)) as UI2D_Shop_BuildingItem;
        focusPointTM = card?.picture;
        return card;
    }

    // Lessons

    void ShowFirstBuilding()
    {
        ShowPage();
        SetCategories(SHOP_CATEGORY.BUILDING_ECONOMY);
        var card = Focus(SHOP_CATEGORY.BUILDING_ECONOMY, IsGoldProducer);
        SetTutorialLockInteractable(true);
        if (card is null)
            return;
        card.interactable = true;
        Tutorial.SetTutorialArrow2D(card.picture.Object, false);
    }

    void PointAtOffice()
    {
        if (Focus(SHOP_CATEGORY.BUILDING_ECONOMY, row => row.buildingType == BUILDING_TYPE.OFFICE) is { } card)
            Director.ui.ShowArrow(card.picture.Object, false, true, null);
    }

    void PointAtLab()
    {
        SetTutorialLockInteractable(true); // before the cards are made, which can be chosen
        if (Focus(SHOP_CATEGORY.BUILDING_SUPPORT, row => row.buildingType == BUILDING_TYPE.LAB) is not { } card)
            return;
        Tutorial.SetTutorialArrow2D(card.picture.Object, false);
        Tutorial.PartTutorialStart();
    }
}
