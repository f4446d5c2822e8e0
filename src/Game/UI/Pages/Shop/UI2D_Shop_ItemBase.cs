using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A card that sells one entry of the catalogue. Pages keep their cards and fill them repeatedly.</summary>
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

    /// <summary>Updates the remaining time. Pages with countdowns call it once a second.</summary>
    public virtual void UpdateTimer() { }

    public virtual void OnClick() => mOnClick?.Invoke();

    public virtual void OnPurchased() => mOnPurchased?.Invoke();
}

/// <summary>The small card of either shop. It shows a product, or the free chest, whose state it follows.</summary>
public abstract class UI2D_Shop_ProductItemBase : UI2D_Shop_ItemBase
{
    [Wired] LayoutGroup _words = null!;
    [Wired("_words")] LayoutElement _wordsRoom = null!;

    public bool IsFreechestProduct() => info.type == TownSupervisor.SaleProduct.Type.Freechest;

    public override void Show(TownSupervisor.SaleProduct info, Action? onClick, Action? onPurchased)
    {
        base.Show(info, onClick, onPurchased);
        RefreshItem();
        if (IsFreechestProduct())
            Director.ads.onFreechestUpdated += OnChangeFreechest;
    }

    public override void Hide()
    {
        Director.ads.onFreechestUpdated -= OnChangeFreechest;
        base.Hide();
    }

    /// <summary>
    /// Gives the texts of all cards in a row as much space as the longest ones need, so that pictures end and names begin on one
    /// line.
    /// </summary>
    public static void Align(IReadOnlyList<UI2D_Shop_ProductItemBase> cards, UIRect row)
    {
        row.RebuildLayoutNow();
        float room = cards.Max(card => card._words.GetWanted(1).Preferred);
        foreach (var card in cards)
            card._wordsRoom.PreferredHeight = room;
    }

    protected abstract void RefreshItem();

    void OnChangeFreechest(bool acquirable) => RefreshItem();

    protected void OnAcquiredFreechest(Packet.Advertising.AnsRewards ans)
    {
        RefreshItem();
        PurchaseRewards.ShowFreechest(ans);
    }
}
