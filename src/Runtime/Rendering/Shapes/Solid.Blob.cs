using System.Numerics;

namespace Orvo.Runtime;

public sealed partial class Solid
{
    static readonly Vector3[] icosahedron = MakeIcosahedron();

    static readonly int[] icosahedronFaces =
    [
        0, 11, 5, 0, 5, 1, 0, 1, 7, 0, 7, 10, 0, 10, 11, 1, 5, 9, 5, 11, 4, 11, 10, 2, 10, 7, 6, 7, 1, 8,
        3, 9, 4, 3, 4, 2, 3, 2, 6, 3, 6, 8, 3, 8, 9, 4, 9, 5, 2, 4, 11, 6, 2, 10, 8, 6, 7, 9, 8, 1,
    ];

    /// <summary>
    /// Adds a lumpy ball for tree crowns, rocks and smoke: an icosahedron with moved vertices. The same seed gives the same lump.
    /// </summary>
    /// <param name="radius">Half the size each way.</param>
    /// <param name="rough">How far vertices move, as a share of the radius.</param>
    /// <param name="detail">How many times the faces are divided into four.</param>
    /// <param name="seed">The random seed of the lump.</param>
    /// <param name="flat">The share of the lower half that is cut off, so that the lump can stand.</param>
    public void AddBlob(Vector3 radius, float rough, int detail, int seed, float flat)
    {
        var corners = icosahedron.ToList();
        int[] faces = icosahedronFaces;
        for (int i = 0; i < detail; i++)
            faces = Divide(corners, faces);
        var random = new Random(seed);
        var turn = Quaternion.CreateFromYawPitchRoll(seed * 1.7f, 0.4f + seed * 0.3f, 0);
        float foot = flat * radius.Y;
        for (int i = 0; i < corners.Count; i++)
        {
            var corner = Vector3.Transform(corners[i], turn) * (1 + rough * (random.NextSingle() * 2 - 1)) * radius;
            corners[i] = corner with { Y = MathF.Max(corner.Y + radius.Y, foot) - foot };
        }
        var middle = new Vector3(0, radius.Y - foot, 0);
        for (int i = 0; i < faces.Length; i += 3)
        {
            var (a, b, c) = (corners[faces[i]], corners[faces[i + 1]], corners[faces[i + 2]]);
            AddFace((a + b + c) / 3 - middle, 1 + 0.05f * (random.NextSingle() * 2 - 1), a, b, c);
        }
    }

    static Vector3[] MakeIcosahedron()
    {
        float t = (1 + MathF.Sqrt(5)) / 2;
        Vector3[] corners =
        [
            new(-1, t, 0), new(1, t, 0), new(-1, -t, 0), new(1, -t, 0), new(0, -1, t), new(0, 1, t),
            new(0, -1, -t), new(0, 1, -t), new(t, 0, -1), new(t, 0, 1), new(-t, 0, -1), new(-t, 0, 1),
        ];
        return [.. corners.Select(Vector3.Normalize)];
    }

    /// <summary>Divides each triangle into four, on the same ball.</summary>
    static int[] Divide(List<Vector3> corners, int[] faces)
    {
        var middles = new Dictionary<(int, int), int>();
        var divided = new List<int>(faces.Length * 4);
        for (int i = 0; i < faces.Length; i += 3)
        {
            int a = faces[i], b = faces[i + 1], c = faces[i + 2];
            int ab = Middle(a, b), bc = Middle(b, c), ca = Middle(c, a);
            divided.AddRange([a, ab, ca, b, bc, ab, c, ca, bc, ab, bc, ca]);
        }
        return [.. divided];

        int Middle(int a, int b)
        {
            var key = a < b ? (a, b) : (b, a);
            if (!middles.TryGetValue(key, out int middle))
            {
                middles[key] = middle = corners.Count;
                corners.Add(Vector3.Normalize(corners[a] + corners[b]));
            }
            return middle;
        }
    }
}
