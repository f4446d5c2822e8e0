using System.Globalization;
using Orvo.Game;
using Orvo.LocalWorld;

namespace Orvo.Piloting;

/// <summary>
/// A text with one step a line, done one after the other by a <see cref="Pilot"/>:
/// <code>
/// fresh                        an empty data folder; without it, the one of the last walk
/// window 1280 720              before the program starts; also: language Korean; country KR; dev; intro; controls
/// server 127.0.0.1:40001       also before: plays on a world that was started with --serve, in real time
/// wait "Guest" 20              until something readable shows this text, at most 20 s of game time
/// click "Guest"                or click _signGuest, by element name; or click 640 360
/// type "Port Amber"            key escape        drag 640 360 400 300        wheel -3
/// world service=maintenance    how the game's own servers work from now on
/// open ui_credit               a page by its name, also one to which no button leads
/// sleep 2                      game time
/// expect "Ver 0.5.0"           expect-not "Loading"
/// is tgl_graphicLow on         how a toggle or a slider stands: on, off, or a number
/// minimise                     restore        title "Orvo": what the window is called
/// picture sign-up.png          ended: the program has ended itself
/// </code>
/// The steps that play in the town stand in <c>Walk.Town.cs</c>, those of a battle in <c>Walk.Battle.cs</c>.
/// </summary>
public sealed partial class Walk
{
    readonly List<Step> steps = [];
    readonly string name;
    Action<GameHost> begin = FirstScene.Begin;
    bool hasTools, showsIntro;
    StoreMarket market;

    /// <summary>
    /// The first exception that the program has logged. The program carries on after an exception, but a walk fails.
    /// </summary>
    string? thrown;

    sealed record Step(int Line, string Text, Action<Pilot> Do);

    /// <summary>A word of a line, and whether it stood in quotes.</summary>
    readonly record struct Word(string Text, bool IsQuoted);

