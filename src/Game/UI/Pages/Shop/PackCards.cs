using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The card of any pack. Some packs have their own background, with matching colours.</summary>
public sealed class UI2D_Shop_DefaultPackItem : UI2D_Shop_PackItemBase
{
    public sealed class Background
    {
        /// <summary>The icon key of the products that use this background.</summary>
        [Setting] public string key = "";

        [Setting] public SceneObject back = null!;
        [Setting] public int color;
    }

    [Wired] Text _desc = null!;
    [Wired] IconSet _icon = null!;
    [Wired] UIColorGroup _colorGroup = null!;
    [Setting] List<Background> _backgrounds = [];

    protected override void SetInfo(ProductData data)
    {
        _title.Value = ProductHelper.GetName(info);
        _subTitle.Value = data.limitType == LIMIT_TYPE.HQ_LEVEL
            ? LocalHelper.GetTextFormat(data.shopDescKey, data.limitValue)
            : LocalHelper.GetText(data.shopDescKey);
        _desc.Object.SetActive(false);
        _icon.Apply(data.sid ?? "");
        var own = _backgrounds.Find(background => background.key == data.sid);
        foreach (var background in _backgrounds)
            background.back.SetActive(background == own);
        _colorGroup.Apply(own?.color ?? 0);
    }
}

/// <summary>The card of a pack for one arm, or for several.</summary>
public sealed class UI2D_Shop_ArmsPackItem : UI2D_Shop_PackItemBase
{
    [Wired] SceneObject _singleIconObj = null!;
    [Wired] IconSet _singleIcon = null!;
    [Wired] SceneObject _multiIconObj = null!;
    [Wired] IconSet[] _multiIcons = [];
    [Wired] UIColorGroup _clgGrade = null!;

    protected override void SetInfo(ProductData data)
    {
        ArmsData[] arms = [.. ProductHelper.ArmsOf(data)];
        _title.Value = LocalHelper.GetText(data.titleKey);
        _subTitle.Value = ProductHelper.GetDesc(info) ?? "";
        _singleIconObj.SetActive(arms.Length == 1);
        _multiIconObj.SetActive(arms.Length > 1);
        IconSet[] icons = arms.Length == 1 ? [_singleIcon] : _multiIcons;
        for (int i = 0; i < icons.Length; i++)
        {
            if (i < arms.Length)
                icons[i].Apply(arms[i].sid ?? "");
            else
                icons[i].Activate(false);
        }
        _clgGrade.Apply(arms is [var first, ..] ? (int)first.grade : 0);
    }
}

/// <summary>
/// The card of a pack that delivers every day. While it does, the card shows the remaining time instead of the price.
/// </summary>
public sealed class UI2D_Shop_DailyPackItem : UI2D_Shop_PackItemBase
{
    [Wired] Text _desc = null!;
    [Wired] IconSet _icon = null!;
    [Wired] SceneObject _unableBuy = null!;
    [Wired] Text _unableBuyText = null!;
    [Wired] SceneObject _disabled = null!;

    protected override void SetInfo(ProductData data)
    {
        _title.Value = ProductHelper.GetName(info);
        _subTitle.Value = ProductHelper.GetDesc(info) ?? "";
        _desc.Object.SetActive(false);
        _icon.Apply(data.sid ?? "");
    }

    public override void UpdateTimer()
    {
        base.UpdateTimer();
        ProductLabels.SetLine(_unableBuy, _unableBuyText, ProductLabels.AgainIn(info));
    }

    protected override void SetPrice(TownSupervisor.SaleProduct info)
    {
        base.SetPrice(info);
        _price.Object.SetActive(!info.notForSale);
        _disabled.SetActive(info.notForSale);
    }
}

/// <summary>The card of the season pass.</summary>
public sealed class UI2D_Shop_SeasonPassItem : UI2D_Shop_ItemBase
{
    [Wired] Text _titleText = null!;
    [Wired] Text _leftTimeText = null!;
    [Wired] Text _price = null!;
    [Wired] SceneObject _NonRefundable = null!;

    bool mUpdateTimer;

    public override void Show(TownSupervisor.SaleProduct info, Action? onClick, Action? onPurchased)
    {
        base.Show(info, onClick, onPurchased);
        _titleText.Value = ProductHelper.GetSeasonPassName();
        mUpdateTimer = ProductLabels.CountDown(_leftTimeText, info);
        _price.Value = Director.town.GetPriceText(info.productData!);
        _NonRefundable.SetActive(ProductLabels.NeedsRefundNotice(info.productData!));
    }

    public override void UpdateTimer()
    {
        if (mUpdateTimer)
            mUpdateTimer = ProductLabels.CountDown(_leftTimeText, info);
    }

    public override void OnClick()
    {
        Director.town.ReqPurchaseCashProduct2(info.productData!, OnPurchasedCompleted);
        base.OnClick();
    }

    void OnPurchasedCompleted(Packet.Shop.AnsPurchaseBuy ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        PurchaseRewards.ShowSeasonPass();
        OnPurchased();
    }
}
