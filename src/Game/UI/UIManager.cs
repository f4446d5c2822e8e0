using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The registry of the game's pages. A page is created on first use and kept until the program ends. A page whose template or
/// class is missing counts as absent.
/// </summary>
public sealed partial class UIManager
{
    readonly Dictionary<string, UIBase> mUIs = [];
    UI2D_Rec? mUIRec;

    /// <summary>Creates the pages that are needed from the start, once the packages are loaded.</summary>
    public void Load()
    {
        foreach (var row in UIElementData.All)
            Load(row, first: true);
        IconHelper.iconTable ??= Kernel.pack.GetObject<IconTable>(OrvoPath.BUNDLE_PATH_UI, "IconTable.asset");
    }

    /// <summary>
    /// Preloads the templates of the first and the heavy pages, one per frame, and their images on a background thread.
    /// </summary>
    public static IEnumerator ReadAhead()
    {
        float scale = Director.canvas2D.Scale * Stage.Current.Parts.Get<Display>().Density;
        foreach (var row in UIElementData.All.Where(row => row.firstInit || row.isHeavy))
        {
            yield return null;
            var template = Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, row.templateName);
            foreach (var image in template?.GetAllInChildren<Image>(inactiveToo: true) ?? [])
            {
                if (image.Sprite is not { } sprite)
                    continue;
                bool stretches = image.Rect.AnchorMin.X != image.Rect.AnchorMax.X || !sprite.Border.IsNone;
                sprite.Prepare((stretches ? sprite.Size.X : image.Rect.SizeDelta.X) * scale);
            }
        }
    }

    /// <summary>The page with a name, which is created if necessary; null if there is none.</summary>
    public UIBase? GetUI(string name)
    {
        if (mUIs.TryGetValue(name, out var known))
            return known;
        foreach (var row in UIElementData.All)
        {
            if (row.templateName == name)
                Load(row, first: false);
        }
        if (mUIs.TryGetValue(name, out var made))
            return made;
        Stage.Current.Log.Once($"There is no page \"{name}\".");
        return null;
    }

    /// <summary>The page with a name, as its class. Asking for the wrong class is a programming error.</summary>
    public T? GetUI<T>(string name) where T : UIBase => (T?)GetUI(name);

    /// <summary>The page with a name, if it was already created.</summary>
    public T? IsLoaded<T>(string name) where T : UIBase => (T?)mUIs.GetValueOrDefault(name);

    public void Show(string uiName) => GetUI(uiName)?.Show();

    public void Hide(string uiName) => GetUI(uiName)?.Hide();

    /// <summary>Disables a page's input, but leaves it visible.</summary>
    public void Deactive(string uiName)
    {
        if (GetUI(uiName) is { } page)
            page.interactable = false;
    }

    public bool IsShow(string uiName) => mUIs.GetValueOrDefault(uiName)?.isShow ?? false;

    /// <summary>Shows the recording widget. It is on the system's canvas, above all pages of every scene.</summary>
    public void OpenRecordUI(Gamecast.Type type)
    {
        if (mUIRec is null && Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, "ui_rec") is { } template)
        {
            mUIRec = template.Clone(SystemUI.canvas.Object).Add<UI2D_Rec>();
            mUIRec.Initialize();
            mUIRec.InitView();
        }
        mUIRec?.Show(type);
    }

    void Load(UIElementData row, bool first)
    {
        if (row.eType != UI_ELEMENT_TYPE.MAIN || first && !row.firstInit || mUIs.ContainsKey(row.templateName))
            return;
        if (Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, row.templateName) is not { } template)
            return;
        var attached = row.attached is null ? null : Type.GetType($"{nameof(Orvo)}.{nameof(Game)}.{row.attached}");
        if (attached is null && template.Get<UIBase>() is null)
            return;
        var below = row.isSystems ? SystemUI.canvas : row.is2D ? Director.canvas2D : Director.canvas3D;
        var copy = template.Clone(below.Object);
        var page = attached is null ? copy.Get<UIBase>()! : copy.Add((UIBase)Activator.CreateInstance(attached)!);
        page.layerData = row;
        page.Initialize();
        page.InitView();
        mUIs.Add(row.templateName, page);
    }

    /// <summary>The area of an element on the screen, in points from the upper left.</summary>
    public static Rect GetRectFromRT(UIRect rt)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rt.GetWorldCorners(corners);
        var canvas = Canvas.Above(rt.Object)!;
        var (low, high) = (ToScreen(corners[0]), ToScreen(corners[2]));
        return new Rect(low.X, Device.ScreenSize.Y - high.Y, high.X - low.X, high.Y - low.Y);

        Vector2 ToScreen(Vector3 corner)
        {
            var own = canvas.Object.ToLocal(corner);
            return canvas.ToScreen(new Vector2(own.X, own.Y));
        }
    }
}
