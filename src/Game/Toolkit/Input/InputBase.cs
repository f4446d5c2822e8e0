using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Converts the input of the device's pointers to the few signals that the game uses. It is sampled once a frame, before anybody
/// reads it. Input that begins over the interface is left to the interface.
/// </summary>
public class InputBase
{
    protected const float THRESHOLD = 10;

    protected readonly Orvo.Runtime.Input device = Stage.Current.Parts.Get<Orvo.Runtime.Input>();
    protected readonly Pointers pointers = Stage.Current.Parts.Get<Pointers>();
    protected bool mIsClick;
    protected bool mClickable;
    protected Vector3 mPosition;
    protected Vector3 mDeltaPos;
    protected float mDeltaScroll;
    Func<SceneObject, bool>? mInputExceptFunc;

    /// <summary>Whether a click has ended in this frame.</summary>
    public bool isClick => mIsClick;

    /// <summary>The pointer's position on the screen; for a pinch, the point between the fingers.</summary>
    public Vector3 position => mPosition;

    public Vector3 deltaPos => mDeltaPos;

    /// <summary>The zoom of a pinch or the wheel in this frame.</summary>
    public float deltaScroll => mDeltaScroll;

    /// <summary>Whether the current press can still become a click.</summary>
    public bool clickable => mClickable;

    public virtual bool pinching => false;
    public virtual bool pressed => false;

    /// <summary>Whether there is any input at all.</summary>
    public virtual bool input => false;

    public virtual void Update() { }

    /// <summary>Cancels the current press.</summary>
    public virtual void Release() { }

    public virtual string Log() => "";

    /// <summary>
    /// Whether the last press has selected a control or an object. Clicks on the ground then leave the game's selection as it is.
    /// </summary>
    public bool IsClickOverSelected => pointers.Selected is not null;

    /// <summary>Sets a filter for objects: touches that begin on them do not move the camera.</summary>
    public void SetExceptFilter(Func<SceneObject, bool> filter) => mInputExceptFunc = filter;

    protected bool IsNotOverUI(long pointer)
    {
        if (!pointers.IsOverObject(pointer))
            return true;
        if (pointers.Selected is not { } selected || IsOnScreen(selected))
            return false;
        return !(mInputExceptFunc?.Invoke(selected) ?? false);
    }

    /// <summary>Whether an object is part of a page. Signs, which stand in the scene, are not.</summary>
    protected static bool IsOnScreen(SceneObject? thing) => thing is not null && Canvas.Above(thing) is { IsInWorld: false };
}
