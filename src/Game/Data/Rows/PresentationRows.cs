namespace Orvo.Game;

/// <summary>The pictures that stand for one icon key, by the size or style that a page asks for.</summary>
public sealed class IconData : TableRow
{
    public string IconName { get; init; } = "";
    public string? UIImg0 { get; init; }
    public string? UIImg1 { get; init; }
    public string? UIImg2 { get; init; }
    public string? UIImg3 { get; init; }
    public string? UIImg4 { get; init; }
    public string? UIImgResource0 { get; init; }
    public string? UIImgResource1 { get; init; }
    public string? UIImgResource2 { get; init; }
}

/// <summary>A sound that pages and actors play by its key.</summary>
public sealed class SoundData : TableRow
{
    [AssetOf("sound"), Filled] public string filename { get; init; } = "";
    public string id { get; init; } = "";
    public bool looping { get; init; }

    /// <summary>The most copies that play at the same time; one more is refused.</summary>
    [Between(1)] public float overRap { get; init; } = 4;

    /// <summary>Whether it comes from a place in the world.</summary>
    public bool sound3d { get; init; }

    /// <summary>From this distance on it gets no quieter.</summary>
    public float sound3dRatioMax { get; init; } = 60;

    /// <summary>Up to this distance it is at its loudest.</summary>
    public float sound3dRatioMin { get; init; } = 15;
}

/// <summary>An effect that the scenes named here have ready before it is first needed.</summary>
public sealed class EffectData : TableRow
{
    public bool battle { get; init; }
    [EffectName] public string name { get; init; } = "";
    public bool town { get; init; }
    public bool worldmap { get; init; }
}

/// <summary>A line of a cut-scene; all rows of an id are its lines, in their order.</summary>
public sealed class CutsceneData : TableRow
{
    public uint id { get; init; }

    /// <summary>The texts change only where a line has both a name and words.</summary>
    [TextKey] public string? sidName { get; init; }

    [TextKey(1)] public string? sidDesc { get; init; }
    public CUTSCENE_POSITION_TYPE position { get; init; }
    public CUTSCENE_SIDE_TYPE sideType { get; init; }

    /// <summary>Name of a portrait of the page; none means that nobody speaks.</summary>
    public string? characterResourceName { get; init; }

    public string? characterFaceType { get; init; }

    /// <summary>Trigger with which the portrait comes in.</summary>
    public string? characterDerectionType { get; init; }

    /// <summary>Seconds; a click does not go on while it lasts.</summary>
    public float cameraShakingTime { get; init; }

    public string? centerImageResourceName { get; init; }

    /// <summary>Trigger of the centre image; "open" makes the line wait for its end.</summary>
    public string? centerImageDirectionType { get; init; }

    [SoundKey] public string? audioResourceName { get; init; }
    public string? backgroundResourceName { get; init; }
    public string? backgroundEffectName { get; init; }

    /// <summary>"on" shows the effect, anything else hides it.</summary>
    public string? backgroundEffectOnOff { get; init; }

    /// <summary>Trigger of the background; "open" and "scale" make the line wait for its end.</summary>
    public string? sceneTriggerName { get; init; }
}

/// <summary>How a page takes its place. No table of it is loaded: the pages keep these facts themselves.</summary>
public sealed class UILayerData : TableRow
{
    public UI_CATEGORY_TYPE category { get; init; }
    public bool firstInit { get; init; }
    public bool is2D { get; init; }
    public string prefabName { get; init; } = "";
    public bool visibleResource { get; init; }
}
