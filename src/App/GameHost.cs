using System.Diagnostics;
using System.Net.Sockets;
using System.Numerics;
using Orvo.Game;
using Orvo.LocalWorld;
using Orvo.Runtime;

namespace Orvo.App;

/// <summary>The surface on which the program draws.</summary>
public enum Screen
{
    /// <summary>A window on the screen.</summary>
    Window,

    /// <summary>
    /// An invisible surface with the same pixels: for pictures. The game is then silent: tests run several on threads of one
    /// process, and SDL cannot start its audio beside another thread's window.
    /// </summary>
    Hidden,

    /// <summary>For tests: <see cref="Hidden"/>, or <see cref="None"/> on a machine that cannot draw without a screen.</summary>
    HiddenOrNone,

    /// <summary>No surface: for tests that do not look.</summary>
    None,
}

/// <summary>The settings with which the program starts.</summary>
public sealed record HostSettings
{
    public Screen Screen { get; init; } = Screen.Window;
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;
    public bool IsFullScreen { get; init; }

    /// <summary>Whether the game takes its device for a phone, and the mouse for fingers.</summary>
    public bool IsPhone { get; init; }

    /// <summary>Whether the game comes with the developers' tools.</summary>
    public bool HasTools { get; init; }

    /// <summary>Whether a new account sees the film before its first step.</summary>
    public bool ShowsIntro { get; init; }

    /// <summary>The folder with all that the program keeps; null for a temporary one, which is deleted at the end.</summary>
    public string? DataFolder { get; init; }

    /// <summary>Host and port of the game's servers; null for a world of the game's own, on this machine.</summary>
    public string? Server { get; init; }

    /// <summary>The language that the game speaks, whatever was chosen before.</summary>
    public string? Language { get; init; }

    /// <summary>The player's country in two capital letters, in place of the system's: some have rules of their own.</summary>
    public string? Country { get; init; }

    /// <summary>The zone in which dates are shown, in place of the system's.</summary>
    public TimeZoneInfo? Zone { get; init; }

    /// <summary>The store through which the game sells.</summary>
    public StoreMarket Market { get; init; }

    /// <summary>
    /// For tests and walks: every frame takes the same game time however long it really needs, random numbers have a fixed seed,
    /// and the system's language is ignored.
    /// </summary>
    public bool IsPretended { get; init; }

    /// <summary>The date at which a pretended clock begins; null for its usual day.</summary>
    public DateTime? Date { get; init; }

    /// <summary>Makes the first objects of the stage, before its first frame.</summary>
    public Action<GameHost> Begin { get; init; } = static _ => { };

    /// <summary>The default folder of a player's files.</summary>
    public static string OwnFolder => Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
        "Orvo");
}

/// <summary>The program cannot start, for a reason that a player can be told.</summary>
public sealed class StartException(string message) : Exception(message);

/// <summary>
/// The running program: a stage, the window or picture that shows it, and the frame loop. The game, Preview and the end-to-end
/// tests all start it the same way.
/// </summary>
public sealed class GameHost : IDisposable
{
    static readonly Colour water = new(0.07f, 0.22f, 0.31f);

    /// <summary>How long the program waits at its exit for requests that are under way.</summary>
    static readonly TimeSpan lastWords = TimeSpan.FromSeconds(2);

    /// <summary>A web page that was opened within so many frames of the exit is still served to the browser.</summary>
    const int LastFrames = 5;

    /// <summary>The time between two frames while nobody sees the window.</summary>
    static readonly TimeSpan hiddenFrame = TimeSpan.FromMilliseconds(100);

    readonly GameContext game = new();
    readonly Pace? pace;
    readonly Input input;
    readonly Canvases canvases;
    readonly string? server;
    SceneRenderer? scene;
    Action<GameHost>? begin;
    bool isHidden;
    long pageOpenedAt = -LastFrames;

