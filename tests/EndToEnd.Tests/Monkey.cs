using System.Collections.Concurrent;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.RESULT_CODE;
using static Orvo.Game.TutorialSupervisor;

namespace Orvo.EndToEnd.Tests;

/// <summary>
/// A player who does random things that the game offers. Nothing may be logged meanwhile, the server may refuse nothing that the
/// game could have known, the town must stay within reach, and there the game must agree with the account.
/// </summary>
sealed partial class Monkey : IDisposable
{
    /// <summary>
    /// The orders that make an account. The seed picks one of them, the language, and how late the answers come.
    /// </summary>
    static readonly string[] accounts =
    [
        "",
        "town=Dagny gems=3000 stages=12 raid=Bo item=202:3 item=211:2 item=221:2 item=222 letters=40 pennants=950"
            + " guild=own applicant",
        "gems=20000 gold=900 wood=900",
        "town=Yuna gems=60 fuel=20 stages=3 attended=5 sections=5 pennants=2500 guild=Puffins guildpoints=700"
            + " tier=590 round=5000:5 passpoints=150",
        "town=Nerea gems=50000 stages=60 pass coins=5000 raid=Rin " + Parts,
    ];

    /// <summary>The refusals that no client can foresee.</summary>
    static readonly RESULT_CODE[] fairRefusals = [NOT_FOUND_MATCHING, TARGET_IN_BARRIER, DUP_NICK, NO_ACCOUNT];

    static readonly string[] badNews = ["DIFFDATA", "TIMECHANGE", "DISCONNECT", "CONNECTERROR", "DATAERROR"];

    /// <summary>The number of actions after which the game must agree with the account.</summary>
    const int DeedsBetweenChecks = 12;

    readonly int seed;
    readonly Random chance;
    readonly Pilot pilot;
    readonly ConcurrentQueue<string> faults = [];
    readonly List<string> diary = [];
    int deedsUntilCheck = DeedsBetweenChecks;

    /// <param name="seed">Decides all that the monkey does.</param>
    /// <param name="folder">The folder of the game's data, and of the files that describe a fault.</param>
    public Monkey(int seed, string folder)
    {
        (this.seed, chance) = (seed, new Random(seed));
        var host = new GameHost(new HostSettings
        {
            Screen = Screen.HiddenOrNone, DataFolder = Path.Combine(folder, "data"), IsPretended = true, Begin = Begin,
            Language = seed % 2 == 0 ? "Korean" : "English",
            Country = seed % 2 == 0 ? "KR" : null, // there the terms must be agreed to
        });
        bool hasHangul = Text.HasHangul; // the build fetches the font by npm
        host.Stage.Log.Listener = line =>
        {
            if (hasHangul || !line.StartsWith("The program's fonts lack"))
                faults.Enqueue(line);
        };
        pilot = new Pilot(host, folder);
    }

    /// <summary>
    /// The most seconds by which answers are late. With immediate answers nobody could do anything between a request and its
    /// answer.
    /// </summary>
    float LongestLag => seed % 3 * 2;

    /// <summary>Whether a request has no answer yet, or the game is between two of them.</summary>
    static bool IsBusy => Kernel.net.isSending || Packet.IsQueued || SystemUI.isWaiting;

    /// <summary>
    /// Whether the game must agree with the account now. It asks for some things only when the town runs, a battle brings nothing
    /// before its end, the layout editor tries things out, and two lessons lend a scanner.
    /// </summary>
    static bool IsComparable => Director.initialized && !Director.sceneChanging
        && Director.tutorial.tutorialUseStepId is not (TutorialStep.NewStep5 or TutorialStep.NewStep6)
        && (Director.curSceneKey == OrvoC.Scenes.World
            || IsTownRunning && !Director.town.isMapEditMode && !Director.ui.hasAnnouncement);

    static bool IsTownRunning => Pilot.IsInTown && Director.FindScene(OrvoC.Scenes.Town) is TownScene { isRunning: true };

    static bool IsHome => IsTownRunning && !Director.ui.hasPopup && !SystemUI.HasMessages && Director.selection is null
        && !Director.town.isMapEditMode;

    /// <summary>The names of the pages that have been open.</summary>
    public HashSet<string> SeenPages { get; } = [];

    /// <summary>
    /// Plays for so many actions. The result is null if all went well; else it describes the fault and the actions before it.
    /// </summary>
    public string? Play(int deeds) => Watch(() =>
    {
        string[] orders = accounts[seed % accounts.Length].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        pilot.SetWorld(null, [$"luck={seed}", .. orders]);
        pilot.Enter();
        ChangeHobby();
        for (int i = 0; i < deeds; i++)
            Do(Choose());
    });

    public void Dispose() => pilot.Host.Dispose();

    /// <summary>Plays, goes home, and returns what went wrong on the way.</summary>
    string? Watch(Action play)
    {
        try
        {
            play();
            Do(GoHome);
            return null;
        }
        catch (PilotException fault)
        {
            File.WriteAllLines(Path.Combine(pilot.Folder, "diary.txt"), diary);
            if (pilot.Host.IsRunning)
                pilot.SavePicture("failed.png");
            return string.Join('\n', [.. diary.TakeLast(12), faults.FirstOrDefault() ?? fault.Message, pilot.Folder]);
        }
    }

