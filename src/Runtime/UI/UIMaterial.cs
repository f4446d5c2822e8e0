using System.Numerics;

namespace Orvo.Runtime;

public enum Tone
{
    /// <summary>Unchanged colours.</summary>
    Plain,

    /// <summary>Grey instead of colours.</summary>
    Grey,

    /// <summary>Grey and half transparent, for elements that are not available now.</summary>
    Pale,

    /// <summary>One dark tone, so that only the outline is recognisable.</summary>
    Silhouette,

    /// <summary>An image blurred by "_Size" units.</summary>
    Blur,

    /// <summary>
    /// A text over a soft shadow with "_Size", "_Color" and "_Offset". Its glyphs must have been enlarged to make room.
    /// </summary>
    TextShadow,

    /// <summary>A text that glows. Colour and width are in its vertices.</summary>
    TextGlow,
}

/// <summary>Changes the colours of graphics when they are drawn. Graphics share a material or have their own copies.</summary>
public sealed class UIMaterial(Tone tone) : Thing
{
    Look look;

    public Tone Tone => tone;

    /// <summary>The place of the values in the shader's buffer; -1 until the material is first drawn.</summary>
    internal int Place { get; set; } = -1;

    internal Looks? Looks { get; set; }

    internal Look Look => look;

    /// <summary>Reads a file such as &lt;uimaterial tone="Grey"/&gt;.</summary>
    internal static UIMaterial? Read(AssetFile file) =>
        Element.Read(new StringReader(file.ReadText()), file.FullPath, Assets.Current.Fault) is { } root
            ? new UIMaterial(root.Value("tone", Tone.Plain))
            : null;

    public void Set(string property, float value)
    {
        if (property == "_Size")
            Change(look with { C = look.C with { X = value } });
    }

    public void Set(string property, Colour value)
    {
        if (property == "_Color")
            Change(look with { A = value.Parts });
    }

    public void Set(string property, Vector4 value)
    {
        if (property == "_Offset")
            Change(look with { B = value });
    }

    void Change(Look value)
    {
        look = value;
        Looks?.Set(Place, value);
    }
}

/// <summary>The materials that exist without any content, shared by all graphics that need them.</summary>
public sealed class UIMaterials
{
    /// <summary>The material of an image that keeps its colours on a disabled button.</summary>
    public UIMaterial Plain { get; } = new(Tone.Plain);

    public UIMaterial Grey { get; } = new(Tone.Grey);
    public UIMaterial Pale { get; } = new(Tone.Pale);
    public UIMaterial Silhouette { get; } = new(Tone.Silhouette);

    internal UIMaterial? Find(string name) => name switch
    {
        "plain" => Plain,
        "grey" => Grey,
        "pale" => Pale,
        "silhouette" => Silhouette,
        _ => null,
    };
}

/// <summary>The four vectors that a shader reads for a skin or a material.</summary>
readonly record struct Look(Vector4 A, Vector4 B, Vector4 C, Vector4 D);

/// <summary>The GPU buffer with all skins and materials that have been drawn.</summary>
sealed class Looks
{
    const int Most = 4096;
    readonly Dictionary<Look, int> known = [];
    Look[] items = new Look[64];
    int count = 1;

    public int Stamp { get; private set; } = 1;

    public ReadOnlySpan<Look> All => items.AsSpan(0, count);

    public int Find(in Look look)
    {
        if (!known.TryGetValue(look, out int place))
            known[look] = place = Add(look);
        return place;
    }

    public int Find(UIMaterial material)
    {
        if (material.Looks == this)
            return material.Place;
        material.Looks = this;
        return material.Place = Add(material.Look);
    }

    public void Set(int place, in Look look)
    {
        items[place] = look;
        Stamp++;
    }

    int Add(in Look look)
    {
        if (count == Most)
            return 0;
        if (count == items.Length)
            Array.Resize(ref items, count * 2);
        Set(count, look);
        return count++;
    }
}
