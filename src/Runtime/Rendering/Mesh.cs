using System.Numerics;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;

namespace Orvo.Runtime;

/// <summary>A vertex of a mesh in the format of the shaders.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct MeshCorner
{
    public Vector3 Place;
    uint normal;
    uint colour;
    uint extra;

    public MeshCorner(Vector3 place, Vector3 normal, Colour colour)
    {
        Place = place;
        Normal = normal;
        Colour = colour;
    }

    /// <summary>The direction in which the vertex's face looks.</summary>
    public Vector3 Normal
    {
        readonly get => new Vector3((sbyte)normal, (sbyte)(normal >> 8), (sbyte)(normal >> 16)) / 127;
        set => normal = Signed(value.X) | Signed(value.Y) << 8 | Signed(value.Z) << 16;
    }

    /// <summary>
    /// The vertex's colour. On solid meshes the alpha is the visible share of the sky; on sheets it is the opacity.
    /// </summary>
    public Colour Colour
    {
        readonly get => Colour.FromBytes((byte)colour, (byte)(colour >> 8), (byte)(colour >> 16), (byte)(colour >> 24));
        set => colour = value.Packed;
    }

    /// <summary>
    /// How much the vertex sways in the wind, waves like a flag, glows at night and takes the side's colour; each 0 to 1.
    /// </summary>
    public Vector4 Extra
    {
        readonly get => new Vector4((byte)extra, (byte)(extra >> 8), (byte)(extra >> 16), extra >> 24) / 255;
        set => extra = Colour.Pack(value);
    }

    /// <summary>
    /// The vertex's colour multiplied by a tint and packed again. All four parts are computed at once, since sheets have
    /// thousands of vertices.
    /// </summary>
    internal readonly uint Tinted(Vector4 tint)
    {
        var parts = Vector128.WidenLower(Vector128.WidenLower(Vector128.CreateScalar(colour).AsByte())).AsInt32();
        var tinted = Vector128.ConvertToSingle(parts) * tint.AsVector128() + Vector128.Create(0.5f);
        var whole = Vector128.Min(Vector128.ConvertToInt32Native(tinted), Vector128.Create(255)).AsUInt32();
        var halves = Vector128.Narrow(whole, whole);
        return Vector128.Narrow(halves, halves).AsUInt32().ToScalar();
    }

    static uint Signed(float part) => (byte)(sbyte)MathF.Round(float.Clamp(part, -1, 1) * 127);
}

/// <summary>
/// Vertices ("corners") and the triangles between them. Code may read and write both; call <see cref="Changed"/> when done. Front
/// faces run clockwise.
/// </summary>
public sealed class Mesh : Thing
{
    MeshCorner[] corners;
    uint[] indices;
    Vector2[] texturePoints = [];
    int weldedAt = -1;

    public Mesh(MeshCorner[] corners, uint[] indices)
    {
        this.corners = corners;
        this.indices = indices;
        Changed();
    }

    public Mesh() : this([], [])
    {
    }

    public string Name { get; set; } = "";

    public Span<MeshCorner> Corners => corners;

    /// <summary>The indices, three for each triangle.</summary>
    public Span<uint> Indices => indices;

    /// <summary>The texture coordinates of each vertex, 0 to 1 from the upper left; empty for meshes without a texture.</summary>
    public Span<Vector2> TexturePoints => texturePoints;

    public int Triangles => indices.Length / 3;

    /// <summary>The smallest box that contains the mesh.</summary>
    public Box Bounds { get; private set; }

    /// <summary>
    /// The simplified mesh that is drawn at a distance and casts the shadow; null if this one is used for that too.
    /// </summary>
    public Mesh? Coarse { get; set; }

    /// <summary>
    /// The same triangles with merged vertices, and so without hard edges. Where faces are only a pixel or two wide it looks the
    /// same, and a software renderer has a quarter of the vertices to light.
    /// </summary>
    internal Mesh Welded
    {
        get
        {
            if (weldedAt != Stamp)
                (field, weldedAt) = (Weld(), Stamp);
            return field!;
        }
    }

    /// <summary>A counter that increases with every change.</summary>
    internal int Stamp { get; private set; }

    Mesh Weld()
    {
        var groups = corners.Index().GroupBy(corner => (corner.Item.Place, corner.Item.Extra));
        var (joined, numbers) = (new List<MeshCorner>(), new uint[corners.Length]);
        foreach (var group in groups)
        {
            var (corner, normal, open) = (group.First().Item, Vector3.Zero, 0f);
            foreach (var (index, one) in group)
                (numbers[index], normal, open) = ((uint)joined.Count, normal + one.Normal, open + one.Colour.A);
            corner.Normal = normal.LengthSquared() > 0.01f ? Vector3.Normalize(normal) : Vector3.UnitY;
            corner.Colour = corner.Colour.WithAlpha(open / group.Count());
            joined.Add(corner);
        }
        return new Mesh([.. joined], Array.ConvertAll(indices, index => numbers[index]));
    }

