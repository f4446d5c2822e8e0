using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A path through the points below its object. Each section gets a share of the range from 0 to 1 that corresponds to its length.
/// </summary>
public sealed class JTweenBezierCurve : Component
{
    [Setting("bezierPoints")] List<JTweenBezierPoint> m_bezierPoints = [];
    [Setting("isClose")] bool m_isClose;
    [Setting("isAuto")] bool m_isAuto;

    /// <summary>The number of chords with which a section's length is measured.</summary>
    [Setting] public int sample = 30;

    float m_lenght;
    bool isChange = true;

    public int pointCount => m_bezierPoints.Count;
    int StretchCount => pointCount < 2 ? 0 : m_isClose ? pointCount : pointCount - 1;

    public float curveLenght
    {
        get
        {
            if (isChange)
                ApproximateLenght();
            isChange = false;
            return m_lenght;
        }
    }

    public bool isClose
    {
        get => m_isClose;
        set
        {
            m_isClose = value;
            IsChange();
        }
    }

    public bool isAuto
    {
        get => m_isAuto;
        set
        {
            m_isAuto = value;
            IsChange();
        }
    }

    /// <summary>Marks the path as changed. Call it when a point has moved.</summary>
    public void IsChange()
    {
        isChange = true;
        ApproximateLenght();
    }

    /// <summary>Adds a point that continues the direction of the last section.</summary>
    public void AddPoint()
    {
        var made = new SceneObject($"Point{pointCount}", Object);
        made.LocalPosition = m_bezierPoints switch
        {
            [.., var before, var last] => 2 * last.Object.LocalPosition - before.Object.LocalPosition,
            [_] => Vector3.UnitY,
            _ => Vector3.Zero,
        };
        m_bezierPoints.Add(made.Add<JTweenBezierPoint>());
        IsChange();
    }

    /// <summary>Removes a point from the path; its object stays.</summary>
    public void RemovePointAt(int index)
    {
        if (GetPoint(index) is not null)
            m_bezierPoints.RemoveAt(index);
        IsChange();
    }

    public JTweenBezierPoint? GetPoint(int index) => (uint)index < (uint)pointCount ? m_bezierPoints[index] : null;

    public JTweenBezierPoint? GetPrePoint(int index) => GetPoint(index == 0 && m_isClose ? pointCount - 1 : index - 1);

    public JTweenBezierPoint? GetNextPoint(int index) => GetPoint(index == pointCount - 1 && m_isClose ? 0 : index + 1);

    public Vector3 GetPoint(JTweenBezierPoint? point01, JTweenBezierPoint? point02, float t) =>
        point01.Exists() && point02.Exists()
            ? Math.Bezier(t, point01.Object.Position, point01.worldHandles02, point02.worldHandles01, point02.Object.Position)
            : Object.Position;

    public float GetCurveLenght(JTweenBezierPoint? point01, JTweenBezierPoint? point02)
    {
        if (!point01.Exists() || !point02.Exists())
            return 0;
        var (p0, p1, p2, p3) = (point01.Object.Position, point01.worldHandles02, point02.worldHandles01, point02.Object.Position);
        var (last, length) = (p0, 0f);
        for (int i = 1; i <= sample; i++)
        {
            var next = Math.Bezier((float)i / sample, p0, p1, p2, p3);
            length += Vector3.Distance(last, next);
            last = next;
        }
        return length;
    }

    public void ApproximateLenght()
    {
        if (pointCount < 2)
            return;
        m_lenght = 0;
        for (int i = 0; i < StretchCount; i++)
            m_lenght += GetCurveLenght(GetPoint(i), GetNextPoint(i));
    }

