using System.Numerics;
using Orvo.Runtime;

namespace Orvo.ContentBuilder;

/// <summary>
/// A picture of a model at rest, as an orthographic camera sees it. It fills a square with nothing behind it. It is painted
/// without a graphics device, in the day's light, with a thin line around it that lifts white paint off light cards.
/// </summary>
sealed class Portrait
{
    /// <summary>
    /// The width of the picture and of the rim around the model, in pixels before the picture is scaled down to half its width or
    /// less.
    /// </summary>
    const int Width = 704, Rim = 7;

    /// <summary>Ambient light, added because a card is brighter than the island.</summary>
    const float Fill = 0.08f;

    static readonly Mood day = new();
    static readonly Vector4 ink = new(0.09f, 0.13f, 0.24f, 1);

    /// <summary>The direction to the sun in camera space: above and to the left, whichever side of the model is seen.</summary>
    static readonly Vector3 towardsSun = Vector3.Normalize(new(-0.55f, 0.75f, -0.45f));

    readonly Vector4[] colours = new Vector4[Width * Width];
    readonly float[] depths = new float[Width * Width];

    readonly record struct Corner(Vector3 Place, Vector3 Colour);

    /// <param name="model">The model, with its meshes.</param>
    /// <param name="heading">Degrees by which it is turned.</param>
    /// <param name="tilt">Degrees by which the camera looks down on it.</param>
    public Portrait(ModelTree model, float heading, float tilt)
    {
        var view = Matrix4x4.CreateRotationY(heading * SimMath.Radians) * Matrix4x4.CreateRotationX(-tilt * SimMath.Radians);
        Corner[] corners = [.. model.Nodes.Where(IsSeen).SelectMany(node => CornersOf(node.Mesh, node.Rest * view))];
        var places = corners.Select(corner => corner.Place);
        var (low, high) = (places.Aggregate(Vector3.Min), places.Aggregate(Vector3.Max));
        float scale = (Width - 2 * Rim - 2) / MathF.Max(high.X - low.X, high.Y - low.Y);
        var toPixels = Matrix4x4.CreateTranslation((low + high) / -2) * Matrix4x4.CreateScale(scale, -scale, 1)
            * Matrix4x4.CreateTranslation(Width / 2, Width / 2, 0);
        corners = Array.ConvertAll(corners, corner => corner with { Place = Vector3.Transform(corner.Place, toPixels) });
        Array.Fill(depths, float.MaxValue);
        for (int i = 0; i < corners.Length; i += 3)
            Paint(corners[i], corners[i + 1], corners[i + 2]);
        Outline();
    }

    /// <summary>The picture scaled down by a whole factor, each pixel being the mean of those it replaces.</summary>
    public Pixels Shrunk(int times)
    {
        var picture = new Pixels(Width / times, Width / times);
        for (int i = 0; i < picture.Width * picture.Height; i++)
        {
            var (sum, first) = (Vector4.Zero, (i / picture.Width * Width + i % picture.Width) * times);
            for (int part = 0; part < times * times; part++)
                sum += colours[first + part / times * Width + part % times];
            if (sum.W > 0)
            {
                var mean = new Colour(sum.X / sum.W, sum.Y / sum.W, sum.Z / sum.W, sum.W / (times * times));
                BitConverter.TryWriteBytes(picture.Bytes.AsSpan(i * 4), mean.Packed);
            }
        }
        return picture;
    }

    static bool IsSeen(ModelNode? node) => node is null || node.Element?.Text("active") != "no" && IsSeen(node.Parent);

    /// <summary>The corners of a mesh's triangles, three for each.</summary>
    static IEnumerable<Corner> CornersOf(Mesh? mesh, Matrix4x4 toView) =>
        from index in mesh?.Indices.ToArray() ?? []
        let corner = mesh!.Corners[(int)index]
        let normal = Vector3.Normalize(Vector3.TransformNormal(corner.Normal, toView))
        select new Corner(Vector3.Transform(corner.Place, toView), Lit(corner, normal));

    static Vector3 Lit(MeshCorner corner, Vector3 normal)
    {
        var (own, side) = (corner.Colour, MeshRenderer.Amber);
        var paint = Vector3.Lerp(new(own.R, own.G, own.B), new(side.R, side.G, side.B), corner.Extra.W);
        var soft = Vector3.Lerp(day.Below, day.Above, normal.Y * 0.5f + 0.5f) * own.A;
        var sun = day.Sun * MathF.Max(0, Vector3.Dot(normal, towardsSun)) * float.Lerp(0.45f, 0.75f, own.A);
        var light = paint * paint * (soft + sun + new Vector3(Fill + corner.Extra.Z * 0.5f));
        return Vector3.SquareRoot(light / MathF.Max(1, MathF.Max(light.X, MathF.Max(light.Y, light.Z))));
    }

    void Paint(Corner a, Corner b, Corner c)
    {
        float area = Side(a, b, c.Place);
        if (area <= 0) // a back face
            return;
        var low = Vector3.Min(a.Place, Vector3.Min(b.Place, c.Place));
        var high = Vector3.Max(a.Place, Vector3.Max(b.Place, c.Place));
        for (int y = (int)low.Y; y < high.Y; y++)
        {
            for (int x = (int)low.X; x < high.X; x++)
            {
                var point = new Vector3(x + 0.5f, y + 0.5f, 0);
                var shares = new Vector3(Side(b, c, point), Side(c, a, point), Side(a, b, point));
                if (shares is not { X: >= 0, Y: >= 0, Z: >= 0 })
                    continue;
                shares /= area;
                float depth = Vector3.Dot(shares, new(a.Place.Z, b.Place.Z, c.Place.Z));
                if (depth >= depths[y * Width + x])
                    continue;
                depths[y * Width + x] = depth;
                colours[y * Width + x] = new(a.Colour * shares.X + b.Colour * shares.Y + c.Colour * shares.Z, 1);
            }
        }

        static float Side(Corner from, Corner to, Vector3 point) => Vector3.Cross(to.Place - from.Place, point - from.Place).Z;
    }

    /// <summary>Draws the outline: a disc of ink under each pixel of the model's edge.</summary>
    void Outline()
    {
        int[] disc =
        [
            .. from y in Enumerable.Range(-Rim, 2 * Rim + 1)
               from x in Enumerable.Range(-Rim, 2 * Rim + 1)
               where x * x + y * y <= Rim * Rim
               select y * Width + x,
        ];
        for (int i = 0; i < depths.Length; i++)
        {
            if (IsEmpty(i) || !(IsEmpty(i - 1) || IsEmpty(i + 1) || IsEmpty(i - Width) || IsEmpty(i + Width)))
                continue;
            foreach (int step in disc)
            {
                if (IsEmpty(i + step))
                    colours[i + step] = ink;
            }
        }

        bool IsEmpty(int pixel) => depths[pixel] == float.MaxValue;
    }
}
