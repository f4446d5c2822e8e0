using System.Collections;
using System.Numerics;
using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>
/// The game's service locator: owns every supervisor and manager, the canvases, the scenes and the selection.
/// <see cref="Main"/> sets it up once and calls it every frame and fixed step.
/// </summary>
public static partial class Director
{
    const float ScreenRatio_16_9 = 1.7777f;

    sealed class State
    {
        public bool IsInitialized;
        public MainProperties Props = null!;
        public SceneObject Entry = null!;
        public SimpleTask Task = null!;
        public MyPlayer? Player;
        public Vector2 ScreenScale, To2DScale;
        public float PixelPerUnit = 1, ScreenRatio = 1;

        public CameraManager Cam = null!;
        public ServiceSupervisor Service = null!;
        public TutorialSupervisor Tutorial = null!;
        public TownSupervisor Town = null!;
        public WorldSupervisor World = null!;
        public BattleSupervisor Battle = null!;
        public RankingSupervisor Ranking = null!;
        public GuildSupervisor Guild = null!;
        public ChattingSupervisor GuildChat = null!, GeneralChat = null!;
        public UXNaviSupervisor Navi = null!;
        public UserEventSupervisor UserEvent = null!;
        public MovieSupervisor Movie = null!;
        public FxManager Fx = null!;
        public UIManager UI = null!;
        public AudioManager Audio = null!;
        public ResObjectManager ResObj = null!;
        public ReplayCache Replays = null!;
        public AccountPlatform Account = null!;
        public WebViewManager WebView = null!;
        public PlayerPrefsManager Prefs = null!;
        public ProductManager Product = null!;
        public GamecastManager Cast = null!;
        public InAppPurchaseManager Iap = null!;
        public TooltipManager Tooltip = null!;
        public NNet.ClientManager ClientNet = null!;
        public AdvertisingManager Ads = null!;
        public TipManager Tip = null!;
    }

    static State Own => GameContext.Of<State>();

    public static bool initialized => Own.IsInitialized;
    public static MainProperties mainProps => Own.Props;

    /// <summary>The local player; null until the first login.</summary>
    public static MyPlayer? my => Own.Player;

    public static CameraManager cam => Own.Cam;
    public static ServiceSupervisor service => Own.Service;
    public static TutorialSupervisor tutorial => Own.Tutorial;
    public static TownSupervisor town => Own.Town;
    public static WorldSupervisor worldSupervisor => Own.World;
    public static BattleSupervisor battle => Own.Battle;
    public static RankingSupervisor ranking => Own.Ranking;
    public static GuildSupervisor guild => Own.Guild;
    public static ChattingSupervisor guildChat => Own.GuildChat;
    public static ChattingSupervisor generalChat => Own.GeneralChat;
    public static UXNaviSupervisor uxNavi => Own.Navi;
    public static UserEventSupervisor userEvent => Own.UserEvent;
    public static MovieSupervisor movie => Own.Movie;
    public static FxManager fx => Own.Fx;
    public static UIManager ui => Own.UI;
    public static AudioManager audio => Own.Audio;
    public static ResObjectManager resObj => Own.ResObj;
    public static ReplayCache replayCache => Own.Replays;
    public static AccountPlatform accountPlatform => Own.Account;
    public static WebViewManager webView => Own.WebView;
    public static PlayerPrefsManager playerPrefs => Own.Prefs;
    public static ProductManager product => Own.Product;
    public static GamecastManager cast => Own.Cast;
    public static InAppPurchaseManager iap => Own.Iap;
    public static TooltipManager tooltip => Own.Tooltip;
    public static NNet.ClientManager clientNet => Own.ClientNet;
    public static AdvertisingManager ads => Own.Ads;
    public static TipManager tip => Own.Tip;

    public static Vector2 resolution => Own.Props.resolution;
    public static Vector2 halfResolution => Own.Props.resolution / 2;

    /// <summary>The number of screen pixels for each point of the reference resolution.</summary>
    public static Vector2 screenScale => Own.ScreenScale;

    public static Vector2 unit2DScale => Own.To2DScale;
    public static float pixelPerUnit => Own.PixelPerUnit;

    /// <summary>The safe area's width divided by its height.</summary>
    public static float screenRatio => Own.ScreenRatio;

