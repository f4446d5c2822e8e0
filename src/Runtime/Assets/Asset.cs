using System.Text;

namespace Orvo.Runtime;

/// <summary>What a package holds, apart from templates, which are scene objects.</summary>
public abstract class Asset : Thing
{
    /// <summary>Its file's name without folder and extension.</summary>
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

/// <summary>A text or any other bytes.</summary>
public sealed class TextAsset(byte[] bytes) : Asset
{
    public byte[] Bytes => bytes;
    public string Text => field ??= Decode(bytes);

    public static string Decode(ReadOnlySpan<byte> utf8) =>
        Encoding.UTF8.GetString(utf8.StartsWith("\uFEFF"u8) ? utf8[3..] : utf8);
}

/// <summary>A file of a package, as its loader sees it.</summary>
public sealed class AssetFile(AssetPackage package, string path, Func<byte[]> read)
{
    OutsideResult<byte[]>? prepared;

    public AssetPackage Package => package;

    /// <summary>Its path in the package.</summary>
    public string Path => path;

    /// <summary>The name by which it is looked up: no folder, no extension, lower case.</summary>
    public string Key => field ??= AssetPackage.KeyOf(path);

    /// <summary>Set once it was loaded in vain, so that its fault is told once.</summary>
    internal bool IsBroken { get; set; }

    /// <summary>Which level of a thing is wanted; 0 where its name tells none.</summary>
    internal int Level { get; init; }

    internal AssetFile AtLevel(int level) => new(package, path, read) { Level = level };

    /// <summary>The package's path and its own, for error messages.</summary>
    public string FullPath => System.IO.Path.Combine(package.Path, path);

    /// <summary>Starts reading it on a background thread. The next <see cref="Read"/> takes the result.</summary>
    public void Prepare() => prepared ??= Stage.Current.Parts.Get<OutsideWork>().Run(read);

    /// <summary>Reads it anew.</summary>
    public byte[] Read() => Interlocked.Exchange(ref prepared, null)?.Result ?? read();

    public string ReadText() => TextAsset.Decode(read());
}
