using System.Numerics;

namespace Orvo.Runtime;

/// <summary>Draws the trail of a moving object: its path in the last seconds, thinner and paler towards the end.</summary>
public sealed class TrailRenderer : Renderer, IAdvancing
{
    /// <summary>The distance after which a new point is stored.</summary>
    const float Step = 0.12f;

    [Setting] float time = 0.5f;
    [Setting] float startWidth = 0.2f;
    [Setting] float endWidth;
    [Setting] Colour startColour = Colour.White;
    [Setting] Colour endColour = Colour.White.WithAlpha(0);
    Vector3[] points = new Vector3[16]; // the oldest first; the last one moves along
    float[] bornAt = new float[16];
    int count;
    float age;

    /// <summary>The length of the trail in seconds. At 0 there is none.</summary>
    public float Time { get => time; set => time = value; }

    public float StartWidth { get => startWidth; set => startWidth = value; }
    public float EndWidth { get => endWidth; set => endWidth = value; }
    public Colour StartColour { get => startColour; set => startColour = value; }
    public Colour EndColour { get => endColour; set => endColour = value; }

    /// <summary>The points of the trail, the oldest first.</summary>
    public ReadOnlySpan<Vector3> Points => points.AsSpan(0, count);

    /// <summary>Removes the trail, which then starts again at the object's position.</summary>
    public void Clear() => count = 0;

    /// <summary>Adds the object's current position, some seconds after the last one.</summary>
    public void Advance(float seconds)
    {
        age += seconds;
        Forget();
        if (time <= 0 || !Stage.HasPicture)
            return;
        var place = Object.Position;
        if (count < 2 || SimMath.Distance(points[count - 2], place) >= Step)
            Add(place);
        if (count == 1)
            Add(place);
        (points[count - 1], bornAt[count - 1]) = (place, age);
    }

    protected internal override void OnEnabled()
    {
        Clear();
        base.OnEnabled();
    }

    /// <summary>
    /// Drops the points that are too old. The newest of them is kept, because the trail is cut between it and the next one.
    /// </summary>
    void Forget()
    {
        int old = 0;
        while (old < count && age - bornAt[old] >= time)
            old++;
        if (old == count)
        {
            count = 0;
            return;
        }
        if (old == 0)
            return;
        int last = old - 1;
        float share = (age - time - bornAt[last]) / (bornAt[old] - bornAt[last]);
        (points[last], bornAt[last]) = (Vector3.Lerp(points[last], points[old], share), age - time);
        count -= last;
        Array.Copy(points, last, points, 0, count);
        Array.Copy(bornAt, last, bornAt, 0, count);
    }

    void Add(Vector3 place)
    {
        if (count == points.Length)
        {
            Array.Resize(ref points, count * 2);
            Array.Resize(ref bornAt, count * 2);
        }
        (points[count], bornAt[count]) = (place, age);
        count++;
    }

    private protected override Vector4 Sphere
    {
        get
        {
            if (count < 2)
                return default;
            Vector3 low = points[0], high = low;
            foreach (var point in Points)
                (low, high) = (Vector3.Min(low, point), Vector3.Max(high, point));
            return new Vector4((low + high) / 2, SimMath.Distance(low, high) / 2 + startWidth);
        }
    }

    private protected override void Draw(SheetPen pen)
    {
        if (count >= 2)
            pen.DrawBand(SharedMaterial, Points, new BandLook(endWidth, startWidth, endColour, startColour));
    }
}
