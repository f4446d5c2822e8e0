using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>A vertex of unlit geometry.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct SheetCorner(Vector3 place, Colour colour, Vector2 point)
{
    public Vector3 Place = place;
    public uint Colour = colour.Packed;

    /// <summary>The texture coordinates of the vertex, from the upper left.</summary>
    public Vector2 Point = point;
}

static class SheetCorners
{
    /// <summary>
    /// Fills in a quad, given by its middle and half its sides; the part of the texture counts from its upper left.
    /// </summary>
    public static void WriteQuad(this Span<SheetCorner> quad, Vector3 middle, Vector3 right, Vector3 up, uint colour, Rect part)
    {
        quad[0] = new SheetCorner { Place = middle - right + up, Colour = colour, Point = new Vector2(part.X, part.Y) };
        quad[1] = new SheetCorner { Place = middle + right + up, Colour = colour, Point = new Vector2(part.Right, part.Y) };
        quad[2] = new SheetCorner { Place = middle + right - up, Colour = colour, Point = new Vector2(part.Right, part.Top) };
        quad[3] = new SheetCorner { Place = middle - right - up, Colour = colour, Point = new Vector2(part.X, part.Top) };
    }
}

/// <summary>
/// Draws, in order, everything that cannot be instanced: sprites, lines, particles, unlit and transparent meshes. Renderers write
/// their vertices into it, and neighbours with the same material become one draw call.
/// </summary>
sealed class SheetPen(Gpu gpu, GpuBuffer corners, GpuBuffer indices)
{
    /// <summary>A draw call with unlit triangles, or with one lit mesh.</summary>
    /// <param name="Material">The material to draw with.</param>
    /// <param name="Texture">The texture; null for plain colour.</param>
    /// <param name="First">The first index, or the mesh's place among the instances.</param>
    /// <param name="Count">The number of indices.</param>
    /// <param name="Solid">The lit mesh; null for unlit triangles.</param>
    /// <param name="Repeats">Whether the texture repeats beyond its edges.</param>
    record struct Stroke(Material Material, Texture? Texture, int First, int Count, Mesh? Solid, bool Repeats);

    readonly GpuGeometry geometry = gpu.MakeGeometry(
        corners, indices, 24,
        new VertexPart(0, 3, VertexKind.Float, 0), new VertexPart(1, 4, VertexKind.UnsignedByte, 12),
        new VertexPart(2, 2, VertexKind.Float, 16));

    readonly List<Stroke> strokes = new(64), frontStrokes = []; // enough for a town, whose frames must not allocate
    SheetCorner[] cornerItems = new SheetCorner[1024];
    uint[] indexItems = new uint[2048];
    int cornerCount, indexCount;
    ViewPack things = null!;

