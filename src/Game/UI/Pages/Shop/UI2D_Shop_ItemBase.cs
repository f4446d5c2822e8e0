using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A card that sells one entry of the catalogue. Pages keep their cards and fill them again and again.</summary>
public class UI2D_Shop_ItemBase : UIBase
{
    [Wired] protected Button _btnBuy = null!;

    Action? mOnClick, mOnPurchased;
    bool mInitialized;

    public TownSupervisor.SaleProduct info { get; private set; } = new();

    public override void Initialize()
    {
        base.Initialize();
        _btnBuy.Clicked += OnClick;
        mInitialized = true;
    }

    public virtual void Show(TownSupervisor.SaleProduct info, Action? onClick, Action? onPurchased)
    {
        if (!mInitialized)
            Initialize();
        Show();
        (this.info, mOnClick, mOnPurchased) = (info, onClick, onPurchased);
    }

    public override void OnChangeInteractable(bool value) => _btnBuy.IsInteractable = value;

    /// <summary>Once a second, on pages that keep the time.</summary>
    public virtual void UpdateTimer() { }

    public virtual void OnClick() => mOnClick?.Invoke();

    public virtual void OnPurchased() => mOnPurchased?.Invoke();
}
