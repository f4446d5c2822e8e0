using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Clips the elements below it to its rectangle, which can have round corners.</summary>
public sealed class Mask : Component
{
    [Setting] float radius;

    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            NoteMoved();
        }
    }

    protected internal override void OnEnabled()
    {
        var rect = Object.Rect ?? Object.Add<UIRect>();
        rect.Mask = this;
        rect.IsSeen = true;
        NoteMoved();
    }

    protected internal override void OnDisabled() => NoteMoved();

    internal void NoteMoved()
    {
        if (Object is not null)
            Canvas.Above(Object)?.Mesh.MarkOrder();
    }
}

/// <summary>The clip rectangle and alpha that all elements below one mask and group share, in the canvas's space.</summary>
readonly record struct Pane(float Alpha, Rect Clip, Rect Round, float Radius)
{
    const float Far = 1e6f;
    static readonly Rect everywhere = new(-Far, -Far, 2 * Far, 2 * Far);

    /// <summary>The most such areas in one canvas: as many as fit into a vertex's bits.</summary>
    public const int Most = 4095;

    public static readonly Pane Open = new(1, everywhere, everywhere, 0);

    public Pane Clipped(Mask mask, in Matrix4x4 toCanvas)
    {
        var rect = mask.Object.Rect!.Rect;
        var (a, b) = (Vector2.Transform(rect.Min, toCanvas), Vector2.Transform(rect.Max, toCanvas));
        var there = Runtime.Rect.Between(Vector2.Min(a, b), Vector2.Max(a, b));
        var clipped = this with { Clip = Clip.Intersect(there) };
        if (mask.Radius <= 0)
            return clipped;
        float scale = rect.Width > 0 ? there.Width / rect.Width : 1;
        return clipped with { Round = there, Radius = MathF.Min(mask.Radius * scale, MathF.Min(there.Width, there.Height) / 2) };
    }

    public bool Contains(Vector2 point)
    {
        if (!Clip.Contains(point))
            return false;
        var beyond = Vector2.Abs(point - Round.Center) - Round.Size / 2 + new Vector2(Radius);
        return Radius <= 0 || beyond.X <= 0 || beyond.Y <= 0 || beyond.Length() <= Radius;
    }
}
