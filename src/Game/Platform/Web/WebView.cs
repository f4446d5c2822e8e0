using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>A web page within the game: its text, and a button that opens the complete page in the browser.</summary>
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

    /// <summary>Keeps the view over an element when the window changes its size.</summary>
    public void Follow(UIRect area) => mWebViewObject?.Follow(area);

    /// <summary>
    /// Fetches the page and shows it. A name without "http" stands for a page that was shipped with the program.
    /// </summary>
    /// <exception cref="IOException">No such page came with the program.</exception>
    public IEnumerator CreateWebView()
    {
        if (!mWebViewObject.Exists())
            yield break;
        string address = mUrl.StartsWith("http", StringComparison.Ordinal) ? mUrl.Replace(" ", "%20") : CopyShippedPage();
        mWebViewObject.Open(address);
        using var call = new WebCall(address) { Limit = 1 << 20, Deadline = TimeSpan.FromSeconds(30) }.Start();
        yield return call;
        if (mWebViewObject.Exists())
            mWebViewObject.Show(call.Error is null ? call.Text : LocalHelper.GetText("SYSTEMPOPUP_DESC_CONNECTERROR"));
    }

    /// <summary>
    /// Copies a shipped page and its picture of the same name into the data folder, and returns the copy's address.
    /// </summary>
    string CopyShippedPage()
    {
        string page = Path.GetFileName(mUrl); // a name must not lead out of the two folders
        string from = GameContext.Of<DeviceSettings>().StreamingFolder, to = Stage.Current.Parts.Get<UserFolder>().Path;
        foreach (string name in new[] { page.Replace(".html", ".jpg"), page })
            File.Copy(Path.Combine(from, name), Path.Combine(to, name), overwrite: true);
        return new Uri(Path.GetFullPath(Path.Combine(to, page))).AbsoluteUri;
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

    /// <summary>Always false: links open in the browser, so a view never has an earlier page.</summary>
    public bool CanGoBack() => false;

    public void GoBack() { }
}

/// <summary>The panel of a web page.</summary>
public sealed class WebPage : Component
{
    /// <summary>The template for a section of the page: a heading and a text.</summary>
    [Wired] SceneObject _section = null!;

    [Wired] Button _browser = null!;

    UIRect? mArea;

    /// <summary>The window's size in the last frame, and the size for which the panel was placed.</summary>
    Vector2 mSize, mPlacedFor;

    internal void Follow(UIRect area) => (mArea, mPlacedFor) = (area, Device.ScreenSize);

    protected override void OnEachFrame()
    {
        var size = Device.ScreenSize;
        if (mArea is not null && size != mPlacedFor && size == mSize) // a frame later, when the element has its new place
        {
            Place(UIManager.GetRectFromRT(mArea));
            mPlacedFor = size;
        }
        mSize = size;
    }

    /// <summary>Positions the panel at a rectangle given in screen points.</summary>
    internal void Place(Rect area)
    {
        var rect = Object.Get<UIRect>()!;
        float scale = Canvas.Above(Object)!.Scale;
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = new(0, 1);
        rect.AnchoredPosition = new Vector2(area.X, -area.Y) / scale;
        rect.SetSize(new Vector2(area.Width, area.Height) / scale);
    }

    internal void Open(string address)
    {
        Object.SetActive(true);
        _browser.Object.SetActive(WebCall.IsWeb(address));
        _browser.Clicked = () => AddressOpener.OpenURL(address);
    }

    internal void Show(string page)
    {
        foreach (var (heading, body) in PageWords.Of(page))
        {
            var section = _section.Clone(_section.Parent);
            section.SetActive(true);
            Write(section.Children[0], heading);
            Write(section.Children[1], body);
        }

        static void Write(SceneObject text, string words)
        {
            text.Get<Text>()!.Value = words;
            text.SetActive(words != "");
        }
    }
}
