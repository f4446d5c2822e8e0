using System.Diagnostics;

namespace Orvo.Runtime;

/// <summary>
/// The input method of a Linux desktop, asked directly. Through X11 it answers late, loses letters with the keyboard, and takes
/// the program down when it is restarted.
/// </summary>
/// <param name="bus">The connection to the desktop.</param>
/// <param name="context">The interface of a text field.</param>
abstract class InputMethod(DBus bus, string context) : IDisposable
{
    /// <summary>The environment variable by which the desktop tells programs on X11 about it.</summary>
    public const string Variable = "XMODIFIERS";

    const string KeyMethod = "ProcessKeyEvent";

    /// <summary>How long the game stands still for an answer, and then leaves the input method alone.</summary>
    static readonly TimeSpan patience = TimeSpan.FromSeconds(0.5), rest = TimeSpan.FromSeconds(3);

    long askedAnewAt;
    string composed = "";
    string lost = ""; // letters that were unfinished when the field was no more
    string maker = ""; // the connection that made the field: after a restart, another program's field may have the same path

    protected DBus Bus => bus;

    /// <summary>The object that stands for the game's text fields; empty if there is none.</summary>
    protected string Field { get; private set; } = "";

    /// <summary>
    /// Finds the input method that the desktop has set up for programs on X11; null if there is none. One that is only just
    /// starting gets more time than it does later.
    /// </summary>
    public static InputMethod? Find()
    {
        string chosen = Environment.GetEnvironmentVariable(Variable) ?? "";
        bool isIBus = chosen.Contains("@im=ibus");
        if (!isIBus && !chosen.Contains("@im=fcitx") || DBus.Connect() is not { } bus)
            return null;
        InputMethod found = isIBus ? new IBus(bus) : new Fcitx(bus);
        if (found.Enter())
        {
            bus.Patience = patience;
            return found;
        }
        found.Dispose();
        return null;
    }

    /// <summary>Prepares it for text. Returns false if it does not answer.</summary>
    public bool Enter()
    {
        if (Field != "" && Ask("FocusIn"))
            return true;
        using (var made = Create())
            (maker, Field) = made?.Texts is [var path, ..] ? (made.Sender, path) : ("", "");
        if (Field == "")
            return false;
        bus.Hear(context); // asked again after a restart, which changes nothing
        return Introduce() && Ask("FocusIn");
    }

    /// <summary>Tells it that no more text will come for now.</summary>
    public void Leave() => Ask("FocusOut");

    /// <summary>Lets it forget the letters that it composes.</summary>
    public void Reset() => Ask("Reset");

    /// <summary>Tells it where on the screen the next letter will stand.</summary>
    public abstract void Place(int x, int y, int width, int height);

    /// <summary>Offers it a key. Returns whether it has used it; false for a release, which is only told.</summary>
    public bool Take(in KeyStroke key)
    {
        if (key.IsRelease)
        {
            Tell(KeyMethod, Describe(key));
            return false;
        }
        if (Offer(key) is { } isUsed)
            return isUsed;
        if (Stopwatch.GetElapsedTime(askedAnewAt) < rest)
            return false;
        askedAnewAt = Stopwatch.GetTimestamp();
        return Enter() && Offer(key) == true; // it was restarted
    }

    /// <summary>
    /// Returns what it sends next: letters, finished or not, or a key that it does not want. Null if that was all.
    /// </summary>
    public (InputEvent? Letters, KeyStroke? Key)? TakeAnswer()
    {
        if (lost != "")
        {
            var letters = Finished(lost);
            lost = "";
            return (letters, null);
        }
        while (bus.TakeSignal() is { } signal)
        {
            using (signal)
            {
                if (signal.Path != Field || Read(signal) is var answer && answer == default)
                    continue;
                if (answer.Letters is { } sent)
                    composed = sent.Kind == InputKind.Composing ? sent.Text! : "";
                return answer;
            }
        }
        return null;
    }

    public void Dispose() => bus.Dispose();

    /// <summary>Makes an object for the game's text fields. The answer begins with its path; null if that fails.</summary>
    protected abstract DBus.Message? Create();

    /// <summary>Tells a new object what the game can do. Returns false if it does not answer.</summary>
    protected abstract bool Introduce();

    protected abstract (InputEvent? Letters, KeyStroke? Key) Read(DBus.Message signal);

    /// <summary>A key as the method that takes keys wants it.</summary>
    protected abstract object[] Describe(in KeyStroke key);

    /// <summary>Calls a method of the text field. Returns null if nobody answers; then the field is no more.</summary>
    protected DBus.Message? Call(string method, params ReadOnlySpan<object> arguments)
    {
        var answer = Field == "" ? null : bus.Call((maker, Field, context), method, arguments);
        if (answer is null)
        {
            Field = "";
            lost += composed;
            composed = "";
        }
        return answer;
    }

