namespace Orvo.Runtime;

/// <summary>Shows land and sea all around. Its object can have any position, but no rotation or scale.</summary>
public sealed class Landscape : Component
{
    LandMap? map;

    public LandMap? Map { get => map; set => map = value; }

    /// <summary>The height of the ground for a distance to the shore: flat land, and a beach down to the sea's floor.</summary>
    public static float HeightAt(float shore)
    {
        float t = SimMath.Clamp01(shore / 2.2f);
        return SeaLevel * (1 - t * t * (3 - 2 * t));
    }

    internal const float SeaLevel = -0.42f;

    /// <summary>The data that the renderer keeps for this landscape.</summary>
    internal LandBuffers? Buffers { get; set; }

    protected internal override void OnEnabled() => Stage.Parts.Get<ScenePicture>().Landscapes.Add(this);

    protected internal override void OnDisabled()
    {
        Stage.Parts.Get<ScenePicture>().Landscapes.Remove(this);
        Buffers?.Dispose();
        Buffers = null;
    }
}
