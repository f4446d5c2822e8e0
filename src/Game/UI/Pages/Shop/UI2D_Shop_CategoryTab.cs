using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A tab of a shop, for a category or a kind of packs. It reports only the player's own selections.</summary>
public sealed class UI2D_Shop_CategoryTab : UIBase
{
    [Wired] Toggle _toggle = null!;
    [Wired] Text _title = null!;
    [Wired] SceneObject _alarm = null!;
    [Wired] SceneObject _arrow = null!;
    [Setting] Colour _selectTitleColor;
    [Setting] Colour _deselectTitleColor;

    Action? mOnSelected;

    public SHOP_CATEGORY category { get; private set; }
    public SHOP_PACKAGE_CATEGORY packageCategory { get; private set; }

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToToggle(_toggle, OnChangeValue);
    }

    public void InitShow(SHOP_CATEGORY category, string title, Action<SHOP_CATEGORY>? onSelected)
    {
        (this.category, packageCategory) = (category, SHOP_PACKAGE_CATEGORY.NONE);
        mOnSelected = () => onSelected?.Invoke(category);
        InitShow(title);
    }

    public void InitShow(SHOP_PACKAGE_CATEGORY category, string title, Action<SHOP_PACKAGE_CATEGORY>? onSelected)
    {
        (this.category, packageCategory) = (SHOP_CATEGORY.NONE, category);
        mOnSelected = () => onSelected?.Invoke(category);
        InitShow(title);
    }

    /// <summary>Shows the tab deselected and without a badge.</summary>
    public void InitShow(string title)
    {
        Initialize();
        Show();
        _title.Value = title;
        SetAlarm(false);
        FocusWithoutEvent(false);
    }

    public void FocusWithoutEvent(bool focus)
    {
        InvokeToggleWithoutAction(_toggle, focus);
        ChangeState(focus);
    }

    /// <summary>Shows or hides the tab's badge. Only today's offers have something for free: the free chest.</summary>
    public void SetAlarm(bool alarm) => Dots.Mark(_alarm, alarm, category == SHOP_CATEGORY.TODAY);

    public void ChangeState(bool on)
    {
        _title.Colour = on ? _selectTitleColor : _deselectTitleColor;
        _arrow.SetActive(on);
    }

    public override void OnChangeInteractable(bool value) => _toggle.IsInteractable = value;

    void OnChangeValue(bool on)
    {
        ChangeState(on);
        if (on)
            mOnSelected?.Invoke();
    }
}
