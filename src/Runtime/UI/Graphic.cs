using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The base of everything visible in the interface: texts, images, custom shapes. Its canvas asks it for its triangles when
/// something has changed. A type that overrides <see cref="OnEnabled"/> or <see cref="OnDisabled"/> calls the base.
/// </summary>
public abstract class Graphic : Component
{
    /// <summary>The height below which controls can still be touched with a finger a little above and below them.</summary>
    const float LeastTouchHeight = 56;

    [Setting] Colour colour = Colour.White;
    [Setting] bool isTarget = true;
    [Setting] UIMaterial? material;

    public virtual Colour Colour
    {
        get => colour;
        set
        {
            if (colour == value)
                return;
            colour = value;
            MarkChanged();
        }
    }

    /// <summary>Whether pointers can hit the graphic. They pass through decorations.</summary>
    public bool IsTarget { get => isTarget; set => isTarget = value; }

    /// <summary>The material that changes the graphic's colours; null for none.</summary>
    public UIMaterial? Material
    {
        get => material;
        set
        {
            if (material == value)
                return;
            material = value;
            MarkChanged();
        }
    }

    public UIRect Rect => Object.Rect ?? Object.Add<UIRect>();

    /// <summary>The canvas that currently shows the graphic; null while it is hidden.</summary>
    public Canvas? Canvas => Mesh.Canvas;

    /// <summary>The graphic's place in the drawing order of its canvas: higher ones are on top.</summary>
    public int Depth => Mesh.Depth;

    /// <summary>The texture of the triangles; null if they have only colours.</summary>
    protected internal virtual Texture? MainTexture => null;

    internal GraphicMesh Mesh { get; } = new();

    /// <summary>Marks the graphic's triangles for rebuilding before the next drawing.</summary>
    public void MarkChanged()
    {
        if (Mesh.IsStale)
            return;
        Mesh.IsStale = true;
        Mesh.Canvas?.Mesh.MarkChanged(this);
    }

    /// <summary>
    /// Whether a pointer at a point of the graphic's own space touches it. By default its whole rectangle counts.
    /// </summary>
    public virtual bool Contains(Vector2 point)
    {
        var rect = Rect.Rect;
        if (rect.Contains(point))
            return true;
        float beyond = MathF.Abs(point.Y - rect.Center.Y);
        return beyond < LeastTouchHeight / 2 && point.X >= rect.X && point.X < rect.Right && Object.Get<Selectable>() is not null;
    }

    /// <summary>Writes the graphic's triangles in its own space. An area that only receives pointers has none.</summary>
    protected internal virtual void Fill(UIMesh mesh)
    {
    }

    /// <summary>
    /// The area that the triangles can cover, in the graphic's own space. If it is outside a mask, they are not built.
    /// </summary>
    protected internal virtual Rect Reach
    {
        get
        {
            const float shadows = 40;
            var rect = Rect.Rect;
            return new Rect(rect.X - shadows, rect.Y - shadows, rect.Width + 2 * shadows, rect.Height + 2 * shadows);
        }
    }

    protected internal override void OnEnabled()
    {
        Rect.IsSeen = true;
        MarkChanged();
        Runtime.Canvas.Above(Object)?.Mesh.MarkOrder();
    }

    protected internal override void OnDisabled() => Mesh.Canvas?.Mesh.MarkOrder();
}

/// <summary>An invisible area that receives pointers.</summary>
public sealed class HitArea : Graphic
{
    /// <summary>Whether only the ellipse within the element's rectangle counts.</summary>
    [Setting] bool isRound;

    public override bool Contains(Vector2 point) => isRound
        ? ((point - Rect.Rect.Center) / Rect.Rect.Size).LengthSquared() <= 0.25f
        : base.Contains(point);
}

/// <summary>Modifies the triangles of the graphic on its object each time that they are built.</summary>
public abstract class MeshEffect : Component
{
    public abstract void Modify(UIMesh mesh);

    /// <summary>Marks the graphic for rebuilding, so that the effect is applied again.</summary>
    public void Refresh() => Object?.Get<Graphic>()?.MarkChanged();

    protected internal override void OnEnabled() => Refresh();

    protected internal override void OnDisabled() => Refresh();
}
