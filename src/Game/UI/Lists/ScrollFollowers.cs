using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Moves a decoration by a share of the scrolling of a scroll view, so that it seems to be further away.</summary>
public sealed class UIParallaxScroll : Component
{
    [Setting] ScrollView? _scrollRect;
    [Setting] Vector2 _movePercent;
    Vector2 mLastPos;

    protected override void OnWake()
    {
        if (_scrollRect?.Content is not { } content)
            return;
        mLastPos = content.AnchoredPosition;
        _scrollRect.Changed += Follow;
    }

    protected override void OnEnabled() => Follow(default);

    protected override void OnDestroyed() => _scrollRect?.Changed -= Follow;

    void Follow(Vector2 _)
    {
        if (_scrollRect?.Content is not { } content)
            return;
        Object.Get<UIRect>()!.AnchoredPosition += (content.AnchoredPosition - mLastPos) * _movePercent;
        mLastPos = content.AnchoredPosition;
    }
}

/// <summary>Reports the pointer's position to a page while it is dragged over an area, for rotating models.</summary>
public sealed class UIDragController : Component, IDrag
{
    Action<Vector3>? mOnBeginDrag, mOnDragging, mOnEndDrag;
    bool mDragging;

    public void AddListener(Action<Vector3>? onBeginDrag, Action<Vector3>? onDragging, Action<Vector3>? onEndDrag) =>
        (mOnBeginDrag, mOnDragging, mOnEndDrag, mDragging) = (onBeginDrag, onDragging, onEndDrag, false);

    public void OnBeginDrag(PointerEvent e)
    {
        mDragging = true;
        mOnBeginDrag?.Invoke(new Vector3(e.Position, 0));
    }

    public void OnDrag(PointerEvent e)
    {
        if (mDragging)
            mOnDragging?.Invoke(new Vector3(e.Position, 0));
    }

    public void OnEndDrag(PointerEvent e)
    {
        if (!mDragging)
            return;
        mDragging = false;
        mOnEndDrag?.Invoke(new Vector3(e.Position, 0));
    }
}
