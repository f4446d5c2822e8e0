using System.Numerics;

namespace Orvo.Runtime;

/// <summary>The parameters of a pitched roof; see <see cref="Solid.AddRoof"/>.</summary>
public readonly record struct RoofStyle(
    float Eave, float Ridge, float Hip, int Rows, float Overhang, Vector3 Trim, Vector3 Gable);

public sealed partial class Solid
{
    /// <summary>
    /// Adds a pitched roof with its ridge along z: thick edges in the trim's colour, rows of tiles in two tones, and at the ends
    /// either hips or gables that are set back.
    /// </summary>
    public void AddRoof(Vector3 size, RoofStyle style)
    {
        float w = size.X / 2, d = size.Z / 2, h = size.Y, eave = style.Eave, ridge = style.Ridge, ridgeEnd = d - style.Hip;
        foreach (int x in sides)
        {
            AddSlope(new(x * h, w, 0), (t, end) => Slope(t, x, end));
            if (eave > 0)
                AddPainted(
                    new(x, 0, 0), 1, style.Trim, new(x * w, 0, -d), new(x * w, 0, d), new(x * w, eave, d), new(x * w, eave, -d));
        }
        foreach (int z in sides)
        {
            if (style.Hip > 0)
            {
                AddSlope(new(0, style.Hip, z * h), (t, end) => Slope(t, end, z));
                if (eave > 0)
                    AddPainted(
                        new(0, 0, z), 1, style.Trim, new(-w, 0, z * d), new(w, 0, z * d), new(w, eave, z * d),
                        new(-w, eave, z * d));
            }
            else
            {
                AddGable(z);
            }
        }
        if (ridge > 0)
            AddFace(
                Vector3.UnitY, 1.16f, new(-ridge, h, -ridgeEnd), new(-ridge, h, ridgeEnd), new(ridge, h, ridgeEnd),
                new(ridge, h, -ridgeEnd));
        AddFace(-Vector3.UnitY, 1, new(-w, 0, -d), new(w, 0, -d), new(w, 0, d), new(-w, 0, d));

        // A point on the roof's surface: t runs from the eaves to the ridge.
        Vector3 Slope(float t, int x, int z) =>
            new(x * (w + (ridge - w) * t), eave + (h - eave) * t, z * (d + (ridgeEnd - d) * t));

        void AddSlope(Vector3 outward, Func<float, int, Vector3> at)
        {
            for (int i = 0; i < style.Rows; i++)
            {
                float low = (float)i / style.Rows, high = (float)(i + 1) / style.Rows;
                AddFace(outward, i % 2 == 0 ? 1 : 1.08f, at(low, -1), at(low, 1), at(high, 1), at(high, -1));
            }
        }

        void AddGable(int z)
        {
            float peak = MathF.Max(h - eave * 1.3f, 0.05f), foot = w - eave * 0.6f, wall = z * (d - style.Overhang);
            foreach (int x in sides)
            {
                AddPainted(
                    new(0, 0, z), 1, style.Trim,
                    new(x * w, 0, z * d), new(x * w, eave, z * d), new(x * ridge, h, z * d),
                    new(0, h, z * d), new(0, peak, z * d), new(x * foot, 0, z * d));
            }
            AddPainted(new(0, 0, z), 1, style.Gable, new(-foot, 0, wall), new(foot, 0, wall), new(0, peak, wall));
        }
    }
}
