using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The base of everything visible in the interface: texts, images, custom shapes. Its canvas asks it for its triangles when
/// something has changed. A type that overrides <see cref="OnEnabled"/> or <see cref="OnDisabled"/> calls the base.
/// </summary>
public abstract class Graphic : Component
{
    /// <summary>Controls that are lower can still be met by a finger: they take it from a little above and below, too.</summary>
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

    /// <summary>Whether pointers can hit it. Decorations let them through.</summary>
    public bool IsTarget { get => isTarget; set => isTarget = value; }

    /// <summary>What changes its colours on the way to the screen; null for a plain one.</summary>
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

    /// <summary>The canvas that shows it now; null while it is hidden.</summary>
    public Canvas? Canvas => Mesh.Canvas;

    /// <summary>Its place in the order in which its canvas draws: higher ones lie on top.</summary>
    public int Depth => Mesh.Depth;

    /// <summary>What its triangles show; null where they bring colours only.</summary>
    protected internal virtual Texture? MainTexture => null;

    internal GraphicMesh Mesh { get; } = new();

    /// <summary>Has its triangles built anew before the next drawing.</summary>
    public void MarkChanged()
    {
        if (Mesh.IsStale)
            return;
        Mesh.IsStale = true;
        Mesh.Canvas?.Mesh.MarkChanged(this);
    }

    /// <summary>Whether a pointer at a point of its own space touches it: its whole rectangle, or what a type says.</summary>
    public virtual bool Contains(Vector2 point)
    {
        var rect = Rect.Rect;
        if (rect.Contains(point))
            return true;
        float beyond = MathF.Abs(point.Y - rect.Center.Y);
        return beyond < LeastTouchHeight / 2 && point.X >= rect.X && point.X < rect.Right && Object.Get<Selectable>() is not null;
    }

    /// <summary>Writes its triangles, in its own space; none for a mere area that pointers find.</summary>
    protected internal virtual void Fill(UIMesh mesh)
    {
    }

    /// <summary>What its triangles may cover, in its own space: outside a mask they are not asked for.</summary>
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

/// <summary>Takes pointers without showing anything.</summary>
public sealed class HitArea : Graphic;

/// <summary>Changes the triangles of the graphic on its object each time they are built.</summary>
public abstract class MeshEffect : Component
{
    public abstract void Modify(UIMesh mesh);

    /// <summary>Has the graphic built anew, so that it passes through here again.</summary>
    public void Refresh() => Object?.Get<Graphic>()?.MarkChanged();

    protected internal override void OnEnabled() => Refresh();

    protected internal override void OnDisabled() => Refresh();
}
