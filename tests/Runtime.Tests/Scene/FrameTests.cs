/*
 * Pins down when a Stage calls the hooks of its components. The tests hang small recording
 * components on scene objects, run frames and compare the words gathered in the shared list. Said
 * joins and empties that list, so each check sees what came since the last one. A pretended clock
 * with a fixed frame length makes the number of 0.02 second steps in a frame predictable. The last
 * test leaves the hooks aside and checks how placements pass from parent to child.
 */
using System.Collections;
using System.Numerics;

namespace Orvo.Runtime.Tests;

public class FrameTests
{
    sealed class Teller(List<string> said, string name) : Component
    {
        protected override void OnWake() => Say("wake");
        protected override void OnEnabled() => Say("enabled");
        protected override void OnStart() => Say("start");
        protected override void OnEachStep() => Say("step");
        protected override void OnEachFrame() => Say("frame");
        protected override void OnAnimate() => Say("animate");
        protected override void OnLateFrame() => Say("late");
        protected override void OnDisabled() => Say("disabled");
        protected override void OnDestroyed() => Say("destroyed");
        protected override void OnApplicationPause(bool paused) => Say(paused ? "pause" : "resume");
        protected override void OnApplicationQuit() => Say("quit");
        void Say(string what) => said.Add(name + what);
    }

    readonly List<string> said = [];

    string Said()
    {
        string all = string.Join(" ", said);
        said.Clear();
        return all;
    }

    [Fact]
    public void A_frame_has_one_order()
    {
        using var stage = new Stage(new PretendedClock(0.05f));
        stage.TakingInput += () => said.Add("input");
        stage.LayingOut += () => said.Add("layout");
        stage.Drawing += () => said.Add("draw");
        var host = new SceneObject("host");
        host.Add(new Teller(said, ""));
        host.StartTask(Task());
        // StartTask runs the task at once up to its first yield, so "task" is said before any
        // frame.
        Assert.Equal("wake enabled task", Said());

        stage.RunFrame();
        // At 0.05 seconds a frame, steps fall due at 0.02 and 0.04; the 0.01 left over gives the
        // next frame three, at 0.06, 0.08 and 0.10. The task goes on after the frame hooks, and
        // its wait for the end of the frame is over after drawing, still in this frame.
        Assert.Equal("input start step step frame task animate late layout draw end", Said());
        stage.RunFrame();
        Assert.Equal("input step step step frame animate late layout draw", Said());

        IEnumerator Task()
        {
            said.Add("task");
            yield return null;
            said.Add("task");
            yield return Wait.EndOfFrame;
            said.Add("end");
        }
    }

    [Fact]
    public void A_component_follows_the_hierarchy()
    {
        using var stage = new Stage();
        var off = new SceneObject("off", active: false);
        var host = new SceneObject("host", off);
        var teller = host.Add(new Teller(said, ""));
        // Under an inactive parent nothing wakes. Waking waits until the host first becomes
        // active, and does not come again when it is switched later.
        Assert.Equal("", Said());

        host.SetParent(null);
        Assert.Equal("wake enabled", Said());
        host.SetParent(off);
        host.SetParent(null);
        Assert.Equal("disabled enabled", Said());
        teller.Enabled = false;
        stage.RunFrame();
        teller.Enabled = true;
        Assert.Equal("disabled enabled", Said());
        stage.Pause(true);
        stage.Pause(false);
        stage.Quit();
        Assert.Equal("pause resume quit", Said());

        host.Destroy();
        // Destroy takes effect during the next frame, so the component still exists here. That
        // frame may say other words first, hence EndsWith.
        Assert.True(teller.Exists());
        stage.RunFrame();
        Assert.EndsWith("disabled destroyed", Said());
        Assert.False(teller.Exists());
        Assert.False(host.Exists());
    }

    [Fact]
    public void What_wakes_in_a_phase_takes_part_from_the_next_one()
    {
        using var stage = new Stage(new PretendedClock(0.02f));
        var first = new SceneObject("first").Add(new Maker(said));
        stage.RunFrame();
        // The teller is made during the frame phase: it misses that phase and the steps before it,
        // but still starts in time for animate and late.
        Assert.Equal("wake enabled start animate late", Said());
    }

