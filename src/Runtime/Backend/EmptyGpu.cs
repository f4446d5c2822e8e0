using System.Numerics;

namespace Orvo.Runtime;

/// <summary>A graphics device that draws nothing, for programs without a picture.</summary>
public sealed class EmptyGpu(int width = 1280, int height = 720) : Gpu
{
    readonly Target screen = new(width, height);

    public override GpuTarget Screen => screen;
    public override bool IsSoftware => false;

    public override GpuTexture MakeTexture(int width, int height, PixelKind kind, TextureUse use) =>
        new Texture(width, height, kind);
    public override GpuTarget MakeTarget(int width, int height, int samples) => new Target(width, height);
    public override GpuTarget MakeShadowMap(int size) => new Target(size, size);
    public override GpuBuffer MakeBuffer(BufferKind kind) => new Buffer();
    public override GpuGeometry MakeGeometry(GpuBuffer vertices, GpuBuffer? indices, int stride, params VertexPart[] parts) =>
        new Geometry();
    public override GpuShader MakeShader(string name, string vertex, string fragment) => new Shader();

    public override void DrawTo(GpuTarget target) { }
    public override void SetViewport(int x, int y, int width, int height) { }
    public override void SetClip(PixelRect? clip) { }
    public override void Clear(Colour? colour, bool depth) { }
    public override void SetState(in DrawState state) { }
    public override void Use(GpuShader shader) { }
    public override void Bind(int unit, GpuTexture texture) { }
    public override void Bind(int unit, GpuBuffer texels) { }
    public override void BindUniforms(int place, GpuBuffer uniforms) { }
    public override void Copy(GpuTarget from, GpuTarget to) { }
    public override void Finish() { }
    public override void Dispose() { }

    public override void Draw(GpuGeometry geometry, int first, int count, int copies, int baseCorner)
    {
        DrawCalls++;
        Triangles += (long)count / 3 * copies;
    }

    sealed class Texture(int width, int height, PixelKind kind) : GpuTexture(width, height, kind)
    {
        public override void Write(ReadOnlySpan<byte> pixels, int x, int y, int width, int height) { }
        public override void Dispose() { }
    }

    sealed class Target(int width, int height) : GpuTarget(width, height)
    {
        readonly Texture texture = new(width, height, PixelKind.Rgba8);

        public override GpuTexture? Texture => texture;
        public override byte[] Read() => new byte[Width * Height * 4];
        public override void Dispose() { }
    }

    sealed class Buffer : GpuBuffer
    {
        public override void Write(ReadOnlySpan<byte> bytes) { }
        public override void Reserve(int bytes) { }
        public override void WriteAt(int offset, ReadOnlySpan<byte> bytes) { }
        public override void Dispose() { }
    }

    sealed class Geometry : GpuGeometry
    {
        public override void Dispose() { }
    }

    sealed class Shader : GpuShader
    {
        public override int Find(string uniform) => -1;
        public override void Set(int place, int value) { }
        public override void Set(int place, Vector4 value) { }
        public override void Set(int place, in Matrix4x4 value) { }
        public override void Dispose() { }
    }
}
