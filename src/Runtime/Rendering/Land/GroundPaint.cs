using System.Numerics;

namespace Orvo.Runtime;

/// <summary>What land and sea are painted with: a green island in warm water, where nothing else is said.</summary>
public sealed record GroundPaint
{
    public static readonly GroundPaint Green = new();

    /// <summary>The ground of the town in three tones, and where it is worn beside a path.</summary>
    public Color Lawn { get; init; } = Color.FromBytes(0x86, 0xB3, 0x52);
    public Color LawnLight { get; init; } = Color.FromBytes(0x97, 0xC0, 0x5C);
    public Color LawnDark { get; init; } = Color.FromBytes(0x7A, 0xA8, 0x4C);
    public Color Worn { get; init; } = Color.FromBytes(0x73, 0x9F, 0x48);

    public Color Beach { get; init; } = Color.FromBytes(0xF2, 0xDD, 0xA4);
    public Color BeachDark { get; init; } = Color.FromBytes(0xE8, 0xCC, 0x8C);
    public Color Path { get; init; } = Color.FromBytes(0xEB, 0xD3, 0xA0);

    /// <summary>From the shore outwards.</summary>
    public Color Shallow { get; init; } = Color.FromBytes(0x7F, 0xDA, 0xCB);
    public Color Lagoon { get; init; } = Color.FromBytes(0x38, 0xB6, 0xB6);
    public Color Sea { get; init; } = Color.FromBytes(0x1F, 0x93, 0xA3);
    public Color Deep { get; init; } = Color.FromBytes(0x14, 0x76, 0x8E);

    /// <summary>The high ground around the town, and its cliffs.</summary>
    public Color Meadow { get; init; } = Color.FromBytes(0x65, 0x9A, 0x46);
    public Color Cliff { get; init; } = Color.FromBytes(0xD8, 0x9B, 0x63);

    /// <summary>In the order in which the land's shader counts them, linear.</summary>
    internal Vector4[] Linear => linear ??=
        [.. new[] { Lawn, LawnLight, LawnDark, Worn, Beach, BeachDark, Path, Shallow, Lagoon, Sea, Deep }
            .Select(color => new Vector4(color.R * color.R, color.G * color.G, color.B * color.B, 1))];

    Vector4[]? linear;
}
