using System.Numerics;
using System.Runtime.CompilerServices;

namespace Orvo.Runtime;

/// <summary>
/// A small tile of noise that repeats without a seam. The land's shader and the code that lays out land use the same one.
/// </summary>
public static class LandNoise
{
    public const int Size = 256;

    /// <summary>The texels, with four bytes each: soft clouds, a web of light, grain.</summary>
    static readonly byte[] texels = Make();

    public static ReadOnlySpan<byte> Texels => texels;

    /// <summary>The soft clouds at a place, -0.5 to 0.5; a smaller scale gives broader ones.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public static float At(Vector2 place, float scale)
    {
        float x = Wrapped(place.X * scale), y = Wrapped(place.Y * scale);
        int i = (int)x, j = (int)y;
        float u = x - i, v = y - j;
        float low = float.Lerp(Cloud(i, j), Cloud(i + 1, j), u), high = float.Lerp(Cloud(i, j + 1), Cloud(i + 1, j + 1), u);
        return float.Lerp(low, high, v) - 0.5f;

        static float Wrapped(float value) => (value - MathF.Floor(value)) * Size;
        static float Cloud(int x, int y) => texels[((y & Size - 1) * Size + (x & Size - 1)) * 4] / 255f;
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)] // it runs only once, before the runtime would optimise it
    static byte[] Make()
    {
        var random = new Random(3);
        float[][] grids = [.. new[] { 4, 8, 16, 32, 64 }
            .Select(cells => Enumerable.Range(0, cells * cells).Select(_ => random.NextSingle()).ToArray())];
        var web = new LightWeb(random);
        var made = new byte[Size * Size * 4];
        for (int y = 0; y < Size; y++)
        {
            for (int x = 0; x < Size; x++)
            {
                float u = (float)x / Size, v = (float)y / Size;
                float clouds = Value(grids[0], u, v) * 0.55f + Value(grids[1], u, v) * 0.3f + Value(grids[2], u, v) * 0.15f;
                float grain = Value(grids[2], u, v) * 0.5f + Value(grids[3], u, v) * 0.3f + Value(grids[4], u, v) * 0.2f;
                int at = (y * Size + x) * 4;
                made[at] = Stretched(clouds, 1.5f);
                made[at + 1] = (byte)(255 * web.At(u, v));
                made[at + 2] = Stretched(grain, 1.4f);
                made[at + 3] = 255;
            }
        }
        return made;

        static byte Stretched(float value, float by) => (byte)(255 * SimMath.Clamp01((value - 0.5f) * by + 0.5f));
    }

    /// <summary>Interpolates smoothly between the random values of a square grid.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static float Value(float[] grid, float u, float v)
    {
        int cells = (int)MathF.Sqrt(grid.Length);
        float x = u * cells, y = v * cells;
        int i = (int)x, j = (int)y;
        float s = x - i, t = y - j;
        s = s * s * (3 - 2 * s);
        t = t * t * (3 - 2 * t);
        return float.Lerp(float.Lerp(Cell(i, j), Cell(i + 1, j), s), float.Lerp(Cell(i, j + 1), Cell(i + 1, j + 1), s), t);

        float Cell(int a, int b) => grid[a % cells * cells + b % cells];
    }

    /// <summary>
    /// A web of bright lines where two random points are equally near, like the light on the floor of shallow water.
    /// </summary>
    sealed class LightWeb(Random random)
    {
        const int Cells = 10;

        readonly Vector2[] points =
        [
            .. Enumerable.Range(0, Cells * Cells)
                .Select(i => new Vector2(
                    i / Cells + 0.15f + 0.7f * random.NextSingle(), i % Cells + 0.15f + 0.7f * random.NextSingle())),
        ];

        [MethodImpl(MethodImplOptions.AggressiveOptimization)]
        public float At(float u, float v)
        {
            var place = new Vector2(u, v) * Cells;
            float first = 9, second = 9;
            for (int i = -2; i <= 2; i++)
            {
                for (int j = -2; j <= 2; j++)
                {
                    int x = (int)place.X + i, y = (int)place.Y + j, column = (x + Cells) % Cells, row = (y + Cells) % Cells;
                    var point = points[column * Cells + row] + new Vector2(x - column, y - row);
                    float distance = (point - place).Length();
                    if (distance < first)
                        (first, second) = (distance, first);
                    else if (distance < second)
                        second = distance;
                }
            }
            float line = SimMath.Clamp01(1 - (second - first) * 2.2f);
            return line * line;
        }
    }
}
