using System.Numerics;

namespace Orvo.Runtime;

/// <summary>
/// Stands in for the sun's shadows where there is no shadow map: a soft spot at the foot of everything upright, drawn from the
/// same instances as the things themselves.
/// </summary>
sealed class ContactShadows : IDisposable
{
    /// <summary>Grass is too low for a spot, and pieces of land are too flat.</summary>
    const float LeastHeight = 0.33f, LeastHeightToWidth = 0.3f;

    static readonly Vector2[] square = [new(-1, -1), new(-1, 1), new(1, 1), new(-1, -1), new(1, 1), new(1, -1)];

    readonly Gpu gpu;
    readonly GpuBuffer corners;
    readonly GpuGeometry geometry;

    public ContactShadows(Gpu gpu)
    {
        this.gpu = gpu;
        corners = gpu.MakeBuffer(BufferKind.Vertices);
        corners.Write<Vector2>(square);
        geometry = gpu.MakeGeometry(corners, null, 8, new VertexPart(0, 2, VertexKind.Float, 0));
    }

    /// <summary>Call after the things and the land, which hide most of the spots.</summary>
    public void Draw(ViewPack pack, SceneShaders shaders)
    {
        gpu.SetState(new DrawState(Blend.Alpha, DepthTest: true));
        gpu.Bind(SceneShaders.ThingsUnit, pack.Buffer);
        foreach (ref readonly var run in pack.Runs)
        {
            if (!HasSpot(run.Crowd))
                continue;
            shaders.UseContact(run.First, run.Crowd.Mesh.Bounds);
            gpu.Draw(geometry, 0, square.Length, run.Full + run.Coarse);
        }
    }

    static bool HasSpot(Crowd crowd)
    {
        var size = crowd.Mesh.Bounds.Extents * 2;
        return crowd is { CastsShadow: true, Swarms.Count: 0 }
            && size.Y >= float.Max(LeastHeight, float.Max(size.X, size.Z) * LeastHeightToWidth);
    }

    public void Dispose()
    {
        geometry.Dispose();
        corners.Dispose();
    }
}
