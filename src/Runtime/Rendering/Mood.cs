using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The light of a scene: everything that makes noon or dusk of it. Plain daylight unless it says otherwise; colours are linear
/// (sRGB squared).
/// </summary>
public sealed record Mood
{
    public Vector3 TowardsSun { get; init; } = new(-0.62f, 0.95f, 0.34f);
    public Vector3 Sun { get; init; } = new(0.98f, 0.90f, 0.56f);

    /// <summary>Light from the sky, and the light that the ground throws back.</summary>
    public Vector3 Above { get; init; } = new(0.53f, 0.55f, 0.76f);
    public Vector3 Below { get; init; } = new(0.52f, 0.49f, 0.60f);

    public Vector3 Horizon { get; init; } = new(0.60f, 0.84f, 0.92f);
    public Vector3 Zenith { get; init; } = new(0.16f, 0.42f, 0.78f);

    /// <summary>How fast things fade into the horizon's colour, with the square of the distance.</summary>
    public float Haze { get; init; } = 0.000003f;
    public float Saturation { get; init; } = 1.02f;
    public float Exposure { get; init; } = 0.94f;

    /// <summary>0 by day; at 1 windows and lamps are fully lit.</summary>
    public float Night { get; init; }

    /// <summary>Clouds are painted, not lit: their tops and their shade, in sRGB.</summary>
    public Colour Cloud { get; init; } = Colour.White;
    public Colour CloudShade { get; init; } = Colour.FromBytes(0xB4, 0xBE, 0xE2);
}

/// <summary>A light that reaches only so far: blasts, muzzle flashes, lightning. The eight newest are drawn.</summary>
public sealed class PointLight : Component
{
    [Setting] float reach = 4;
    [Setting] Colour colour = Colour.White;
    [Setting] float strength = 1;

    public float Reach { get => reach; set => reach = value; }
    public Colour Colour { get => colour; set => colour = value; }
    public float Strength { get => strength; set => strength = value; }

    protected internal override void OnEnabled() => Stage.Parts.Get<ScenePicture>().Lamps.Add(this);

    protected internal override void OnDisabled() => Stage.Parts.Get<ScenePicture>().Lamps.Remove(this);
}