    /// <summary>
    /// Finds the distance at which a ray in the mesh's own space meets the first triangle, from either side. Returns false if it
    /// passes by.
    /// </summary>
    public bool IsHit(in Ray ray, out float distance)
    {
        distance = float.MaxValue;
        if (!ray.Hits(Bounds, out _))
            return false;
        for (int i = 0; i < indices.Length; i += 3)
        {
            var a = corners[indices[i]].Place;
            Vector3 ab = corners[indices[i + 1]].Place - a, ac = corners[indices[i + 2]].Place - a;
            var across = Vector3.Cross(ray.Direction, ac);
            float scale = 1 / Vector3.Dot(ab, across); // infinite for a ray along the triangle, which then fails the tests below
            var away = ray.Origin - a;
            float b = Vector3.Dot(away, across) * scale;
            if (!(b >= 0 && b <= 1))
                continue;
            var around = Vector3.Cross(away, ab);
            float c = Vector3.Dot(ray.Direction, around) * scale, found = Vector3.Dot(ac, around) * scale;
            if (c >= 0 && b + c <= 1 && found >= 0 && found < distance)
                distance = found;
        }
        return distance < float.MaxValue;
    }

    /// <summary>Finds the distance at which a ray of the world meets the mesh, which has its own space there.</summary>
    public bool IsHit(in Ray ray, in Matrix4x4 toMesh, out float distance)
    {
        var from = SimMath.Transform(ray.Origin, toMesh);
        var along = SimMath.Transform(ray.Origin + ray.Direction, toMesh) - from; // of that length the distance is the world's
        return IsHit(new Ray(from, along), out distance);
    }

    /// <summary>Replaces the whole mesh.</summary>
    public void Set(MeshCorner[] newCorners, uint[] newIndices, Vector2[]? newTexturePoints = null)
    {
        corners = newCorners;
        indices = newIndices;
        texturePoints = newTexturePoints ?? [];
        Changed();
    }

    /// <summary>Marks the mesh as changed, after code has written to its vertices or indices.</summary>
    public void Changed()
    {
        Stamp++;
        if (corners.Length == 0)
        {
            Bounds = default;
            return;
        }
        Vector3 low = corners[0].Place, high = low;
        foreach (ref readonly var corner in corners.AsSpan())
        {
            low = Vector3.Min(low, corner.Place);
            high = Vector3.Max(high, corner.Place);
        }
        Bounds = Box.Between(low, high);
    }

    /// <summary>Marks only the colours as changed: like <see cref="Changed"/>, when no vertex has moved.</summary>
    public void Repainted() => Stamp++;

    /// <summary>Sets each vertex's normal to the mean of the faces around it.</summary>
    public void RecalculateNormals()
    {
        var sums = new Vector3[corners.Length];
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            var normal = Vector3.Cross(corners[b].Place - corners[a].Place, corners[c].Place - corners[a].Place);
            sums[a] += normal;
            sums[b] += normal;
            sums[c] += normal;
        }
        for (int i = 0; i < sums.Length; i++)
            corners[i].Normal = SimMath.Normalize(sums[i]);
        Stamp++;
    }

    /// <summary>Merges copies of a mesh, each with its own transform, into one mesh.</summary>
    public static Mesh Repeat(Mesh mesh, ReadOnlySpan<Matrix4x4> places)
    {
        int count = mesh.corners.Length;
        var corners = new MeshCorner[count * places.Length];
        var indices = new uint[mesh.indices.Length * places.Length];
        var texturePoints = new Vector2[mesh.texturePoints.Length * places.Length];
        for (int copy = 0; copy < places.Length; copy++)
        {
            for (int i = 0; i < count; i++)
            {
                ref var corner = ref corners[copy * count + i];
                corner = mesh.corners[i];
                corner.Place = Vector3.Transform(corner.Place, places[copy]);
                corner.Normal = SimMath.Normalize(Vector3.TransformNormal(corner.Normal, places[copy]));
            }
            for (int i = 0; i < mesh.indices.Length; i++)
                indices[copy * mesh.indices.Length + i] = mesh.indices[i] + (uint)(copy * count);
            mesh.texturePoints.CopyTo(texturePoints, copy * mesh.texturePoints.Length);
        }
        var all = new Mesh();
        all.Set(corners, indices, texturePoints);
        return all;
    }

    /// <summary>
    /// Creates a flat square of one unit around the origin with the whole texture on it, lying on the ground or standing upright.
    /// </summary>
    public static Mesh Quad(bool lying = false)
    {
        var corners = new MeshCorner[4];
        Vector2[] points = [new(0, 1), new(0, 0), new(1, 0), new(1, 1)];
        for (int i = 0; i < 4; i++)
        {
            float x = points[i].X - 0.5f, y = 0.5f - points[i].Y;
            corners[i] =
                new MeshCorner(lying ? new(x, 0, y) : new(x, y, 0), lying ? Vector3.UnitY : -Vector3.UnitZ, Colour.White);
        }
        var quad = new Mesh();
        quad.Set(corners, [0, 1, 2, 0, 2, 3], points);
        return quad;
    }
}
