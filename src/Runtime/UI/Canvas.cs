using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The root of an interface. A canvas on the screen has the size of the window in units of the reference resolution; one in the
/// world is a plane like any other object. A canvas below another one is an ordinary part of it.
/// </summary>
public sealed class Canvas : Component
{
    /// <summary>The visibility from which on an image hides what lies below it.</summary>
    const float Opaque = 0.85f;

    [Setting] Vector2 referenceResolution = new(1280, 720);
    [Setting] float match = -1;
    [Setting] float pixelsPerUnit = 1;
    [Setting] int order;
    [Setting] bool isInWorld;

    public Canvas() => Mesh = new CanvasMesh(this);

    /// <summary>The smallest size of the window in units.</summary>
    public Vector2 ReferenceResolution { get => referenceResolution; set => Change(ref referenceResolution, value); }

    /// <summary>
    /// The dimension by which the canvas scales: 0 for the window's width, 1 for its height. Below 0, which is the default, it is
    /// whichever shows the whole reference resolution.
    /// </summary>
    public float Match { get => match; set => Change(ref match, value); }

    /// <summary>The number of pixels per unit, for code that converts units to lengths in the world.</summary>
    public float PixelsPerUnit { get => pixelsPerUnit; set => pixelsPerUnit = value; }

    /// <summary>The canvas's order. Canvases with a higher one are on top.</summary>
    public int Order { get => order; set => order = value; }

    public bool IsInWorld { get => isInWorld; set => Change(ref isInWorld, value); }

    /// <summary>Whether pointers reach the elements of the canvas.</summary>
    public bool TakesPointers { get; set; } = true;

    public UIRect Rect => Object.Rect ?? Object.Add<UIRect>();

    /// <summary>The number of window points per unit.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>The visible graphics, in the order in which they are drawn: the last one is on top.</summary>
    public Items<Graphic> Graphics => new(Mesh.Graphics);

    /// <summary>Whether the canvas draws itself, and not the canvas above it.</summary>
    internal bool IsRoot => Above(Object) == this;

    internal CanvasMesh Mesh { get; }

    /// <summary>The canvas that draws an object; null if there is none.</summary>
    public static Canvas? Above(SceneObject thing)
    {
        Canvas? top = null;
        for (var at = thing; at is not null; at = at.Parent)
            top = at.Rect?.Canvas ?? top;
        return top;
    }

    /// <summary>Converts a point of the window, counted from its lower left, to the canvas's own space.</summary>
    public Vector2 FromScreen(Vector2 point) => isInWorld ? PointOn(Object, point) : Rect.Rect.Min + point / Scale;

    /// <summary>
    /// Converts a point of the window to the own space of one of the canvas's elements. In the world each element has a plane of
    /// its own.
    /// </summary>
    public Vector2 PointOn(SceneObject element, Vector2 point)
    {
        if (!isInWorld)
            return CanvasRays.InPlaneOf(element, Object.ToWorld(new Vector3(FromScreen(point), 0)));
        return Stage.Parts.Get<Canvases>().FindRay?.Invoke(point) is { } ray
            && ray.Hits(element.Position, element.Forward, out float distance)
                ? element.ToLocal(ray.At(distance)).AsVector2()
                : new Vector2(float.MaxValue);
    }

    /// <summary>Whether a pointer at a point of the window touches a graphic. In the world, masks are ignored.</summary>
    public bool Catches(Graphic graphic, Vector2 point) => isInWorld
        ? graphic.IsTarget && Mesh.IsReachable(graphic, Vector2.Zero) && graphic.Contains(PointOn(graphic.Object, point))
        : Touches(graphic, FromScreen(point));

    /// <summary>Converts a point of a screen canvas's own space to the window, counted from its lower left.</summary>
    public Vector2 ToScreen(Vector2 point) => (point - Rect.Rect.Min) * Scale;

    /// <summary>
    /// Whether a pointer at a point of the canvas's own space touches a graphic: it is a target, no group above lets pointers
    /// through, and the point lies on it and inside all masks above. A point near a low control only touches it if it does not
    /// lie on another control: a card's lower edge belongs to the card, and not to the scroll bar below it. A balloon in the
    /// world that shows below a low bar keeps its upper edge too.
    /// </summary>
    public bool Touches(Graphic graphic, Vector2 point)
    {
        if (!graphic.IsTarget || !Mesh.IsReachable(graphic, point))
            return false;
        var place = InPlaneOf(graphic, point);
        return graphic.Contains(place) && (graphic.Rect.Rect.Contains(place) || !IsOnControl(point, graphic.Depth));
    }

    /// <summary>Whether an opaque image covers a point of the window, of those that are drawn after a graphic.</summary>
    /// <param name="point">The point, from the window's lower left.</param>
    /// <param name="depth">The graphic's place in the drawing order; -1 to ask about all images.</param>
    public bool IsCovered(Vector2 point, int depth)
    {
        var here = isInWorld ? default : FromScreen(point); // in the world there are no masks
        for (int i = depth + 1; i < Graphics.Count; i++)
        {
            var graphic = Graphics[i];
            if (graphic is Image && graphic.Colour.A * SeenAt(graphic, here) > Opaque && Catches(graphic, point))
                return true;
        }
        return false;
    }

    /// <summary>The visibility of a graphic at a point of the canvas's own space, after masks and groups, 0 to 1.</summary>
    public float SeenAt(Graphic graphic, Vector2 point) => Mesh.SeenAt(graphic, point);

    Vector2 InPlaneOf(Graphic graphic, Vector2 point) =>
        CanvasRays.InPlaneOf(graphic.Object, Object.ToWorld(new Vector3(point, 0)));

    /// <summary>Whether a point lies on a control, of those that are drawn before a graphic, here or in the world.</summary>
    bool IsOnControl(Vector2 point, int depth)
    {
        for (int i = depth - 1; i >= 0; i--)
        {
            var graphic = Graphics[i];
            if (graphic.IsTarget && Mesh.IsReachable(graphic, point) && graphic.Rect.Rect.Contains(InPlaneOf(graphic, point)))
                return Pointers.FindControl(graphic.Object) is not null;
        }
        return Stage.Parts.Get<Canvases>().HasControlInWorldAt(ToScreen(point));
    }

    protected internal override void OnWake() => Rect.Canvas = this;

    protected internal override void OnEnabled()
    {
        Stage.Parts.Get<Canvases>().Add(this);
        Stage.Parts.Get<Display>().Resized += Fit;
        Fit();
        Mesh.MarkOrder();
    }

    protected internal override void OnDisabled()
    {
        Stage.Parts.Get<Canvases>().Remove(this);
        Stage.Parts.Get<Display>().Resized -= Fit;
        Mesh.MarkOrder();
    }

    protected internal override void OnDestroyed()
    {
        Rect.Canvas = null;
        Mesh.Dispose();
    }

    void Change<T>(ref T field, T value)
    {
        field = value;
        if (IsOn)
            Fit();
    }

    /// <summary>Adjusts the size to the window.</summary>
    void Fit()
    {
        if (isInWorld || !IsRoot)
            return;
        var display = Stage.Parts.Get<Display>();
        var ratio = display.Size / referenceResolution;
        Scale = match < 0
            ? MathF.Min(ratio.X, ratio.Y)
            : MathF.Pow(ratio.X, 1 - match) * MathF.Pow(ratio.Y, match);
        Rect.SetSize(display.Size / Scale);
        Mesh.MarkAll();
    }
}
