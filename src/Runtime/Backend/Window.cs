using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.ExceptionServices;
using System.Runtime.InteropServices;
using SDL;
using Silk.NET.OpenGL;
using static SDL.SDL3;

namespace Orvo.Runtime;

/// <summary>Thrown if this machine cannot show a window. The message says why.</summary>
public sealed class NoWindowException(string message) : Exception(message);

/// <summary>
/// The program's window with its graphics device and its input events. A hidden one draws the same pixels and needs no screen.
/// </summary>
public sealed unsafe partial class Window : IDisposable
{
    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    readonly GlGpu gpu;
    readonly List<InputEvent> events = [];
    readonly XKeyboard? xKeyboard;
    readonly Composer composer;
    readonly GCHandle self;
    readonly WaylandFrames? frames;
    readonly XVisibility? visibility;
    bool isSeen;
    bool isHeld;
    ExceptionDispatchInfo? fault;

    /// <summary>
    /// Held while a window uses what SDL has only once, such as its events and the clipboard. SDL wants all windows on one
    /// thread, while tests have several.
    /// </summary>
    static readonly Lock gate = new();

    /// <summary>
    /// For so many frames events wait while SDL starts or ends its audio. If it takes longer, it waits for a sound server that
    /// hangs, and does nothing else meanwhile.
    /// </summary>
    const int MostHeldUp = 30;

    int heldUp;

