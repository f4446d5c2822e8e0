using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>All canvases of a stage, and their drawing.</summary>
public sealed class Canvases
{
    readonly ScenePicture picture = Stage.Current.Parts.Get<ScenePicture>();
    readonly List<Canvas> canvases = [];
    readonly UIMesh builder = new();
    readonly Looks looks = new();
    Program? program;

    /// <summary>The canvases from the bottom to the top, including those in the world.</summary>
    public Items<Canvas> All
    {
        get
        {
            Sort();
            return new Items<Canvas>(canvases);
        }
    }

    /// <summary>
    /// Returns the ray into the world for a window point, counted from the lower left. The camera that shows the canvases there
    /// sets this.
    /// </summary>
    public Func<Vector2, Ray?>? FindRay { get; set; }

    /// <summary>
    /// Draws all canvases into the current target, over everything else: first those in the world, then those of the screen.
    /// </summary>
    public void Draw(Gpu gpu)
    {
        if (picture.Eye is { } eye)
            DrawInWorld(gpu, eye.ViewProjection);
        Sort();
        var used = Begin(gpu);
        foreach (var canvas in canvases)
        {
            if (canvas.IsInWorld || !canvas.IsRoot)
                continue;
            var rect = canvas.Rect.Rect;
            var place = new Matrix4x4(
                2 / rect.Width, 0, 0, 0, 0, 2 / rect.Height, 0, 0, 0, 0, 0, 0,
                -1 - 2 * rect.X / rect.Width, -1 - 2 * rect.Y / rect.Height, 0, 1);
            canvas.Mesh.Draw(used, place);
        }
    }

    /// <summary>Draws the canvases in the world from the view of a camera. Nothing in the scene hides them.</summary>
    void DrawInWorld(Gpu gpu, in Matrix4x4 viewProjection)
    {
        Program? used = null;
        Sort();
        foreach (var canvas in canvases)
        {
            if (canvas.IsInWorld && canvas.IsRoot)
                canvas.Mesh.Draw(used ??= Begin(gpu), canvas.Object.LocalToWorld * viewProjection);
        }
    }

    /// <summary>Whether a point of the window lies on a control of a canvas in the world.</summary>
    internal bool HasControlInWorldAt(Vector2 point)
    {
        foreach (var canvas in canvases)
        {
            if (canvas is not { IsInWorld: true, TakesPointers: true, IsRoot: true })
                continue;
            foreach (var graphic in canvas.Mesh.InSight)
            {
                if (canvas.Catches(graphic, point) && Pointers.FindControl(graphic.Object) is not null)
                    return true;
            }
        }
        return false;
    }

    internal void Add(Canvas canvas) => canvases.Add(canvas);

    internal void Remove(Canvas canvas) => canvases.Remove(canvas);

    /// <summary>Sorts the canvases by their order, and then by the time at which they were added.</summary>
    void Sort()
    {
        for (int i = 1; i < canvases.Count; i++)
        {
            var canvas = canvases[i];
            int to = i;
            for (; to > 0 && canvases[to - 1].Order > canvas.Order; to--)
                canvases[to] = canvases[to - 1];
            canvases[to] = canvas;
        }
    }

    /// <summary>Rebuilds everything that has changed on all canvases, and prepares the device.</summary>
    Program Begin(Gpu gpu)
    {
        if (program is null || program.Gpu != gpu)
            program = new Program(gpu);
        if (canvases.Count == 0)
            return program;
        var atlas = canvases[0].Stage.Parts.Get<Fonts>().Atlas;
        Refresh();
        if (atlas.IsFull)
        {
            atlas.StartAgain();
            foreach (var canvas in canvases)
                canvas.Mesh.MarkAll();
            Refresh();
        }
        program.Begin(atlas, looks);
        return program;
    }

    void Refresh()
    {
        foreach (var canvas in canvases)
        {
            if (canvas.IsRoot)
                canvas.Mesh.Refresh(builder, looks);
        }
    }

    /// <summary>The interface's GPU resources: its shaders, its skins and materials, and the index buffer of quads.</summary>
    internal sealed class Program(Gpu gpu)
    {
        /// <summary>
        /// The shader variants. Those that every page needs are compiled at the start, because that takes time.
        /// </summary>
        readonly Painter?[] painters = [MakePainter(gpu, Brush.Usual), MakePainter(gpu, Brush.Wide), null];
        readonly GpuBuffer looks = gpu.MakeBuffer(BufferKind.Texels);
        Painter? used;
        int looksStamp;
        int quads;
        int atlasSize;
        Matrix4x4 place;
        float pixels;

