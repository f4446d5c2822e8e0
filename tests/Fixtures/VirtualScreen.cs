using System.Diagnostics;

namespace Orvo.Fixtures;

/// <summary>
/// A screen with a mouse and keys of its own, for tests in a real window. A process knows one window system, and all other tests
/// run without one, so what happens on the screen is a test for itself, in a process of its own.
/// </summary>
public static class VirtualScreen
{
    const string FolderVariable = "ORVO_SCREEN_FOLDER";

    /// <summary>Runs an explicit test of this project on a virtual screen. The calling test passes if that one does.</summary>
    /// <param name="test">The name of its method.</param>
    /// <param name="width">The screen's width in pixels.</param>
    /// <param name="height">The screen's height.</param>
    /// <param name="scaling">The screen's scaling: 2 is 200 %.</param>
    /// <param name="session">A command that runs the test within a desktop's session.</param>
    public static async Task Run(string test, int width, int height, int scaling = 1, string session = "")
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "Virtual screens are only tried on Linux.");
        Assert.SkipUnless(IsThere("Xvfb") && IsThere("xdotool"), "A virtual screen needs the packages xvfb and xdotool.");
        string folder = Directory.CreateTempSubdirectory("orvo-screen-").FullName;

        // The screen ends by itself if the test is cut off.
        using var screen = Start(
            "timeout", $"300 Xvfb -displayfd 1 -screen 0 {width}x{height}x24 -fbdir {folder} -nolisten tcp -noreset");
        try
        {
            string number = await screen.StandardOutput.ReadLineAsync(TestContext.Current.CancellationToken) ?? "";
            Assert.True(int.TryParse(number, out _), "Xvfb did not start.");
            await RunAlone(
                $"{session} {Environment.ProcessPath}", test, ("DISPLAY", ":" + number), ("SDL_VIDEO_DRIVER", "x11"),
                ("SDL_AUDIO_DRIVER", "dummy"), ("SDL_VIDEO_X11_SCALING_FACTOR", $"{scaling}"), ("XDG_CONFIG_HOME", folder),
                (FolderVariable, folder));
        }
        finally
        {
            screen.Kill(entireProcessTree: true);
            Directory.Delete(folder, recursive: true);
        }
    }

    /// <summary>
    /// Runs an explicit test of this project in a process of its own, with these variables in its environment.
    /// </summary>
    /// <param name="program">The command that starts the project's tests.</param>
    /// <param name="test">The name of the test's method.</param>
    /// <param name="variables">The variables.</param>
    internal static async Task RunAlone(string program, string test, params (string Name, string Value)[] variables)
    {
        using var half = Start("timeout", $"--signal=KILL 300 env {program} -explicit only -method *.{test}", variables);
        string told = await half.StandardOutput.ReadToEndAsync(TestContext.Current.CancellationToken);
        await half.WaitForExitAsync(TestContext.Current.CancellationToken);
        Assert.True(half.ExitCode == 0 && told.Contains("Total: 1"), told);
    }

    /// <summary>The screen's current picture: blue, green, red and one unused byte for each pixel, the top row first.</summary>
    public static byte[] Look(int width, int height) =>
        File.ReadAllBytes(Path.Combine(Environment.GetEnvironmentVariable(FolderVariable)!, "Xvfb_screen0"))
            [^(width * height * 4)..];

    /// <summary>Moves the mouse and presses keys, by commands of xdotool.</summary>
    public static void Do(string steps)
    {
        using var tool = Start("xdotool", steps);
        Assert.True(tool.WaitForExit(60_000) && tool.ExitCode == 0, $"xdotool {steps}");
    }

    public static bool IsThere(string program) =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(':').Any(folder => File.Exists(Path.Combine(folder, program)));

    /// <summary>Starts a program whose output the caller reads, with these variables in its environment.</summary>
    public static Process Start(string program, string arguments, params (string Name, string Value)[] variables)
    {
        var start = new ProcessStartInfo(program, arguments) { RedirectStandardOutput = true };
        foreach (var (name, value) in variables)
            start.Environment[name] = value;
        return Process.Start(start)!;
    }
}
