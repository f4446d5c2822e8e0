using Orvo.Runtime;

namespace Orvo.Game.OrvoE;

/// <summary>Thrown when a tool cannot do what was asked. The message is shown to the user.</summary>
public sealed class ToolException(string message) : Exception(message);

/// <summary>A folder of the workshop. Its files take precedence over assets of the same name in the package.</summary>
/// <param name="Folder">The folder's path, relative to <see cref="PathHelper.projectPath"/>.</param>
/// <param name="Package">The package for files that the folder lacks; null for none.</param>
public sealed record ToolFolder(string Folder, string? Package = null)
{
    public const int LongestName = 40;

    /// <summary>The largest size of a file: many times what the largest island or table needs.</summary>
    public const int MostBytes = 2 << 20;

    public static readonly ToolFolder
        Islands = new(MainEditor.PATH_STAGEDATA, OrvoPath.BUNDLE_PATH_STAGEDATA),
        Scripts = new(MainEditor.PATH_WARDIRECTIONDATA, OrvoPath.BUNDLE_PATH_WARDIRECTIONDATA),
        Tables = new(MainEditor.PATH_DATATABLE, OrvoPath.BUNDLE_DATATABLE),
        OldMaps = new(MainEditor.PATH_MAPDATA),
        OldLevels = new(MainEditor.PATH_LEVELDATA);

    /// <summary>The name of a document that can be opened. Without a file it is the package's.</summary>
    public readonly record struct Entry(string Name, FileInfo? File);

    /// <summary>Whether a name is a valid and safe file name on every system.</summary>
    public static bool IsName(string name) =>
        name.Length is > 0 and <= LongestName && name == name.Trim()
        && name.All(static sign => char.IsLetterOrDigit(sign) || sign is ' ' or '-' or '_');

    public static string NameOf(string path) => Path.GetFileNameWithoutExtension(path);

    /// <summary>The files of the folder, the last written first.</summary>
    public IEnumerable<FileInfo> Saved() =>
        Files(PathHelper.PATH_ROOT + Folder, PathHelper.BINARY_EXT).Where(static file => IsName(NameOf(file.Name)));

    /// <summary>The files of a folder below the data folder; none if it cannot be read.</summary>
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

    /// <summary>The documents of the folder, then those that only the package has.</summary>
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

    /// <summary>The path of the file with a name, whether it exists or not. Letter case is ignored, as in packages.</summary>
    /// <exception cref="ToolException">No file can have this name.</exception>
    public string PathOf(string name)
    {
        if (!IsName(name))
            throw new ToolException($"A name has up to {LongestName} letters, digits, blanks, \"-\" and \"_\".");
        return Saved().FirstOrDefault(file => NameOf(file.Name).Equals(name, StringComparison.OrdinalIgnoreCase))?.FullName
            ?? $"{PathHelper.projectPath}/{Folder}{name}{PathHelper.BINARY_EXT}";
    }

    /// <summary>The bytes of a file, else a copy of the package's; null if neither exists.</summary>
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

    /// <summary>Writes a document, enciphered in the form that the game reads.</summary>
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

    /// <summary>Throws a <see cref="ToolException"/> about a file unless a condition is met.</summary>
    /// <param name="isSound">The condition.</param>
    /// <param name="path">The path of the file.</param>
    /// <param name="fault">The fault if it is not met, as the end of a sentence.</param>
    public static void Demand(bool isSound, string path, string fault)
    {
        if (!isSound)
            throw new ToolException($"\"{Path.GetFileName(path)}\" {fault}.");
    }

    public static bool IsOfDisk(Exception fault) => fault is IOException or UnauthorizedAccessException;
}
