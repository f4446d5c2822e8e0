/*
 * Plays motions on scene objects frame by frame and checks the states, transforms, opacity and
 * clip events that result. Motions come from the shared content files through Shared, or from XML
 * inside a test, and Make puts them on an object. A test then sets parameters, lets the stage run
 * frames and looks at the outcome; parameters act when the animator is next moved on, not when
 * they are set. Each test has its own stage, and whatever that stage logs fails the test in
 * Dispose.
 */
using System.Numerics;
using System.Runtime.CompilerServices;

namespace Orvo.Runtime.Tests;

public sealed class AnimatorTests : IDisposable
{
    readonly Stage stage = new();
    readonly List<string> log = [];

    public AnimatorTests() => stage.Log.Listener = log.Add;

    public void Dispose()
    {
        stage.Dispose();
        // Comes after the stage is disposed, so that faults logged during the clean-up count too.
        Assert.Empty(log);
    }

    /// <summary>
    /// Hears the calls of a clip, which find its methods by name. Heard keeps them in the order of
    /// their arrival, and Then lets a test act from inside a call.
    /// </summary>
    sealed class Listener : Component
    {
        public List<string> Heard { get; } = [];
        public Action? Then { get; set; }

        [ClipEvent]
        public void CallEvent(string name)
        {
            Heard.Add(name);
            Then?.Invoke();
        }

        /// <summary>
        /// The motion gives its argument as text, "0.5", which must arrive here as a number.
        /// </summary>
        [ClipEvent]
        void CameraShake(float factor) => Heard.Add($"shake {factor}");
    }

    /// <summary>
    /// The compiler fills in the path of this source file. The first ".." takes off the file name
    /// and the other three climb to the folder that holds both tests and content, so moving this
    /// file to another depth breaks the path.
    /// </summary>
    static Motion Shared(string name, [CallerFilePath] string here = "") =>
        Motion.Read(name, File.ReadAllText(Path.Combine(here, "../../../../content/motions", name + ".xml")));

    static Animator Make(Motion motion, SceneObject? thing = null) =>
        (thing ?? new SceneObject("thing")).Add(new Animator { Motion = motion });

