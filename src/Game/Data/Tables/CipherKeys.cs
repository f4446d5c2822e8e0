namespace Orvo.Game;

/// <summary>
/// The two cipher keys. They are settings: the program and the content build must be given the same ones, or keep both
/// to these.
/// </summary>
public sealed class CipherKeys
{
    /// <summary>For the data tables.</summary>
    public string Table { get; set; } = "Orvo#tidal-lanterns21";

    /// <summary>For the program's own files and the resource lists of the content server.</summary>
    public string File { get; set; } = "Orvo!harbour&hill:files-26";
}

/// <summary>Holds the key of the data tables.</summary>
public static class DTJK
{
    public static string _EncryptionKey => GameContext.Of<CipherKeys>().Table;
}
