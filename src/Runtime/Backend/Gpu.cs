using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

public enum PixelKind
{
    /// <summary>Red, green, blue and alpha, one byte each.</summary>
    Rgba8,

    /// <summary>One byte of alpha with white as the colour, for glyphs and masks.</summary>
    Alpha8,

    /// <summary>Four half floats.</summary>
    Rgba16F,
}

[Flags]
public enum TextureUse { Sharp = 0, Smooth = 1, Repeat = 2, Mipmaps = 4 }

public enum BufferKind { Vertices, Indices, Uniforms, Texels }

public enum Blend { None, Alpha, Add }

public enum Faces { Both, Front }

/// <summary>A vertex attribute: its location in the shader, its type and number of components, and its offset.</summary>
public readonly record struct VertexPart(int Location, int Count, VertexKind Kind, int Offset);

public enum VertexKind { Float, SignedByte, UnsignedByte }

/// <summary>The blend, depth and culling state of the next draws.</summary>
public readonly record struct DrawState(
    Blend Blend = Blend.None, bool DepthTest = false, bool DepthWrite = false, Faces Faces = Faces.Both)
{
    public static readonly DrawState Solid = new(Blend.None, true, true, Faces.Front);
    public static readonly DrawState Interface = new(Blend.Alpha);

    /// <summary>Whether to push faces away from the light a little, for shadow maps.</summary>
    public bool Offset { get; init; }

    /// <summary>Whether fragments at exactly the stored depth pass too: for the sky, which lies behind everything.</summary>
    public bool DepthEqual { get; init; }

    /// <summary>Whether the shader's colours are already multiplied by their alpha.</summary>
    public bool IsPremultiplied { get; init; }

    /// <summary>Whether only fragments behind the stored depth pass: for silhouettes.</summary>
    public bool DepthBehind { get; init; }
}

/// <summary>
/// The graphics device, reduced to what the engine needs. Textures have their first row at the top of the image; viewports and
/// clip rectangles count pixels from the upper left.
/// </summary>
public abstract class Gpu : IDisposable
{
    /// <summary>The target that the window shows.</summary>
    public abstract GpuTarget Screen { get; }

    /// <summary>Whether this is a software renderer.</summary>
    public abstract bool IsSoftware { get; }

    /// <summary>The number of draw calls since the last <see cref="ResetCounters"/>.</summary>
    public int DrawCalls { get; protected set; }

    public long Triangles { get; protected set; }

    public abstract GpuTexture MakeTexture(int width, int height, PixelKind kind, TextureUse use = TextureUse.Smooth);

    /// <summary>
    /// Creates an image to draw into. With more than one sample it is antialiased and has no texture: copy it to a target that
    /// has one.
    /// </summary>
    public abstract GpuTarget MakeTarget(int width, int height, int samples = 1);

    /// <summary>Creates a depth image with which shaders compare, through a <c>sampler2DShadow</c>.</summary>
    public abstract GpuTarget MakeShadowMap(int size);

    public abstract GpuBuffer MakeBuffer(BufferKind kind);

    public abstract GpuGeometry MakeGeometry(GpuBuffer vertices, GpuBuffer? indices, int stride, params VertexPart[] parts);

    /// <summary>
    /// Compiles a shader, and adds the version line before its text. Throws with the shader's name and the driver's log.
    /// </summary>
    public abstract GpuShader MakeShader(string name, string vertex, string fragment);

    /// <summary>Makes a target the current one, with a viewport that covers it.</summary>
    public abstract void DrawTo(GpuTarget target);

    public abstract void SetViewport(int x, int y, int width, int height);

    /// <summary>Sets the scissor rectangle; null turns it off.</summary>
    public abstract void SetClip(PixelRect? clip);

    public abstract void Clear(Colour? colour, bool depth = true);

    public abstract void SetState(in DrawState state);

    public abstract void Use(GpuShader shader);

    public abstract void Bind(int unit, GpuTexture texture);

    /// <summary>Binds a buffer of texels to a texture unit, as vectors of four floats.</summary>
    public abstract void Bind(int unit, GpuBuffer texels);

    /// <summary>Binds a uniform buffer to a binding point.</summary>
    public abstract void BindUniforms(int place, GpuBuffer uniforms);

    /// <summary>Draws triangles: indexed if the geometry has indices, else from its vertices in order.</summary>
    public abstract void Draw(GpuGeometry geometry, int first, int count, int copies = 1, int baseCorner = 0);

    /// <summary>
    /// Copies the colours of one target into another; resolves antialiasing, and scales where the sizes differ.
    /// </summary>
    public abstract void Copy(GpuTarget from, GpuTarget to);

    /// <summary>Waits until everything is drawn, for measurements.</summary>
    public abstract void Finish();

    public void ResetCounters()
    {
        DrawCalls = 0;
        Triangles = 0;
    }

    public abstract void Dispose();
}

public readonly record struct PixelRect(int X, int Y, int Width, int Height);

public abstract class GpuTexture(int width, int height, PixelKind kind) : IDisposable
{
    public int Width { get; protected set; } = width;
    public int Height { get; protected set; } = height;
    public PixelKind Kind { get; } = kind;

    /// <summary>Whether the texture's first row is the bottom one, as in render targets.</summary>
    public bool StartsBelow { get; internal init; }

    /// <summary>Writes a block of pixels, rows from the top.</summary>
    public abstract void Write(ReadOnlySpan<byte> pixels, int x, int y, int width, int height);

    public void Write(ReadOnlySpan<byte> pixels) => Write(pixels, 0, 0, Width, Height);

    public abstract void Dispose();
}

public abstract class GpuTarget(int width, int height) : IDisposable
{
    public int Width { get; protected set; } = width;
    public int Height { get; protected set; } = height;

    /// <summary>The texture of the target, for shaders to read; null for the screen and antialiased targets.</summary>
    public abstract GpuTexture? Texture { get; }

    /// <summary>Reads all pixels, with four bytes each and rows from the top.</summary>
    public abstract byte[] Read();

    public abstract void Dispose();
}

public abstract class GpuBuffer : IDisposable
{
    /// <summary>Replaces the whole contents of the buffer.</summary>
    public abstract void Write(ReadOnlySpan<byte> bytes);

    public void Write<T>(ReadOnlySpan<T> items) where T : unmanaged => Write(MemoryMarshal.AsBytes(items));

    /// <summary>
    /// Replaces its contents by the first items of an array that is written every frame. The size is rounded up to whole blocks,
    /// because a driver reallocates whenever the size changes, which costs more than the copy.
    /// </summary>
    public void WriteFirst<T>(T[] items, int count) where T : unmanaged
    {
        int block = 16384 / Unsafe.SizeOf<T>();
        Write<T>(items.AsSpan(0, int.Min(items.Length, count / block * block + block)));
    }

    /// <summary>Makes room for a number of bytes and drops the old contents.</summary>
    public abstract void Reserve(int bytes);

    /// <summary>Overwrites a part of the buffer.</summary>
    public abstract void WriteAt(int offset, ReadOnlySpan<byte> bytes);

    public abstract void Dispose();
}

public abstract class GpuGeometry : IDisposable
{
    public abstract void Dispose();
}

/// <summary>A compiled shader. Uniforms are set while it is in use; setting one that it does not have is ignored.</summary>
public abstract class GpuShader : IDisposable
{
    /// <summary>A uniform's location; -1 if the shader does not have it.</summary>
    public abstract int Find(string uniform);

    public abstract void Set(int place, int value);

    public abstract void Set(int place, Vector4 value);

    public abstract void Set(int place, in Matrix4x4 value);

    public abstract void Dispose();
}
