using System.Runtime.InteropServices;

namespace Orvo.App;

/// <summary>
/// Attaches the program to the console from which it was started, to print its help and its faults there. On Windows the game has
/// no console of its own.
/// </summary>
static partial class ParentConsole
{
    const int ParentProcess = -1;

    public static void Attach()
    {
        if (OperatingSystem.IsWindows())
            _ = AttachConsole(ParentProcess); // fails without a console, and then nobody reads the output anyway
    }

    [LibraryImport("kernel32")]
    private static partial int AttachConsole(int process);
}
