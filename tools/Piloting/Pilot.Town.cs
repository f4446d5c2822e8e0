using System.Numerics;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Piloting;

/// <summary>The pilot's actions in the town. It knows where things stand, and reaches them with the pointer alone.</summary>
public sealed partial class Pilot
{
    string? remembered;

    static TownSupervisor Town => Director.town;

    public static bool IsInTown => Director.initialized && Director.curSceneKey == OrvoC.Scenes.Town && !Director.sceneChanging;
    public Vector2 WindowSize => host.Stage.Parts.Get<Display>().Size;

    /// <summary>Goes from the program's start to the town as a guest, until the curtain has opened.</summary>
    public void Enter()
    {
        SignIn();
        WaitUntil(() => IsInTown || Director.movie.isActive, 30, () => "The town does not come.");
    }

    /// <summary>Skips the studio's film and agrees to all that the title asks, until the town or the intro comes.</summary>
    public void SignIn() => WaitUntil(
        () =>
        {
            if (!Director.initialized)
                Click(WindowSize / 2); // the film
            else if (Director.curSceneKey == OrvoC.Scenes.Title)
                _ = TryClick(sight.Find(LocalHelper.GetText("COMMON_UPDATE"))?.Object) || TryClick(FindElement("_ok"))
                    || TryTick("_policyToggle") || TryTick("_privacyToggle") || TryClick(FindElement("_signGuest"));
            return Director.curSceneKey is OrvoC.Scenes.Town or OrvoC.Scenes.TutorialDefense;
        },
        60,
        () => "The title does not lead to the town.");

    /// <summary>Watches the calendars present today's gifts, and closes them.</summary>
    public void TakeGifts() => CloseGreetings(() => !Greetings.AreAtGifts, "A calendar cannot be closed.");

    /// <summary>Clicks the controls of a name, such as the "Take" of each row, until none is left.</summary>
    public void ClickEach(string name)
    {
        ClickElement(name);
        WaitUntil(
            () =>
            {
                AwaitAnswers();
                Sleep(0.3);
                return !TryClick(FindElement(name)) && !Director.ui.IsShow("ui_receivePopup"); // its cards cover the next ones
            },
            60,
            () => $"There is no end of {name}.");
    }

    /// <summary>The buttons in reach that have a red dot, which means that something can be collected.</summary>
    public IEnumerable<string> FindRedDots() => FindControls().Select(static found => found.Control)
        .Where(static control => control.GetAllInChildren<Image>()
            .Any(static image => image.Skin == "dot" && image.Object.IsActiveInHierarchy))
        .Select(static control => control.Name).Order();

    public void ExpectRedDots(params string[] buttons)
    {
        if (!FindRedDots().SequenceEqual(buttons.Order()))
            throw Fault($"Red dots are on: {string.Join(' ', FindRedDots())}.");
    }

    /// <summary>Closes all popups that greet a player in the town or lie over it, and waits until it runs.</summary>
    public void SettleInTown()
    {
        ReadStoryIfAny();
        Enter();
        Sleep(Glance);
        CloseGreetings(() => Greetings.AreOver && !Kernel.net.isSending, "The town does not begin to run.");
    }

    /// <summary>Goes to the town and closes what greets the player there, up to the greeting that shows a text.</summary>
    public void AwaitGreeting(string text)
    {
        Enter();
        TakeGifts();
        CloseGreetings(() => sight.Find(text) is not null, $"Nothing greets the player with \"{text}\".");
    }

    void CloseGreetings(Func<bool> isReached, string fault) => WaitUntil(
        () =>
        {
            if (isReached())
                return true;
            if (!ReadStoryIfAny())
                Greetings.CloseNext();
            Sleep(0.5);
            return false;
        },
        60, () => fault);

    /// <summary>Taps a building by its name in the tables; the first of its kind is 1.</summary>
    public void Tap(string name, int number) => Click(Reach(FindBuilding(name, number).actor.Object));

    /// <summary>Taps a piece of the woods by its obstacle's id.</summary>
    public void TapWoods(uint id) =>
        Click(Reach(Town.map.FindSectionFromObstacle(id)?.sectionObj?.Object ?? throw Fault($"There are no woods {id}.")));

    /// <summary>Taps the balloon over a building.</summary>
    public void Collect(string name, int number)
    {
        var actor = FindBuilding(name, number).actor;
        Reach(actor.Object);
        Click(() => Town.tagAnchors.GetAnchor(actor)!.Object.GetInChildren<Button>()?.Object, $"The balloon of {name}");
    }

    /// <summary>Drags the selected building by so many tiles.</summary>
    public void MoveSelected(Vector2 tiles)
    {
        if (Director.selection is not BuildingActor actor)
            throw Fault("No building is selected.");
        var from = Reach(actor.Object);
        Director.cam.ctrl.GetRayPos(new Vector3(FromTop(from), 0), out var held);
        var ray = Director.cam.ctrl.main.ScreenPointToRay(FromTop(from));
        if (actor.IsHit(ray, out float distance))
            held = ray.At(distance);
        Move(from);
        Press();
        for (int i = 1; i <= 10 && !Director.IsDragging(actor); i++)
            Move(from + new Vector2(4 * i, 0)); // until it has come loose
        for (int i = 1; i <= 10; i++)
            Move(ToWindow(held + new Vector3(tiles.X, 0, tiles.Y) * i / 10));
        Feed(new InputEvent(InputKind.PointerReleased, hand));
        Sleep(0.4); // the view may follow
    }

