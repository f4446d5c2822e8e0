using System.Numerics;
using Silk.NET.OpenGL;

namespace Orvo.Runtime;

/// <summary>The graphics device for OpenGL 3.3 core. OpenGL counts rows from the bottom; only this class converts them.</summary>
sealed unsafe class GlGpu : Gpu
{
    /// <summary>The texture unit in which textures are created and written, so that no bound texture is displaced.</summary>
    public const TextureUnit Workbench = TextureUnit.Texture15;

    readonly GL gl;
    readonly GlScreen screen;
    GlTarget target;
    DrawState state;
    uint usedShader;
    uint usedGeometry;

    public GlGpu(GL gl, int width, int height)
    {
        this.gl = gl;
        target = screen = new GlScreen(gl, width, height);
        IsSoftware = gl.GetStringS(StringName.Renderer) is { } name
            && (name.Contains("llvmpipe") || name.Contains("softpipe")
                || name.Contains("SwiftShader") || name.Contains("GDI Generic"));
        gl.FrontFace(FrontFaceDirection.CW);
        gl.PixelStore(PixelStoreParameter.UnpackAlignment, 1);
        gl.PixelStore(PixelStoreParameter.PackAlignment, 1);
        gl.PolygonOffset(1.5f, 2);
        gl.DepthMask(false);
    }

    public override GpuTarget Screen => screen;
    public override bool IsSoftware { get; }

    /// <summary>Adjusts the screen target to a new window size.</summary>
    public void Resize(int width, int height) => screen.Resize(width, height);

    public override GpuTexture MakeTexture(int width, int height, PixelKind kind, TextureUse use) =>
        new GlTexture(gl, width, height, kind, use);

    public override GpuTarget MakeTarget(int width, int height, int samples) =>
        new GlPicture(gl, width, height, samples);

    public override GpuTarget MakeShadowMap(int size) => new GlShadowMap(gl, size);

    public override GpuBuffer MakeBuffer(BufferKind kind) => new GlBuffer(gl, kind);

    public override GpuGeometry MakeGeometry(GpuBuffer vertices, GpuBuffer? indices, int stride, params VertexPart[] parts)
    {
        usedGeometry = 0;
        return new GlGeometry(gl, (GlBuffer)vertices, (GlBuffer?)indices, stride, parts);
    }

    public override GpuShader MakeShader(string name, string vertex, string fragment)
    {
        usedShader = 0;
        return new GlShader(gl, name, vertex, fragment);
    }

    public override void DrawTo(GpuTarget to)
    {
        target = (GlTarget)to;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.Id);
        gl.Viewport(0, 0, (uint)to.Width, (uint)to.Height);
        SetClip(null);
    }

    public override void SetViewport(int x, int y, int width, int height) =>
        gl.Viewport(x, target.Height - y - height, (uint)width, (uint)height);

    public override void SetClip(PixelRect? clip)
    {
        if (clip is not { } c)
        {
            gl.Disable(EnableCap.ScissorTest);
            return;
        }
        gl.Enable(EnableCap.ScissorTest);
        gl.Scissor(c.X, target.Height - c.Y - c.Height, (uint)int.Max(0, c.Width), (uint)int.Max(0, c.Height));
    }

    public override void Clear(Colour? colour, bool depth)
    {
        ClearBufferMask mask = 0;
        if (colour is { } c)
        {
            gl.ClearColor(c.R, c.G, c.B, c.A);
            mask |= ClearBufferMask.ColorBufferBit;
        }
        if (depth)
        {
            gl.DepthMask(true);
            mask |= ClearBufferMask.DepthBufferBit;
        }
        gl.Clear(mask);
        gl.DepthMask(state.DepthWrite);
    }

    public override void SetState(in DrawState wanted)
    {
        if (wanted == state)
            return;
        Switch(EnableCap.Blend, wanted.Blend != Blend.None);
        if (wanted.Blend != Blend.None
            && (wanted.Blend, wanted.IsPremultiplied) != (state.Blend, state.IsPremultiplied))
        {
            var over = wanted.IsPremultiplied ? BlendingFactor.One : BlendingFactor.SrcAlpha;
            var under = wanted.Blend == Blend.Add ? BlendingFactor.One : BlendingFactor.OneMinusSrcAlpha;
            gl.BlendFuncSeparate(over, under, BlendingFactor.One, BlendingFactor.OneMinusSrcAlpha);
        }
        Switch(EnableCap.DepthTest, wanted.DepthTest);
        gl.DepthMask(wanted.DepthWrite);
        gl.DepthFunc(wanted.DepthBehind ? DepthFunction.Greater : wanted.DepthEqual ? DepthFunction.Lequal : DepthFunction.Less);
        Switch(EnableCap.CullFace, wanted.Faces == Faces.Front);
        Switch(EnableCap.PolygonOffsetFill, wanted.Offset);
        state = wanted;
    }

    void Switch(EnableCap what, bool on)
    {
        if (on)
            gl.Enable(what);
        else
            gl.Disable(what);
    }

    public override void Use(GpuShader shader)
    {
        uint id = ((GlShader)shader).Id;
        if (id == usedShader)
            return;
        gl.UseProgram(usedShader = id);
    }

    public override void Bind(int unit, GpuTexture texture)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.Texture2D, ((GlTexture)texture).Id);
    }

    public override void Bind(int unit, GpuBuffer texels)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        gl.BindTexture(TextureTarget.TextureBuffer, ((GlBuffer)texels).View);
    }

    public override void BindUniforms(int place, GpuBuffer uniforms) =>
        gl.BindBufferBase(BufferTargetARB.UniformBuffer, (uint)place, ((GlBuffer)uniforms).Id);

    public override void Draw(GpuGeometry geometry, int first, int count, int copies, int baseCorner)
    {
        var shape = (GlGeometry)geometry;
        if (shape.Id != usedGeometry)
            gl.BindVertexArray(usedGeometry = shape.Id);
        if (shape.HasIndices)
            gl.DrawElementsInstancedBaseVertex(
                PrimitiveType.Triangles, (uint)count, DrawElementsType.UnsignedInt, (void*)(first * 4L), (uint)copies,
                baseCorner);
        else
            gl.DrawArraysInstanced(PrimitiveType.Triangles, first, (uint)count, (uint)copies);
        DrawCalls++;
        Triangles += (long)count / 3 * copies;
    }

    public override void Copy(GpuTarget from, GpuTarget to)
    {
        gl.Disable(EnableCap.ScissorTest);
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, ((GlTarget)from).Id);
        gl.BindFramebuffer(FramebufferTarget.DrawFramebuffer, ((GlTarget)to).Id);
        bool same = from.Width == to.Width && from.Height == to.Height;
        gl.BlitFramebuffer(
            0, 0, from.Width, from.Height, 0, 0, to.Width, to.Height,
            ClearBufferMask.ColorBufferBit, same ? BlitFramebufferFilter.Nearest : BlitFramebufferFilter.Linear);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, target.Id);
    }

    public override void Finish() => gl.Finish();

    public override void Dispose() => gl.Dispose();
}

