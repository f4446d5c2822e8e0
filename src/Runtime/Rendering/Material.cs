using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The way in which a material is lit and hides what is behind it.</summary>
public enum Surface
{
    /// <summary>Lit; casts a shadow and hides what is behind it.</summary>
    Solid,

    /// <summary>Unlit, and transparent by its alpha.</summary>
    Sheet,

    /// <summary>Adds its light to what is behind it.</summary>
    Glow,

    /// <summary>Like a sheet, but drawn over everything that would hide it.</summary>
    Overlay,
}

/// <summary>
/// The look of renderers apart from their shape, as properties by name. Renderers share a material or have a copy of their own; a
/// change is visible at once on all that use it.
/// </summary>
public sealed class Material : Asset
{
    /// <summary>The name of a colour that is blended over the lit surface; its alpha is the strength.</summary>
    public const string AddColourProperty = "_AddColor";

    public const string ColourProperty = "_Color", TintColourProperty = "_TintColor", AlphaProperty = "_Alpha";

    /// <summary>The names of a point and a distance: everything closer to the point is left out.</summary>
    public const string CenterProperty = "_Center", DistanceProperty = "_Distance";

    readonly List<Renderer> users = [];
    Dictionary<string, Vector4>? others;
    [Setting] Surface surface;
    [Setting] Texture? texture;
    [Setting] Vector2 textureScale = Vector2.One;
    [Setting] Vector2 textureOffset;
    [Setting] Colour colour = Colour.White;
    [Setting] Colour tintColour = Colour.White;
    [Setting] Colour addColour = Colour.Clear;
    [Setting] float alpha = 1;
    Vector4 hole;

    public Material(string name, Surface surface = Surface.Solid)
    {
        Name = name;
        this.surface = surface;
    }

    Material()
    {
    }

    public Surface Surface => surface;

    public Texture? Texture { get => texture; set => texture = value; }

    /// <summary>The number of repetitions of the texture on the surface, each way.</summary>
    public Vector2 TextureScale { get => textureScale; set => textureScale = value; }

    public Vector2 TextureOffset { get => textureOffset; set => textureOffset = value; }

    /// <summary>The main colour.</summary>
    public Colour Colour { get => colour; set => SetColour(ColourProperty, value); }

    internal Colour AddColour => addColour;

    /// <summary>The product of all colours and the alpha with which the surface is multiplied.</summary>
    internal Colour Tint => (colour * tintColour).WithAlpha(colour.A * tintColour.A * alpha);

    internal Vector4 Hole => hole;

    /// <summary>Whether renderers with this material can be drawn as instances.</summary>
    internal bool IsPlain => surface == Surface.Solid && Tint == Colour.White;

    public Colour GetColour(string property) => Colour.FromParts(GetVector(property));

    public float GetFloat(string property) => GetVector(property).X;

    /// <summary>The value of a property; zeros if it was never set.</summary>
    public Vector4 GetVector(string property) => property switch
    {
        ColourProperty => colour.Parts,
        TintColourProperty => tintColour.Parts,
        AddColourProperty => addColour.Parts,
        AlphaProperty => new Vector4(alpha, 0, 0, 0),
        CenterProperty => hole with { W = 0 },
        DistanceProperty => new Vector4(hole.W, 0, 0, 0),
        _ => others?.GetValueOrDefault(property) ?? default,
    };

    public void SetColour(string property, Colour value) => SetVector(property, value.Parts);

    public void SetFloat(string property, float value) => SetVector(property, new Vector4(value, 0, 0, 0));

    public void SetVector(string property, Vector4 value)
    {
        if (GetVector(property) == value)
            return;
        switch (property)
        {
            case ColourProperty:
                colour = Colour.FromParts(value);
                break;
            case TintColourProperty:
                tintColour = Colour.FromParts(value);
                break;
            case AddColourProperty:
                addColour = Colour.FromParts(value);
                break;
            case AlphaProperty:
                alpha = value.X;
                break;
            case CenterProperty:
                hole = value with { W = hole.W };
                break;
            case DistanceProperty:
                hole.W = value.X;
                break;
            default:
                (others ??= [])[property] = value;
                return;
        }
        foreach (var user in users)
            user.OnMaterialChanged();
    }

    public Material Copy() => new(Name, surface)
    {
        texture = texture, textureScale = textureScale, textureOffset = textureOffset,
        colour = colour, tintColour = tintColour, addColour = addColour, alpha = alpha, hole = hole,
        others = others is null ? null : new(others),
    };

    internal void Join(Renderer renderer)
    {
        renderer.MaterialSlot = users.Count;
        users.Add(renderer);
    }

    internal void Leave(Renderer renderer)
    {
        var last = users[^1];
        users[renderer.MaterialSlot] = last;
        last.MaterialSlot = renderer.MaterialSlot;
        users.RemoveAt(users.Count - 1);
    }
}

/// <summary>The materials that exist without any content.</summary>
sealed class BuiltInMaterials
{
    public Material Solid { get; } = new("Solid");
    public Material Sheet { get; } = new("Sheet", Surface.Sheet);
    public Material Glow { get; } = new("Glow", Surface.Glow);
}
