using System.Numerics;
using System.Runtime.Intrinsics;

namespace Orvo.Runtime;

/// <summary>The view of a camera, in the form that packing needs.</summary>
readonly record struct ViewVolume(Matrix4x4 View, float PixelsPerUnit, int Layers, bool IsPlain, float Margin)
{
    /// <summary>
    /// The radii in pixels below which an object is left out, or drawn in its coarse form; the plain quality saves more.
    /// </summary>
    const float Smallest = 2.2f, PlainSmallest = 3, Coarse = 17.6f, PlainCoarse = 36;

    /// <summary>The radius below which an object is left out, at a distance of one.</summary>
    public float LeaveOut => (IsPlain ? PlainSmallest : Smallest) / PixelsPerUnit;

    /// <summary>
    /// The size below which a wood is drawn without edges in the plain quality: that of a nearest tree with 17 pixels.
    /// </summary>
    public float TakeWelded => IsPlain ? 17 / PixelsPerUnit : 0;

    public float TakeCoarse => (IsPlain ? PlainCoarse : Coarse) / PixelsPerUnit;
}

/// <summary>The instances of one mesh in the buffer: first those that are drawn in full, then the coarse ones.</summary>
readonly record struct Run(Crowd Crowd, int First, int Full, int Coarse, bool IsFar = false);

/// <summary>The instances that one camera sees, packed into a buffer for the shader.</summary>
sealed class ViewPack(GpuBuffer buffer)
{
    /// <summary>The number of instances of one mesh from which a form with fewer vertices is worth the effort.</summary>
    const int Wood = 32;

    Instance[] items = new Instance[1024];
    int[] coarse = new int[256];
    Run[] runs = new Run[64];
    int count, runCount;

    public ReadOnlySpan<Run> Runs => runs.AsSpan(0, runCount);
    public GpuBuffer Buffer => buffer;

    /// <summary>Packs either the moving or the still crowds.</summary>
    public void Pack(List<Crowd> crowds, bool lively, in ViewVolume volume)
    {
        count = runCount = 0;
        var cull = new Culling(volume);
        foreach (var crowd in crowds)
        {
            if (lively && crowd.Swarms.Count > 0)
                AddSwarms(crowd, cull, volume.Layers);
            if (crowd.IsLively != lively || crowd.Count == 0)
                continue;
            if (count + crowd.Count > items.Length)
                Array.Resize(ref items, int.Max(items.Length * 2, count + crowd.Count));
            if (crowd.Count > coarse.Length)
                coarse = new int[crowd.Count * 2];
            int first = count, far = 0;
            var things = crowd.Items;
            var spheres = crowd.Spheres;
            int[] layers = crowd.Layers;
            for (int i = 0; i < crowd.Count; i++)
            {
                if ((layers[i] & volume.Layers) == 0)
                    continue;
                switch (cull.Look(spheres[i]))
                {
                    case Seen.Full:
                        items[count++] = things[i];
                        break;
                    case Seen.Coarse:
                        coarse[far++] = i;
                        break;
                }
            }
            int full = count - first;
            bool isFar = full == 0 && far >= Wood;
            for (int i = 0; i < far; i++)
            {
                items[count++] = things[coarse[i]];
                isFar = isFar && cull.IsFar(spheres[coarse[i]]);
            }
            if (count == first)
                continue;
            AddRun(new Run(crowd, first, full, far, isFar));
        }
    }

    /// <summary>
    /// Adds the particles of all systems that share a mesh. They are small and short-lived, so their full form is used.
    /// </summary>
    void AddSwarms(Crowd crowd, in Culling cull, int layers)
    {
        int first = count;
        foreach (var swarm in crowd.Swarms)
        {
            if ((layers & 1 << swarm.Object.Layer) == 0 || cull.Look(swarm.SphereNow) == Seen.Not)
                continue;
            int more = swarm.System.Count;
            if (count + more > items.Length)
                Array.Resize(ref items, int.Max(items.Length * 2, count + more));
            swarm.Write(items.AsSpan(count, more));
            count += more;
        }
        if (count > first)
            AddRun(new Run(crowd, first, count - first, 0));
    }

    void AddRun(in Run run)
    {
        if (runCount == runs.Length)
            Array.Resize(ref runs, runCount * 2);
        runs[runCount++] = run;
    }

    /// <summary>Adds one instance for a draw call of its own, and returns its place.</summary>
    public int Add(in Instance thing)
    {
        if (count == items.Length)
            Array.Resize(ref items, count * 2);
        items[count] = thing;
        return count++;
    }

    public void Upload() => buffer.WriteFirst(items, count);
}

enum Seen { Not, Coarse, Full }

/// <summary>Frustum culling: whether a sphere is in view and how large it appears, with all four sides tested at once.</summary>
readonly struct Culling
{
    readonly Vector128<float> x, y, z, w;
    readonly Vector4 depth;
    readonly float leaveOut, takeCoarse, takeWelded, margin;

    public Culling(in ViewVolume volume)
    {
        var m = volume.View;
        var column = new Vector4(m.M14, m.M24, m.M34, m.M44);
        Vector4 right = new(m.M11, m.M21, m.M31, m.M41), up = new(m.M12, m.M22, m.M32, m.M42);
        Vector4 a = Plane(column + right), b = Plane(column - right), c = Plane(column + up), d = Plane(column - up);
        x = Vector128.Create(a.X, b.X, c.X, d.X);
        y = Vector128.Create(a.Y, b.Y, c.Y, d.Y);
        z = Vector128.Create(a.Z, b.Z, c.Z, d.Z);
        w = Vector128.Create(a.W, b.W, c.W, d.W);
        depth = column;
        leaveOut = volume.LeaveOut;
        takeCoarse = volume.TakeCoarse;
        takeWelded = volume.TakeWelded;
        margin = volume.Margin;

        static Vector4 Plane(Vector4 side) => side / side.AsVector3().Length();
    }

    public bool IsFar(Vector4 sphere) => sphere.W < takeWelded * DistanceOf(sphere);

    float DistanceOf(Vector4 sphere) => depth.X * sphere.X + depth.Y * sphere.Y + depth.Z * sphere.Z + depth.W;

    public Seen Look(Vector4 sphere)
    {
        float distance = DistanceOf(sphere);
        if (distance > 0 && sphere.W < leaveOut * distance)
            return Seen.Not;
        var away = x * sphere.X + y * sphere.Y + z * sphere.Z + w;
        if (Vector128.LessThanAny(away, Vector128.Create(-sphere.W - margin)))
            return Seen.Not;
        return sphere.W < takeCoarse * distance ? Seen.Coarse : Seen.Full;
    }
}
