using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A root page that the <see cref="UIManager"/> keeps by its name. The game's own pages are no windows.</summary>
public class UIWindow : UIPage
{
    [Setting] bool _noticeLayer;

    /// <summary>Whether the window is on the canvas of notices, above all screens.</summary>
    public bool noticeLayer => _noticeLayer;

    /// <summary>The manager that has shown it.</summary>
    public UIManager uiManager { get; set; } = null!;

    public virtual void Show(UIManager manager)
    {
        uiManager = manager;
        Show();
    }

    protected override void OnInitialize() => UIHelper.AdjustTransformForSafeArea(RTM);
}

/// <summary>A window with a position in the order of the open popups. It handles the back key while it is shown.</summary>
public class UIPopup : UIWindow, IBackButton
{
    [Setting] int _popupOrder;
    [Setting] bool _needResourcesInfo;

    /// <summary>The popup's order. Popups with a higher one are above others, whenever they were opened.</summary>
    public int popupOrder => _popupOrder;

    /// <summary>Whether the windows' resource bar is visible above the popup.</summary>
    public bool needResourcesInfo => _needResourcesInfo;

    public virtual void OnClickBackButton() => Hide();

    protected override void OnShow() => uiManager.AddPopup(this);

    protected override void OnHide() => uiManager.RemovePopup(this);
}

/// <summary>A window that comes to the front when it is shown.</summary>
public class UIMain : UIWindow
{
    protected override void OnShow() => TM.MoveToFront();
}
