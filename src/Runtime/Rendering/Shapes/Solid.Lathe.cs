using System.Numerics;

namespace Orvo.Runtime;

public sealed partial class Solid
{
    /// <summary>
    /// Rotates a line of (radius, height) around the vertical axis. Open ends are closed, unless the line ends where it began:
    /// then it is a ring.
    /// </summary>
    /// <param name="line">The points from the foot to the top.</param>
    /// <param name="count">The number of sides all around.</param>
    /// <param name="start">0 puts a corner at the front, 0.5 a side.</param>
    /// <param name="arc">The share of the whole turn that is built.</param>
    /// <param name="second">The colour of every other side.</param>
    public void AddLathe(ReadOnlySpan<Vector2> line, int count, float start = 0.5f, float arc = 1, Vector3? second = null)
    {
        bool isRing = line.Length > 3 && (line[0] - line[^1]).LengthSquared() < 1e-8f;
        var around = new Vector3[count + 1];
        for (int i = 0; i <= count; i++)
        {
            float angle = (i + start) / count * MathF.Tau * arc;
            around[i] = new(MathF.Sin(angle), 0, MathF.Cos(angle));
        }
        for (int k = 0; k + 1 < line.Length; k++)
        {
            var (a, b) = (line[k], line[k + 1]);
            float length = (b - a).Length();
            if (length * length < 1e-9f)
                continue;
            float light = length < BevelLength && k > 0 ? Edge : 1;
            for (int i = 0; i < count; i++)
            {
                var colour = second is { } other && i % 2 == 1 ? other : Skin.Colour;
                var outward = Vector3.Normalize(around[i] + around[i + 1]) * (b.Y - a.Y) + Vector3.UnitY * (a.X - b.X);
                if (a.X < 1e-5f)
                    AddPainted(outward, 1, colour, On(a, i), On(b, i), On(b, i + 1));
                else if (b.X < 1e-5f)
                    AddPainted(outward, 1, colour, On(a, i), On(a, i + 1), On(b, i));
                else
                    AddPainted(outward, light, colour, On(a, i), On(a, i + 1), On(b, i + 1), On(b, i));
            }
        }
        if (isRing)
            return;
        AddLid(line[^1], Vector3.UnitY);
        if (arc == 1)
            AddLid(line[0], -Vector3.UnitY);

        Vector3 On(Vector2 point, int side) => around[side] * point.X + Vector3.UnitY * point.Y;

        void AddLid(Vector2 point, Vector3 outward)
        {
            if (point.X <= 1e-5f)
                return;
            var lid = new Vector3[count];
            for (int i = 0; i < count; i++)
                lid[i] = On(point, i);
            AddFace(outward, 1, lid);
        }
    }

    public void AddCylinder(float radius, float height, float bevel, int count, float top)
    {
        float b = MathF.Min(bevel, MathF.Min(radius, height) * 0.6f);
        if (b > 0)
            AddLathe(
                [new(radius, 0), new(radius + (top - radius) * (height - b) / height, height - b), new(top - b, height)], count);
        else
            AddLathe([new(radius, 0), new(top, height)], count);
    }

    /// <summary>Adds a ball, or the rest of it if a share is cut off below: 0.5 gives a dome.</summary>
    public void AddSphere(float radius, float squash, int count, float cut)
    {
        int steps = int.Max(3, count / 2);
        var line = new Vector2[steps + 1];
        for (int i = 0; i <= steps; i++)
        {
            float angle = (cut + (1 - cut) * i / steps) * MathF.PI;
            bool isPole = i == steps || i == 0 && cut == 0;
            float height = (MathF.Cos(cut * MathF.PI) - MathF.Cos(angle)) * radius * squash;
            line[i] = new(isPole ? 0 : radius * MathF.Sin(angle), height);
        }
        AddLathe(line, count);
    }

    /// <summary>Adds a ring that lies on the ground.</summary>
    public void AddTorus(float radius, float tube, int count)
    {
        const int steps = 6;
        var line = new Vector2[steps + 1];
        for (int i = 0; i <= steps; i++)
        {
            float angle = (i + 0.5f) / steps * MathF.Tau;
            line[i] = new(radius + tube * MathF.Sin(angle), tube - tube * MathF.Cos(angle));
        }
        line[steps] = line[0];
        AddLathe(line, count);
    }
}
