namespace Orvo.Runtime;

/// <summary>
/// The folder of the program's own files. Until one is set, it is a temporary folder, which is deleted with the stage.
/// </summary>
public sealed class UserFolder : IDisposable
{
    string? path;
    bool isTemporary;
    FileStream? claim;

    /// <summary>The path of the folder, which is created on first use.</summary>
    public string Path
    {
        get
        {
            if (path is null)
            {
                path = Directory.CreateTempSubdirectory("orvo-").FullName;
                isTemporary = true;
            }
            return path;
        }
        set
        {
            Dispose();
            path = Directory.CreateDirectory(value).FullName;
        }
    }

    /// <summary>
    /// The full path of a file below the folder. Names that lead out of it are refused, since some come from other players.
    /// </summary>
    public string PathOf(string name) =>
        FolderPath.Below(Path, name) ?? throw new ArgumentException($"\"{name}\" leads out of the user's folder.", nameof(name));

    /// <summary>The files of a folder that match a pattern such as "*.rep", the last written first.</summary>
    public FileInfo[] List(string folder, string pattern)
    {
        var place = new DirectoryInfo(PathOf(folder));
        if (!place.Exists)
            return [];
        var files = place.GetFiles(pattern);
        Array.Sort(files, static (a, b) =>
            b.LastWriteTimeUtc.CompareTo(a.LastWriteTimeUtc) is var order and not 0
                ? order
                : string.CompareOrdinal(a.Name, b.Name));
        return files;
    }

    /// <summary>Reads a file; null if there is none.</summary>
    public byte[]? Read(string name)
    {
        string file = PathOf(name);
        return File.Exists(file) ? File.ReadAllBytes(file) : null;
    }

    /// <summary>Replaces a file as a whole, so that readers find either the old or the new one.</summary>
    public void Write(string name, ReadOnlySpan<byte> bytes)
    {
        string file = PathOf(name);
        Directory.CreateDirectory(System.IO.Path.GetDirectoryName(file)!);
        Disk.Replace(file, bytes);
    }

    /// <summary>
    /// Locks the folder against other instances until this one ends, however it ends. Returns false if another one has locked it.
    /// </summary>
    /// <exception cref="IOException">Nothing can be written there.</exception>
    /// <exception cref="UnauthorizedAccessException">Nothing may be written there.</exception>
    public bool Claim()
    {
        try
        {
            claim ??= new FileStream(PathOf("in-use"), FileMode.OpenOrCreate, FileAccess.Write, FileShare.None);
            return true;
        }
        catch (IOException fault) when (Disk.IsHeld(fault))
        {
            return false;
        }
    }

    public void Dispose()
    {
        claim?.Dispose();
        if (isTemporary && Directory.Exists(path))
            Directory.Delete(path, recursive: true);
        (path, isTemporary, claim) = (null, false, null);
    }
}
