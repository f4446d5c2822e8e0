using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The map that the land's shader reads: for each place the distance to the shore, and the strength of paths, contact shade and
/// lamp light. Painting adds to the existing values; <see cref="Renew"/> clears a part.
/// </summary>
public sealed class LandMap
{
    public const int Size = 512;

    /// <summary>The distance between two texels in units.</summary>
    public const float Texel = 0.25f;

    const int Shore = 0, Path = 1, Contact = 2, Light = 3, Parts = 4;

    readonly Half[] texels = new Half[Size * Size * Parts];
    readonly Vector2 corner;
    PixelRect open = new(0, 0, Size, Size);
    (int First, int End) changed = (Size, 0);

    /// <summary>Creates the map.</summary>
    /// <param name="center">The middle of the square of 128 units that the map covers.</param>
    /// <param name="shore">Returns the distance to the nearest shore at a place; land is above 0. It is called from several
    /// threads.</param>
    public LandMap(Vector2 center, Func<Vector2, float> shore)
    {
        corner = center - new Vector2(Size * Texel / 2);
        const int step = 2, count = Size / step + 1; // shores are soft: every other texel lies between its neighbours
        var known = new float[count * count];
        Parallel.For(0, count, y =>
        {
            for (int x = 0; x < count; x++)
                known[y * count + x] = shore(PlaceOf(x * step, y * step));
        });
        for (int y = 0; y < Size; y++)
        {
            for (int x = 0; x < Size; x++)
            {
                int at = y / step * count + x / step, right = x % step, below = y % step * count;
                float sum = known[at] + known[at + right] + known[at + below] + known[at + right + below];
                texels[(y * Size + x) * Parts + Shore] = (Half)(sum / 4);
            }
        }
    }

    LandMap(LandMap other)
    {
        corner = other.corner;
        other.texels.CopyTo(texels, 0);
    }

    public LandMap Copy() => new(this);

    public Vector2 Center => corner + new Vector2(Size * Texel / 2);

    /// <summary>The map's corner and the inverse of its size, in the form that the shader needs.</summary>
    internal Vector4 ShaderRect => new(corner, 1 / (Size * Texel), 1 / (Size * Texel));

    internal ReadOnlySpan<Half> Rows(int first, int count) => texels.AsSpan(first * Size * Parts, count * Size * Parts);

    /// <summary>Returns the rows that have changed since the last call.</summary>
    internal (int First, int Count) TakeChangedRows()
    {
        (var (first, end), changed) = (changed, (Size, 0));
        return (first, int.Max(0, end - first));
    }

    void NoteChanged(int first, int end) => changed = (int.Min(changed.First, first), int.Max(changed.End, end));

    /// <summary>Clears a region and limits painting to it until the next call. Null stands for the whole map.</summary>
    public void Renew(Rect? area)
    {
        open = area is { } a ? BlockAround(a.Min, a.Max - new Vector2(Texel / 2)) : new PixelRect(0, 0, Size, Size);
        for (int y = open.Y; y < open.Y + open.Height; y++)
        {
            for (int x = open.X; x < open.X + open.Width; x++)
                texels.AsSpan((y * Size + x) * Parts + Path, Parts - 1).Clear();
        }
        NoteChanged(open.Y, open.Y + open.Height);
    }

    public float ShoreAt(Vector2 place) => At(place, Shore);

    /// <summary>The strength of the path at a place, 0 to 1; a path's edge is at 0.5.</summary>
    public float PathAt(Vector2 place) => At(place, Path);

    /// <summary>The contact shade at a place: 1 below an object, 0 in the open.</summary>
    public float ShadeAt(Vector2 place) => At(place, Contact);

    /// <summary>Paints a worn path between two points.</summary>
    public void PaintPath(Vector2 from, Vector2 to, float halfWidth)
    {
        var way = to - from;
        float length = way.LengthSquared();
        Paint(Path, Vector2.Min(from, to), Vector2.Max(from, to), halfWidth + 1, place =>
        {
            float along = length > 0 ? SimMath.Clamp01(Vector2.Dot(place - from, way) / length) : 0;
            return Worn((place - from - way * along).Length() - halfWidth);
        });
    }

    /// <summary>Paints a worn square with round corners.</summary>
    public void PaintYard(Vector2 center, float half)
    {
        const float round = 0.5f;
        Paint(Path, center, center, half + 1, place => Worn(FromSquare(place - center, half - round) - round));
    }

    /// <summary>Paints the shade below a square object and around its foot.</summary>
    public void ShadeSquare(Vector2 center, float half, float reach) =>
        Paint(Contact, center, center, half + reach, place => Fade(FromSquare(place - center, half) / reach));

    /// <summary>Paints the shade below a round object and around its foot.</summary>
    public void ShadeDisc(Vector2 center, float radius, float reach) =>
        Paint(Contact, center, center, radius + reach, place => Fade(((place - center).Length() - radius) / reach));

    /// <summary>Paints the light that lamps and windows cast on the ground at night.</summary>
    public void PaintLight(Vector2 center, float half, float reach, float strength) =>
        Paint(
            Light, center, center, half + reach,
            place => Fade(MathF.Max(0, FromSquare(place - center, half)) / reach) * strength);

    static float Worn(float distance) => SimMath.Clamp01(0.5f - distance * 0.8f);

    static float Fade(float distance)
    {
        float left = 1 - SimMath.Clamp01(distance);
        return left * left;
    }

    /// <summary>The distance of a point to a square around the origin; below 0 inside.</summary>
    static float FromSquare(Vector2 point, float half)
    {
        var beyond = Vector2.Abs(point) - new Vector2(half);
        return Vector2.Max(beyond, Vector2.Zero).Length() + MathF.Min(MathF.Max(beyond.X, beyond.Y), 0);
    }

    void Paint(int part, Vector2 min, Vector2 max, float reach, Func<Vector2, float> value)
    {
        var block = BlockAround(min - new Vector2(reach), max + new Vector2(reach));
        int left = int.Max(block.X, open.X), right = int.Min(block.X + block.Width, open.X + open.Width);
        int top = int.Max(block.Y, open.Y), bottom = int.Min(block.Y + block.Height, open.Y + open.Height);
        for (int y = top; y < bottom; y++)
        {
            for (int x = left; x < right; x++)
            {
                ref var texel = ref texels[(y * Size + x) * Parts + part];
                var painted = (Half)value(PlaceOf(x, y));
                if (painted > texel)
                    texel = painted;
            }
        }
        NoteChanged(top, bottom);
    }

    PixelRect BlockAround(Vector2 min, Vector2 max)
    {
        var (from, to) = ((min - corner) / Texel, (max - corner) / Texel);
        int left = int.Clamp((int)from.X, 0, Size), top = int.Clamp((int)from.Y, 0, Size);
        return new PixelRect(left, top, int.Clamp((int)to.X + 1, left, Size) - left, int.Clamp((int)to.Y + 1, top, Size) - top);
    }

    Vector2 PlaceOf(int x, int y) => corner + new Vector2(x + 0.5f, y + 0.5f) * Texel;

    float At(Vector2 place, int part)
    {
        var at = (place - corner) / Texel;
        int x = int.Clamp((int)at.X, 0, Size - 1), y = int.Clamp((int)at.Y, 0, Size - 1);
        return (float)texels[(y * Size + x) * Parts + part];
    }
}