    /// <param name="title">The text of the title bar.</param>
    /// <param name="width">The width in pixels of a screen at 100 %. The window is enlarged by the screen's scaling.</param>
    /// <param name="height">The height, likewise.</param>
    /// <param name="hidden">Whether the window is invisible. It then has exactly this size in pixels.</param>
    public Window(string title, int width, int height, bool hidden = false)
    {
        using var _ = gate.EnterScope();
        NativeMemory.Keep();
        SDL_SetHint(SDL_HINT_IME_IMPLEMENTED_UI, "composition"u8); // input fields show letters that are being composed
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8); // the click that returns to the window also acts
        var method = hidden || !OperatingSystem.IsLinux() ? null : InputMethod.Find();
        if (!(hidden && OperatingSystem.IsLinux() && InitWithoutScreen())
            && !(method is null ? SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO) : XKeyboard.InitWithoutMethod()))
            throw new NoWindowException($"There is no screen to open a window on: {SDL_GetError()}.");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24); // the sharp quality draws the scene straight into the window
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
            | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        if (hidden)
            flags |= SDL_WindowFlags.SDL_WINDOW_HIDDEN;
        else
            (width, height) = Enlarge(width, height);
        window = SDL_CreateWindow(title, width, height, flags);
        context = window == null ? null : SDL_GL_CreateContext(window);
        if (context == null)
        {
            string advice = SDL_GetCurrentVideoDriver() == "offscreen"
                ? " Drawing without a screen needs EGL: on Debian and Ubuntu, install the packages libegl1 and libgl1."
                : "";
            throw new NoWindowException($"The graphics driver has no OpenGL 3.3: {SDL_GetError()}.{advice}");
        }
        xKeyboard = XKeyboard.Of(window, method);
        composer = new Composer(EndComposing);
        SDL_GL_SetSwapInterval(1);
        if (!hidden)
            Fit(width, height);
        var (pixelWidth, pixelHeight) = PixelSize;
        gpu = new GlGpu(GL.GetApi(name => SDL_GL_GetProcAddress(name)), pixelWidth, pixelHeight);
        frames = WaylandFrames.Of(window);
        visibility = XVisibility.Of(window);
        isSeen = !hidden;
        self = GCHandle.Alloc(this);
        SDL_AddEventWatch(&Watch, GCHandle.ToIntPtr(self));
    }

    /// <summary>
    /// Starts SDL without a screen, with the driver that draws through EGL. Only Linux has it; elsewhere a hidden window is an
    /// ordinary one.
    /// </summary>
    static bool InitWithoutScreen()
    {
        SDL_SetHintWithPriority(SDL_HINT_VIDEO_DRIVER, "offscreen"u8, SDL_HintPriority.SDL_HINT_OVERRIDE);
        bool isDone = SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO);
        SDL_ResetHint(SDL_HINT_VIDEO_DRIVER);
        return isDone;
    }

    public Gpu Gpu => gpu;

    /// <summary>The window's size in points, the unit of pointer positions.</summary>
    public (int Width, int Height) Size
    {
        get
        {
            int width, height;
            SDL_GetWindowSize(window, &width, &height);
            return (width, height);
        }
    }

    public (int Width, int Height) PixelSize
    {
        get
        {
            int width, height;
            SDL_GetWindowSizeInPixels(window, &width, &height);
            return (width, height);
        }
    }

    /// <summary>The number of the window's points per inch on its current screen, as far as the system's scaling tells.</summary>
    public float PointsPerInch =>
        SDL_GetWindowDisplayScale(window) / SDL_GetWindowPixelDensity(window) is > 0 and < 16 and var scale ? 96 * scale : 96;

    /// <summary>Shows a native message box and waits until it is closed. It works without a window.</summary>
    public static void Tell(string title, string message) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, message, null);

    public bool IsFullScreen
    {
        get => (SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_FULLSCREEN) != 0;
        set
        {
            lock (gate)
                SDL_SetWindowFullscreen(window, value);
        }
    }

    public string Title
    {
        get => SDL_GetWindowTitle(window) ?? "";
        set => SDL_SetWindowTitle(window, value);
    }

    /// <summary>Shows an icon in the title bar and the task bar, if the system lets a program choose.</summary>
    public void SetIcon(Pixels icon)
    {
        fixed (byte* bytes = icon.Bytes)
        {
            var surface = SDL_CreateSurfaceFrom(
                icon.Width, icon.Height, SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888, (nint)bytes, icon.Width * 4);
            SDL_SetWindowIcon(window, surface);
            SDL_DestroySurface(surface);
        }
    }

    /// <summary>Asks the system to mark the window in its task bar or dock until it gets the focus.</summary>
    public void AskForAttention() => SDL_FlashWindow(window, SDL_FlashOperation.SDL_FLASH_UNTIL_FOCUSED);

    public string Clipboard
    {
        get
        {
            lock (gate)
                return SDL_GetClipboardText() ?? "";
        }
        set
        {
            lock (gate)
                SDL_SetClipboardText(value);
        }
    }

    /// <summary>Lets the player write, with the input method's candidates beside the given area.</summary>
    public void TakeText(PixelRect area)
    {
        using var _ = gate.EnterScope();
        var rect = new SDL_Rect { x = area.X, y = area.Y, w = area.Width, h = area.Height };
        SDL_SetTextInputArea(window, &rect, 0);
        xKeyboard?.Place(rect);
        if (SDL_TextInputActive(window))
            return;
        SDL_StartTextInput(window);
        xKeyboard?.TakeText(true);
    }

    /// <summary>Ends the writing. Unfinished letters stay with the field that shows them.</summary>
    public void EndText()
    {
        using var _ = gate.EnterScope();
        composer.Finish();
        xKeyboard?.TakeText(false);
        SDL_StopTextInput(window);
    }

    /// <summary>
    /// Runs a frame while <see cref="TakeEvents"/> cannot return: Windows and macOS keep the thread for as long as the title bar
    /// or an edge of the window is held.
    /// </summary>
    public Action? FrameWhileHeld { get; set; }

    /// <summary>Whether anybody can see the window, as far as the system tells.</summary>
    bool IsSeen =>
        (SDL_GetWindowFlags(window) & (SDL_WindowFlags.SDL_WINDOW_HIDDEN | SDL_WindowFlags.SDL_WINDOW_MINIMIZED
            | SDL_WindowFlags.SDL_WINDOW_OCCLUDED)) == 0
        && frames?.IsMissed != true && visibility?.IsHidden != true;

    /// <summary>Returns the input events since the last call, in order; none in a frame while the window is held.</summary>
    public IReadOnlyList<InputEvent> TakeEvents()
    {
        if (isHeld)
            return [];
        using var _ = gate.EnterScope();
        events.Clear();
        bool isFree = SoundDevice.Switching.TryEnter();
        heldUp = isFree ? 0 : heldUp + 1;
        try
        {
            if (isFree || heldUp >= MostHeldUp)
                Poll();
        }
        finally
        {
            if (isFree)
                SoundDevice.Switching.Exit();
        }
        fault?.Throw();
        return events;
    }

    void Poll()
    {
        composer.BeginRound();
        xKeyboard?.BeginRound();
        SDL_PumpEvents();
        if (isSeen != IsSeen)
        {
            isSeen = !isSeen;
            events.Add(new InputEvent(isSeen ? InputKind.Shown : InputKind.Hidden));
        }
        SDL_Event next;
        while (SDL_PollEvent(&next))
        {
            if (Read(next) is { } told)
                composer.Take(told, events);
        }
    }

    /// <summary>Lets the input method forget the letters that it composes, as the game has taken them.</summary>
    void EndComposing()
    {
        if (xKeyboard is not null)
        {
            xKeyboard.Reset();
            return;
        }
        SDL_StopTextInput(window);
        SDL_StartTextInput(window);
    }

    /// <summary>Hears of every event at once, also while the system keeps the thread.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Watch(nint self, SDL_Event* e)
    {
        var window = (Window)GCHandle.FromIntPtr(self).Target!;
        bool isHeld = (SDL_EventType)e->type == SDL_EventType.SDL_EVENT_WINDOW_EXPOSED && e->window.data1 != 0;
        if (isHeld && e->window.windowID == SDL_GetWindowID(window.window))
            window.RunHeldFrame();
        return true;
    }

    void RunHeldFrame()
    {
        if (isHeld || fault is not null)
            return;
        isHeld = true;
        try
        {
            var (width, height) = PixelSize;
            gpu.Resize(width, height);
            FrameWhileHeld?.Invoke();
        }
        catch (Exception exception)
        {
            fault = ExceptionDispatchInfo.Capture(exception); // it cannot pass through the system's code
        }
        isHeld = false;
    }

    /// <summary>Presents the frame that was drawn.</summary>
    public void Show()
    {
        frames?.Expect();
        SDL_GL_SwapWindow(window);
    }

    InputEvent? Read(in SDL_Event e)
    {
        switch ((SDL_EventType)e.type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION when e.motion.which != SDL_TOUCH_MOUSEID:
                return new InputEvent(InputKind.PointerMoved, new Vector2(e.motion.x, e.motion.y));
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP
                when e.button.which != SDL_TOUCH_MOUSEID:
                return new InputEvent(
                    e.button.down ? InputKind.PointerPressed : InputKind.PointerReleased, new Vector2(e.button.x, e.button.y))
                {
                    Pointer = e.button.button - 1,
                };
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                return new InputEvent(InputKind.Wheel, new Vector2(e.wheel.mouse_x, e.wheel.mouse_y)) { Wheel = e.wheel.y };
            case SDL_EventType.SDL_EVENT_FINGER_DOWN:
                return Touch(InputKind.TouchBegan, e.tfinger);
            case SDL_EventType.SDL_EVENT_FINGER_MOTION:
                return Touch(InputKind.TouchMoved, e.tfinger);
            case SDL_EventType.SDL_EVENT_FINGER_UP:
                return Touch(InputKind.TouchEnded, e.tfinger);
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                return Touch(InputKind.TouchCancelled, e.tfinger);
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                return new InputEvent(e.key.down ? InputKind.KeyPressed : InputKind.KeyReleased)
                {
                    Key = KeyOf(e.key.key),
                    IsRepeat = e.key.repeat,
                    Shift = (e.key.mod & SDL_Keymod.SDL_KMOD_SHIFT) != 0,
                    Control = (e.key.mod & (SDL_Keymod.SDL_KMOD_CTRL | SDL_Keymod.SDL_KMOD_GUI)) != 0,
                    Alt = (e.key.mod & SDL_Keymod.SDL_KMOD_ALT) != 0,
                };
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                return new InputEvent(InputKind.Typed) { Text = e.text.GetText() };
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                return new InputEvent(InputKind.Composing) { Text = e.edit.GetText() };
            case SDL_EventType.SDL_EVENT_USER when xKeyboard is not null:
                return xKeyboard.TakeLetters();
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                composer.LoseFocus(events);
                return null;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                var (width, height) = PixelSize;
                gpu.Resize(width, height);
                return new InputEvent(InputKind.Resized);
            case SDL_EventType.SDL_EVENT_WINDOW_DISPLAY_SCALE_CHANGED or SDL_EventType.SDL_EVENT_WINDOW_RESTORED
                or SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                FollowScale();
                return null;
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                return new InputEvent(InputKind.CloseRequested);
            default:
                return null;
        }
    }

    InputEvent Touch(InputKind kind, in SDL_TouchFingerEvent finger)
    {
        var (width, height) = Size;
        return new InputEvent(kind, new Vector2(finger.x * width, finger.y * height)) { Pointer = (long)finger.fingerID };
    }

    static Key KeyOf(SDL_Keycode code) => code switch
    {
        SDL_Keycode.SDLK_ESCAPE => Key.Escape,
        SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
        SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
        SDL_Keycode.SDLK_DELETE => Key.Delete,
        SDL_Keycode.SDLK_TAB => Key.Tab,
        SDL_Keycode.SDLK_LEFT => Key.Left,
        SDL_Keycode.SDLK_RIGHT => Key.Right,
        SDL_Keycode.SDLK_UP => Key.Up,
        SDL_Keycode.SDLK_DOWN => Key.Down,
        SDL_Keycode.SDLK_HOME => Key.Home,
        SDL_Keycode.SDLK_END => Key.End,
        SDL_Keycode.SDLK_PAGEUP => Key.PageUp,
        SDL_Keycode.SDLK_PAGEDOWN => Key.PageDown,
        SDL_Keycode.SDLK_SPACE => Key.Space,
        SDL_Keycode.SDLK_F11 => Key.F11,
        SDL_Keycode.SDLK_F12 => Key.F12,
        SDL_Keycode.SDLK_A => Key.A,
        SDL_Keycode.SDLK_C => Key.C,
        SDL_Keycode.SDLK_V => Key.V,
        SDL_Keycode.SDLK_X => Key.X,
        SDL_Keycode.SDLK_Z => Key.Z,
        _ => Key.None,
    };

    /// <summary>
    /// Lets EGL clean up for this thread. It would otherwise do so when the thread ends. SDL unloads the library with the last
    /// window, which may be another thread's, and the clean-up would then crash the process.
    /// </summary>
    static void ReleaseThreadFromEgl()
    {
        var release = (delegate* unmanaged<uint>)SDL_EGL_GetProcAddress("eglReleaseThread");
        if (release != null)
            release();
    }

    public void Dispose()
    {
        using var _ = gate.EnterScope();
        SDL_RemoveEventWatch(&Watch, GCHandle.ToIntPtr(self));
        self.Free();
        xKeyboard?.Dispose();
        frames?.Dispose();
        visibility?.Dispose();
        gpu.Dispose();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        if (SDL_GetCurrentVideoDriver() == "offscreen")
            ReleaseThreadFromEgl();
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_VIDEO);
    }
}