    public static Rect safeArea => Device.SafeArea;
    public static Canvas canvasNotice => Own.Props.canvasNotice;
    public static Canvas canvas2D => Own.Props.canvas2D;
    public static Canvas canvas3D => Own.Props.canvas3D;
    public static SceneObject canvasNoticeTM => canvasNotice.Object;
    public static SceneObject canvas2DTM => canvas2D.Object;
    public static SceneObject canvas3DTM => canvas3D.Object;
    public static UIRect canvasNoticeRT => canvasNotice.Object.Get<UIRect>()!;
    public static UIRect canvas2DRT => canvas2D.Object.Get<UIRect>()!;
    public static UIRect canvas3DRT => canvas3D.Object.Get<UIRect>()!;

    /// <summary>The id typed last on the developer's login screen.</summary>
    public static string storedAccountID
    {
        get => Stage.Current.Parts.Get<Preferences>().GetText(PK.STORED_ACCOUNT_ID);
        set => Stage.Current.Parts.Get<Preferences>().Set(PK.STORED_ACCOUNT_ID, value);
    }

    public static void Initialize(SceneObject go, MainProperties mainProp, CameraProperties camProp, AudioPropertices audioProp)
    {
        var own = Own;
        own.Props = mainProp;
        own.Entry = go;
        own.Task = go.Add<SimpleTask>();
        own.Cam = new CameraManager(camProp, OnClick, OnGroundClick);
        InitCanvas();
        InitManager();
        InitSelector();
        Stage.Current.Parts.Get<Display>().Resized += FollowWindow;
        own.Account.Initialize();
        own.Audio.Initialize(audioProp);
        AddScene(OrvoC.Scenes.Title, new TitleScene());
        AddScene(OrvoC.Scenes.Town, new TownScene());
        AddScene(OrvoC.Scenes.World, new WorldScene());
        AddScene(OrvoC.Scenes.Battle, new BattleScene());
        AddScene(OrvoC.Scenes.Replay, new ReplayScene());
        AddScene(OrvoC.Scenes.TutorialDefense, new TutorialDefenseScene());
        Kernel.net.SetErrorListener(OnNetworkError);
        ChangeScene(OrvoC.Scenes.Title);
        own.IsInitialized = true;
    }

    /// <summary>
    /// Adjusts the interface to a new window size. Open tooltips are closed, since they point at places that have moved.
    /// </summary>
    static void FollowWindow()
    {
        InitCanvas();
        SV.FollowScreen();
        tooltip.CloseAll();
    }

    /// <summary>Fits the canvases to the window. Called again whenever its size changes.</summary>
    public static void InitCanvas()
    {
        var own = Own;
        var screen = Device.ScreenSize;
        own.PixelPerUnit = canvas2D.PixelsPerUnit;
        own.ScreenScale = screen / resolution;
        own.To2DScale = own.PixelPerUnit * (resolution / screen);
        own.ScreenRatio = safeArea.Width / safeArea.Height;
        float match = own.ScreenRatio > ScreenRatio_16_9 ? 1 : 0;
        own.Props.canvasSystem.Match = match;
        canvasNotice.Match = match;
        canvas2D.Match = match;
        cam.ui2D.FlatHeight = canvas2DRT.Size.Y;
    }

    static void InitManager()
    {
        var own = Own;
        own.Service = new ServiceSupervisor();
        own.Tutorial = new TutorialSupervisor();
        own.Town = new TownSupervisor();
        own.World = new WorldSupervisor();
        own.Battle = new BattleSupervisor();
        own.Ranking = new RankingSupervisor();
        own.Guild = new GuildSupervisor();
        own.GuildChat = new ChattingSupervisor(ChatHelper.ChatKind.GUILD);
        own.GeneralChat = new ChattingSupervisor(ChatHelper.ChatKind.GENERAL);
        own.Navi = new UXNaviSupervisor();
        own.UserEvent = new UserEventSupervisor();
        own.Movie = new MovieSupervisor();
        own.Fx = new FxManager();
        own.UI = new UIManager();
        own.Audio = new AudioManager(Kernel.pack);
        own.Audio.listener.Object.Add<CameraListener>();
        own.ResObj = new ResObjectManager();
        own.Replays = new ReplayCache();
        own.Account = new AccountPlatform();
        own.WebView = new WebViewManager();
        own.Prefs = new PlayerPrefsManager();
        own.Product = new ProductManager();
        own.Cast = new GamecastManager();
        own.Iap = new InAppPurchaseManager();
        own.Tooltip = new TooltipManager();
        own.ClientNet = new NNet.ClientManager();
        own.Ads = new AdvertisingManager();
        own.Tip = new TipManager();
    }

