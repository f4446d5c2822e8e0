using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>The page over the island while its layout is edited. It shows the state of the town's supervisor.</summary>
public sealed class UI2D_MapEditor : UIMainBase, IBackButton
{
    [Wired("bt_town")] Button mBtnClose = null!;
    [Wired("bt_apply")] Button mBtnApply = null!;
    [Wired("txt_apply")] Text mTxtApply = null!;
    [Wired("bt_removeTileAll")] Button mBtnRestoreTileAll = null!;
    [Wired("bt_removeBuildingAll")] Button mBtnRemoveBuildingAll = null!;
    [Wired("bt_removeBuilding")] Button mBtnRemoveBuilding = null!;
    [Wired("bt_testMap")] Button mBtnTestMap = null!;
    [Wired("bt_testReplay")] Button mBtnTestReplay = null!;
    [Wired("bt_onOff")] Button mBtnOnOff = null!;
    [Wired("txt_currentCost")] Text mTxtCurrentCost = null!;
    [Wired("txt_totalCost")] Text mTxtTotalCost = null!;
    [Wired("scroll_inventory")] ScrollView mScrollInventory = null!;
    [Wired("inventoryItem")] SceneObject mObjInventoryItem = null!;
    [Wired("img_inventory")] SceneObject mObjInventory = null!;
    [Wired("img_loading")] SceneObject mObjLoading = null!;
    [Wired("tutorialPoint_remove")] SceneObject mTutorialPointRemove = null!;
    [Wired("tutorialPoint_apply")] SceneObject mTutorialPointApply = null!;
    [Wired("tutorialPoint_removeTileAll")] SceneObject mTutorialPointRemoveTileAll = null!;
    [Wired("tutorialPoint_removeBuildingAll")] SceneObject mTutorialPointRemoveBuildingAll = null!;
    [Wired("tutorialPoint_testMap")] SceneObject mTutorialPointTestMap = null!;

    ItemList<UI2D_MapEditorInventorySlot> mInventorySlots = null!;
    bool mCanApply;
    int[] mApplyCost = [];

    /// <summary>The button at which the tutorial points.</summary>
    public SceneObject transformTutorialPointRemoveBt => mTutorialPointRemove;
    public SceneObject transformTutorialPointApplyBt => mTutorialPointApply;
    public SceneObject transformTutorialPointRemoveTileAllBt => mTutorialPointRemoveTileAll;
    public SceneObject transformTutorialPointRemoveBuildingAllBt => mTutorialPointRemoveBuildingAll;
    public SceneObject transformTutorialPointTestMapBt => mTutorialPointTestMap;

