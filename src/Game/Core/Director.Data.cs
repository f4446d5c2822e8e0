using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>Loads the data tables: all of them once, in one frame, and the texts again whenever the language changes.</summary>
public static partial class Director
{
    /// <summary>The source of <see cref="SV"/>; null until the tables are parsed.</summary>
    public static StaticTable? staticTable => SV.Table;

    public static ColorTable? colorTable => CV.Table;

    /// <summary>Finds a table's file, and throws if the package lacks it.</summary>
    public static bool GetDataTableTextAsset(string path, out TextAsset asset)
    {
        asset = Kernel.pack.GetObject<TextAsset>(OrvoPath.BUNDLE_DATATABLE, path + ".bytes")
            ?? throw new InvalidDataException(path);
        return true;
    }

    /// <summary>Loads the texts of the player's language.</summary>
    public static void ParseLocalData() => DataTables.LoadLanguage(Options.language, BytesOf);

    /// <summary>Loads all tables and constants. If one is missing or broken, tells the player and returns false.</summary>
    public static bool ParseData()
    {
        try
        {
            ParseLocalData();
            DataTables.LoadMain(BytesOf);
            SV.Initialize(Kernel.pack.GetObject<StaticTable>(OrvoPath.BUNDLE_DATATABLE, OrvoPath.ASSET_STATIC_TABLE + ".asset"));
            CV.Initialize(Kernel.pack.GetObject<ColorTable>(OrvoPath.BUNDLE_DATATABLE, OrvoPath.ASSET_COLOR_TABLE + ".asset"));
            return true;
        }
        catch (Exception fault)
        {
            Stage.Current.Log.Fault("The data tables", fault);
            Kernel.patch.ForgetPackages();
            SystemUI.ShowDataErrorMessage();
            return false;
        }
    }

    /// <summary>A copy of a file's bytes, since loading deciphers them in place.</summary>
    static byte[] BytesOf(string file)
    {
        GetDataTableTextAsset(file, out var asset);
        return asset.Bytes.ToArray();
    }
}
