using System.Diagnostics;
using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Orvo.Game;
using Orvo.LocalWorld;
using Orvo.Runtime;

namespace Orvo.Piloting;

/// <summary>
/// Drives the whole program like a person: finds things by what can be read on the screen or by an element's name, and does
/// only what a person could. Game time is pretended, so it goes as fast as the machine allows, and draws only for pictures.
/// </summary>
public sealed partial class Pilot
{
    /// <summary>Seconds for which the pilot looks for something that is about to appear.</summary>
    const double Patience = 3;

    /// <summary>The least limit in seconds for whatever must happen in real time, where a busy machine may need long.</summary>
    const double SlowMachine = 60;

    /// <summary>Seconds for requests that follow one another, as when forty letters are taken on a slow line.</summary>
    const double LongestChain = 200;

    /// <summary>Real seconds in which no game time passes, after which the program counts as hung.</summary>
    const double LongestStandstill = 60;

    /// <summary>
    /// Real seconds that an answer may take. A login first has the raids of the absence fought, which takes long on a busy
    /// machine.
    /// </summary>
    const double LongestAnswer = 50;

    /// <summary>Real seconds for which an answer may take if the servers were told not to answer.</summary>
    const double LongestSilence = 10;

    GameHost host;
    Sight sight;
    Vector2 hand;

    /// <param name="host">The program, with a pretended clock.</param>
    /// <param name="folder">The folder of the pictures.</param>
    public Pilot(GameHost host, string folder = "")
    {
        Folder = folder;
        TakeOver(host);
    }

    public string Folder { get; }

    /// <summary>Makes the current step fail, from any thread.</summary>
    public CancellationToken Stop { get; init; }

    /// <summary>
    /// Whether the program runs on the system's clock. Then a busy machine can make any frame, and any answer, take seconds.
    /// </summary>
    bool IsRealTime => host.Stage.Clock is not PretendedClock;

    /// <summary>The running program: another one after a restart.</summary>
    public GameHost Host => host;

    /// <summary>All texts that can be read on the screen now.</summary>
    public string Describe() => sight.Describe();

    /// <summary>All controls that a click would reach now, each with a point of the window for it.</summary>
    public List<(SceneObject Control, Vector2 Point)> FindControls()
    {
        List<(SceneObject, Vector2)> found = [];
        foreach (var control in host.Stage.Roots.SelectMany(root => root.GetAllInChildren<Selectable>()))
        {
            if (control.Object.IsActiveInHierarchy && control.IsUsable && sight.FindPress(control.Object, out _) is { } point)
                found.Add((control.Object, FromTop(point)));
        }
        return found;
    }

    public bool CanClick(string text) => sight.Find(text) is { } found && sight.FindPress(found.Object, out _) is not null;

    public void WaitFor(string text, double seconds = 10) =>
        WaitUntil(() => sight.Find(text) is not null, seconds, () => $"After {seconds} s there is no \"{text}\" yet.");

    public void Expect(string text)
    {
        if (sight.Find(text) is null)
            throw Fault($"There is no \"{text}\".");
    }

    public void ExpectNot(string text)
    {
        if (sight.Find(text) is not null)
            throw Fault($"There is \"{text}\".");
    }

    public void ExpectState(string name, string state)
    {
        var control = FindElement(name) ?? throw Fault($"There is no {name}.");
        string found = control.Get<Toggle>() is { } toggle ? toggle.On ? "on" : "off" : $"{control.Get<Slider>()?.Value}";
        if (found != state)
            throw Fault($"{name} is \"{found}\".");
    }

    /// <summary>Opens a page directly, which no player could: for looking at pages to which no button leads.</summary>
    public void OpenPage(string name)
    {
        if (!PageSamples.Open(name))
            throw Fault($"There is no page {name}.");
        Sleep(0.5);
    }

    /// <summary>Clicks the control that shows a text.</summary>
    public void Click(string text) => Click(() => sight.Find(text)?.Object, $"\"{text}\"");

    /// <summary>Clicks the control that has an element's name.</summary>
    public void ClickElement(string name) => Click(() => FindElement(name), name);

    /// <summary>Clicks at a point of the window, from its upper left.</summary>
    public void Click(Vector2 point)
    {
        if (IsRealTime)
        {
            // The press and the release come in the next frame, which takes its input first: a frame later, a page that slides in
            // may be anywhere.
            AwaitDoubleClickEnd(hand = point);
            host.Take(new InputEvent(InputKind.PointerMoved, hand));
            host.Take(new InputEvent(InputKind.PointerPressed, hand));
        }
        else
        {
            Move(point);
            Press();
        }
        Feed(new InputEvent(InputKind.PointerReleased, hand));
    }

