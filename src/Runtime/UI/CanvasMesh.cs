using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>The triangles of one graphic, and their place in its canvas.</summary>
sealed class GraphicMesh
{
    /// <summary>The canvas that currently shows the graphic.</summary>
    public Canvas? Canvas;
    public int Depth;
    public int Pane;

    /// <summary>Whether pointers can reach the graphic, because no group above lets them through.</summary>
    public bool IsReachable;

    /// <summary>Whether the triangles must be rebuilt.</summary>
    public bool IsStale;

    /// <summary>A number for the position of pixels and glyphs when the triangles were built, which the canvas assigns.</summary>
    public int PixelStamp;

    /// <summary>Whether the graphic was left out because it is outside its mask.</summary>
    public bool IsOutside;
    public Corner[] Corners = [];
    public int Count;
    public Texture? Texture;

    public Brush Brush;

    /// <summary>The index of its first vertex in the canvas's buffer.</summary>
    public int Start;
    public int Room;

    /// <summary>The index of the graphic's texture within its run.</summary>
    public uint TextureNumber;
}

/// <summary>The shader variants for a run. In a software renderer every unused feature would cost time at each pixel.</summary>
enum Brush
{
    /// <summary>Glyphs, skins and images in any order.</summary>
    Usual,

    /// <summary>Backgrounds: only an image or a colour, over much of the screen.</summary>
    Wide,

    /// <summary>Blurred and glowing elements too.</summary>
    Soft,
}

/// <summary>A range of vertices that is drawn in one call, with its textures.</summary>
sealed class QuadRun
{
    /// <summary>
    /// The most textures in a run. More would save draw calls, but each costs time at every pixel in a software renderer.
    /// </summary>
    public const int MostTextures = 2;
    public readonly Texture?[] Textures = new Texture?[MostTextures];
    public int Start;
    public int End;

    public Brush Brush;

    /// <summary>The index of a texture within this run; -1 if there is no room for another one.</summary>
    public int Find(Texture texture)
    {
        for (int i = 0; i < MostTextures; i++)
        {
            if (Textures[i] == texture)
                return i;
            if (Textures[i] is not null)
                continue;
            Textures[i] = texture;
            return i;
        }
        return -1;
    }
}

/// <summary>
/// Everything that a canvas draws: its graphics in order, their vertices in one buffer, with one draw call for each run. Only
/// changes are built again, and a canvas on which nothing moves costs no more than its draw calls.
/// </summary>
sealed class CanvasMesh(Canvas canvas) : IDisposable
{
    const int MostLookedAt = 256;

    readonly List<Graphic> graphics = [];
    readonly List<Graphic> inSight = [];
    readonly List<Graphic> changed = [];
    readonly List<Pane> panes = [];
    readonly List<QuadRun> runs = [];
    Corner[] corners = new Corner[1024];
    int count;
    int runCount;
    int pixelStamp;
    bool isOrderStale = true;
    bool isSightStale;
    bool isBufferStale;
    bool areCornersStale;
    bool arePanesStale;
    Vector4[] paneTexels = new Vector4[24];
    GpuBuffer? buffer;
    GpuBuffer? paneBuffer;
    GpuGeometry? geometry;
    Canvases.Program? device;

    /// <summary>The visible graphics, from the bottom to the top.</summary>
    public List<Graphic> Graphics
    {
        get
        {
            if (isOrderStale)
                Collect();
            return graphics;
        }
    }

    /// <summary>The visible graphics without those that are outside their mask: everything that a pointer can touch.</summary>
    public List<Graphic> InSight
    {
        get
        {
            if (isOrderStale || changed.Count > MostLookedAt || changed.Exists(static graphic => graphic.Mesh.IsOutside))
                return Graphics;
            if (!isSightStale)
                return inSight;
            isSightStale = false;
            inSight.Clear();
            foreach (var graphic in graphics)
            {
                if (!graphic.Mesh.IsOutside)
                    inSight.Add(graphic);
            }
            return inSight;
        }
    }

