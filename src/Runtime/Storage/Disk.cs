namespace Orvo.Runtime;

/// <summary>Crash-safe file writes: after a power cut a file is the old one or the new one, never an empty one.</summary>
public static class Disk
{
    const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Replaces a file as a whole, so that readers find either the old or the new one.</summary>
    public static void Replace(string file, ReadOnlySpan<byte> bytes) => MoveOver(WriteBeside(file, bytes), file);

    /// <summary>Renames a file to another's name, even while that is open. Windows has a call of its own for this.</summary>
    public static void MoveOver(string source, string file)
    {
        if (OperatingSystem.IsWindows() && File.Exists(file))
            File.Replace(source, file, destinationBackupFileName: null);
        else
            File.Move(source, file, overwrite: true);
    }

    /// <summary>
    /// Writes the new contents beside a file, readable by its owner only, and returns the name once they are on the disk.
    /// </summary>
    internal static string WriteBeside(string file, ReadOnlySpan<byte> bytes)
    {
        string written = file + ".new";
        try
        {
            using var stream = CreatePrivate(written);
            stream.Write(bytes);
            stream.Flush(flushToDisk: true);
            return stream.Name;
        }
        catch (IOException)
        {
            File.Delete(written); // on a full disk the unfinished file would take the last room
            throw;
        }
    }

    /// <summary>Allows only the owner to read a file that other code will write. A missing one is created empty.</summary>
    public static void KeepPrivate(string file)
    {
        if (!File.Exists(file))
            CreatePrivate(file).Dispose();
        else if (!OperatingSystem.IsWindows() && File.GetUnixFileMode(file) is var mode && (mode & ~OwnerOnly) != 0)
            File.SetUnixFileMode(file, mode & OwnerOnly);
    }

    /// <summary>Waits until a file that other code has written is on the disk.</summary>
    public static void Flush(string file)
    {
        using var handle = File.OpenHandle(file, access: FileAccess.ReadWrite);
        RandomAccess.FlushToDisk(handle);
    }

    static FileStream CreatePrivate(string file)
    {
        var how = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            how.UnixCreateMode = OwnerOnly;
        return new FileStream(file, how);
    }

    /// <summary>Whether writing has failed because the disk, or the user's share of it, is full.</summary>
    public static bool IsFull(Exception? fault) => fault is IOException && (OperatingSystem.IsWindows()
        ? (fault.HResult & 0xFFFF) is 39 or 112
        : fault.HResult == 28 || fault.HResult == (OperatingSystem.IsLinux() ? 122 : 69));

    /// <summary>Whether opening, renaming or deleting failed because another program holds the file.</summary>
    public static bool IsHeld(IOException fault) => OperatingSystem.IsWindows()
        ? (fault.HResult & 0xFFFF) is 32 or 33
        : fault.HResult == (OperatingSystem.IsLinux() ? 11 : 35);
}
