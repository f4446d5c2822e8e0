using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Turns the children of a horizontal scroll view into pages: after a drag the view glides to the nearest one, and a short fast
/// swipe moves by exactly one.
/// </summary>
public sealed class UISnapScroll : Component, IDrag
{
    /// <summary>The share of the remaining distance that a glide covers in a second.</summary>
    [Setting] public float snapSpeed = 7.5f;

    [Setting] public bool useSwipe = true;

    /// <summary>The shortest distance of a swipe in points, and the most frames that it may take.</summary>
    [Setting] public float swipeThresHold = 100;

    [Setting] public int swipeFrame = 10;

    readonly List<Vector2> mPageAnchorPositions = [];
    ScrollView? mScrollRect;
    UIRect mContent = null!;
    Vector2 mContentsSizeDelta;
    Vector2? mLerpTarget;
    Vector2 mPositionOnDragStart;
    int mCurPage, mPageOnDragStart, mSwipeCounter;
    int mForcePage = -1;
    bool mRebuild, mStartDrag, mSwiping;

    public event Action<int>? onPageChanged;

    public int pageCount { get; private set; }

    /// <summary>Glides to a page from the next frame on.</summary>
    public void SetPage(int page) => (mRebuild, mForcePage) = (true, page);

    /// <summary>Glides to the nearest page from the next frame on.</summary>
    public void ReBuild() => mRebuild = true;

    protected override void OnWake() => InitComponents();

    protected override void OnStart()
    {
        UpdateSnap();
        ResetPage();
    }

    protected override void OnLateFrame()
    {
        UpdateSnap();
        if (mRebuild)
            GlideTo(mForcePage == -1 ? GetCurrentPage() : mForcePage);
        (mRebuild, mForcePage) = (false, -1);
        if (mLerpTarget is { } target)
            Glide(target);
        if (mSwiping)
            mSwipeCounter++;
    }

    public void OnBeginDrag(PointerEvent e) =>
        (mSwiping, mSwipeCounter, mPositionOnDragStart, mPageOnDragStart) = (true, 0, e.Position, GetCurrentPage());

    public void OnDrag(PointerEvent e)
    {
        mLerpTarget = null;
        if (mStartDrag)
            OnBeginDrag(e);
        mStartDrag = false;
    }

    public void OnEndDrag(PointerEvent e)
    {
        (mStartDrag, mSwiping) = (true, false);
        mScrollRect!.Velocity = Vector2.Zero;
        float way = mPositionOnDragStart.X - e.Position.X;
        if (!useSwipe || mSwipeCounter > swipeFrame || MathF.Abs(way) <= swipeThresHold)
        {
            GlideTo(GetCurrentPage());
            return;
        }
        int page = mPageOnDragStart + MathF.Sign(way);
        if (GlideTo(page))
            PageChanged(page);
    }

    bool GlideTo(int page)
    {
        if ((uint)page >= (uint)mPageAnchorPositions.Count)
            return false;
        mLerpTarget = mPageAnchorPositions[page];
        return true;
    }

    void Glide(Vector2 target)
    {
        if (Vector2.Distance(mContent.AnchoredPosition, target) < 1)
        {
            mContent.AnchoredPosition = target;
            mLerpTarget = null;
            return;
        }
        mContent.AnchoredPosition = Vector2.Lerp(mContent.AnchoredPosition, target, float.Min(snapSpeed * Stage.Clock.Delta, 1));
        if (GetCurrentPage() is var page && page != mCurPage)
            PageChanged(page);
    }

    void InitComponents()
    {
        if (mScrollRect is not null)
            return;
        mScrollRect = Object.Get<ScrollView>()!;
        mContent = mScrollRect.Content!;
        mContent.SetSize(mScrollRect.Viewport.Size);
    }

    /// <summary>Detects added or removed pages by the content's size.</summary>
    void UpdateSnap()
    {
        InitComponents();
        if (mContent.Size == mContentsSizeDelta)
            return;
        var pages = mContent.Object.Children
            .Where(child => child.IsActiveInHierarchy).Select(child => child.Get<UIRect>()!).ToList();
        float half = mScrollRect!.Viewport.Size.X / 2;
        UpdateItemLayouts(pages, half);
        UpdateItemPositions(pages, half);
        mContentsSizeDelta = mContent.Size;
        PageChanged(GetCurrentPage());
    }

    /// <summary>Adds room before the first page and after the last, so that both can be centred.</summary>
    void UpdateItemLayouts(List<UIRect> pages, float half)
    {
        if (mContent.Object.Get<LayoutGroup>() is not { } group)
            return;
        var (left, right) = pages.Count == 0 ? (0, 0) : ((int)(half - pages[0].Size.X / 2), (int)(half - pages[^1].Size.X / 2));
        group.Padding = new LayoutPadding(left, right, group.Padding.Top, group.Padding.Bottom);
        mContent.RebuildLayoutNow();
    }

    void UpdateItemPositions(List<UIRect> pages, float half)
    {
        mPageAnchorPositions.Clear();
        foreach (var page in pages)
            mPageAnchorPositions.Add(new(half - page.Object.LocalPosition.X - page.Rect.Center.X, mContent.AnchoredPosition.Y));
        if (pageCount == pages.Count)
            return;
        pageCount = pages.Count;
        mCurPage = int.Max(0, int.Min(mCurPage, pageCount - 1));
        ResetPage();
    }

    void ResetPage() => mScrollRect!.NormalizedX = pageCount > 1 ? (float)mCurPage / (pageCount - 1) : 0;

    /// <summary>The nearest page; the earlier one wins a tie.</summary>
    int GetCurrentPage()
    {
        int nearest = 0;
        for (int i = 1; i < mPageAnchorPositions.Count; i++)
        {
            if (Away(i) < Away(nearest))
                nearest = i;
        }
        return nearest;

        float Away(int page) => MathF.Abs(mPageAnchorPositions[page].X - mContent.AnchoredPosition.X);
    }

    void PageChanged(int page)
    {
        mCurPage = page;
        onPageChanged?.Invoke(page);
    }
}