    float PixelsPerUnit => canvas.Scale * canvas.Stage.Parts.Get<Display>().Density;

    /// <summary>Requests that the graphics are collected again, after some were added, removed or reordered.</summary>
    public void MarkOrder() => isOrderStale = true;

    public void MarkChanged(Graphic graphic) => changed.Add(graphic);

    /// <summary>
    /// Marks everything for rebuilding, hidden graphics for the time when they are shown again, because the positions of pixels
    /// or glyphs have changed.
    /// </summary>
    public void MarkAll()
    {
        pixelStamp++;
        isOrderStale = true;
    }

    public bool IsReachable(Graphic graphic, Vector2 point) =>
        Graphics.Count > 0 && graphic.Mesh is { IsReachable: true } mesh
        && mesh.Canvas == canvas && panes[mesh.Pane].Contains(point);

    public float SeenAt(Graphic graphic, Vector2 point) =>
        Graphics.Count > 0 && graphic.Mesh.Canvas == canvas && panes[graphic.Mesh.Pane] is var pane && pane.Contains(point)
            ? pane.Alpha
            : 0;

    void Collect()
    {
        (isOrderStale, isSightStale) = (false, true);
        foreach (var graphic in graphics)
            graphic.Mesh.Canvas = null;
        graphics.Clear();
        changed.Clear(); // those that are still seen are entered again; in a minimised window nothing else would empty the list
        panes.Clear();
        panes.Add(Pane.Open);
        if (canvas.IsOn)
            Collect(canvas.Object, 0, true, canvas.Object.WorldToLocal);
        isBufferStale = true;
        arePanesStale = true;
    }

    void Collect(SceneObject thing, int pane, bool isReachable, in Matrix4x4 toCanvas)
    {
        int graphicsBefore = graphics.Count;
        foreach (var component in thing.ComponentSpan)
        {
            if (!component.IsOn)
                continue;
            if (component is Graphic graphic)
                graphics.Add(graphic);
            else if (component is CanvasGroup group)
            {
                if (group.Alpha <= 0)
                {
                    graphics.RemoveRange(graphicsBefore, graphics.Count - graphicsBefore);
                    return;
                }
                isReachable &= group.BlocksPointers;
                if (group.Alpha < 1)
                    pane = Add(panes[pane] with { Alpha = panes[pane].Alpha * group.Alpha });
            }
        }
        for (int i = graphicsBefore; i < graphics.Count; i++)
            Enter(graphics[i], i, pane, isReachable);
        if (thing.Rect?.Mask is { IsOn: true } mask)
            pane = Add(panes[pane].Clipped(mask, thing.LocalToWorld * toCanvas));
        foreach (var child in thing.ChildSpan)
        {
            if (child.IsActiveInHierarchy)
                Collect(child, pane, isReachable, toCanvas);
        }
    }

    void Enter(Graphic graphic, int depth, int pane, bool isReachable)
    {
        var mesh = graphic.Mesh;
        mesh.Canvas = canvas;
        mesh.Depth = depth;
        mesh.Pane = pane;
        mesh.IsReachable = isReachable;
        if (mesh.IsStale || mesh.IsOutside || mesh.PixelStamp != pixelStamp)
        {
            mesh.IsStale = true;
            changed.Add(graphic);
        }
    }

    int Add(in Pane pane)
    {
        if (panes.Count > Pane.Most)
        {
            canvas.Stage.Log.Once($"{canvas.Object.Path}: more than {Pane.Most} masks and groups.");
            return 0;
        }
        panes.Add(pane);
        return panes.Count - 1;
    }

    /// <summary>Rebuilds the graphics that have changed since the last frame.</summary>
    public void Refresh(UIMesh builder, Looks looks)
    {
        if (isOrderStale)
            Collect();
        if (changed.Count > 0)
            BuildChanged(builder, looks);
        if (isBufferStale)
            Arrange();
    }

