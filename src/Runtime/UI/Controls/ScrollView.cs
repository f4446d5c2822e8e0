using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The behaviour of a scroll view at the ends of its content.</summary>
public enum ScrollEnds { Free, Elastic, Hard }

/// <summary>
/// Shows a part of a larger content, which is moved by dragging, swiping or the wheel. The content is a child of the viewport;
/// its anchored position is the scroll position and can be set by any code.
/// </summary>
public class ScrollView : Component, IControl, IDrag, IPointerWheel
{
    const float Friction = 2; // of its speed, the thrown content loses this part a second
    const float Spring = 18;
    const float WheelStep = 96;

    [Setting] UIRect? viewport;
    [Setting] UIRect? content;
    [Setting] bool horizontal;
    [Setting] bool vertical = true;
    [Setting] bool hasInertia = true; // whether the content keeps moving when it is let go
    [Setting] ScrollEnds ends = ScrollEnds.Elastic;
    [Setting] ScrollBar? horizontalBar;
    [Setting] ScrollBar? verticalBar;
    bool isDragged;
    Vector2 dragStart;
    Vector2 contentStart;
    Vector2 glide; // what the wheel has still to move
    Vector2 seenPosition;
    (int Content, int View) seenSizes;

    /// <summary>The content that is scrolled.</summary>
    public UIRect? Content { get => content; set => content = value; }

    /// <summary>The element through which the content is visible; the view itself unless one is set.</summary>
    public UIRect Viewport { get => viewport ?? Object.Rect!; set => viewport = value; }

    public bool Horizontal { get => horizontal; set => horizontal = value; }
    public bool Vertical { get => vertical; set => vertical = value; }

    public ScrollEnds Ends { get => ends; set => ends = value; }
    public ScrollBar? HorizontalBar { get => horizontalBar; set => horizontalBar = value; }
    public ScrollBar? VerticalBar { get => verticalBar; set => verticalBar = value; }

    /// <summary>The speed at which the content moves by itself, in units a second.</summary>
    public Vector2 Velocity { get; set; }

    /// <summary>
    /// Called when the content or its size has changed, with the normalised position. Code may call it as well.
    /// </summary>
    public Action<Vector2>? Changed { get; set; }

    /// <summary>
    /// The scroll position: x from 0 at the left to 1 at the right, y from 0 at the bottom to 1 at the top; 0 if everything is
    /// visible.
    /// </summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            var (view, bounds) = Measure();
            return new Vector2(
                Part(view.X - bounds.X, bounds.Width - view.Width), Part(view.Y - bounds.Y, bounds.Height - view.Height));

