using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Shows a sprite, a skin of the style file, or without either a rectangle in one colour. A sprite with a border stretches
/// between its corners. Any of them can be used as a gauge.
/// </summary>
public sealed class Image : Graphic, IShowsState
{
    const float PinSize = 10;
    const float PinStep = 14;

    [Setting] Sprite? sprite;
    [Setting] string skin = "";
    [Setting] string track = "";
    [Setting] float radius = -1; // overrides the corner radius of the skin; a negative value keeps it
    [Setting] SkinState state;
    [Setting] FillMode fillMode;
    [Setting] float fillAmount = 1;
    [Setting] bool keepsAspect;
    [Setting] bool covers; // whether the sprite fills the rectangle unsqueezed, with the excess cut off
    [Setting] Vector2 keeps = new(0.5f); // the point of it that is never cut off, as fractions from the lower left

    public Sprite? Sprite { get => sprite; set => Change(ref sprite, value); }

    /// <summary>The name of a skin in the style file; it takes precedence over the sprite.</summary>
    public string Skin { get => skin; set => Change(ref skin, value ?? ""); }

    /// <summary>The name of the skin behind a gauge. The gauge fills its inside.</summary>
    public string Track { get => track; set => Change(ref track, value ?? ""); }

    public SkinState State { get => state; set => Change(ref state, value); }

    public FillMode FillMode { get => fillMode; set => Change(ref fillMode, value); }

    /// <summary>The share of the image that is shown, 0 to 1, if it has a <see cref="FillMode"/>.</summary>
    public float FillAmount { get => fillAmount; set => Change(ref fillAmount, SimMath.Clamp01(value)); }

    /// <summary>Whether the sprite keeps its proportions within the rectangle.</summary>
    public bool KeepsAspect { get => keepsAspect; set => Change(ref keepsAspect, value); }

    protected internal override Texture? MainTexture => skin == "" && picture is { Texture: { } texture } ? texture : null;

    SpritePicture? picture;

    void IShowsState.ShowState(SelectionState shown, bool instant) => State = shown switch
    {
        SelectionState.Pressed => SkinState.Pressed,
        SelectionState.Disabled => SkinState.Disabled,
        SelectionState.Highlighted => SkinState.Highlighted,
        _ => SkinState.Normal,
    };

