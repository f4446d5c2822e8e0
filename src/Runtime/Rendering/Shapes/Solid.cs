using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// The surface of a face: its colour, and how much it sways, waves, glows at night and takes the side's colour.
/// </summary>
public readonly record struct Skin(Vector3 Colour, float Sway = 0, float Wave = 0, float Glow = 0, float Side = 0);

/// <summary>A flat polygon, with its corners in order.</summary>
/// <param name="Points">The corners, counter-clockwise for who looks at the face.</param>
/// <param name="Normal">The direction in which the face looks.</param>
/// <param name="Skin">The surface.</param>
/// <param name="Shape">The element that describes the face; null if code made it.</param>
public readonly record struct Face(Vector3[] Points, Vector3 Normal, Skin Skin, Element? Shape = null)
{
    /// <summary>The distance within which corners count as lying on a cut.</summary>
    const float Thin = 1e-5f;

    /// <summary>The part of the face that reaches up to a distance along an axis; null if that is nothing.</summary>
    public Face? UpTo(Vector3 axis, float distance)
    {
        List<Vector3> kept = [];
        for (int i = 0; i < Points.Length; i++)
        {
            var (p, next) = (Points[i], Points[(i + 1) % Points.Length]);
            float side = Vector3.Dot(p, axis) - distance, nextSide = Vector3.Dot(next, axis) - distance;
            if (side <= Thin)
                kept.Add(p);
            if (side * nextSide < 0 && MathF.Abs(side) > Thin && MathF.Abs(nextSide) > Thin)
                kept.Add(p + (next - p) * (side / (side - nextSide)));
        }
        return kept.Count > 2 ? this with { Points = [.. kept] } : null;
    }
}

/// <summary>
/// Collects the flat faces of shapes; each kind of shape has a file of its own. Every shape stands on its own origin, and y is
/// up.
/// </summary>
public sealed partial class Solid
{
    /// <summary>The length below which an edge of an outline counts as a bevel, and is drawn like one.</summary>
    const float BevelLength = 0.13f;

    public List<Face> Faces { get; } = [];

    /// <summary>The transform of the next shape.</summary>
    public Matrix4x4 At { get; set; } = Matrix4x4.Identity;

    public Skin Skin { get; set; }

    /// <summary>The element of the next shape.</summary>
    public Element? Shape { get; set; }

    /// <summary>The brightness of bevels, which makes them look worn.</summary>
    public float Edge { get; set; } = 1.1f;

    /// <summary>Adds a face that looks outwards, whatever the order of its vertices.</summary>
    public void AddFace(Vector3 outward, float light, params ReadOnlySpan<Vector3> corners)
    {
        var points = new Vector3[corners.Length];
        for (int i = 0; i < points.Length; i++)
            points[i] = Vector3.Transform(corners[i], At);
        var normal = Vector3.Zero;
        for (int i = 0; i < points.Length; i++)
            normal += Vector3.Cross(points[i], points[(i + 1) % points.Length]);
        if (normal.LengthSquared() < 1e-12f)
            return;
        normal = Vector3.Normalize(normal);
        if (Vector3.Dot(normal, Vector3.TransformNormal(outward, At)) < 0)
        {
            Array.Reverse(points);
            normal = -normal;
        }
        var skin = Skin with { Colour = Vector3.Clamp(Skin.Colour * light, Vector3.Zero, Vector3.One) };
        Faces.Add(new Face(points, normal, skin, Shape));
    }

    /// <summary>Bakes all faces into one mesh, with the shade that they cast on each other.</summary>
    public Mesh Bake(bool hasGround = true) =>
        ShadeBaker.Bake([new(this, Matrix4x4.Identity, hasGround, hasGround)], hasGround, omitsBuried: false)[0] ?? new Mesh();

    void AddPainted(Vector3 outward, float light, Vector3 colour, params ReadOnlySpan<Vector3> corners)
    {
        var skin = Skin;
        Skin = skin with { Colour = colour };
        AddFace(outward, light, corners);
        Skin = skin;
    }
}
