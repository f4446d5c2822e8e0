using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The web pages that are open within the game.</summary>
public sealed class WebViewManager
{
    readonly List<WebView> mWebViews = [];
    Action<bool>? mSetUiVisibility;

    /// <summary>
    /// Creates a view for a page. The caller runs its <see cref="WebView.CreateWebView"/> on a page of its own.
    /// </summary>
    /// <param name="url">The page's address.</param>
    /// <param name="rect">The area of the view, in screen points from the upper left.</param>
    /// <param name="action">Called when the views have to make room.</param>
    public WebView CreateWebView(string url, Rect rect, Action<bool>? action)
    {
        var view = new WebView(url, rect);
        mWebViews.Add(view);
        mSetUiVisibility = action;
        return view;
    }

    public void DestroyWebView()
    {
        foreach (var view in mWebViews)
            view.DestroyWebView();
        mWebViews.Clear();
    }

    public void SetVisibility(bool visible)
    {
        foreach (var view in mWebViews)
            view.SetVisibility(visible);
    }

    public bool CanGoBack(WebView? view) => view is not null && mWebViews.Contains(view) && view.CanGoBack();

    public void GoBack(WebView? view)
    {
        if (CanGoBack(view))
            view!.GoBack();
    }

    public void OnSetUiVisibility(bool visible)
    {
        if (mSetUiVisibility is not { } listener)
            return;
        listener(visible);
        SetVisibility(visible);
    }
}
