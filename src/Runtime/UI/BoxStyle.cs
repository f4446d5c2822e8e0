using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The states in which a control can be shown.</summary>
public enum SkinState { Normal, Pressed, Disabled, Highlighted }

/// <summary>
/// The look of a box: a face with a gradient from top to bottom, a light line and a darker lower edge that follow its corners, an
/// outline, a shadow. It is exact at every size, since the shader computes it. Lengths are in units.
/// </summary>
public sealed record BoxStyle
{
    public Colour FaceTop { get; init; } = Colour.White;
    public Colour FaceBottom { get; init; } = Colour.White;

    /// <summary>The height over which the face's gradient runs; 0 stands for the whole height.</summary>
    public float FaceHeight { get; init; }

    /// <summary>Whether the gradient runs from the middle outwards instead.</summary>
    public bool IsRadial { get; init; }

    /// <summary>How far above the middle a radial gradient starts, as a share of half the height.</summary>
    public float RadialUp { get; init; }

    public Colour Light { get; init; }
    public float LightSize { get; init; }
    public Colour Edge { get; init; }
    public float EdgeSize { get; init; }
    public Colour Outline { get; init; }
    public float OutlineSize { get; init; }
    public float Radius { get; init; }
    public Colour Shadow { get; init; }
    public float ShadowDown { get; init; }
    public float ShadowSoft { get; init; }

    /// <summary>The number of pins on the middle of the lower outline, which show a grade without its colour.</summary>
    public int Pins { get; init; }

    /// <summary>The colour of texts on the box.</summary>
    public Colour Text { get; init; } = Colour.Black;

    /// <summary>The look of the box when it is disabled.</summary>
    public BoxStyle? Disabled { get; init; }

    /// <summary>How far the box is drawn beyond its rectangle.</summary>
    internal float Margin => Shadow.A > 0 ? ShadowDown + ShadowSoft * 1.5f + 1 : 0;

    /// <summary>The look of the box in a state. When it is pressed, its edge's colour shades it from above.</summary>
    public BoxStyle In(SkinState state) => state switch
    {
        SkinState.Pressed when EdgeSize > 0 => this with { FaceTop = FaceBottom, Light = Edge, LightSize = 3, EdgeSize = 2 },
        SkinState.Highlighted when EdgeSize > 0 => this with { FaceTop = Brighten(FaceTop), FaceBottom = Brighten(FaceBottom) },
        SkinState.Disabled => Disabled ?? this,
        _ => this,
    };

    static Colour Brighten(Colour colour) => Colour.Lerp(colour, Colour.White, 0.18f);

    /// <summary>Converts the style to the form that the shader reads.</summary>
    internal Look MakeLook()
    {
        float alphas = Pack(FaceTop.A, OutlineSize > 0 ? Outline.A : FaceTop.A, Shadow.A);
        return new Look(
            new Vector4(Pack(FaceTop), Pack(FaceBottom), Pack(Light), Pack(Edge)),
            new Vector4(Pack(Outline), Pack(Shadow), alphas, Radius),
            new Vector4(OutlineSize, LightSize, EdgeSize, IsRadial ? -MathF.Max(FaceHeight, 0.01f) : FaceHeight),
            new Vector4(ShadowDown, ShadowSoft, RadialUp, FaceBottom.A));
    }

    static float Pack(Colour colour) => Pack(colour.R, colour.G, colour.B);

    /// <summary>Packs three bytes into one float, which holds them exactly.</summary>
    static float Pack(float a, float b, float c) => Byte(a) * 65536 + Byte(b) * 256 + Byte(c);

    static float Byte(float part) => MathF.Floor(SimMath.Clamp01(part) * 255 + 0.5f);
}

/// <summary>A skin in one state, ready for drawing.</summary>
readonly record struct DrawnBox(Look Look, float Margin, int Pins);

/// <summary>The font, size and colour of texts.</summary>
public sealed record TextStyle(float Size, float LineHeight, bool IsStrong, Colour Colour);

/// <summary>The measures of buttons of one size, in units.</summary>
public sealed record ButtonStyle
{
    public float Height { get; init; } = 56;
    public float Radius { get; init; } = 14;
    public float Edge { get; init; } = 5;

    /// <summary>The space to the left and right of the contents.</summary>
    public float Padding { get; init; } = 22;

    /// <summary>The space between icon and text.</summary>
    public float Gap { get; init; } = 8;

    public float Icon { get; init; } = 30;

    /// <summary>The text style of its label.</summary>
    public string Text { get; init; } = "value";

    /// <summary>The skin whose shadow buttons of this size have; those over the scene need one.</summary>
    public BoxStyle? Shadow { get; init; }

    /// <summary>A skin with the corners, the lower edge and the shadow of this size.</summary>
    public BoxStyle Fit(BoxStyle skin) => skin with
    {
        Shadow = Shadow?.Shadow ?? skin.Shadow,
        ShadowDown = Shadow?.ShadowDown ?? skin.ShadowDown,
        ShadowSoft = Shadow?.ShadowSoft ?? skin.ShadowSoft,
        Radius = Radius,
        EdgeSize = skin.EdgeSize > 0 ? Edge : 0,
        Disabled = skin.Disabled is { } disabled ? Fit(disabled) : null,
    };
}
