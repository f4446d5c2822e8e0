using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The colours of the style file for shapes, available on any thread and without a stage.</summary>
public static class Palette
{
    static readonly Styles styles = new();

    /// <summary>A colour by its name or as "#RRGGBB".</summary>
    public static bool TryGet(string name, out Vector3 colour)
    {
        bool isKnown = styles.TryReadColour(name, out var read);
        colour = read.Parts.AsVector3();
        return isKnown;
    }

    /// <summary>A colour that must exist.</summary>
    public static Vector3 Get(string name) =>
        TryGet(name, out var colour) ? colour : throw new InvalidDataException($"{Styles.File} has no colour \"{name}\".");
}
