using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>A vertex of a graphic's triangles, as mesh effects see it.</summary>
public struct UIVertex
{
    public Vector3 Position;
    public Vector3 Normal;
    public Vector4 Tangent;
    public ColourBytes Colour;
    public Vector2 Uv0;
    public Vector2 Uv1;
    public Vector2 Uv2;
    public Vector2 Uv3;
}

/// <summary>A colour in the format of vertices.</summary>
public readonly record struct ColourBytes(byte R, byte G, byte B, byte A)
{
    public static implicit operator ColourBytes(Colour colour) => Of(colour.Packed);

    public static implicit operator Colour(ColourBytes bytes) => Colour.FromBytes(bytes.R, bytes.G, bytes.B, bytes.A);

    internal uint Packed => R | (uint)G << 8 | (uint)B << 16 | (uint)A << 24;

    internal static ColourBytes Of(uint packed) =>
        new((byte)packed, (byte)(packed >> 8), (byte)(packed >> 16), (byte)(packed >> 24));
}

/// <summary>
/// A vertex in the format of the shader. Uv is the texture coordinate, or for skins the offset from the middle and half the size.
/// Info has, from its lowest bit: 4 bits for what it shows, 4 for the tone, 12 for the look, 12 for the clip area.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
struct Corner(float x, float y, float u, float v, uint colour, uint info)
{
    public Vector3 Position = new(x, y, 0);
    public Vector4 Uv = new(u, v, 0, 0);
    public uint Colour = colour;
    public uint Info = info;

    public readonly Source Source => (Source)(Info & 15);

    public static Corner Lerp(in Corner a, in Corner b, float t) => a with
    {
        Position = Vector3.Lerp(a.Position, b.Position, t),
        Uv = Vector4.Lerp(a.Uv, b.Uv, t),
    };
}

/// <summary>
/// The kind of a vertex: a plain colour, a glyph, a skin or a picture. The numbers from Picture on are those of the textures.
/// </summary>
enum Source : uint { Plain, Glyph, Skin, Picture }

/// <summary>
/// The triangles of one graphic while they are built, in its own space. The mesh knows the positions of whole pixels, so that
/// edges and glyphs are sharp.
/// </summary>
public sealed class UIMesh
{
    Corner[] corners = new Corner[256];
    int count;
    uint info;
    Matrix4x4 toCanvas;
    Vector2 pixelScale;
    Vector2 pixelShift;

    internal UIMesh()
    {
    }

    /// <summary>The number of pixels per unit of the graphic's own space, without its rotation and animation.</summary>
    public float PixelsPerUnit { get; private set; }

    /// <summary>
    /// Whether the mesh can be aligned to whole pixels: it is neither rotated nor being scaled by an animation.
    /// </summary>
    public bool IsSharp { get; private set; }

    /// <summary>The vertices so far, four for each quad.</summary>
    internal ReadOnlySpan<Corner> Corners => corners.AsSpan(0, count);

    internal Looks Looks { get; private set; } = null!;

    internal void Begin(Graphic graphic, in Matrix4x4 toCanvas, Vector2 canvasOrigin, float pixels, Looks looks)
    {
        count = 0;
        Looks = looks;
        this.toCanvas = toCanvas;
        bool isUpright = toCanvas is { M12: 0, M13: 0, M21: 0, M23: 0, M11: > 0, M22: > 0 };
        float scale = isUpright ? toCanvas.M11 : new Vector3(toCanvas.M11, toCanvas.M12, toCanvas.M13).Length();
        IsSharp = isUpright && pixels > 0
            && MathF.Abs(toCanvas.M11 - toCanvas.M22) < 1e-4f && MathF.Abs(Settled(scale) - scale) < 1e-3f;
        PixelsPerUnit = pixels < 0 ? -pixels : MathF.Max(pixels, 0.01f) * Settled(scale);
        pixelScale = IsSharp ? new Vector2(toCanvas.M11, toCanvas.M22) * pixels : new Vector2(PixelsPerUnit);
        pixelShift = IsSharp ? (new Vector2(toCanvas.M41, toCanvas.M42) - canvasOrigin) * pixels : Vector2.Zero;
        info = 0;
        if (graphic.Material is { } material)
        {
            info = (uint)material.Tone << 4;
            if (material.Tone >= Tone.Blur)
                info |= (uint)looks.Find(material) << 8;
        }
    }

