using Orvo.App;
using Orvo.Game;
using Orvo.Runtime;

const string help = """
    Orvo: a town on an island of your own.

      --size 1600x900     the window's size at the start
      --full-screen       fill the screen; F11 and Alt+Enter change it later
      --language Korean   English or Korean; else the one that was chosen last, or the system's
      --country KR        the player's country; in Korea the game first asks to agree to its terms
      --phone             run as on a phone: the left button is one finger, the right one two that pinch
      --data FOLDER       keep everything in this folder instead of the user's own
      --server HOST:PORT  play on servers elsewhere instead of those within the program
      --google NAME       Google knows the player, by this name; also: --facebook NAME
      --typed-accounts    for developers: play under any id that is typed
      --workshop          an island and pages to try things on, in place of the game
      --frames 100        end after so many frames: for measuring
      --help              this list
    """;

try
{
    var arguments = new Arguments(
        args, ["size", "language", "country", "data", "server", "google", "facebook", "frames"],
        ["full-screen", "phone", "typed-accounts", "workshop", "help"]);
    if (arguments.Words.Count > 0)
        throw new UsageException($"\"{arguments.Words[0]}\" is no option.");
    if (arguments.Has("help"))
    {
        Console.WriteLine(help);
        return 0;
    }
    var (width, height) = arguments.Size("size");
    using var host = new GameHost(new HostSettings
    {
        Width = width,
        Height = height,
        IsFullScreen = arguments.Has("full-screen"),
        IsPhone = arguments.Has("phone"),
        Language = arguments.Text("language"),
        Country = arguments.Text("country"),
        DataFolder = arguments.Text("data") ?? HostSettings.OwnFolder,
        Server = arguments.Text("server"),
        Begin = arguments.Has("workshop") ? FirstScene.BeginWorkshop : FirstScene.Begin,
    });
    var services = GameContext.Of<SignInServices>();
    services.Google.Identity = arguments.Text("google");
    services.Facebook.Identity = arguments.Text("facebook");
    services.TakesTypedIds = arguments.Has("typed-accounts");
    host.Run((long)arguments.Number("frames", long.MaxValue));
    return 0;
}
catch (UsageException fault)
{
    Console.Error.WriteLine($"{fault.Message} Try --help.");
    return 1;
}
catch (NoWindowException fault)
{
    Console.Error.WriteLine(fault.Message);
    return 1;
}
