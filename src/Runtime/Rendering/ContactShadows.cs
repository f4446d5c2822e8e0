namespace Orvo.Runtime;

/// <summary>
/// Replaces the sun's shadows where there is no shadow map: a soft spot at the foot of everything upright, drawn from the same
/// instances as the objects themselves.
/// </summary>
/// <param name="gpu">The graphics device.</param>
/// <param name="cornerless">A geometry for shaders that compute their vertices themselves.</param>
sealed class ContactShadows(Gpu gpu, GpuGeometry cornerless)
{
    /// <summary>
    /// The lowest height, absolute and relative to the width, of an object with a spot. Grass is too low for one, and pieces of
    /// land are too flat.
    /// </summary>
    const float LeastHeight = 0.33f, LeastHeightToWidth = 0.3f;

    const int Corners = 6;

    /// <summary>Draws the spots. Call it after the objects and the land, which hide most of them.</summary>
    public void Draw(ViewPack pack, SceneShaders shaders)
    {
        gpu.SetState(new DrawState(Blend.Alpha, DepthTest: true));
        gpu.Bind(SceneShaders.ThingsUnit, pack.Buffer);
        foreach (ref readonly var run in pack.Runs)
        {
            if (!HasSpot(run.Crowd))
                continue;
            shaders.UseContact(run.First, run.Crowd.Mesh.Bounds);
            gpu.Draw(cornerless, 0, Corners * (run.Full + run.Coarse));
        }
    }

    static bool HasSpot(Crowd crowd)
    {
        var size = crowd.Mesh.Bounds.Extents * 2;
        return crowd is { CastsShadow: true, Swarms.Count: 0 }
            && size.Y >= float.Max(LeastHeight, float.Max(size.X, size.Z) * LeastHeightToWidth);
    }
}
