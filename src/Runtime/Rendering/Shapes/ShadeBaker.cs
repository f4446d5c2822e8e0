using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.Intrinsics;

namespace Orvo.Runtime;

/// <summary>Creates meshes from the visible faces, and bakes ambient occlusion into their vertices.</summary>
static class ShadeBaker
{
    const float Reach = 1.5f;

    /// <summary>The length at which a ray has left any model.</summary>
    const float Outside = 100;

    /// <summary>The distance between the points of a face at which its visibility is tested.</summary>
    const float Spacing = 0.2f;

    /// <summary>The distance above their face at which rays begin.</summary>
    const float Above = 0.012f;

    const int Rays = 40;

    /// <summary>The most pieces along one side of a floor, however large a file makes it.</summary>
    const int MostPieces = 48;

    static readonly EightDirections[] rays = MakeRays();

    /// <summary>Faces that move together, and their transform at rest among the others.</summary>
    /// <param name="Solid">The faces.</param>
    /// <param name="Rest">The transform from their own space to the template's.</param>
    /// <param name="IsRoot">Whether they stand on the ground themselves.</param>
    /// <param name="HidesFloors">Whether faces that look straight down are never seen.</param>
    public readonly record struct Part(Solid Solid, Matrix4x4 Rest, bool IsRoot, bool HidesFloors);

    /// <summary>Creates one mesh for each part; null for parts without faces.</summary>
    /// <param name="parts">The parts to bake.</param>
    /// <param name="hasGround">Whether the template stands on the ground.</param>
    /// <param name="omitsBuried">Whether to find invisible faces and leave them out.</param>
    public static Mesh?[] Bake(IReadOnlyList<Part> parts, bool hasGround, bool omitsBuried)
    {
        var tree = new TriangleTree([.. parts.SelectMany(part => TrianglesOf(part.Solid.Faces, part.Rest))]);
        var meshes = new Mesh?[parts.Count];
        for (int i = 0; i < meshes.Length; i++)
        {
            var part = parts[i];
            if (part.Solid.Faces.Count == 0)
                continue;
            IEnumerable<Face> faces = part.Solid.Faces;
            if (part.HidesFloors)
                faces = faces.Where(face => face.Normal.Y >= -0.95f);
            if (part.IsRoot && hasGround)
                faces = faces.SelectMany(CutNearGround);
            Face[] kept = omitsBuried ? WithoutBuried([.. faces], part.IsRoot && hasGround) : [.. faces];
            meshes[i] = ToMesh(kept, part.Rest, tree, hasGround);
        }
        return meshes;
    }

    /// <summary>
    /// Removes faces within walls or under floors of the same part. They are a third of some buildings, and a software renderer
    /// needs time for each triangle.
    /// </summary>
    static Face[] WithoutBuried(Face[] faces, bool hasGround)
    {
        bool[] isSeen = FindSeen(faces, faces, hasGround);
        return [.. faces.Where((_, i) => isSeen[i])];
    }