    void BuildChanged(UIMesh builder, Looks looks)
    {
        var toCanvas = canvas.Object.WorldToLocal;
        var origin = canvas.Rect.Rect.Min;
        float pixels = canvas.IsInWorld ? -2 : PixelsPerUnit;
        for (int i = 0; i < changed.Count; i++)
        {
            var graphic = changed[i];
            var mesh = graphic.Mesh;
            if (!mesh.IsStale || mesh.Canvas != canvas || graphic.IsDestroyed)
                continue;
            mesh.IsStale = false;
            mesh.PixelStamp = pixelStamp;
            try
            {
                Build(graphic, graphic.Object.LocalToWorld * toCanvas, origin, pixels, builder, looks);
            }
            catch (Exception exception)
            {
                canvas.Stage.Log.Fault($"{graphic.Object.Path} ({graphic.GetType().Name})", exception);
                mesh.Count = 0;
            }
            Keep(mesh);
        }
        changed.Clear();
    }

    void Build(Graphic graphic, in Matrix4x4 place, Vector2 origin, float pixels, UIMesh builder, Looks looks)
    {
        var mesh = graphic.Mesh;
        mesh.Count = 0;
        bool isOutside = !Reaches(graphic.Reach, place, panes[mesh.Pane].Clip);
        isSightStale |= mesh.IsOutside != isOutside;
        mesh.IsOutside = isOutside;
        if (mesh.IsOutside || graphic.Colour.A <= 0)
            return;
        builder.Begin(graphic, place, origin, pixels, looks);
        graphic.Fill(builder);
        foreach (var component in graphic.Object.ComponentSpan)
        {
            if (component is MeshEffect { IsOn: true } effect)
                effect.Modify(builder);
        }
        builder.Finish();
        var built = builder.Corners;
        if (mesh.Corners.Length < built.Length)
            mesh.Corners = new Corner[built.Length <= 4 ? 4 : built.Length + 15 & ~15];
        built.CopyTo(mesh.Corners);
        mesh.Count = built.Length;
        var texture = graphic.MainTexture;
        var brush = graphic.Material is { Tone: >= Tone.Blur } ? Brush.Soft : IsWide(built) ? Brush.Wide : Brush.Usual;
        isBufferStale |= mesh.Texture != texture || mesh.Brush != brush;
        (mesh.Texture, mesh.Brush) = (texture, brush);
    }

    static bool IsWide(ReadOnlySpan<Corner> corners)
    {
        const float much = 200_000;
        if (corners.Length != 4 || corners[0].Source is Source.Glyph or Source.Skin)
            return false;
        var size = Vector3.Abs(corners[2].Position - corners[0].Position);
        return size.X * size.Y > much;
    }

    static bool Reaches(Rect rect, in Matrix4x4 place, Rect clip)
    {
        var min = Vector2.Transform(rect.Min, place);
        var max = Vector2.Transform(rect.Max, place);
        if (place.M12 != 0)
        {
            var middle = (min + max) / 2;
            float reach = Vector2.Distance(min, max) / 2;
            (min, max) = (middle - new Vector2(reach), middle + new Vector2(reach));
        }
        return clip.Overlaps(Rect.Between(Vector2.Min(min, max), Vector2.Max(min, max)));
    }

    /// <summary>
    /// Writes a graphic's new vertices over the old ones. If they need more room, all vertices are arranged again.
    /// </summary>
    void Keep(GraphicMesh mesh)
    {
        if (isBufferStale)
            return;
        if (mesh.Count + mesh.Room == 0) // it was not drawn, and is not now
            return;
        if (mesh.Count > mesh.Room)
        {
            isBufferStale = true;
            return;
        }
        Copy(mesh);
        areCornersStale = true;
    }

