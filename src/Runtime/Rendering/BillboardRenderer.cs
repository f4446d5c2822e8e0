using System.Numerics;

namespace Orvo.Runtime;

/// <summary>One image of a <see cref="BillboardRenderer"/>. An image with a radius of 0 is not drawn.</summary>
public struct Billboard
{
    /// <summary>The middle of the image, relative to the renderer's object.</summary>
    public Vector3 Place;

    /// <summary>Half the width of the image.</summary>
    public float Radius;

    /// <summary>
    /// How much nearer to the camera the image is drawn. It stays over its place, but in front of low objects there.
    /// </summary>
    public float Nearer;

    /// <summary>The index of the sprite's picture, from the left.</summary>
    public int Cell;

    /// <summary>The image's colours at its upper and lower edge.</summary>
    public Colour Top, Bottom;
}

/// <summary>
/// Draws many images that face the camera, such as clouds, from far to near in one draw call. Code may move them, but only a
/// little, because they are sorted again only when the camera turns.
/// </summary>
public sealed class BillboardRenderer : Renderer
{
    /// <summary>The cosine of the angle by which the camera may turn before the images are sorted again.</summary>
    const float SameDirection = 0.999f;

    [Setting] Sprite? sprite;

    /// <summary>The number of pictures in the sprite, side by side.</summary>
    [Setting] int cells = 1;

    Billboard[] items = [];
    int[] order = [];
    float[] nearness = [];
    Vector3 sortedFor;
    Box bounds;

    public int Cells => cells;

    /// <summary>
    /// Whether the images lie on the ground, so that they hide nothing that stands there. From above they look the same.
    /// </summary>
    public bool LiesFlat { get; set; }

    public Span<Billboard> Items => items;

    /// <summary>Sets the images.</summary>
    /// <param name="all">The images. Their positions determine the order in which they are drawn.</param>
    /// <param name="within">The box that the images never leave, relative to the renderer's object.</param>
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