    /// <summary>Tells for each face whether anything of it can be seen from some side among the others.</summary>
    public static bool[] FindSeen(IReadOnlyList<Face> faces, IEnumerable<Face> others, bool hasGround)
    {
        var firm = others.Where(face => face.Skin.Wave == 0);
        var tree = new TriangleTree([.. TrianglesOf(firm, Matrix4x4.Identity)]);
        var isSeen = new bool[faces.Count];
        Parallel.For(0, faces.Count, i => isSeen[i] = IsSeen(faces[i], tree, hasGround));
        return isSeen;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static bool IsSeen(Face face, TriangleTree tree, bool hasGround)
    {
        Span<EightDirections> directions = stackalloc EightDirections[Rays / 8];
        Aim(face.Normal, directions);
        var first = face.Points[0];
        for (int i = 1; i + 1 < face.Points.Length; i++)
        {
            Vector3 a = face.Points[i] - first, b = face.Points[i + 1] - first;
            int steps = int.Clamp((int)(MathF.Max(a.Length(), b.Length()) / Spacing), 2, 12);
            for (int u = 0; u < steps; u++)
            {
                for (int v = 0; u + v < steps; v++)
                {
                    var eye = first + (a * (u + 0.33f) + b * (v + 0.33f)) / steps + face.Normal * Above;
                    foreach (ref readonly var eight in directions)
                    {
                        var distance = tree.Cast(eye, eight, Outside, isView: true);
                        if (hasGround)
                            distance = StopAtGround(distance, eye, eight);
                        if (Vector256.GreaterThanOrEqualAny(distance, Vector256.Create(Outside)))
                            return true;
                    }
                }
            }
        }
        return false;
    }

    static Vector256<float> StopAtGround(Vector256<float> distance, Vector3 eye, in EightDirections directions)
    {
        var toGround = Vector256.Create(-MathF.Max(0, eye.Y)) / directions.Y;
        var falls = Vector256.LessThan(directions.Y, Vector256.Create(-1e-3f));
        return Vector256.ConditionalSelect(falls, Vector256.Min(distance, toGround), distance);
    }

    /// <summary>Rotates the rays from z to another direction.</summary>
    static void Aim(Vector3 up, Span<EightDirections> aimed)
    {
        var right = Vector3.Normalize(Vector3.Cross(MathF.Abs(up.Y) > 0.9f ? Vector3.UnitX : Vector3.UnitY, up));
        var forward = Vector3.Cross(up, right);
        for (int i = 0; i < aimed.Length; i++)
        {
            ref readonly var ray = ref rays[i];
            aimed[i] = new EightDirections(
                ray.X * right.X + ray.Y * forward.X + ray.Z * up.X,
                ray.X * right.Y + ray.Y * forward.Y + ray.Z * up.Y,
                ray.X * right.Z + ray.Y * forward.Z + ray.Z * up.Z);
        }
    }

    static Mesh ToMesh(Face[] faces, Matrix4x4 rest, TriangleTree tree, bool hasGround)
    {
        var first = new int[faces.Length + 1];
        for (int i = 0; i < faces.Length; i++)
            first[i + 1] = first[i] + faces[i].Points.Length;
        var corners = new MeshCorner[first[^1]];
        Parallel.For(0, faces.Length, i =>
            Shade(faces[i], rest, tree, hasGround, corners.AsSpan(first[i], faces[i].Points.Length)));
        var indices = new uint[(corners.Length - 2 * faces.Length) * 3];
        int next = 0;
        for (int i = 0; i < faces.Length; i++)
        {
            for (int k = first[i] + 1; k + 1 < first[i + 1]; k++)
            {
                indices[next++] = (uint)first[i];
                indices[next++] = (uint)k;
                indices[next++] = (uint)k + 1;
            }
        }
        return new Mesh(corners, indices);
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Shade(in Face face, Matrix4x4 rest, TriangleTree tree, bool hasGround, Span<MeshCorner> corners)
    {
        var middle = Vector3.Zero;
        foreach (var point in face.Points)
            middle += point;
        middle /= face.Points.Length;
        var up = Vector3.Normalize(Vector3.TransformNormal(face.Normal, rest));
        Span<EightDirections> aimed = stackalloc EightDirections[Rays / 8];
        Aim(up, aimed);
        var skin = face.Skin;
        for (int i = 0; i < corners.Length; i++)
        {
            var point = face.Points[i];
            var inwards = middle - point; // a corner itself lies within its neighbours
            float step = MathF.Min(0.35f, 0.06f / MathF.Max(inwards.Length(), 1e-4f));
            var eye = Vector3.Transform(point + inwards * step, rest) + up * Above;
            float open = 0;
            foreach (ref readonly var directions in aimed)
            {
                var distance = tree.Cast(eye, directions, Reach);
                if (hasGround)
                    distance = StopAtGround(distance, eye, directions);
                open += Vector256.Sum(Vector256.Sqrt(distance / Reach));
            }
            corners[i] = new MeshCorner(point, face.Normal, new Colour(skin.Colour.X, skin.Colour.Y, skin.Colour.Z, open / Rays))
            {
                Extra = new Vector4(skin.Sway, skin.Wave, skin.Glow, skin.Side),
            };
        }
    }

    /// <summary>
    /// Creates rays over the half sphere around z, most of them steep, in proportion to their share of the light. Neighbours are
    /// in the same group.
    /// </summary>
    static EightDirections[] MakeRays()
    {
        var made = new Vector3[Rays];
        for (int i = 0; i < Rays; i++)
        {
            float share = (i + 0.5f) / Rays, angle = i * 2.3999632f, flat = MathF.Sqrt(share);
            made[i] = new Vector3(flat * MathF.Cos(angle), flat * MathF.Sin(angle), MathF.Sqrt(1 - share));
        }
        return
        [
            .. made.OrderBy(ray => MathF.Atan2(ray.Y, ray.X)).Chunk(8).Select(ray => new EightDirections(
                Vector256.Create([.. ray.Select(r => r.X)]),
                Vector256.Create([.. ray.Select(r => r.Y)]),
                Vector256.Create([.. ray.Select(r => r.Z)]))),
        ];
    }

    static IEnumerable<Vector3> TrianglesOf(IEnumerable<Face> faces, Matrix4x4 rest)
    {
        foreach (var face in faces)
        {
            for (int i = 1; i + 1 < face.Points.Length; i++)
            {
                yield return Vector3.Transform(face.Points[0], rest);
                yield return Vector3.Transform(face.Points[i], rest);
                yield return Vector3.Transform(face.Points[i + 1], rest);
            }
        }
    }

    /// <summary>Cuts tall walls and wide low floors into pieces, so that the dark parts stay where objects touch.</summary>
    static IEnumerable<Face> CutNearGround(Face face)
    {
        var (low, high) = Extent(face, Vector3.UnitY);
        if (face.Normal.Y < 0.8f)
            return low < 0.35f && high > 0.9f ? Cut([face], Vector3.UnitY, 0.45f) : [face];
        if (high >= 0.5f)
            return [face];
        List<Face> pieces = [face];
        foreach (var axis in (ReadOnlySpan<Vector3>)[Vector3.UnitX, Vector3.UnitZ])
        {
            var (from, to) = Extent(face, axis);
            int count = to - from < 1.1f ? 1 : (int)MathF.Min(MathF.Ceiling((to - from) / 0.6f), MostPieces);
            for (int i = 1; i < count; i++)
                pieces = Cut(pieces, axis, from + (to - from) * i / count);
        }
        return pieces;
    }

    static (float From, float To) Extent(in Face face, Vector3 axis)
    {
        float from = float.MaxValue, to = float.MinValue;
        foreach (var point in face.Points)
        {
            float at = Vector3.Dot(point, axis);
            from = MathF.Min(from, at);
            to = MathF.Max(to, at);
        }
        return (from, to);
    }

    static List<Face> Cut(List<Face> faces, Vector3 axis, float at)
    {
        var pieces = new List<Face>(faces.Count + 4);
        foreach (var face in faces)
        {
            if (face.UpTo(axis, at) is { } below)
                pieces.Add(below);
            if (face.UpTo(-axis, -at) is { } above)
                pieces.Add(above);
        }
        return pieces;
    }
}