    sealed class Maker(List<string> said) : Component
    {
        bool isDone;

        protected override void OnEachFrame()
        {
            if (!isDone)
                new SceneObject("second").Add(new Teller(said, ""));
            isDone = true;
        }
    }

    sealed class Thrower(Action? then = null) : Component
    {
        protected override void OnEachFrame()
        {
            then?.Invoke();
            throw new InvalidOperationException("broken");
        }
    }

    [Fact]
    public void A_hook_that_throws_ends_that_call_alone()
    {
        using var stage = new Stage();
        var lines = new List<string>();
        stage.Log.Listener = lines.Add;
        int calls = 0;
        new SceneObject("bad", new SceneObject("root")).Add(new Thrower(() => calls++));
        new SceneObject("good").Add(new Teller(said, ""));
        stage.RunFrames(2);
        // The count goes up before the throw, so 2 shows that the hook is called again in the
        // second frame although it failed in the first.
        Assert.Equal(2, calls);
        Assert.Equal(2, lines.Count);
        Assert.Contains("/root/bad (Thrower, EachFrame)", lines[0]);
        Assert.Equal(2, said.Count(what => what == "frame"));
    }

    [Fact]
    public void A_stalled_frame_runs_all_steps_it_owes()
    {
        using var stage = new Stage(new PretendedClock(10));
        // The limit has to lie above the 10 second frame, so that all 10 / 0.02 = 500 steps come
        // due.
        stage.Clock.LargestDelta = 100;
        new SceneObject("host").Add(new Teller(said, ""));
        stage.RunFrame();
        Assert.Equal(500, said.Count(what => what == "step"));
        stage.Clock.Scale = 0;
        Said();
        stage.RunFrame();
        Assert.DoesNotContain("step", Said());
    }

    sealed class StepClock(List<string> said) : Component
    {
        /// <summary>
        /// Within a step the clock shows the step's own time and length, within a frame hook those
        /// of the frame.
        /// </summary>
        protected override void OnEachStep() => said.Add($"{Stage.Clock.Time:0.00}+{Stage.Clock.Delta:0.00}");
        protected override void OnEachFrame() => said.Add($"frame {Stage.Clock.Time:0.00}+{Stage.Clock.Delta:0.00}");
    }

    [Fact]
    public void Steps_have_the_same_times_at_every_frame_rate()
    {
        using var stage = new Stage(new PretendedClock(0.05f));
        new SceneObject("host").Add(new StepClock(said));
        stage.RunFrames(2);
        Assert.Equal("0.02+0.02 0.04+0.02 frame 0.05+0.05 0.06+0.02 0.08+0.02 0.10+0.02 frame 0.10+0.05", Said());
    }

    [Fact]
    public void Moving_a_parent_moves_its_children()
    {
        using var stage = new Stage();
        var parent =
            new SceneObject("parent") { LocalPosition = new(10, 0, 0), LocalEulerAngles = new(0, 90, 0), LocalScale = new(2) };
        // Scale comes first, then the turn, then the shift: (0, 0, 1) becomes (0, 0, 2), (2, 0, 0)
        // and at last (12, 0, 0).
        var child = new SceneObject("child", parent) { LocalPosition = new(0, 0, 1) };
        Near(new(12, 0, 0), child.Position); // z forward, turned clockwise: to the right
        Near(new(1, 0, 0), child.Forward);
        parent.LocalPosition = Vector3.Zero;
        Near(new(2, 0, 0), child.Position);
        child.SetParent(null);
        Near(new(2, 0, 0), child.LocalPosition);
        Near(new(0, 90, 0), child.LocalEulerAngles);
        child.SetParent(parent, keepWorldPlacement: false);
        // The local (2, 0, 0) is kept and now read in the parent's space: doubled to (4, 0, 0),
        // then turned to (0, 0, -4).
        Near(new(0, 0, -4), child.Position);
        child.Position = new(0, 0, 5);
        Near(new(0, 0, 5), child.Position);

        static void Near(Vector3 expected, Vector3 actual) =>
            Assert.True(Vector3.Distance(expected, actual) < 1e-3f, $"{actual} is not {expected}");
    }
}
