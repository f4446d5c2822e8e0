using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The names of colours that shapes use. The look of the whole island hangs on these few.</summary>
public static class Palette
{
    static readonly Dictionary<string, Vector3> named = new()
    {
        ["ink"] = Hex(0x17243D), ["navy"] = Hex(0x24385B), ["cream"] = Hex(0xFFF6E3), ["paper"] = Hex(0xF3E4C4),
        ["amber"] = Hex(0xFFB52E), ["amberDeep"] = Hex(0xD98A0B), ["leaf"] = Hex(0x59B85C), ["leafDeep"] = Hex(0x3B8C42),
        ["coral"] = Hex(0xE5484D), ["coralDeep"] = Hex(0xAE2B35), ["violet"] = Hex(0x8E5CF7), ["violetDeep"] = Hex(0x6638C9),
        ["lagoon"] = Hex(0x38B6B6), ["sea"] = Hex(0x1C7C8C), ["deep"] = Hex(0x0E4D64),
        // land
        ["sand"] = Hex(0xF2DDA4), ["grass"] = Hex(0x7DBB4E), ["moss"] = Hex(0x4F8F3A), ["rock"] = Hex(0x8C8F9A),
        ["snow"] = Hex(0xF4F8FB), ["lava"] = Hex(0xE4572E), ["meadow"] = Hex(0x659A46), ["lawn"] = Hex(0x88B454),
        ["cliff"] = Hex(0xD89B63), ["cliffDeep"] = Hex(0xB9764A), ["boulder"] = Hex(0xC4B3A2), ["paving"] = Hex(0xE9D6AE),
        // what is built
        ["wood"] = Hex(0xA9703F), ["timber"] = Hex(0x7A4B2B), ["log"] = Hex(0xC98B50), ["plaster"] = Hex(0xEFE3CE),
        ["brick"] = Hex(0xC66B4A), ["roof"] = Hex(0xD4553A), ["stone"] = Hex(0xE6D3AE), ["iron"] = Hex(0x5B6472),
        ["steel"] = Hex(0xB9C9D8), ["glass"] = Hex(0x9ADCE6), ["lamp"] = Hex(0xFFE39A), ["titan"] = Hex(0x9DBDE6),
        ["fuel"] = Hex(0x35A05C), ["skin"] = Hex(0xF1BE93),
        // what grows
        ["bark"] = Hex(0x8A5A36), ["crown"] = Hex(0x528A40), ["crownWarm"] = Hex(0x78A040), ["pine"] = Hex(0x2C7358),
        ["palm"] = Hex(0x9CB848), ["blossom"] = Hex(0xF2A0AE),
    };

    /// <summary>A colour by its name or as "#RRGGBB".</summary>
    public static bool TryGet(string name, out Vector3 colour)
    {
        if (named.TryGetValue(name, out colour))
            return true;
        if (!Colour.TryParse(name, out var parsed))
            return false;
        colour = new Vector3(parsed.R, parsed.G, parsed.B);
        return true;
    }

    /// <summary>A colour that is known to be there.</summary>
    public static Vector3 Get(string name) => named[name];

    static Vector3 Hex(int value) => new Vector3(value >> 16, value >> 8 & 255, value & 255) / 255;
}