    /// <summary>Clicks twice, as quickly as a hand does. The program may drop the second click.</summary>
    public void DoubleClick(Vector2 point) => DoubleClick(point, point);

    /// <summary>Clicks at a point, presses there at once again, and releases at another one.</summary>
    public void DoubleClick(Vector2 point, Vector2 to)
    {
        const double pause = 0.1;
        Click(point);
        Sleep(pause);
        Feed(new InputEvent(InputKind.PointerPressed, hand));
        Drop(to);
    }

    /// <summary>Clicks once more at the same point, whatever is there now.</summary>
    public void ClickAgain() => Click(hand);

    void Press()
    {
        AwaitDoubleClickEnd(hand);
        Feed(new InputEvent(InputKind.PointerPressed, hand));
    }

    /// <summary>Waits until a press at this point would no longer be dropped as the second half of a double click.</summary>
    void AwaitDoubleClickEnd(Vector2 point)
    {
        while (host.Stage.Parts.Get<Input>().WouldDropPress(FromTop(point)))
            Sleep(0.05);
    }

    /// <summary>
    /// The point at which to click an element, or null. In real time it is also null while the press would be dropped as a double
    /// click: the control may move during the wait.
    /// </summary>
    Vector2? Aim(SceneObject? element, ref string reason) =>
        element is not null && sight.FindPress(element, out reason) is { } point
        && !(IsRealTime && host.Stage.Parts.Get<Input>().WouldDropPress(point)) ? FromTop(point) : null;

    /// <summary>Types into the field that was clicked.</summary>
    public void Type(string text)
    {
        if (host.Stage.Parts.Get<Pointers>().Selected?.Get<ITakesKeys>() is null)
            throw Fault("Nothing takes text here.");
        foreach (var letter in text.EnumerateRunes())
            Feed(new InputEvent(InputKind.Typed) { Text = letter.ToString() });
    }

    public void Press(Key key)
    {
        Feed(new InputEvent(InputKind.KeyPressed) { Key = key });
        Feed(new InputEvent(InputKind.KeyReleased) { Key = key });
    }

    /// <summary>Presses at one point and releases at another.</summary>
    public void Drag(Vector2 from, Vector2 to)
    {
        Move(from);
        Press();
        Drop(to);
    }

    void Drop(Vector2 to)
    {
        const int moves = 12;
        var from = hand;
        for (int i = 1; i <= moves && to != from; i++)
            Move(Vector2.Lerp(from, to, i / (float)moves));
        Feed(new InputEvent(InputKind.PointerReleased, hand));
    }

    /// <summary>Has pictures drawn as a graphics card draws them, however long the processor takes for that.</summary>
    public void DrawFinely() => Stage.Current.Parts.Get<ScenePicture>().Renderer?.Quality = Quality.Full;

    public void SetMinimised(bool isMinimised) => Feed(new InputEvent(isMinimised ? InputKind.Hidden : InputKind.Shown));

    /// <summary>Checks the window's title, if the program has a window.</summary>
    public void ExpectTitle(string title)
    {
        if (host.Window is { } window && window.Title != title)
            throw Fault($"The window is called \"{window.Title}\".");
    }

    /// <summary>Turns the wheel where the pointer is; up is positive.</summary>
    public void Wheel(float turns) => Feed(new InputEvent(InputKind.Wheel, hand) { Wheel = turns });

    /// <summary>Sets the least number of seconds that a new request takes.</summary>
    public void SetLag(float seconds) => host.Stage.Parts.Get<Network>().Lag = seconds;

    /// <summary>Lets game time pass. Afterwards all requests that were under way are answered.</summary>
    public void Sleep(double seconds)
    {
        double until = host.Stage.Clock.RealTime + seconds;
        WaitUntil(() => host.Stage.Clock.RealTime >= until - 1e-6, seconds + 1, () => "Time stands still.");
        if (IsRealTime && Director.initialized)
            AwaitAnswers();
    }

