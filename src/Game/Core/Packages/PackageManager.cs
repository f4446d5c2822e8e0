using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Knows all packages and hands out their assets. Names are first registered, then loaded one after the other.
/// Letter case means nothing in any name; files have lower-case ones.
/// </summary>
public sealed class PackageManager
{
    /// <summary>A package that waits for the next loading pass.</summary>
    public sealed record PKGEntry(string packageName, Func<IEnumerator> loader);

    /// <param name="loadedCount">Packages that are done.</param>
    /// <param name="loadCount">Packages of this pass.</param>
    /// <param name="packageName">The one that begins or has ended.</param>
    /// <param name="starting">Whether it begins.</param>
    public delegate void Progress(int loadedCount, int loadCount, string packageName, bool starting);

    readonly PlatformBase? mPlatform;
    readonly PackageLoadOperator mLoadOperator;
    readonly List<PKGEntry> mLoadPKGEntries = [];
    readonly Dictionary<string, Package> mLoadedPackage = [];
    readonly SimpleTask mTask;

    public PackageManager(SceneObject parent, PlatformBase? platform)
    {
        mPlatform = platform;
        mLoadOperator = new PackageLoadOperator(this);
        mTask = new SceneObject("Loader", parent).Add<SimpleTask>();
    }

    /// <summary>Whether a loading pass runs.</summary>
    public bool nowLoading { get; private set; }

    /// <summary>Has a package loaded by the next pass, in the way that suits the device.</summary>
    public void RegisterPackage(string packageName)
    {
        string name = packageName.ToLowerInvariant();
        if (mPlatform is not null && !mLoadPKGEntries.Exists(entry => entry.packageName == name))
            mPlatform.RegisterAsset(this, name);
    }

    public void RegisterFromFileUncompressed(string packageName) => Register(packageName, mLoadOperator.LoadFromFileUncompressed);

    public void RegisterFromWWW(string packageName) => Register(packageName, mLoadOperator.LoadFromWWW);

    public void RegisterFromFileAsync(string packageName) => Register(packageName, mLoadOperator.LoadFromFileAsync);

    public void RegisterFromRawFile(string packageName) => Register(packageName, mLoadOperator.LoadFromRawFile);

    void Register(string packageName, Func<string, IEnumerator> load)
    {
        string name = packageName.ToLowerInvariant();
        mLoadPKGEntries.Add(new PKGEntry(name, () => load(name)));
    }

    /// <summary>Loads all that is registered when its turn comes.</summary>
    public void LoadRegisteredPackages(Progress? progress, Action? completed) =>
        mTask.AddTask(LoadingProcess(progress, completed));

    IEnumerator LoadingProcess(Progress? progress, Action? completed)
    {
        nowLoading = true;
        PKGEntry[] entries = [.. mLoadPKGEntries];
        mLoadPKGEntries.Clear();
        for (int i = 0; i < entries.Length; i++)
        {
            progress?.Invoke(i, entries.Length, entries[i].packageName, true);
            yield return entries[i].loader();
            progress?.Invoke(i + 1, entries.Length, entries[i].packageName, false);
        }
        nowLoading = false;
        completed?.Invoke();
    }

    /// <summary>The file of a package.</summary>
    internal string GetPath(string packageName) =>
        $"{mPlatform?.GetRelativePath()}/{Path.ChangeExtension(packageName.ToLowerInvariant(), ".qzp")}";

    public Package? FindPackage(string packageName) => mLoadedPackage.GetValueOrDefault(packageName.ToLowerInvariant());

    public AssetPackage? FindAssetBundle(string packageName) => FindPackage(packageName)?.assetBundle;

    public bool AddPackage(string packageName, AssetPackage bundle)
    {
        if (AddPackage(packageName, new Package(bundle)))
            return true;
        bundle.Unload(true); // the table keeps the first one
        return false;
    }

    public bool AddPackage(string packageName, Package package) => mLoadedPackage.TryAdd(packageName.ToLowerInvariant(), package);

    public Thing? FindAsset(string packageName, string assetName) => FindAsset<Thing>(packageName, assetName);

    /// <summary>
    /// The asset of a name and type. It is kept under its name, unless something of another type is there already.
    /// </summary>
    public T? FindAsset<T>(string packageName, string assetName) where T : Thing
    {
        if (FindPackage(packageName) is not { } package)
            return null;
        if (package.GetObject<T>(assetName) is { } known)
            return known;
        var found = package.assetBundle?.Find<T>(assetName);
        if (found is not null)
            package.AddAsset(assetName, found);
        return found;
    }

    public Thing? GetObject(string packageName, string assetName) => FindAsset(packageName, assetName);

    /// <summary>How the game gets an asset, such as ("packages/ui.qzp", "ui_review.prefab"); null where there is none.</summary>
    public T? GetObject<T>(string packageName, string assetName) where T : Thing => FindAsset<T>(packageName, assetName);

    /// <summary>A sprite; rows without an icon ask for ".png", which is none.</summary>
    public Sprite? GetSprite(string packageName, string assetName) =>
        assetName == ".png" ? null : GetObject<Sprite>(packageName, assetName);

    /// <summary>Closes a package's file. What was taken from it stays unless all of it shall go.</summary>
    public bool UnloadPackage(string packageName, bool unloadAll)
    {
        if (FindPackage(packageName) is not { } package)
            return false;
        package.Unload(unloadAll);
        return true;
    }
}
