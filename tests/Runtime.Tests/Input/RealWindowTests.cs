using System.Diagnostics;
using System.Numerics;

namespace Orvo.Runtime.Tests;

/// <summary>Tests real mouse and key events in a real window, on a virtual screen of its own.</summary>
public class RealWindowTests
{
    /// <summary>The window is as large as on a screen at 100 %, as far as there is room.</summary>
    [Fact]
    public Task Size_follows_the_scaling() => VirtualScreen.Run(nameof(Half_on_the_scaled_screen), 1366, 768, scaling: 2);

    [Fact(Explicit = true)]
    public void Half_on_the_scaled_screen()
    {
        foreach (var (asked, given) in new[] { ((400, 300), (800, 600)), ((1280, 720), (1366, 768)) })
        {
            using var window = new Window("Orvo under test", asked.Item1, asked.Item2);
            window.SetLeastSize(300, 200);
            Assert.Equal(given, window.Size);
        }
    }

    [Fact]
    public Task Mouse_wheel_and_keys_arrive() => VirtualScreen.Run(nameof(Half_on_the_virtual_screen), 800, 600);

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

        VirtualScreen.Do("search --sync --name Orvo windowmove 0 0 mousemove 150 55 windowfocus --sync");
        VirtualScreen.Do("search --maxdepth 0 \"\" windowfocus"); // the empty screen
        Until(() => panel.Input.Position.X == 150, "the pointer");
        VirtualScreen.Do("search --name Orvo windowfocus click 1"); // the click with which a player returns
        Until(() => clicks == 1, "the click");
        VirtualScreen.Do("mousemove 150 355 click 1");
        Until(() => field.IsSelected, "the field to be selected");
        VirtualScreen.Do("type Port");
        Until(() => field.Text == "Port", "the typed text");
        VirtualScreen.Do("key BackSpace key Return");
        Until(() => !field.IsSelected && field.Text == "Por", "Backspace and Enter");
        VirtualScreen.Do("click 4");
        Until(() => wheel < 0, "the wheel");
        VirtualScreen.Do("key Escape");
        Until(() => isBack, "the back key");

        void Until(Func<bool> isDone, string what)
        {
            for (var time = Stopwatch.StartNew(); !isDone();)
            {
                Assert.True(
                time.Elapsed.TotalSeconds < 10, $"Waited in vain for {what}; clicks {clicks}, text \"{field.Text}\".");
                foreach (var e in window.TakeEvents())
                    panel.Input.Feed(e);
                panel.Stage.RunFrame();
                wheel += panel.Input.Wheel;
                isBack |= panel.Input.WentBack;
                Thread.Sleep(2);
            }
        }
    }
}