    /// <summary>Changes the conditions of the game's own servers, and gives them orders.</summary>
    public void SetWorld(Conditions? conditions, params string[] orders)
    {
        if (host.World is null)
            RunFrame(); // the servers start with the first frame
        var world = host.World ?? throw Fault("The game has no servers of its own.");
        if (conditions is not null)
        {
            world.Conditions.Now = conditions;
            bool isSilent = conditions.Line == LineState.Silent || conditions.Downloads == LineState.Silent;
            AllowForAnswers(isSilent ? LongestSilence : LongestAnswer);
        }
        if (orders.Length > 0)
            world.Order(orders);
        NetTimer.Update(); // after a skip, the next frame's requests would otherwise carry the old time
    }

    /// <summary>Closes the window, and starts the program again after some time.</summary>
    public void Restart(TimeSpan away)
    {
        RememberTown();
        var settings = host.Settings with { Date = host.Stage.Clock.UtcNow + away };
        var listener = host.Stage.Log.Listener;
        host.Dispose();
        TakeOver(new GameHost(settings));
        host.Stage.Log.Listener = listener;
    }

    [MemberNotNull(nameof(host), nameof(sight))]
    void TakeOver(GameHost started)
    {
        (host, sight) = (started, new Sight(started.Stage));
        host.IsDrawing = false;
        AllowForAnswers(LongestAnswer);
    }

    /// <summary>
    /// Sets the real seconds for which a pretended clock waits for an answer. After them it runs on, and the request times out at
    /// once.
    /// </summary>
    void AllowForAnswers(double seconds) => host.Stage.Parts.Get<OutsideWork>().Patience = TimeSpan.FromSeconds(seconds);

    /// <summary>Fails unless the program has ended itself. No step can follow.</summary>
    public void ExpectEnd()
    {
        if (host.IsRunning)
            throw Fault("The program still runs.");
    }

    /// <summary>Saves a picture of what a person sees now, if the program draws.</summary>
    public void SavePicture(string file)
    {
        if (host.Window is null)
            return;
        string path = Path.Combine(Folder, file);
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        File.WriteAllBytes(path, Png.Write(host.TakePicture(), opaque: true));
    }

    void Click(Func<SceneObject?> find, string what)
    {
        string reason = "it is not there";
        Vector2? place = null;
        WaitUntil(() => (place = Aim(find(), ref reason)) is not null, Patience, () => $"{what} cannot be clicked: {reason}.");
        Click(place!.Value);
    }

    /// <summary>
    /// Finds an element by its name. Closed pages keep their elements, so one that can be pressed goes before all others of its
    /// name.
    /// </summary>
    SceneObject? FindElement(string name)
    {
        var named = FindElements(name, [.. host.Stage.Roots]);
        return named.Find(element => sight.FindPress(element, out _) is not null) ?? named.FirstOrDefault();
    }

    /// <summary>All active elements of a name, in these objects and below them.</summary>
    static List<SceneObject> FindElements(string name, params SceneObject[] places)
    {
        List<SceneObject> named = [];
        Array.ForEach(places, Collect);
        return named;

        void Collect(SceneObject at)
        {
            if (!at.IsActiveInHierarchy)
                return;
            if (at.Name == name)
                named.Add(at);
            foreach (var child in at.Children)
                Collect(child);
        }
    }

    /// <summary>Moves the pointer to a point without pressing anything.</summary>
    public void Move(Vector2 point)
    {
        hand = point;
        Feed(new InputEvent(InputKind.PointerMoved, hand));
    }

    /// <summary>Feeds one input event to the program and lets it react.</summary>
    void Feed(in InputEvent e)
    {
        host.Take(e);
        RunFrame();
    }

    void WaitUntil(Func<bool> isReached, double seconds, Func<string> fault)
    {
        var clock = host.Stage.Clock;
        double limit = IsRealTime ? double.Max(seconds, SlowMachine) : seconds;
        double until = clock.RealTime + limit, last = clock.RealTime;
        long since = Stopwatch.GetTimestamp();
        while (!isReached())
        {
            if (clock.RealTime >= until)
                throw Fault(fault());
            RunFrame();
            if (clock.RealTime > last)
                (last, since) = (clock.RealTime, Stopwatch.GetTimestamp());
            else if (Stopwatch.GetElapsedTime(since).TotalSeconds > LongestStandstill)
                throw Fault("The program waits for something outside that does not come.");
        }
    }

    void RunFrame()
    {
        if (!host.IsRunning)
            throw Fault("The program has ended.");
        if (Stop.IsCancellationRequested)
            throw Fault("The pilot was stopped.");
        if (IsRealTime)
            Thread.Sleep(10); // nothing is drawn, so nothing else keeps the frames from taking a whole core
        host.RunFrame();
    }

    PilotException Fault(string what) => new($"{what} {Describe()}");
}
