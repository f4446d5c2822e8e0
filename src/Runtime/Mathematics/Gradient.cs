using System.Numerics;

namespace Orvo.Runtime;

/// <summary>A gradient of evenly spaced colours from 0 to 1, blended linearly.</summary>
public sealed class Gradient(params Colour[] stops)
{
    readonly Vector4[] stops = [.. stops.Select(static stop => stop.Parts)];

    internal Vector4 PartsAt(float share)
    {
        if (stops.Length == 0)
            return Vector4.One;
        float at = SimMath.Clamp01(share) * (stops.Length - 1);
        int index = (int)at;
        return index + 1 < stops.Length ? Vector4.Lerp(stops[index], stops[index + 1], at - index) : stops[index];
    }
}
