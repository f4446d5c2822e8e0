using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>A tool cannot do what was asked. The message is for the person who asked.</summary>
public sealed class ToolException(string message) : Exception(message);

/// <summary>A folder of the workshop. A file in it goes before the package's asset of the same name.</summary>
/// <param name="Folder">Below <see cref="PathHelper.projectPath"/>.</param>
/// <param name="Package">Serves what the folder lacks; null for none.</param>
public sealed record ToolFolder(string Folder, string? Package = null)
{
    public const int LongestName = 40;

    /// <summary>Many times what the largest island or table needs.</summary>
    public const int MostBytes = 2 << 20;

    public static readonly ToolFolder
        Islands = new(MainEditor.PATH_STAGEDATA, OrvoPath.BUNDLE_PATH_STAGEDATA),
        Scripts = new(MainEditor.PATH_WARDIRECTIONDATA, OrvoPath.BUNDLE_PATH_WARDIRECTIONDATA),
        Tables = new(MainEditor.PATH_DATATABLE, OrvoPath.BUNDLE_DATATABLE),
        OldMaps = new(MainEditor.PATH_MAPDATA),
        OldLevels = new(MainEditor.PATH_LEVELDATA);

    /// <summary>A name that can be opened. Without a file it is the package's.</summary>
    public readonly record struct Entry(string Name, FileInfo? File);

    /// <summary>Whether a name is harmless as that of a file, on every system.</summary>
    public static bool IsName(string name) =>
        name.Length is > 0 and <= LongestName && name == name.Trim()
        && name.All(static sign => char.IsLetterOrDigit(sign) || sign is ' ' or '-' or '_');

    public static string NameOf(string path) => Path.GetFileNameWithoutExtension(path);

    /// <summary>The files of the folder, the last written first.</summary>
    public IEnumerable<FileInfo> Saved() =>
        Files(PathHelper.PATH_ROOT + Folder, PathHelper.BINARY_EXT).Where(static file => IsName(NameOf(file.Name)));

    /// <summary>The files of a folder below the data folder; none where it cannot be read.</summary>
    public static FileInfo[] Files(string folder, string extension)
    {
        try
        {
            return Stage.Current.Parts.Get<UserFolder>().List(folder, "*" + extension);
        }
        catch (Exception fault) when (IsOfDisk(fault))
        {
            return [];
        }
    }

    /// <summary>The files, then what only the package has.</summary>
    public List<Entry> List()
    {
        var packed = Package is null ? null : Kernel.pack.FindPackage(Package)?.GetAssetNames();
        return
        [
            .. Saved().Select(static file => new Entry(NameOf(file.Name), file))
                .Concat((packed ?? []).Select(static path => new Entry(NameOf(path), null)).OrderBy(static entry => entry.Name))
                .DistinctBy(static entry => entry.Name, StringComparer.OrdinalIgnoreCase),
        ];
    }

    /// <summary>Where the file of a name lies or would lie. Letter case means nothing, as in packages.</summary>
    /// <exception cref="ToolException">No file can have this name.</exception>
    public string PathOf(string name)
    {
        if (!IsName(name))
            throw new ToolException($"A name has up to {LongestName} letters, digits, blanks, \"-\" and \"_\".");
        return Saved().FirstOrDefault(file => NameOf(file.Name).Equals(name, StringComparison.OrdinalIgnoreCase))?.FullName
            ?? $"{PathHelper.projectPath}/{Folder}{name}{PathHelper.BINARY_EXT}";
    }

    /// <summary>The bytes of a file, else a copy of the package's; null where neither has any.</summary>
    /// <exception cref="ToolException">The file cannot be read, or is too large.</exception>
    public byte[]? Read(string path) => File.Exists(path) ? ReadFile(path, MostBytes)
        : Package is null ? null
        : Kernel.pack.GetObject<TextAsset>(Package, NameOf(path))?.Bytes.ToArray();

    /// <inheritdoc cref="Read" path="/exception"/>
    public static byte[] ReadFile(string path, int mostBytes)
    {
        try
        {
            using var stream = File.OpenRead(path);
            if (stream.Length > mostBytes)
                throw new ToolException($"\"{Path.GetFileName(path)}\" is too large.");
            byte[] bytes = new byte[stream.Length];
            stream.ReadExactly(bytes);
            return bytes;
        }
        catch (Exception fault) when (IsOfDisk(fault))
        {
            throw new ToolException($"\"{Path.GetFileName(path)}\" cannot be read.");
        }
    }

    /// <summary>Writes a document enciphered, as the game reads it.</summary>
    /// <exception cref="ToolException">It was not written.</exception>
    public static void Write(string path, IJsonSerializable document)
    {
        string reason = "Its folder cannot be written.";
        try
        {
            if (FileHelper.WriteFile(path, document.ToJsonBuffer()))
                return;
        }
        catch (Exception fault) when (IsOfDisk(fault))
        {
            reason = Disk.IsFull(fault) ? "The disk is full." : reason;
        }
        throw new ToolException($"\"{Path.GetFileName(path)}\" was not saved. {reason}");
    }

    /// <summary>Refuses a file unless a condition holds.</summary>
    /// <param name="isSound">The condition.</param>
    /// <param name="path">The file.</param>
    /// <param name="fault">What is wrong with it otherwise, as the end of a sentence.</param>
    public static void Demand(bool isSound, string path, string fault)
    {
        if (!isSound)
            throw new ToolException($"\"{Path.GetFileName(path)}\" {fault}.");
    }

    public static bool IsOfDisk(Exception fault) => fault is IOException or UnauthorizedAccessException;
}
