/*
 * Recolours a graphic's vertices, by a gradient of colour or alpha or by blending in one colour.
 * UIVertexEffect takes the triangles out of the mesh, hands them to the subclass as a span and
 * puts them back. UIGradient divides that span into runs and finds each vertex's relative position
 * in its run, which its subclasses turn into a colour through Shade. The property setters go
 * through Change, which calls Refresh only if SetPropertyUtility reports a new value.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>An effect that modifies a graphic's vertices in place: three per triangle, six per quad or letter.</summary>
public abstract class UIVertexEffect : MeshEffect
{
    protected const int ONE_TEXT_VERTEX = 6;

    readonly List<UIVertex> mVertList = [];

    public sealed override void Modify(UIMesh mesh)
    {
        mesh.GetTriangles(mVertList);
        if (mVertList.Count == 0)
            return;
        // The span is a view of the list's own array, so subclasses write straight into the list.
        // The list must not grow or shrink until they return.
        Modify(CollectionsMarshal.AsSpan(mVertList));
        mesh.SetTriangles(mVertList);
    }

    /// <summary>
    /// A span has a fixed length, so an effect can alter vertices here but not add or remove them.
    /// </summary>
    public abstract void Modify(Span<UIVertex> vertices);

    protected void Change<T>(ref T field, T value) where T : struct
    {
        if (SetPropertyUtility.SetStruct(ref field, value))
            Refresh();
    }

    protected static Vector4 Parts(Colour colour) => new(colour.R, colour.G, colour.B, colour.A);
}

/// <summary>A colour gradient, from side to side and from bottom to top, over the whole graphic or over each letter.</summary>
public abstract class UIGradient : UIVertexEffect
{
    [Setting("gradientOffsetVertical")] float m_gradientOffsetVertical;
    [Setting("gradientOffsetHorizontal")] float m_gradientOffsetHorizontal;
    [Setting("splitTextGradient")] bool m_splitTextGradient;

    /// <summary>
    /// The offset is a share of the run's height. At 1 each vertex gets the top end of the gradient
    /// and at -1 the bottom end, so a wider range would change nothing.
    /// </summary>
    public float gradientOffsetVertical
    {
        get => m_gradientOffsetVertical;
        set => Change(ref m_gradientOffsetVertical, float.Clamp(value, -1, 1));
    }

    public float gradientOffsetHorizontal
    {
        get => m_gradientOffsetHorizontal;
        set => Change(ref m_gradientOffsetHorizontal, float.Clamp(value, -1, 1));
    }

    public bool splitTextGradient { get => m_splitTextGradient; set => Change(ref m_splitTextGradient, value); }

    /// <summary>A vertex's new colour at a position between 0 and 1, from the lower left.</summary>
    protected abstract ColourBytes Shade(ColourBytes own, float h, float v);

    public override void Modify(Span<UIVertex> vertices)
    {
        // Splitting makes each run one letter; otherwise a single run spans the graphic. With
        // splitting, 14 vertices give runs of 6, 6 and 2, the last cut short by the Min below.
        int length = m_splitTextGradient ? ONE_TEXT_VERTEX : vertices.Length;
        for (int start = 0; start < vertices.Length; start += length)
        {
            var run = vertices.Slice(start, int.Min(length, vertices.Length - start));
            // Starts from a real vertex, since starting from zero would stretch the bounds of a
            // run that lies away from the origin.
            var (min, max) = (run[0].Position, run[0].Position);
            foreach (ref var vertex in run)
                (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
            // Needs a second pass, because a position is relative to the bounds of the complete
            // run.
            foreach (ref var vertex in run)
            {
                var (at, size) = (vertex.Position - min, max - min);
                float h = Share(at.X, size.X, m_gradientOffsetHorizontal), v = Share(at.Y, size.Y, m_gradientOffsetVertical);
                vertex.Colour = Shade(vertex.Colour, h, v);
            }
        }

        // At 50 in a width of 200 with an offset of 0.25, the share is 0.25 + 0.25 = 0.5. A run
        // without extent counts as 0 before the offset, which avoids a division by zero.
        static float Share(float at, float size, float offset) => float.Clamp((size > 0 ? at / size : 0) + offset, 0, 1);
    }
}

public sealed class UIGradientColor : UIGradient
{
    /// <summary>
    /// White is neutral in the product that Shade forms, so a pair of sides left at white adds no
    /// tint.
    /// </summary>
    [Setting("colorTop")] Colour m_colorTop = Colour.White;
    [Setting("colorBottom")] Colour m_colorBottom = Colour.White;
    [Setting("colorLeft")] Colour m_colorLeft = Colour.White;
    [Setting("colorRight")] Colour m_colorRight = Colour.White;

    public Colour colorTop { get => m_colorTop; set => Change(ref m_colorTop, value); }
    public Colour colorBottom { get => m_colorBottom; set => Change(ref m_colorBottom, value); }
    public Colour colorLeft { get => m_colorLeft; set => Change(ref m_colorLeft, value); }
    public Colour colorRight { get => m_colorRight; set => Change(ref m_colorRight, value); }

    /// <summary>
    /// The two gradients are multiplied and not averaged, so a black bottom stays black whatever
    /// the left and right colours are.
    /// </summary>
    protected override ColourBytes Shade(ColourBytes own, float h, float v) =>
        (Colour)own * Colour.Lerp(m_colorBottom, m_colorTop, v) * Colour.Lerp(m_colorLeft, m_colorRight, h);
}

public sealed class UIGradientAlpha : UIGradient
{
    [Setting("alphaTop")] float m_alphaTop = 1;
    [Setting("alphaBottom")] float m_alphaBottom = 1;
    [Setting("alphaLeft")] float m_alphaLeft = 1;
    [Setting("alphaRight")] float m_alphaRight = 1;

    public float alphaTop { get => m_alphaTop; set => Change(ref m_alphaTop, float.Clamp(value, 0, 1)); }
    public float alphaBottom { get => m_alphaBottom; set => Change(ref m_alphaBottom, float.Clamp(value, 0, 1)); }
    public float alphaLeft { get => m_alphaLeft; set => Change(ref m_alphaLeft, float.Clamp(value, 0, 1)); }
    public float alphaRight { get => m_alphaRight; set => Change(ref m_alphaRight, float.Clamp(value, 0, 1)); }

    /// <summary>
    /// Multiplies both gradients into the vertex's own alpha. With top 1, bottom 0, left 1 and
    /// right 0.5, a vertex at h = 1 and v = 0.5 gets 0.5 * 0.5 = 0.25, which turns an alpha of 200
    /// into 50.
    /// </summary>
    protected override ColourBytes Shade(ColourBytes own, float h, float v)
    {
        float share = (m_alphaBottom + (m_alphaTop - m_alphaBottom) * v) * (m_alphaLeft + (m_alphaRight - m_alphaLeft) * h);
        // The clamp keeps the product within the range of a byte, as the setters' limits do not
        // cover values written to the fields directly. The cast drops the fraction.
        return own with { A = (byte)(own.A * float.Clamp(share, 0, 1)) };
    }
}

/// <summary>Blends one colour into a graphic, which keeps its own alpha.</summary>
public sealed class UIBlendColor : UIVertexEffect
{
    public enum BlendMode { Multiply, Additive, Subtractive, Override }

    [Setting("blendMode")] public BlendMode m_BlendMode;
    [Setting("color")] public Colour m_Color = Colour.White;

    public override void Modify(Span<UIVertex> vertices)
    {
        foreach (ref var vertex in vertices)
        {
            var (own, other) = (Parts(vertex.Colour), Parts(m_Color));
            // Works on all four parts, but the fourth is dropped below, so the alpha of m_Color
            // has no effect in any mode. An undefined mode leaves the colour alone.
            var mixed = m_BlendMode switch
            {
                BlendMode.Multiply => own * other,
                BlendMode.Additive => own + other,
                BlendMode.Subtractive => own - other,
                BlendMode.Override => other,
                _ => own,
            };
            // The cast binds before "with", so the alpha is copied from byte to byte without
            // rounding. Even Override therefore keeps a faded graphic faded.
            vertex.Colour = (ColourBytes)new Colour(mixed.X, mixed.Y, mixed.Z) with { A = vertex.Colour.A };
        }
    }
}

/// <summary>Sets a field and returns whether its value has changed.</summary>
public static class SetPropertyUtility
{
    public static bool SetClass<T>(ref T? current, T? value) where T : class => Set(ref current, value);

    public static bool SetStruct<T>(ref T current, T value) where T : struct => Set(ref current, value);

    /// <summary>
    /// Shared by both entries, whose constraints keep classes and structs apart. The default
    /// comparer accepts null and treats NaN as equal to NaN, so setting either again reports no
    /// change.
    /// </summary>
    static bool Set<T>(ref T current, T value)
    {
        if (EqualityComparer<T>.Default.Equals(current, value))
            return false;
        current = value;
        return true;
    }
}