sealed unsafe class GlTexture : GpuTexture
{
    readonly GL gl;
    readonly TextureUse use;

    public uint Id { get; }

    public GlTexture(GL gl, int width, int height, PixelKind kind, TextureUse use) : base(width, height, kind)
    {
        this.gl = gl;
        this.use = use;
        Id = gl.GenTexture();
        gl.ActiveTexture(GlGpu.Workbench);
        gl.BindTexture(TextureTarget.Texture2D, Id);
        var (inner, format, type) = Format(kind);
        gl.TexImage2D(TextureTarget.Texture2D, 0, inner, (uint)width, (uint)height, 0, format, type, null);
        var near = use.HasFlag(TextureUse.Smooth) ? GLEnum.Linear : GLEnum.Nearest;
        var far = use.HasFlag(TextureUse.Mipmaps) ? GLEnum.LinearMipmapLinear : near;
        var wrap = use.HasFlag(TextureUse.Repeat) ? GLEnum.Repeat : GLEnum.ClampToEdge;
        Set(TextureParameterName.TextureMagFilter, near);
        Set(TextureParameterName.TextureMinFilter, far);
        Set(TextureParameterName.TextureWrapS, wrap);
        Set(TextureParameterName.TextureWrapT, wrap);
        if (kind == PixelKind.Alpha8)
        {
            Set(TextureParameterName.TextureSwizzleR, GLEnum.One);
            Set(TextureParameterName.TextureSwizzleG, GLEnum.One);
            Set(TextureParameterName.TextureSwizzleB, GLEnum.One);
            Set(TextureParameterName.TextureSwizzleA, GLEnum.Red);
        }

        void Set(TextureParameterName name, GLEnum value) => gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
    }

    static (InternalFormat Inner, PixelFormat Format, PixelType Type) Format(PixelKind kind) => kind switch
    {
        PixelKind.Alpha8 => (InternalFormat.R8, PixelFormat.Red, PixelType.UnsignedByte),
        PixelKind.Rgba16F => (InternalFormat.Rgba16f, PixelFormat.Rgba, PixelType.HalfFloat),
        _ => (InternalFormat.Rgba8, PixelFormat.Rgba, PixelType.UnsignedByte),
    };

