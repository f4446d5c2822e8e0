using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The ways to load a package into the manager's table. Each is a task; a missing or broken file adds nothing.</summary>
public sealed class PackageLoadOperator(PackageManager mAssetManager)
{
    /// <summary>Opens the file without a background thread.</summary>
    public IEnumerator LoadFromFileUncompressed(string name)
    {
        string path = mAssetManager.GetPath(name);
        if (!IsLoaded(name) && checkFileExists(path) && AssetPackage.Open(path) is { } bundle)
            mAssetManager.AddPackage(name, bundle);
        yield break;
    }

    /// <summary>Fetches the file as a web request.</summary>
    public IEnumerator LoadFromWWW(string name)
    {
        if (IsLoaded(name))
            yield break;
        using var www = new WebCall(mAssetManager.GetPath(name)).Start();
        yield return www;
        if (string.IsNullOrEmpty(www.Error) && AssetPackage.Open(www.Bytes, name) is { } bundle)
            mAssetManager.AddPackage(name, bundle);
    }

    /// <summary>Reads the file on a background thread, then opens it.</summary>
    public IEnumerator LoadFromFileAsync(string name)
    {
        string path = mAssetManager.GetPath(name);
        if (IsLoaded(name) || !checkFileExists(path))
            yield break;
        using var read = new WebCall(path).Start();
        yield return read;
        if (string.IsNullOrEmpty(read.Error))
            yield return LoadFromMemory(read.Bytes, name);
    }

    public IEnumerator LoadFromMemory(byte[]? bytes, string name)
    {
        if (bytes is not null && AssetPackage.Open(bytes, name) is { } bundle)
            mAssetManager.AddPackage(name, bundle);
        yield break;
    }

    /// <summary>Does nothing, since no package is a raw file.</summary>
    public IEnumerator LoadFromRawFile(string name)
    {
        yield return null;
    }

    /// <summary>Preloads one asset.</summary>
    public IEnumerator LoadAsset(string bundleName, string assetName)
    {
        if (mAssetManager.FindPackage(bundleName) is { assetBundle: { } bundle } package
            && package.FindAsset(assetName) is null && bundle.Find(assetName) is { } asset)
            package.AddAsset(assetName, asset);
        yield break;
    }

    /// <summary>Preloads one asset a frame later, so that many of them do not fall into one frame.</summary>
    public IEnumerator LoadAssetsAsync(string bundleName, string assetName, bool loadBundle)
    {
        yield return null;
        yield return LoadAsset(bundleName, assetName);
    }

    /// <summary>Whether a package exists. During development a folder serves as well as a file.</summary>
    public bool checkFileExists(string path) => File.Exists(path) || Directory.Exists(path);

    public bool checkBundle(AssetPackage? bundle) => bundle.Exists();

    bool IsLoaded(string name) => checkBundle(mAssetManager.FindAssetBundle(name));
}
