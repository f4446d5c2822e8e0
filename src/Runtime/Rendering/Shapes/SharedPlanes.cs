using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Finds shapes that overlap in one plane and look different there. Neither is in front of the other, so their colours flicker
/// while the view moves.
/// </summary>
public static class SharedPlanes
{
    /// <summary>The distance up to which two planes count as one. The depth buffer tells larger ones apart.</summary>
    const float Thickness = 0.003f;

    /// <summary>The cosine of the angle up to which two faces look the same way.</summary>
    const float SameDirection = 0.9999f;

    /// <summary>The smallest overlap that anybody notices, in square tiles.</summary>
    const float LeastArea = 0.002f;

    /// <summary>The smallest difference between two colours that anybody notices in a flicker.</summary>
    const float LeastContrast = 0.02f;

    /// <summary>The same for two shades of one colour, as a share of the sky that a place sees.</summary>
    const float LeastShade = 0.08f;

    /// <summary>A face with its extent along x, and whether it is the template's own and not that of one which it uses.</summary>
    readonly record struct Side(Face Face, float Left, float Right, bool IsOwn);

    /// <summary>
    /// Finds the pairs of shapes in a template that overlap so, within one moving part and where it can be seen. Two shapes of a
    /// template that this one uses are not compared, because that template is searched by itself.
    /// </summary>
    public static List<(Element Shape, Element Other)> Find(ModelTree tree) =>
        [.. tree.Nodes.SelectMany(node => Find(node, tree)).Distinct()];

    static IEnumerable<(Element, Element)> Find(ModelNode node, ModelTree tree)
    {
        List<(Face Face, Element Other)> overlaps = [];
        Side[] sides = [.. node.Full.Faces.Where(face => !LooksDown(face, node.Rest)).Select(SideOf).OrderBy(side => side.Left)];
        for (int i = 0; i < sides.Length; i++)
        {
            for (int k = i + 1; k < sides.Length && sides[k].Left < sides[i].Right; k++)
            {
                var (face, other) = (sides[i].Face, sides[k].Face);
                if ((sides[i].IsOwn || sides[k].IsOwn) && Overlap(face, other) is { } overlap
                    && (!HaveOneColour(face.Skin, other.Skin) || HasTwoShades(overlap, node.Mesh)))
                    overlaps.Add((overlap, other.Shape!));
            }
        }
        if (overlaps.Count == 0)
            return [];
        bool[] isSeen = ShadeBaker.FindSeen(
            [.. overlaps.Select(overlap => overlap.Face)], node.Full.Faces, tree.HasGround && node.Parent is null);
        return overlaps.Where((_, i) => isSeen[i]).Select(overlap => (overlap.Face.Shape!, overlap.Other));

        Side SideOf(Face face) => new(
            face, face.Points.Min(static point => point.X), face.Points.Max(static point => point.X),
            face.Shape!.File == tree.Root.Element!.File);
    }

    /// <summary>Whether a face looks straight down, where nobody ever is.</summary>
    static bool LooksDown(Face face, Matrix4x4 rest) => Vector3.Normalize(Vector3.TransformNormal(face.Normal, rest)).Y < -0.95f;

    /// <summary>The part of a face that lies in one plane with another; null if that is nothing or too small to notice.</summary>
    static Face? Overlap(in Face face, in Face other)
    {
        if (Vector3.Dot(face.Normal, other.Normal) < SameDirection)
            return null;
        Face? shared = face;
        for (int i = 0; i < other.Points.Length && shared is not null; i++)
        {
            var corner = other.Points[i];
            var outwards = Vector3.Cross(other.Points[(i + 1) % other.Points.Length] - corner, other.Normal);
            if (outwards.LengthSquared() < 1e-10f)
                continue;
            outwards = Vector3.Normalize(outwards);
            shared = shared.Value.UpTo(outwards, Vector3.Dot(corner, outwards));
        }
        var (normal, height) = (other.Normal, Vector3.Dot(other.Points[0], other.Normal));
        return shared is { } found && AreaOf(found) > LeastArea
            && found.Points.Min(point => MathF.Abs(Vector3.Dot(point, normal) - height)) < Thickness ? found : null;
    }

    /// <summary>Whether two surfaces have the same colour, by day and at night. The side's colour hides their own.</summary>
    static bool HaveOneColour(in Skin skin, in Skin other) =>
        MathF.Abs(skin.Glow - other.Glow) < LeastContrast && skin.Side == other.Side
        && (skin.Side == 1 || Vector3.Distance(skin.Colour, other.Colour) < LeastContrast);

    /// <summary>Whether a baked mesh has triangles in the plane of an overlap that are shaded differently there.</summary>
    static bool HasTwoShades(in Face overlap, Mesh? mesh)
    {
        if (mesh is null)
            return false;
        var middle = overlap.Points.Aggregate(Vector3.Add) / overlap.Points.Length;
        foreach (var corner in overlap.Points)
        {
            var (low, high) = ShadesAt(Vector3.Lerp(corner, middle, 0.05f), overlap.Normal, mesh);
            if (high - low > LeastShade)
                return true;
        }
        return false;
    }

    /// <summary>The darkest and the brightest shade of the triangles that lie at a point and look in one direction.</summary>
    static (float Low, float High) ShadesAt(Vector3 point, Vector3 normal, Mesh mesh)
    {
        var (low, high) = (1f, 0f);
        for (int i = 0; i < mesh.Indices.Length; i += 3)
        {
            ref readonly var a = ref mesh.Corners[(int)mesh.Indices[i]];
            ref readonly var b = ref mesh.Corners[(int)mesh.Indices[i + 1]];
            ref readonly var c = ref mesh.Corners[(int)mesh.Indices[i + 2]];
            if (MathF.Abs(Vector3.Dot(point - a.Place, normal)) > 2 * Thickness || Vector3.Dot(a.Normal, normal) < 0.99f)
                continue;
            float whole = Across(a.Place, b.Place, c.Place);
            float ofA = Across(point, b.Place, c.Place) / whole, ofB = Across(a.Place, point, c.Place) / whole;
            float ofC = 1 - ofA - ofB;
            if (!(MathF.Min(ofA, MathF.Min(ofB, ofC)) > -0.001f))
                continue;
            float shade = a.Colour.A * ofA + b.Colour.A * ofB + c.Colour.A * ofC;
            (low, high) = (MathF.Min(low, shade), MathF.Max(high, shade));
        }
        return (low, high);

        float Across(Vector3 a, Vector3 b, Vector3 c) => Vector3.Dot(Vector3.Cross(b - a, c - a), normal);
    }

    static float AreaOf(in Face face)
    {
        var sum = Vector3.Zero;
        for (int i = 1; i + 1 < face.Points.Length; i++)
            sum += Vector3.Cross(face.Points[i] - face.Points[0], face.Points[i + 1] - face.Points[0]);
        return sum.Length() / 2;
    }
}
