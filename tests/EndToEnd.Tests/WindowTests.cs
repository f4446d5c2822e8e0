using System.Diagnostics;
using System.Numerics;
using System.Runtime.CompilerServices;
using Orvo.App;
using Orvo.Runtime;

/// <summary>The program in a real window on a virtual screen, with real mouse and key events.</summary>
public class WindowTests
{
    const string ProbeVariable = "ORVO_WINDOW_PROBE";

    [Fact]
    public async Task ClicksAndKeysOfARealWindowReachTheControls()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Has("Xvfb") && Has("xdotool"), "This needs Xvfb and xdotool.");
        using var screen = Start("Xvfb", ["-displayfd", "1", "-screen", "0", "1400x900x24"]);
        string display = ":" + await screen.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken);
        try
        {
            using var probe = Start(Environment.ProcessPath!, [], display, (ProbeVariable, "1"), ("SDL_VIDEO_DRIVER", "x11"));
            Assert.Equal("ready", await Next(probe));
            string window = (await Tell("search", "--sync", "--name", "^Orvo$")).Trim();
            await Tell("windowfocus", window);

            await Tell("mousemove", "--window", window, "200", "80", "click", "1");
            Assert.Equal("clicked", await Next(probe));
            await Tell("mousemove", "--window", window, "200", "280", "click", "1");
            Assert.Equal("writing", await Next(probe));
            await Tell("type", "--delay", "40", "Amber");
            await Tell("key", "Return");
            Assert.Equal("written: Amber", await Next(probe));

            await Tell("mousemove", "--window", window, "200", "500", "click", "1");
            Assert.Equal("ended", await Next(probe));
            await probe.WaitForExitAsync(TestContext.Current.CancellationToken);
            Assert.Equal(0, probe.ExitCode);
        }
        finally
        {
            screen.Kill();
        }

        async Task<string> Tell(params string[] arguments)
        {
            using var tool = Start("xdotool", arguments, display);
            string answer = await tool.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
            await tool.WaitForExitAsync(TestContext.Current.CancellationToken);
            Assert.Equal(0, tool.ExitCode);
            return answer;
        }
    }

    static async Task<string?> Next(Process probe) =>
        await probe.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken).AsTask().WaitAsync(TimeSpan.FromSeconds(60));

    static bool Has(string program) =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(folder => File.Exists(Path.Combine(folder, program)));

    static Process Start(string program, string[] arguments, string display = "", params (string Name, string Value)[] variables)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true };
        start.Environment["DISPLAY"] = display;
        start.Environment["LC_ALL"] = "C.UTF-8";
        foreach (var (name, value) in variables)
            start.Environment[name] = value;
        return Process.Start(start)!;
    }

    /// <summary>This program, started once more by the test, is the one with the window. It says what happens to its controls.</summary>
    [ModuleInitializer]
    internal static void RunProbe()
    {
        if (Environment.GetEnvironmentVariable(ProbeVariable) is null)
            return;
        using (var host = new GameHost(new HostSettings { Begin = Fill }))
            host.Run();
        Console.WriteLine("ended");
        Environment.Exit(0);

        static void Fill(GameHost host)
        {
            var canvas = new SceneObject("canvas");
            canvas.Add<Canvas>();
            Place("button", canvas, 580).Add<Button>().Clicked = static () => Console.WriteLine("clicked");
            Place("exit", canvas, 160).Add<Button>().Clicked = host.Stage.EndProgram;
            var field = Place("field", canvas, 380);
            var label = Place("label", field, 0).Add<Text>();
            var input = field.Add<InputField>();
            input.Label = label;
            input.Selected = static () => Console.WriteLine("writing");
            input.Ended = static text => Console.WriteLine($"written: {text}");
            canvas.StartTask(SayReady());
        }

        static System.Collections.IEnumerator SayReady()
        {
            yield return null;
            Console.WriteLine("ready");
        }

        static SceneObject Place(string name, SceneObject parent, float y)
        {
            var made = new SceneObject(name, parent);
            var rect = made.Add<UIRect>();
            rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
            rect.SizeDelta = new Vector2(400, 120);
            rect.AnchoredPosition = new Vector2(0, y);
            if (name != "label")
                made.Add<Image>();
            return made;
        }
    }
}
