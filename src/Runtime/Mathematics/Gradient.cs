using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Colours that pass into one another, from 0 to 1, all as far apart.</summary>
public sealed class Gradient(params Color[] stops)
{
    readonly Vector4[] stops = [.. stops.Select(static stop => new Vector4(stop.R, stop.G, stop.B, stop.A))];

    public Color At(float share)
    {
        if (stops.Length == 0)
            return Color.White;
        float at = SimMath.Clamp01(share) * (stops.Length - 1);
        int index = (int)at;
        var color = index + 1 < stops.Length ? Vector4.Lerp(stops[index], stops[index + 1], at - index) : stops[index];
        return new Color(color.X, color.Y, color.Z, color.W);
    }
}
