using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The kinds of devices, and the names of their folders on the content server.</summary>
public static class Platform
{
    public enum Type { Editor, AOS, IOS, WIN }

    public const int TYPE_EDITOR = 0, TYPE_AOS = 1, TYPE_IOS = 2, TYPE_WIN = 3, MAX_PLATFORM = 4;
    public const int TYPE_BEGIN = 1, TYPE_END = 3;

    const string Editor = "Editor";

    public static string ToTypeString(int type) => type switch
    {
        TYPE_EDITOR => Editor,
        TYPE_AOS => "Android",
        TYPE_IOS => "IOS",
        TYPE_WIN => "Window",
        _ => "Unknown",
    };

    public static string ToTypeString(Type type) => ToTypeString((int)type);

    public static string GetPlatformDesc(int type) => type switch
    {
        TYPE_EDITOR => Editor,
        TYPE_AOS => "Google - Android",
        TYPE_IOS => "Apple - iOS",
        TYPE_WIN => "PC - MS Windows",
        _ => "Unknown",
    };

    public static string GetFolderForAssetBundles(RunsOn platform) => platform switch
    {
        RunsOn.Windows => "Window",
        RunsOn.IOS => "IOS",
        RunsOn.Android => "Android",
        _ => "Unknown",
    };
}

/// <summary>The system on which the program runs.</summary>
public enum RunsOn { Tools, Windows, MacOS, Linux, IOS, Android }

public enum AssetFileType { Unknown, RawFile, AssetBundle, StreamAssetBundle, MAX }

/// <summary>The folders of the program's files on a kind of device, and the way in which packages are loaded there.</summary>
public class PlatformBase
{
    string mRelativePath = "";
    string mRelativeDataPath = "";
    string mRelativeLogPath = "";

    public Platform.Type type { get; set; }
    public AssetFileType assetType { get; set; }

    /// <summary>Whether the device has a key that closes the topmost page.</summary>
    public virtual bool hasBackKey => true;

    public bool Initialize()
    {
        assetType = AssetFileType.AssetBundle;
        return UpdateDataPath();
    }

    public virtual bool UpdateDataPath() => true;

    /// <summary>The folder from which packages are loaded.</summary>
    public virtual string GetRelativePath() => mRelativePath;

    /// <summary>The folder for downloaded and written files.</summary>
    public virtual string GetRelativeDataPath() => mRelativeDataPath;

    public virtual string GetRelativeLogPath() => mRelativeLogPath;

    /// <summary>Registers a package for loading, in the way that suits the device.</summary>
    public virtual void RegisterAsset(PackageManager packages, string assetBundleName) { }

    private protected void SetPaths(string packages, string data, string log) =>
        (mRelativePath, mRelativeDataPath, mRelativeLogPath) = (packages, data, log);

    /// <summary>The folder of the user's files, with "/" between names.</summary>
    private protected static string PersistentFolder => Stage.Current.Parts.Get<UserFolder>().Path.Replace('\\', '/');
}

/// <summary>A device with one folder for everything: packages are loaded from the folder to which they were downloaded.</summary>
public abstract class PlatformWithOneFolder : PlatformBase
{
    public override bool UpdateDataPath()
    {
        string data = PersistentFolder + "/Data";
        SetPaths(data, data, PersistentFolder + "/Log");
        return true;
    }

    public override void RegisterAsset(PackageManager packages, string assetBundleName) =>
        packages.RegisterFromFileUncompressed(assetBundleName);
}

public sealed class PlatformAOS : PlatformWithOneFolder
{
    public PlatformAOS() => type = Platform.Type.AOS;
}

public sealed class PlatformIOS : PlatformWithOneFolder
{
    public PlatformIOS() => type = Platform.Type.IOS;

    public override bool hasBackKey => false;
}

/// <summary>Linux, Windows and macOS. The content server has one folder for all of them.</summary>
public sealed class PlatformDesktop : PlatformWithOneFolder
{
    public PlatformDesktop() => type = Platform.Type.WIN;
}

/// <summary>A desktop with packages that are already in a folder.</summary>
public sealed class PlatformReady(string packages) : PlatformWithOneFolder
{
    public override string GetRelativePath() => packages;
}

/// <summary>The editing tools. Their packages and data are below the folder in which they were started.</summary>
public sealed class PlatformEditor : PlatformBase
{
    public PlatformEditor() => type = Platform.Type.Editor;

    public override bool UpdateDataPath()
    {
        string here = Environment.CurrentDirectory.Replace('\\', '/') + "/";
        SetPaths(here + "assetbundles/" + Platform.GetFolderForAssetBundles(RunsOn.Tools), here + "Data", here + "Log");
        return true;
    }

    public override void RegisterAsset(PackageManager packages, string assetBundleName) =>
        packages.RegisterFromFileUncompressed(assetBundleName);
}
