using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>
/// Configures the C library of Linux to keep some memory that native code frees. Graphics drivers allocate and free buffers of
/// some hundred kilobytes in every frame; getting their pages from the system again takes longer than filling them.
/// </summary>
static partial class NativeMemory
{
    const int TopPad = -2, Kept = 16 << 20;

    /// <summary>
    /// The option for the size from which blocks are always mapped separately, and its value. The library stops adapting this by
    /// itself once any option is set.
    /// </summary>
    const int MappedFrom = -3, LargestKept = 32 << 20;

    /// <summary>
    /// The option for the free memory above which the heap's end is returned to the system, and its value. A software renderer
    /// frees more in a frame.
    /// </summary>
    const int TrimFrom = -1, MostUnused = 64 << 20;

    public static void Keep()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetOption(TopPad, Kept);
            SetOption(MappedFrom, LargestKept);
            SetOption(TrimFrom, MostUnused);
        }
        catch (Exception exception) when (exception is DllNotFoundException or EntryPointNotFoundException)
        {
            // Another C library works as well, only a little slower.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
