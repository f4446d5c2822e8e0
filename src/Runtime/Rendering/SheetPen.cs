using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>One corner of what is painted, not lit.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct SheetCorner(Vector3 place, Color color, Vector2 point)
{
    public Vector3 Place = place;
    public uint Color = color.Packed;

    /// <summary>Its place on the texture, from the upper left.</summary>
    public Vector2 Point = point;
}

/// <summary>
/// Draws in order what cannot be drawn in crowds: sprites, lines, particles, painted and see-through meshes. Renderers write
/// their corners; neighbours with the same material become one draw.
/// </summary>
sealed class SheetPen(Gpu gpu, GpuBuffer corners, GpuBuffer indices)
{
    /// <summary>A draw of painted triangles, or of one lit mesh.</summary>
    record struct Stroke(Material Material, int First, int Count, Mesh? Solid);

    readonly GpuGeometry geometry = gpu.MakeGeometry(
        corners, indices, 24,
        new VertexPart(
            0, 3, VertexKind.Float, 0), new VertexPart(1, 4, VertexKind.UnsignedByte, 12), new VertexPart(2, 2, VertexKind.Float,
            16));

    readonly List<Stroke> strokes = [];
    SheetCorner[] cornerItems = new SheetCorner[1024];
    uint[] indexItems = new uint[2048];
    int cornerCount, indexCount;
    ViewPack things = null!;

    /// <summary>The camera's own directions, for what always faces it.</summary>
    public Vector3 Right { get; private set; }
    public Vector3 Up { get; private set; }
    public Vector3 Forward { get; private set; }
    public Vector3 Eye { get; private set; }

    public void Begin(SceneObject camera, ViewPack pack)
    {
        (Right, Up, Forward, Eye, things) = (camera.Right, camera.Up, camera.Forward, camera.Position, pack);
        strokes.Clear();
        cornerCount = indexCount = 0;
    }

    /// <summary>Takes corners and triangles to fill in; indices count from the first of these corners.</summary>
    public Span<SheetCorner> Add(Material material, int count, ReadOnlySpan<uint> triangles)
    {
        if (cornerCount + count > cornerItems.Length)
            Array.Resize(ref cornerItems, int.Max(cornerItems.Length * 2, cornerCount + count));
        if (indexCount + triangles.Length > indexItems.Length)
            Array.Resize(ref indexItems, int.Max(indexItems.Length * 2, indexCount + triangles.Length));
        for (int i = 0; i < triangles.Length; i++)
            indexItems[indexCount + i] = triangles[i] + (uint)cornerCount;
        if (strokes.Count > 0 && strokes[^1] is { Solid: null } last && last.Material == material)
            strokes[^1] = last with { Count = last.Count + triangles.Length };
        else
            strokes.Add(new Stroke(material, indexCount, triangles.Length, null));
        indexCount += triangles.Length;
        cornerCount += count;
        return cornerItems.AsSpan(cornerCount - count, count);
    }

    /// <summary>Four corners in a circle, clockwise as seen.</summary>
    public Span<SheetCorner> AddQuad(Material material) => Add(material, 4, [0, 1, 2, 0, 2, 3]);

    public void DrawMesh(Mesh mesh, in Matrix4x4 place, Material material)
    {
        var tint = material.Tint;
        var points = mesh.TexturePoints;
        var to = Add(material, mesh.Corners.Length, mesh.Indices);
        for (int i = 0; i < to.Length; i++)
        {
            ref readonly var from = ref mesh.Corners[i];
            var point = points.Length == 0 ? default : points[i] * material.TextureScale + material.TextureOffset;
            to[i] = new SheetCorner(Vector3.Transform(from.Place, place), from.Color * tint, point);
        }
    }

    /// <summary>A lit mesh with a tint of its own, see-through too.</summary>
    public void DrawSolid(Mesh mesh, in Instance thing, Material material) =>
        strokes.Add(new Stroke(material, things.Add(thing), 0, mesh));

    /// <summary>Draws all strokes; the things that they use are on the device by now.</summary>
    public void Flush(SceneShaders shaders, MeshStore meshes, GpuTexture white)
    {
        if (strokes.Count == 0)
            return;
        corners.Write<SheetCorner>(cornerItems.AsSpan(0, int.Max(1, cornerCount)));
        indices.Write<uint>(indexItems.AsSpan(0, int.Max(1, indexCount)));
        foreach (var stroke in CollectionsMarshal.AsSpan(strokes))
        {
            var material = stroke.Material;
            if (stroke.Solid is { } mesh)
            {
                var range = meshes.RangeOf(mesh);
                var tint = material.Tint;
                gpu.SetState(DrawState.Solid with { Blend = tint.A < 1 ? Blend.Alpha : Blend.None });
                shaders.UseThing(stroke.First, new Vector4(tint.R, tint.G, tint.B, tint.A));
                gpu.Draw(meshes.Geometry, range.FirstIndex, range.IndexCount, 1, range.FirstCorner);
                continue;
            }
            gpu.SetState(new DrawState(material.Surface == Surface.Glow ? Blend.Add : Blend.Alpha, DepthTest: true));
            var texture = material.Texture is { IsDestroyed: false } painted ? painted.OnGpu(gpu) : white;
            shaders.UseSheet(material.Hole, texture.StartsBelow, material.Texture?.IsPremultiplied == true);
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
