using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The base of every page and reusable item of the game's screens. It finds its elements by name, and passes on the events of its
/// controls only while it is shown and accepts input.
/// </summary>
public class UIBase : Component
{
    readonly Dictionary<Component, Delegate> __actions = [];
    UISet? mUISet;
    bool mShow;
    bool mInteractable;

    /// <summary>The page's row in the page table; null for items that pages create themselves.</summary>
    public UIElementData? layerData { get; set; }

    /// <summary>Whether the resource bar is visible above the page.</summary>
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

    /// <summary>Whether the page is shown and accepts input.</summary>
    public bool interactable
    {
        get => mShow && mInteractable;
        set
        {
            mInteractable = value;
            OnChangeInteractable(value);
        }
    }

    /// <summary>Called once when the page is created. Subclasses call it first, then find their elements.</summary>
    public virtual void Initialize() => mUISet = Object.Get<UISet>();

    /// <summary>Called once after <see cref="Initialize"/>; leaves the page hidden.</summary>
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

    /// <summary>Recomputes the page's layout.</summary>
    public virtual void ForceRebuild() => RTM.RebuildLayout();

    public virtual void OnChangeInteractable(bool value) { }

    public T? GetUIComponent<T>(string name) where T : class => mUISet?.GetUI<T>(name);

    public SceneObject? GetUIObject(string name) => mUISet?.GetObject(name);

    public T? AddUIComponent<T>(string name) where T : Component, new() => mUISet?.AddComponent<T>(name);

    /// <summary>Binds a callback to an event of the page's motion.</summary>
    public void SetEventListener(string key, Action call) => mUISet?.SetEvent(key, call);

    /// <summary>Moves the page below the parent of another object, with that object's scale.</summary>
    public void SetParent(SceneObject? beside, bool worldPositionStays)
    {
        if (!beside.Exists())
            return;
        Object.SetParent(beside.Parent, worldPositionStays);
        Object.LocalScale = beside.LocalScale;
    }

    /// <summary>Sets the page's only listener of a button, which replaces an earlier one.</summary>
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

    /// <summary>Sets the only listener of a text field.</summary>
    public void AddListenerToInput(InputField? input, Action<string> action)
    {
        if (input is not null)
            input.Changed = value => OnInput(value, action);
    }

    /// <summary>Lets Enter in a text field press a button. Leaving the field in another way does nothing.</summary>
    protected static void LetEnterPress(Button button, InputField field) => field.Ended = _ =>
    {
        if (field.IsConfirmed && button.IsUsable)
            button.Clicked?.Invoke();
    };

    /// <summary>Replaces this page's listener of a control. Those of other pages stay.</summary>
    T Replace<T>(Component control, T? all, T own) where T : Delegate
    {
        var others = Delegate.Remove(all, __actions.GetValueOrDefault(control));
        __actions[control] = own;
        return (T)Delegate.Combine(others, own)!;
    }

    /// <summary>Switches a toggle without calling the page's own listener; those of others are called.</summary>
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
