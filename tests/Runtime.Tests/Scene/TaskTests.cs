/*
 * Checks how tasks, iterators started on a scene object, wait and end. Frames last 0.1 seconds,
 * and Say puts the frame number before each word, so "5d" tells both what ran and when. xUnit
 * makes a new instance for each test, so none sees the stage, host or words of another.
 */
using System.Collections;

namespace Orvo.Runtime.Tests;

public sealed class TaskTests : IDisposable
{
    readonly Stage stage = new(new PretendedClock(0.1f));
    readonly SceneObject host;
    readonly List<string> said = [];

    public TaskTests() => host = new SceneObject("host");

    public void Dispose() => stage.Dispose();

    void Say(string what) => said.Add($"{stage.Clock.Frame}{what}");

    [Fact]
    public void Waits_take_their_frames()
    {
        host.StartTask(Steps());
        stage.RunFrames(12);
        // Null and zero seconds each cost one frame, 0.3 seconds three, so c in frame 2 leads to d
        // in 5. A nested iterator or task begins in the frame that yields it, and its waiter goes
        // on in the frame it ends.
        Assert.Equal("0a 1b 2c 5d 6nested 7end 7e 9other 9f", string.Join(" ", said));

        IEnumerator Steps()
        {
            Say("a");
            yield return null;
            Say("b");
            yield return Wait.Seconds(0);
            Say("c");
            yield return Wait.Seconds(0.3f);
            Say("d");
            yield return null;
            yield return Nested();
            Say("e");
            yield return host.StartTask(Other());
            Say("f");
        }

        IEnumerator Nested()
        {
            Say("nested");
            yield return null;
            Say("end");
        }

        IEnumerator Other()
        {
            yield return null;
            yield return null;
            Say("other");
        }
    }

    [Fact]
    public void A_task_ends_with_its_object_and_runs_its_finally()
    {
        int ends = 0;
        var stopped = host.StartTask(Endless())!;
        var left = host.StartTask(Endless())!;
        var self = host.StartTask(SwitchesOff());
        // Stop runs the finally at once. The task already stands inside its try by now; disposing
        // an iterator that never began would skip the finally.
        stopped.Stop();
        Assert.Equal(1, ends);
        stage.RunFrames(2);
        // SwitchesOff turns the host off in the first frame, which ends both itself and left: 1 +
        // 2 = 3.
        Assert.Equal(3, ends);
        Assert.True(left.IsDone);
        Assert.Null(host.StartTask(Endless()));
        host.SetActive(true);
        stage.RunFrames(2);
        Assert.Equal(3, ends);

        IEnumerator Endless()
        {
            try
            {
                while (true)
                    yield return null;
            }
            finally
            {
                ends++;
            }
        }

        IEnumerator SwitchesOff()
        {
            try
            {
                yield return null;
                host.SetActive(false);
                yield return null;
                Say("never");
            }
            finally
            {
                ends++;
            }
        }
    }

    [Fact]
    public void A_task_that_throws_ends_alone()
    {
        var lines = new List<string>();
        stage.Log.Listener = lines.Add;
        host.StartTask(Waits());
        stage.RunFrames(4);
        Assert.StartsWith("/host (task TaskTests.Breaks): System.InvalidOperationException: broken", Assert.Single(lines));
        // Breaks throws in frame 2, and the task waiting for it goes on in that same frame, as
        // after a normal end.
        Assert.Equal(["2after"], said);

        IEnumerator Waits()
        {
            yield return host.StartTask(Breaks());
            Say("after");
        }

        static IEnumerator Breaks()
        {
            yield return null;
            yield return null;
            throw new InvalidOperationException("broken");
        }
    }

    [Fact]
    public void Steps_are_waited_for_one_by_one()
    {
        host.StartTask(Steps());
        stage.RunFrame();
        // One 0.1 second frame holds five 0.02 second steps, and each wait ends at the next one.
        Assert.Equal("0s 1s 1s 1s 1s 1s", string.Join(" ", said));

        IEnumerator Steps()
        {
            while (true)
            {
                Say("s");
                yield return Wait.Step;
            }
        }
    }
}