            static float Part(float way, float hidden) => hidden > 0.01f ? way / hidden : 0;
        }
        set
        {
            var (view, bounds) = Measure();
            var hidden = Vector2.Max(bounds.Size - view.Size, Vector2.Zero);
            MoveContent(view.Min - value * hidden - bounds.Min);
            Velocity = glide = default;
        }
    }

    public float NormalizedX { get => NormalizedPosition.X; set => NormalizedPosition = NormalizedPosition with { X = value }; }
    public float NormalizedY { get => NormalizedPosition.Y; set => NormalizedPosition = NormalizedPosition with { Y = value }; }

    /// <summary>Whether a part of the content is hidden in a direction in which the view scrolls.</summary>
    public bool CanScroll
    {
        get
        {
            var (view, bounds) = Measure();
            return horizontal && bounds.Width > view.Width + 0.01f || vertical && bounds.Height > view.Height + 0.01f;
        }
    }

    ScrollView? Outer => Object.Parent?.GetInParents<ScrollView>();

    /// <summary>
    /// Shows the beginning of the content and stops its movement, so that a swipe does not continue with a new list.
    /// </summary>
    public void Rewind()
    {
        if (content.Exists())
            content.AnchoredPosition *= new Vector2(horizontal ? 0 : 1, vertical ? 0 : 1);
        Velocity = glide = default;
    }

    /// <summary>Scrolls a column of equally high rows only as far as necessary to show one of them completely.</summary>
    public void Reveal(int row, int rows)
    {
        if (content is null)
            return;
        content.RebuildLayoutNow();
        float pitch = content.Size.Y / rows, top = row * pitch, least = float.Min(top, top + pitch - Viewport.Size.Y);
        content.AnchoredPosition = content.AnchoredPosition with { Y = float.Clamp(content.AnchoredPosition.Y, least, top) };
    }

    /// <summary>Stops moving content when it is pressed.</summary>
    public virtual void OnDragPossible(PointerEvent e) => Velocity = glide = default;

    /// <summary>Begins a drag. If it goes across the view's direction, the surrounding scroll view gets it.</summary>
    public virtual void OnBeginDrag(PointerEvent e)
    {
        var way = Vector2.Abs(e.Position - e.PressPosition);
        bool isAcross = way.X > way.Y ? !horizontal : !vertical;
        if (isAcross && Outer is { IsOn: true } outer && e.Dragged == Object)
        {
            e.Dragged = outer.Object;
            outer.OnBeginDrag(e);
            return;
        }
        if (!content.Exists())
            return;
        isDragged = true;
        dragStart = e.PressOn(Viewport);
        contentStart = content.AnchoredPosition;
        Velocity = glide = default;
    }

    public virtual void OnDrag(PointerEvent e)
    {
        if (!isDragged || !content.Exists())
            return;
        var (view, bounds) = Measure();
        var move = contentStart + e.On(Viewport) - dragStart - content.AnchoredPosition;
        var back = WayBack(view, bounds, move);
        move += back;
        if (ends == ScrollEnds.Elastic)
            move -= new Vector2(Stretch(back.X, view.Width), Stretch(back.Y, view.Height));
        MoveContent(move);
    }

    public virtual void OnEndDrag(PointerEvent e) => isDragged = false;

    public virtual void OnPointerWheel(PointerEvent e)
    {
        if (!CanScroll)
        {
            if (Outer is { IsOn: true } outer)
                outer.OnPointerWheel(e);
            return;
        }
        Velocity = default;
        glide += vertical ? new Vector2(0, -e.Wheel * WheelStep) : new Vector2(e.Wheel * WheelStep, 0);
    }

    protected internal override void OnEnabled()
    {
        isDragged = false;
        Velocity = glide = default;
        if (content.Exists())
            Note(content);
    }

    protected internal override void OnLateFrame()
    {
        if (!content.Exists())
            return;
        float time = Stage.Clock.RealDelta;
        if (time > 0)
            Advance(content, time);
        if (content.AnchoredPosition == seenPosition && (content.SizeStamp, Viewport.SizeStamp) == seenSizes)
            return;
        Note(content);
        Changed?.Invoke(NormalizedPosition);
    }

    void Advance(UIRect moved, float time)
    {
        if (isDragged)
        {
            var speed = (moved.AnchoredPosition - seenPosition) / time;
            Velocity = hasInertia ? Vector2.Lerp(Velocity, speed, 1 - MathF.Exp(-20 * time)) : default;
            return;
        }
        var (view, bounds) = Measure();
        var back = ends == ScrollEnds.Free ? default : WayBack(view, bounds, default);
        if (back == default && Velocity == default && glide == default)
            return;
        var (x, speedX) = AdvanceAxis(back.X, Velocity.X, time);
        var (y, speedY) = AdvanceAxis(back.Y, Velocity.Y, time);
        Velocity = new Vector2(speedX, speedY);
        var turned = glide * (1 - MathF.Exp(-Spring * time));
        glide = Vector2.Abs(glide).Length() < 0.5f ? default : glide - turned;
        var move = new Vector2(x, y) + turned;
        if (ends == ScrollEnds.Hard || turned != default && back == default)
            move += WayBack(view, bounds, move);
        MoveContent(move);
    }

    /// <summary>
    /// Computes the movement of one axis and its new speed: after a swipe, or when the content returns to its end.
    /// </summary>
    static (float Way, float Speed) AdvanceAxis(float back, float speed, float time)
    {
        if (back == 0)
        {
            speed *= MathF.Exp(-Friction * time);
            return MathF.Abs(speed) < 8 ? (0, 0) : (speed * time, speed);
        }
        float fade = MathF.Exp(-Spring * time), pull = (speed - Spring * back) * time;
        float left = (-back + pull) * fade;
        speed = (speed - Spring * pull) * fade;
        return MathF.Abs(left) < 0.1f && MathF.Abs(speed) < 8 ? (back, 0) : (left + back, speed);
    }

    /// <summary>The distance that the content follows the pointer beyond an end.</summary>
    static float Stretch(float beyond, float view) =>
        view <= 0 ? 0 : MathF.Sign(beyond) * view * (1 - 1 / (MathF.Abs(beyond) * 0.55f / view + 1));

    /// <summary>The movement that brings the content back between its ends.</summary>
    static Vector2 WayBack(Rect view, Rect bounds, Vector2 move)
    {
        return new Vector2(
            Way(bounds.X + move.X, bounds.Right + move.X, view.X, view.Right),
            Way(bounds.Y + move.Y, bounds.Top + move.Y, view.Y, view.Top));

        static float Way(float low, float high, float from, float to)
        {
            float way = low > from ? from - low : high < to ? to - high : 0;
            return MathF.Abs(way) < 0.001f ? 0 : way;
        }
    }

    /// <summary>
    /// The areas of the viewport and of the content in it. The latter is at least as large, so that a short content is aligned by
    /// its pivot.
    /// </summary>
    (Rect View, Rect Bounds) Measure()
    {
        var view = Viewport.Rect;
        if (!content.Exists())
            return (view, view);
        Stage.Parts.Get<Layouts>().Run();
        var placement = content.Object;
        var scale = new Vector2(placement.LocalScale.X, placement.LocalScale.Y);
        var min = new Vector2(placement.LocalPosition.X, placement.LocalPosition.Y) + content.Rect.Min * scale;
        var size = content.Size * scale;
        var more = Vector2.Max(view.Size - size, Vector2.Zero);
        min -= more * content.Pivot;
        return (view, new Rect(min.X, min.Y, size.X + more.X, size.Y + more.Y));
    }

    void MoveContent(Vector2 way)
    {
        way = new Vector2(horizontal ? way.X : 0, vertical ? way.Y : 0);
        if (way != default && content.Exists())
            content.AnchoredPosition += way;
    }

    void Note(UIRect moved)
    {
        seenPosition = moved.AnchoredPosition;
        seenSizes = (moved.SizeStamp, Viewport.SizeStamp);
        var (view, bounds) = Measure();
        var position = NormalizedPosition;
        horizontalBar?.Show(this, 0, position.X, view.Width / float.Max(bounds.Width, 1));
        verticalBar?.Show(this, 1, position.Y, view.Height / float.Max(bounds.Height, 1));
    }
}
