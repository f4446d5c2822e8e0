using System.Diagnostics;
using Orvo.App;

/// <summary>
/// The program as a player starts it: in a real window, on a virtual screen, with a real clock and a real mouse.
/// </summary>
public class WindowTests
{
    /// <summary>
    /// A process knows one window system, and all other tests run without one. So the window has a process of its own.
    /// </summary>
    [Fact]
    public async Task RunsInARealWindow()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux() && Has("Xvfb") && Has("xdotool"), "This needs Xvfb and xdotool.");
        // The screen ends with its window, and by itself where this test is cut off.
        using var screen = Start("timeout", ["60", "Xvfb", "-displayfd", "1", "-screen", "0", "1280x720x24", "-nolisten", "tcp", "-terminate"]);
        try
        {
            string display = ":" + await screen.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken);
            using var half = Start(
                Environment.ProcessPath!, ["-explicit", "only", "-method", $"*.{nameof(HalfOnTheVirtualScreen)}"],
                ("DISPLAY", display), ("SDL_VIDEO_DRIVER", "x11"));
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
    public void HalfOnTheVirtualScreen()
    {
        using var host = new GameHost(new HostSettings { Width = 640, Height = 360, Language = "English", Begin = FirstScene.Begin });
        var pilot = new Pilot(host);
        host.IsDrawing = true;
        host.Run(frames: 2);
        Do("search --sync --name Orvo windowmove 0 0 windowfocus --sync");
        Do("mousemove 320 180 click 1"); // the film
        Until("\"Update\"");
        host.Run(frames: 20); // the box has grown to its place
        Do("mousemove 320 207 click 1");
        Until("\"Play as guest\"");

        var second = Stopwatch.StartNew();
        host.Run(frames: 30);
        Assert.True(second.Elapsed.TotalSeconds > 0.48, "It draws more than 60 frames a second.");

        static void Do(string steps)
        {
            using var tool = Start("xdotool", steps.Split(' '));
            Assert.True(tool.WaitForExit(10_000) && tool.ExitCode == 0, $"xdotool {steps}");
        }

        void Until(string text)
        {
            for (var time = Stopwatch.StartNew(); !pilot.Describe().Contains(text); host.Run(frames: 1))
                Assert.True(time.Elapsed.TotalSeconds < 60, $"Waited in vain for {text}. {pilot.Describe()}");
        }
    }

    static bool Has(string program) =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(folder => File.Exists(Path.Combine(folder, program)));

    static Process Start(string program, string[] arguments, params (string Name, string Value)[] variables)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true };
        foreach (var (name, value) in variables)
            start.Environment[name] = value;
        return Process.Start(start)!;
    }
}
