using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Draws a line through points, either in its object's x-y plane or facing the camera.</summary>
public sealed class LineRenderer : Renderer, ILinePoints
{
    [Setting] Vector3[] points = [];
    [Setting] float startWidth = 0.1f;
    [Setting] float endWidth = 0.1f;
    [Setting] Colour startColour = Colour.White;
    [Setting] Colour endColour = Colour.White;
    [Setting] int bendCorners;
    [Setting] bool isInWorld = true;
    [Setting] bool liesInPlane;
    [Setting] bool isClosed;
    Vector3[] placed = [];

    /// <summary>The number of points. New ones are at the origin.</summary>
    public int PointCount
    {
        get => points.Length;
        set
        {
            if (points.Length != value)
                Array.Resize(ref points, value);
        }
    }

    public ReadOnlySpan<Vector3> Points => points;

    public float StartWidth { get => startWidth; set => startWidth = value; }
    public float EndWidth { get => endWidth; set => endWidth = value; }
    public Colour StartColour { get => startColour; set => startColour = value; }
    public Colour EndColour { get => endColour; set => endColour = value; }

    /// <summary>The number of additional vertices that round off each bend; with 0 bends are pointed.</summary>
    public int BendCorners { get => bendCorners; set => bendCorners = value; }

    /// <summary>Whether the points are in the world's space, and not in that of the object.</summary>
    public bool IsInWorld { get => isInWorld; set => isInWorld = value; }

    /// <summary>Whether the line lies flat in its object's x-y plane.</summary>
    public bool LiesInPlane { get => liesInPlane; set => liesInPlane = value; }

    /// <summary>Whether the line continues from the last point to the first.</summary>
    public bool IsClosed { get => isClosed; set => isClosed = value; }

    /// <summary>Sets a point. An index beyond the last one makes the line longer.</summary>
    public void SetPoint(int index, Vector3 position)
    {
        if (index >= points.Length)
            PointCount = index + 1;
        points[index] = position;
    }

    public void SetPoints(ReadOnlySpan<Vector3> all)
    {
        PointCount = all.Length;
        all.CopyTo(points);
    }

    private protected override Vector4 Sphere
    {
        get
        {
            if (points.Length < 2)
                return default;
            Vector3 low = new(float.MaxValue), high = new(float.MinValue);
            foreach (var point in points)
                (low, high) = (Vector3.Min(low, point), Vector3.Max(high, point));
            float reach = SimMath.Distance(low, high) / 2 + MathF.Max(startWidth, endWidth);
            var middle = (low + high) / 2;
            return isInWorld
                ? new Vector4(middle, reach)
                : new Vector4(Object.ToWorld(middle), reach * ParticleSystem.ScaleOf(Object));
        }
    }

    private protected override void Draw(SheetPen pen)
    {
        if (points.Length < 2)
            return;
        int count = points.Length + (isClosed ? 1 : 0);
        if (placed.Length < count)
            placed = new Vector3[count];
        for (int i = 0; i < count; i++)
        {
            var place = points[i % points.Length];
            if (!isInWorld)
                place = Object.ToWorld(place);
            placed[i] = liesInPlane ? pen.Lift(place) : place;
        }
        var look = new BandLook(startWidth, endWidth, startColour, endColour)
        {
            BendCorners = bendCorners,
            IsClosed = isClosed,
            Normal = liesInPlane ? -Object.Forward : null,
        };
        pen.DrawBand(SharedMaterial, placed.AsSpan(0, count), look);
    }
}
