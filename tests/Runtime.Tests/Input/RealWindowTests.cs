using System.Diagnostics;
using System.Numerics;

namespace Orvo.Runtime.Tests;

/// <summary>Real mouse and key events in a real window, on a virtual screen of its own.</summary>
public class RealWindowTests
{
    /// <summary>
    /// The window system is chosen once a process, and all other tests run without one. So this test's second half runs in a
    /// process of its own.
    /// </summary>
    [Fact]
    public async Task Mouse_wheel_and_keys_arrive()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Virtual screens are only tried on Linux.");
        Assert.SkipUnless(IsThere("Xvfb") && IsThere("xdotool"), "Xvfb or xdotool is not installed.");
        // The screen ends with its window, and by itself where this test is cut off.
        using var screen = Start("timeout", "60 Xvfb -displayfd 1 -screen 0 800x600x24 -nolisten tcp -terminate");
        try
        {
            string number = await screen.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken) ?? "";
            Assert.True(int.TryParse(number, out _), "Xvfb did not start.");
            using var half = Start(
                Environment.ProcessPath!, $"-explicit only -method *.{nameof(Half_on_the_virtual_screen)}",
                ("DISPLAY", ":" + number), ("SDL_VIDEO_DRIVER", "x11"));
            string told = await half.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
            await half.WaitForExitAsync(TestContext.Current.CancellationToken);
            Assert.True(half.ExitCode == 0 && told.Contains("Total: 1"), told);
        }
        finally
        {
            screen.Kill(entireProcessTree: true);
        }
    }

    [Fact(Explicit = true)]
    public void Half_on_the_virtual_screen()
    {
        using var window = new Window("Orvo under test", 640, 480);
        using var panel = new Panel();
        panel.Input.Window = window;
        panel.Stage.Parts.Get<Display>().Resize(new Vector2(640, 480));
        var canvas = panel.Root.Get<Canvas>()!;
        canvas.ReferenceResolution = new Vector2(640, 480);

        int clicks = 0;
        panel.Add("button", 100, 400, 100, 50).Add<Button>().Clicked += () => clicks++;
        var frame = panel.Add("field", 100, 100, 200, 50);
        var label = new SceneObject("label", frame);
        label.Add<UIRect>().Fill();
        var field = frame.Add(new InputField { Label = label.Add<Text>() });
        float wheel = 0;
        bool isBack = false;

        Do("search --sync --name Orvo windowmove 0 0 windowfocus --sync");
        Do("mousemove 150 55 click 1");
        Until(() => clicks == 1, "the click");
        Do("mousemove 150 355 click 1");
        Until(() => field.IsSelected, "the field to be selected");
        Do("type Port");
        Until(() => field.Text == "Port", "the typed text");
        Do("key BackSpace key Return");
        Until(() => !field.IsSelected && field.Text == "Por", "Backspace and Enter");
        Do("click 4");
        Until(() => wheel > 0, "the wheel");
        Do("key Escape");
        Until(() => isBack, "the back key");

        static void Do(string steps)
        {
            using var tool = Start("xdotool", steps);
            Assert.True(tool.WaitForExit(10_000) && tool.ExitCode == 0, $"xdotool {steps}");
        }

        void Until(Func<bool> isDone, string what)
        {
            for (var time = Stopwatch.StartNew(); !isDone();)
            {
                Assert.True(time.Elapsed.TotalSeconds < 10, $"Waited in vain for {what}; clicks {clicks}, text \"{field.Text}\".");
                foreach (var e in window.TakeEvents())
                    panel.Input.Feed(e);
                panel.Stage.RunFrame();
                wheel += panel.Input.Wheel;
                isBack |= panel.Input.WentBack;
                Thread.Sleep(2);
            }
        }
    }

    static bool IsThere(string program) =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(folder => File.Exists(Path.Combine(folder, program)));

    static Process Start(string program, string arguments, params (string Name, string Value)[] variables)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true };
        foreach (var (name, value) in variables)
            start.Environment[name] = value;
        return Process.Start(start)!;
    }
}
