using Orvo.Runtime;
using BuildingController = Orvo.Game.TownSupervisor.BuildingController;

namespace Orvo.Game;

/// <summary>
/// Shortens a construction with hammers. The selected ones are used in one request per kind, each after the previous answer.
/// </summary>
public sealed class UI2D_BuildingTimeReduction : UIPopupBase
{
    /// <summary>A kind of hammer, and the selected number.</summary>
    readonly record struct UseItemCntKind(uint mId, int mCnt);

    const float PortraitAngle = 45;

    [Wired] Button _btnClose = null!;
    [Wired] Button _btnReduction = null!;
    [Wired] RawImage _imgBuilding = null!;
    [Wired] Text _txtBuildingName = null!;
    [Wired] Text _txtBuildingLv = null!;
    [Wired] Text _txtEndTime = null!;
    [Wired] SceneObject _arrow = null!;
    [Wired] Text _txtEndTimeAfter = null!;
    [Wired] UI2D_BuildingTimeUseItem[] _useItems = null!;
    BuildingController mBuildingData = null!;
    UseItemCntKind[] mUseReductionItemKinds = [];
    int mKindIndex;

    /// <summary>The remaining and the selected seconds that are currently displayed.</summary>
    (long Left, long Chosen)? mShown;

    static float FreeTime => Constants.BUILDING_INSTANT_FREETIME;

    long TotalReductionTime
    {
        get
        {
            long sum = 0;
            foreach (var row in _useItems)
                sum += row.seconds;
            return sum;
        }
    }

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnClose, Hide);
        AddListenerToButton(_btnReduction, OnReduction);
        foreach (var row in _useItems)
            row.Initialize();
    }

    public void Show(BuildingController ctrl)
    {
        Hide();
        Show();
        mBuildingData = ctrl;
        SetBuildingInfo();
        Refresh();
        Director.town.onBuildingConstructionComplete += OnBuildingConstructionComplete;
    }

    public override void Hide()
    {
        if (isShow)
        {
            Director.town.onBuildingConstructionComplete -= OnBuildingConstructionComplete;
            Render3DHelper.ReleaseRenderTexture();
        }
        base.Hide();
    }

    protected override void OnEachFrame()
    {
        if (isShow && mShown != (mBuildingData.buildRemainTime, TotalReductionTime))
            SetTime(mBuildingData.buildRemainTime);
    }

    void SetBuildingInfo()
    {
        _txtBuildingName.Value = BuildingTexts.Name(mBuildingData);
        _txtBuildingLv.Value = BuildingTexts.Level(mBuildingData.info.data.lv);
        _imgBuilding.Texture = Render3DHelper.CreateRenderTexture(mBuildingData.info.data, PortraitAngle);
    }

    void OnBuildingConstructionComplete(BuildingController ctrl, bool isBuildUp)
    {
        if (ctrl != mBuildingData)
            return;
        Render3DHelper.ReleaseRenderTexture();
        SetBuildingInfo(); // its new level may have another model
        SetTime(ctrl.buildRemainTime);
    }

    /// <summary>Clears the selection.</summary>
    void Refresh()
    {
        var hammers = DataHelper.GetEquipmentAcceleratorData();
        for (int i = 0; i < _useItems.Length; i++)
            _useItems[i].ShowInit(i < hammers.Count ? hammers[i] : null, OnTimeMaxLimitCheck);
        SetTime(mBuildingData.buildRemainTime);
    }

    void SetTime(long left)
    {
        bool isFree = left <= FreeTime;
        if (isFree)
            Array.ForEach(_useItems, static row => row.SetUseItemCount(0));
        long chosen = TotalReductionTime, after = left - chosen;
        mShown = (left, chosen);
        _txtEndTime.Value = !isFree ? TextHelper.GetTimeText2Digit(left, false)
            : LocalHelper.GetText(mBuildingData.isConstruction ? "COMMON_FREE" : "COMMON_COMPLETE");
        _txtEndTimeAfter.Value =
            chosen < 1 ? "" : after < 1 ? LocalHelper.GetText("COMMON_COMPLETE") : TextHelper.GetTimeText2Digit(after, false);
        _arrow.SetActive(chosen > 0);
        _btnReduction.IsInteractable = chosen > 0;
        foreach (var row in _useItems)
            row.SetTimeBtnsInteractable(allowsMore: after > FreeTime);
    }

    /// <summary>
    /// The smallest number of a row's hammers that leaves only the free last minutes; all of them if even that is not enough.
    /// </summary>
    int OnTimeMaxLimitCheck(UI2D_BuildingTimeUseItem row)
    {
        long left = mBuildingData.buildRemainTime - (TotalReductionTime - row.seconds);
        int count = 0;
        for (; count < row.maxCount && left >= 1 && left > FreeTime; count++)
            left -= row.useTime;
        return count;
    }

    void OnReduction()
    {
        mUseReductionItemKinds =
            [.. _useItems.Where(row => row.item is not null).Select(row => new UseItemCntKind(row.item!.id, row.useCount))];
        mKindIndex = 0;
        SystemUI.Waiting(true);
        Director.my!.onBuildingAccelerate_ReductionComplete = OnReductionComplete;
        SendReduction();
    }

    void SendReduction()
    {
        if (!mBuildingData.isConstruction || mKindIndex == mUseReductionItemKinds.Length)
        {
            EndSending();
            return;
        }
        var (row, count) = (_useItems[mKindIndex], mUseReductionItemKinds[mKindIndex].mCnt);
        row.SetUseItemCount(0); // the clock takes them over
        if (count > 0)
            Director.town.BuildingConstructionAccelerate(mBuildingData, row.item!, count, onRefused: EndSending);
        else
            OnReductionComplete();
    }

    /// <summary>
    /// Continues with the next kind of hammer, and marks this one as seen so that the inventory does not show it as new.
    /// </summary>
    void OnReductionComplete()
    {
        uint id = mUseReductionItemKinds[mKindIndex++].mId;
        Director.my!.Inventory_AlramSave(0, id, Director.my.GetEquipmentCount(id));
        SendReduction();
    }

    void EndSending()
    {
        Director.my!.onBuildingAccelerate_ReductionComplete = null;
        Refresh();
        SystemUI.Waiting(false);
    }
}

