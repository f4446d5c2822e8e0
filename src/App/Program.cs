/*
 * Reads the command line and then does one of three things: prints the help, runs only the
 * servers, or builds a GameHost, sets up its pretend services and runs it. Signals cancel one
 * shared token, which both the servers and the game watch, so that either can end in an orderly
 * way. The exit code is 0 after a normal end and 1 after an exception, which the handlers at the
 * end turn into a message.
 */
using System.Runtime.InteropServices;
using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

// An option listed here must also stand in one of the two lists given to Arguments below.
const string help = """
    Orvo: a town on an island of your own.

      --size 1600x900     the window's size at the start, in pixels of a screen at 100 %: at 200 % it gets twice as many.
                          It is 1280x720 without this, and never larger than the screen has room for
      --full-screen       fill the screen; F11 and Alt+Enter change it later
      --language Korean   English or Korean; else the one that was chosen last, or the system's
      --country KR        the player's country; in Korea the game first asks to agree to its terms
      --zone Asia/Seoul   the time zone in which dates are shown
      --phone             run as on a phone: the left button is one finger, the right one two that pinch
      --data FOLDER       keep everything in this folder instead of the user's own
      --server HOST:PORT  play on servers elsewhere instead of those within the program
      --serve             run only the servers, for others on this machine; prints their HOST:PORT
      --google NAME       Google knows the player, by this name; also: --facebook NAME
      --typed-accounts    for developers: play under any id that is typed
      --market one        sell through the second store, which pretends like the first
      --store late        how the pretend store behaves: asks, late, refuses, dies, closed
      --ads empty         and the pretend advertiser: plays, empty, breaks
      --intro             a new account sees the film before its first step
      --dev               for developers: a test panel and editors in the town, and a console on Tab
      --battle Crater_4   a battle against an island, or the replay of a .rep file, in place of the game;
                          --hq 5 is the attacker's town, --deck Riflemen:3,Rocket,RainSkill its cards
      --frames 100        end after so many frames: for measuring
      --help              this list
    """;

// Comes before anything is written, so that the help and early faults can reach the console too.
ParentConsole.Attach();

// SIGTERM, SIGINT and SIGHUP end the program as closing the window does. A second signal ends it at once.
using var closing = new CancellationTokenSource();
using PosixSignalRegistration terminated = EndOn(PosixSignal.SIGTERM), interrupted = EndOn(PosixSignal.SIGINT),
    hungUp = EndOn(PosixSignal.SIGHUP);

try
{
    // The first list names the options that are followed by a value, the second those that stand
    // alone.
    var arguments = new Arguments(
        args,
        [
            "size", "language", "country", "zone", "data", "server", "google", "facebook", "market", "store", "ads",
            "frames", "battle", "hq", "deck",
        ],
        ["full-screen", "phone", "typed-accounts", "intro", "dev", "serve", "help"]);
    if (arguments.Words.Count > 0)
        throw new UsageException($"\"{arguments.Words[0]}\" is no option.");
    if (arguments.Has("help"))
    {
        Console.WriteLine(help);
        return 0;
    }
    // Read before the choice of mode, because the servers and the game both keep their data there.
    string data = arguments.Text("data") ?? HostSettings.OwnFolder;
    if (arguments.Has("serve"))
        return Serving.Run(data, arguments.Has("typed-accounts"), closing.Token);
    var (width, height) = arguments.Size("size");
    // The host is disposed when the try block is left, which is before a handler below shows its
    // message.
    using var host = new GameHost(new HostSettings
    {
        Width = width,
        Height = height,
        IsFullScreen = arguments.Has("full-screen"),
        IsPhone = arguments.Has("phone"),
        ShowsIntro = arguments.Has("intro"),
        HasTools = arguments.Has("dev"),
        Language = arguments.Text("language"),
        Country = arguments.Text("country"),
        Zone = arguments.Zone("zone"),
        Market = arguments.Choice<StoreMarket>("market"),
        DataFolder = data,
        Server = arguments.Text("server"),
        Begin = arguments.Text("battle") is { } battle
            ? FirstScene.BeginBattle(battle, (int)arguments.Number("hq", 5), arguments.Text("deck"))
            : FirstScene.Begin,
    });
    // These settings are made once the host exists and before Run begins the frames.
    var services = GameContext.Of<SignInServices>();
    services.Google.Identity = arguments.Text("google");
    services.Facebook.Identity = arguments.Text("facebook");
    services.TakesTypedIds = arguments.Has("typed-accounts");
    GameContext.Of<StoreSettings>().Manner = arguments.Choice<StoreManner>("store");
    GameContext.Of<AdSettings>().Manner = arguments.Choice<AdManner>("ads");
    // The host asks the delegate whether to stop, so a signal leads to a normal return from Run
    // and the host is still disposed.
    host.Run((long)arguments.Number("frames", long.MaxValue), () => closing.IsCancellationRequested);
    // A failure kept by the stage is thrown here to reach the general handler below, which shows
    // its message and returns 1.
    return host.Stage.Failure is { } failure
        ? throw new StartException($"Orvo cannot start: {failure.Message} Installing it anew may help.")
        : 0;
}
catch (UsageException fault)
{
    // A mistake in the command line is answered on the console alone, without a window.
    Console.Error.WriteLine($"{fault.Message} Try --help.");
    return 1;
}
catch (Exception fault)
{
    // For a foreseen fault the message is enough. Any other is written to the console in full,
    // with its stack trace, while the window shows only its message.
    bool isForeseen = fault is StartException or NoWindowException;
    Console.Error.WriteLine(isForeseen ? fault.Message : fault);
    Window.Tell("Orvo", isForeseen ? fault.Message : $"Orvo cannot go on: {fault.Message}");
    return 1;
}

PosixSignalRegistration EndOn(PosixSignal signal) => PosixSignalRegistration.Create(signal, asked =>
{
    // Cancel = true keeps the runtime from ending the process. The token must be read before it is
    // cancelled: at the first signal it is still clear, so the program lives on to wind down; at
    // the second it is set, so Cancel is false and the signal takes its usual effect.
    asked.Cancel = !closing.IsCancellationRequested;
    closing.Cancel();
});
