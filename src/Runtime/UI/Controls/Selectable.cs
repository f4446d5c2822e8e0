namespace Orvo.Runtime;

public enum SelectionState { Normal, Highlighted, Pressed, Disabled }

/// <summary>Implemented by the graphics of a control that follow its state.</summary>
public interface IShowsState
{
    /// <summary>Shows a new state.</summary>
    /// <param name="state">The control's new state.</param>
    /// <param name="instant">Whether to skip the transition, because the control has just appeared.</param>
    void ShowState(SelectionState state, bool instant);
}

/// <summary>
/// The component that makes an object a button, a list or another control. An object has only one; a derived class replaces it.
/// </summary>
interface IControl;

/// <summary>The base of all controls. It manages whether a control can be used, and the state that its graphics show.</summary>
public class Selectable : Component, IControl, IPointerEnter, IPointerExit, IPointerDown, IPointerUp, ISelect
{
    [Setting] bool isInteractable = true;
    bool fades = true;
    bool isOver;
    bool isPressed;

    /// <summary>The control's own interactable flag; the canvas groups above it must allow input as well.</summary>
    public bool IsInteractable
    {
        get => isInteractable;
        set
        {
            if (isInteractable == value)
                return;
            isInteractable = value;
            Refresh();
        }
    }

    /// <summary>Whether a person can use the control now.</summary>
    public bool IsUsable
    {
        get
        {
            if (!isInteractable || !IsOn)
                return false;
            for (var at = Object; at is not null; at = at.Parent)
            {
                if (at.Get<CanvasGroup>() is { IsInteractable: false, Enabled: true })
                    return false;
            }
            return true;
        }
    }

    /// <summary>Whether the control's graphics lose their colours while it cannot be used.</summary>
    public bool Fades
    {
        get => fades;
        set
        {
            if (fades == value)
                return;
            fades = value;
            Refresh(instant: true);
        }
    }

    public SelectionState State { get; private set; }

    public virtual void OnPointerEnter(PointerEvent e)
    {
        isOver = true;
        Refresh();
    }

    public virtual void OnPointerExit(PointerEvent e)
    {
        isOver = false;
        Refresh();
    }

    public virtual void OnPointerDown(PointerEvent e)
    {
        if (!IsUsable)
            return;
        isPressed = true;
        e.Selected = Object;
        Refresh();
    }

    public virtual void OnPointerUp(PointerEvent e)
    {
        isPressed = false;
        Refresh();
    }

    public virtual void OnSelect()
    {
    }

    public virtual void OnDeselect()
    {
    }

    /// <summary>
    /// Called when the control's state has changed. Shows it in all graphics at and below its object, except for those of other
    /// controls.
    /// </summary>
    /// <param name="state">The new state.</param>
    /// <param name="instant">Whether to skip the transition, because the control has just appeared.</param>
    protected virtual void OnTransition(SelectionState state, bool instant) => Show(Object, state, instant);

    static void Show(SceneObject part, SelectionState state, bool instant)
    {
        foreach (var component in part.ComponentSpan)
            (component as IShowsState)?.ShowState(state, instant);
        foreach (var child in part.ChildSpan)
        {
            if (child.Get<Selectable>() is null)
                Show(child, state, instant);
        }
    }

    protected internal override void OnEnabled() => Refresh(instant: true);

    protected internal override void OnDisabled()
    {
        isOver = false;
        isPressed = false;
    }

    /// <summary>Updates all controls at and below an object, after a change of what can be used.</summary>
    internal static void RefreshAll(SceneObject at)
    {
        foreach (var selectable in at.GetAllInChildren<Selectable>())
            selectable.Refresh();
    }

    /// <summary>Recomputes the control's state.</summary>
    void Refresh(bool instant = false)
    {
        if (!IsOn)
            return;
        var state = !IsUsable ? SelectionState.Disabled
            : isPressed && isOver ? SelectionState.Pressed
            : isOver ? SelectionState.Highlighted
            : SelectionState.Normal;
        if (state == State && !instant)
            return;
        State = state;
        OnTransition(state == SelectionState.Disabled && !fades ? SelectionState.Normal : state, instant);
    }
}
