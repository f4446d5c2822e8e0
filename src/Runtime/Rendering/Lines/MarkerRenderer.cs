using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>
/// Draws lines and boxes in world space, with which tools show their state. They stay until <see cref="Clear"/>, so a tool draws
/// them only when something has changed. Lines have the same width at every distance.
/// </summary>
public sealed class MarkerRenderer : Renderer
{
    /// <summary>Half a line's width, as a share of its distance from the camera.</summary>
    const float HalfWidth = 0.0009f;

    /// <summary>The corners of a box's faces, and the ends of its edges. Bits 0, 1 and 2 of a corner are x, y and z.</summary>
    static ReadOnlySpan<byte> FaceCorners => [2, 6, 7, 3, 0, 2, 3, 1, 4, 5, 7, 6, 0, 4, 6, 2, 1, 3, 7, 5];

    static ReadOnlySpan<byte> EdgeCorners => [0, 1, 2, 3, 4, 5, 6, 7, 0, 2, 1, 3, 4, 6, 5, 7, 0, 4, 1, 5, 2, 6, 3, 7];

    sealed class Batch(Material material)
    {
        public Material Material => material;
        public List<SheetCorner> Faces { get; } = [];
        public List<SheetCorner> LineEnds { get; } = [];
    }

    readonly Batch inScene = new(new Material("Markers", Surface.Sheet)), onTop = new(new Material("Markers", Surface.Overlay));
    Vector3 low = new(float.MaxValue), high = new(float.MinValue);

    /// <summary>The colour of the next shapes.</summary>
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>The transform of the next shapes.</summary>
    public Matrix4x4 Matrix { get; set; } = Matrix4x4.Identity;

    /// <summary>Whether the next shapes are visible through objects in front of them.</summary>
    public bool ShowsThrough { get; set; } = true;

    public int LineCount => (inScene.LineEnds.Count + onTop.LineEnds.Count) / 2;
    public int SolidBoxCount => (inScene.Faces.Count + onTop.Faces.Count) / FaceCorners.Length;

    Batch Current => ShowsThrough ? onTop : inScene;

    public void Clear()
    {
        foreach (var batch in (ReadOnlySpan<Batch>)[inScene, onTop])
        {
            batch.Faces.Clear();
            batch.LineEnds.Clear();
        }
        (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
    }

    public void Line(Vector3 from, Vector3 to)
    {
        Current.LineEnds.Add(Place(from));
        Current.LineEnds.Add(Place(to));
    }

    public void WireBox(Vector3 center, Vector3 size) => AddCorners(Current.LineEnds, EdgeCorners, center, size);

    /// <summary>Draws a solid box. It has no bottom, which would only darken it from above.</summary>
    public void SolidBox(Vector3 center, Vector3 size) => AddCorners(Current.Faces, FaceCorners, center, size);

    void AddCorners(List<SheetCorner> list, ReadOnlySpan<byte> order, Vector3 center, Vector3 size)
    {
        Span<SheetCorner> box = stackalloc SheetCorner[8];
        for (int i = 0; i < box.Length; i++)
            box[i] = Place(center + size * (new Vector3(i & 1, i >> 1 & 1, i >> 2) - new Vector3(0.5f)));
        foreach (byte corner in order)
            list.Add(box[corner]);
    }

    SheetCorner Place(Vector3 point)
    {
        point = Vector3.Transform(point, Matrix);
        (low, high) = (Vector3.Min(low, point), Vector3.Max(high, point));
        return new SheetCorner(point, Colour, default);
    }

    private protected override Vector4 Sphere =>
        low.X > high.X ? default : new Vector4((low + high) / 2, Vector3.Distance(low, high) / 2);

    private protected override void Draw(SheetPen pen)
    {
        Draw(pen, inScene);
        Draw(pen, onTop);
    }

    static void Draw(SheetPen pen, Batch batch)
    {
        var (faces, lines) = (batch.Faces.Count / 4, batch.LineEnds.Count / 2);
        if (faces + lines == 0)
            return;
        var corners = pen.AddQuads(batch.Material, null, faces + lines);
        batch.Faces.CopyTo(corners);
        corners = corners[batch.Faces.Count..];
        var ends = CollectionsMarshal.AsSpan(batch.LineEnds);
        for (int i = 0; i < lines; i++)
        {
            var (start, end) = (ends[2 * i], ends[2 * i + 1]);
            var side = SimMath.Normalize(Vector3.Cross(end.Place - start.Place, pen.Eye - start.Place)) * HalfWidth;
            Vector3 near = side * Vector3.Distance(pen.Eye, start.Place), far = side * Vector3.Distance(pen.Eye, end.Place);
            corners[4 * i] = start with { Place = pen.Lift(start.Place - near) };
            corners[4 * i + 1] = start with { Place = pen.Lift(start.Place + near) };
            corners[4 * i + 2] = end with { Place = pen.Lift(end.Place + far) };
            corners[4 * i + 3] = end with { Place = pen.Lift(end.Place - far) };
        }
    }
}
