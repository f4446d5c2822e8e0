using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The one component that the program starts; everything else is made from it. Shows the studio's film, sets up kernel and
/// director, then drives them every frame and fixed step.
/// </summary>
public sealed class Main : Component
{
    public MainProperties mainInfo = new();
    public CameraProperties cameraProp = new();
    public AudioPropertices audioProp = new();

    /// <summary>Called once the director is set up, before its first scene begins.</summary>
    public Action? onReady;

    bool mRunning;
    bool mPaused;

    protected override void OnStart() => StartTask(Watch(StartTask(StartUp())!));

    /// <summary>
    /// Watches the start of the game. Until the title is shown, the game itself has no means to report a fault.
    /// </summary>
    IEnumerator Watch(SceneTask startUp)
    {
        yield return startUp;
        if (startUp.Fault is { } fault)
            Stage.EndProgram(fault);
    }

    IEnumerator StartUp()
    {
        IPhoneXView.View = mainInfo.iPhoneXView;
        Options.ApplyGraphic();
        AudioManager.FollowOptions(audioProp.mixer ?? Stage.Parts.Get<SoundMixer>());
        GameContext.Of<PushMessaging>().Listen(OnTokenReceived);
        PrepareTitle();
        Stage.Parts.Get<OutsideWork>().Run(static () => Endpoint.All); // or the first request would halt a frame
        if (!mainInfo.testNoFilm)
            yield return PlayCI();
        yield return Wait.Seconds(0.1f);
        Kernel.Initialize();
        yield return LoadSystemLocalData();
        SystemUI.Initialize(mainInfo.canvasSystem);
        yield return LoadTitle();
        Director.Initialize(Object, mainInfo, cameraProp, audioProp);
        CreateHelpShiftObj();
        onReady?.Invoke();
        mRunning = true;
    }

    static void OnTokenReceived(object sender, string token) => PluginDevice.pushToken = token;

    /// <summary>Preloads the assets of the title while the film is playing.</summary>
    void PrepareTitle()
    {
        if (Assets.Current.BuiltIn is not { } builtIn)
            return;
        float scale = MathF.Max(Device.ScreenSize.X / mainInfo.resolution.X, Device.ScreenSize.Y / mainInfo.resolution.Y);
        foreach (var (name, width) in new[] { ("title", 1280), ("logo", 614), ("play", 30) })
            builtIn.Find<Sprite>(name)?.Prepare(width * scale);
        builtIn.FindFile("bgm_title", ".wav")?.Prepare();
        builtIn.FindFile("models", ".meshes")?.Prepare();
    }

    /// <summary>Plays the studio's film in the whole window. A click ends it, and a missing film is skipped.</summary>
    static IEnumerator PlayCI()
    {
        yield return Film.PlayFullScreen("ombrel_ci_landscape.mp4");
        yield return Wait.EndOfFrame;
    }

    /// <summary>Loads the tables that the system screens need before anything is downloaded, one per frame.</summary>
    static IEnumerator LoadSystemLocalData()
    {
        if (Table(LanguageDataCollection.fileName) is { } languages)
            LanguageDataCollection.inst.Load(languages);
        yield return null;
        LoadSystemTexts();
        yield return null;
        if (Table(TipDataCollection.fileName) is { } tips)
            TipDataCollection.inst.Load(tips);
        yield return null;
    }

    /// <summary>Loads the built-in texts in the player's language, unless another is given.</summary>
    public static void LoadSystemTexts(string? language = null) => LocalSystemTextDataCollection.inst.Load(
        Table(LocalHelper.GetSystemTextFilename(language ?? Options.language))
            ?? Table(LocalSystemTextDataCollection.fileName + "_EN")
            ?? throw new InvalidDataException("The program's own texts are missing: it cannot start."));

    static byte[]? Table(string name) => Assets.Current.Resource<TextAsset>("system/" + name)?.Bytes.ToArray();

    /// <summary>Loads the assets of the first screens, one per frame, while nothing moves yet.</summary>
    static IEnumerator LoadTitle()
    {
        if (!Text.HasFonts)
            throw new InvalidDataException("The program's fonts are missing or damaged.");
        _ = Assets.Current.Resource<Sound>("system/bgm_title");
        foreach (string screen in new[] { "ui_titleMain", "ui_signUp", "ui_systemMessageBox" })
        {
            yield return null;
            SystemUI.Prepare(screen);
        }
        yield return null;
    }

    static void CreateHelpShiftObj() => new SceneObject("HelpShift").Add<HelpShiftManager>();

    protected override void OnEachFrame()
    {
        NetTimer.Update();
        Kernel.Update();
        if (mPaused)
            GameContext.Of<NotificationScheduler>().Update();
        Director.Update(Stage.Clock.Delta);
        if (Kernel.initialized && Director.initialized && Kernel.platform.hasBackKey && Stage.Parts.Get<Input>().WentBack)
            Director.ui.OnClickBackButton();
    }

    protected override void OnEachStep() => Director.FixedUpdate(Clock.Step);

    protected override void OnApplicationPause(bool paused)
    {
        if (!mRunning)
            return;
        if (paused)
        {
            mPaused = true;
            ScheduleNotifications();
        }
        else if (mPaused)
        {
            mPaused = false;
            PluginNotification.CancelAllNotifications();
        }
        Director.ApplicationPause(paused);
    }

    protected override void OnApplicationQuit() => ScheduleNotifications();

    static void ScheduleNotifications()
    {
        PluginNotification.CancelAlarmNotificationAll();
        if (Options.IngamePush != 1)
            return;
        PluginNotification.LocalNotification_30MinuteCheck();
        PluginNotification.SendLocalNotification();
    }
}

/// <summary>The settings of the entry object.</summary>
public sealed class MainProperties
{
    public Vector2 resolution = new(1280, 720);

    /// <summary>Whether the screen has a notch.</summary>
    public bool iPhoneXView;

    /// <summary>The canvas of the system screens, above all others.</summary>
    public Canvas canvasSystem = null!;

    /// <summary>The canvas of notices, above the game's screens.</summary>
    public Canvas canvasNotice = null!;

    public Canvas canvas2D = null!;

    /// <summary>The canvas of signs and gauges in the world.</summary>
    public Canvas canvas3D = null!;

    public Colour modelCameraBackground = Colour.Clear;
    public Vector3 modelCameraPosition = new(0, 5.6f, 9.5f);
    public Vector3 modelCameraRotation = new(30, 180, 0);
    public float modelCameraFOV = 26;

    /// <summary>The portrait camera's position for soldiers, who are much smaller than aircraft.</summary>
    public Vector3 unitCameraPosition = new(0, 3.9f, 7.6f), unitCameraRotation = new(20, 180, 0);

    /// <summary>Whether a new account sees the intro film before its first step.</summary>
    public bool showsIntro;

    // Developer switches, off in a release.
    public bool testWarDirection;
    public bool testNoFilm;
    public bool testShopPackageShowOnly;

    // The flight of homing ammunition: steering per step, launch force, first and greatest speed, acceleration.
    public float HomingSensitivity = 0.3f;
    public float HomingFireForce = 0.3f;
    public float HomingFirstSpeed = 5;
    public float HomingMaxSpeed = 26;
    public float HomingAccel = 30;
}
