/*
 * Carries a ring of corners from point to point of the line and joins each two rings with quads;
 * neighbouring points must differ, because their difference is normalized.
 */
using System.Numerics;

namespace Orvo.Runtime;

public sealed partial class Solid
{
    /// <summary>Adds a bar along a line of points, mitred at its bends; its end may be thinner than its start.</summary>
    public void AddBeam(Vector3[] line, float radius, float endRadius, int count)
    {
        int last = line.Length - 1;
        var along = Vector3.Normalize(line[1] - line[0]);
        // Near the vertical, the cross product with y would shrink towards zero, so x takes its
        // place.
        var u = Vector3.Normalize(Vector3.Cross(MathF.Abs(along.Y) > 0.95f ? Vector3.UnitX : Vector3.UnitY, along));
        var v = Vector3.Cross(along, u);
        var ring = new Vector3[count];
        for (int i = 0; i < count; i++)
        {
            var (sin, cos) = MathF.SinCos((i + 0.5f) / count * MathF.Tau);
            ring[i] = line[0] + (u * sin + v * cos) * radius;
        }
        if (line[0].Y > 0.02f) // one that stands on the ground hides its foot
            AddFace(-along, 1, ring);
        for (int k = 1; k <= last; k++)
        {
            along = Vector3.Normalize(line[k] - line[k - 1]);
            var mitre = k < last ? Vector3.Normalize(along + Vector3.Normalize(line[k + 1] - line[k])) : along;
            // The ring already has the previous point's radius, so only the ratio is applied: 0.2
            // to 0.1 over two segments gives 0.75, then 0.667.
            float thinner = float.Lerp(radius, endRadius, (float)k / last) / float.Lerp(radius, endRadius, (k - 1f) / last);
            var next = new Vector3[count];
            for (int i = 0; i < count; i++)
            {
                // Slides the corner along the segment onto the mitre plane through line[k], where
                // the next segment starts from the same corners.
                var onMitre = ring[i] + along * (Vector3.Dot(line[k] - ring[i], mitre) / Vector3.Dot(along, mitre));
                next[i] = line[k] + (onMitre - line[k]) * thinner;
            }
            for (int i = 0; i < count; i++)
            {
                int j = (i + 1) % count;
                var middle = (ring[i] + ring[j]) / 2 - line[k - 1];
                AddFace(middle - along * Vector3.Dot(middle, along), 1, ring[i], ring[j], next[j], next[i]);
            }
            ring = next;
        }
        AddFace(along, Edge, ring);
    }
}
