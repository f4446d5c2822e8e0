using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Orvo.Runtime;

/// <summary>
/// Notices when nothing of a window can be seen on X11: when it is on another workspace, which SDL forgets on some desktops, or
/// when others cover it. SDL does not ask for that, and under a compositing desktop X11 does not tell.
/// </summary>
sealed unsafe partial class XVisibility : IDisposable
{
    const string Library = "libX11.so.6";

    readonly nint display; // a connection of its own, as SDL would drop these events
    bool isHidden;

    XVisibility(nint display, nint window)
    {
        this.display = display;
        _ = XSelectInput(display, window, XEvent.VisibilityChangeMask | XEvent.StructureNotifyMask);
        _ = XFlush(display);
    }

    /// <summary>Returns null if the window is not on X11.</summary>
    public static XVisibility? Of(SDL_Window* window)
    {
        nint number = (nint)SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        nint display = number == 0 ? 0 : XOpenDisplay(0);
        return display == 0 ? null : new XVisibility(display, number);
    }

    public bool IsHidden
    {
        get
        {
            while (XPending(display) > 0)
            {
                XEvent e;
                _ = XNextEvent(display, &e);
                isHidden = e.Type switch
                {
                    XEvent.UnmapNotify => true,
                    XEvent.MapNotify => false, // if others cover it, X11 tells so next
                    XEvent.VisibilityNotify => e.State == XEvent.FullyObscured,
                    _ => isHidden,
                };
            }
            return isHidden;
        }
    }

    public void Dispose() => _ = XCloseDisplay(display);

    /// <summary>An event of X11 on a 64-bit machine, with the state of a VisibilityNotify.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct XEvent
    {
        public const int VisibilityNotify = 15, UnmapNotify = 18, MapNotify = 19, FullyObscured = 2;
        public const int VisibilityChangeMask = 1 << 16, StructureNotifyMask = 1 << 17;

        [FieldOffset(0)] public int Type;
        [FieldOffset(40)] public int State;
    }

    [LibraryImport(Library)]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport(Library)]
    private static partial int XCloseDisplay(nint display);

    [LibraryImport(Library)]
    private static partial int XSelectInput(nint display, nint window, nint mask);

    [LibraryImport(Library)]
    private static partial int XFlush(nint display);

    [LibraryImport(Library)]
    private static partial int XPending(nint display);

    [LibraryImport(Library)]
    private static partial int XNextEvent(nint display, XEvent* e);
}
