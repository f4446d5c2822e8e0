using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A slot of the deck, filled or empty.</summary>
public abstract class UI2D_Match_Slot : UIBase
{
    [Wired] protected SceneObject _objLocked = null!;
    [Wired] protected SceneObject _objEmpty = null!, _objSlot = null!;
    [Wired] protected IconSet _imgSlot = null!;
    [Wired] protected Button _body = null!;

    Action? mOnClick;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_body, () => mOnClick?.Invoke());
    }

    protected void Show(string? icon, bool isGrey, bool isLocked, Action onClick)
    {
        Show();
        mOnClick = onClick;
        _objLocked.SetActive(isLocked);
        _objEmpty.SetActive(icon is null);
        _objSlot.SetActive(icon is not null);
        _imgSlot.Apply(icon);
        _imgSlot.SetMaterial(isGrey ? UIHelper.GetShopGrayedMaterial() : null);
    }
}

/// <summary>The card of an arm in the deck, which a stage may forbid.</summary>
public sealed class UI2D_Match_Arms : UI2D_Match_Slot
{
    [Wired] Text _txtLevel = null!;
    [Wired] SceneObject _objUpgrade = null!;
    [Wired] ImageSet _imgBg = null!;

    public OwnArmsInfo? info { get; private set; }

    public void Show(OwnArmsInfo? info, bool enable, Action<UI2D_Match_Arms>? onClick)
    {
        this.info = info;
        Show(info?.data.sid, isGrey: !enable, isLocked: !enable, () => onClick?.Invoke(this));
        var state = info is null ? null : Director.town.GetArmsInfo(info.dataID);
        _objUpgrade.SetActive(state is { isUpgradable: true });
        if (state is null)
            return;
        _txtLevel.Value = TextHelper.GetArmsLevel(state);
        _imgBg.Apply(DataHelper.GetGradeIndex(state.curData));
    }
}

/// <summary>The card of a skill with its count, or a slot that a higher headquarters will unlock.</summary>
public sealed class UI2D_Match_Skill : UI2D_Match_Slot
{
    [Wired] Text _count = null!;
    [Wired] ImageSet _imgBg = null!;

    public EquipmentData? data { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        InitView();
    }

    public void Show(bool locked, EquipmentData? data, int count, Action<UI2D_Match_Skill>? onClick)
    {
        this.data = data;
        Show(data?.sid, isGrey: count < 1, locked, () => onClick?.Invoke(this));
        _count.Value = TextHelper.NumberText(count);
        if (data is not null)
            _imgBg.Apply(DataHelper.GetGradeIndex(data));
    }
}

/// <summary>A restriction of a stage, and whether the deck complies with it.</summary>
public sealed class UI2D_Match_StageLimit : UIBase
{
    [Wired] Text _txtTitle = null!, _txtValues = null!;
    [Wired] UIColorGroup _clrAvailable = null!;

    public void Show(StageLimiter.LimitItem item, List<ArmsData> dataList)
    {
        Show();
        _txtTitle.Value = LocalHelper.GetText(item.limitType.ToString());
        _txtValues.Value = item.valueString;
        _clrAvailable.Apply(item.CheckCondition(dataList) ? 0 : 1);
    }
}
