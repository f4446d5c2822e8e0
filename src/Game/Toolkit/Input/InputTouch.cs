/*
 * Keeps the accepted fingers in mTouches, in the order they landed, and derives position, drag,
 * zoom and tap from them. Update first has Take bring the list up to date, then FollowOne or
 * FollowTwo sets mPosition, and its difference from mLastPos becomes the drag. When a finger joins
 * or leaves a pair, mLastPos has to restart at the new reference point, or the drag would jump.
 */
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Touch input: one finger drags and taps, two pinch. A third one is ignored.</summary>
public sealed class InputTouch : InputBase
{
    readonly List<Touch> mTouches = [];
    Vector3 mLastPos;
    float mLastScroll;
    float mScroll;
    bool mInput;

    public override bool pinching => mTouches.Count == 2;
    public override bool pressed => mTouches.Count > 0;
    public override bool input => mInput;

    public override void Update()
    {
        mIsClick = false;
        mDeltaPos = Vector3.Zero;
        mDeltaScroll = 0;
        foreach (var touch in device.Touches)
            Take(touch);
        mInput = device.Touches.Count > 0;
        if (mTouches.Count == 0)
            return;
        if (mTouches.Count == 1)
            FollowOne(mTouches[0]);
        else
            FollowTwo(mTouches[0], mTouches[1]);
        mDeltaPos = mPosition - mLastPos;
        mLastPos = mPosition;
    }

    /// <summary>
    /// Fingers still down stay ignored until they land again, since UpdateTouch and DelTouch act
    /// only on fingers in the list.
    /// </summary>
    public override void Release() => mTouches.Clear();

    public override string Log() =>
        $"Touch : Count({mTouches.Count}), pos({mPosition}), clickable:{mClickable}\nInput : Count({device.Touches.Count})";

    void Take(in Touch touch)
    {
        // A refused finger is not in the list, so its end does not reach EndTouch, where it could
        // finish another finger's tap.
        if (touch.Phase == TouchPhase.Began)
            AddTouch(touch);
        else if (touch.Phase is TouchPhase.Moved or TouchPhase.Stationary)
            UpdateTouch(touch);
        else if (DelTouch(touch))
            EndTouch();
    }

    void AddTouch(in Touch touch)
    {
        // A refused finger is not taken later, even when a place becomes free, because only the
        // Began phase leads here.
        if (mTouches.Count < 2 && IsNotOverUI(touch.Finger))
            mTouches.Add(touch);
    }

    void UpdateTouch(in Touch touch)
    {
        int at = Find(touch.Finger);
        if (at >= 0)
            mTouches[at] = touch;
    }

    bool DelTouch(in Touch touch)
    {
        int at = Find(touch.Finger);
        if (at >= 0)
            mTouches.RemoveAt(at);
        return at >= 0;
    }

    /// <summary>Handles a finger that was lifted: the other one continues as a drag without a jump, or a tap has ended.</summary>
    void EndTouch()
    {
        if (mTouches.Count == 1)
        {
            // With fingers at x 100 and 300 the position was 200; restarting at the remaining one
            // keeps that 100 from becoming a drag.
            mLastScroll = mScroll = 0;
            mPosition = mLastPos = PlaceOf(mTouches[0]);
            return;
        }
        mIsClick = mClickable;
        mClickable = false;
    }

    void FollowOne(in Touch touch)
    {
        mPosition = PlaceOf(touch);
        if (touch.Phase == TouchPhase.Began)
        {
            mClickable = true;
            mLastPos = mPosition;
        }
        else if (touch.Phase == TouchPhase.Moved && Vector3.Distance(mLastPos, mPosition) > THRESHOLD)
        {
            mClickable = false;
        }
    }

    void FollowTwo(in Touch first, in Touch second)
    {
        mScroll = GetScrollValue(first.Position, second.Position);
        mPosition = new Vector3(GetCenterPos(first.Position, second.Position), 0);
        // The newer finger is second in the list, so its landing starts the pinch without zoom or
        // drag. Spreading from 100 to 150 apart then gives 30 - 20 = 10.
        if (second.Phase == TouchPhase.Began)
        {
            mClickable = false;
            mLastPos = mPosition;
            mLastScroll = mScroll;
        }
        mDeltaScroll = mScroll - mLastScroll;
        mLastScroll = mScroll;
    }

    static float GetScrollValue(Vector2 l, Vector2 r) => Vector2.Distance(l, r) * 0.2f;

    static Vector2 GetCenterPos(Vector2 l, Vector2 r) => (l + r) * 0.5f;

    static Vector3 PlaceOf(in Touch touch) => new(touch.Position, 0);

    int Find(long finger)
    {
        for (int i = 0; i < mTouches.Count; i++)
        {
            if (mTouches[i].Finger == finger)
                return i;
        }
        return -1;
    }
}
