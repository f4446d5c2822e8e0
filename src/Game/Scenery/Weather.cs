using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The island's wind, and the lights that the code refers to by name. The lights of each kind of island are content.
/// </summary>
public static class Weather
{
    /// <summary>The direction in which all smoke drifts.</summary>
    public static readonly Vector3 Wind = new(0.55f, 0, -0.2f);

    static readonly Mood day = new();

    /// <summary>The light of battles: a low red sun and violet shade.</summary>
    static readonly Mood dusk = new()
    {
        TowardsSun = new(-0.55f, 0.42f, 0.75f),
        Sun = new(1.35f, 0.62f, 0.28f),
        Above = new(0.27f, 0.29f, 0.70f),
        Below = new(0.34f, 0.24f, 0.46f),
        Horizon = new(1.00f, 0.45f, 0.62f),
        Zenith = new(0.22f, 0.14f, 0.62f),
        Haze = 0.000008f,
        Saturation = 1.05f,
        Exposure = 1,
        Night = 0.85f,
    };

    extension(Mood)
    {
        public static Mood Day => day;
        public static Mood Dusk => dusk;
    }
}