    public override void Write(ReadOnlySpan<byte> pixels, int x, int y, int width, int height)
    {
        var (_, format, type) = Format(Kind);
        gl.ActiveTexture(GlGpu.Workbench);
        gl.BindTexture(TextureTarget.Texture2D, Id);
        fixed (byte* data = pixels)
            gl.TexSubImage2D(TextureTarget.Texture2D, 0, x, y, (uint)width, (uint)height, format, type, data);
        if (use.HasFlag(TextureUse.Mipmaps))
            gl.GenerateMipmap(TextureTarget.Texture2D);
    }

    public override void Dispose() => gl.DeleteTexture(Id);
}

abstract unsafe class GlTarget(GL gl, uint id, int width, int height) : GpuTarget(width, height)
{
    public uint Id => id;

    public override byte[] Read()
    {
        int row = Width * 4;
        byte[] pixels = new byte[row * Height], turned = new byte[pixels.Length];
        gl.BindFramebuffer(FramebufferTarget.ReadFramebuffer, id);
        fixed (byte* data = pixels)
            gl.ReadPixels(0, 0, (uint)Width, (uint)Height, PixelFormat.Rgba, PixelType.UnsignedByte, data);
        for (int y = 0; y < Height; y++)
            pixels.AsSpan(y * row, row).CopyTo(turned.AsSpan((Height - 1 - y) * row));
        return turned;
    }

    public override void Dispose() => gl.DeleteFramebuffer(id);
}

sealed class GlScreen(GL gl, int width, int height) : GlTarget(gl, 0, width, height)
{
    public override GpuTexture? Texture => null;

    public void Resize(int width, int height) => (Width, Height) = (width, height);

    public override void Dispose()
    {
    }
}

sealed class GlPicture : GlTarget
{
    readonly GL gl;
    readonly GlTexture? texture;
    readonly uint colour;
    readonly uint depth;

    public GlPicture(GL gl, int width, int height, int samples) : base(gl, gl.GenFramebuffer(), width, height)
    {
        this.gl = gl;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Id);
        if (samples > 1)
        {
            colour = Store(InternalFormat.Rgba8, FramebufferAttachment.ColorAttachment0);
        }
        else
        {
            texture = new GlTexture(gl, width, height, PixelKind.Rgba8, TextureUse.Smooth) { StartsBelow = true };
            gl.FramebufferTexture2D(
                FramebufferTarget.Framebuffer, FramebufferAttachment.ColorAttachment0, TextureTarget.Texture2D, texture.Id, 0);
        }
        depth = Store(InternalFormat.DepthComponent24, FramebufferAttachment.DepthAttachment);

        uint Store(InternalFormat format, FramebufferAttachment attachment)
        {
            uint store = gl.GenRenderbuffer();
            gl.BindRenderbuffer(RenderbufferTarget.Renderbuffer, store);
            gl.RenderbufferStorageMultisample(
                RenderbufferTarget.Renderbuffer, samples > 1 ? (uint)samples : 0, format, (uint)width, (uint)height);
            gl.FramebufferRenderbuffer(FramebufferTarget.Framebuffer, attachment, RenderbufferTarget.Renderbuffer, store);
            return store;
        }
    }

    public override GpuTexture? Texture => texture;

    public override void Dispose()
    {
        texture?.Dispose();
        gl.DeleteRenderbuffer(colour);
        gl.DeleteRenderbuffer(depth);
        base.Dispose();
    }
}

sealed unsafe class GlShadowMap : GlTarget
{
    readonly GlDepth depth;

    public GlShadowMap(GL gl, int size) : base(gl, gl.GenFramebuffer(), size, size)
    {
        depth = new GlDepth(gl, size);
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, Id);
        gl.FramebufferTexture2D(
            FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, depth.Id, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }

    public override GpuTexture? Texture => depth.Texture;

    public override void Dispose()
    {
        depth.Texture.Dispose();
        base.Dispose();
    }

    readonly struct GlDepth
    {
        public GlTexture Texture { get; }
        public uint Id => Texture.Id;

        public GlDepth(GL gl, int size)
        {
            Texture = new GlTexture(gl, 1, 1, PixelKind.Rgba8, TextureUse.Smooth);
            gl.TexImage2D(
                TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, (uint)size, (uint)size, 0,
                PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
            Set(TextureParameterName.TextureCompareMode, GLEnum.CompareRefToTexture);
            Set(TextureParameterName.TextureCompareFunc, GLEnum.Lequal);
            Set(TextureParameterName.TextureWrapS, GLEnum.ClampToBorder);
            Set(TextureParameterName.TextureWrapT, GLEnum.ClampToBorder);
            float* border = stackalloc float[4] { 1, 1, 1, 1 };
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureBorderColor, border);

            void Set(TextureParameterName name, GLEnum value) => gl.TexParameter(TextureTarget.Texture2D, name, (int)value);
        }
    }
}

sealed unsafe class GlBuffer : GpuBuffer
{
    readonly GL gl;
    readonly BufferTargetARB target;
    readonly BufferKind kind;