    public GameHost(HostSettings settings)
    {
        Settings = settings;
        server = settings.Server;
        if (!settings.IsPretended)
        {
            _ = (Task.Run(LocalWorldHost.WarmUp), Task.Run(Content.WarmUp));
            CodeAhead.Start();
        }
        Stage = new Stage(settings.IsPretended ? new PretendedClock(start: settings.Date) : new SystemClock());
        if (settings.DataFolder is not null)
            Claim(Stage, settings.DataFolder); // before the window, which would stay behind the message if this fails
        Window = OpenWindow(settings);
        if (settings.Screen == Screen.Window)
            DressWindow(Window!);
        Window?.FrameWhileHeld = RunOnTime;
        Gpu = Window?.Gpu ?? new EmptyGpu(settings.Width, settings.Height);
        if (settings.IsFullScreen && Window is not null)
            Window.IsFullScreen = true;
        Gpu.Clear(water, depth: false);
        Window?.Show();
        if (settings.IsPretended)
            game.Parts.Set(new RandomSource(1));
        else
            pace = new Pace(60);
        if (settings.DataFolder is { } folder)
            Stage.Parts.Get<Preferences>().Open(Path.Combine(folder, "settings.json"));
        if (settings.Screen == Screen.Window)
            game.Parts.Get<AddressOpener>().Opener = OpenPage;
        if (!settings.IsPretended)
            game.Parts.Get<DeviceLocale>().Set(SystemLocale.Preferred);
        if (settings.Country is { } country)
            game.Parts.Get<DeviceLocale>().Country = country;
        if (settings.Language is { } language)
        {
            Options.language = language;
            game.Parts.Get<DeviceLocale>().SetLanguage(language);
        }
        if (settings.Zone is { } zone)
            game.Parts.Get<ServerClock>().Zone = zone;
        game.Parts.Get<StoreSettings>().Market = settings.Market;
        if (Window is not null)
        {
            game.Parts.Get<NotificationScheduler>().Notifier =
                new DesktopNotifier(Window, settings.Screen == Screen.Window ? "notify-send" : null);
        }
        input = Stage.Parts.Get<Input>();
        input.Window = Window;
        game.Parts.Get<DeviceSettings>().IsPhone = settings.IsPhone;
        input.MouseFingers = settings.IsPhone ? new MouseFingers() : null;
        canvases = Stage.Parts.Get<Canvases>();
        if (Window is null)
            Stage.Parts.Get<Display>().Resize(new Vector2(settings.Width, settings.Height));
        else
            Stage.Parts.Get<Display>().Follow(Window);
        begin = settings.Begin;
    }

    public HostSettings Settings { get; }
    public Stage Stage { get; }
    public Gpu Gpu { get; }

    /// <summary>The window; null if nothing is drawn.</summary>
    public Window? Window { get; }

    /// <summary>The servers within this program; null while the game needs none, or has others.</summary>
    public LocalWorldHost? World { get; private set; }

    /// <summary>False once the window was closed or the game has ended itself.</summary>
    public bool IsRunning { get; private set; } = true;

    /// <summary>Whether frames are drawn. A walk draws only when a picture is wanted.</summary>
    public bool IsDrawing { get; set; } = true;

    /// <summary>
    /// Tells the game where its servers are. The conditions of its own ones are in "world.txt" in the data folder.
    /// </summary>
    public void FindServers()
    {
        try
        {
            if (server is null)
            {
                var services = game.Parts.Get<SignInServices>();
                World = LocalWorldHost.In(Stage.Parts.Get<UserFolder>().Path, Stage);
                World.TakesTypedIds = () => services.TakesTypedIds;
            }
            game.Parts.Set(new WorldLink { Own = World, Foreign = server });
            game.Parts.Get<ServiceSettings>().FindAllAt(server ?? World!.Endpoint);
        }
        catch (SocketException exception)
        {
            Stage.Log.Fault("The game's own servers", exception); // the player will hear that there is no connection
        }
    }

    /// <summary>Runs until the program ends, or for so many frames.</summary>
    /// <param name="frames">The most frames that are run.</param>
    /// <param name="isClosed">Asked before each: ends it as if its window were closed.</param>
    public void Run(long frames = long.MaxValue, Func<bool>? isClosed = null)
    {
        for (long frame = 0; IsRunning && frame < frames; frame++)
        {
            if (isClosed?.Invoke() == true)
                Stage.EndProgram();
            RunOnTime();
        }
    }

    /// <summary>Runs one frame and waits until the next one is due.</summary>
    void RunOnTime()
    {
        long start = Stopwatch.GetTimestamp();
        RunFrame();
        if (pace is null)
            return;
        if (isHidden)
        {
            Thread.Sleep(hiddenFrame);
            return;
        }
        if (Stage.IsSeen)
            scene?.NoteFrame(Stopwatch.GetElapsedTime(start));
        pace.Wait();
    }

    /// <summary>Runs one frame: handles the window's events, advances the stage and draws it.</summary>
    public void RunFrame()
    {
        RunStage(IsDrawing && !isHidden);
        if (Stage.IsSeen)
            Window?.Show();
    }

    /// <summary>Runs a frame and returns its picture.</summary>
    public Pixels TakePicture()
    {
        RunStage(isSeen: true);
        var picture = new Pixels(Gpu.Screen.Width, Gpu.Screen.Height, Gpu.Screen.Read());
        Window?.Show();
        return picture;
    }

