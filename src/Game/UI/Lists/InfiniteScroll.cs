using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Fills the items of an <see cref="InfiniteScroll"/> on the same object.</summary>
public interface IInfiniteScrollController
{
    void OnInitialize();

    void OnUpdateItem(int index, SceneObject item);
}

/// <summary>
/// A component on a scroll view's content that recycles seven items: an item that leaves the view at one end comes back at the
/// other.
/// </summary>
public sealed class InfiniteScroll : Component
{
    public enum Direction { Vertical, Horizontal }

    const int mItemMax = 7;

    [Setting] Direction mDirection;
    readonly List<UIRect> mItems = [];
    IInfiniteScrollController[]? mCtrls;
    UIRect? mItem;
    SceneObject? mTempObj;
    float mItemScale = -1;
    float mPrePosition;

    /// <summary>Raised when an item has moved to another row, which may lie before the first one.</summary>
    public event Action<int, SceneObject>? mOnUpdateItem;

    /// <summary>Whether the items follow the scrolling.</summary>
    public bool isOn { get; set; }

    /// <summary>The row of the first item.</summary>
    public int mCurItemID { get; private set; }

    public ScrollView? scrollRect { get; private set; }
    UIRect Content => field ??= Object.Get<UIRect>()!;
    bool IsVertical => mDirection == Direction.Vertical;

    /// <summary>The scroll position. It decreases as the player scrolls forward, on either axis.</summary>
    public float AnchoredPosition => IsVertical ? -Content.AnchoredPosition.Y : Content.AnchoredPosition.X;

    /// <summary>The length of an item.</summary>
    public float ItemScale =>
        mItemScale < 0 && mItem is not null ? mItemScale = IsVertical ? mItem.Size.Y : mItem.Size.X : mItemScale;

    public void Initialize(UIRect pItem, ScrollView? scrollRect)
    {
        mItem = pItem;
        mCtrls ??= Object.GetInterfaces<IInfiniteScrollController>();
        var view = this.scrollRect = scrollRect ?? this.scrollRect ?? Object.GetInParents<ScrollView>()!;
        (view.Enabled, view.Horizontal, view.Vertical, view.Content) = (true, !IsVertical, IsVertical, Content);
        pItem.Object.SetActive(false);
        for (int i = 0, wanted = Object.Children.Count <= 1 ? mItemMax : 0; i < wanted; i++)
        {
            var made = pItem.Object.Clone(Object);
            made.Name = i.ToString();
            made.Add<InfiniteScrollItem>();
            mItems.Add(made.Get<UIRect>()!);
            Put(mItems[^1], i);
            made.SetActive(true);
            foreach (var controller in mCtrls)
                controller.OnUpdateItem(i, made);
        }
        foreach (var controller in mCtrls)
            controller.OnInitialize();
    }

    public void Release()
    {
        isOn = false;
        scrollRect?.Enabled = false;
        Content.AnchoredPosition = Vector2.Zero;
        (mPrePosition, mCurItemID) = (0, 0);
        foreach (var item in mItems)
            item.Object.DestroyNow();
        mItems.Clear();
    }

    /// <summary>The item at the beginning of the view; null if that has not changed since the last call.</summary>
    public SceneObject? GetCurrentObj(bool upScroll)
    {
        var current = mItems[upScroll ? 1 : 0].Object;
        return current == mTempObj ? null : mTempObj = current;
    }

    protected override void OnEachFrame()
    {
        if (!isOn || mItems.Count == 0 || ItemScale <= 0)
            return;
        while (AnchoredPosition - mPrePosition < -ItemScale)
        {
            mPrePosition -= ItemScale;
            Carry(0, mItemMax - 1, mCurItemID + mItemMax);
            mCurItemID++;
        }
        while (AnchoredPosition - mPrePosition > 0)
        {
            mPrePosition += ItemScale;
            Carry(mItemMax - 1, 0, --mCurItemID);
        }
    }

    void Carry(int from, int to, int row)
    {
        var item = mItems[from];
        mItems.RemoveAt(from);
        mItems.Insert(to, item);
        Put(item, row);
        mOnUpdateItem?.Invoke(row, item.Object);
    }

    void Put(UIRect item, int row) => item.AnchoredPosition = (IsVertical ? -Vector2.UnitY : Vector2.UnitX) * row * ItemScale;
}

/// <summary>Limits a vertical <see cref="InfiniteScroll"/> to a number of rows, and hides the items beyond them.</summary>
public class InfiniteScrollController : Component, IInfiniteScrollController
{
    InfiniteScroll? mInfiniteScroll;

    public Action<int, SceneObject>? itemSetter { get; set; }
    public int maxCount { get; set; } = -1;

    public virtual void OnInitialize()
    {
        if (mInfiniteScroll is null)
        {
            mInfiniteScroll = Object.Get<InfiniteScroll>()!;
            mInfiniteScroll.mOnUpdateItem += OnUpdateItem;
        }
        (mInfiniteScroll.scrollRect ?? Object.GetInParents<ScrollView>())?.Ends = ScrollEnds.Elastic;
        Object.Get<UIRect>()!.SetHeight(mInfiniteScroll.ItemScale * maxCount);
    }

    public virtual void OnUpdateItem(int index, SceneObject item)
    {
        item.SetActive(index >= 0 && index < maxCount);
        if (item.Active)
            item.GetInChildren<InfiniteScrollItem>(inactiveToo: true)?.UpdateItem(index, item, itemSetter);
    }
}

public sealed class InfiniteScrollItem : Component
{
    public void UpdateItem(int index, SceneObject item, Action<int, SceneObject>? setter) => setter?.Invoke(index, item);
}
