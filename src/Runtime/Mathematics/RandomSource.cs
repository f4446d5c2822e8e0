using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// A small random number generator whose numbers depend only on its seed. Without a seed it starts differently each time.
/// </summary>
public sealed class RandomSource(uint seed)
{
    ulong state = FirstState(seed);

    public RandomSource() : this((uint)Random.Shared.Next())
    {
    }

    /// <summary>Reseeds the generator.</summary>
    public void Restart(uint from) => state = FirstState(from);

    static ulong FirstState(uint seed) => (seed + 0x9E3779B97F4A7C15) * 0xBF58476D1CE4E5B9;

    /// <summary>A random number of 32 bits.</summary>
    public uint Next()
    {
        state += 0x9E3779B97F4A7C15;
        ulong z = state;
        z = (z ^ z >> 30) * 0xBF58476D1CE4E5B9;
        z = (z ^ z >> 27) * 0x94D049BB133111EB;
        return (uint)(z >> 32);
    }

    /// <summary>A random integer from the first value up to, but not including, the second.</summary>
    public int Range(int from, int below) => below <= from ? from : from + (int)((ulong)Next() * (uint)(below - from) >> 32);

    /// <summary>A random number between two values, both included.</summary>
    public float Range(float from, float to) => from + (to - from) * Unit();

    /// <summary>A random number from 0 to 1, both included.</summary>
    public float Unit() => (Next() >> 8) / 16777215f;

    public Vector3 InSphere()
    {
        while (true)
        {
            var p = new Vector3(Range(-1f, 1f), Range(-1f, 1f), Range(-1f, 1f));
            if (SimMath.Dot(p, p) <= 1)
                return p;
        }
    }

    public Vector2 InDisc()
    {
        while (true)
        {
            var p = new Vector2(Range(-1f, 1f), Range(-1f, 1f));
            if (p.X * p.X + p.Y * p.Y <= 1)
                return p;
        }
    }
}
