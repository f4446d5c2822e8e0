using System.Numerics;

namespace Orvo.Runtime;

/// <summary>How a material meets the light and what lies behind it.</summary>
public enum Surface
{
    /// <summary>Lit, casts a shadow, hides what is behind.</summary>
    Solid,

    /// <summary>Shown as painted, see-through by its alpha.</summary>
    Sheet,

    /// <summary>Adds its light to what is behind.</summary>
    Glow,
}

/// <summary>
/// What renderers look like beside their shape, as properties by name. Renderers share a material or have a copy of their own;
/// a change shows at once on all that use it.
/// </summary>
public sealed class Material(string name, Surface surface = Surface.Solid) : Thing
{
    /// <summary>Laid over the lit surface: its alpha says how much of it is seen.</summary>
    public const string AddColorProperty = "_AddColor";

    const string MainColorProperty = "_Color", TintProperty = "_TintColor", AlphaProperty = "_Alpha";
    const string CenterProperty = "_Center", DistanceProperty = "_Distance";

    readonly Dictionary<string, Vector4> values = new() { [MainColorProperty] = Vector4.One, [TintProperty] = Vector4.One };
    readonly List<Renderer> users = [];
    GpuTexture? texture;
    Vector2 textureScale = Vector2.One;
    Vector2 textureOffset;

    public string Name => name;
    public Surface Surface => surface;

    public GpuTexture? Texture
    {
        get => texture;
        set
        {
            texture = value;
            NoteChange();
        }
    }

    /// <summary>How often the texture lies on the surface, each way.</summary>
    public Vector2 TextureScale { get => textureScale; set => textureScale = value; }

    public Vector2 TextureOffset { get => textureOffset; set => textureOffset = value; }

    /// <summary>Its main colour.</summary>
    public Color Color { get => GetColor(MainColorProperty); set => SetColor(MainColorProperty, value); }

    internal Color AddColor { get; private set; } = Color.Clear;

    /// <summary>Everything that its colours are multiplied with.</summary>
    internal Color Tint { get; private set; } = Color.White;

    /// <summary>What lies nearer to this point than its last part is left out.</summary>
    internal Vector4 Hole { get; private set; }

    /// <summary>Whether many things can be drawn at once with it.</summary>
    internal bool IsPlain => surface == Surface.Solid && Tint == Color.White;

    public bool Has(string property) => values.ContainsKey(property);

    public Color GetColor(string property)
    {
        var v = GetVector(property);
        return new Color(v.X, v.Y, v.Z, v.W);
    }

    public float GetFloat(string property) => GetVector(property).X;

    /// <summary>A property's value; zeros where it was never set.</summary>
    public Vector4 GetVector(string property) => values.GetValueOrDefault(property);

    public void SetColor(string property, Color color) => SetVector(property, new Vector4(color.R, color.G, color.B, color.A));

    public void SetFloat(string property, float value) => SetVector(property, new Vector4(value, 0, 0, 0));

    public void SetVector(string property, Vector4 value)
    {
        if (values.TryGetValue(property, out var known) && known == value)
            return;
        values[property] = value;
        AddColor = GetColor(AddColorProperty);
        Tint = GetColor(MainColorProperty) * GetColor(TintProperty);
        if (values.TryGetValue(AlphaProperty, out var alpha))
            Tint = Tint.WithAlpha(Tint.A * alpha.X);
        Hole = GetVector(CenterProperty) with { W = GetFloat(DistanceProperty) };
        NoteChange();
    }

    public Material Copy()
    {
        var copy = new Material(name, surface)
        {
            texture = texture, textureScale = textureScale, textureOffset = textureOffset, AddColor = AddColor, Tint = Tint, Hole = Hole,
        };
        foreach (var (property, value) in values)
            copy.values[property] = value;
        return copy;
    }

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

    void NoteChange()
    {
        foreach (var user in users)
            user.OnMaterialChanged();
    }
}

/// <summary>The materials that are there without any content.</summary>
sealed class BuiltInMaterials
{
    public Material Solid { get; } = new("Solid");
    public Material Sheet { get; } = new("Sheet", Surface.Sheet);
}
