using StbTrueTypeSharp;

namespace Orvo.Runtime;

/// <summary>One font file: its characters, their widths, and their images at any size.</summary>
sealed unsafe class FontFace
{
    readonly record struct Character(ushort Glyph, float Advance, bool IsKnown);

    readonly StbTrueType.stbtt_fontinfo font;
    readonly Character[]?[] pages = new Character[]?[0x110000 >> 8];
    readonly Dictionary<uint, float> pairs = [];
    readonly float unit;

    public FontFace(byte[] file, int number)
    {
        int start;
        fixed (byte* bytes = file)
            start = file.Length < 16 ? -1 : StbTrueType.stbtt_GetFontOffsetForIndex(bytes, 0); // the first of a collection
        font = (start < 0 ? null : StbTrueType.CreateFont(file, start)) ?? throw new InvalidDataException("No font file.");
        Number = number;
        unit = StbTrueType.stbtt_ScaleForMappingEmToPixels(font, 1);
        int ascent, descent, gap;
        StbTrueType.stbtt_GetFontVMetrics(font, &ascent, &descent, &gap);
        Ascent = ascent * unit;
        Descent = -descent * unit;
    }

    public int Number { get; }

    /// <summary>The distance from the baseline to the top, at size 1; <see cref="Descent"/> is that to the bottom.</summary>
    public float Ascent { get; }

    public float Descent { get; }

    /// <summary>The glyph of a character; 0 if the font has none.</summary>
    public ushort Find(int character) => Get(character).Glyph;

    /// <summary>The advance width of a character at size 1.</summary>
    public float Advance(int character) => Get(character).Advance;

    /// <summary>The kerning between two glyphs at size 1: how much closer they are.</summary>
    public float Kern(ushort left, ushort right)
    {
        uint pair = (uint)left << 16 | right;
        if (!pairs.TryGetValue(pair, out float kern))
            pairs[pair] = kern = StbTrueType.stbtt_GetGlyphKernAdvance(font, left, right) * unit;
        return kern;
    }

    Character Get(int character)
    {
        var page = pages[character >> 8] ??= new Character[256];
        ref var known = ref page[character & 255];
        if (!known.IsKnown)
        {
            int glyph = StbTrueType.stbtt_FindGlyphIndex(font, character), advance, bearing;
            StbTrueType.stbtt_GetGlyphHMetrics(font, glyph, &advance, &bearing);
            known = new Character((ushort)glyph, advance * unit, true);
        }
        return known;
    }

    /// <summary>The area of a glyph's image relative to its origin on the baseline, in pixels, y down.</summary>
    public (int X, int Y, int Width, int Height) Bounds(ushort glyph, float size, float shift)
    {
        int left, top, right, bottom;
        float scale = size * unit;
        StbTrueType.stbtt_GetGlyphBitmapBoxSubpixel(font, glyph, scale, scale, shift, 0, &left, &top, &right, &bottom);
        return (left, top, right - left, bottom - top);
    }

    public void Draw(ushort glyph, float size, float shift, Span<byte> pixels, int width, int height, int stride)
    {
        fixed (byte* to = pixels)
            StbTrueType.stbtt_MakeGlyphBitmapSubpixel(font, to, width, height, stride, size * unit, size * unit, shift, 0, glyph);
    }
}