    /// <summary>The camera's directions and position, for objects that always face it.</summary>
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }
    public Vector3 Forward { get; private set; }
    public Vector3 Eye { get; private set; }

    public void Begin(SceneObject camera, ViewPack pack)
    {
        (Right, Up, Forward, Eye, things) = (camera.Right, camera.Up, camera.Forward, camera.Position, pack);
        strokes.Clear();
        frontStrokes.Clear();
        cornerCount = indexCount = 0;
    }

    /// <summary>
    /// Adds vertices and triangles, and returns the vertices to fill in; indices count from the first of these.
    /// </summary>
    public Span<SheetCorner> Add(Material material, int count, ReadOnlySpan<uint> triangles)
    {
        var indices = Take(material, material.Texture, count, triangles.Length, repeats: true, out uint first);
        for (int i = 0; i < triangles.Length; i++)
            indices[i] = triangles[i] + first;
        return cornerItems.AsSpan((int)first, count);
    }

    /// <summary>Adds quads and returns their vertices to fill in, four for each, clockwise as seen.</summary>
    /// <param name="material">The material to draw with.</param>
    /// <param name="texture">The texture that replaces the material's own.</param>
    /// <param name="count">The number of quads.</param>
    public Span<SheetCorner> AddQuads(Material material, Texture? texture, int count)
    {
        var indices = Take(material, texture ?? material.Texture, count * 4, count * 6, repeats: false, out uint first);
        Repeat([0, 1, 2, 0, 2, 3], 4, first, indices);
        return cornerItems.AsSpan((int)first, count * 4);
    }

    /// <summary>Draws a line through at least two points.</summary>
    public void DrawBand(Material material, ReadOnlySpan<Vector3> points, in BandLook look)
    {
        var tint = material.Tint;
        var tinted = look with { StartColour = look.StartColour * tint, EndColour = look.EndColour * tint };
        var corners = AddBand(material, Band.Pairs(points.Length, look));
        Band.Fill(points, tinted, Eye, corners);
        foreach (ref var corner in corners)
            corner.Point = corner.Point * material.TextureScale + material.TextureOffset;
    }

    /// <summary>Adds a band and returns the vertices of its two edges to fill in: pairs from one end to the other.</summary>
    Span<SheetCorner> AddBand(Material material, int pairs)
    {
        var indices = Take(material, material.Texture, pairs * 2, (pairs - 1) * 6, repeats: true, out uint first);
        Repeat([0, 1, 2, 1, 3, 2], 2, first, indices);
        return cornerItems.AsSpan((int)first, pairs * 2);
    }

    /// <summary>Repeats the indices of two triangles, each time with later vertices.</summary>
    static void Repeat(ReadOnlySpan<uint> pattern, uint step, uint first, Span<uint> indices)
    {
        for (int i = 0; i < indices.Length; i += pattern.Length, first += step)
        {
            for (int k = 0; k < pattern.Length; k++)
                indices[i + k] = first + pattern[k];
        }
    }

    /// <summary>Reserves vertices and indices, in the last draw call if that looks the same.</summary>
    Span<uint> Take(
        Material material, Texture? texture, int moreCorners, int moreIndices, bool repeats, out uint firstCorner)
    {
        if (cornerCount + moreCorners > cornerItems.Length)
            Array.Resize(ref cornerItems, int.Max(cornerItems.Length * 2, cornerCount + moreCorners));
        if (indexCount + moreIndices > indexItems.Length)
            Array.Resize(ref indexItems, int.Max(indexItems.Length * 2, indexCount + moreIndices));
        if (strokes.Count > 0 && strokes[^1] is { Solid: null } last && last.Material == material && last.Texture == texture)
            strokes[^1] = last with { Count = last.Count + moreIndices, Repeats = last.Repeats || repeats };
        else
            strokes.Add(new Stroke(material, texture, indexCount, moreIndices, null, repeats));
        firstCorner = (uint)cornerCount;
        cornerCount += moreCorners;
        indexCount += moreIndices;
        return indexItems.AsSpan(indexCount - moreIndices, moreIndices);
    }

    /// <summary>
    /// Moves a point a little nearer to the camera, where it looks the same, so that an object on the ground does not sink into
    /// it.
    /// </summary>
    public Vector3 Lift(Vector3 place) => place + (Eye - place) * 0.004f;

    /// <summary>
    /// Moves a point nearer to the camera by a distance, because images that face the camera would otherwise be cut off where
    /// they meet the ground.
    /// </summary>
    public Vector3 Lift(Vector3 place, float distance)
    {
        var way = Eye - place;
        float length = way.Length();
        return length > distance ? place + way * (distance / length) : place;
    }

    public void DrawMesh(Mesh mesh, in Matrix4x4 place, Material material)
    {
        var tint = Vector4.Max(Vector4.Zero, material.Tint.Parts);
        var points = mesh.TexturePoints;
        var to = Add(material, mesh.Corners.Length, mesh.Indices);
        var from = mesh.Corners;
        var (matrix, scale, offset) = (place, material.TextureScale, material.TextureOffset);
        for (int i = 0; i < to.Length; i++)
        {
            to[i].Place = Vector3.Transform(from[i].Place, matrix);
            to[i].Colour = from[i].Tinted(tint);
            to[i].Point = points.Length == 0 ? default : points[i] * scale + offset;
        }
    }

    /// <summary>Draws a lit mesh with a tint of its own, which may be transparent.</summary>
    public void DrawSolid(Mesh mesh, in Instance thing, Material material, bool isInFront = false) =>
        (isInFront ? frontStrokes : strokes).Add(new Stroke(material, null, things.Add(thing), 0, mesh, false));

    /// <summary>Issues all draw calls that were collected.</summary>
    public void Flush(SceneShaders shaders, MeshStore meshes, GpuTexture white)
    {
        if (strokes.Count + frontStrokes.Count == 0)
            return;
        corners.WriteFirst(cornerItems, cornerCount);
        indices.WriteFirst(indexItems, indexCount);
        Draw(strokes, shaders, meshes, white);
        if (frontStrokes.Count == 0)
            return;
        gpu.Clear(null); // of the depths alone: the meshes in front still hide one another
        Draw(frontStrokes, shaders, meshes, white);
    }

    void Draw(List<Stroke> list, SceneShaders shaders, MeshStore meshes, GpuTexture white)
    {
        foreach (var stroke in CollectionsMarshal.AsSpan(list))
        {
            var material = stroke.Material;
            if (stroke.Solid is { } mesh)
            {
                var range = meshes.RangeOf(mesh);
                var tint = material.Tint;
                gpu.SetState(DrawState.Solid with { Blend = tint.A < 1 ? Blend.Alpha : Blend.None });
                shaders.UseThing(stroke.First, tint.Parts);
                gpu.Draw(meshes.Geometry, range.FirstIndex, range.IndexCount, 1, range.FirstCorner);
                continue;
            }
            var texture = stroke.Texture is { IsDestroyed: false } painted ? painted.OnGpu(gpu) : white;
            gpu.SetState(
                new DrawState(
                    material.Surface == Surface.Glow ? Blend.Add : Blend.Alpha, DepthTest: material.Surface != Surface.Overlay)
                { IsPremultiplied = true });
            if (stroke.Repeats || texture.StartsBelow || material.Hole.W > 0)
                shaders.UseSheet(material.Hole, texture.StartsBelow);
            else
                shaders.UsePicture();
            gpu.Bind(SceneShaders.PictureUnit, texture);
            gpu.Draw(geometry, stroke.First, stroke.Count);
        }
    }

    public void Dispose()
    {
        geometry.Dispose();
        corners.Dispose();
        indices.Dispose();
    }
}
