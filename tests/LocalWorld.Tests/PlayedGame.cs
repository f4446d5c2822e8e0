using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>
/// The whole game on a local world of its own, without a picture: from the title on it does what a player would.
/// </summary>
sealed class PlayedGame : IDisposable
{
    /// <summary>Starts at the title; <see cref="SignIn"/> leads on to the town.</summary>
    /// <param name="prepare">Sets what the program would set before it starts the game.</param>
    public PlayedGame(Action? prepare = null)
    {
        LocalWorldHost? world = null;
        Game = new TestGame(prepare: () =>
        {
            world = new LocalWorldHost(Stage.Current.Clock, Stage.Current.Log);
            GameContext.Of<ServiceSettings>().FindAllAt(world.Endpoint);
            prepare?.Invoke();
        });
        World = world!;
        Director.AddScene(OrvoC.Scenes.Title, new TitleScene());
        Director.ChangeCurScene();
    }

    /// <summary>A game with a new guest in his town.</summary>
    /// <param name="orders">Orders that prepare the guest's account, such as "gold=5000".</param>
    public static PlayedGame SignedIn(params string[] orders)
    {
        var played = new PlayedGame();
        played.World.Order(orders);
        played.SignIn();
        return played;
    }

    public TestGame Game { get; }
    public LocalWorldHost World { get; }

    public static bool IsInTown => Director.curSceneKey == OrvoC.Scenes.Town && !Director.sceneChanging;

    public static bool IsAskedToSignUp => SystemUI.canvas.Object.GetInChildren<UISys_SignUp>() is { isShow: true };

    /// <summary>Agrees to the download, plays as a guest if he is asked, waits for the town and closes its calendars.</summary>
    public void SignIn()
    {
        Start();
        Assert.Null(Game.Message);
        RunUntil(() =>
        {
            if (Greetings.AreAtGifts)
                Greetings.CloseNext();
            return !Greetings.AreAtGifts && !Kernel.net.isSending;
        });
    }

    /// <summary>Like <see cref="SignIn"/>, but any other message ends it too.</summary>
    public void Start() => RunUntil(() =>
    {
        if (Shows("SYSTEM_PATH_TITLE_DOWNLOAD"))
            Confirm();
        else if (IsAskedToSignUp)
        {
            SystemUI.HideSignUp();
            Director.accountPlatform.GuestLoginStart();
        }
        return IsInTown || Game.Message is not null;
    });

    /// <summary>Goes back to the title and starts from there again.</summary>
    public void StartAgain()
    {
        SystemUI.CloseAllMessages();
        SystemUI.GoToTitleScene();
        RunUntil(() => Director.curSceneKey == OrvoC.Scenes.Title);
        Start();
    }

    /// <summary>Sends the queued requests, and runs until all are answered.</summary>
    public void Flush()
    {
        bool isThrough = false;
        Packet.PushStream(NetTimer.Now);
        Kernel.RequestPermission(default, _ => isThrough = true); // waits in the same line as requests
        RunUntil(() => isThrough);
    }

    /// <summary>Whether the topmost message has the title of this key.</summary>
    public bool Shows(string title) => Game.Message?.Title == LocalHelper.GetText(title);

    /// <summary>Presses the first button of the topmost message.</summary>
    public void Confirm()
    {
        Game.Stage.RunFrames(5);
        var box = SystemUI.canvas.Object.GetInChildren<UISys_MessageBox>()!.Object.Get<Scope>()!;
        box.Find<Button>(box.Find<SceneObject>("_btn2eaGO")!.Active ? "_ok" : "_confirm")!.Clicked!();
        Game.Stage.RunFrames(5);
    }

    public void RunUntil(Func<bool> isReached)
    {
        double end = Game.Stage.Clock.Time + 120;
        while (!isReached())
        {
            if (Game.Stage.Clock.Time > end)
                Assert.Fail($"The game stands in {Director.curSceneKey} with {Game.Message}.\n{string.Join('\n', Game.Log)}");
            Game.Stage.RunFrame();
        }
    }

    public void Dispose()
    {
        Game.Dispose();
        World.Dispose();
    }
}
