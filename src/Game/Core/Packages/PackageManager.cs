using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// Manages all packages and their assets. Names are first registered, then loaded one after the other. Letter case is ignored in
/// all names; files have lower-case ones.
/// </summary>
public sealed class PackageManager
{
    /// <summary>A package that waits for the next loading pass.</summary>
    public sealed record PKGEntry(string packageName, Func<IEnumerator> loader);

    /// <param name="loadedCount">The number of packages that are done.</param>
    /// <param name="loadCount">The number of packages in this pass.</param>
    /// <param name="packageName">The package that begins or has ended.</param>
    /// <param name="starting">Whether that package begins.</param>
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

    /// <summary>Registers a package for the next loading pass, which loads it in the way that suits the device.</summary>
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

    /// <summary>Loads all packages that are registered by the time this pass begins.</summary>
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

    /// <summary>The path of a package's file.</summary>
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
    /// The asset of a name and type. It is cached under its name, unless that is taken by an asset of another type.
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

    /// <summary>The asset of a name and type, such as ("packages/ui.qzp", "ui_review.prefab"); null if there is none.</summary>
    public T? GetObject<T>(string packageName, string assetName) where T : Thing => FindAsset<T>(packageName, assetName);

    /// <summary>A sprite of a package. Rows without an icon ask for ".png", for which the result is null.</summary>
    public Sprite? GetSprite(string packageName, string assetName) =>
        assetName == ".png" ? null : GetObject<Sprite>(packageName, assetName);

    /// <summary>Closes a package's file. Assets that were read from it stay unless <paramref name="unloadAll"/> is set.</summary>
    public bool UnloadPackage(string packageName, bool unloadAll)
    {
        if (FindPackage(packageName) is not { } package)
            return false;
        package.Unload(unloadAll);
        return true;
    }
}
