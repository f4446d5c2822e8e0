using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Turns what the device's pointers do into the few signals that the game uses. Sampled once a frame, before anybody reads it.
/// What begins over the interface is left to the interface.
/// </summary>
public class InputBase
{
    protected const float THRESHOLD = 10;
    protected const int UILayer = Layers.UI;

    protected readonly Orvo.Runtime.Input device = Stage.Current.Parts.Get<Orvo.Runtime.Input>();
    protected readonly Pointers pointers = Stage.Current.Parts.Get<Pointers>();
    protected bool mIsClick;
    protected bool mClickable;
    protected Vector3 mPosition;
    protected Vector3 mDeltaPos;
    protected float mDeltaScroll;
    Func<SceneObject, bool>? mInputExceptFunc;

    /// <summary>A click ended in this frame.</summary>
    public bool isClick => mIsClick;

    /// <summary>Where the pointer is on the screen; of a pinch the point between the fingers.</summary>
    public Vector3 position => mPosition;

    public Vector3 deltaPos => mDeltaPos;

    /// <summary>How far a pinch or the wheel has zoomed in this frame.</summary>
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

    /// <summary>Whether a thing is selected for the pointer: clicks on the ground leave it alone.</summary>
    public bool IsClickOverSelected => pointers.Selected is not null;

    /// <summary>Has touches that begin on some things withheld from the camera.</summary>
    public void SetExceptFilter(Func<SceneObject, bool> filter) => mInputExceptFunc = filter;

    protected bool IsNotOverUI(long pointer)
    {
        if (!pointers.IsOverObject(pointer))
            return true;
        if (pointers.Selected is not { } selected || selected.Layer == UILayer)
            return false;
        return !(mInputExceptFunc?.Invoke(selected) ?? false);
    }
}
