using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>
/// The editors' common folders and tables, and the preview of the screens in another language. The editors run inside the game,
/// so whatever they load in place of its tables is restored by <see cref="RestoreTables"/>.
/// </summary>
public static class MainEditor
{
    // Paths relative to PathHelper.projectPath.
    public const string
        PATH_PACKAGE = PathHelper.PATH_PACKAGE,
        PATH_RAW = "Raws/",
        PATH_DATATABLE = PATH_PACKAGE + "DataTables/",
        PATH_GROUND = PATH_PACKAGE + "SpecialObjects",
        PATH_ICON = PATH_RAW + "UI/Icons/",
        PATH_MAPMODEL = PATH_PACKAGE + "Environments/",
        PATH_MAPDATA = PATH_PACKAGE + "MapData/",
        PATH_STAGEDATA = PATH_PACKAGE + "StageData/",
        PATH_DECO = PATH_PACKAGE + "Environments/",
        PATH_LEVELDATA = PATH_PACKAGE + "Levels/",
        PATH_BUILDING = PATH_PACKAGE + "Buildings/",
        PATH_LOCALDATA = PATH_PACKAGE + "Localizations/",
        PATH_WARDIRECTIONDATA = PATH_PACKAGE + "WardirectionData/";

    /// <summary>The first entry of every list of keys, which stands for no key.</summary>
    public const string NoKey = "-";

    sealed class State
    {
        public readonly Dictionary<string, Sprite?> mLocalImages = [];
        public string[]? mLanguageList, mLocalTextSIDList, mLocalArtSIDList;
        public string mCurLanguage = Options.language;

        /// <summary>The tables that contain rows of a workshop file: by its name, the function that loads the table.</summary>
        public readonly Dictionary<string, Func<byte[]?, string?>> Replaced = [];
    }

    static State Own => GameContext.Of<State>();

    public static bool isLocalData =>
        LanguageDataCollection.inst.isLoaded && LocalTextDataCollection.inst.isLoaded && LocalArtDataCollection.inst.isLoaded;

    public static string curLanguage { get => Own.mCurLanguage; set => Own.mCurLanguage = value; }
    public static int curLanguageIndex => int.Max(0, Array.IndexOf(languageList ?? [], curLanguage));
    public static string[]? languageList { get => Own.mLanguageList; set => Own.mLanguageList = value; }
    public static string[]? localTextSIDList { get => Own.mLocalTextSIDList; set => Own.mLocalTextSIDList = value; }
    public static string[]? localArtSIDList { get => Own.mLocalArtSIDList; set => Own.mLocalArtSIDList = value; }

    /// <summary>Creates a kernel unless there is one. Replacing it would unload the editors' own pages.</summary>
    public static void Initialize() => Kernel.Initialize();

    public static void LoadDataTables_WorldEditor()
    {
        Initialize();
        LoadTable(LocalTextDataCollection.inst, LocalHelper.GetTextFilename(Options.language));
    }

    public static void LoadDataTables_LevelEditor()
    {
        LoadDataTables_WorldEditor();
        LoadTable(Constants.fileName, Constants.Load, Constants.isLoaded);
        LoadTable(ActorDataCollection.inst);
        LoadTable(IconDataCollection.inst);
        LoadTable(ObstacleDataCollection.inst);
    }

    public static void LoadDataTable_Localization()
    {
        Initialize();
        LoadTable(LanguageDataCollection.inst);
        ChangeLanguage(curLanguage);
        languageList = [.. LanguageDataCollection.inst.FirstRows().Where(static row => row.enable).Select(static row => row.sid)];
        MakeLocalTextSIDs(null);
        MakeLocalArtSIDs(null);
    }

    public static string[] MakeLocalTextSIDs(string? text) =>
        localTextSIDList = KeysWith(text, LocalTextDataCollection.inst.collection.Keys);

    public static string[] MakeLocalArtSIDs(string? text) =>
        localArtSIDList = KeysWith(text, LocalArtDataCollection.inst.collection.Keys);

    /// <summary>Lists the keys of built-in texts that contain a search text.</summary>
    public static string[] MakeSystemTextSIDs(string? text) => KeysWith(text, LocalSystemTextDataCollection.inst.collection.Keys);

    static string[] KeysWith(string? text, IEnumerable<string> keys) =>
        [NoKey, .. keys.Where(key => key.Contains(text ?? "", StringComparison.OrdinalIgnoreCase))];

    public static void ChangeLanguage(string lang)
    {
        curLanguage = lang;
        Own.mLocalImages.Clear();
        Main.LoadSystemTexts(lang);
        LoadTable(LocalHelper.GetTextFilename(lang), LocalTextDataCollection.inst.Load, isCurrent: false);
        LoadTable(LocalHelper.GetArtFilename(lang), LocalArtDataCollection.inst.Load, isCurrent: false);
    }

    /// <summary>Loads the images of the previewed language for <see cref="GetSprite"/>.</summary>
    public static void LoadLocalImages()
    {
        foreach (string key in LocalArtDataCollection.inst.collection.Keys)
            Own.mLocalImages[key] = LocalHelper.GetSprite(key);
    }

    public static Sprite? GetSprite(string key) => Own.mLocalImages.GetValueOrDefault(key);

    public static void RefreshAllLocalData()
    {
        foreach (var root in Stage.Current.Roots)
        {
            root.GetAllInChildren<UILocalizationText>().ForEach(static text => text.RefreshText());
            root.GetAllInChildren<UILocalizationImage>()
                .ForEach(static image => image.SetSprite(image.artSID, GetSprite(image.artSID)));
        }
    }

    /// <summary>Restores the game's own tables and the player's language.</summary>
    public static void RestoreTables()
    {
        foreach (var (file, load) in Own.Replaced)
        {
            var own = Kernel.pack.GetObject<TextAsset>(OrvoPath.BUNDLE_DATATABLE, file)
                ?? Assets.Current.Resource<TextAsset>("system/" + file);
            load(own?.Bytes.ToArray());
        }
        Own.Replaced.Clear();
        curLanguage = Options.language;
        Main.LoadSystemTexts();
        Director.ParseLocalData();
    }

    internal static void LoadTable(DataCollection table, string? file = null) =>
        LoadTable(file ?? table.FileName, table.Load, table.isLoaded);

    /// <summary>
    /// Loads the workshop's file of a table, or else the package's. Rows that the game already uses stay the same objects.
    /// </summary>
    /// <exception cref="ToolException">The workshop's file is no such table.</exception>
    static void LoadTable(string file, Func<byte[]?, string?> load, bool isCurrent)
    {
        string path = ToolFolder.Tables.PathOf(file);
        if (File.Exists(path))
            Own.Replaced[file] = load;
        else if (isCurrent)
            return;
        try
        {
            load(ToolFolder.Tables.Read(path));
        }
        catch (DamagedTableException)
        {
            throw new ToolException($"The table \"{Path.GetFileName(path)}\" is damaged.");
        }
    }
}