    /// <summary>Completes the managers that need assets, once the packages are there.</summary>
    public static void BuildManager()
    {
        BuildSceneChanger();
        ui.Load();
        resObj.Initialize();
        replayCache.Initialize();
        playerPrefs.Initialize();
        ads.Initialize();
        product.Initialize();
        iap.Initialize(product);
    }

    /// <summary>Creates the loading screen that covers scene changes. Without its page they go on uncovered.</summary>
    static void BuildSceneChanger()
    {
        if (Change.DefaultChanger is not null)
            return;
        if (Kernel.pack.GetObject<SceneObject>(OrvoPath.BUNDLE_PATH_UI, "ui_Curtain.prefab") is not { } template)
            return;
        var curtain = ObjectHelper.Instantiate(template, null, false)?.Get<UI2D_Curtain>();
        if (curtain is null)
            return;
        curtain.Initialize();
        curtain.InitView();
        Change.DefaultChanger = curtain;
    }

    public static void ResetManager()
    {
        uxNavi.Reset();
        ui.DropAnnouncements();
        guildChat.ReleaseChatInfos(); // its history is fetched anew
    }

    /// <summary>Creates the local player, or empties it for a new login.</summary>
    public static MyPlayer InitMyPlayer()
    {
        if (Own.Player is { } player)
            player.Clear();
        else
            Own.Player = player = new MyPlayer();
        return player;
    }

    public static void Update(float delta)
    {
        if (!Own.IsInitialized)
            return;
        cam.Update(delta);
        var change = Change;
        if (!change.IsChanging && !change.IsBroken && change.Current is { } running)
        {
            running.OnUpdate(delta);
            if (running.IsCheckKickOut)
                CheckKickOut(delta);
        }
        change.Current?.OnAlways(delta);
        resObj.Update(delta);
        cast.Update();
        ads.Update(delta);
        clientNet.Update();
        guildChat.unreadMsg.Update();
        Packet.Update();
    }

    public static void FixedUpdate(float delta)
    {
        if (!Own.IsInitialized)
            return;
        StartSceneChange();
        if (!Change.IsChanging && !Change.IsBroken)
            Change.Current?.OnFixedUpdate(delta);
    }

    /// <summary>Asks after every return to the program whether the service is still running.</summary>
    public static void ApplicationPause(bool pause)
    {
        if (Own.IsInitialized && !pause)
            service.CheckServer(null);
    }

    /// <summary>
    /// Sends the data that must not be lost when the program ends: the move of a building that is still selected, the report of a
    /// battle that has just ended, and the waiting batch.
    /// </summary>
    public static void SendAllThatWaits()
    {
        selection = null;
        battle.HurryReport();
        Packet.PushStream(NetTimer.Now);
        Outbox.Settle();
    }

    /// <summary>Runs a task after all others that were added before it, scene changes included.</summary>
    public static void AddTask(IEnumerator task) => Own.Task.AddTask(task);

    /// <summary>Runs a task at once, in parallel with the others.</summary>
    public static SceneTask? PlayTask(IEnumerator task) => Own.Entry.StartTask(task);

    public static void StopTask(SceneTask? task) => task?.Stop();

    /// <summary>
    /// Leads to the title after a failed request. The login is over, so the chat must not come back behind the message.
    /// </summary>
    static void OnNetworkError(ErrorCode code, string? msg)
    {
        clientNet.Disconnect();
        if (!SystemUI.HasMessageLeadingTo(SystemUI.GoToTitleScene))
        {
            SystemUI.Tell(
                "SYSTEMPOPUP_TITLE_DISCONNECT", $"{LocalHelper.GetText("SYSTEMPOPUP_DESC_DISCONNECT")} ({code})",
                SystemUI.GoToTitleScene);
        }
    }
}
