using System.IO.Compression;

namespace Orvo.Runtime;

/// <summary>
/// A zip file or a folder with assets. Each asset is found by its file's name, regardless of letter case, folder and extension,
/// is loaded on first use, and then kept. "Gun_3" is the template "Gun" at level 3, unless a file has that name.
/// </summary>
public sealed class AssetPackage : Thing
{
    readonly Assets assets = Assets.Current;
    readonly ZipArchive? archive;
    readonly List<AssetFile> files = [];
    readonly Dictionary<string, Entry> entries = [];
    readonly List<Collection> collections = [];
    ILookup<string, AssetFile>? filesByKey;

    /// <summary>A file of the package as one kind of asset.</summary>
    sealed class Entry(AssetFile file, Assets.AssetKind kind)
    {
        public AssetFile File => file;
        public Assets.AssetKind Kind => kind;

        /// <summary>The next entry with the same key: an image and a text may have the same name.</summary>
        public Entry? Next { get; set; }

        public Thing? Loaded { get; set; }
        public bool IsLoading { get; set; }
    }

    /// <summary>A file that contains many assets of a kind. It is read when one of its kind is first looked for.</summary>
    sealed class Collection(AssetFile file, Assets.CollectionKind kind)
    {
        public AssetFile File => file;
        public Assets.CollectionKind Kind => kind;
        public Dictionary<string, Thing>? Parts { get; set; }
    }

    AssetPackage(string path, ZipArchive archive)
    {
        Path = path;
        this.archive = archive;
        assets.OpenArchives.Add(archive);
        foreach (var entry in archive.Entries)
        {
            if (!entry.FullName.EndsWith('/'))
                Add(entry.FullName, () => ReadAll(entry));
        }
    }

    AssetPackage(string folder)
    {
        Path = folder;
        foreach (string file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            Add(System.IO.Path.GetRelativePath(folder, file).Replace('\\', '/'), () => File.ReadAllBytes(file));
    }

    /// <summary>The path from which the package was opened.</summary>
    public string Path { get; }

    /// <summary>The paths of all assets.</summary>
    public IEnumerable<string> Names => files.Select(file => file.Path);

    /// <summary>Opens a zip file or a folder; null if it does not exist or cannot be read.</summary>
    public static AssetPackage? Open(string path)
    {
        if (Directory.Exists(path))
            return TryOpen(path, () => new AssetPackage(path));
        return File.Exists(path) ? TryOpen(path, () => new AssetPackage(path, OpenArchive(path))) : null;
    }

    /// <summary>Opens a package from the bytes of a zip file; null if they are none.</summary>
    public static AssetPackage? Open(byte[] bytes, string name = "package") =>
        TryOpen(name, () => new AssetPackage(name, new ZipArchive(new MemoryStream(bytes, false))));

    /// <summary>
    /// Opens the archive so that an update may replace its file meanwhile, which Windows allows only on request.
    /// </summary>
    static ZipArchive OpenArchive(string path)
    {
        var file = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete);
        try
        {
            return new ZipArchive(file);
        }
        catch
        {
            file.Dispose();
            throw;
        }
    }

    static AssetPackage? TryOpen(string path, Func<AssetPackage> open)
    {
        AssetPackage? package = null;
        Guard(path, () => package = open());
        return package;
    }

    /// <summary>The key of an asset: its name without folder and extension, in lower case.</summary>
    public static string KeyOf(string name) => System.IO.Path.GetFileNameWithoutExtension(name).ToLowerInvariant();

    public Thing? Find(string name) => Find<Thing>(name);

    /// <summary>The asset with a name and type; null if there is none, or if it was destroyed.</summary>
    public T? Find<T>(string name) where T : Thing => (T?)Find(name, typeof(T));

    internal Thing? Find(string name, Type type)
    {
        string key = KeyOf(name);
        for (var entry = entries.GetValueOrDefault(key) ?? FindLevel(key); entry is not null; entry = entry.Next)
        {
            if (Load(entry, type) is { } asset)
                return asset;
        }
        return FindPart(key, type);
    }

    /// <summary>Whether a file with this name is there, but could not be loaded. Its own fault has been reported.</summary>
    internal bool IsBroken(string name)
    {
        for (var entry = entries.GetValueOrDefault(KeyOf(name)); entry is not null; entry = entry.Next)
        {
            if (entry.File is { IsBroken: true, Level: 0 })
                return true;
        }
        return false;
    }

    Entry? FindLevel(string key)
    {
        int end = key.LastIndexOf('_');
        if (end < 0 || !int.TryParse(key.AsSpan(end + 1), out int level) || level < 1)
            return null;
        var thing = entries.GetValueOrDefault(key[..end]);
        while (thing is not null && !thing.File.Path.EndsWith(".xml", StringComparison.OrdinalIgnoreCase))
            thing = thing.Next;
        return thing is null ? null : entries[key] = new Entry(thing.File.AtLevel(level), thing.Kind);
    }

    /// <summary>The asset at a path without extension, regardless of letter case.</summary>
    public T? FindAt<T>(string path) where T : Thing
    {
        for (var entry = entries.GetValueOrDefault(KeyOf(path)); entry is not null; entry = entry.Next)
        {
            if (System.IO.Path.ChangeExtension(entry.File.Path, null).Equals(path, StringComparison.OrdinalIgnoreCase)
                && Load(entry, typeof(T)) is { } asset)
                return (T)asset;
        }
        return null;
    }