    /// <summary>Handles one input event, from the window or from the pilot.</summary>
    public void Take(in InputEvent e)
    {
        switch (e.Kind)
        {
            case InputKind.Hidden or InputKind.Shown when isHidden != (e.Kind == InputKind.Hidden):
                isHidden = !isHidden;
                input.Feed(e);
                Stage.Parts.Get<SoundMixer>().IsAway = isHidden;
                Stage.Pause(isHidden);
                break;
            case InputKind.CloseRequested:
                Stage.EndProgram();
                break;
            case InputKind.KeyPressed when Window is not null && (e.Key == Key.F11 || e.Key == Key.Enter && e.Alt):
                if (!e.IsRepeat)
                    Window.IsFullScreen = !Window.IsFullScreen;
                break;
            default:
                input.Feed(e);
                break;
        }
    }

    public void Dispose()
    {
        if (IsRunning)
            End();
        bool hasReader = Stage.Clock.Frame - pageOpenedAt < LastFrames;
        if (!hasReader)
            World?.Dispose(); // while the folder of its accounts is still there
        Stage.Dispose();
        scene?.Dispose();
        game.Dispose();
        Window?.Dispose();
        if (hasReader)
        {
            World?.AwaitReader(TimeSpan.FromSeconds(5));
            World?.Dispose();
        }
    }

    /// <summary>Ends the program as a crash would: queued requests are not sent, and the game is not told of the exit.</summary>
    public void Abandon()
    {
        IsRunning = false;
        Dispose();
    }

    void OpenPage(string address)
    {
        pageOpenedAt = Stage.Clock.Frame;
        AddressOpener.OpenBySystem(address);
    }

    internal static void Claim(Stage stage, string folder)
    {
        try
        {
            stage.Parts.Get<UserFolder>().Path = folder;
            if (stage.Parts.Get<UserFolder>().Claim())
                return;
        }
        catch (Exception fault) when (fault is IOException or UnauthorizedAccessException)
        {
            throw new StartException(
                $"Nothing can be kept in the folder {folder}: {(Disk.IsFull(fault) ? "The disk is full." : fault.Message)}");
        }
        throw new StartException($"Orvo is running already: another one plays with the data in {folder}.");
    }

    static Window? OpenWindow(HostSettings settings)
    {
        if (settings.Screen == Screen.None)
            return null;
        try
        {
            return new Window("Orvo", settings.Width, settings.Height, hidden: settings.Screen != Screen.Window);
        }
        catch (NoWindowException) when (settings.Screen == Screen.HiddenOrNone)
        {
            return null;
        }
    }

    void DressWindow(Window window)
    {
        // Below this the small print cannot be read. Only --size may ask for less.
        const int leastWidth = 854, leastHeight = 480;
        window.SetLeastSize(int.Min(leastWidth, Settings.Width), int.Min(leastHeight, Settings.Height));
        string icon = Path.Combine(Content.Folder, "icon.png");
        if (File.Exists(icon))
            window.SetIcon(Png.Read(File.ReadAllBytes(icon)));
    }

    /// <summary>Does the slow part of the start (content, renderer, sound) while the player sees a first, plain frame.</summary>
    void Begin(Action<GameHost> makeFirst)
    {
        begin = null;
        Content.Open();
        if (Window is not null)
        {
            scene = new SceneRenderer(Stage, Gpu);
            Stage.Drawing += Draw;
        }
        if (Settings.Screen == Screen.Window)
            Stage.Parts.Get<SoundMixer>().Open(Stage.Log);
        makeFirst(this);
    }

    void RunStage(bool isSeen)
    {
        if (begin is not null)
            Begin(begin);
        if (Window is not null)
        {
            foreach (var e in Window.TakeEvents())
                Take(e);
        }
        Stage.IsSeen = isSeen;
        Stage.RunFrame();
        if (Stage.IsEnding && IsRunning)
            End();
    }

    void Draw()
    {
        Gpu.DrawTo(Gpu.Screen);
        Gpu.Clear(water);
        scene!.Draw();
        canvases.Draw(Gpu);
    }

    void End()
    {
        IsRunning = false;
        if (Director.initialized)
            TellTheRest();
        Stage.Quit();
    }

    /// <summary>Sends the queued requests before the exit, so that the player's last actions are not lost.</summary>
    void TellTheRest()
    {
        Director.SendAllThatWaits();
        Stage.IsSeen = false;
        for (var waited = Stopwatch.StartNew(); Kernel.net.isSending && waited.Elapsed < lastWords; Thread.Sleep(1))
            Stage.RunFrame();
    }
}
