using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The base of every page and reusable item of the game's screens. It finds its elements by name and passes on what its
/// controls report only while it is shown and takes input.
/// </summary>
public class UIBase : Component
{
    readonly Dictionary<Component, Delegate> __actions = [];
    UISet? mUISet;
    bool mShow;
    bool mInteractable;

    /// <summary>Its row in the page table; null for items that pages make by themselves.</summary>
    public UIElementData? layerData { get; set; }

    /// <summary>Whether the resource bar is to be seen above it.</summary>
    public bool visibleResource => layerData?.visibleResource ?? false;

    public SceneObject TM => Object;
    public UIRect RTM => Object.Get<UIRect>()!;
    public SceneObject? parent => Object.Parent;

    /// <summary>
    /// Whether the page is shown. Setting it changes only the flags: for pages whose motion shows and hides them.
    /// </summary>
    public bool isShow
    {
        get => mShow;
        set
        {
            mInteractable = value;
            OnChangeInteractable(value);
            mShow = value;
        }
    }

    /// <summary>Shown, and taking input.</summary>
    public bool interactable
    {
        get => mShow && mInteractable;
        set
        {
            mInteractable = value;
            OnChangeInteractable(value);
        }
    }

    /// <summary>Runs once when the page was made. Subclasses call it first, then look up their elements.</summary>
    public virtual void Initialize() => mUISet = Object.Get<UISet>();

    /// <summary>Runs once after that; leaves the page hidden.</summary>
    public virtual void InitView()
    {
        Object.SetActive(false);
        isShow = false;
    }

    public virtual void SetView(bool show)
    {
        if (show)
            Show();
        else
            Hide();
    }

    public virtual void Show()
    {
        if (mShow)
            return;
        Object.SetActive(true);
        isShow = true;
    }

    public virtual void Hide()
    {
        if (!mShow)
            return;
        Object.SetActive(false);
        isShow = false;
    }

    /// <summary>Has its layout worked out anew.</summary>
    public virtual void ForceRebuild() => RTM.RebuildLayout();

    public virtual void OnChangeInteractable(bool value) { }

    public T? GetUIComponent<T>(string name) where T : class => mUISet?.GetUI<T>(name);

    public SceneObject? GetUIObject(string name) => mUISet?.GetObject(name);

    public T? AddUIComponent<T>(string name) where T : Component, new() => mUISet?.AddComponent<T>(name);

    /// <summary>Binds what the page's motion calls by a key.</summary>
    public void SetEventListener(string key, Action call) => mUISet?.SetEvent(key, call);

    /// <summary>Moves the page beside an object, and to its scale.</summary>
    public void SetParent(SceneObject? beside, bool worldPositionStays)
    {
        if (!beside.Exists())
            return;
        Object.SetParent(beside.Parent, worldPositionStays);
        Object.LocalScale = beside.LocalScale;
    }

    /// <summary>Registers the page's one listener of a button, in place of the one before.</summary>
    public void AddListenerToButton(Button? button, Action action)
    {
        if (button is not null)
            button.Clicked = Replace(button, button.Clicked, () => OnButton(action));
    }

    public void AddListenerToToggle(Toggle? toggle, Action<bool> action)
    {
        if (toggle is not null)
            toggle.Changed = Replace(toggle, toggle.Changed, on => OnToggle(on, action));
    }

    public void AddListenerToSlider(Slider? slider, Action<float> action)
    {
        if (slider is not null)
            slider.Changed = Replace(slider, slider.Changed, value => OnSlider(value, action));
    }

    /// <summary>Makes the page the only listener of a text field.</summary>
    public void AddListenerToInput(InputField? input, Action<string> action)
    {
        if (input is not null)
            input.Changed = value => OnInput(value, action);
    }

    /// <summary>A control's listeners with this page's one replaced. Those of other pages stay.</summary>
    T Replace<T>(Component control, T? all, T own) where T : Delegate
    {
        var others = Delegate.Remove(all, __actions.GetValueOrDefault(control));
        __actions[control] = own;
        return (T)Delegate.Combine(others, own)!;
    }

    /// <summary>Switches a toggle without the page's own listener; those of others still run.</summary>
    public void InvokeToggleWithoutAction(Toggle toggle, bool on)
    {
        var own = (Action<bool>?)__actions.GetValueOrDefault(toggle);
        toggle.Changed -= own;
        toggle.On = on;
        toggle.Changed += own;
    }

    protected void OnButton(Action action)
    {
        if (interactable)
            action();
    }

    protected void OnToggle(bool on, Action<bool> action) => Pass(on, action);

    protected void OnSlider(float value, Action<float> action) => Pass(value, action);

    protected void OnScroll(System.Numerics.Vector2 value, Action<System.Numerics.Vector2> action) => Pass(value, action);

    protected void OnInput(string value, Action<string> action) => Pass(value, action);

    void Pass<T>(T value, Action<T> action)
    {
        if (interactable)
            action(value);
    }
}
