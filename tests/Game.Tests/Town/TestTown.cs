using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.TownSupervisor;

namespace Orvo.Game.Tests;

/// <summary>
/// The town of the <see cref="SamplePlayer"/> in its real scene, with all pages, entered and running. There is no server:
/// requests wait on the <see cref="Line"/>. The whole island is cleared; buildings stand in rows from (10, 10) on, and all beyond
/// y = 38 is free.
/// </summary>
sealed class TestTown : IDisposable
{
    int taken;

    /// <param name="hqLevel">The level of the headquarters, which decides what else stands there.</param>
    /// <param name="change">Changes the login answer first.</param>
    /// <param name="runs">Whether to wait until the town runs; if false, it stops at the moment when the curtain has
    /// opened.</param>
    public TestTown(int hqLevel = 3, Action<Packet.Account.AnsUserInfo>? change = null, bool runs = true)
    {
        Game = new TestGame(frame: 0.05f, language: "English");
        Assert.True(Director.ParseData());
        bool isLoaded = false;
        DataHelper.RegisterPackageAll();
        foreach (string package in TitleScene.packages)
            Kernel.pack.RegisterPackage(package);
        Kernel.pack.LoadRegisteredPackages(null, () => isLoaded = true);
        RunUntil(() => isLoaded);
        Line = new TestLine();

        var answer = SamplePlayer.Answer(hqLevel);
        answer.tutorial = 0x7FFF;
        answer.obs = [.. ObstacleDataCollection.inst.collection.Keys.Select(id => (int)id)];
        change?.Invoke(answer);
        TitleScene.TakePlayer(answer);
        Director.BuildManager();
        Director.town.NeedShowPopupShop(out _); // the offer of the day counts as seen
        Director.ChangeScene(OrvoC.Scenes.Town);
        Game.Settle();
        if (runs)
            Start();
    }

    public TestGame Game { get; }
    public TestLine Line { get; }
    public static TownSupervisor Town => Director.town;
    public static MyPlayer My => Director.my!;
    public static TownScene Scene => (TownScene)Director.FindScene(OrvoC.Scenes.Town)!;

    /// <summary>Answers the requests that the town sends at its entry, with nothing new, until it runs.</summary>
    public void Start()
    {
        RunUntil(() =>
        {
            Line.AnswerAll(static _ => true);
            return Scene.isRunning;
        });
        TakeSent();
    }

    /// <summary>The requests since the last call, including a batch that was still waiting.</summary>
    public List<PacketReqWeb> TakeSent()
    {
        Packet.PushStream(NetTimer.Now);
        var sent = Line.Sent[taken..];
        taken = Line.Sent.Count;
        return sent;
    }

    /// <summary>The paths of the requests since the last call, such as "bd/upgrade bd/move".</summary>
    public string TakePaths() => string.Join(" ", TakeSent().Select(request => request.url.Replace(".orvo", "")));

    /// <summary>A town of the third level whose buildings are all at their first one, without those of some kinds.</summary>
    public static TestTown Young(params uint[] without) => new(3, answer => answer.buildings =
        [.. answer.buildings.Where(b => !without.Contains(b.bidx))
            .Select(b => b.bidx == SamplePlayer.HQ ? b : b with { lv = 1 })]);

    /// <summary>The first building of a kind, or a later one.</summary>
    public static BuildingController Building(uint id, int index = 0) =>
        Town.buildingCtrls.Where(ctrl => ctrl.info.dataID == id).ElementAt(index);

    /// <summary>Plays for some seconds. Frames in which the clock waits for a server or the disk do not count.</summary>
    public void Run(float seconds = 0.1f)
    {
        for (int left = (int)MathF.Ceiling(seconds / 0.05f); left > 0;)
        {
            double before = Game.Stage.Clock.RealTime;
            Game.Stage.RunFrame();
            left -= Game.Stage.Clock.RealTime > before ? 1 : 0;
        }
    }

    /// <summary>Moves the date on without playing, then takes a step.</summary>
    public void Skip(double seconds)
    {
        ((PretendedClock)Game.Stage.Clock).Advance(TimeSpan.FromSeconds(seconds));
        Run();
        My.postboxLastUpdatedTime = NetTimer.Now;
    }

    public void RunUntil(Func<bool> isReached)
    {
        for (int i = 0; !isReached(); i++)
        {
            Assert.True(i < 20_000, string.Join("\n", ["It does not come.", .. Game.Log]));
            Game.Stage.RunFrame();
        }
    }

    /// <summary>Goes to another scene, in which nothing of the town may be seen, and comes back.</summary>
    public void Visit(bool release)
    {
        Game.Add(OrvoC.Scenes.World);
        Director.ChangeScene(OrvoC.Scenes.World, release);
        Game.Settle();
        Assert.DoesNotContain(ObjectHelper.FindAllActive<Actor>(), actor => actor.isRendered);
        Assert.Empty(ObjectHelper.FindAllActive<TagAnchor>());
        Director.ChangeScene(OrvoC.Scenes.Town);
        Game.Settle();
        Start();
    }

    /// <summary>Presses the button of an open page that shows a text.</summary>
    public void Press(string page, string text)
    {
        Director.ui.GetUI(page)!.Object.GetAllInChildren<Button>()
            .First(button => button.Object.GetAllInChildren<Text>().Any(label => label.Value == text)).Clicked!();
        Run();
    }

    /// <summary>Clicks an element of a page twice, as fast as a hand does it without thinking.</summary>
    public void DoubleClick(UIBase page, string element)
    {
        var middle = UIManager.GetRectFromRT(page.GetUIComponent<UIRect>(element)!).Center;
        InputKind[] clicks =
            [InputKind.PointerPressed, InputKind.PointerReleased, InputKind.PointerPressed, InputKind.PointerReleased];
        foreach (var kind in clicks)
        {
            Game.Stage.Parts.Get<Input>().Feed(new InputEvent(kind, middle));
            Run(0.05f);
        }
    }

    /// <summary>Drags the selected building to a tile and lets it go there.</summary>
    public static void Drag(BuildingActor actor, Point2 to)
    {
        var place = Town.map.BuildPoint_To_Position(to, GridSpace.World);
        var screen = Director.cam.ctrl.main.WorldToScreenPoint(place) with { Z = 0 };
        Director.OnBeginDragObject(actor, actor.GetType(), Vector3.Zero);
        Town.DragBuilding(actor, place);
        Director.OnEndDragObject(actor, actor.GetType(), screen);
    }

    /// <summary>Also checks that nothing unexpected was logged.</summary>
    public void Dispose()
    {
        string[] log = [.. Game.Log];
        Game.Dispose();
        Assert.True(log.Length == 0, string.Join("\n", log));
    }
}
