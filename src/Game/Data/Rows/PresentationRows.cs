namespace Orvo.Game;

/// <summary>The images for one icon key, by the size or style that a page asks for.</summary>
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

    /// <summary>The most copies of the sound that play at the same time; further ones are refused.</summary>
    [Between(1)] public float overRap { get; init; } = 4;

    /// <summary>Whether the sound has a position in the world.</summary>
    public bool sound3d { get; init; }

    /// <summary>The distance from which the sound gets no quieter.</summary>
    public float sound3dRatioMax { get; init; } = 60;

    /// <summary>The distance up to which the sound has its full volume.</summary>
    public float sound3dRatioMin { get; init; } = 15;
}

/// <summary>A visual effect, and the scenes that preload it.</summary>
public sealed class EffectData : TableRow
{
    public bool battle { get; init; }
    [EffectName] public string name { get; init; } = "";
    public bool town { get; init; }
    public bool worldmap { get; init; }
}

/// <summary>A line of a cutscene. All rows of an id are its lines, in their order.</summary>
public sealed class CutsceneData : TableRow
{
    public uint id { get; init; }

    /// <summary>The key of the speaker's name. The texts change only if a line has both a name and words.</summary>
    [TextKey] public string? sidName { get; init; }

    [TextKey(1)] public string? sidDesc { get; init; }
    public CUTSCENE_POSITION_TYPE position { get; init; }
    public CUTSCENE_SIDE_TYPE sideType { get; init; }

    /// <summary>The name of one of the page's portraits; empty if nobody speaks.</summary>
    public string? characterResourceName { get; init; }

    public string? characterFaceType { get; init; }

    /// <summary>The animation trigger with which the portrait appears.</summary>
    public string? characterDerectionType { get; init; }

    /// <summary>Seconds for which the camera shakes. Clicks do not continue the scene meanwhile.</summary>
    public float cameraShakingTime { get; init; }

    public string? centerImageResourceName { get; init; }

    /// <summary>The animation trigger of the centre image; after "open" the line waits for its end.</summary>
    public string? centerImageDirectionType { get; init; }

    [SoundKey] public string? audioResourceName { get; init; }
    public string? backgroundResourceName { get; init; }
    public string? backgroundEffectName { get; init; }

    /// <summary>Whether to show the background effect: "on" shows it, any other text hides it.</summary>
    public string? backgroundEffectOnOff { get; init; }

    /// <summary>The animation trigger of the background; after "open" and "scale" the line waits for its end.</summary>
    public string? sceneTriggerName { get; init; }
}

/// <summary>The layer of a page. No table of these rows is loaded: the pages contain this data themselves.</summary>
public sealed class UILayerData : TableRow
{
    public UI_CATEGORY_TYPE category { get; init; }
    public bool firstInit { get; init; }
    public bool is2D { get; init; }
    public string prefabName { get; init; } = "";
    public bool visibleResource { get; init; }
}