    /// <summary>Sets the tone of everything that is added from now on.</summary>
    internal void SetTone(Tone tone) => info = info & ~0xF0u | (uint)tone << 4;

    /// <summary>
    /// The scale for which the mesh is made sharp. A page that opens with an animation keeps its glyphs while it grows.
    /// </summary>
    static float Settled(float scale) =>
        scale is > 0.8f and < 1.25f ? 1 : scale <= 0.01f ? 1 : MathF.Pow(2, MathF.Round(MathF.Log2(scale) * 4) / 4);

    /// <summary>The position of a point in pixels, relative to some whole one.</summary>
    internal Vector2 ToPixels(Vector2 point) => point * pixelScale + pixelShift;

    internal Vector2 FromPixels(Vector2 pixels) => (pixels - pixelShift) / pixelScale;

    /// <summary>Moves the edges of a rectangle to whole pixels.</summary>
    public Rect Snap(Rect rect)
    {
        if (!IsSharp)
            return rect;
        var (min, max) = (ToPixels(rect.Min), ToPixels(rect.Max));
        return Rect.Between(FromPixels(Round(min)), FromPixels(Round(max)));

        static Vector2 Round(Vector2 pixels) => new(MathF.Floor(pixels.X + 0.5f), MathF.Floor(pixels.Y + 0.5f));
    }

    /// <summary>Adds a rectangle in one colour.</summary>
    public void AddQuad(Rect place, Colour colour) => Add(place, default, colour.Packed, Source.Plain);

    /// <summary>Adds a rectangle with a part of the graphic's texture, given as fractions from its upper left: y down.</summary>
    public void AddQuad(Rect place, Rect part, Colour colour) => Add(place, part, colour.Packed, Source.Picture);

    /// <summary>Adds a triangle with the graphic's texture, or with colours alone if it has none.</summary>
    public void AddTriangle(in UIVertex a, in UIVertex b, in UIVertex c, bool hasTexture = true)
    {
        uint own = info | (uint)(hasTexture ? Source.Picture : Source.Plain);
        var to = Take(4);
        to[0] = Compact(a, own);
        to[1] = Compact(b, own);
        to[2] = to[3] = Compact(c, own);
    }

    /// <summary>Adds a quad, with its four vertices in a ring.</summary>
    public void AddQuad(ReadOnlySpan<UIVertex> quad, bool hasTexture = true)
    {
        uint own = info | (uint)(hasTexture ? Source.Picture : Source.Plain);
        var to = Take(4);
        for (int i = 0; i < 4; i++)
            to[i] = Compact(quad[i], own);
    }

    internal void AddGlyph(Rect place, Rect part, uint colour) => Add(place, part, colour, Source.Glyph);

    /// <summary>Adds a rectangle whose shape and colours the shader computes from a look, with a margin for its shadow.</summary>
    internal void AddSkin(Rect rect, float margin, int look, uint colour, bool isTurned = false)
    {
        var half = rect.Size / 2;
        var to = Take(4);
        uint own = info & 0xF0 | (uint)Source.Skin | (uint)look << 8;
        for (int i = 0; i < 4; i++)
        {
            var side = new Vector2(i < 2 ? -1 : 1, i is 0 or 3 ? -1 : 1);
            var offset = side * (half + new Vector2(margin));
            var place = isTurned ? new Vector2(offset.X - offset.Y, offset.X + offset.Y) * MathF.Sqrt(0.5f) : offset;
            to[i] = new Corner
            {
                Position = new Vector3(rect.Center + place, 0),
                Uv = new Vector4(offset, half.X, half.Y),
                Colour = colour,
                Info = own,
            };
        }
    }

    void Add(Rect place, Rect part, uint colour, Source source)
    {
        var to = Take(4);
        uint own = info | (uint)source;
        to[0] = new Corner(place.X, place.Y, part.X, part.Top, colour, own);
        to[1] = new Corner(place.X, place.Top, part.X, part.Y, colour, own);
        to[2] = new Corner(place.Right, place.Top, part.Right, part.Y, colour, own);
        to[3] = new Corner(place.Right, place.Y, part.Right, part.Top, colour, own);
    }

