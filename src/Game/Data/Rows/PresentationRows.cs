namespace Orvo.Game;

/// <summary>A sound that pages and actors play by its key.</summary>
public sealed class SoundData : TableRow
{
    [AssetOf("sound", "")] public string? filename { get; init; }
    public string id { get; init; } = null!;
    public bool looping { get; init; }

    /// <summary>The most copies that play at the same time; one more is refused.</summary>
    [Standard(4f), Between(1)] public float overRap { get; init; }

    /// <summary>Whether it comes from a place in the world.</summary>
    public bool sound3d { get; init; }

    /// <summary>From this distance on it gets no quieter.</summary>
    [Standard(60f)] public float sound3dRatioMax { get; init; }

    /// <summary>Up to this distance it is at its loudest.</summary>
    [Standard(15f)] public float sound3dRatioMin { get; init; }
}

/// <summary>An effect, and the scenes that have it ready before it is first needed.</summary>
public sealed class EffectData : TableRow
{
    public bool battle { get; init; }
    public string name { get; init; } = null!;
    public bool town { get; init; }
    public bool worldmap { get; init; }
}
