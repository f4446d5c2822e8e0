using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The colours of land and sea. The defaults are those of a green island in warm water.</summary>
public sealed record GroundPaint
{
    public static readonly GroundPaint Green = new();

    /// <summary>The colours of the town's ground in three tones, and where it is worn beside a path.</summary>
    public Colour Lawn { get; init; } = Colour.FromBytes(0x86, 0xB3, 0x52);
    public Colour LawnLight { get; init; } = Colour.FromBytes(0x97, 0xC0, 0x5C);
    public Colour LawnDark { get; init; } = Colour.FromBytes(0x7A, 0xA8, 0x4C);
    public Colour Worn { get; init; } = Colour.FromBytes(0x73, 0x9F, 0x48);

    public Colour Beach { get; init; } = Colour.FromBytes(0xF2, 0xDD, 0xA4);
    public Colour BeachDark { get; init; } = Colour.FromBytes(0xE8, 0xCC, 0x8C);
    public Colour Path { get; init; } = Colour.FromBytes(0xEB, 0xD3, 0xA0);

    /// <summary>The colours of the sea, from the shore outwards.</summary>
    public Colour Shallow { get; init; } = Colour.FromBytes(0x7F, 0xDA, 0xCB);
    public Colour Lagoon { get; init; } = Colour.FromBytes(0x38, 0xB6, 0xB6);
    public Colour Sea { get; init; } = Colour.FromBytes(0x1F, 0x93, 0xA3);
    public Colour Deep { get; init; } = Colour.FromBytes(0x14, 0x76, 0x8E);

    /// <summary>The colours of the high ground around the town, and of its cliffs.</summary>
    public Colour Meadow { get; init; } = Colour.FromBytes(0x65, 0x9A, 0x46);
    public Colour Cliff { get; init; } = Colour.FromBytes(0xD8, 0x9B, 0x63);

    /// <summary>The linear colours, in the order in which the land's shader expects them.</summary>
    internal Vector4[] ToLinear() =>
    [
        .. new[] { Lawn, LawnLight, LawnDark, Worn, Beach, BeachDark, Path, Shallow, Lagoon, Sea, Deep }
            .Select(colour => new Vector4(colour.R * colour.R, colour.G * colour.G, colour.B * colour.B, 1)),
    ];
}