    void Change<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        MarkChanged();
    }

    protected internal override void Fill(UIMesh mesh)
    {
        picture = null;
        var rect = Rect.Rect;
        if (track != "")
        {
            float rim = rect.Height < 8 ? 0 : rect.Height < 12 ? 1 : 2;
            AddSkin(mesh, track, rect);
            rect = new Rect(rect.X + rim, rect.Y + rim, MathF.Max(0, rect.Width - 2 * rim), MathF.Max(0, rect.Height - 2 * rim));
        }
        int below = mesh.Corners.Length;
        if (skin != "" && fillMode is >= FillMode.FromLeft and <= FillMode.FromTop)
        {
            if (fillAmount > 0)
                AddSkin(mesh, skin, Shrunk(rect)); // a bar keeps its round end
            return;
        }
        if (skin != "")
        {
            AddSkin(mesh, skin, rect);
        }
        else if (!sprite.Exists())
        {
            mesh.AddQuad(mesh.Snap(rect), Colour);
        }
        else if (sprite.Border.IsNone)
        {
            if (state == SkinState.Disabled && Material is null)
                mesh.SetTone(Tone.Pale);
            if (keepsAspect)
                rect = Fitted(rect, sprite.Size);
            var ratio = rect.Size / sprite.Size;
            float scale = MathF.Max(ratio.X, ratio.Y);
            var shown = sprite.At((covers ? scale : ratio.X) * mesh.PixelsPerUnit);
            picture = shown;
            var whole = new Vector2(shown.Width, shown.Height);
            var part = covers ? whole * ratio / scale : whole;
            var start = (whole - part) * new Vector2(keeps.X, 1 - keeps.Y);
            mesh.AddQuad(mesh.Snap(rect), shown.Part(start.X, start.Y, part.X, part.Y), Colour);
        }
        else
        {
            var shown = sprite.At(mesh.PixelsPerUnit);
            picture = shown;
            AddSlices(mesh, rect, shown, sprite.Border);
        }
        Filling.Cut(mesh, below, fillMode, fillAmount, rect);
    }

    void AddSkin(UIMesh mesh, string name, Rect rect)
    {
        var look = Stage.Parts.Get<Styles>().Drawn(name, state, radius, Stage.Log);
        float margin = mesh.IsSharp ? look.Margin : look.Margin + 1 / mesh.PixelsPerUnit; // room for smooth edges
        mesh.AddSkin(mesh.Snap(rect), margin, mesh.Looks.Find(look.Look), Colour.Packed);
        for (int i = 0; i < look.Pins; i++)
            AddPin(mesh, new Vector2(rect.Center.X + PinStep * (i - (look.Pins - 1) / 2f), rect.Y + 1));
    }

    /// <summary>Adds a pin: a square that stands on its corner.</summary>
    void AddPin(UIMesh mesh, Vector2 center)
    {
        var look = Stage.Parts.Get<Styles>().Drawn("pin", SkinState.Normal, 0, Stage.Log);
        var place = new Rect(center.X - PinSize / 2, center.Y - PinSize / 2, PinSize, PinSize);
        mesh.AddSkin(place, 1 / mesh.PixelsPerUnit, mesh.Looks.Find(look.Look), Colour.Packed, isTurned: true);
    }

    Rect Shrunk(Rect rect)
    {
        float width = rect.Width * fillAmount, height = rect.Height * fillAmount;
        return fillMode switch
        {
            FillMode.FromLeft => rect with { Width = width },
            FillMode.FromRight => rect with { X = rect.Right - width, Width = width },
            FillMode.FromBottom => rect with { Height = height },
            _ => rect with { Y = rect.Top - height, Height = height },
        };
    }

    static Rect Fitted(Rect rect, Vector2 size)
    {
        float scale = MathF.Min(rect.Width / size.X, rect.Height / size.Y);
        var fitted = size * scale;
        return new Rect(rect.Center.X - fitted.X / 2, rect.Center.Y - fitted.Y / 2, fitted.X, fitted.Y);
    }

    /// <summary>
    /// Adds a stretched sprite in nine parts. The corners keep their size, unless the rectangle is too small for them.
    /// </summary>
    void AddSlices(UIMesh mesh, Rect rect, in SpritePicture shown, Border border)
    {
        float across = MathF.Min(1, rect.Width / (border.Left + border.Right));
        float up = MathF.Min(1, rect.Height / (border.Bottom + border.Top));
        Span<float> x = [rect.X, rect.X + border.Left * across, rect.Right - border.Right * across, rect.Right];
        Span<float> y = [rect.Top, rect.Top - border.Top * up, rect.Y + border.Bottom * up, rect.Y];
        Span<float> column = [0, border.Left * shown.Scale, shown.Width - border.Right * shown.Scale, shown.Width];
        Span<float> row = [0, border.Top * shown.Scale, shown.Height - border.Bottom * shown.Scale, shown.Height];
        for (int j = 0; j < 3; j++)
        {
            for (int i = 0; i < 3; i++)
            {
                if (!(x[i + 1] > x[i] && y[j] > y[j + 1]))
                    continue;
                var place = mesh.Snap(new Rect(x[i], y[j + 1], x[i + 1] - x[i], y[j] - y[j + 1]));
                mesh.AddQuad(place, shown.Part(column[i], row[j], column[i + 1] - column[i], row[j + 1] - row[j]), Colour);
            }
        }
    }
}

/// <summary>Shows a texture as it is: a camera's picture, a photo, pixels written by code.</summary>
public sealed class RawImage : Graphic
{
    [Setting] Rect part = new(0, 0, 1, 1); // the part of the texture that is shown, as fractions from the upper left
    Texture? texture;

    /// <summary>The texture to show; null for a plain colour.</summary>
    public Texture? Texture
    {
        get => texture;
        set
        {
            texture = value;
            MarkChanged();
        }
    }

    protected internal override Texture? MainTexture => texture.Exists() ? texture : null;

    protected internal override void Fill(UIMesh mesh)
    {
        if (texture.Exists())
            mesh.AddQuad(mesh.Snap(Rect.Rect), part, Colour);
        else
            mesh.AddQuad(mesh.Snap(Rect.Rect), Colour);
    }
}