    /// <exception cref="UsageException">A line is not a valid step; the message says which.</exception>
    public Walk(string name, string text)
    {
        this.name = name;
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            var words = Split(line, number);
            if (words.Count > 0)
                Add(number, line.Trim(), words);
        }
    }

    public static Walk Read(string file) =>
        File.Exists(file) ? new Walk(file, File.ReadAllText(file)) : throw new UsageException($"There is no walk {file}.");

    public bool IsFresh { get; private set; }
    public (int Width, int Height)? Window { get; private set; }
    public string? Language { get; private set; }
    public string? Country { get; private set; }

    /// <summary>
    /// The address of a world that runs with "--serve". Its time cannot be pretended, so the walk runs in real time.
    /// </summary>
    public string? Server { get; private set; }

    /// <summary>
    /// Starts the program and does all steps. Its pictures and its data lie in the folder. The result is null if all went well;
    /// else it names the line that failed, what was on the screen, and where to see it.
    /// </summary>
    /// <param name="folder">The folder.</param>
    /// <param name="stop">Makes the current step fail.</param>
    /// <param name="needsPictures">Whether to fail on a machine that cannot draw them. Else they are left out there.</param>
    public string? Run(string folder, CancellationToken stop = default, bool needsPictures = false)
    {
        string data = Path.Combine(folder, "data");
        if (IsFresh && Directory.Exists(data))
            Directory.Delete(data, recursive: true);
        var (width, height) = Window ?? (1280, 720);
        var host = new GameHost(new HostSettings
        {
            Screen = needsPictures ? Screen.Hidden : Screen.HiddenOrNone,
            Width = width,
            Height = height,
            Language = Language,
            Country = Country,
            Market = market,
            DataFolder = data,
            HasTools = hasTools,
            ShowsIntro = showsIntro,
            Server = Server,
            IsPretended = Server is null,
            Begin = begin,
        });
        var pilot = new Pilot(host, folder) { Stop = stop };
        host.Stage.Log.Listener = line =>
        {
            Console.Error.WriteLine(line);
            if (line.Contains("Exception: "))
                thrown ??= line;
        };
        try
        {
            if (Follow(pilot) is not { } fault)
                return null;
            if (pilot.Host.Window is null)
                return fault;
            pilot.SavePicture("failed.png");
            return $"{fault}\n  {Path.Combine(folder, "failed.png")}";
        }
        finally
        {
            pilot.Host.Dispose();
        }
    }

    /// <summary>
    /// Does all steps. The result is null if each could be done; else it names the one that could not, and the reason.
    /// </summary>
    public string? Follow(Pilot pilot)
    {
        foreach (var step in steps)
        {
            try
            {
                step.Do(pilot);
                if (thrown is not null)
                    throw new PilotException(thrown);
            }
            catch (PilotException fault)
            {
                return $"{name}:{step.Line}: {step.Text}\n  {fault.Message}";
            }
        }
        return null;
    }

    void Add(int line, string text, List<Word> words)
    {
        bool isFirst = steps.Count == 0;
        Action<Pilot>? step = null;
        switch (words)
        {
            case [("fresh", false)] when isFirst:
                IsFresh = true;
                return;
            case [("dev", false)] when isFirst:
                hasTools = true;
                return;
            case [("intro", false)] when isFirst:
                showsIntro = true;
                return;
            case [("skirmish", false), (var island, false), (var deck, false)] when isFirst:
                begin = FirstScene.BeginBattle(island, 5, deck);
                return;
            case [("controls", false)] when isFirst:
                begin = FirstScene.BeginControls;
                return;
            case [("window", false), _, _] when isFirst:
                Window = ((int)Number(1), (int)Number(2));
                return;
            case [("language", false), var language] when isFirst:
                Language = language.Text;
                return;
            case [("country", false), var country] when isFirst:
                Country = country.Text;
                return;
            case [("market", false), var named] when isFirst && Enum.TryParse(named.Text, ignoreCase: true, out market):
                return;
            case [("minimise" or "restore", false)]:
                step = pilot => pilot.SetMinimised(words[0].Text == "minimise");
                break;
            case [("title", false), (var title, true)]:
                step = pilot => pilot.ExpectTitle(title);
                break;
            case [("server", false), var address] when isFirst:
                Server = address.Text;
                return;
            case [("wait", false), (var sought, true)]:
                step = pilot => pilot.WaitFor(sought);
                break;
            case [("wait", false), (var sought, true), _]:
                double limit = Number(2);
                step = pilot => pilot.WaitFor(sought, limit);
                break;
            case [("click", false), var target]:
                step = target.IsQuoted ? pilot => pilot.Click(target.Text) : pilot => pilot.ClickElement(target.Text);
                break;
            case [("click", false), _, (_, false)]:
                var at = Point(1);
                step = pilot => pilot.Click(at);
                break;
            case [("point", false), _, _]:
                var over = Point(1);
                step = pilot => pilot.Move(over);
                break;
            case [("type", false), (var typed, true)]:
                step = pilot => pilot.Type(typed);
                break;
            case [("key", false), var named] when Enum.TryParse<Runtime.Key>(named.Text, ignoreCase: true, out var key):
                step = pilot => pilot.Press(key);
                break;
            case [("drag", false), _, _, _, _]:
                var (from, to) = (Point(1), Point(3));
                step = pilot => pilot.Drag(from, to);
                break;
            case [("wheel", false), _]:
                float turns = (float)Number(1);
                step = pilot => pilot.Wheel(turns);
                break;
            case [("fine", false)]:
                step = static pilot => pilot.DrawFinely();
                break;
            case [("world", false), _, ..]:
                step = World(words.Skip(1).Select(word => word.Text).ToLookup(Order.IsOne));
                break;
            case [("sleep", false), _]:
                double seconds = Number(1);
                step = pilot => pilot.Sleep(seconds);
                break;
            case [("expect", false), (var expected, true)]:
                step = pilot => pilot.Expect(expected);
                break;
            case [("expect-not", false), (var unexpected, true)]:
                step = pilot => pilot.ExpectNot(unexpected);
                break;
            case [("open", false), (var page, false)]:
                step = pilot => pilot.OpenPage(page);
                break;
            case [("is", false), (var control, false), var state]:
                step = pilot => pilot.ExpectState(control, state.Text);
                break;
            case [("ended", false)]:
                step = pilot => pilot.ExpectEnd();
                break;
            case [("picture", false), var file]:
                step = pilot => pilot.SavePicture(file.Text);
                break;
            default:
                string[] plain = [.. words.Select(word => word.Text)];
                step = TownStep(plain, Number, line) ?? ToolStep(plain, Number) ?? BattleStep(plain, Number);
                break;
        }
        steps.Add(new Step(line, text, step ?? throw Fault(line, $"\"{text}\" is no step that can be done here")));

        float Number(int word) =>
            float.TryParse(words[word].Text, NumberStyles.Float, CultureInfo.InvariantCulture, out float number)
                ? number
                : throw Fault(line, $"\"{words[word].Text}\" is no number");

        // Orders alone leave the conditions as they are.
        Action<Pilot> World(ILookup<bool, string> isOrder)
        {
            try
            {
                var conditions = isOrder[false].Any() ? Conditions.Read(isOrder[false]) : null;
                string[] orders = [.. isOrder[true]];
                Array.ForEach(orders, order => Order.Read(order));
                return pilot => pilot.SetWorld(conditions, orders);
            }
            catch (FormatException fault)
            {
                throw Fault(line, fault.Message.TrimEnd('.'));
            }
        }

        System.Numerics.Vector2 Point(int word) => new(Number(word), Number(word + 1));
    }

    /// <summary>The words of a line, up to a comment. Quotes hold several together; a quote within is written \".</summary>
    List<Word> Split(string line, int number)
    {
        var words = new List<Word>();
        for (int i = 0; i < line.Length;)
        {
            if (char.IsWhiteSpace(line[i]))
            {
                i++;
                continue;
            }
            if (line[i] == '#')
                break;
            bool isQuoted = line[i] == '"';
            var word = new System.Text.StringBuilder();
            if (isQuoted)
                i++;
            while (i < line.Length && (isQuoted ? line[i] != '"' : !char.IsWhiteSpace(line[i])))
            {
                if (isQuoted && line[i] == '\\' && i + 1 < line.Length)
                    i++;
                word.Append(line[i++]);
            }
            if (isQuoted && i++ == line.Length)
                throw Fault(number, "a quote is left open");
            words.Add(new Word(word.ToString(), isQuoted));
        }
        return words;
    }

    UsageException Fault(int line, string what) => new($"{name}:{line}: {what}.");
}
