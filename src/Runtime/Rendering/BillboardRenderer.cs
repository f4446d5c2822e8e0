using System.Numerics;

namespace Orvo.Runtime;

/// <summary>One picture of a <see cref="BillboardRenderer"/>. One without a size is left out.</summary>
public struct Billboard
{
    /// <summary>Its middle, below the renderer's object.</summary>
    public Vector3 Place;

    /// <summary>Half its width.</summary>
    public float Radius;

    /// <summary>How much nearer to the camera it is drawn: it stays over its place, but before low things there.</summary>
    public float Nearer;

    /// <summary>Which picture of the sprite it shows, from the left.</summary>
    public int Cell;

    /// <summary>Its colours at the upper and at the lower edge.</summary>
    public Colour Top, Bottom;
}

/// <summary>
/// Many pictures that face the camera, drawn from far to near in one draw call: clouds. Code moves them, but only a little:
/// they are sorted anew only when the camera turns.
/// </summary>
public sealed class BillboardRenderer : Renderer
{
    /// <summary>How far the camera may turn before they are sorted again, as a cosine.</summary>
    const float SameDirection = 0.999f;

    [Setting] Sprite? sprite;

    /// <summary>How many pictures the sprite holds, side by side.</summary>
    [Setting] int cells = 1;

    Billboard[] items = [];
    int[] order = [];
    float[] nearness = [];
    Vector3 sortedFor;
    Box bounds;

    public int Cells => cells;

    /// <summary>They look the same from above, but lie on the ground, so that they hide nothing that stands there.</summary>
    public bool LiesFlat { get; set; }

    public Span<Billboard> Items => items;

    /// <param name="all">Their places say in which order they are drawn.</param>
    /// <param name="within">The room that they never leave, below the renderer's object.</param>
    public void Set(Billboard[] all, Box within) =>
        (items, order, nearness, sortedFor, bounds) = (all, new int[all.Length], new float[all.Length], default, within);

    private protected override Vector4 Sphere => new(Object.ToWorld(bounds.Center), bounds.Extents.Length());

    private protected override void Draw(SheetPen pen)
    {
        if (sprite is null)
            return;
        if (Vector3.Dot(sortedFor, pen.Forward) < SameDirection)
            Sort(pen.Forward);
        int count = 0;
        foreach (ref readonly var item in Items)
            count += item.Radius > 0 ? 1 : 0;
        if (count == 0)
            return;

        var picture = sprite.Pictures[^1];
        var whole = picture.Whole;
        float cellWidth = whole.Width / cells, aspect = sprite.Size.Y * cells / sprite.Size.X;
        var corners = pen.AddQuads(SharedMaterial, picture.Texture, count);
        var up = LiesFlat ? Vector3.Cross(pen.Right, Vector3.UnitY) / MathF.Max(-pen.Forward.Y, 0.5f) : pen.Up;
        ref readonly var world = ref Object.LocalToWorld;
        foreach (int index in order)
        {
            ref readonly var item = ref items[index];
            if (item.Radius <= 0)
                continue;
            float halfHeight = item.Radius * aspect;
            var middle = pen.Lift(Vector3.Transform(item.Place, world), item.Nearer + (LiesFlat ? 0 : halfHeight));
            corners.WriteQuad(
                middle, pen.Right * item.Radius, up * halfHeight,
                item.Top.Packed, whole with { X = whole.X + item.Cell * cellWidth, Width = cellWidth });
            corners[2].Colour = corners[3].Colour = item.Bottom.Packed;
            corners = corners[4..];
        }
    }

    void Sort(Vector3 forward)
    {
        sortedFor = forward;
        for (int i = 0; i < items.Length; i++)
            (order[i], nearness[i]) = (i, -Vector3.Dot(Object.ToWorld(items[i].Place), forward));
        Array.Sort(nearness, order);
    }
}
