namespace Orvo.Game;

/// <summary>A language, and the files with its texts.</summary>
public sealed class LanguageData : TableRow
{
    [AssetOf("datatables"), Filled] public string artFile { get; init; } = "";
    [AssetOf("datatables"), Filled] public string banTextFile { get; init; } = "";

    /// <summary>Whether the language is in use. One that is not cannot be found.</summary>
    public bool enable { get; init; }

    public string? flagIcon { get; init; }
    public string? font { get; init; }
    [TextKey, Filled] public string nameSID { get; init; } = "";

    /// <summary>The device's name for the language, or "Unknown".</summary>
    public string sid { get; init; } = "";

    /// <summary>The device's number for the language.</summary>
    public int systemLanguage { get; init; }

    [Filled] public string systemTextFile { get; init; } = "";
    [Filled] public string textFile { get; init; } = "";
}

/// <summary>A text of the game, in the language of its file.</summary>
public sealed class LocalTextData : TableRow
{
    public string sid { get; init; } = "";
    public string? text { get; init; }
}

/// <summary>A text that can be shown before any package is loaded.</summary>
public sealed class LocalSystemTextData : TableRow
{
    public string sid { get; init; } = "";
    public string? text { get; init; }
}

/// <summary>An image that differs between languages.</summary>
public sealed class LocalArtData : TableRow
{
    [AssetOf("localizations")] public string? resourceName { get; init; }
    public string sid { get; init; } = "";
    public LOCAL_ART_TYPE type { get; init; } = LOCAL_ART_TYPE.IMAGE;
}

/// <summary>A banned word.</summary>
public sealed class BanTextData : TableRow
{
    /// <summary>Whether the word is masked in chats and descriptions.</summary>
    public bool banChat { get; init; }

    /// <summary>Whether the word is refused in names.</summary>
    public bool banName { get; init; }

    public uint id { get; init; }

    /// <summary>The word. It is also used as a regular expression, in which only "*" is literal.</summary>
    [WordPattern, Filled] public string text { get; init; } = "";
}

/// <summary>A tip for the title and the loading screens.</summary>
public sealed class TipData : TableRow
{
    [DateText] public string? endDate { get; init; }
    public uint id { get; init; }
    [DateText] public string? promoteDate { get; init; }
    public float rate { get; init; }

    /// <summary>The hint's weight in the draw for the loading screens; 0 excludes it.</summary>
    public float rateLoading { get; init; } = 1;

    /// <summary>The hint's weight in the draw for the title screen; 0 excludes it.</summary>
    public float rateTitle { get; init; } = 1;

    [TextKey, Filled] public string sid { get; init; } = "";
    [DateText] public string? startDate { get; init; }
    public TIP_TYPE tipType { get; init; } = TIP_TYPE.NORMAL;
}
