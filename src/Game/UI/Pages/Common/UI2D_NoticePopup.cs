using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The notice board: a web page below a header.</summary>
public sealed class UI2D_NoticePopup : UIPopupBase
{
    [Wired("img_webView")] UIRect mWebArea = null!;
    [Wired("bt_close")] Button mBtnClose = null!;
    [Wired("bt_prev")] Button mBtnPrev = null!;
    WebView? mWebView;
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
        mWebView = Director.webView.CreateWebView(Director.service.GetNoticeURL(), UIManager.GetRectFromRT(mWebArea), null);
        mWebView.Follow(mWebArea);
        StartTask(mWebView.CreateWebView());
    }

    /// <summary>Closes the popup and its web page, which is on another canvas.</summary>
    public override void Hide()
    {
        if (isShow)
            Director.webView.DestroyWebView();
        base.Hide();
    }

    public override void OnBackButton()
    {
        if (Director.webView.CanGoBack(mWebView))
            Director.webView.GoBack(mWebView);
        else
            OnClose();
    }

    public void OnCloseAction() => mCloseAction?.Invoke();

    void OnClose()
    {
        OnCloseAction();
        Hide();
    }
}
