using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The light of a scene, from noon to dusk. The defaults are plain daylight; colours are linear (sRGB squared).
/// </summary>
public sealed record Mood
{
    public Vector3 TowardsSun { get; init; } = new(-0.62f, 0.95f, 0.34f);
    public Vector3 Sun { get; init; } = new(0.98f, 0.90f, 0.56f);

    /// <summary>The light from the sky, and the light that the ground reflects.</summary>
    public Vector3 Above { get; init; } = new(0.53f, 0.55f, 0.76f);
    public Vector3 Below { get; init; } = new(0.52f, 0.49f, 0.60f);

    public Vector3 Horizon { get; init; } = new(0.60f, 0.84f, 0.92f);
    public Vector3 Zenith { get; init; } = new(0.16f, 0.42f, 0.78f);

    /// <summary>How fast objects fade into the horizon's colour, with the square of the distance.</summary>
    public float Haze { get; init; } = 0.000003f;
    public float Saturation { get; init; } = 1.02f;
    public float Exposure { get; init; } = 0.94f;

    /// <summary>The amount of artificial light: 0 by day; at 1 windows and lamps are fully lit.</summary>
    public float Night { get; init; }

    /// <summary>The colours of the clouds' tops and of their shade, in sRGB. Clouds are painted, not lit.</summary>
    public Colour Cloud { get; init; } = Colour.White;
    public Colour CloudShade { get; init; } = Colour.FromBytes(0xB4, 0xBE, 0xE2);
}

/// <summary>A light with a limited range, for explosions, muzzle flashes and lightning. The eight newest are drawn.</summary>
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
