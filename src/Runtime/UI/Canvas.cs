using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The root of an interface. On the screen its rectangle is the window in units of the reference resolution; in the world it
/// is a plane like any other thing. A canvas below another one is a plain part of it.
/// </summary>
public sealed class Canvas : Component
{
    [Setting] Vector2 referenceResolution = new(1280, 720);
    [Setting] float match = -1;
    [Setting] float pixelsPerUnit = 1;
    [Setting] int order;
    [Setting] bool isInWorld;

    public Canvas() => Mesh = new CanvasMesh(this);

    /// <summary>The size in units that the window has at least.</summary>
    public Vector2 ReferenceResolution { get => referenceResolution; set => Change(ref referenceResolution, value); }

    /// <summary>
    /// 0 scales by the window's width, 1 by its height. Below 0, as it is at first, by whichever shows the whole reference
    /// resolution.
    /// </summary>
    public float Match { get => match; set => Change(ref match, value); }

    /// <summary>For code that turns units into world lengths.</summary>
    public float PixelsPerUnit { get => pixelsPerUnit; set => pixelsPerUnit = value; }

    /// <summary>Canvases with a higher one lie on top.</summary>
    public int Order { get => order; set => order = value; }

    public bool IsInWorld { get => isInWorld; set => Change(ref isInWorld, value); }

    /// <summary>Whether pointers reach anything on it.</summary>
    public bool TakesPointers { get; set; } = true;

    public UIRect Rect => Object.Rect ?? Object.Add<UIRect>();

    /// <summary>Window points a unit.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>What is seen on it, in the order in which it is drawn: the last one lies on top.</summary>
    public Items<Graphic> Graphics => new(Mesh.Graphics);

    /// <summary>Whether it draws itself; else the canvas above does.</summary>
    internal bool IsRoot => Above(Object) == this;

    internal CanvasMesh Mesh { get; }

    /// <summary>The canvas that draws an object; null where there is none.</summary>
    public static Canvas? Above(SceneObject thing)
    {
        Canvas? top = null;
        for (var at = thing; at is not null; at = at.Parent)
            top = at.Rect?.Canvas ?? top;
        return top;
    }

    /// <summary>A point of the window, counted from its lower left, in the canvas's own space.</summary>
    public Vector2 FromScreen(Vector2 point) => isInWorld ? PointOn(Object, point) : Rect.Rect.Min + point / Scale;

    /// <summary>
    /// A point of the window in the own space of one of its elements. In the world each element stands in a plane of its own.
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

    /// <summary>Whether a pointer at a point of the window touches a graphic. Masks do not count in the world.</summary>
    public bool Catches(Graphic graphic, Vector2 point) => isInWorld
        ? graphic.IsTarget && Mesh.IsReachable(graphic, Vector2.Zero) && graphic.Contains(PointOn(graphic.Object, point))
        : Touches(graphic, FromScreen(point));

    /// <summary>A point of a screen canvas's own space in the window, counted from its lower left.</summary>
    public Vector2 ToScreen(Vector2 point) => (point - Rect.Rect.Min) * Scale;

    /// <summary>
    /// Whether a pointer at a point of the canvas's own space touches a graphic: it is a target, no group above lets pointers
    /// through, and the point lies on it and inside all masks above.
    /// </summary>
    public bool Touches(Graphic graphic, Vector2 point)
    {
        if (!graphic.IsTarget || !Mesh.IsReachable(graphic, point))
            return false;
        return graphic.Contains(CanvasRays.InPlaneOf(graphic.Object, Object.ToWorld(new Vector3(point, 0))));
    }

    /// <summary>
    /// How much of a graphic masks and groups let through at a point of the canvas's own space, 0 to 1.
    /// </summary>
    public float SeenAt(Graphic graphic, Vector2 point) => Mesh.SeenAt(graphic, point);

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

    /// <summary>Takes its size from the window.</summary>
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
