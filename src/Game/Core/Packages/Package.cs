using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// A loaded package: its file, and a cache of the assets that were read from it. The assets stay when the file is closed.
/// </summary>
public sealed class Package(AssetPackage? bundle)
{
    readonly Dictionary<string, Thing> mAssets = [];

    /// <summary>The opened file; null once it is closed.</summary>
    public AssetPackage? assetBundle
    {
        get => bundle.Exists() ? bundle : null;
        set => bundle = value;
    }

    public int referencedCount => mAssets.Count;

    /// <summary>The cached asset of a name, regardless of letter case, folder and extension.</summary>
    public Thing? FindAsset(string assetName) =>
        mAssets.TryGetValue(AssetPackage.KeyOf(assetName), out var found) && found.Exists() ? found : null;

    public T? GetObject<T>(string assetName) where T : Thing => FindAsset(assetName) as T;

    /// <summary>Caches an asset and returns the cached one: the first asset of a name stays.</summary>
    public Thing AddAsset(string assetName, Thing asset)
    {
        if (FindAsset(assetName) is { } known)
            return known;
        return mAssets[AssetPackage.KeyOf(assetName)] = asset;
    }

    public bool RemoveAsset(string assetName) => mAssets.Remove(AssetPackage.KeyOf(assetName));

    public IEnumerable<string> GetAssetNames() => assetBundle?.Names ?? mAssets.Keys;

    /// <summary>Closes the file.</summary>
    /// <param name="unloadAll">Whether to unload the assets that were read from it as well.</param>
    public void Unload(bool unloadAll) => assetBundle?.Unload(unloadAll);
}
