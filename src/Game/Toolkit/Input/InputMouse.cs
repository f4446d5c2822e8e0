/*
 * Turns one mouse button and the wheel into the signals of InputBase. A press that IsNotOverUI
 * accepts starts a drag, and its release decides whether it was a click. A turning wheel counts as
 * a pinch for that frame.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Mouse input: the left button drags and clicks, the wheel zooms.</summary>
public class InputMouse : InputBase
{
    bool mDragging;
    Vector3 mLastPos;
    bool mPinching;
    bool mPressed;
    bool mInput;

    public override bool pinching => mPinching;
    public override bool pressed => mPressed || mPinching;
    public override bool input => mInput;

    public override void Update()
    {
        mIsClick = false;
        mPosition = new Vector3(device.Position, 0);
        mInput = device.IsAnyHeld;
        if (device.WentDown() && IsNotOverUI(Pointers.Mouse))
        {
            mClickable = mDragging = mPressed = true;
            mLastPos = mPosition;
        }
        if (mDragging)
        {
            mDeltaPos = mPosition - mLastPos;
            mLastPos = mPosition;
            // Squared length of one frame's move: (3, 1) gives 10 and can still click, (3, 2)
            // gives 13 and cannot.
            if (mDeltaPos.LengthSquared() > THRESHOLD)
                mClickable = false;
        }
        mDeltaScroll = IsOnScreen(pointers.ObjectUnder()) ? 0 : device.Wheel * -5; // there it scrolls lists
        mPinching = MathF.Abs(mDeltaScroll) > 1e-5f;
        if (!device.WentUp())
            return;
        // Must be read before the flags are cleared; a press that was not accepted left mClickable
        // false, so its release is no click.
        mIsClick = mClickable;
        mDeltaPos = Vector3.Zero;
        mClickable = mDragging = mPressed = false;
    }

    public override void Release() => mClickable = mDragging = mPinching = mPressed = false;
}

/// <summary>The mouse within the editing tools.</summary>
public sealed class InputEditor : InputMouse;
