namespace Orvo.Runtime;

/// <summary>One key of a <see cref="Curve"/>. Its slopes before and after are in value per second.</summary>
public readonly record struct CurveKey(float Time, float Value, float SlopeIn = 0, float SlopeOut = 0);

/// <summary>
/// A value over time, interpolated between keys with tangents. Before the first and after the last key it is constant.
/// </summary>
public sealed class Curve(params CurveKey[] keys)
{
    const int Samples = 64;

    readonly CurveKey[] keys = [.. keys.OrderBy(key => key.Time)];
    float[]? samples;

    /// <summary>A curve from 0 to 1 in one second, slow at both ends.</summary>
    public static Curve Smooth { get; } = new(new CurveKey(0, 0), new CurveKey(1, 1));

    public static Curve Linear { get; } = new(new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1));

    public float At(float time)
    {
        if (keys.Length == 0)
            return 0;
        if (time <= keys[0].Time)
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        int next = 1;
        while (keys[next].Time <= time)
            next++;
        ref readonly var a = ref keys[next - 1];
        ref readonly var b = ref keys[next];
        float span = b.Time - a.Time, t = (time - a.Time) / span;
        if (float.IsInfinity(a.SlopeOut) || float.IsInfinity(b.SlopeIn)) // a step
            return a.Value;
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * a.Value + (t3 - 2 * t2 + t) * span * a.SlopeOut
             + (3 * t2 - 2 * t3) * b.Value + (t3 - t2) * span * b.SlopeIn;
    }

    /// <summary>The value within the first second, from a lookup table, for code that asks thousands of times a frame.</summary>
    public float AtShare(float time)
    {
        samples ??= MakeSamples();
        float at = SimMath.Clamp01(time) * Samples;
        int index = int.Min((int)at, Samples - 1);
        return samples[index] + (samples[index + 1] - samples[index]) * (at - index);
    }

    float[] MakeSamples()
    {
        var made = new float[Samples + 1];
        for (int i = 0; i <= Samples; i++)
            made[i] = At((float)i / Samples);
        return made;
    }
}
