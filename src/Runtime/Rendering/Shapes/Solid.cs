using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// What a face carries beside its place: its colour, and how much it sways, waves, glows at night and takes the side's
/// colour.
/// </summary>
public readonly record struct Skin(Vector3 Colour, float Sway = 0, float Wave = 0, float Glow = 0, float Side = 0);

/// <summary>A flat polygon, with its corners in order.</summary>
public readonly record struct Face(Vector3[] Points, Vector3 Normal, Skin Skin);

/// <summary>
/// Collects the flat faces of shapes; each kind of shape has a file of its own. Every shape stands on its own origin, y is up.
/// </summary>
public sealed partial class Solid
{
    /// <summary>Short steps in an outline count as bevels, and look like them.</summary>
    const float BevelLength = 0.13f;

    public List<Face> Faces { get; } = [];

    /// <summary>Where the next shape stands.</summary>
    public Matrix4x4 At { get; set; } = Matrix4x4.Identity;

    public Skin Skin { get; set; }

    /// <summary>How much lighter bevels are, like worn enamel.</summary>
    public float Edge { get; set; } = 1.1f;

    /// <summary>Adds a face that looks outwards, however its corners run.</summary>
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
        Faces.Add(new Face(points, normal, Skin with { Colour = Vector3.Clamp(Skin.Colour * light, Vector3.Zero, Vector3.One) }));
    }

    /// <summary>One mesh of all faces, with the shade that they throw on each other.</summary>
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