    void Begin(GameHost host)
    {
        ((PretendedClock)host.Stage.Clock).FrameLength = 1 / 30.0; // enough to play by, and half the work
        FirstScene.Begin(host);
        new SceneObject("Lookout").Add(new Lookout(SeenPages));
        host.World!.Refused += (path, code, where) =>
        {
            if (!fairRefusals.Contains(code) && !IsFairOfGuild(code) && !IsFairOfWar(path, code))
                faults.Enqueue($"The server refuses {path} with {code}.\n{where}");
        };
    }

    /// <summary>Notes the open pages in every frame: some come and go within one deed.</summary>
    sealed class Lookout(HashSet<string> seen) : Component
    {
        protected override void OnEachFrame()
        {
            if (!Director.initialized)
                return;
            seen.UnionWith(UIElementData.All.Select(page => page.templateName).Where(Director.ui.IsShow));
            if (Director.curSceneKey == OrvoC.Scenes.Title && SystemUI.canvas.Object.GetInChildren<UISys_Terms>()?.isShow == true)
                seen.Add("ui_terms");
        }
    }

    void Do(Action deed)
    {
        pilot.SetLag(chance.Next(4) == 0 ? LongestLag * chance.NextSingle() : 0);
        try
        {
            deed();
            pilot.Sleep(Pick(0.02, 0.1, 0.3, 0.3, 0.5, 0.5)); // some hands are faster than any page's motion
        }
        catch (PilotException) when (!pilot.Host.IsRunning)
        {
            Restart(); // it has asked the game to quit
        }
        if (Array.Find(badNews, news => SystemUI.HasMessage($"SYSTEMPOPUP_TITLE_{news}")) is { } told)
            faults.Enqueue($"The player is told {told}.");
        if (Director.initialized && Director.battle.replayStrayedAt is { } step)
            faults.Enqueue($"The replay strays from its record at step {step}.");
        if (faults.TryPeek(out string? first))
            throw new PilotException(first);
        if (--deedsUntilCheck <= 0 && IsComparable)
            Compare();
    }

    /// <summary>
    /// Compares the game with the account. The guild is asked for first: other members accept and exclude players, the chat tells
    /// of it, and the game asks when the player is free. The result is false if nothing could be compared after all, because an
    /// answer that came meanwhile has begun the next lesson.
    /// </summary>
    bool Compare()
    {
        Note("compares");
        pilot.Listen();
        pilot.AwaitAnswers();
        Director.guild.ResolveDoubt();
        Director.guild.CheckMembership();
        pilot.AwaitAnswers();
        if (!IsComparable)
            return false;
        deedsUntilCheck = DeedsBetweenChecks;
        pilot.ExpectAgreement();
        return true;
    }

    /// <summary>
    /// Goes back to the town, mostly by the back key. The monkey presses nothing in a message of the system: to quit is no way
    /// home.
    /// </summary>
    void GoHome()
    {
        Note("goes home");
        for (int tries = 0; !(StaysHome() && Compare()); tries++)
        {
            if (tries == 200)
                throw new PilotException($"The town cannot be reached. {pilot.Describe()}");
            if (Pilot.IsInLesson) // the last press has begun one, and it takes no back key
                pilot.FollowLessons();
            if (!SystemUI.HasMessages)
                pilot.ReadStoryIfAny();
            if (!SystemUI.HasMessages && Pilot.IsInTown)
                pilot.TakeGifts();
            if (IsIslandFree && Director.selection is not null && chance.Next(2) == 0)
                LetGo();
            else if (SystemUI.HasMessages || tries < 6 || chance.Next(3) > 0)
                Escape();
            else if (Director.curSceneKey == OrvoC.Scenes.Title)
                pilot.SignIn();
            else
                Press();
            pilot.Sleep(Director.battle.isPlaying ? 3 : 0.6);
        }
    }

    /// <summary>Whether the monkey is back in the town for good: an offer or a notice may still open by itself.</summary>
    bool StaysHome()
    {
        if (!IsHome || !pilot.CanClick(LocalHelper.GetText("COMMON_BATTLESTART")))
            return false;
        AwaitCalm();
        return IsHome;
    }

    /// <summary>
    /// Clears the selection. A building that is being bought has buttons of its own; anything else is left by a tap beside it.
    /// </summary>
    void LetGo()
    {
        if (Director.selection is BuildingActor building)
            pilot.DragToMiddle(pilot.ToWindow(building.Object.Position));
        var own = pilot.FindControls().FindAll(found => found.Control.Path.Contains("ui_3buildSelect"));
        Tap(own.Count > 0 ? Pick(own).Point : Anywhere(), "to let go");
    }

    /// <summary>
    /// Waits until all requests are answered, and what flies to the counters has arrived. An answer may bring the next request,
    /// as in "Take all". The monkey gives up after a minute: a store that asks for a payment waits for ever.
    /// </summary>
    void AwaitCalm()
    {
        for (int tries = 0; tries == 0 || IsBusy && tries < 20; tries++)
        {
            pilot.AwaitAnswers();
            pilot.Sleep(3);
        }
    }

    T Pick<T>(params IReadOnlyList<T> choices) => choices[chance.Next(choices.Count)];

    void Note(string deed) => diary.Add($"{pilot.Host.Stage.Clock.UtcNow:dd HH:mm:ss.f} {Director.curSceneKey}: {deed}");
}