/// <summary>A row with hammers of one kind, and the number of them to use.</summary>
public sealed class UI2D_BuildingTimeUseItem : UIBase
{
    [Wired] Button _btnPlus = null!;
    [Wired] Button _btnMinus = null!;
    [Wired] Button _btnMax = null!;
    [Wired] Text _txtMaxCount = null!;
    [Wired] Text _txtUseCount = null!;

    public EquipmentData? item { get; private set; }
    public int useCount { get; private set; }

    /// <summary>The number of hammers that the player has.</summary>
    public int maxCount { get; private set; }

    /// <summary>The number of whole seconds by which one hammer shortens the construction.</summary>
    public long useTime => (long)(item?.timeValue ?? 0);

    public long seconds => useCount * useTime;

    /// <summary>Fills the row.</summary>
    /// <param name="useEquipment">The kind of hammer; null hides the row.</param>
    /// <param name="limitCheck">Returns the number that the button for the maximum selects.</param>
    public void ShowInit(EquipmentData? useEquipment, Func<UI2D_BuildingTimeUseItem, int> limitCheck)
    {
        Show();
        Object.SetActive(useEquipment is not null);
        item = useEquipment;
        maxCount = item is null ? 0 : Director.my!.GetEquipmentCount(item.id);
        _txtMaxCount.Value = $"x {maxCount}";
        AddListenerToButton(_btnPlus, () => SetUseItemCount(useCount + 1));
        AddListenerToButton(_btnMinus, () => SetUseItemCount(useCount - 1));
        AddListenerToButton(_btnMax, () => SetUseItemCount(limitCheck(this)));
        SetUseItemCount(0);
    }

    public void SetUseItemCount(int count)
    {
        useCount = int.Clamp(count, 0, maxCount);
        _txtUseCount.Value = useCount.ToString();
    }

    public void SetTimeBtnsInteractable(bool allowsMore)
    {
        _btnPlus.IsInteractable = _btnMax.IsInteractable = allowsMore && useCount < maxCount;
        _btnMinus.IsInteractable = useCount > 0;
    }
}
