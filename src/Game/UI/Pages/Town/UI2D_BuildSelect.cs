using Orvo.Runtime;
using static Orvo.Game.TutorialSupervisor;
using BuildingController = Orvo.Game.TownSupervisor.BuildingController;

namespace Orvo.Game;

/// <summary>The action bar for the selected object on the island: its name above a row of tiles.</summary>
public sealed partial class UI2D_BuildSelect : UIToolBase
{
    readonly List<Item> mItems = [];
    [Wired] Text _txtName = null!;
    [Wired] Text _txtLevel = null!;
    [Wired] SceneObject _List = null!;
    [Wired] SceneObject _PresetTM = null!;
    [Wired] UI2D_BuildSelect_Type1 _type1 = null!;
    [Wired] UI2D_BuildSelect_Type2 _type2 = null!;
    [Wired] UI2D_BuildSelect_Type1 _type3 = null!;
    [Wired] UI2D_BuildSelect_Type3 _type4 = null!;
    BuildingController? mBuilding;

    /// <summary>Called with the selected object before a tile acts on it.</summary>
    Action<SceneObject>? s_OnClick;

    static TutorialStep Lesson => Director.tutorial.tutorialUseStepId;
    static UI2D_TownMain? TownMain => Director.ui.IsLoaded<UI2D_TownMain>("ui_townMain");

    public override void Initialize()
    {
        base.Initialize();
        foreach (var preset in (ReadOnlySpan<UIBase>)[_type1, _type2, _type3, _type4])
            preset.CreateMiniPool(_PresetTM, containOriginal: false);
    }

    public void Show(BuildingController? building, Action<SceneObject>? onClick)
    {
        if (Director.tutorial.isGeneralTutorialState
            && Lesson is not (TutorialStep.NewStep4 or TutorialStep.NewStep5 or TutorialStep.NewStep7))
            return;
        Open(building, onClick);
        Rebuild();
    }

    public void Show(MapSectionObject? section, Action<SceneObject>? onClick)
    {
        Open(null, onClick);
        if (section is not null)
        {
            bool isRestorable = section.section is { isRestorable: true };
            string left = LocalHelper.GetTextFormat("UI_BUILD_CLEARINGS_LEFT", My.GetRemovableObstacleCount());
            SetTitle(isRestorable ? "MAPEDIT_CLEARED" : "UI_BUILD_TITLE_WOODS", left);
            mItems.Add(isRestorable ? new RestoreItem(this, section) : new RemoveItem(this, section));
        }
        Finish();
    }

    /// <summary>Shows a unit's name. There are no actions for units.</summary>
    public void Show(UnitActor? unit, Action<SceneObject>? onClick)
    {
        Open(null, onClick);
        SetTitle(unit?.data?.nameKey, "");
    }

    public override void Hide()
    {
        foreach (var item in mItems)
            item.Hide();
        base.Hide();
        TownMain?.BottomMenuIn();
    }

    /// <summary>
    /// Rebuilds the row if it belongs to this building. Without a building, the tiles only update their numbers.
    /// </summary>
    public void Refresh(BuildingController? building)
    {
        if (!isShow)
            return;
        if (building is null)
        {
            mItems.ForEach(static item => item.Refresh());
            LockForLesson();
        }
        else if (building == mBuilding)
        {
            Rebuild();
        }
    }

    public SceneObject? FindInstantTM() => FindTM<InstantItem>();

    public SceneObject? FindArmoryTM() => FindTM<ArmoryItem>();

    public SceneObject? FindUpgradeTM() => FindTM<UpgradeItem>();

    public SceneObject? FindRemoveItemTM() => FindTM<RemoveItem>();

    SceneObject? FindTM<T>() where T : Item => mItems.Find(static item => item is T)?.GetTutorialTM();

    void Open(BuildingController? building, Action<SceneObject>? onClick)
    {
        Show();
        (mBuilding, s_OnClick) = (building, onClick);
        DisposeItems();
        TownMain?.BottomMenuOut();
    }

    void DisposeItems()
    {
        foreach (var item in mItems)
            item.Dispose();
        mItems.Clear();
    }

    void SetTitle(string? nameKey, string level)
    {
        _txtName.Value = LocalHelper.GetText(nameKey);
        _txtLevel.Value = level;
        _txtLevel.Object.SetActive(level.Length > 0);
    }

    void Rebuild()
    {
        DisposeItems();
        if (mBuilding is { info: var info } building)
        {
            SetTitle(
                info.data.nameKey, info.level > 0 ? BuildingTexts.Level(info.level) : LocalHelper.GetText("STATE_BUILD"));
            mItems.AddRange(ItemsFor(building));
        }
        Finish();
    }

    IEnumerable<Item> ItemsFor(BuildingController building)
    {
        yield return new InfoItem(this, building);
        if (building.isRepairing)
            yield break;
        if (building is { isConstruction: true, buildRemainTime: >= 1 })
        {
            yield return new CancelItem(this, building);
            yield return new InstantItem(this, building);
            yield return new UseBuildAccelerateItem(this, building);
        }
        else if (building is { isConstruction: false, upgradeInfo.isMaxLevel: false })
        {
            yield return new UpgradeItem(this, building);
        }
        switch (building.buildingType)
        {
            case BUILDING_TYPE.ARMORY when !building.isBuildUp:
                yield return new ArmoryItem(this, building);
                break;
            case BUILDING_TYPE.LAB when !building.isBuildUp:
                yield return new LabItem(this, building);
                break;
            case BUILDING_TYPE.PRODUCE when !building.isConstruction:
                yield return new HarvestItem(this, building);
                break;
            case BUILDING_TYPE.ALLIANCE when !building.isConstruction:
                yield return new GuildItem(this, building);
                yield return new GuildStorageItem(this, building);
                break;
            case BUILDING_TYPE.EQUIP when !building.isConstruction:
                yield return new EquipmentItem(this, building);
                break;
        }
    }

    void Finish()
    {
        for (int i = 0; i < mItems.Count; i++)
        {
            mItems[i].Refresh();
            mItems[i].SetAnchor(i == 0 ? OrvoC.Anchor.LEFT : i == mItems.Count - 1 ? OrvoC.Anchor.RIGHT : OrvoC.Anchor.CENTER);
        }
        PointForLesson();
    }

    static bool IsLesson =>
        Lesson is TutorialStep.NewStep2 or TutorialStep.NewStep4 or TutorialStep.NewStep5 or TutorialStep.NewStep7;

    /// <summary>
    /// Whether this is the only tile that the current lesson allows. For the headquarters there is none once it has its second
    /// level.
    /// </summary>
    static bool IsTaught(Item item) => Lesson switch
    {
        TutorialStep.NewStep2 => item is RemoveItem,
        TutorialStep.NewStep4 => item is UpgradeItem or InstantItem && My.hqLevel == 1,
        _ => item is ArmoryItem,
    };

    void PointForLesson()
    {
        LockForLesson();
        if (IsLesson)
            Director.tutorial.SetTutorialArrow2D(mItems.Find(IsTaught)?.GetTutorialTM(), false);
    }

    void LockForLesson()
    {
        if (IsLesson)
            mItems.ForEach(static item => item.SetInteractive(IsTaught(item)));
    }
}
