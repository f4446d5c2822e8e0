namespace Orvo.Runtime;

/// <summary>Files that a power cut leaves whole: the old one or the new one, never an empty one.</summary>
public static class Disk
{
    /// <summary>Replaces a file as a whole: whoever reads it meanwhile finds the old or the new one.</summary>
    public static void Replace(string file, ReadOnlySpan<byte> bytes) =>
        File.Move(WriteBeside(file, bytes), file, overwrite: true);

    /// <summary>
    /// Writes what is to take a file's place, readable by its owner only, and gives its name once it is on the disk.
    /// </summary>
    internal static string WriteBeside(string file, ReadOnlySpan<byte> bytes)
    {
        var how = new FileStreamOptions { Mode = FileMode.Create, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            how.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var stream = new FileStream(file + ".new", how);
        stream.Write(bytes);
        stream.Flush(flushToDisk: true);
        return stream.Name;
    }

    /// <summary>Whether writing failed for want of room, on the disk or in the user's share of it.</summary>
    public static bool IsFull(Exception? fault) => fault is IOException && (OperatingSystem.IsWindows()
        ? (fault.HResult & 0xFFFF) is 39 or 112
        : fault.HResult == 28 || fault.HResult == (OperatingSystem.IsLinux() ? 122 : 69));

    /// <summary>Whether opening failed because another program holds the file.</summary>
    internal static bool IsHeld(IOException fault) =>
        OperatingSystem.IsWindows() ? (fault.HResult & 0xFFFF) == 32 : fault.HResult == (OperatingSystem.IsLinux() ? 11 : 35);
}
