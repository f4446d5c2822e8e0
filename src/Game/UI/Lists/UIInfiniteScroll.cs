using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A list of any length that has only the few items that fill its view. Row r is always on item r mod n; the page keeps the data
/// and fills an item when it is asked to.
/// </summary>
public sealed class UIInfiniteScroll : Component
{
    [Setting] bool _horizontal;
    [Setting] SceneObject? _item;
    [Setting] UIRect? _view;
    [Setting] int _height, _width;
    [Setting] int _top = 10, _bottom = 10, _left, _right;
    [Setting] int _spacing = 2;
    ScrollView? mScroll;
    UIRect mContent = null!;
    UIRect[] mItemRTMs = [];
    int mPreviousIndex;
    int mCount;
    bool mInitializesItems;

    /// <summary>Raised when an item must show a row.</summary>
    public event Action<int, SceneObject>? FillItem;

    public int height => _height;

    /// <summary>The width of each item of a horizontal list. Set the data again after a change.</summary>
    public int width
    {
        get => _width;
        set
        {
            _width = value;
            foreach (var item in mItemRTMs)
                item.SetWidth(value);
        }
    }

    /// <summary>The width that a horizontal list has for its items.</summary>
    public int roomAcross => (int)(_view?.Size.X ?? 0) - _left - _right;

    public int spacing => _spacing;
    public int top => _top;
    public int bottom { get => _bottom; set => _bottom = value; }

    /// <summary>The length from the beginning of the first row to the end of the last.</summary>
    public int rowsLength => mCount * ItemSize + int.Max(mCount - 1, 0) * _spacing;

    int ItemSize => _horizontal ? _width : _height;
    int Pitch => ItemSize + _spacing;
    int Leading => _horizontal ? _left : _top;
    float Scrolled => _horizontal ? -mContent.AnchoredPosition.X : mContent.AnchoredPosition.Y;
    int FirstInView => int.Max(0, (int)MathF.Floor((Scrolled - Leading) / Pitch));

    /// <summary>The number of items that fill the view at its current size.</summary>
    int ItemsNeeded
    {
        get
        {
            var room = _view?.Size ?? Device.ScreenSize;
            return (int)MathF.Round((_horizontal ? room.X : room.Y) / ItemSize) + (_view is null ? 0 : 2);
        }
    }

    /// <summary>
    /// Binds items that have their own component: each is initialised when it is made, and filled with a row when needed.
    /// </summary>
    public void Bind<T>(Action<T, int> fill) where T : UIBase
    {
        mInitializesItems = true;
        FillItem += (row, item) => fill(item.Get<T>()!, row);
    }

    /// <summary>Sets the number of rows and scrolls to the first one.</summary>
    public void InitData(int count)
    {
        InitContent();
        mContent.AnchoredPosition = Vector2.Zero;
        mScroll!.Rewind();
        SetCount(count);
    }

    /// <summary>Sets the number of rows and keeps the scroll position.</summary>
    public void SetCount(int count)
    {
        InitContent();
        CreateItems();
        if (mItemRTMs.Length == 0)
            return;
        mCount = count;
        int length = Leading + rowsLength + (_horizontal ? _right : _bottom);
        mContent.SizeDelta = _horizontal ? mContent.SizeDelta with { X = length } : mContent.SizeDelta with { Y = length };
        ShowFrom(FirstInView);
    }

    /// <summary>
    /// Creates the items in advance, for a page that would otherwise create too many in the frame in which it opens.
    /// </summary>
    public void Reserve(Action<SceneObject> prepare)
    {
        InitData(0);
        foreach (var item in mItemRTMs)
            prepare(item.Object);
    }

    /// <summary>Fills all visible items again, because their data has changed.</summary>
    public void Redraw()
    {
        foreach (var item in mItemRTMs)
        {
            int row = GetIndex(item.AnchoredPosition);
            if (row < mCount)
                FillItem?.Invoke(row, item.Object);
        }
    }

    /// <summary>Scrolls a row to the beginning of the view, as far as the list reaches.</summary>
    public void ScrollTo(int row) => ScrollBy(Leading + row * Pitch);

    /// <summary>Scrolls the end of a row to the middle of the view, as far as the list reaches.</summary>
    public void Center(int row)
    {
        var view = mScroll!.Viewport.Size;
        ScrollBy(Leading + row * Pitch + ItemSize - (_horizontal ? view.X : view.Y) / 2);
    }

    void ScrollBy(float fromStart)
    {
        mContent.AnchoredPosition = _horizontal ? new Vector2(-fromStart, 0) : new Vector2(0, fromStart);
        mScroll!.NormalizedPosition = Vector2.Clamp(mScroll.NormalizedPosition, Vector2.Zero, Vector2.One);
    }

    /// <summary>The row of the item at an anchored position.</summary>
    public int GetIndex(Vector2 position) =>
        (int)((MathF.Abs(_horizontal ? position.X - _left : position.Y + _top) + 0.5f) / Pitch); // half a unit against rounding

    protected override void OnWake() => InitContent();

    /// <summary>Updates the rows late in the frame, after the scrolling, so that no frame shows a gap.</summary>
    protected override void OnLateFrame()
    {
        if (mCount > 0 && ItemsNeeded > mItemRTMs.Length)
            SetCount(mCount); // the window has become higher or wider
        else if (mCount > 0 && FirstInView != mPreviousIndex)
            ShowFrom(FirstInView);
    }

    void ShowFrom(int first)
    {
        mPreviousIndex = first;
        for (int row = first; row < first + mItemRTMs.Length; row++)
        {
            var item = mItemRTMs[row % mItemRTMs.Length];
            int along = Leading + row * Pitch;
            var place = _horizontal ? item.AnchoredPosition with { X = along } : item.AnchoredPosition with { Y = -along };
            if (place != item.AnchoredPosition)
                item.AnchoredPosition = place;
            item.Object.SetActive(row < mCount);
            if (row < mCount)
                FillItem?.Invoke(row, item.Object);
        }
    }

    void InitContent()
    {
        if (mScroll is not null)
            return;
        mScroll = Object.Get<ScrollView>()!;
        mContent = mScroll.Content ?? mScroll.Viewport.Object.Children[0].Get<UIRect>()!;
    }

    void CreateItems()
    {
        if (_item is null || ItemSize <= 0)
            return;
        int wanted = ItemsNeeded;
        if (wanted == mItemRTMs.Length)
            return;
        foreach (var old in mItemRTMs)
            old.Object.Destroy();
        mItemRTMs = new UIRect[wanted];
        for (int i = 0; i < wanted; i++)
            mItemRTMs[i] = MakeItem(_item);
    }

    /// <summary>Creates an item, as wide as a vertical list or as high as a horizontal one.</summary>
    UIRect MakeItem(SceneObject template)
    {
        var item = template.Clone(mContent.Object).Get<UIRect>()!;
        item.Object.SetLocalPlacement(Vector3.Zero, Quaternion.Identity, Vector3.One);
        item.Pivot = _horizontal ? new Vector2(0, 0.5f) : new Vector2(0.5f, 1);
        (item.AnchorMin, item.AnchorMax) = _horizontal ? (Vector2.Zero, Vector2.UnitY) : (Vector2.UnitY, Vector2.One);
        item.SetOffsets(new Vector2(0, _horizontal ? 0 : -_height), new Vector2(_horizontal ? _width : 0, 0));
        if (mInitializesItems)
            item.Object.Get<UIBase>()!.Initialize();
        return item;
    }
}