    /// <summary>The point at a share of the whole path, in the world. A closed path repeats beyond its end.</summary>
    public Vector3 GetPointInCurve(float timeValue)
    {
        if (m_isClose && timeValue is > 1 or < 0)
            timeValue -= MathF.Floor(timeValue);
        if (pointCount < 2)
            return Object.Position;
        if (timeValue <= 0 || curveLenght == 0)
            return PlaceOf(m_bezierPoints[0]);
        float start = 0;
        for (int i = 0; i < StretchCount && timeValue < 1; i++)
        {
            var (from, to) = (GetPoint(i), GetNextPoint(i));
            if (!from.Exists() || !to.Exists())
                return Object.Position;
            float share = GetCurveLenght(from, to) / m_lenght;
            if (share > 0 && timeValue <= start + share)
                return GetPoint(from, to, (timeValue - start) / share);
            start += share;
        }
        return PlaceOf(m_bezierPoints[m_isClose ? 0 : ^1]); // also where the shares add up to a little less than 1

        Vector3 PlaceOf(JTweenBezierPoint point) => (point.Exists() ? point.Object : Object).Position;
    }
}

/// <summary>A point of a path, with a handle towards each of its neighbours.</summary>
public sealed class JTweenBezierPoint : Component
{
    public enum PointType { None, Broken, Smooth }

    [Setting("handles01")] Vector3 m_handles01 = new(-0.1f, 0, 0);
    [Setting("handles02")] Vector3 m_handles02 = new(0.1f, 0, 0);
    [Setting("type")] PointType m_type = PointType.Smooth;

    public JTweenBezierCurve? curve => field ??= Object.GetInParents<JTweenBezierCurve>();

    public PointType type
    {
        get => m_type;
        set
        {
            if (m_type == value)
                return;
            m_type = value;
            curve?.IsChange();
        }
    }

    public Vector3 worldHandles01 { get => InWorld(m_handles01); set => Move(ref m_handles01, value); }
    public Vector3 worldHandles02 { get => InWorld(m_handles02); set => Move(ref m_handles02, value); }

    /// <summary>Completes a smooth point, for which a template needs to set only the first handle.</summary>
    protected override void OnWake()
    {
        if (m_type == PointType.Smooth)
            m_handles02 = -m_handles01;
    }

    Vector3 InWorld(Vector3 handle) => m_type == PointType.None ? Object.Position : Object.ToWorld(handle);

    void Move(ref Vector3 handle, Vector3 world)
    {
        handle = Object.ToLocal(world);
        curve?.IsChange();
    }
}

public sealed class JTweenBezierCurveTools : Component
{
    public static Vector3 GetBezierCurvePoint(Vector3 P0, Vector3 P1, float t) => (1 - t) * P0 + t * P1;

    public static Vector3 GetBezierCurvePoint(Vector3 P0, Vector3 P1, Vector3 P2, float t) => Math.Bezier(t, P0, P1, P2);

    public static Vector3 GetBezierCurvePoint(Vector3 P0, Vector3 P1, Vector3 P2, Vector3 P3, float t) =>
        Math.Bezier(t, P0, P1, P2, P3);
}

/// <summary>Draws a path with the line renderer of the same object, again whenever that object moves.</summary>
public sealed class JTweenBezierCurveLineRender : Component
{
    [Setting] public JTweenBezierCurve? bezierCurve;
    [Setting] public float pointDistance = 0.1f;
    LineRenderer? lineRender;
    Vector3 pos;

    protected override void OnWake() => pos = Object.Position;

    protected override void OnEnabled() => DrawLine();

    protected override void OnEachFrame()
    {
        if (pos == Object.Position)
            return;
        pos = Object.Position;
        DrawLine();
    }

    public void DrawLine()
    {
        lineRender ??= Object.Get<LineRenderer>();
        if (!bezierCurve.Exists() || lineRender is null || pointDistance <= 0)
            return;
        int steps = (int)(bezierCurve.curveLenght / pointDistance);
        if (steps < 1)
            return;
        lineRender.PointCount = steps + 1;
        for (int i = 0; i <= steps; i++)
            lineRender.SetPoint(i, bezierCurve.GetPointInCurve((float)i / steps));
    }
}
