/*
 * Drives a real X11 window with clicks, moves and unmapping, and measures how fast frames pass
 * while it can be seen and while it cannot. The ordinary test only hands the explicit one's name
 * to VirtualScreen.Run. The steps share one host and depend on their order: the window must be
 * placed before the clicks, and shown again before the next way of hiding it.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using Orvo.App;

namespace Orvo.EndToEnd.Tests;

/// <summary>
/// Tests the program as a player starts it: in a real window, on a virtual screen, with a real clock and a real mouse.
/// </summary>
public partial class WindowTests
{
    [Fact]
    public Task RunsInARealWindow() => VirtualScreen.Run(nameof(HalfOnTheVirtualScreen), 1280, 720);

    [Fact(Explicit = true)]
    public void HalfOnTheVirtualScreen()
    {
        using var host =
            new GameHost(new HostSettings { Width = 640, Height = 360, Language = "English", Begin = FirstScene.Begin });
        var pilot = new Pilot(host);
        host.IsDrawing = true;
        host.Run(frames: 2);
        // In the corner, screen and window coordinates agree, so 320 180 is the middle of the 640
        // by 360 window.
        VirtualScreen.Do("search --sync --name Orvo windowmove 0 0 windowfocus --sync");
        VirtualScreen.Do("mousemove 320 180 click 1"); // the film
        Until("\"Download\"");
        host.Run(frames: 20); // the box has grown to its place
        VirtualScreen.Do("mousemove 320 207 click 1");
        Until("\"Play as guest\"");

        // At 60 frames a second 30 frames take 0.5 seconds; 0.48 leaves a little tolerance.
        var second = Stopwatch.StartNew();
        host.Run(frames: 30);
        Assert.True(second.Elapsed.TotalSeconds > 0.48, "It draws more than 60 frames a second.");

        VirtualScreen.Do("search --name Orvo windowunmap");
        UntilSeen(false);
        // The window stays unmapped while its state marks go, so the rest measured next cannot
        // depend on them.
        CallOrdinary();
        second.Restart();
        host.Run(frames: 10);
        Assert.True(second.Elapsed.TotalSeconds > 0.9, "It does not rest while nobody can see it.");
        VirtualScreen.Do("search --name Orvo windowmap");
        UntilSeen(true);
        // The screen is 1280 wide, so the window stays mapped but lies wholly beyond the right
        // edge.
        VirtualScreen.Do("search --name Orvo windowmove 1280 0"); // X11 tells the same of a window that others cover
        UntilSeen(false);
        VirtualScreen.Do("search --name Orvo windowmove 0 0");
        UntilSeen(true);

        void UntilSeen(bool isSeen)
        {
            for (var time = Stopwatch.StartNew(); host.Stage.IsSeen != isSeen; host.Run(frames: 1))
                Assert.True(time.Elapsed.TotalSeconds < 10, "Whether it draws does not follow the window.");
        }

        void Until(string text)
        {
            for (var time = Stopwatch.StartNew(); !pilot.Describe().Contains(text); host.Run(frames: 1))
                Assert.True(time.Elapsed.TotalSeconds < 60, $"Waited in vain for {text}. {pilot.Describe()}");
        }
    }

    /// <summary>Takes all marks from the window, as some desktops do while it is on another workspace.</summary>
    static void CallOrdinary()
    {
        // X11's predefined type for lists of atoms. Below, mode 0 replaces the property and count
        // 0 leaves it empty.
        const nint atoms = 4;
        using var search = VirtualScreen.Start("xdotool", "search --name Orvo");
        // Parsing needs exactly one match; none or several would throw.
        nint window = nint.Parse(search.StandardOutput.ReadToEnd());
        nint display = XOpenDisplay(0);
        _ = XChangeProperty(display, window, XInternAtom(display, "_NET_WM_STATE", 0), atoms, 32, 0, 0, 0);
        // Closing also flushes the buffered change to the X server.
        _ = XCloseDisplay(display);
    }

    [LibraryImport("libX11.so.6")]
    private static partial nint XOpenDisplay(nint name);

    [LibraryImport("libX11.so.6", StringMarshalling = StringMarshalling.Utf8)]
    private static partial nint XInternAtom(nint display, string name, int mustExist);

    [LibraryImport("libX11.so.6")]
    private static partial int XChangeProperty(
        nint display, nint window, nint property, nint type, int bits, int mode, nint values, int count);

    [LibraryImport("libX11.so.6")]
    private static partial int XCloseDisplay(nint display);
}
