/*
 * Checks a pilot, which finds controls by label, name or point and clicks them, against a small
 * scene with two buttons on one canvas. xUnit makes a new instance for each test case, so host,
 * scene and the list of clicks start afresh. Each button writes its label into that list when
 * clicked, and the tests compare the list, or the text of the fault, with what a person at the
 * screen would get. The last two tests do the same for walks, the scripts of steps that a pilot
 * follows.
 */
using System.Numerics;
using Orvo.App;
using Orvo.Runtime;

namespace Orvo.EndToEnd.Tests;

public sealed class PilotTests : IDisposable
{
    /// <summary>
    /// Initialisers run from top to bottom, so the host exists before the canvas is made.
    /// </summary>
    readonly GameHost host = new(new HostSettings { Screen = Screen.None, IsPretended = true });
    readonly Pilot pilot;
    readonly SceneObject canvas = new("canvas");
    readonly List<string> clicked = [];

    public PilotTests()
    {
        canvas.Add<Canvas>();
        pilot = new Pilot(host);
        AddButton("_play", "Play", 400, 300);
        AddButton("_later", "Play later", 400, 400);
    }

    public void Dispose() => host.Dispose();

    SceneObject Add(string name, Vector2 place, Vector2 size, SceneObject parent)
    {
        var made = new SceneObject(name, parent);
        var rect = made.Add<UIRect>();
        // With anchors and pivot at zero, a place is the lower left corner, measured upwards from
        // the parent's own: "_play" at (400, 300) covers x 400 to 600 and y 300 to 356.
        rect.AnchorMin = rect.AnchorMax = rect.Pivot = Vector2.Zero;
        rect.SizeDelta = size;
        rect.AnchoredPosition = place;
        return made;
    }

    SceneObject AddButton(string name, string label, float x, float y)
    {
        var button = Add(name, new Vector2(x, y), new Vector2(200, 56), canvas);
        button.Add<Image>();
        button.Add<Button>().Clicked = () => clicked.Add(label);
        Add("label", default, new Vector2(200, 56), button).Add<Text>().Value = label;
        return button;
    }

    /// <summary>
    /// Covers the whole 1280 by 720 screen. It must be added after the buttons to lie over them.
    /// </summary>
    SceneObject AddPlate(float alpha)
    {
        var plate = Add("plate", new Vector2(0, 0), new Vector2(1280, 720), canvas);
        plate.Add<Image>().Colour = new Colour(0, 0, 0, alpha);
        return plate;
    }

    [Fact]
    public void FindsWhatIsReadOrNamed()
    {
        pilot.Click("Play");
        pilot.Click("later");
        pilot.ClickElement("_play");
        // Window points count from the top, canvas places from the bottom, hence the subtraction:
        // height 430 lies within "_later", which spans 400 to 456.
        pilot.Click(new Vector2(450, 720 - 430));
        Assert.Equal(["Play", "Play later", "Play", "Play later"], clicked);
    }

    [Fact]
    public void ClicksWhatStandsInTheWorld()
    {
        new SceneObject("camera") { Position = new Vector3(0, 0, -10) }.Add<Camera>();
        canvas.Get<Canvas>()!.IsInWorld = true;
        canvas.LocalScale = new Vector3(0.002f);
        canvas.Position = new Vector3(-1, 0, 5);
        pilot.Click("Play");
        Assert.Equal(["Play"], clicked);
        var sign = canvas.Find("_play")!; // signs leave their canvas's plane, and turn
        (sign.Position, sign.EulerAngles) = (new Vector3(2, 1, -2), new Vector3(30, 40, 0));
        pilot.Click("Play");
        Assert.Equal(["Play", "Play"], clicked);
        // At a scale of 0.002 this is 180 units to the side, while the canvas is only 15 in front
        // of the camera, so the button is out of view.
        AddButton("_far", "Far away", 90_000, 0);
        Assert.Throws<PilotException>(() => pilot.Expect("Far away"));
    }

    [Theory]
    [InlineData("covered", "\"Play\" cannot be clicked: /canvas/plate covers it. On the screen: \"Play\", \"Play later\".")]
    [InlineData("hidden", "\"Play\" cannot be clicked: it is not there. Nothing can be read on the screen.")]
    [InlineData("switched off", "\"Play\" cannot be clicked: it is switched off. On the screen: \"Play\", \"Play later\".")]
    [InlineData("faded", "\"Play\" cannot be clicked: it is not there. Nothing can be read on the screen.")]
    [InlineData("masked", "\"Play\" cannot be clicked: it is not there. Nothing can be read on the screen.")]
    public void CannotClickWhatAPersonCouldNot(string how, string fault)
    {
        switch (how)
        {
            case "covered":
                // Half transparent, the plate stops the click but leaves the labels legible, so
                // the fault still lists them; the opaque one below hides them too.
                AddPlate(0.5f);
                break;
            case "hidden":
                AddPlate(1);
                break;
            case "switched off":
                canvas.Add<CanvasGroup>().IsInteractable = false;
                break;
            case "faded":
                canvas.Add<CanvasGroup>().Alpha = 0;
                break;
            case "masked":
                // The mask shows heights 380 to 680. "_play" ends at 356 and is cut off where it
                // stands; "_later" begins at 400 and must be moved down by 200, or its label would
                // still be read.
                var list = Add("list", new Vector2(0, 380), new Vector2(1280, 300), canvas);
                list.Add<Mask>();
                canvas.Find("_play")!.SetParent(list);
                canvas.Find("_later")!.SetParent(list);
                canvas.Find("list/_later")!.Get<UIRect>()!.AnchoredPosition -= new Vector2(0, 200);
                break;
        }
        Assert.Equal(fault, Assert.Throws<PilotException>(() => pilot.Click("Play")).Message);
        Assert.Empty(clicked);
    }

    [Fact]
    public void WaitsForWhatIsAboutToCome()
    {
        var late = AddButton("_late", "Late", 100, 100);
        late.SetActive(false);
        // The canvas runs the task, since the button itself is inactive until then. The click has
        // to let the stage's time pass for it to appear.
        canvas.StartTask(Appear());
        pilot.Click("Late");
        Assert.Equal(["Late"], clicked);
        Assert.InRange(host.Stage.Clock.Time, 2, 2.2);

        System.Collections.IEnumerator Appear()
        {
            yield return Wait.Seconds(2);
            late.SetActive(true);
        }
    }

    [Fact]
    public void WalkTellsWhichStepCouldNotBeDone()
    {
        var walk = new Walk("first.walk", """
            expect "Play"     # and so on
            click _later
            sleep 1.5
            expect-not "Over \"there\""
            wait "Nowhere" 2
            """);
        Assert.Equal(
            "first.walk:5: wait \"Nowhere\" 2\n  After 2 s there is no \"Nowhere\" yet. On the screen: \"Play\", \"Play later\".",
            walk.Follow(pilot));
        Assert.Equal(["Play later"], clicked);
    }

    [Theory]
    [InlineData("click \"Play", "w:1: a quote is left open.")]
    [InlineData("\n jump 3", "w:2: \"jump 3\" is no step that can be done here.")]
    [InlineData("sleep long", "w:1: \"long\" is no number.")]
    [InlineData("sleep 1\nfresh", "w:2: \"fresh\" is no step that can be done here.")]
    public void FaultsInAWalkAreFoundBeforeItBegins(string text, string fault) =>
        Assert.Equal(fault, Assert.Throws<UsageException>(() => new Walk("w", text)).Message);
}
