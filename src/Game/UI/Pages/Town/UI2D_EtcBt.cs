using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Shows the free engineers and the time left on the shield.</summary>
public sealed class UI2D_EtcBt : UIMainBase
{
    public enum NOT_RESOURCE_TYPE { BARRIER, CHIEF, MAX }

    const int maxEngineerCount = 5;

    [Wired] Button _btnBarrier = null!;
    [Wired] Button _btnBarrierAdd = null!;
    [Wired] UIRect _barrierRt = null!;
    [Wired] Text _txtBarrier = null!;
    [Wired] Button _btnChief = null!;
    [Wired] Button _btnChiefAdd = null!;
    [Wired] Text _txtCurChief = null!;
    [Wired] Text _txtTotChief = null!;
    [Wired] UIRect _chiefRt = null!;

    /// <summary>The minutes of shield that are displayed, -1 for none; null when the text must be rebuilt.</summary>
    long? mShownMinutes;

    static TownSupervisor Town => Director.town;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnBarrier, () => OpenTooltip(NOT_RESOURCE_TYPE.BARRIER));
        AddListenerToButton(_btnChief, () => OpenTooltip(NOT_RESOURCE_TYPE.CHIEF));
        AddListenerToButton(
            _btnBarrierAdd, static () => Director.ui.GetUI<UI2D_Shop2>("ui_shop2")?.Show(SHOP_CATEGORY.CONVENIENCE, null));
        AddListenerToButton(_btnChiefAdd, OnAddChief);
    }

    public override void Show()
    {
        if (!isShow)
        {
            Town.onBuildingConstructionStart += OnBuildingCountChanging;
            Town.onBuildingConstructionCancel += OnBuildingCountChanging;
            Town.onBuildingConstructionComplete += OnBuildingCountChanging;
        }
        base.Show();
        mShownMinutes = null;
        UpdateEngineer();
        UpdateShieldTime();
    }

    public override void Hide()
    {
        Town.onBuildingConstructionStart -= OnBuildingCountChanging;
        Town.onBuildingConstructionCancel -= OnBuildingCountChanging;
        Town.onBuildingConstructionComplete -= OnBuildingCountChanging;
        base.Hide();
    }

    public void UpdateEngineer()
    {
        int total = Town.engineerTotalCount;
        _txtCurChief.Value = (total - Town.engineerWorkingCount).ToString();
        _txtTotChief.Value = $"/ {total}";
        _btnChiefAdd.Object.SetActive(total < Town.saleOfficeData.Count);
    }

    public void SetBtnInteractable(bool on) =>
        _btnBarrier.IsInteractable = _btnBarrierAdd.IsInteractable = _btnChief.IsInteractable = _btnChiefAdd.IsInteractable = on;

    public void OpenTooltip(NOT_RESOURCE_TYPE type)
    {
        if (type == NOT_RESOURCE_TYPE.CHIEF)
            Director.tooltip.Tell(_chiefRt, "TOP_UI_OFFICE_TITLE", "TOP_UI_OFFICE_DESC");
        else if (type == NOT_RESOURCE_TYPE.BARRIER)
            Director.tooltip.Tell(_barrierRt, "TOP_UI_BARRIER_TITLE", "TOP_UI_BARRIER_DESC");
    }

    protected override void OnEachFrame()
    {
        if (isShow)
            UpdateShieldTime();
    }

    void UpdateShieldTime()
    {
        long left = Director.my!.barrierEndTime - NetTimer.Now, minutes = left < 0 ? -1 : left / 60;
        if (minutes == mShownMinutes)
            return;
        mShownMinutes = minutes;
        _txtBarrier.Value = left < 0 ? LocalHelper.GetText("BARRIER_DEACTIVATE") : TextHelper.GetMinuteTime(left, false);
    }

    void OnBuildingCountChanging(TownSupervisor.BuildingController controller) => UpdateEngineer();

    void OnBuildingCountChanging(TownSupervisor.BuildingController controller, bool isBuildUp) => UpdateEngineer();

    static void OnAddChief()
    {
        if (Town.engineerTotalCount < maxEngineerCount)
            Director.ui.GetUI<UI2D_ShopBuilding>("ui_shopBuilding")?.Show(SHOP_CATEGORY.BUILDING_ECONOMY);
    }
}
