namespace Orvo.Runtime;

/// <summary>
/// The place of a glyph's image in the atlas, and its offset from the origin on the baseline; in pixels, y down.
/// </summary>
readonly record struct GlyphPicture(short X, short Y, short Width, short Height, short OffsetX, short OffsetY);

/// <summary>
/// A texture with the images of all glyphs on the screen, each in the sizes that are needed. When it is full, it starts again
/// with a larger size, and all texts are rebuilt.
/// </summary>
sealed class GlyphAtlas
{
    const int Largest = 4096;
    readonly Dictionary<ulong, GlyphPicture> known = [];
    byte[] pixels = new byte[1024 * 1024];
    GpuTexture? texture;
    Gpu? device;
    int x = 1;
    int y = 1;
    int row;
    int firstChanged;
    int lastChanged;

    public int Size { get; private set; } = 1024;

    /// <summary>Whether a glyph found no room, so that the atlas must be started again before the next drawing.</summary>
    public bool IsFull { get; private set; }

    /// <summary>Returns the image of a glyph, which is drawn into the atlas if necessary.</summary>
    /// <param name="face">The font that has the glyph.</param>
    /// <param name="glyph">The glyph's number in the font.</param>
    /// <param name="size">The font size in quarters of a pixel.</param>
    /// <param name="shift">The offset to the right of a whole pixel, in quarters.</param>
    public GlyphPicture Get(FontFace face, ushort glyph, int size, int shift)
    {
        ulong key = glyph | (ulong)size << 16 | (ulong)shift << 32 | (ulong)face.Number << 40;
        if (!known.TryGetValue(key, out var picture))
            picture = Add(key, face, glyph, size / 4f, shift / 4f);
        return picture;
    }

    GlyphPicture Add(ulong key, FontFace face, ushort glyph, float size, float shift)
    {
        var (left, top, width, height) = face.Bounds(glyph, size, shift);
        if (width <= 0 || height <= 0 || width > Size - 2 || height > Size - 2)
            return known[key] = default;
        if (x + width + 1 > Size)
        {
            x = 1;
            y += row + 1;
            row = 0;
        }
        if (y + height + 1 > Size)
        {
            IsFull = true;
            return default;
        }
        face.Draw(glyph, size, shift, pixels.AsSpan(y * Size + x), width, height, Size);
        firstChanged = int.Min(firstChanged, y);
        lastChanged = int.Max(lastChanged, y + height);
        var picture = new GlyphPicture((short)x, (short)y, (short)width, (short)height, (short)left, (short)top);
        x += width + 1;
        row = int.Max(row, height);
        return known[key] = picture;
    }

    public void StartAgain()
    {
        known.Clear();
        if (Size < Largest)
        {
            Size *= 2;
            pixels = new byte[Size * Size];
        }
        else
        {
            Array.Clear(pixels);
        }
        (x, y, row) = (1, 1, 0);
        (firstChanged, lastChanged) = (0, Size);
        IsFull = false;
    }

    /// <summary>Returns the device's texture, updated with all new glyphs.</summary>
    public GpuTexture OnGpu(Gpu gpu)
    {
        if (texture is null || device != gpu || texture.Width != Size)
        {
            texture?.Dispose();
            device = gpu;
            texture = gpu.MakeTexture(Size, Size, PixelKind.Alpha8, TextureUse.Smooth);
            (firstChanged, lastChanged) = (0, Size);
        }
        if (lastChanged > firstChanged)
        {
            int rows = lastChanged - firstChanged;
            texture.Write(pixels.AsSpan(firstChanged * Size, rows * Size), 0, firstChanged, Size, rows);
            (firstChanged, lastChanged) = (Size, 0);
        }
        return texture;
    }
}