    /// <summary>The file with a name and an extension, without loading it as an asset.</summary>
    public AssetFile? FindFile(string name, string extension) =>
        (filesByKey ??= files.ToLookup(file => file.Key))[KeyOf(name)]
        .FirstOrDefault(file => file.Path.EndsWith(extension, StringComparison.OrdinalIgnoreCase));

    /// <summary>Loads every file with an extension, so that all their faults are reported.</summary>
    public void LoadAll(string extension)
    {
        foreach (var first in entries.Values.ToList())
        {
            for (var entry = first; entry is not null; entry = entry.Next)
            {
                if (entry.File.Path.EndsWith(extension, StringComparison.OrdinalIgnoreCase))
                    Load(entry, entry.Kind.Type);
            }
        }
    }

    /// <summary>Closes the package, which counts as destroyed from now on.</summary>
    /// <param name="withAssets">Whether to destroy the assets that were loaded from it as well. Copies of its templates
    /// stay.</param>
    public void Unload(bool withAssets)
    {
        if (IsDestroyed)
            return;
        IsDestroyed = true;
        if (archive is not null)
            assets.Close(archive);
        if (withAssets)
        {
            foreach (var first in entries.Values)
            {
                for (var entry = first; entry is not null; entry = entry.Next)
                    Destroy(entry.Loaded);
            }
            foreach (var part in collections.SelectMany(collection => collection.Parts?.Values.AsEnumerable() ?? []))
                Destroy(part);
        }
        files.Clear();
        filesByKey = null;
        entries.Clear();
        collections.Clear();
    }

    static void Destroy(Thing? loaded)
    {
        if (loaded is SceneObject template)
            template.DestroyNow();
        else if (loaded is Asset asset)
            asset.Unload();
        else if (loaded is not null)
            loaded.IsDestroyed = true;
    }

    void Add(string path, Func<byte[]> read)
    {
        var file = new AssetFile(this, path, read);
        files.Add(file);
        if (assets.FindCollection(path) is { } many)
            collections.Add(new Collection(file, many));
        foreach (var kind in assets.KindsOf(path))
        {
            var entry = new Entry(file, kind);
            if (entries.TryAdd(file.Key, entry))
                continue;
            var last = entries[file.Key];
            while (last.Next is not null)
                last = last.Next;
            last.Next = entry;
        }
    }

    Thing? Load(Entry entry, Type type)
    {
        if (entry.Loaded.Exists())
            return type.IsInstanceOfType(entry.Loaded) ? entry.Loaded : null;
        if (entry.File.IsBroken || !entry.Kind.Type.IsAssignableFrom(type) && !type.IsAssignableFrom(entry.Kind.Type))
            return null;
        if (entry.IsLoading)
        {
            if (type.IsAssignableFrom(typeof(SceneObject))) // the template "Gold" may show the sprite "gold" of another package
                assets.Fault($"{entry.File.FullPath}: needs itself");
            return null;
        }
        entry.IsLoading = true;
        Guard(entry.File.FullPath, () => entry.Loaded = entry.Kind.Load(entry.File));
        if (entry.Loaded is Asset asset)
            asset.Name = System.IO.Path.GetFileNameWithoutExtension(entry.File.Path);
        entry.IsLoading = false;
        entry.File.IsBroken = entry.Loaded is null;
        return type.IsInstanceOfType(entry.Loaded) ? entry.Loaded : null;
    }

    Thing? FindPart(string key, Type type)
    {
        foreach (var collection in collections)
        {
            if (!type.IsAssignableFrom(collection.Kind.Type))
                continue;
            if (Open(collection).TryGetValue(key, out var found) && found.Exists())
                return found;
        }
        return null;
    }

    static Dictionary<string, Thing> Open(Collection collection)
    {
        if (collection.Parts is { } known)
            return known;
        var parts = collection.Parts = [];
        Guard(collection.File.FullPath, () =>
        {
            foreach (var (name, part) in collection.Kind.Load(collection.File))
                parts.TryAdd(KeyOf(name), part);
        });
        return parts;
    }

    /// <summary>Runs a step of loading, and reports a file's fault instead of throwing.</summary>
    static void Guard(string path, Action load)
    {
        try
        {
            load();
        }
        catch (Exception exception)
            when (exception is IOException or InvalidDataException or FormatException or UnauthorizedAccessException)
        {
            Assets.Current.Fault($"{path}: {exception.Message}");
        }
        catch (Exception exception) // damage leads readers astray in ways that they do not foresee
        {
            Assets.Current.Fault($"{path}: cannot be read: {exception}");
        }
    }

    static byte[] ReadAll(ZipArchiveEntry entry)
    {
        lock (entry.Archive) // some files are read beside the frames
        {
            using var stream = entry.Open();
            using var bytes = new MemoryStream((int)long.Min(entry.Length, 1 << 24));
            stream.CopyTo(bytes);
            return bytes.Length == bytes.Capacity ? bytes.GetBuffer() : bytes.ToArray();
        }
    }
}
