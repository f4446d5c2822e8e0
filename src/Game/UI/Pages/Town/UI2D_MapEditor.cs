using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.Game;

/// <summary>Lies over the island while its layout is edited, and mirrors what the town's supervisor says of that.</summary>
public sealed class UI2D_MapEditor : UIMainBase, IBackButton
{
    [Wired] Button bt_town = null!, bt_apply = null!, bt_testMap = null!, bt_testReplay = null!, bt_onOff = null!;
    [Wired] Button bt_removeBuilding = null!, bt_removeBuildingAll = null!, bt_removeTileAll = null!;
    [Wired] Text txt_apply = null!, txt_currentCost = null!, txt_totalCost = null!;
    [Wired] ScrollView scroll_inventory = null!;
    [Wired] SceneObject inventoryItem = null!, img_inventory = null!, img_loading = null!;

    ItemList<UI2D_MapEditorInventorySlot> mInventorySlots = null!;
    bool mCanApply;
    int[] mApplyCost = [];

    /// <summary>Where the tutorial points.</summary>
    public SceneObject? transformTutorialPointRemoveBt => GetUIObject("tutorialPoint_remove");
    public SceneObject? transformTutorialPointApplyBt => GetUIObject("tutorialPoint_apply");
    public SceneObject? transformTutorialPointRemoveTileAllBt => GetUIObject("tutorialPoint_removeTileAll");
    public SceneObject? transformTutorialPointRemoveBuildingAllBt => GetUIObject("tutorialPoint_removeBuildingAll");
    public SceneObject? transformTutorialPointTestMapBt => GetUIObject("tutorialPoint_testMap");

    static TownSupervisor Town => Director.town;
    static MyPlayer My => Director.my!;
    static bool HasBuildingsOnMap => Town.buildingInventory.Count < Town.buildingCtrls.Count;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(bt_town, OnClose);
        AddListenerToButton(bt_apply, OnApply);
        AddListenerToButton(bt_removeTileAll, OnRestoreTileAll);
        AddListenerToButton(bt_removeBuildingAll, OnRemoveBuildingAll);
        AddListenerToButton(bt_removeBuilding, OnRemoveBuilding);
        AddListenerToButton(bt_testMap, OnTestMap);
        bt_testReplay.Object.SetActive(false);
        mInventorySlots = new(inventoryItem.Add<UI2D_MapEditorInventorySlot>());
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
        Town.onChangeMapEditState += OnChangeMapEditState;
        bt_removeBuilding.IsInteractable = Director.selection is BuildingActor;
        OnChangeMapEditState(Town.mapeditCanApply, Town.mapeditApplyCost);
        Director.ui.AddBackButton(this);
        Director.tutorial.PartTutorialMapEditCheck();
        img_inventory.SetActive(false);
        Town.LoadMap();
        scroll_inventory.NormalizedX = 0;
        SetObstacleBadges();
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
        bt_apply.IsInteractable = mCanApply = canApply && !Director.tutorial.isPartTutorialState;
        ShowApplyLabel();
        SetObstacleBadges();
    }

    /// <summary>The lesson explains "Apply" while all buildings are put away, so the button keeps that label there.</summary>
    void ShowApplyLabel() => txt_apply.Value = LocalHelper.GetText(
        Town.buildingInventory.Count == 0 || Director.tutorial.tutorialUseStepId == TutorialStep.PartStep_MapEdit
            ? "UI_MAPEDIT_BT_APPLY"
            : "MAPEDIT_BUTTON_SAVE_TEMP");

    void OnChangeExp(int prev, int now, bool levelUp) => SetObstacleBadges();

    void SetObstacleBadges() =>
        (txt_currentCost.Value, txt_totalCost.Value) = ($"{My.openObstacleIDs.Count}", $"/{My.GetTotRemovableObstacleCount()}");

    void RefreshInventory()
    {
        mInventorySlots.Clear();
        img_inventory.SetActive(Town.buildingInventory.Count > 0);
        foreach (var building in Town.buildingInventory)
            mInventorySlots.Next().SetInfo(building);
        ShowApplyLabel();
    }

    void OnSelectBuilding(BuildingActor actor) => bt_removeBuilding.IsInteractable = true;

    void OnDeselectBuilding(BuildingActor actor) => bt_removeBuilding.IsInteractable = false;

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
                () => img_loading.SetActive(true), static section => TownSupervisor.ShowClearing(section.sectionObj!),
                () => img_loading.SetActive(false));
        });
    }

    void OnTestMap()
    {
        if (mCanApply || Town.buildingInventory.Count > 0)
        {
            Director.ui.Alarm(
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

    public void SetTutorialState(bool on) => bt_town.IsInteractable = bt_onOff.IsInteractable = bt_testMap.IsInteractable =
        bt_removeBuildingAll.IsInteractable = bt_removeTileAll.IsInteractable = on;

    public void SetTutorialRemoveBuildingAll(bool on) => bt_removeBuildingAll.IsInteractable = on;

    public void SetTutorialRestoreTileAll(bool on) => bt_removeTileAll.IsInteractable = on;

    public void SetBtnRemoveBuildingInteractable() =>
        bt_removeBuilding.IsInteractable = bt_removeBuildingAll.IsInteractable = HasBuildingsOnMap;

    public void SetBtnRestoreTileAllInteractable() => bt_removeTileAll.IsInteractable = My.openObstacleIDs.Count > 0;
}
