namespace Orvo.Runtime;

/// <summary>
/// Fallback fonts of the operating system, for what players write in scripts that the program's own fonts lack. They are
/// large, so each is read only when a character is missing from all before it.
/// </summary>
/// <param name="firstNumber">The first number that no other face has.</param>
sealed class SystemFonts(int firstNumber)
{
    /// <summary>
    /// The names of common fonts on Linux, Windows and macOS: small ones with symbols first, then Chinese and Japanese ones.
    /// </summary>
    static readonly string[] names =
    [
        "DejaVuSans.ttf", "NotoEmoji-Regular.ttf", "Symbola.ttf", "Symbola_hint.ttf", "segoeui.ttf", "seguiemj.ttf",
        "LeelawUI.ttf", "NotoSansThai-Regular.ttf", "DroidSansFallbackFull.ttf", "wqy-microhei.ttc", "NotoSansCJK-Regular.ttc",
        "msyh.ttc", "YuGothM.ttc", "Arial Unicode.ttf",
    ];

    static readonly Lazy<string[]> installed = new(FindInstalled);

    /// <summary>The fonts that were read so far; null for an unusable file.</summary>
    readonly List<FontFace?> faces = [];

    /// <summary>The first font that has a character, or null.</summary>
    public FontFace? Find(int character)
    {
        string[] files = installed.Value;
        for (int i = 0; i < files.Length; i++)
        {
            if (i == faces.Count)
                faces.Add(Read(files[i], firstNumber + i));
            if (faces[i] is { } face && face.Find(character) != 0)
                return face;
        }
        return null;
    }

    static FontFace? Read(string file, int number)
    {
        try
        {
            return new FontFace(File.ReadAllBytes(file), number);
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException or InvalidDataException)
        {
            return null;
        }
    }

    static string[] FindInstalled()
    {
        string[] folders =
            [Environment.GetFolderPath(Environment.SpecialFolder.Fonts), "/usr/share/fonts", "/System/Library/Fonts"];
        var search = new EnumerationOptions { RecurseSubdirectories = true, MaxRecursionDepth = 3 };
        var found = folders.Where(Directory.Exists).SelectMany(folder => Directory.EnumerateFiles(folder, "*.tt?", search))
            .ToLookup(Path.GetFileName, StringComparer.OrdinalIgnoreCase);
        return [.. names.SelectMany(name => found[name].Take(1))];
    }
}
