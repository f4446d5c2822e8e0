using System.Text;

namespace Orvo.Runtime;

/// <summary>The content of a package, except for templates, which are scene objects.</summary>
public abstract class Asset : Thing
{
    /// <summary>The name of the asset's file, without folder and extension.</summary>
    public string Name { get; internal set; } = "";

    /// <summary>Releases native resources, such as textures.</summary>
    protected virtual void OnUnload() { }

    internal void Unload()
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        OnUnload();
    }
}

/// <summary>An asset with a text or any other bytes.</summary>
public sealed class TextAsset(byte[] bytes) : Asset
{
    public byte[] Bytes => bytes;
    public string Text => field ??= Decode(bytes);

    public static string Decode(ReadOnlySpan<byte> utf8) =>
        Encoding.UTF8.GetString(utf8.StartsWith("\uFEFF"u8) ? utf8[3..] : utf8);
}

/// <summary>A file of a package, as the loaders of assets get it.</summary>
public sealed class AssetFile(AssetPackage package, string path, Func<byte[]> read)
{
    OutsideResult<byte[]>? prepared;

    public AssetPackage Package => package;

    /// <summary>The file's path in the package.</summary>
    public string Path => path;

    /// <summary>The key by which the file is looked up: its name without folder and extension, in lower case.</summary>
    public string Key => field ??= AssetPackage.KeyOf(path);

    /// <summary>Whether loading the file has failed, so that its fault is reported only once.</summary>
    internal bool IsBroken { get; set; }

    /// <summary>The level of the template that is requested; 0 if the name contains none.</summary>
    internal int Level { get; init; }

    internal AssetFile AtLevel(int level) => new(package, path, read) { Level = level };

    /// <summary>The path of the package followed by that of the file, for error messages.</summary>
    public string FullPath => System.IO.Path.Combine(package.Path, path);

    /// <summary>Starts reading the file on a background thread. The next <see cref="Read"/> returns the result.</summary>
    public void Prepare() => prepared ??= Stage.Current.Parts.Get<OutsideWork>().Run(read);

    /// <summary>Reads the file, or returns the bytes that <see cref="Prepare"/> has read.</summary>
    public byte[] Read() => Interlocked.Exchange(ref prepared, null)?.Result ?? read();

    public string ReadText() => TextAsset.Decode(read());
}
