using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Runtime.Intrinsics;
using Eight = System.Runtime.Intrinsics.Vector256<float>;

namespace Orvo.Runtime;

/// <summary>Eight directions at once, with each coordinate in a vector of its own.</summary>
readonly record struct EightDirections(Eight X, Eight Y, Eight Z);

/// <summary>
/// A bounding volume hierarchy that finds the nearest triangle along rays, eight rays from one origin at a time.
/// </summary>
sealed class TriangleTree
{
    const int LeafSize = 4;

    readonly Triangle[] triangles;
    readonly List<Node> nodes = [];

    record struct Triangle(Vector3 Corner, Vector3 SideA, Vector3 SideB);

    /// <summary>A node of the hierarchy: a box with two children, or a leaf with a range of triangles.</summary>
    record struct Node(Vector3 Low, Vector3 High, int First, int Second, bool IsLeaf);

    /// <summary>Builds the hierarchy.</summary>
    /// <param name="corners">The vertices, three for each triangle.</param>
    public TriangleTree(Vector3[] corners)
    {
        int[] order = [.. Enumerable.Range(0, corners.Length / 3)];
        if (order.Length > 0)
            Build(corners, order, 0, order.Length);
        triangles =
        [
            .. order.Select(i => i * 3)
                .Select(i => new Triangle(corners[i], corners[i + 1] - corners[i], corners[i + 2] - corners[i])),
        ];
    }

    int Build(Vector3[] corners, int[] order, int from, int to)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (int i = from; i < to; i++)
        {
            for (int k = 0; k < 3; k++)
            {
                low = Vector3.Min(low, corners[order[i] * 3 + k]);
                high = Vector3.Max(high, corners[order[i] * 3 + k]);
            }
        }
        int index = nodes.Count;
        nodes.Add(new Node(low, high, from, to, true));
        if (to - from <= LeafSize)
            return index;
        var size = high - low;
        int axis = size.X > size.Y && size.X > size.Z ? 0 : size.Y > size.Z ? 1 : 2;
        var middles = new float[to - from];
        for (int i = from; i < to; i++)
            middles[i - from] = corners[order[i] * 3][axis] + corners[order[i] * 3 + 1][axis] + corners[order[i] * 3 + 2][axis];
        middles.AsSpan().Sort(order.AsSpan(from, to - from));
        int middle = (from + to) / 2, first = Build(corners, order, from, middle), second = Build(corners, order, middle, to);
        nodes[index] = new Node(low, high, first, second, false);
        return index;
    }

    /// <summary>Finds the distance that each ray travels, at most the given one.</summary>
    /// <param name="origin">The origin of the rays.</param>
    /// <param name="d">The directions of the rays.</param>
    /// <param name="most">The greatest distance.</param>
    /// <param name="isView">Whether to test only if the origin can be seen from the rays' ends. A triangle that faces away from
    /// such an end is not drawn and hides nothing, and the search is over once all rays have hit something.</param>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // baking ends before the runtime would optimise it
    public Eight Cast(Vector3 origin, in EightDirections d, float most, bool isView = false)
    {
        var reach = Vector256.Create(most);
        if (triangles.Length == 0)
            return reach;
        Eight inverseX = Eight.One / NotZero(d.X), inverseY = Eight.One / NotZero(d.Y), inverseZ = Eight.One / NotZero(d.Z);
        var all = CollectionsMarshal.AsSpan(nodes);
        Span<int> waiting = stackalloc int[64];
        int count = 1;
        waiting[0] = 0;
        while (count > 0)
        {
            ref readonly var node = ref all[waiting[--count]];
            Vector3 low = node.Low - origin, high = node.High - origin;
            Eight ax = inverseX * low.X, bx = inverseX * high.X;
            Eight ay = inverseY * low.Y, by = inverseY * high.Y;
            Eight az = inverseZ * low.Z, bz = inverseZ * high.Z;
            var enter = Vector256.Max(
                Vector256.Max(Vector256.Min(ax, bx), Vector256.Min(ay, by)), Vector256.Max(Vector256.Min(az, bz), Eight.Zero));
            var leave = Vector256.Min(
                Vector256.Min(Vector256.Max(ax, bx), Vector256.Max(ay, by)), Vector256.Min(Vector256.Max(az, bz), reach));
            if (Vector256.GreaterThanAll(enter, leave))
                continue;
            if (!node.IsLeaf)
            {
                waiting[count++] = node.First;
                waiting[count++] = node.Second;
                continue;
            }
            for (int i = node.First; i < node.Second; i++)
                reach = Hit(triangles[i], origin, d, reach, isView);
            if (isView && Vector256.LessThanAll(reach, Vector256.Create(most)))
                break;
        }
        return reach;

        static Eight NotZero(Eight value) =>
            Vector256.ConditionalSelect(Vector256.Equals(value, Eight.Zero), Vector256.Create(1e-9f), value);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    static Eight Hit(in Triangle triangle, Vector3 origin, in EightDirections d, Eight reach, bool isView)
    {
        var (corner, a, b) = (triangle.Corner, triangle.SideA, triangle.SideB);
        Eight hx = d.Y * b.Z - d.Z * b.Y, hy = d.Z * b.X - d.X * b.Z, hz = d.X * b.Y - d.Y * b.X;
        var size = hx * a.X + hy * a.Y + hz * a.Z;
        var part = Eight.One / size;
        var way = origin - corner;
        var u = (hx * way.X + hy * way.Y + hz * way.Z) * part;
        var q = Vector3.Cross(way, a);
        var v = (d.X * q.X + d.Y * q.Y + d.Z * q.Z) * part;
        var distance = part * Vector3.Dot(b, q);
        var isHit = Vector256.GreaterThan(isView ? -size : Vector256.Abs(size), Vector256.Create(1e-9f))
            & Vector256.GreaterThanOrEqual(u, Eight.Zero) & Vector256.GreaterThanOrEqual(v, Eight.Zero)
            & Vector256.LessThanOrEqual(u + v, Eight.One)
            & Vector256.GreaterThan(distance, Vector256.Create(1e-4f)) & Vector256.LessThan(distance, reach);
        return Vector256.ConditionalSelect(isHit, distance, reach);
    }
}
