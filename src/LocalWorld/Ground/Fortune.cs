using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// The computer's random numbers. The same purpose and numbers give the same sequence on every machine and at any time, so what
/// the computer does can be worked out when it is needed instead of being stored.
/// </summary>
static class Fortune
{
    /// <param name="purpose">Keeps the sequences for different things apart. Changing it changes every world's past.</param>
    /// <param name="numbers">What the draw is about, such as a uid and a day.</param>
    public static RandomSource Of(string purpose, params ReadOnlySpan<long> numbers)
    {
        ulong hash = 0;
        foreach (char letter in purpose)
            hash = Mix(hash, letter);
        foreach (long number in numbers)
            hash = Mix(hash, (ulong)number);
        return new RandomSource((uint)(hash >> 32));
    }

    static ulong Mix(ulong hash, ulong value)
    {
        hash = (hash + value + 1) * 0x9E3779B97F4A7C15;
        return hash ^ hash >> 29;
    }
}
