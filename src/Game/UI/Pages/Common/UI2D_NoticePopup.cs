using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The notice board: a web page below a header. It has no links, so going back is leaving.</summary>
public sealed class UI2D_NoticePopup : UIPopupBase
{
    [Wired("img_webView")] UIRect mWebArea = null!;
    [Wired("bt_close")] Button mBtnClose = null!;
    [Wired("bt_prev")] Button mBtnPrev = null!;
    Action? mCloseAction;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(mBtnClose, OnClose);
        AddListenerToButton(mBtnPrev, OnBackButton);
    }

    public void Show(bool isLobbyList, Action? closeAction)
    {
        mCloseAction = closeAction;
        if (isShow)
            return;
        Show();
        var view = Director.webView.CreateWebView(Director.service.GetNoticeURL(), UIManager.GetRectFromRT(mWebArea), null);
        StartTask(view.CreateWebView());
    }

    /// <summary>The web page lies on another canvas and must go with the popup, whoever closes that.</summary>
    public override void Hide()
    {
        if (isShow)
            Director.webView.DestroyWebView();
        base.Hide();
    }

    public override void OnBackButton() => OnClose();

    public void OnCloseAction() => mCloseAction?.Invoke();

    void OnClose()
    {
        OnCloseAction();
        Hide();
    }
}