    /// <summary>Adds a convex shape, as a fan of quads.</summary>
    internal void AddPolygon(ReadOnlySpan<Corner> shape)
    {
        for (int i = 1; i + 1 < shape.Length; i += 2)
        {
            var to = Take(4);
            to[0] = shape[0];
            to[1] = shape[i];
            to[2] = shape[i + 1];
            to[3] = shape[int.Min(i + 2, shape.Length - 1)];
        }
    }

    /// <summary>Removes all vertices except the first ones.</summary>
    internal void CutTo(int corners) => count = corners;

    Span<Corner> Take(int more)
    {
        if (count + more > corners.Length)
            Array.Resize(ref corners, int.Max(count + more, corners.Length * 2));
        count += more;
        return corners.AsSpan(count - more, more);
    }

    /// <summary>Copies all triangles into a list, with three vertices for each triangle and six for each quad.</summary>
    public void GetTriangles(List<UIVertex> list)
    {
        list.Clear();
        for (int i = 0; i < count; i += 4)
        {
            list.Add(Full(corners[i]));
            list.Add(Full(corners[i + 1]));
            list.Add(Full(corners[i + 2]));
            if (corners[i + 2].Position == corners[i + 3].Position)
                continue;
            list.Add(Full(corners[i + 2]));
            list.Add(Full(corners[i + 3]));
            list.Add(Full(corners[i]));
        }
    }

    /// <summary>Replaces all triangles by those of a list. Their textures stay the same.</summary>
    public void SetTriangles(List<UIVertex> list)
    {
        uint own = count > 0 ? corners[0].Info : info;
        count = 0;
        for (int i = 0; i + 3 <= list.Count;)
        {
            bool isQuad = i + 6 <= list.Count
                && list[i + 3].Position == list[i + 2].Position && list[i + 5].Position == list[i].Position;
            var to = Take(4);
            to[0] = Compact(list[i], own);
            to[1] = Compact(list[i + 1], own);
            to[2] = Compact(list[i + 2], own);
            to[3] = isQuad ? Compact(list[i + 4], own) : to[2];
            i += isQuad ? 6 : 3;
        }
    }

    static UIVertex Full(in Corner corner) => new()
    {
        Position = corner.Position,
        Colour = ColourBytes.Of(corner.Colour),
        Uv0 = new Vector2(corner.Uv.X, corner.Uv.Y),
        Uv1 = new Vector2(corner.Uv.Z, corner.Uv.W),
    };

    Corner Compact(in UIVertex vertex, uint own)
    {
        var corner = new Corner
        {
            Position = vertex.Position,
            Uv = new Vector4(vertex.Uv0, vertex.Uv1.X, vertex.Uv1.Y),
            Colour = vertex.Colour.Packed,
            Info = own,
        };
        var tone = (Tone)(own >> 4 & 15);
        if (tone is not (Tone.TextShadow or Tone.TextGlow))
            return corner;
        corner.Uv.Z = PackPlace(vertex.Tangent.X, vertex.Tangent.Y);
        corner.Uv.W = PackPlace(vertex.Tangent.Z, vertex.Tangent.W);
        if (tone == Tone.TextGlow)
        {
            var glow = new Look(new Vector4(vertex.Normal, vertex.Position.Z), default, new Vector4(vertex.Uv1, 0, 0), default);
            corner.Info = own & 0xFF | (uint)Looks.Find(glow) << 8;
        }
        corner.Position.Z = 0;
        return corner;
    }

    /// <summary>Packs two texture coordinates into one float, with a precision of 1/4096.</summary>
    static float PackPlace(float x, float y) => MathF.Round(x * 4095) * 4096 + MathF.Round(y * 4095);

    /// <summary>Transforms all vertices to the canvas's space.</summary>
    internal void Finish()
    {
        if (toCanvas is { M12: 0, M13: 0, M21: 0, M23: 0, M31: 0, M32: 0 })
        {
            var scale = new Vector3(toCanvas.M11, toCanvas.M22, toCanvas.M33);
            var shift = toCanvas.Translation;
            foreach (ref var corner in corners.AsSpan(0, count))
                corner.Position = corner.Position * scale + shift;
            return;
        }
        foreach (ref var corner in corners.AsSpan(0, count))
            corner.Position = Vector3.Transform(corner.Position, toCanvas);
    }
}
