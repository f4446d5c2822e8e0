/*
 * Turns one template element into faces of a Solid. Add first sets the solid's transform, element,
 * edge and skin, because Build calls the solid's shape methods afterwards without passing them.
 * Build reads the numbers through TemplateValues and picks the shape by attribute name. In the
 * coarse form it lowers the detail, and Add then measures the new faces and takes them out again
 * if the shape is too small.
 */
using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Converts a "shape" element to faces, in full or in the coarse form for distant objects.</summary>
/// <param name="values">Reads numbers at the template's level.</param>
/// <param name="glow">The glow of shapes that have no value of their own.</param>
sealed class ShapeReader(TemplateValues values, float glow)
{
    /// <summary>The size of the smallest shape in the coarse form.</summary>
    const float SmallestCoarse = 0.42f;

    /// <summary>
    /// Looked up once when the type is initialized. Palette.Get throws if the style file lacks the
    /// name, so the first use of this class would then fail.
    /// </summary>
    static readonly Vector3 plaster = Palette.Get("plaster");

    /// <summary>The transform of an outline that is seen from the front: it stands upright and is centred in depth.</summary>
    static Place Upright(float depth) => new(new Vector3(0, 0, depth / 2), Angles.Rotation(-90, 0, 0));

    /// <summary>
    /// Appends to the solid, so several elements can share one. At, Shape, Edge and Skin are
    /// overwritten on each call.
    /// </summary>
    public void Add(Element element, Matrix4x4 at, Solid solid, bool isCoarse)
    {
        // The "team" colour is not looked up: the skin gets white times the shade, and Side 1,
        // which ShadeBaker stores in the last part of each vertex's Extra.
        bool isSide = element.Text("colour") == "team";
        var colour = isSide ? Vector3.One : values.Colour(element, "colour", plaster);
        solid.At = at;
        solid.Shape = element;
        solid.Edge = values.Number(element, "edge", 1.1f);
        solid.Skin = new Skin(
            colour * values.Number(element, "shade", 1),
            values.Number(element, "sway", 0), values.Number(element, "wave", 0), values.Number(element, "glow", glow),
            isSide ? 1 : 0);
        // Faces before this index belong to earlier shapes and must be neither measured nor
        // removed.
        int before = solid.Faces.Count;
        Build(element, solid, isCoarse);
        if (isCoarse && Size(solid.Faces, before) < SmallestCoarse)
            solid.Faces.RemoveRange(before, solid.Faces.Count - before);
    }

