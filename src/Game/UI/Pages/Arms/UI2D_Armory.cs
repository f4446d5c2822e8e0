using System.Collections;
using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>
/// The armory, where decks are composed. The page works on a copy of the deck, which is saved when another deck is chosen or
/// the page closes; the deck that was shown last goes into battle.
/// </summary>
public sealed partial class UI2D_Armory : UIPopupBase
{
    public enum Category { Arms, Skill }

    public sealed class TabItem
    {
        [Wired] public Toggle body = null!;
        [Wired] public SceneObject label = null!, locked = null!;
    }

    [Wired] Button _btnClose = null!;
    [Wired] Button[] _selectCancels = [];
    [Wired] SceneObject _closeNotice = null!;
    [Wired] Text _closeNoticeLabel = null!;
    [Wired] TabItem[] _tabDecks = [];
    [Wired] Toggle[] _tabCategories = [];

    Category mCategory;
    int mDeckIndex;
    Action? mOnClose;
    SceneTask? mCountdown;

    static MyPlayer My => Director.my!;

    static TutorialStep Lesson => Director.tutorial.tutorialUseStepId;

    /// <summary>Whether this page is part of a lesson: putting an arm into the deck, or in steps 7 and 8 upgrading one.</summary>
    static bool IsLesson => Lesson is TutorialStep.NewStep5 or TutorialStep.NewStep7 or TutorialStep.NewStep8;