    public uint Id { get; }

    /// <summary>The texture through which shaders read a buffer of texels.</summary>
    public uint View { get; }

    public GlBuffer(GL gl, BufferKind kind)
    {
        this.gl = gl;
        this.kind = kind;
        target = kind switch
        {
            BufferKind.Uniforms => BufferTargetARB.UniformBuffer,
            BufferKind.Texels => BufferTargetARB.TextureBuffer,
            _ => BufferTargetARB.CopyWriteBuffer, // corners and indices are bound by their geometry
        };
        Id = gl.GenBuffer();
        if (kind != BufferKind.Texels)
            return;
        gl.BindBuffer(target, Id);
        gl.BufferData(target, 64, null, BufferUsageARB.StreamDraw);
        View = gl.GenTexture();
        gl.ActiveTexture(GlGpu.Workbench);
        gl.BindTexture(TextureTarget.TextureBuffer, View);
        gl.TexBuffer(TextureTarget.TextureBuffer, SizedInternalFormat.Rgba32f, Id);
    }

    public override void Write(ReadOnlySpan<byte> bytes)
    {
        gl.BindBuffer(target, Id);
        fixed (byte* data = bytes)
            gl.BufferData(target, (nuint)bytes.Length, data, BufferUsageARB.StreamDraw);
    }

    public override void Reserve(int bytes)
    {
        gl.BindBuffer(target, Id);
        gl.BufferData(target, (nuint)bytes, null, BufferUsageARB.StaticDraw);
    }

    public override void WriteAt(int offset, ReadOnlySpan<byte> bytes)
    {
        gl.BindBuffer(target, Id);
        fixed (byte* data = bytes)
            gl.BufferSubData(target, offset, (nuint)bytes.Length, data);
    }

    public override void Dispose()
    {
        gl.DeleteBuffer(Id);
        if (kind == BufferKind.Texels)
            gl.DeleteTexture(View);
    }
}

sealed unsafe class GlGeometry : GpuGeometry
{
    readonly GL gl;

    public uint Id { get; }
    public bool HasIndices { get; }

    public GlGeometry(GL gl, GlBuffer vertices, GlBuffer? indices, int stride, VertexPart[] parts)
    {
        this.gl = gl;
        HasIndices = indices is not null;
        Id = gl.GenVertexArray();
        gl.BindVertexArray(Id);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, vertices.Id);
        if (indices is not null)
            gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, indices.Id);
        foreach (var part in parts)
        {
            var type = part.Kind switch
            {
                VertexKind.SignedByte => VertexAttribPointerType.Byte,
                VertexKind.UnsignedByte => VertexAttribPointerType.UnsignedByte,
                _ => VertexAttribPointerType.Float,
            };
            gl.EnableVertexAttribArray((uint)part.Location);
            gl.VertexAttribPointer(
                (uint)part.Location, part.Count, type, part.Kind != VertexKind.Float, (uint)stride, (void*)part.Offset);
        }
        gl.BindVertexArray(0);
    }

    public override void Dispose() => gl.DeleteVertexArray(Id);
}

sealed unsafe class GlShader : GpuShader
{
    readonly GL gl;

    public uint Id { get; }

    public GlShader(GL gl, string name, string vertex, string fragment)
    {
        this.gl = gl;
        Id = gl.CreateProgram();
        foreach (var (type, source) in new[] { (ShaderType.VertexShader, vertex), (ShaderType.FragmentShader, fragment) })
        {
            uint shader = gl.CreateShader(type);
            gl.ShaderSource(shader, "#version 330 core\n" + source);
            gl.CompileShader(shader);
            if (gl.GetShader(shader, ShaderParameterName.CompileStatus) == 0)
                throw new InvalidDataException($"{name} ({type}): {gl.GetShaderInfoLog(shader)}");
            gl.AttachShader(Id, shader);
            gl.DeleteShader(shader);
        }
        gl.LinkProgram(Id);
        if (gl.GetProgram(Id, ProgramPropertyARB.LinkStatus) == 0)
            throw new InvalidDataException($"{name}: {gl.GetProgramInfoLog(Id)}");
        uint frame = gl.GetUniformBlockIndex(Id, "Frame");
        if (frame != uint.MaxValue)
            gl.UniformBlockBinding(Id, frame, 0);
        gl.UseProgram(Id);
    }

    public override int Find(string uniform) => gl.GetUniformLocation(Id, uniform);

    public override void Set(int place, int value) => gl.Uniform1(place, value);

    public override void Set(int place, Vector4 value) => gl.Uniform4(place, value);

    public override void Set(int place, in Matrix4x4 value)
    {
        fixed (Matrix4x4* matrix = &value)
            gl.UniformMatrix4(place, 1, false, (float*)matrix);
    }

    public override void Dispose() => gl.DeleteProgram(Id);
}