    public void ExpectLevel(string name, int number, int level)
    {
        int found = FindBuilding(name, number).info.level;
        if (found != level)
            throw Fault($"{name} is at level {found}.");
    }

    public void AwaitAnswers() =>
        WaitUntil(() => Packet.IsEmpty && !Kernel.net.isSending, LongestChain, () => "Requests are still under way.");

    /// <summary>
    /// Waits until everything that the chat server has pushed so far has arrived, by sending an event and waiting for its echo. A
    /// pretended clock waits for echoes by itself, but not for pushed messages.
    /// </summary>
    public void Listen()
    {
        Director.clientNet.SendGuildJoin(Director.my!.guildInfo?.guildUID ?? 0);
        Sleep(0.5);
    }

    /// <summary>Waits until all requests are answered, and compares what the player has with the server's account.</summary>
    public void ExpectAgreement()
    {
        AwaitAnswers();
        var account = host.World?.Look() ?? throw Fault("The game has no account on servers of its own.");
        var (login, my, ranking) = (host.World.LookAtLogin(), Director.my!, Director.ranking);
        CompareWithServer(Belongings.Of(account, login), Belongings.Of(my));
        var letters = my.postboxInfos.Where(letter => letter.expireTime > NetTimer.Now).Select(letter => letter.idx).ToList();
        CompareWithServer( // which letters have come since the list was loaded the game cannot know
            Belongings.Letters(account.PostAt(NetTimer.Now).Select(letter => letter.Uid).Intersect(letters)),
            Belongings.Letters(letters));
        if (!IsInTown || Director.FindScene(OrvoC.Scenes.Town) is not TownScene { isRunning: true })
            return;
        CompareWithServer(Belongings.Goals(account), Belongings.Goals(Director.userEvent)); // the town has asked for them by now
        if (ranking.isValidRound && ranking.secondsOfRound > 0)
            CompareWithServer(Belongings.Round(login.roundInfo), Belongings.Round(ranking.roundInfo));
        if (!Town.isMapEditMode && Director.selection is null)
            CompareWithServer(Belongings.Standing(account), Belongings.Standing(Town));
    }

    void CompareWithServer(string theirs, string ours) => Compare("The server", theirs, ours);

    /// <summary>Compares what stands on the island with what stood there when the program last ended.</summary>
    public void ExpectSameTown() =>
        Compare("The last run", remembered ?? throw Fault("No town was left before."), Belongings.Seen(Town));

    void RememberTown() => remembered = Director.initialized && Town.isLoaded ? Belongings.Seen(Town) : null;

    void Compare(string other, string theirs, string ours)
    {
        string[] there = theirs.Split('\n'), here = ours.Split('\n');
        if (theirs != ours)
            throw Fault($"{other} has: {Only(there, here)}. The game has: {Only(here, there)}.");

        static string Only(string[] these, string[] those) => string.Join("; ", these.Except(those));
    }

    TownSupervisor.BuildingController FindBuilding(string name, int number) =>
        (IsInTown ? Town.buildingCtrls : []).Where(ctrl => ctrl.info.data.sid == name).ElementAtOrDefault(number - 1)
        ?? throw Fault($"There is no {name} {number}.");

    /// <summary>A point of the window at which the pointer hits a thing. If there is none, the view is dragged there.</summary>
    Vector2 Reach(SceneObject thing)
    {
        for (int tries = 0; tries < 4; tries++)
        {
            WaitUntil(() => !Director.cam.translate, Patience, () => "The camera does not come to rest.");
            if (sight.FindPress(thing, Director.cam.ctrl.main) is { } point)
                return FromTop(point);
            DragToMiddle(ToWindow(thing.Position));
        }
        throw Fault($"{thing.Name} cannot be reached.");
    }

    /// <summary>Drags the view so that a point of the window, or beyond it, comes nearer to its middle.</summary>
    public void DragToMiddle(Vector2 point)
    {
        var way = Vector2.Clamp(WindowSize / 2 - point, -WindowSize / 4, WindowSize / 4);
        Drag(WindowSize / 2 - way / 2, WindowSize / 2 + way / 2);
        Sleep(1);
    }

    /// <summary>The point of the window at which a place of the world is seen, from its upper left.</summary>
    public Vector2 ToWindow(Vector3 place) => FromTop(sight.ToScreen(Director.cam.ctrl.main, place));

    Vector2 FromTop(Vector2 point) => point with { Y = WindowSize.Y - point.Y };

    bool TryTick(string name) => FindElement(name) is { } box && box.Get<Toggle>() is { On: false } && TryClick(box);

    bool TryClick(SceneObject? element)
    {
        string reason = "";
        if (Aim(element, ref reason) is not { } point)
            return false;
        Click(point);
        return true;
    }
}
