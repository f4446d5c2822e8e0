using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Orvo.Runtime;

/// <summary>
/// Notices when a Wayland desktop has stopped showing the window's frames. Many desktops do not tell a program that its window
/// was minimised or is on another workspace; they only stop asking it for frames.
/// </summary>
sealed unsafe partial class WaylandFrames : IDisposable
{
    const string Library = "libwayland-client.so.0";

    /// <summary>The number of the request of a surface to be told when its next frame has been shown.</summary>
    const uint FrameRequest = 3;

    /// <summary>Some desktops still ask once a second.</summary>
    static readonly TimeSpan longest = TimeSpan.FromSeconds(1.5);

    static readonly nint callbackKind = NativeLibrary.GetExport(NativeLibrary.Load(Library), "wl_callback_interface");
    static readonly nint* listener = MakeListener();

    readonly nint surface;
    readonly GCHandle self;
    nint callback; // which the desktop has not called yet; 0 if there is none
    long expectedAt;

    WaylandFrames(nint surface)
    {
        this.surface = surface;
        self = GCHandle.Alloc(this);
    }

    /// <summary>Returns null if the window is not on Wayland.</summary>
    public static WaylandFrames? Of(SDL_Window* window)
    {
        nint surface = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_WAYLAND_SURFACE_POINTER, 0);
        return surface == 0 ? null : new WaylandFrames(surface);
    }

    /// <summary>Whether a frame has waited so long that nobody can see the window.</summary>
    public bool IsMissed => callback != 0 && Stopwatch.GetElapsedTime(expectedAt) > longest;

    /// <summary>Asks to be told when the frame that is about to be presented has been shown.</summary>
    public void Expect()
    {
        if (callback != 0)
            return;
        nint newObject = 0;
        callback = wl_proxy_marshal_array_constructor(surface, FrameRequest, &newObject, callbackKind);
        expectedAt = Stopwatch.GetTimestamp();
        _ = wl_proxy_add_listener(callback, listener, GCHandle.ToIntPtr(self));
    }

    static nint* MakeListener()
    {
        nint* functions = (nint*)RuntimeHelpers.AllocateTypeAssociatedMemory(typeof(WaylandFrames), sizeof(nint));
        *functions = (nint)(delegate* unmanaged[Cdecl]<nint, nint, uint, void>)&NoteShown;
        return functions;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void NoteShown(nint self, nint callback, uint time)
    {
        wl_proxy_destroy(callback);
        ((WaylandFrames)GCHandle.FromIntPtr(self).Target!).callback = 0;
    }

    public void Dispose()
    {
        if (callback != 0)
            wl_proxy_destroy(callback);
        self.Free();
    }

    [LibraryImport(Library)]
    private static partial nint wl_proxy_marshal_array_constructor(nint proxy, uint request, nint* arguments, nint kind);

    [LibraryImport(Library)]
    private static partial int wl_proxy_add_listener(nint proxy, nint* functions, nint data);

    [LibraryImport(Library)]
    private static partial void wl_proxy_destroy(nint proxy);
}
