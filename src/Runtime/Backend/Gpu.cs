using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

public enum PixelKind
{
    /// <summary>Red, green, blue, alpha, a byte each.</summary>
    Rgba8,

    /// <summary>One byte, read as white with that alpha: glyphs and masks.</summary>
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

    /// <summary>Pushes faces away from the light a little: for shadow maps.</summary>
    public bool Offset { get; init; }

    /// <summary>Whether fragments at exactly the stored depth pass too: for the sky, which lies behind everything.</summary>
    public bool DepthEqual { get; init; }

    /// <summary>Whether the shader gives colours that are multiplied by their alpha already.</summary>
    public bool IsPremultiplied { get; init; }

    /// <summary>Whether only fragments behind the stored depth pass: for silhouettes.</summary>
    public bool DepthBehind { get; init; }
}

/// <summary>
/// The graphics device, as small as the engine can do with. Textures have their first row at the top of the picture;
/// viewports and clip rectangles count pixels from the upper left.
/// </summary>
public abstract class Gpu : IDisposable
{
    /// <summary>What the window shows.</summary>
    public abstract GpuTarget Screen { get; }

    /// <summary>Whether this is a software renderer.</summary>
    public abstract bool IsSoftware { get; }

    /// <summary>Draws since the last <see cref="ResetCounters"/>.</summary>
    public int DrawCalls { get; protected set; }

    public long Triangles { get; protected set; }

    public abstract GpuTexture MakeTexture(int width, int height, PixelKind kind, TextureUse use = TextureUse.Smooth);

    /// <summary>
    /// A picture to draw into. With samples above one it is antialiased and has no texture: copy it to one that has.
    /// </summary>
    public abstract GpuTarget MakeTarget(int width, int height, int samples = 1);

    /// <summary>A depth picture that shaders compare with, read through a <c>sampler2DShadow</c>.</summary>
    public abstract GpuTarget MakeShadowMap(int size);

    public abstract GpuBuffer MakeBuffer(BufferKind kind);

    public abstract GpuGeometry MakeGeometry(GpuBuffer vertices, GpuBuffer? indices, int stride, params VertexPart[] parts);

    /// <summary>Compiles a shader, with the version line put before it. Throws with its name and the driver's log.</summary>
    public abstract GpuShader MakeShader(string name, string vertex, string fragment);

    /// <summary>Makes this the render target, with a viewport that covers it.</summary>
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

    /// <summary>Waits until all is drawn: for measuring.</summary>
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

    /// <summary>Whether its first row is the bottom one, as in render targets.</summary>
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

    /// <summary>What was drawn, for shaders to read; null for the screen and antialiased targets.</summary>
    public abstract GpuTexture? Texture { get; }

    /// <summary>Reads all colours back, four bytes a pixel, rows from the top.</summary>
    public abstract byte[] Read();

    public abstract void Dispose();
}

public abstract class GpuBuffer : IDisposable
{
    /// <summary>Replaces all that is in it.</summary>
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

    /// <summary>Makes room for so many bytes; what was in it is gone.</summary>
    public abstract void Reserve(int bytes);

    /// <summary>Writes over a part of what there is room for.</summary>
    public abstract void WriteAt(int offset, ReadOnlySpan<byte> bytes);

    public abstract void Dispose();
}

public abstract class GpuGeometry : IDisposable
{
    public abstract void Dispose();
}

/// <summary>A compiled shader. Uniforms are set while it is in use; one that it does not have is passed over.</summary>
public abstract class GpuShader : IDisposable
{
    /// <summary>A uniform's location; -1 if the shader does not have it.</summary>
    public abstract int Find(string uniform);

    public abstract void Set(int place, int value);

    public abstract void Set(int place, Vector4 value);

    public abstract void Set(int place, in Matrix4x4 value);

    public abstract void Dispose();
}
