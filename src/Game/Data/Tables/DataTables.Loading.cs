using System.IO.Compression;

namespace Orvo.Game;

/// <summary>Reads the file of a table, by its name without extension, into a new array; null if there is none.</summary>
public delegate byte[]? TableFiles(string name);

/// <summary>
/// The loading of tables, which is the same for the game, its servers, tools and tests. It needs a game context and no stage.
/// </summary>
public static partial class DataTables
{
    /// <summary>Loads the constants and every table, the spare ones included, from built content.</summary>
    /// <param name="language">The language of the texts to load.</param>
    /// <param name="folder">The folder of the built content; null for the one beside the program.</param>
    /// <param name="bansInAll">Whether to ban the words of every language, as is needed where players of all languages
    /// meet.</param>
    /// <exception cref="InvalidDataException">A table is missing or damaged.</exception>
    public static void LoadAll(string language = "English", string? folder = null, bool bansInAll = false)
    {
        folder ??= Path.Combine(AppContext.BaseDirectory, "content");
        using var builtIn = ZipFile.OpenRead(Path.Combine(folder, "builtin.qzp"));
        using var package = ZipFile.OpenRead(Path.Combine(folder, "packages", "datatables.qzp"));
        var entries = builtIn.Entries.Concat(package.Entries)
            .Where(entry => entry.Name.EndsWith(".bytes", StringComparison.Ordinal))
            .ToLookup(entry => Path.GetFileNameWithoutExtension(entry.Name), StringComparer.OrdinalIgnoreCase);

        Load(LanguageDataCollection.inst, LanguageDataCollection.fileName, Read);
        Load(LocalSystemTextDataCollection.inst, LocalHelper.GetSystemTextFilename(language), Read);
        Load(TipDataCollection.inst, TipDataCollection.fileName, Read);
        LoadLanguage(language, Read);
        if (bansInAll)
        {
            foreach (var (list, row) in LanguageDataCollection.inst.FirstRows().DistinctBy(row => row.banTextFile).Index())
                LoadBannedWords(row.sid, list, Read);
        }
        LoadMain(Read);
        foreach (var table in Spare)
            table.Load(Read(table.FileName));

        byte[]? Read(string name)
        {
            if (entries[name].FirstOrDefault() is not { } entry)
                return null;
            byte[] bytes = new byte[entry.Length];
            using var stream = entry.Open();
            stream.ReadExactly(bytes);
            return bytes;
        }
    }

    /// <summary>Loads the tables <see cref="OfLanguage"/>. English words stay banned in every language.</summary>
    /// <inheritdoc cref="LoadAll" path="/exception"/>
    public static void LoadLanguage(string language, TableFiles files)
    {
        Load(LocalTextDataCollection.inst, LocalHelper.GetTextFilename(language), files);
        Load(LocalArtDataCollection.inst, LocalHelper.GetArtFilename(language), files);
        if (ProhibitedWordFilter.prohibitedWorldData is null)
            LoadBannedWords("English", 0, files);
        if (language != "English")
            LoadBannedWords(language, 1, files);
    }

    /// <summary>Loads the constants and the <see cref="Main"/> tables.</summary>
    /// <inheritdoc cref="LoadAll" path="/exception"/>
    public static void LoadMain(TableFiles files)
    {
        Constants.Load(files(Constants.fileName) ?? throw new InvalidDataException(Constants.fileName));
        foreach (var table in Main)
            Load(table, table.FileName, files);
    }

    static void LoadBannedWords(string language, int list, TableFiles files)
    {
        Load(BanTextDataCollection.inst, LocalHelper.GetBanTextFilename(language), files);
        ProhibitedWordFilter.AddProhibitedWordInfo(list);
    }

    static void Load(DataCollection table, string file, TableFiles files) =>
        table.Load(files(file) ?? throw new InvalidDataException(file));
}
