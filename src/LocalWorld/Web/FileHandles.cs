using System.Net.Sockets;
using System.Runtime.InteropServices;

namespace Orvo.LocalWorld;

/// <summary>
/// Watches the supply of file handles. The runtime aborts the program when it finds none left for a new thread.
/// </summary>
static partial class FileHandles
{
    const int Spare = 48;

    /// <summary>Handles are given out lowest first, so the number of the newest tells how many are taken.</summary>
    public static bool AreScarce(Socket newest) =>
        !OperatingSystem.IsWindows() && GetLimit(OperatingSystem.IsLinux() ? 7 : 8, out var openFiles) == 0
        && (ulong)newest.Handle + Spare > openFiles.Now;

    readonly record struct Limit(ulong Now, ulong Most);

    [LibraryImport("libc", EntryPoint = "getrlimit")]
    private static partial int GetLimit(int resource, out Limit limit);
}
