using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The web pages that are open within the game.</summary>
public sealed partial class WebViewManager
{
    readonly List<WebView> mWebViews = [];
    Action<bool>? mSetUiVisibility;

    /// <summary>Makes a view for a page. The caller runs its <see cref="WebView.CreateWebView"/> on a page of its own.</summary>
    /// <param name="url">The page's address.</param>
    /// <param name="rect">Where it is shown, in points of the screen from the upper left.</param>
    /// <param name="action">Told when the views are to make room.</param>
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

    public void OnSetUiVisibility(bool visible)
    {
        if (mSetUiVisibility is not { } listener)
            return;
        listener(visible);
        SetVisibility(visible);
    }
}

/// <summary>One web page within the game: what it says, and a button that opens all of it in the browser.</summary>
public sealed class WebView
{
    readonly string mUrl;
    readonly WebPage? mWebViewObject;

    public WebView(string url, Rect rect)
    {
        mUrl = url;
        mWebViewObject = Assets.Current.Resource<SceneObject>("ui/ui_webView")?.Clone(SystemUI.canvas.Object).Get<WebPage>();
        mWebViewObject?.Place(rect);
    }

    /// <summary>Fetches the page and shows it.</summary>
    public IEnumerator CreateWebView()
    {
        if (!mWebViewObject.Exists())
            yield break;
        string address = mUrl.Replace(" ", "%20");
        mWebViewObject.Open(address);
        using var call = new WebCall(address) { Limit = 1 << 20, Deadline = TimeSpan.FromSeconds(30) }.Start();
        yield return call;
        if (mWebViewObject.Exists())
            mWebViewObject.Show(call.Error is null ? call.Text : LocalHelper.GetText("SYSTEMPOPUP_DESC_CONNECTERROR"));
    }

    public void DestroyWebView() => ObjectHelper.Destroy(mWebViewObject?.Object);

    public void SetVisibility(bool visible)
    {
        if (!mWebViewObject.Exists())
            return;
        mWebViewObject.Object.SetActive(visible);
        if (visible)
            mWebViewObject.Object.MoveToFront(); // above the page that it belongs to, which may have opened again
    }
}

/// <summary>The panel of a web page.</summary>
public sealed class WebPage : Component
{
    [Wired] Text _text = null!;
    [Wired] Button _browser = null!;

    /// <summary>Takes a place that is told in points of the screen.</summary>
    internal void Place(Rect area)
    {
        var rect = Object.Get<UIRect>()!;
        float scale = Canvas.Above(Object)!.Scale;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0, 1);
        rect.AnchoredPosition = new System.Numerics.Vector2(area.X, -area.Y) / scale;
        rect.SetSize(new System.Numerics.Vector2(area.Width, area.Height) / scale);
    }

    internal void Open(string address)
    {
        Object.SetActive(true);
        _browser.Clicked = () => AddressOpener.OpenURL(address);
    }

    internal void Show(string page) => _text.Value = ToText(page);

    /// <summary>What a reader sees of a page: its words, each paragraph on a line of its own.</summary>
    public static string ToText(string html) => PageWords.Of(html);
}
