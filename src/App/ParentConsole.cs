using System.Runtime.InteropServices;

namespace Orvo.App;

/// <summary>On Windows the game has no console of its own. Started from one, it prints its help and its faults there.</summary>
static partial class ParentConsole
{
    const int ParentProcess = -1;

    public static void Attach()
    {
        if (OperatingSystem.IsWindows())
            _ = AttachConsole(ParentProcess); // fails when there is none, and then nobody reads
    }

    [LibraryImport("kernel32")]
    private static partial int AttachConsole(int process);
}
