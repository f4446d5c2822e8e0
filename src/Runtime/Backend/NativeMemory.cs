using System.Runtime.InteropServices;

namespace Orvo.Runtime;

/// <summary>
/// Lets the C library of Linux keep some memory that native code gives back. Graphics drivers take and free buffers of some
/// hundred kilobytes in every frame; getting their pages from the system anew takes longer than filling them.
/// </summary>
static partial class NativeMemory
{
    const int TopPad = -2, Kept = 16 << 20;

    /// <summary>Larger blocks are always mapped anew. The library stops adapting this by itself once any option is set.</summary>
    const int MappedFrom = -3, LargestKept = 32 << 20;

    /// <summary>
    /// Free memory at the heap's end goes back to the system only above this; a software driver frees more in a frame.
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
            // another C library: it works as well, a little slower
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
