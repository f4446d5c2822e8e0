using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The direction in which a gauge grows. The last two go round its middle, starting at the top.</summary>
public enum FillMode { All, FromLeft, FromRight, FromBottom, FromTop, Clockwise, CounterClockwise }

/// <summary>Cuts the triangles of a graphic to the part that a gauge shows.</summary>
static class Filling
{
    /// <summary>A line, and the side of it that remains: the one to which the normal points.</summary>
    readonly record struct Side(Vector2 Point, Vector2 Normal)
    {
        public float Of(in Corner corner) => Vector2.Dot(new Vector2(corner.Position.X, corner.Position.Y) - Point, Normal);
    }

    /// <summary>Cuts the triangles.</summary>
    /// <param name="mesh">The triangles to cut.</param>
    /// <param name="below">The number of vertices at the beginning that stay as they are.</param>
    /// <param name="mode">The direction in which the gauge grows.</param>
    /// <param name="amount">The share that remains, 0 to 1.</param>
    /// <param name="area">The area of a full gauge.</param>
    public static void Cut(UIMesh mesh, int below, FillMode mode, float amount, Rect area)
    {
        if (mode == FillMode.All || amount >= 1)
            return;
        var quads = mesh.Corners[below..];
        Span<Corner> all = quads.Length <= 64 ? stackalloc Corner[quads.Length] : new Corner[quads.Length];
        quads.CopyTo(all);
        mesh.CutTo(below);
        if (amount <= 0)
            return;
        var edge = area.Min + area.Size * amount;
        var far = area.Max - area.Size * amount;
        for (int i = 0; i < all.Length; i += 4)
        {
            var quad = all.Slice(i, 4);
            switch (mode)
            {
                case FillMode.FromLeft:
                    Add(mesh, quad, new Side(edge, -Vector2.UnitX));
                    break;
                case FillMode.FromRight:
                    Add(mesh, quad, new Side(far, Vector2.UnitX));
                    break;
                case FillMode.FromBottom:
                    Add(mesh, quad, new Side(edge, -Vector2.UnitY));
                    break;
                case FillMode.FromTop:
                    Add(mesh, quad, new Side(far, Vector2.UnitY));
                    break;
                default:
                    AddWedge(mesh, quad, area.Center, amount, mode == FillMode.Clockwise ? 1 : -1);
                    break;
            }
        }
    }

    /// <summary>Cuts both halves beside the middle line by the gauge's hand.</summary>
    static void AddWedge(UIMesh mesh, ReadOnlySpan<Corner> quad, Vector2 center, float amount, int turn)
    {
        var (sin, cos) = MathF.SinCos(amount * MathF.Tau);
        var first = new Side(center, new Vector2(turn, 0));
        var second = new Side(center, new Vector2(-turn, 0));
        var hand = new Side(center, new Vector2(-cos * turn, sin));
        if (amount < 0.5f)
        {
            Add(mesh, quad, first, hand);
            return;
        }
        Add(mesh, quad, first);
        Add(mesh, quad, second, hand);
    }

    static void Add(UIMesh mesh, ReadOnlySpan<Corner> quad, Side side, Side? other = null)
    {
        Span<Corner> once = stackalloc Corner[8];
        Span<Corner> twice = stackalloc Corner[8];
        int count = Cut(quad, side, once);
        if (other is { } second)
        {
            count = Cut(once[..count], second, twice);
            once = twice;
        }
        mesh.AddPolygon(once[..count]);
    }

    static int Cut(ReadOnlySpan<Corner> shape, Side side, Span<Corner> to)
    {
        int count = 0;
        for (int i = 0; i < shape.Length; i++)
        {
            ref readonly var here = ref shape[i];
            ref readonly var next = ref shape[(i + 1) % shape.Length];
            float a = side.Of(here), b = side.Of(next);
            if (a >= 0)
                to[count++] = here;
            if (a > 0 && b < 0 || a < 0 && b > 0)
                to[count++] = Corner.Lerp(here, next, a / (a - b));
        }
        return count;
    }
}
