using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Orvo.Runtime;

/// <summary>
/// Passes the keys of a window on X11 to the input method before SDL gets them, and puts the letters that it sends among SDL's
/// events.
/// </summary>
sealed unsafe partial class XKeyboard : IDisposable
{
    /// <summary>Marks a key that the input method does not want. X11 uses only the bits below.</summary>
    const uint Unwanted = 1 << 25;

    readonly SDL_Window* window;
    readonly nint display;
    readonly nint xWindow;
    readonly InputMethod method;
    readonly Queue<InputEvent> letters = new();
    readonly Stack<KeyStroke> unwanted = new();
    readonly GCHandle self;
    bool isReset; // whether the input method has forgotten the letters before a click of this frame
    (int X, int Y, int Width, int Height) place;

    XKeyboard(SDL_Window* window, nint display, InputMethod method)
    {
        this.window = window;
        this.display = display;
        this.method = method;
        xWindow = (nint)SDL_GetNumberProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_WINDOW_NUMBER, 0);
        self = GCHandle.Alloc(this);
        SDL_SetX11EventHook(&See, GCHandle.ToIntPtr(self));
    }

    /// <summary>Starts SDL so that it does not ask the input method itself.</summary>
    public static SDLBool InitWithoutMethod()
    {
        string? chosen = Environment.GetEnvironmentVariable(InputMethod.Variable);
        SDL_setenv_unsafe(InputMethod.Variable, "@im=none", 1);
        var isDone = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_setenv_unsafe(InputMethod.Variable, chosen, 1); // for the programs that the game starts
        return isDone;
    }

    /// <summary>The keyboard of a window; null if the window is not one of X11.</summary>
    public static XKeyboard? Of(SDL_Window* window, InputMethod? method)
    {
        if (method is null)
            return null;
        nint display = SDL_GetPointerProperty(SDL_GetWindowProperties(window), SDL_PROP_WINDOW_X11_DISPLAY_POINTER, 0);
        if (display != 0)
            return new XKeyboard(window, display, method);
        method.Dispose();
        return null;
    }

    /// <summary>Begins or ends the writing.</summary>
    public void TakeText(bool isWriting)
    {
        if (isWriting)
            method.Enter();
        else
            method.Leave();
    }

    /// <summary>Tells the input method where in the window the next letter will stand.</summary>
    public void Place(in SDL_Rect area)
    {
        int x, y;
        SDL_GetWindowPosition(window, &x, &y);
        var next = (x + area.x, y + area.y, area.w, area.h);
        if (next == place)
            return;
        place = next;
        method.Place(x + area.x, y + area.y, area.w, area.h);
    }

    /// <summary>Lets the input method forget the letters that it composed before a click.</summary>
    public void Reset()
    {
        if (!isReset)
            method.Reset();
    }

    /// <summary>Begins a frame: collects what the input method has sent by itself.</summary>
    public void BeginRound()
    {
        isReset = false;
        Listen();
    }

    void Listen()
    {
        while (method.TakeAnswer() is { } answer)
        {
            if (answer.Letters is { } sent)
            {
                letters.Enqueue(sent);
                var mark = new SDL_Event { type = (uint)SDL_EventType.SDL_EVENT_USER };
                SDL_PushEvent(&mark);
            }
            if (answer.Key is { } key)
                unwanted.Push(key);
        }
        while (unwanted.TryPop(out var last)) // the one that is put back last comes first
            PutBack(last);
    }

    /// <summary>The letters for which an event of SDL stands.</summary>
    public InputEvent TakeLetters() => letters.Dequeue();

    public void Dispose()
    {
        SDL_SetX11EventHook(null, 0);
        self.Free();
        method.Dispose();
    }

    void PutBack(in KeyStroke key)
    {
        var e = new XEvent
        {
            Type = key.IsRelease ? XEvent.KeyRelease : XEvent.KeyPress, Display = display, Window = xWindow,
            Root = XDefaultRootWindow(display), State = key.State | Unwanted,
            Code = key.Code != 0 ? key.Code : XKeysymToKeycode(display, key.Symbol), IsSameScreen = 1,
        };
        XPutBackEvent(display, &e);
    }

    /// <summary>Sees each event of X11 before SDL does. Returns false for keys that the input method has used.</summary>
    bool See(XEvent* e)
    {
        if (e->Window != xWindow || !SDL_TextInputActive(window))
            return true;
        switch (e->Type)
        {
            case XEvent.KeyPress or XEvent.KeyRelease when (e->State & Unwanted) != 0:
                e->State &= ~Unwanted;
                break;
            case XEvent.KeyPress or XEvent.KeyRelease:
                if (!isReset && SDL_HasEvent((uint)SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN))
                {
                    method.Reset(); // in a long frame, this key was pressed after a click that nobody has handled yet
                    isReset = true;
                }
                nuint symbol;
                XLookupString(e, null, 0, &symbol, 0);
                bool isUsed = method.Take(
                    new KeyStroke((uint)symbol, e->Code, e->State, e->Type == XEvent.KeyRelease, (uint)e->Time));
                Listen();
                return !isUsed || e->Type == XEvent.KeyRelease; // SDL must know that Shift is up
            case XEvent.FocusIn or XEvent.FocusOut when e->Mode is XEvent.Grab or XEvent.Ungrab:
                break; // the desktop takes one key for itself, such as the volume's; the window keeps the keyboard
            case XEvent.FocusIn:
                method.Enter();
                break;
            case XEvent.FocusOut:
                method.Leave();
                break;
        }
        return true;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool See(nint self, nint e) => ((XKeyboard)GCHandle.FromIntPtr(self).Target!).See((XEvent*)e);

    /// <summary>An event of X11 on a 64-bit machine, with the fields of a key's and of a change of the focus.</summary>
    [StructLayout(LayoutKind.Explicit, Size = 192)]
    struct XEvent
    {
        public const int KeyPress = 2, KeyRelease = 3, FocusIn = 9, FocusOut = 10, Grab = 1, Ungrab = 2;

        [FieldOffset(0)] public int Type;
        [FieldOffset(24)] public nint Display;
        [FieldOffset(32)] public nint Window;
        [FieldOffset(40)] public nint Root;
        [FieldOffset(40)] public int Mode;
        [FieldOffset(56)] public nuint Time;
        [FieldOffset(80)] public uint State;
        [FieldOffset(84)] public uint Code;
        [FieldOffset(88)] public int IsSameScreen;
    }

    const string Library = "libX11.so.6";

    [LibraryImport(Library)]
    private static partial int XLookupString(XEvent* key, byte* text, int length, nuint* symbol, nint state);

    [LibraryImport(Library)]
    private static partial byte XKeysymToKeycode(nint display, nuint symbol);

    [LibraryImport(Library)]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport(Library)]
    private static partial int XPutBackEvent(nint display, XEvent* e);
}
