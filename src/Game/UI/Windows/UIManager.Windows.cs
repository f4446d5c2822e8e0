using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The registry of the windows, and the order of their popups.</summary>
public sealed partial class UIManager
{
    readonly Dictionary<string, UIWindow> mWindows = [];
    readonly List<UIPopup> mPopups = [], mNotices = [];
    UI2D_LoadingMain? mLoadingMainUI;

    /// <summary>Creates a window and registers it; null if the template is missing or is not a window's.</summary>
    public UIWindow? LoadWindow(string name)
    {
        if (Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, name)?.Get<UIWindow>() is not { } template)
            return null;
        var canvas = template.noticeLayer ? Director.canvasNoticeTM : Director.canvas2DTM;
        return mWindows[name] = template.Object.Clone(canvas).Get<UIWindow>()!;
    }

    public UIWindow? GetWindow(string name) => mWindows.GetValueOrDefault(name) ?? LoadWindow(name);

    /// <summary>The window with a name; null if there is none, or if it is of another class.</summary>
    public T? GetWindow<T>(string name) where T : UIWindow => GetWindow(name) as T;

    public UIWindow? ShowWindow(string name)
    {
        var window = GetWindow(name);
        window?.Show(this);
        return window;
    }

    public void HideWindow(string name) => GetWindow(name)?.Hide();

    public bool IsShowWindow(string name) => GetWindow(name)?.isShow ?? false;

    public T? GetTooltip2<T>() where T : UIWindow => GetWindow<T>("ui_tooltipPart2_new");

    /// <summary>
    /// The windows' loading screen, created on first use. It has its own canvas, and is inactive until it fades in.
    /// </summary>
    public UI2D_LoadingMain? GetLoadingMain()
    {
        if (mLoadingMainUI is null
            && Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, "ui_loadingMain") is { } template)
        {
            mLoadingMainUI = ObjectHelper.Instantiate(template, null, false)!.Get<UI2D_LoadingMain>()!;
            mLoadingMainUI.SetActive(false);
        }
        return mLoadingMainUI;
    }

    public void AddPopup(UIPopup popup)
    {
        PutOnTop(popup, popup.noticeLayer ? mNotices : mPopups, static open => open.popupOrder);
        if (!popup.noticeLayer)
            CheckWindowNeedResourcesInfo();
    }

    public void RemovePopup(UIPopup popup)
    {
        (popup.noticeLayer ? mNotices : mPopups).Remove(popup);
        if (!popup.noticeLayer)
            CheckWindowNeedResourcesInfo();
    }

    /// <summary>Places the windows' resource bar right above the top-most popup that needs it, else below all popups.</summary>
    public void CheckWindowNeedResourcesInfo()
    {
        if (GetWindow<UI2D_ResourceMain>("ui_resourceMain") is { } bar)
            PlaceBar(bar, mPopups, static popup => popup.needResourcesInfo);
    }

    public void CloseAllPopups()
    {
        foreach (var popup in (UIPopup[])[.. mPopups, .. mNotices])
            popup.Hide();
    }
}