    void Build(Element element, Solid solid, bool isCoarse)
    {
        float bevel = isCoarse ? 0 : Number("bevel", 0);
        int sides = values.Whole(element, "sides", element.Has("beam") ? 4 : 8, 3, 64);
        // Halves the sides, rounded up, but keeps at least 5 unless there were fewer: 3 stays 3, 8
        // becomes 5, 12 becomes 6. Beams keep their number.
        if (isCoarse && !element.Has("beam"))
            sides = int.Max(int.Min(sides, 5), (sides + 1) / 2);
        // The first attribute that names a shape wins and later ones are ignored; others, such as
        // "colour", match no case and are passed over.
        foreach (var attribute in element.Attributes)
        {
            string kind = attribute.Name;
            switch (kind)
            {
                case "box":
                    // A single number applies to both parts of the taper, since the first and last
                    // entries are then the same.
                    float[] taper = element.Has("taper") ? values.Numbers(element, "taper", 1) : [1];
                    solid.AddBox(values.Vector(element, kind), bevel, new Vector2(taper[0], taper[^1]));
                    return;
                case "cylinder":
                    float[] cylinder = values.Numbers(element, kind, 2);
                    solid.AddCylinder(cylinder[0], cylinder[1], bevel, sides, Number("top", cylinder[0]));
                    return;
                case "cone":
                    float[] cone = values.Numbers(element, kind, 2);
                    // A cone is a lathe line of two points: "1 2" gives (1, 0) to (0, 2).
                    solid.AddLathe([new(cone[0], 0), new(0, cone[1])], sides);
                    return;
                case "sphere":
                    solid.AddSphere(
                        values.Numbers(element, kind, 1)[0], Number("squash", 1), sides, float.Clamp(Number("cut", 0), 0, 0.95f));
                    return;
                case "torus":
                    float[] torus = values.Numbers(element, kind, 2);
                    solid.AddTorus(torus[0], torus[1], sides);
                    return;
                case "lathe":
                    Vector3? second = element.Has("second") ? values.Colour(element, "second", plaster) : null;
                    if (Flat(kind, 2) is { } line)
                        solid.AddLathe(line, sides, Number("start", 0.5f), Number("arc", 1), second);
                    return;
                case "prism":
                    int rows = isCoarse ? 1 : values.Whole(element, "rows", 1, 1, 32);
                    // The trim falls back to a darker skin colour, which already includes the
                    // shade.
                    solid.AddRoof(values.Vector(element, kind), new RoofStyle(
                        Number("eave", 0.08f), Number("ridge", 0.05f), Number("hip", 0), rows, Number("over", 0.14f),
                        values.Colour(element, "trim", solid.Skin.Colour * 0.86f), values.Colour(element, "gable", plaster)));
                    return;
                case "extrude":
                    int? walls = element.Has("walls") ? values.Whole(element, "walls", 0) : null;
                    Vector3? wall = element.Has("wall") ? values.Colour(element, "wall", plaster) : null;
                    if (Flat(kind, 3) is { } outline)
                        solid.AddExtrusion(outline, Number("height", 1), bevel, Flat("hole", 3), Number("flare", 0), walls, wall);
                    return;
                case "plate":
                    if (Flat(kind, 3) is { } front)
                        AddUpright(front, Flat("hole", 3));
                    return;
                case "gear":
                    float[] gear = values.Numbers(element, kind, 3);
                    // The third number loses its fraction before the limits apply, so 7.9 gives 7
                    // and 2 gives 3. A fourth is optional.
                    AddUpright(
                        Outline.Gear(gear[0], gear[1], int.Clamp((int)gear[2], 3, 64), gear.Length > 3 ? gear[3] : 0), null);
                    return;
                case "beam":
                    if (values.Points(element, kind, 3, 2) is not { } beam)
                        return;
                    float thick = Number("thick", 0.1f);
                    Vector3[] along = [.. beam.Select(p => new Vector3(p[0], p[1], p[2]))];
                    // A square with sides of 0.1 has its corners 0.0707 from its middle, which
                    // suits the default of 4 sides.
                    solid.AddBeam(along, thick * 0.7071f, Number("end", thick) * 0.7071f, sides);
                    return;
                case "blob":
                    float[] blob = values.Numbers(element, kind, 1);
                    int detail = values.Whole(element, "detail", 1, 0, 2);
                    // Only exactly three numbers give separate sizes; otherwise the first serves
                    // for all axes. The coarse form uses one level of detail less, but not below
                    // 0.
                    solid.AddBlob(
                        blob.Length == 3 ? new Vector3(blob[0], blob[1], blob[2]) : new Vector3(blob[0]), Number("rough", 0.12f),
                        isCoarse ? int.Max(0, detail - 1) : detail, values.Whole(element, "seed", 1), Number("flat", 0.15f));
                    return;
            }
        }
        // Reached only if no attribute matched; a shape whose points come back null has already
        // returned without adding faces.
        element.Fault("<shape> names no shape");

        float Number(string name, float otherwise) => values.Number(element, name, otherwise);

        Vector2[]? Flat(string name, int least) =>
            values.Points(element, name, 2, least) is { } points ? [.. points.Select(p => new Vector2(p[0], p[1]))] : null;

        void AddUpright(Vector2[] points, Vector2[]? hole)
        {
            float depth = Number("deep", 0.1f);
            // The upright transform stands on the left, so it applies before the element's own. At
            // stays changed until the next Add sets it.
            solid.At = Upright(depth).ToMatrix() * solid.At;
            solid.AddExtrusion(points, depth, bevel, hole);
        }
    }

    /// <summary>
    /// Measures the diagonal of the box around the faces from the given index on: 0.2 by 0.2 by 0.3
    /// gives about 0.41, just under the coarse limit.
    /// </summary>
    static float Size(List<Face> faces, int first)
    {
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        for (int i = first; i < faces.Count; i++)
        {
            foreach (var point in faces[i].Points)
            {
                low = Vector3.Min(low, point);
                high = Vector3.Max(high, point);
            }
        }
        // Without new faces, low and high still hold their extreme start values, whose difference
        // would overflow to infinity.
        return first == faces.Count ? 0 : (high - low).Length();
    }
}