    void Copy(GraphicMesh mesh)
    {
        var to = corners.AsSpan(mesh.Start, mesh.Room);
        var from = mesh.Corners.AsSpan(0, mesh.Count);
        from.CopyTo(to);
        foreach (ref var corner in to[..mesh.Count])
            corner.Info += (uint)mesh.Pane << 20 | (corner.Source == Source.Picture ? mesh.TextureNumber : 0);
        to[mesh.Count..].Clear();
    }

    void Arrange()
    {
        isBufferStale = false;
        count = 0;
        runCount = 0;
        var run = NextRun(Brush.Usual);
        foreach (var graphic in graphics)
        {
            var mesh = graphic.Mesh;
            mesh.Start = count;
            mesh.Room = mesh.Count <= 4 ? mesh.Count : mesh.Count + 15 & ~15;
            if (mesh.Room == 0)
                continue;
            if (mesh.Brush != run.Brush)
            {
                run.End = mesh.Start;
                run = NextRun(mesh.Brush);
            }
            if (mesh.Texture is { } texture)
            {
                int number = run.Find(texture);
                if (number < 0)
                {
                    run.End = count;
                    run = NextRun(mesh.Brush);
                    number = run.Find(texture);
                }
                mesh.TextureNumber = (uint)number;
            }
            count += mesh.Room;
            if (count > corners.Length)
                Array.Resize(ref corners, int.Max(count, corners.Length * 2));
            Copy(mesh);
        }
        run.End = count;
        areCornersStale = true;
    }

    QuadRun NextRun(Brush brush)
    {
        if (runCount == runs.Count)
            runs.Add(new QuadRun());
        var run = runs[runCount++];
        Array.Clear(run.Textures);
        run.Start = count;
        run.Brush = brush;
        return run;
    }

    public void Draw(Canvases.Program program, in Matrix4x4 place)
    {
        if (count == 0)
            return;
        if (device != program)
            Dispose();
        device = program;
        program.GrowIndices(count / 4);
        buffer ??= program.Gpu.MakeBuffer(BufferKind.Vertices);
        paneBuffer ??= program.Gpu.MakeBuffer(BufferKind.Texels);
        geometry ??= program.Gpu.MakeGeometry(
            buffer, program.Indices, Unsafe.SizeOf<Corner>(),
            new VertexPart(0, 3, VertexKind.Float, 0), new VertexPart(1, 4, VertexKind.Float, 12),
            new VertexPart(2, 4, VertexKind.UnsignedByte, 28), new VertexPart(3, 4, VertexKind.UnsignedByte, 32));
        if (areCornersStale)
            buffer.Write<Corner>(corners.AsSpan(0, count));
        areCornersStale = false;
        SendPanes(paneBuffer);
        program.Place(place, canvas.IsInWorld ? 1 : PixelsPerUnit, paneBuffer);
        for (int i = 0; i < runCount; i++)
        {
            if (runs[i].End > runs[i].Start)
                program.Draw(runs[i], geometry);
        }
    }

    void SendPanes(GpuBuffer to)
    {
        if (!arePanesStale)
            return;
        arePanesStale = false;
        if (paneTexels.Length < panes.Count * 3)
            paneTexels = new Vector4[panes.Count * 6];
        for (int i = 0; i < panes.Count; i++)
        {
            var pane = panes[i];
            paneTexels[i * 3] = new Vector4(pane.Clip.X, pane.Clip.Y, pane.Clip.Right, pane.Clip.Top);
            paneTexels[i * 3 + 1] = new Vector4(pane.Round.X, pane.Round.Y, pane.Round.Right, pane.Round.Top);
            paneTexels[i * 3 + 2] = new Vector4(pane.Alpha, pane.Radius, 0, 0);
        }
        to.Write<Vector4>(paneTexels.AsSpan(0, panes.Count * 3));
    }

    public void Dispose()
    {
        geometry?.Dispose();
        buffer?.Dispose();
        paneBuffer?.Dispose();
        geometry = null;
        buffer = null;
        paneBuffer = null;
        areCornersStale = true;
        arePanesStale = true;
    }
}
