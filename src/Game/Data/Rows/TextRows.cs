namespace Orvo.Game;

/// <summary>A language and the files that hold its words.</summary>
public sealed class LanguageData : TableRow
{
    [AssetOf("datatables"), Filled] public string artFile { get; init; } = "";
    [AssetOf("datatables"), Filled] public string banTextFile { get; init; } = "";

    /// <summary>A language that is not in use is found by nobody.</summary>
    public bool enable { get; init; }

    public string? flagIcon { get; init; }
    public string? font { get; init; }
    [TextKey, Filled] public string nameSID { get; init; } = "";

    /// <summary>Name of the language as the device calls it, or "Unknown".</summary>
    public string sid { get; init; } = "";

    /// <summary>Number of the language as the device gives it.</summary>
    public int systemLanguage { get; init; }

    [Filled] public string systemTextFile { get; init; } = "";
    [Filled] public string textFile { get; init; } = "";
}

/// <summary>A text of the game in the language of its file.</summary>
public sealed class LocalTextData : TableRow
{
    public string sid { get; init; } = "";
    public string? text { get; init; }
}

/// <summary>A text that can show before any package is there.</summary>
public sealed class LocalSystemTextData : TableRow
{
    public string sid { get; init; } = "";
    public string? text { get; init; }
}

/// <summary>A picture that differs from language to language.</summary>
public sealed class LocalArtData : TableRow
{
    [AssetOf("localizations")] public string? resourceName { get; init; }
    public string sid { get; init; } = "";
    public LOCAL_ART_TYPE type { get; init; } = LOCAL_ART_TYPE.IMAGE;
}

/// <summary>A word that players may not use.</summary>
public sealed class BanTextData : TableRow
{
    /// <summary>Masked in chat and descriptions.</summary>
    public bool banChat { get; init; }

    /// <summary>Refused in names.</summary>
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

    /// <summary>Weight in the draw for the loading screens; 0 keeps it out.</summary>
    public float rateLoading { get; init; } = 1;

    /// <summary>Weight in the draw for the title screen; 0 keeps it out.</summary>
    public float rateTitle { get; init; } = 1;

    [TextKey, Filled] public string sid { get; init; } = "";
    [DateText] public string? startDate { get; init; }
    public TIP_TYPE tipType { get; init; } = TIP_TYPE.NORMAL;
}
