using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>The triangles of one graphic as its canvas keeps them, and where they stand there.</summary>
sealed class GraphicMesh
{
    /// <summary>The canvas that shows it now.</summary>
    public Canvas? Canvas;
    public int Depth;
    public int Pane;

    /// <summary>Whether no group above lets pointers through.</summary>
    public bool IsReachable;

    /// <summary>Whether its triangles must be rebuilt.</summary>
    public bool IsStale;

    /// <summary>Where pixels and glyphs lay when they were built, as a number that their canvas gives.</summary>
    public int PixelStamp;

    /// <summary>Whether it was left out because it lies outside its mask.</summary>
    public bool IsOutside;
    public Corner[] Corners = [];
    public int Count;
    public Texture? Texture;

    public Brush Brush;

    /// <summary>The index of its first vertex in the canvas's buffer.</summary>
    public int Start;
    public int Room;

    /// <summary>The number of its texture among those of its run.</summary>
    public uint TextureNumber;
}

/// <summary>
/// The shader variant that draws a run. In a software renderer every unused feature would cost time at each pixel.
/// </summary>
enum Brush
{
    /// <summary>Glyphs, skins and pictures in any order.</summary>
    Usual,

    /// <summary>Backgrounds: nothing but a picture or a colour, over much of the screen.</summary>
    Wide,

    /// <summary>Blurred and glowing things too.</summary>
    Soft,
}

/// <summary>A run of vertices that is one draw call, with its textures.</summary>
sealed class QuadRun
{
    /// <summary>More would save draws, but each costs time at every pixel where the processor draws.</summary>
    public const int MostTextures = 2;
    public readonly Texture?[] Textures = new Texture?[MostTextures];
    public int Start;
    public int End;

    public Brush Brush;

    /// <summary>The number that a texture has among those of this run; -1 when there is no room for another one.</summary>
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
/// All that a canvas draws: its graphics in order, their corners in one buffer, one draw a run. Only what has changed is built
/// again, and a canvas on which nothing moves costs no more than its draws.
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

    /// <summary>What is seen, from below to the top.</summary>
    public List<Graphic> Graphics
    {
        get
        {
            if (isOrderStale)
                Collect();
            return graphics;
        }
    }

    /// <summary>The same without what is known to lie outside its mask: all that a pointer can touch.</summary>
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

    /// <summary>Has the graphics collected anew, after some were added, removed or reordered.</summary>
    public void MarkOrder() => isOrderStale = true;

    public void MarkChanged(Graphic graphic) => changed.Add(graphic);

    /// <summary>
    /// Has everything built anew, and what is hidden now when it is seen again: pixels or glyphs lie elsewhere now.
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

    /// <summary>Builds what has changed since the last frame.</summary>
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

    /// <summary>Puts new corners where the old ones stood; where they need more room, all are arranged anew.</summary>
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
