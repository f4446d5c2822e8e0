using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// One image of a sprite: a part of a texture, in pixels from its upper left, and the number of pixels per unit.
/// </summary>
public readonly record struct SpritePicture(Texture Texture, int X, int Y, int Width, int Height, float Scale)
{
    /// <summary>A part of the image, in pixels from its upper left, as fractions of the texture.</summary>
    internal Rect Part(float x, float y, float width, float height) =>
        new((X + x) / Texture.Width, (Y + y) / Texture.Height, width / Texture.Width, height / Texture.Height);

    /// <summary>The whole image, in fractions of its texture.</summary>
    public Rect Whole => Part(0, 0, Width, Height);
}

/// <summary>The edges of a rectangle that keep their size when it is stretched; distances in units.</summary>
public readonly record struct Border(float Left, float Bottom, float Right, float Top)
{
    public bool IsNone => this == default;
}

/// <summary>
/// A named image for the interface, such as an icon, a frame or a portrait. It has an image for each of several sizes, so that it
/// is sharp at all of them.
/// </summary>
public sealed class Sprite(string name, Vector2 size, Border border = default) : Thing
{
    readonly List<SpritePicture> pictures = [];

    /// <summary>Creates a sprite that shows the whole of a texture.</summary>
    public Sprite(Texture texture, string name = "") : this(name, new Vector2(texture.Width, texture.Height)) =>
        Add(new SpritePicture(texture, 0, 0, texture.Width, texture.Height, 1));

    public string Name => name;

    /// <summary>The natural size in units.</summary>
    public Vector2 Size => size;

    /// <summary>The edges that keep their size when an image stretches the sprite.</summary>
    public Border Border => border;

    /// <summary>The images of the sprite, the smallest first.</summary>
    public IReadOnlyList<SpritePicture> Pictures => pictures;

    public void Add(in SpritePicture picture)
    {
        int at = 0;
        while (at < pictures.Count && pictures[at].Scale < picture.Scale)
            at++;
        pictures.Insert(at, picture);
    }

    /// <summary>The pixels of the largest image, as a copy.</summary>
    public Pixels ReadPixels()
    {
        var from = pictures[^1];
        var all = from.Texture.ReadPixels();
        var own = new Pixels(from.Width, from.Height);
        for (int y = 0; y < own.Height; y++)
            all.Row(from.Y + y).Slice(from.X * 4, own.Width * 4).CopyTo(own.Row(y));
        return own;
    }

    /// <summary>Starts loading, on a background thread, the image for a width in pixels.</summary>
    public void Prepare(float width) => At(width / size.X).Texture.Prepare();

    /// <summary>The image for a number of pixels per unit: the smallest that need not be enlarged.</summary>
    public SpritePicture At(float scale)
    {
        for (int i = 0; i < pictures.Count; i++)
        {
            if (pictures[i].Scale >= scale * 0.97f)
                return pictures[i];
        }
        return pictures[^1];
    }
}
