using System.Numerics;

namespace Orvo.Runtime;

public enum Tone
{
    /// <summary>As it is.</summary>
    Plain,

    /// <summary>Without colour.</summary>
    Grey,

    /// <summary>Without colour and half gone into what is behind: cannot be had now.</summary>
    Pale,

    /// <summary>One dark tone, only the outline tells what it is.</summary>
    Silhouette,

    /// <summary>A picture blurred by "_Size" units.</summary>
    Blur,

    /// <summary>A text over a soft shadow: "_Size", "_Color", "_Offset". Its glyphs must have been grown to make room.</summary>
    TextShadow,

    /// <summary>A text that glows. Colour and width come with its corners.</summary>
    TextGlow,
}

/// <summary>How a graphic's colours change on the way to the screen. Graphics share one or have their own copies.</summary>
public sealed class UIMaterial(Tone tone) : Thing
{
    Look look;

    public Tone Tone => tone;

    /// <summary>Where the shader finds its values; -1 until it is first drawn.</summary>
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

/// <summary>The materials that are there without any content, shared by all that need them.</summary>
public sealed class UIMaterials
{
    /// <summary>For a picture that keeps its colours on a disabled button.</summary>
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

/// <summary>Four vectors that a shader reads for a skin or a material.</summary>
readonly record struct Look(Vector4 A, Vector4 B, Vector4 C, Vector4 D);

/// <summary>All skins and materials that have been drawn, as a buffer on the GPU.</summary>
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
