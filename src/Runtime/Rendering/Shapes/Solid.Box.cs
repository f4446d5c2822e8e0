using System.Numerics;

namespace Orvo.Runtime;

public sealed partial class Solid
{
    static readonly int[] sides = [-1, 1];

    /// <summary>
    /// Adds a box whose top may be smaller or larger than its foot. The bevel rounds the vertical and the upper edges.
    /// </summary>
    public void AddBox(Vector3 size, float bevel, Vector2 taper)
    {
        float b = MathF.Min(bevel, MathF.Min(size.X, MathF.Min(size.Y * 2, size.Z)) * 0.45f);
        var half = size / 2;
        foreach (int s in sides)
        {
            AddFace(new(s, 0, 0), 1, Low(s, -1, 0, b), Low(s, 1, 0, b), High(s, 1, 0, b, b), High(s, -1, 0, b, b));
            AddFace(new(0, 0, s), 1, Low(-1, s, b, 0), Low(1, s, b, 0), High(1, s, b, b, 0), High(-1, s, b, b, 0));
        }
        AddFace(Vector3.UnitY, 1, High(-1, -1, b, 0, b), High(-1, 1, b, 0, b), High(1, 1, b, 0, b), High(1, -1, b, 0, b));
        AddFace(-Vector3.UnitY, 1, Low(-1, -1, b, b), Low(-1, 1, b, b), Low(1, 1, b, b), Low(1, -1, b, b));
        if (b <= 0)
            return;
        foreach (int x in sides)
        {
            foreach (int z in sides)
            {
                AddFace(new(x, 0, z), Edge, Low(x, z, 0, b), Low(x, z, b, 0), High(x, z, b, b, 0), High(x, z, 0, b, b));
                AddFace(new(x, 1, z), Edge, High(x, z, 0, b, b), High(x, z, b, b, 0), High(x, z, b, 0, b));
            }
        }
        foreach (int s in sides)
        {
            AddFace(new(s, 1, 0), Edge, High(s, -1, 0, b, b), High(s, 1, 0, b, b), High(s, 1, b, 0, b), High(s, -1, b, 0, b));
            AddFace(new(0, 1, s), Edge, High(-1, s, b, b, 0), High(1, s, b, b, 0), High(1, s, b, 0, b), High(-1, s, b, 0, b));
        }

        // A point near one of the lower or upper corners, moved inwards along x, y and z.
        Vector3 Low(int x, int z, float inX, float inZ) => new(x * (half.X - inX), 0, z * (half.Z - inZ));

        Vector3 High(int x, int z, float inX, float inY, float inZ)
        {
            float y = size.Y - inY, share = y / size.Y;
            return new(x * (half.X * (1 + (taper.X - 1) * share) - inX), y, z * (half.Z * (1 + (taper.Y - 1) * share) - inZ));
        }
    }
}
