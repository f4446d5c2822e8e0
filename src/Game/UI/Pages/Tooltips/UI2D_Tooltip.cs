using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Explains something: a title, a short text, some figures, and on request a button that leads to it.</summary>
public sealed class UI2D_Tooltip : UITooltipBase
{
    /// <summary>One row of figures.</summary>
    public sealed record Property(string title = "", string value = "", string addValue = "");

    [Wired] SceneObject _objTitle = null!;
    [Wired] Text _txtTitle = null!;
    [Wired] Text _txtDesc = null!;
    [Wired] UI2D_Tooltip_Item _item = null!;
    [Wired] SceneObject _itemParent = null!;
    [Wired] SceneObject _objLink = null!;
    [Wired] Button _btnLink = null!;
    [Wired] Text _txtLink = null!;
    ItemList<UI2D_Tooltip_Item> mItems = null!;
    Action? mClickLink;

    public override void Initialize()
    {
        base.Initialize();
        mItems = new(_item, _itemParent);
        AddListenerToButton(_btnLink, OnClickLink);
    }

    public void Show(
        Type t, UIRect targetRT, string? title, string? msg, List<Property>? props = null, Action? onLink = null,
        string? linkLabel = null)
    {
        Show();
        mClickLink = onLink;
        _objTitle.SetActive(!string.IsNullOrEmpty(title));
        _txtTitle.Value = title ?? "";
        UpdateDesc(msg);
        mItems.Clear();
        for (int i = 0; i < props?.Count; i++)
            mItems.Next().Set(props[i], hasSplit: i > 0);
        _objLink.SetActive(onLink is not null);
        _txtLink.Value = LocalHelper.OrText(linkLabel, "COMMON_SHORTCUT");
        SetTooltip(t, targetRT, centralArrow: false, refreshImgSize: true);
    }

    public void UpdateDesc(string? msg)
    {
        _txtDesc.Value = msg ?? "";
        _txtDesc.Object.SetActive(!string.IsNullOrEmpty(msg));
    }

    public void OnClickLink()
    {
        Hide();
        mClickLink?.Invoke();
    }
}

public sealed class UI2D_Tooltip_Item : UIBase
{
    [Wired] SceneObject _objSplit = null!;
    [Wired] Text _txtTitle = null!;
    [Wired] SceneObject _objValue = null!;
    [Wired] Text _txtCurrent = null!;
    [Wired] Text _txtTotal = null!;

    public void Set(UI2D_Tooltip.Property property, bool hasSplit)
    {
        _objSplit.SetActive(hasSplit);
        _txtTitle.Value = property.title;
        _objValue.SetActive(!string.IsNullOrEmpty(property.value) || !string.IsNullOrEmpty(property.addValue));
        _txtCurrent.Value = property.value;
        _txtTotal.Value = property.addValue;
    }
}