    public SceneObject? selectedPointTM => mSelectedItem?.itemTM;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
        foreach (var cancel in _selectCancels)
            AddListenerToButton(cancel, OnSelectCancel);
        foreach (var (index, tab) in _tabDecks.Index())
            AddListenerToToggle(tab.body, on => OnChangeFormation(index, on));
        foreach (var (index, tab) in _tabCategories.Index())
            AddListenerToToggle(tab, on => OnChangeCategory(index, on));
        InitializeShelves();
        InitializeInfo();
    }

    public override void Show()
    {
        if (isShow)
            return;
        base.Show();
        (mDeckIndex, mCategory, mOnClose) = (My.curDeckIndex, Category.Arms, null);
        mCountdown?.Stop();
        _closeNotice.SetActive(false);
        InitDeckIndexTab();
        Refresh();
        Director.town.onChangeArmoryState += OnChangeArmoryState;
        Director.town.onArmsUpgrade += OnArmsUpgrade;
        Director.town.onChangeArmsInfo += RefreshAllArmsItems;
        Director.town.onBuildingConstructionComplete += OnBuildingConstructionComplete;
        My.onChangeEquipment += Rebuild;
        if (Lesson == TutorialStep.NewStep7)
            Director.tutorial.GeneralTutorialStart();
    }

    /// <param name="onClose">Called when the page closes.</param>
    /// <param name="limitTime">The time until which an opponent is held. The page only counts it down; 0 stands for no
    /// limit.</param>
    public void Show(Action? onClose, long limitTime)
    {
        Show();
        mOnClose = onClose;
        if (limitTime != 0)
            mCountdown = StartTask(CountDown(limitTime));
    }

    /// <summary>Opens the page with an arm selected, and on request with the arm's own page above.</summary>
    public void Show(ArmsData focusItem, bool showArmsPopup, out UI2D_Arms? armsPopup)
    {
        Show();
        armsPopup = null;
        if (mArms.Find(focusItem.id) is not { } card)
            return;
        Select(card);
        if (showArmsPopup)
            armsPopup = OpenArmsPage(card);
    }

    IEnumerator CountDown(long limitTime)
    {
        _closeNotice.SetActive(true);
        while (isShow && NetTimer.Now < limitTime)
        {
            _closeNoticeLabel.Value = TextHelper.GetTimeText2Digit(limitTime - NetTimer.Now, false);
            yield return Wait.Seconds(1);
        }
        _closeNotice.SetActive(false);
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        ResetBehavior(deselect: true);
        ConfirmFormation();
        Director.town.onChangeArmoryState -= OnChangeArmoryState;
        Director.town.onArmsUpgrade -= OnArmsUpgrade;
        Director.town.onChangeArmsInfo -= RefreshAllArmsItems;
        Director.town.onBuildingConstructionComplete -= OnBuildingConstructionComplete;
        My.onChangeEquipment -= Rebuild;
        Director.town.CheckAllNewArms();
        My.formation.SelectDeck(mDeckIndex);
        My.CheckDeckIndexEnable(); // a new season may have closed the third one meanwhile
        mOnClose?.Invoke();
        if (Lesson == TutorialStep.NewStep8)
            Director.tutorial.GeneralTutorialStart();
        base.Hide();
    }

    void InitDeckIndexTab()
    {
        foreach (var (index, tab) in _tabDecks.Index())
        {
            tab.body.SetWithoutEvent(index == mDeckIndex);
            tab.label.SetActive(My.GetDeckEnable(index));
            tab.locked.SetActive(!My.GetDeckEnable(index));
        }
        _tabCategories[(int)mCategory].SetWithoutEvent(true);
    }

    /// <summary>Shows the stored deck, with nothing selected.</summary>
    void Refresh()
    {
        ResetBehavior(deselect: true);
        SetFormationIds();
        _scrRectArmsList.Rewind();
        _scrRectSkillList.Rewind();
        BuildFormations();
        BuildCollections();
        interactable = true;
        LockTutorialElements(IsLesson);
    }

    /// <summary>Enables the close button. The upgrade lesson calls it once the server has confirmed the step.</summary>
    public void FreeCloseButton() => _btnClose.IsInteractable = true;

    void LockTutorialElements(bool locked)
    {
        Selectable[] waysOut = [.. _tabDecks.Select(tab => tab.body), .. _tabCategories, .. _selectCancels, _btnClose];
        foreach (var control in waysOut)
            control.IsInteractable = !locked;
        _scrRectArmsList.Enabled = !locked;
    }

    public void OnChangeFormation(int index, bool on)
    {
        if (!on || index == mDeckIndex)
            return;
        OnSelectCancel();
        if (My.GetDeckEnable(index))
        {
            ConfirmFormation();
            mDeckIndex = index;
            Refresh();
            return;
        }
        TellWhyLocked(index);
        InitDeckIndexTab();
    }

    public static void TellWhyLocked(int deck) =>
        Director.ui.Refuse(LocalHelper.GetText(deck == 1 ? "GAMEPOPUP_MULTIDECK_LEVEL" : "GAMEPOPUP_MULTIDECK_SEASON"), true);

    public void OnChangeCategory(int index, bool on)
    {
        if (!on || (Category)index == mCategory)
            return;
        ResetBehavior(deselect: true);
        ChangeCategory((Category)index);
    }

    public void ChangeCategory(Category category)
    {
        if (category == mCategory)
            return;
        mCategory = category;
        _tabCategories[(int)category].SetWithoutEvent(true);
        BuildCollections();
    }

    void OnChangeArmoryState(TownSupervisor.ArmoryState state)
    {
        if (mCategory != Category.Arms)
            return;
        InitDeckIndexTab();
        BuildCollections();
    }

    /// <summary>Opens the slots that a new headquarters brings, and the deck that a new armory does.</summary>
    void OnBuildingConstructionComplete(TownSupervisor.BuildingController building, bool isBuildUp)
    {
        if (building.buildingType is not (BUILDING_TYPE.HQ or BUILDING_TYPE.ARMORY))
            return;
        InitDeckIndexTab();
        Rebuild();
    }

    /// <summary>Makes all cards anew from the deck that is being composed, and keeps the selection.</summary>
    void Rebuild()
    {
        var selected = mSelectedItem?.itemInfo;
        ResetBehavior(deselect: true);
        BuildFormations();
        BuildCollections();
        if (selected is { id: not 0 } held && ShelfOf(held.category).Find(held.id) is { } card)
            Select(card);
    }

    void OnArmsUpgrade(uint dataID)
    {
        ShowAverage();
        if (mSelectedItem?.itemInfo.armsInfo is { } arm && arm.dataID == dataID)
            SetArmsInfo(arm);
    }

    void RefreshAllArmsItems()
    {
        foreach (var card in mArms.Cards)
            card.Refresh();
    }
}
