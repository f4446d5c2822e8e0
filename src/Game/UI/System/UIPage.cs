using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The base of the system screens, which work before any package is loaded. Pages that are shown under another page form a tree:
/// a page accepts input only while all pages above it do, and is hidden with them. Its tasks run on the tree's root and end with
/// the page. A page that handles the back key does so from its opening on.
/// </summary>
public class UIPage : Component
{
    readonly List<UIPage> mChildPages = [];
    readonly HashSet<Component> mListened = [];
    readonly List<SceneTask> mTasks = [];
    bool mInitialized;
    bool mInteractable;
    UIRect? mCachedRT;

    public SceneObject TM => Object;
    public SceneObject GO => Object;
    public SceneObject? parentTM => Object.Parent;

    public UIRect RTM
    {
        get
        {
            CheckTM();
            return mCachedRT!;
        }
    }

    public bool isShow { get; private set; }

    /// <summary>The root of the tree in which the page is shown; null while it is hidden.</summary>
    public UIPage? rootPage { get; private set; }

    public UIPage? parentPage { get; private set; }
    public bool isRootPage => rootPage == this;
    public IReadOnlyList<UIPage> childPages => mChildPages;

    public bool interactable
    {
        get => isShow && mInteractable && CheckParentInteractable();
        set => ChangeInteractable(value);
    }

    /// <summary>Called once, before the page is first shown or hidden.</summary>
    protected virtual void OnInitialize() { }

    protected virtual void OnShow() { }

    protected virtual void OnHide() { }

    protected virtual void OnChangeInteractable(bool interactable) { }

    /// <summary>Shows the page by itself or under another one. Returns false if it was already shown.</summary>
    public bool Show(UIPage? parent = null)
    {
        InitializeOnce();
        if (isShow)
            return false;
        parentPage = parent;
        parent?.AddChild(this);
        rootPage = parent is null ? this : parent.rootPage;
        isShow = true;
        ChangeInteractable(true);
        if (this is IBackButton receiver)
            Director.ui?.AddBackButton(receiver);
        OnShow();
        return true;
    }

    /// <summary>Hides the page and all pages below it.</summary>
    public void Hide()
    {
        InitializeOnce();
        if (!isShow)
            return;
        isShow = false;
        ChangeInteractable(false);
        if (this is IBackButton receiver)
            Director.ui?.RemoveBackButton(receiver);
        parentPage?.RemoveChild(this);
        parentPage = null;
        foreach (var child in mChildPages.ToArray())
            child.Hide();
        mChildPages.Clear();
        StopPageTasks();
        rootPage = null;
        OnHide();
    }

    /// <summary>Finds the page's rectangle, once.</summary>
    public void CheckTM() => mCachedRT ??= Object.Get<UIRect>();

    public void AddChild(UIPage child) => mChildPages.Add(child);

    public void RemoveChild(UIPage child) => mChildPages.Remove(child);

    public void SetActive(bool active) => Object.SetActive(active);

    /// <summary>Starts a task that ends when the page is hidden; null if it is already hidden.</summary>
    public SceneTask? StartPageTask(IEnumerator task)
    {
        if (rootPage?.Object.StartTask(task) is not { } started)
            return null;
        mTasks.RemoveAll(static known => known.IsDone);
        mTasks.Add(started);
        return started;
    }

    public void StopPageTask(SceneTask task)
    {
        if (mTasks.Remove(task))
            task.Stop();
    }

    public void StopPageTasks()
    {
        foreach (var task in mTasks.ToArray())
            task.Stop();
        mTasks.Clear();
    }

    // A control keeps the first action that was set here, and runs it only while the page accepts input.

    public void AddToListener(Button button, Action action)
    {
        if (mListened.Add(button))
            button.Clicked += () => Run(action);
    }

    public void AddToListener(Toggle toggle, Action<bool> action)
    {
        if (mListened.Add(toggle))
            toggle.Changed += on => Run(on, action);
    }

    public void AddToListener(Slider slider, Action<float> action)
    {
        if (mListened.Add(slider))
            slider.Changed += value => Run(value, action);
    }

    public void AddToListener(ScrollView scroll, Action<Vector2> action)
    {
        if (mListened.Add(scroll))
            scroll.Changed += place => Run(place, action);
    }

    public void AddToListener(InputField input, Action<string> action)
    {
        if (mListened.Add(input))
            input.Changed += text => Run(text, action);
    }

    public void AddToListener(UIRaypassButton button, Action action)
    {
        if (mListened.Add(button))
            button.onClick += () => Run(action);
    }

    bool CheckParentInteractable() => parentPage?.interactable ?? true;

    void Run(Action action)
    {
        if (interactable)
            action();
    }

    void Run<T>(T value, Action<T> action)
    {
        if (interactable)
            action(value);
    }

    void InitializeOnce()
    {
        if (mInitialized)
            return;
        mInitialized = true;
        OnInitialize();
    }

    /// <summary>Enables or disables the input of the page and of those below it.</summary>
    public void ChangeInteractable(bool value)
    {
        mInteractable = value;
        OnChangeInteractable(value);
        foreach (var child in mChildPages)
            child.ChangeInteractable(value);
    }
}
