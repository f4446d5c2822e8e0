using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Orvo.Runtime.Tests;

/// <summary>Tests the writing of Korean in a real window, with a real input method.</summary>
public partial class KoreanTests
{
    // What the desktop's programs log is left out.
    const string Session = "XMODIFIERS=@im=fcitx sh -c \"exec dbus-run-session $0 $@ 2>/dev/null\"";

    [Fact]
    public Task No_letter_is_lost()
    {
        Assert.SkipUnless(
            File.Exists("/usr/share/fcitx5/inputmethod/hangul.conf")
                && VirtualScreen.IsThere("fcitx5") && VirtualScreen.IsThere("dbus-run-session"),
            "Writing Korean needs the packages dbus-daemon, fcitx5 and fcitx5-hangul.");
        return VirtualScreen.Run(nameof(Korean_on_the_virtual_screen), 640, 480, session: Session);
    }

    [Fact(Explicit = true)]
    public void Korean_on_the_virtual_screen()
    {
        string settings = Path.Combine(Environment.GetEnvironmentVariable("XDG_CONFIG_HOME")!, "fcitx5");
        Directory.CreateDirectory(settings);
        File.WriteAllText(Path.Combine(settings, "profile"), """
            [Groups/0]
            Name=Default
            Default Layout=us
            DefaultIM=hangul
            [Groups/0/Items/0]
            Name=hangul
            [GroupOrder]
            0=Default
            """);
        StartInputMethod();

        using var window = new Window("Orvo under test", 640, 480);
        using var panel = new Panel();
        panel.Input.Window = window;
        panel.Stage.Parts.Get<Display>().Resize(new Vector2(640, 480));
        panel.Root.Get<Canvas>()!.ReferenceResolution = new Vector2(640, 480);
        var frame = panel.Add("field", 100, 100, 200, 50);
        var label = new SceneObject("label", frame);
        label.Add<UIRect>().Fill();
        var text = label.Add<Text>();
        var field = frame.Add(new InputField { Label = text });

        const string clickBeside = "mousemove 400 55 click 1";
        VirtualScreen.Do("search --sync --name Orvo windowmove 0 0 windowfocus --sync");
        ClickField();
        Until(() => field.IsSelected, "the field to be selected");

        TakeVolumeKey();
        Write("dkssu", "안녀");
        VirtualScreen.Do("key XF86AudioRaiseVolume");
        Write("dgktpdy", "안녕하세요");
        VirtualScreen.Do(clickBeside);
        Until(() => !field.IsSelected && field.Text == "안녕하세요", "the click elsewhere");

        ClickField();
        Until(() => field.IsSelected, "the field to be selected again");
        Write("gk", "안녕하세요하");
        ClickField();
        Until(() => field.Text == "안녕하세요하", "the click into the field");
        Write("rk", "안녕하세요하가");

        VirtualScreen.Do("key ctrl+a key ctrl+c");
        Until(() => window.Clipboard == "안녕하세요하가", "the copy");
        Write("sk", "나");

        VirtualScreen.Do("search --maxdepth 0 --name .* windowfocus sleep 0.5");
        Until(() => field.Text == "나", "the letter behind which the window lost the keyboard");
        VirtualScreen.Do("search --name Orvo windowfocus --sync");
        Write("fk", "나라");

        Ask("org.fcitx.Fcitx5 /controller org.fcitx.Fcitx.Controller1.Exit");
        StartInputMethod();
        using var other = VirtualScreen.Start(Environment.ProcessPath!, $"-explicit only -method *.{nameof(Another_program)}");
        VirtualScreen.Do("search --sync --name Another search --name Orvo windowfocus --sync");
        Write("ak", "나라마");
        other.Kill();
        VirtualScreen.Do(clickBeside);
        Until(() => !field.IsSelected && field.Text == "나라마", "the end of the input");
        ClickField();
        Until(() => field.IsSelected, "the field to be selected after the restart");

        void ClickField()
        {
            for (int i = 0; i < 30; i++) // so that it is no double click
                panel.Stage.RunFrame();
            VirtualScreen.Do("mousemove 250 355 click 1");
        }

        void Write(string keys, string expected)
        {
            VirtualScreen.Do("type " + keys);
            Until(() => text.Value == expected, expected);
        }

        void Until(Func<bool> isDone, string what)
        {
            for (var time = Stopwatch.StartNew(); !isDone();)
            {
                Assert.True(time.Elapsed.TotalSeconds < 10, $"Waited in vain for {what}; the field shows \"{text.Value}\".");
                foreach (var e in window.TakeEvents())
                    panel.Input.Feed(e);
                panel.Stage.RunFrame();
                Thread.Sleep(2);
            }
        }
    }

    /// <summary>Comes first to an input method that was restarted, and gets the text field that the other program had.</summary>
    [Fact(Explicit = true)]
    public void Another_program()
    {
        using var window = new Window("Another", 64, 64);
        Thread.Sleep(TimeSpan.FromMinutes(1));
    }

    /// <summary>Takes the key as a desktop does that changes the volume itself.</summary>
    static void TakeVolumeKey()
    {
        const int volumeKey = 0x1008FF13, anyModifier = 1 << 15;
        nint display = XOpenDisplay(0);
        _ = XGrabKey(display, XKeysymToKeycode(display, volumeKey), anyModifier, XDefaultRootWindow(display), 0, 1, 1);
        _ = XSync(display, 0);
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6")]
    private static partial byte XKeysymToKeycode(nint display, nuint symbol);

    [LibraryImport("libX11.so.6")]
    private static partial nint XDefaultRootWindow(nint display);

    [LibraryImport("libX11.so.6")]
    private static partial int XGrabKey(
        nint display, int key, uint modifiers, nint window, int tellsOwner, int pointerMode, int keyboardMode);

    [LibraryImport("libX11.so.6")]
    private static partial int XSync(nint display, int discards);

    /// <summary>Starts the input method, once the one before has ended, and waits until it takes text fields.</summary>
    static void StartInputMethod()
    {
        const string start = "org.freedesktop.DBus / org.freedesktop.DBus.StartServiceByName string:org.fcitx.Fcitx5 uint32:0";
        WaitFor(start, "uint32 1"); // 2 if it is still there
        const string look = "org.fcitx.Fcitx5 /org/freedesktop/portal/inputmethod org.freedesktop.DBus.Introspectable.Introspect";
        WaitFor(look, "CreateInputContext");

        static void WaitFor(string call, string answer) => Assert.True(
            SpinWait.SpinUntil(() => Ask(call).Contains(answer), TimeSpan.FromMinutes(1)), "The input method does not start.");
    }

    /// <summary>Calls a program of the desktop and returns its answer.</summary>
    static string Ask(string call)
    {
        using var tool = VirtualScreen.Start("dbus-send", "--print-reply --dest=" + call);
        return tool.StandardOutput.ReadToEnd();
    }
}
