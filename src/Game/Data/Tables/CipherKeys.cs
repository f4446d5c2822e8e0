namespace Orvo.Game;

/// <summary>
/// The two cipher keys. They are settings: the program and the content build must have the same ones, by default these.
/// </summary>
public sealed class CipherKeys
{
    /// <summary>The key of the data tables.</summary>
    public string Table { get; set; } = "Orvo#tidal-lanterns21";

    /// <summary>The key of the program's own files and of the content server's resource lists.</summary>
    public string File { get; set; } = "Orvo!harbour&hill:files-26";
}

/// <summary>Holds the key of the data tables.</summary>
public static class DTJK
{
    public static string _EncryptionKey => GameContext.Of<CipherKeys>().Table;
}