    /// <summary>Calls a method of the text field without waiting, as the frame would wait too.</summary>
    protected void Tell(string method, params ReadOnlySpan<object> arguments)
    {
        if (Field != "")
            bus.Tell((maker, Field, context), method, arguments);
    }

    protected bool Ask(string method, params ReadOnlySpan<object> arguments)
    {
        using var answer = Call(method, arguments);
        return answer is not null;
    }

    /// <summary>Offers it a key. Returns whether it has used it; null if it does not answer.</summary>
    bool? Offer(in KeyStroke key)
    {
        using var answer = Call(KeyMethod, Describe(key));
        return answer?.Numbers is [var used, ..] ? used != 0 : null;
    }

    protected static InputEvent Finished(string letters) => new(InputKind.Typed) { Text = letters };

    protected static InputEvent Unfinished(string letters) => new(InputKind.Composing) { Text = letters };
}

/// <summary>A key as X11 tells of it.</summary>
/// <param name="Symbol">What stands on it.</param>
/// <param name="Code">Its number on the keyboard.</param>
/// <param name="State">The keys that are held with it, as a mask.</param>
/// <param name="IsRelease">Whether it was released.</param>
/// <param name="Time">The screen's time in milliseconds.</param>
readonly record struct KeyStroke(uint Symbol, uint Code, uint State, bool IsRelease, uint Time);

sealed class Fcitx(DBus bus) : InputMethod(bus, "org.fcitx.Fcitx.InputContext1")
{
    /// <summary>The game shows unfinished letters itself, and keeps them when it loses the keyboard.</summary>
    const ulong Abilities = 1 << 1 | 1 << 4 | 1 << 5;

    public override void Place(int x, int y, int width, int height) => Tell("SetCursorRect", x, y, width, height);

    protected override object[] Describe(in KeyStroke key) => [key.Symbol, key.Code, key.State, key.IsRelease, key.Time];

    protected override DBus.Message? Create() => Bus.Call(
        ("org.fcitx.Fcitx5", "/org/freedesktop/portal/inputmethod", "org.fcitx.Fcitx.InputMethod1"),
        "CreateInputContext", [new (string, string)[] { ("program", "Orvo"), ("display", "x11:") }]);

    protected override bool Introduce() => Ask("SetCapability", Abilities);

    protected override (InputEvent?, KeyStroke?) Read(DBus.Message signal) => signal.Member switch
    {
        "CommitString" => (Finished(string.Concat(signal.Texts)), null),
        "UpdateFormattedPreedit" => (Unfinished(string.Concat(signal.Texts)), null),
        "ForwardKey" when signal.Numbers is [var symbol, var state, var isRelease, ..] =>
            (null, new KeyStroke(symbol, 0, state, isRelease != 0, 0)),
        _ => default,
    };
}

sealed class IBus(DBus bus) : InputMethod(bus, "org.freedesktop.IBus.InputContext")
{
    /// <summary>The game shows unfinished letters itself, and tells when it has the keyboard.</summary>
    const uint Abilities = 1 | 1 << 3;

    const uint Release = 1u << 30;

    /// <summary>How much larger a key's number is on X11 than in the system's kernel.</summary>
    const uint FirstCode = 8;

    public override void Place(int x, int y, int width, int height) => Tell("SetCursorLocation", x, y, width, height);

    protected override object[] Describe(in KeyStroke key) =>
        [key.Symbol, key.Code - FirstCode, key.IsRelease ? key.State | Release : key.State];

    protected override DBus.Message? Create() => Bus.Call(
        ("org.freedesktop.portal.IBus", "/org/freedesktop/IBus", "org.freedesktop.IBus.Portal"), "CreateInputContext", "Orvo");

    protected override bool Introduce() => Ask("SetCapabilities", Abilities);

    protected override (InputEvent?, KeyStroke?) Read(DBus.Message signal) => signal.Member switch
    {
        "CommitText" => (Finished(TextOf(signal)), null),
        "UpdatePreeditText" => (Unfinished(TextOf(signal)), null),
        "HidePreeditText" => (Unfinished(""), null),
        "ForwardKeyEvent" when signal.Numbers is [var symbol, var code, var state, ..] =>
            (null, new KeyStroke(symbol, code + FirstCode, state & ~Release, (state & Release) != 0, 0)),
        _ => default,
    };

    /// <summary>A text comes with the name of its type before it, and its colours behind it.</summary>
    static string TextOf(DBus.Message signal) => signal.Texts is [_, var text, ..] ? text : "";
}