        public Gpu Gpu => gpu;

        public GpuBuffer Indices { get; } = gpu.MakeBuffer(BufferKind.Indices);

        public void Begin(GlyphAtlas atlas, Looks all)
        {
            var glyphs = atlas.OnGpu(gpu);
            if (looksStamp != all.Stamp)
            {
                looksStamp = all.Stamp;
                looks.Write(all.All);
            }
            gpu.SetState(DrawState.Interface);
            gpu.Bind(Painter.GlyphUnit, glyphs);
            gpu.Bind(Painter.LookUnit, looks);
            atlasSize = atlas.Size;
            used = null;
        }

        /// <summary>Sets the transform and the clip areas for the next canvas.</summary>
        public void Place(in Matrix4x4 matrix, float pixelsPerUnit, GpuBuffer panes)
        {
            (place, pixels) = (matrix, pixelsPerUnit);
            gpu.Bind(Painter.PaneUnit, panes);
            used = null;
        }

        public void Draw(QuadRun run, GpuGeometry geometry)
        {
            var painter = painters[(int)run.Brush] ??= MakePainter(gpu, run.Brush);
            if (painter != used)
                painter.Use(place, new Vector4(pixels, atlasSize, 0, 0));
            used = painter;
            painter.BindPictures(run);
            gpu.Draw(geometry, run.Start / 4 * 6, (run.End - run.Start) / 4 * 6);
        }

        static Painter MakePainter(Gpu gpu, Brush brush) => new(gpu, $"#define {brush}\n");

        /// <summary>Extends the index buffer, which has two triangles for each quad.</summary>
        public void GrowIndices(int wanted)
        {
            if (wanted <= quads)
                return;
            quads = int.Max(wanted, int.Max(1024, quads * 2));
            var indices = new uint[quads * 6];
            for (uint quad = 0; quad < quads; quad++)
            {
                uint corner = quad * 4, at = quad * 6;
                (indices[at], indices[at + 1], indices[at + 2]) = (corner, corner + 1, corner + 2);
                (indices[at + 3], indices[at + 4], indices[at + 5]) = (corner + 2, corner + 3, corner);
            }
            Indices.Write(MemoryMarshal.AsBytes(indices.AsSpan()));
        }
    }

    /// <summary>One variant of the interface's shader.</summary>
    sealed class Painter
    {
        public const int GlyphUnit = 0;
        public const int LookUnit = 5;
        public const int PaneUnit = 6;
        const int PictureUnit = 1;

        readonly Gpu gpu;
        readonly GpuShader shader;
        readonly int matrix;
        readonly int scale;
        readonly int below;

        public Painter(Gpu gpu, string defines)
        {
            this.gpu = gpu;
            shader = gpu.MakeShader("interface", InterfaceShader.Vertex, defines + InterfaceShader.Fragment);
            gpu.Use(shader);
            shader.Set(shader.Find("uGlyphs"), GlyphUnit);
            for (int i = 0; i < QuadRun.MostTextures; i++)
                shader.Set(shader.Find($"uPicture{i}"), PictureUnit + i);
            shader.Set(shader.Find("uLooks"), LookUnit);
            shader.Set(shader.Find("uPanes"), PaneUnit);
            (matrix, scale, below) = (shader.Find("uMatrix"), shader.Find("uScale"), shader.Find("uBelow"));
        }

        public void Use(in Matrix4x4 place, Vector4 sizes)
        {
            gpu.Use(shader);
            shader.Set(matrix, place);
            shader.Set(scale, sizes);
        }

        public void BindPictures(QuadRun run)
        {
            Vector4 turned = default;
            for (int i = 0; i < QuadRun.MostTextures; i++)
            {
                if (run.Textures[i] is not { } texture)
                    break;
                var there = texture.OnGpu(gpu);
                turned[i] = there.StartsBelow ? 1 : 0;
                gpu.Bind(PictureUnit + i, there);
            }
            shader.Set(below, turned);
        }
    }
}