    /// <summary>The calls that code makes for a page in one frame, and the states that the following frames show.</summary>
    [Theory]
    [InlineData("popup", "", "ui_common_popup_close")]
    [InlineData("popup", "open", "ui_common_popup_normal ui_common_popup_open")]
    [InlineData("popup", "tutorial", "ui_common_popup_normal ui_common_popup_open")]
    [InlineData("popup", "open | close open", "ui_common_popup_normal ui_common_popup_open")]
    [InlineData("popup", "open close", "ui_common_popup_close")]
    [InlineData("popup", "open close open", "ui_common_popup_normal ui_common_popup_open")]
    [InlineData("popup", "open | close", "ui_common_popup_close")]
    [InlineData("page", "open | close open", "opening open")]
    [InlineData("main", "open | close open close", "closed")]
    [InlineData("tool", "+open openTrigger", "opening open")]
    [InlineData("tool", "+open openTrigger | -open +open openTrigger", "opening open")]
    [InlineData("tool", "+open openTrigger | -open", "closed")]
    [InlineData("tool", "+open openTrigger -open", "closed")]
    [InlineData("widget", "open", "open")]
    [InlineData("widget", "open | close", "close closed")]
    [InlineData("widget", "open close", "close closed")]
    [InlineData("jump", "open", "jump still")]
    [InlineData("badge", "", "open")]
    [InlineData("reward", "open", "open")]
    [InlineData("pulse", "+on | -on", "still")]
    public void SharedMotionsEndWhereCodeWantsThem(string motion, string calls, string states)
    {
        var animator = Make(Shared(motion));
        // Calls between two bars fall between the same two frames. "open | close open" runs 60
        // frames, sets open, runs 60 more, then sets close and open together, and only what
        // follows is recorded. An empty text still gives one round, without calls.
        foreach (string frame in calls.Split('|'))
        {
            stage.RunFrames(60);
            foreach (string call in frame.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            {
                // "+open" and "-open" set a bool to true and false; a bare word sets a trigger.
                if (call[0] is '+' or '-')
                    animator.SetBool(call[1..], call[0] == '+');
                else
                    animator.SetTrigger(call);
            }
        }
        var seen = new List<string>();
        for (int i = 0; i < 60; i++)
        {
            stage.RunFrame();
            // Notes a state only when it differs from the last one noted, so a state that is left
            // and entered again would appear twice.
            if (seen.LastOrDefault() != animator.State().Name)
                seen.Add(animator.State().Name);
        }
        Assert.Equal(states, string.Join(' ', seen));
        // Time is a share of the clip, so 1 means that the last state has played to its end and 60
        // frames were enough.
        Assert.Equal(1, animator.State().Time);
    }

    [Fact]
    public void ClosedPopupIsUnseenAndLetsPointersThroughFromItsFirstMoment()
    {
        var page = new SceneObject("page");
        var panel = new SceneObject("panel", page);
        var animator = Make(Shared("popup"), page);
        // Nobody added this group: the animator brings it, and has already applied the closed
        // state before a frame has run.
        var group = page.Get<CanvasGroup>()!;
        Assert.Equal((0, false), (group.Alpha, group.BlocksPointers));

        animator.SetTrigger("open");
        Assert.Equal("ui_common_popup_close", animator.State().Name); // answers only after the scripts of the frame
        stage.RunFrames(7);
        Assert.Equal((1, true), (group.Alpha, group.BlocksPointers));
        // The panel grows a little beyond its full size before it settles at exactly 1, five
        // frames later.
        Assert.InRange(panel.LocalScale.X, 1.02f, 1.03f);
        stage.RunFrames(5);
        Assert.Equal(Vector3.One, panel.LocalScale);
    }

    [Fact]
    public void MotionThatBeganWhileTimeStoodStillGoesOnWithIt()
    {
        var page = new SceneObject("page");
        var animator = Make(Shared("popup"), page);
        stage.Clock.Scale = 0;
        animator.SetTrigger("open");
        // The trigger is set and these frames pass while the clock stands still. The popup must
        // neither lose the trigger nor stay stuck once time runs again.
        stage.RunFrames(3);
        stage.Clock.Scale = 1;
        stage.RunFrames(12);
        Assert.Equal(1, page.Get<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void EventsComeOnceEachTimeTheirClipPlays()
    {
        var animator = Make(Motion.Read("steps", """
            <motion>
              <state name="wait"><to state="play" on="go"/></state>
              <state name="play">
                <call method="CallEvent" with="first" at="0"/>
                <call method="CameraShake" with="0.5" at="0.1"/>
                <call method="CallEvent" with="last" at="0.2"/>
                <to state="wait" after="end"/>
              </state>
            </motion>
            """));
        var listener = animator.Object.Add<Listener>();
        for (int round = 0; round < 2; round++)
        {
            animator.SetTrigger("go");
            // Thirty frames outlast the clip of 0.2 seconds, so the motion is back in "wait" when
            // the next "go" comes.
            stage.RunFrames(30);
        }
        Assert.Equal(["first", "shake 0.5", "last", "first", "shake 0.5", "last"], listener.Heard);

        animator.SetTrigger("go");
        stage.RunFrame();
        animator.Advance(10); // a stall leaves no event out
        // Six calls from the two rounds and three from this one, though a single step jumped over
        // the later ones.
        Assert.Equal(9, listener.Heard.Count);

        listener.Heard.Clear();
        // Starts at 0.75 of 0.2 seconds, which is 0.15: the calls at 0 and 0.1 lie behind it and
        // must stay unheard.
        animator.Play("play", time: 0.75f);
        stage.RunFrames(30);
        Assert.Equal(["last"], listener.Heard);
    }

    [Fact]
    public void EventMaySwitchItsObjectOff()
    {
        var animator = Make(Shared("toast"));
        var listener = animator.Object.Add<Listener>();
        // Switches the object off from within the animator's own step, while it is still handing
        // out the call.
        listener.Then = () => animator.Object.SetActive(false);
        stage.RunFrames(200);
        Assert.Equal(["close"], listener.Heard);
        // Switching it on again starts the motion anew, so its call comes a second time.
        animator.Object.SetActive(true);
        stage.RunFrames(200);
        Assert.Equal(["close", "close"], listener.Heard);
    }

    [Fact]
    public void AnInactiveObjectLosesItsParametersAndStartsAnew()
    {
        var animator = Make(Shared("tool"));
        animator.SetBool("open", true);
        animator.SetTrigger("openTrigger");
        stage.RunFrames(30);
        animator.Object.SetActive(false);
        Assert.False(animator.IsInitialized);
        // Set while the object is inactive, this must leave no trace: the bool reads false after
        // the object is switched on.
        animator.SetBool("open", true);
        animator.Object.SetActive(true);
        Assert.False(animator.GetBool("open"));
        Assert.Equal("closed", animator.State().Name);
    }

    [Fact]
    public void PartsMoveFromWhereTheyStandAlsoWhenCodeMovesThemMeanwhile()
    {
        var thing = new SceneObject("thing") { LocalPosition = new Vector3(5, 0, 0) };
        var animator = Make(Motion.Read("hop", """
            <motion>
              <state name="still"><to state="hop" on="hop"/></state>
              <state name="hop"><place keys="0:0,0 0.1:0,2 0.2:0,0"/><to state="still" after="end"/></state>
            </motion>
            """), thing);
        animator.SetTrigger("hop");
        stage.RunFrames(6);
        // The keys are offsets from where the thing stands: about 0.1 seconds in, the offset is
        // near its peak of 2, on top of a Y of 0.
        Assert.InRange(thing.LocalPosition.Y, 1.9f, 2);
        // Moved in the middle of the hop, the thing must take this as its new base. The last
        // offset is 0,0, so it ends exactly here and not back at 5,0,0.
        thing.LocalPosition = new Vector3(7, 1, 0);
        stage.RunFrames(12);
        Assert.Equal(new Vector3(7, 1, 0), thing.LocalPosition);
    }

    [Fact]
    public void CopyOfAClosedPageOpensAsTheTemplateHasIt()
    {
        var page = new SceneObject("page");
        // The opacity that the page has before its animator comes is the one to return to when
        // open.
        page.Add<CanvasGroup>().Alpha = 0.9f;
        Make(Shared("widget"), page);
        stage.RunFrame();
        // The closed page shows opacity 0 at this moment, yet its copy must open to 0.9 and not
        // take the 0 for its own value.
        var copy = page.Clone();
        copy.Get<Animator>()!.SetTrigger("open");
        stage.RunFrames(30);
        copy.Get<Animator>()!.Object.SetActive(false);
        Assert.Equal(0.9f, copy.Get<CanvasGroup>()!.Alpha);
        Assert.Equal(0, page.Get<CanvasGroup>()!.Alpha);
    }

    [Fact]
    public void NumbersLeadOnOrSayWhereInTheClipItStands()
    {
        var animator = Make(Motion.Read("store", """
            <motion>
              <state name="fill" time="Amount"><scale keys="0:1 1:2"/><to state="full" if="Amount>0.9 grade=2 !locked"/></state>
              <state name="full"/>
            </motion>
            """));
        animator.SetFloat("Amount", 0.95f);
        stage.RunFrame();
        // Amount serves as the time of the clip: between scale 1 at 0 and 2 at 1, the value 0.95
        // gives 1.95.
        Assert.Equal(1.95f, animator.Object.LocalScale.X, 3);
        animator.SetInteger("grade", 2);
        // All three conditions must hold together. Amount and grade now do, so the lock alone
        // keeps the state at "fill".
        animator.SetBool("locked", true);
        stage.RunFrame();
        Assert.Equal("fill", animator.State().Name);
        animator.SetBool("locked", false);
        stage.RunFrame();
        Assert.Equal("full", animator.State().Name);
        // "full" has no scale of its own, so the object goes back to the size it had before.
        Assert.Equal(1, animator.Object.LocalScale.X);
    }

    [Fact]
    public void ItsOwnerCanMoveItInStepsAndHoldIt()
    {
        var animator = Make(Shared("toast"));
        var listener = animator.Object.Add<Listener>();
        // With this component on the object, frames no longer move the animator; only Advance
        // does, as the time of 0 after 200 frames shows.
        animator.Object.Add<Pacer>();
        stage.RunFrames(200);
        Assert.Equal(0, animator.State().Time);
        // Speed scales the steps of Advance as well: at 0 even five seconds lead nowhere, and at 2
        // the 60 steps below count as 120.
        animator.Speed = 0;
        animator.Advance(5);
        Assert.Empty(listener.Heard);
        animator.Speed = 2;
        for (int i = 0; i < 60; i++)
            animator.Advance(Clock.Step);
        Assert.Equal(["close"], listener.Heard);
    }

    [Theory]
    [InlineData("<motion>\n<state name=\"a\"><to state=\"b\"/></state></motion>",
        "line 2: <to> leads to \"b\", which is no state of its layer")]
    [InlineData("<motion><state name=\"a\"><place keys=\"0\"/></state></motion>",
        "line 1: <place> has the key \"0\", which is no time:value")]
    [InlineData("<motion><state name=\"a\"><spin/></state></motion>", "line 1: <spin> is nothing that a state can have")]
    [InlineData("<motion/>", "line 1: <motion> has no state")]
    public void FaultsAreNamedWithTheirLine(string xml, string fault) =>
        Assert.Equal(fault, Assert.Throws<FormatException>(() => Motion.Read("faulty", xml)).Message);
}
