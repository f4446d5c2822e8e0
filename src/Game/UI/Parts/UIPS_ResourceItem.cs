using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An amount or a price with its icon; red if the player has too little.</summary>
public sealed class UIPS_ResourceItem : Component
{
    [Wired] IconSet _icon = null!;
    [Wired] Text _value = null!;
    [Wired] SceneObject? _oriPrice;
    [Wired] Text? _oriPriceValue;
    [Wired] UIColorGroup? _colorGroup;

    /// <summary>
    /// Shows an amount. With <paramref name="setColor"/> it is compared with the player's gold, whatever the type.
    /// </summary>
    public void Show(RESOURCE_TYPE type, int value, bool setColor) =>
        Show(ResHelper.IconName(type), value, setColor && Director.my!.GetResource(RESOURCE_TYPE.GOLD) < value);

    public void Show(RESOURCE_TYPE type, int value, int hold) => Show(ResHelper.IconName(type), value, hold < value);

    public void Show(RESOURCE_TYPE type, string value) => Show(ResHelper.IconName(type), value);

    public void Show(string type, int value) => Show(type, value, false);

    public void Show(string type, int value, bool IsLack) => Fill(type, TextHelper.NumberText(value), IsLack);

    public void Show(string type, int value, int hold) => Show(type, value, hold < value);

    public void Show(string type, string value) => Fill(type, value, false);

    /// <summary>Shows a text without an icon.</summary>
    public void Show(string value) => Fill(null, value, false);

    /// <summary>Shows a price in gems.</summary>
    public void Show(int value, int hold) => Show(RESOURCE_TYPE.CASH, value, hold);

    /// <summary>Shows a price in gems, with the price before the discount.</summary>
    public void Show(int value, int hold, int oriValue)
    {
        Show(value, hold);
        _oriPrice?.SetActive(true);
        _oriPriceValue?.Value = TextHelper.NumberText(oriValue);
    }

    public void Set(int value) => Set(TextHelper.NumberText(value));

    public void Set(int value, int hold)
    {
        Set(value);
        _colorGroup?.Apply(hold < value ? 1 : 0);
    }

    public void Set(string value) => _value.Value = value;

    public void Activate(bool active) => Object.SetActive(active);

    void Fill(string? icon, string value, bool isLacking)
    {
        if (icon is null)
            _icon.Activate(false);
        else
            _icon.Apply(icon);
        Set(value);
        _colorGroup?.Apply(isLacking ? 1 : 0);
        _oriPrice?.SetActive(false);
    }
}

/// <summary>One item of a product; a plus marks what comes in addition.</summary>
public sealed class UIPS_ShopGoodsItem : Component
{
    [Wired] IconSet _icon = null!;
    [Wired] Text _value = null!;
    [Wired] SceneObject _add = null!;

    public void Show(RESOURCE_TYPE type, int value, bool add) => Show(ResHelper.IconName(type), value, add);

    public void Show(string type, int value, bool add)
    {
        _icon.Apply(type);
        _value.Value = TextHelper.NumberText(value);
        _add.SetActive(add);
    }
}

/// <summary>A title with an amount, for rows of other lists.</summary>
public sealed class UI2D_Reward_Item : UIBase
{
    [Wired] Text _title = null!;
    [Wired] UIPS_ResourceItem _item = null!;

    public void Show(string title, int value) => Show(title, ResHelper.CASH, value);

    public void Show(string title, int resType, int value)
    {
        Show();
        _title.Value = title;
        _item.Activate(true);
        _item.Show(ResHelper.IconName(resType), value);
    }
}