    static TownSupervisor Town => Director.town;
    static MyPlayer My => Director.my!;
    static bool HasBuildingsOnMap => Town.buildingInventory.Count < Town.buildingCtrls.Count;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnClose, OnClose);
        AddListenerToButton(mBtnApply, OnApply);
        AddListenerToButton(mBtnRestoreTileAll, OnRestoreTileAll);
        AddListenerToButton(mBtnRemoveBuildingAll, OnRemoveBuildingAll);
        AddListenerToButton(mBtnRemoveBuilding, OnRemoveBuilding);
        AddListenerToButton(mBtnTestMap, OnTestMap);
        mBtnTestReplay.Object.SetActive(false);
        mInventorySlots = new(mObjInventoryItem.Add<UI2D_MapEditorInventorySlot>());
    }

    public override void Show()
    {
        if (isShow)
            return;
        base.Show();
        My.onChangeExp += OnChangeExp;
        My.onChangeObstacle += SetObstacleBadges;
        Town.onSelectBuilding += OnSelectBuilding;
        Town.onDeselectBuilding += OnDeselectBuilding;
        Town.onChangeMapEditInventory += RefreshInventory;
        Town.onBuildingConstructionComplete += OnBuildingConstructionComplete;
        Town.onChangeMapEditState += OnChangeMapEditState;
        mBtnRemoveBuilding.IsInteractable = Director.selection is BuildingActor;
        OnChangeMapEditState(Town.mapeditCanApply, Town.mapeditApplyCost);
        Director.ui.AddBackButton(this);
        Director.tutorial.PartTutorialMapEditCheck();
        mObjInventory.SetActive(false);
        Town.LoadMap();
        mScrollInventory.NormalizedX = 0;
        SetObstacleBadges();
        SetButtonsForAll();
    }

    public override void Hide()
    {
        if (!isShow)
            return;
        My.onChangeExp -= OnChangeExp;
        My.onChangeObstacle -= SetObstacleBadges;
        Town.onSelectBuilding -= OnSelectBuilding;
        Town.onDeselectBuilding -= OnDeselectBuilding;
        Town.onChangeMapEditInventory -= RefreshInventory;
        Town.onBuildingConstructionComplete -= OnBuildingConstructionComplete;
        Town.onChangeMapEditState -= OnChangeMapEditState;
        mInventorySlots.Clear();
        base.Hide();
        Director.ui.RemoveBackButton(this);
        if (Director.tutorial.isPartTutorialState)
            Director.tutorial.TownAllBtnInteractable(true);
    }

    public void OnClickBackButton() => OnClose();

    void OnChangeMapEditState(bool canApply, int[] cost)
    {
        mApplyCost = cost;
        mBtnApply.IsInteractable = mCanApply = canApply && !Director.tutorial.isPartTutorialState;
        ShowApplyLabel();
        SetObstacleBadges();
        SetButtonsForAll();
    }

    /// <summary>
    /// Enables the buttons that put away all buildings or restore all woods, if there are any. During a lesson they are
    /// controlled by that.
    /// </summary>
    void SetButtonsForAll()
    {
        if (Director.tutorial.isPartTutorialState)
            return;
        mBtnRemoveBuildingAll.IsInteractable = HasBuildingsOnMap;
        SetBtnRestoreTileAllInteractable();
    }

    /// <summary>
    /// Sets the label of the button. The lesson explains "Apply" while all buildings are put away, so the button keeps that label
    /// then.
    /// </summary>
    void ShowApplyLabel() => mTxtApply.Value = LocalHelper.GetText(
        Town.buildingInventory.Count == 0 || Director.tutorial.tutorialUseStepId == TutorialStep.PartStep_MapEdit
            ? "UI_MAPEDIT_BT_APPLY"
            : "MAPEDIT_BUTTON_SAVE_TEMP");

    void OnChangeExp(int prev, int now, bool levelUp)
    {
        SetObstacleBadges();
        if (levelUp) // the bar that would announce it is hidden
            UI2D_LevelUpPopup.Announce(My.lastLevel, My.level);
    }

    void SetObstacleBadges() =>
        (mTxtCurrentCost.Value, mTxtTotalCost.Value) = ($"{My.openObstacleIDs.Count}", $"/{My.GetTotRemovableObstacleCount()}");

    void RefreshInventory()
    {
        mInventorySlots.Clear();
        mObjInventory.SetActive(Town.buildingInventory.Count > 0);
        foreach (var building in Town.buildingInventory)
            mInventorySlots.Next().SetInfo(building);
        ShowApplyLabel();
    }

    void OnBuildingConstructionComplete(TownSupervisor.BuildingController ctrl, bool isBuildUp) => RefreshInventory();

    void OnSelectBuilding(BuildingActor actor) => mBtnRemoveBuilding.IsInteractable = true;

    void OnDeselectBuilding(BuildingActor actor) => mBtnRemoveBuilding.IsInteractable = false;

    void OnRemoveBuilding()
    {
        Town.PutBuildingInInventory(Town.GetController(Director.selection as BuildingActor), false);
        if (Director.tutorial is { isPartTutorialState: true, tutorialUseStepId: TutorialStep.PartStep_MapEdit })
            Director.tutorial.PartTutorialStart();
    }

    void OnRemoveBuildingAll()
    {
        if (HasBuildingsOnMap)
        {
            Confirm("UI_MAPEDIT_TITLE_REMOVE_ALLBUILDINGS", "UI_MAPEDIT_DESC_REMOVE_ALLBUILDINGS",
                "UI_MAPEDIT_REMOVE_ALLBUILDINGS",
                Town.PutAllBuildingsInInventory);
        }
    }

    void OnRestoreTileAll()
    {
        if (My.openObstacleIDs.Count == 0)
            return;
        Confirm("UI_MAPEDIT_TITLE_RESTORE_ALLTILE", "UI_MAPEDIT_DESC_RESTORE_ALLTILE", "UI_MAPEDIT_BT_RESTORE_ALLTILE", () =>
        {
            Town.PutAllBuildingsInInventory();
            Town.RestoreAllObstacles(
                () => mObjLoading.SetActive(true), static section => TownSupervisor.ShowClearing(section.sectionObj!),
                () => mObjLoading.SetActive(false));
        });
    }

    void OnTestMap()
    {
        if (mCanApply || Town.buildingInventory.Count > 0)
        {
            Director.ui.Refuse(
                LocalHelper.GetText(mCanApply ? "ONETEXT_REQUIRED_APPLY_MAPEDIT" : "ONETEXT_REQUIRED_DEPLOY_ALLBUILDINGS"), true);
            return;
        }
        Confirm("UI_MAPEDIT_TEST_BATTLE", "UI_MAPEDIT_DESC_TESTBATTLE", "COMMON_BATTLESTART", static () => Director.ChangeScene(
            OrvoC.Scenes.Battle, release: true,
            new BattleSceneParam
            {
                battleType = OrvoC.BattleType.MapTest, isRankingSeason = Director.ranking.isRankSeason,
                enemy = My
            }));
    }

    void OnApply()
    {
        if (My.GetRemovableObstacleCount() >= 0)
        {
            Town.RequestApplyMapEditInfo(cash: false);
            return;
        }
        Director.ui.MessageBox(new MessageBoxParam
        {
            title = LocalHelper.GetText("UI_MAPEDIT_TITLE_MINUS_TILE"),
            subTxt = LocalHelper.GetText("UI_MAPEDIT_DESC_MINUS_TILE"),
            itemValues = mApplyCost,
        });
    }

    void OnClose()
    {
        if (Director.sceneChanging)
            return;
        Town.StabilizeSelected();
        if (Town.mapeditChanged)
            Director.ui.Warn(
                "UI_MAPEDIT_TITLE_EXIT", LocalHelper.GetText("UI_MAPEDIT_DESC_EXIT"), "MAPEDIT_BT_DISCARD", "MAPEDIT_BT_STAY",
                Leave);
        else
            Leave();

        static void Leave()
        {
            Town.EndMapEdit();
            Director.ui.Show("ui_mapMain");
        }
    }

    static void Confirm(string title, string text, string ok, Action onOk) =>
        Director.ui.Ask(title, LocalHelper.GetText(text), ok, onOk);

    public void SetTutorialState(bool on) => mBtnClose.IsInteractable = mBtnOnOff.IsInteractable =
        mBtnTestMap.IsInteractable = mBtnRemoveBuildingAll.IsInteractable = mBtnRestoreTileAll.IsInteractable = on;

    public void SetTutorialRemoveBuildingAll(bool on) => mBtnRemoveBuildingAll.IsInteractable = on;

    public void SetTutorialRestoreTileAll(bool on) => mBtnRestoreTileAll.IsInteractable = on;

    public void SetBtnRemoveBuildingInteractable() =>
        mBtnRemoveBuilding.IsInteractable = mBtnRemoveBuildingAll.IsInteractable = HasBuildingsOnMap;

    public void SetBtnRestoreTileAllInteractable() => mBtnRestoreTileAll.IsInteractable = My.openObstacleIDs.Count > 0;
}
