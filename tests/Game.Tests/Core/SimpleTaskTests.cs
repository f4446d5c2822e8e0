using System.Collections;
using Orvo.Runtime;

namespace Orvo.Game.Tests;

public sealed class SimpleTaskTests : IDisposable
{
    readonly Stage stage = new(new PretendedClock(0.1f));
    readonly SimpleTask runner;
    readonly List<string> said = [];
    readonly List<string> lines = [];

    public SimpleTaskTests()
    {
        stage.Log.Listener = lines.Add;
        runner = new SceneObject("NetTask").Add<SimpleTask>();
        stage.RunFrame();
        stage.RunFrame();
    }

    public void Dispose() => stage.Dispose();

    sealed class Later(Func<bool> isDone) : IOperation
    {
        public bool IsDone => isDone();
    }

    /// <summary>A task that notes its name and the frame at each step, and yields the given values in order.</summary>
    IEnumerator Task(string name, params object?[] wishes)
    {
        try
        {
            foreach (object? wish in wishes)
            {
                Say(name);
                yield return wish is "self" ? this : wish is Exception fault ? throw fault : wish;
            }
            Say(name);
        }
        finally
        {
            Say(name + ".");
        }
    }

    void Say(string what) => said.Add(what + (stage.Clock.Frame - 2));

    /// <summary>Frames count from the one that follows the call of AddTask.</summary>
    [Theory]
    [InlineData("a step costs a frame; the next task follows two frames later", "a1 a2 a3 a.3 b5 b.5")]
    [InlineData("a nested task begins a frame later, and so goes on its parent", "a1 n2 m3 m4 m.4 n5 n.5 a6 a.6 b8 b.8")]
    [InlineData("a sequence makes a task", "a1 s2 a3 a.3 b5 b.5")]
    [InlineData("a wait costs itself and a frame", "a1 a5 a.5 b7 b.7")]
    [InlineData("so does other work", "a1 a6 a.6 b8 b.8")]
    [InlineData("any other value is a frame", "a1 a2 a.2 b4 b.4")]
    [InlineData("a failure drops its whole stack, and the next task follows", "a1 n2 n.2 a.2 b4 b.4")]
    public void Steps_take_their_frames(string rule, string expected)
    {
        runner.AddTask(rule switch
        {
            "a step costs a frame; the next task follows two frames later" => Task("a", null, null),
            "a nested task begins a frame later, and so goes on its parent" => Task("a", Task("n", Task("m", [null]))),
            "a sequence makes a task" => Task("a", Sequence()),
            "a wait costs itself and a frame" => Task("a", Wait.Seconds(0.3f)),
            "so does other work" => Task("a", new Later(() => stage.Clock.Frame - 2 >= 5)),
            "any other value is a frame" => Task("a", 7),
            _ => Task("a", Task("n", new InvalidOperationException("broken"))),
        });
        runner.AddTask(Task("b"));
        Assert.Empty(said);
        Assert.True(runner.isProgress);
        stage.RunFrames(12);
        Assert.Equal(expected, string.Join(" ", said));
        Assert.Equal(rule.StartsWith("a failure") ? 1 : 0, lines.Count);

        IEnumerable Sequence()
        {
            Say("s");
            yield break;
        }
    }

    [Fact]
    public void Stop_lets_the_running_task_end_and_drops_the_others()
    {
        runner.AddTask(Task("a", null, null));
        runner.AddTask(Task("b"));
        stage.RunFrame();
        runner.Stop();
        runner.AddTask(Task("c"));
        stage.RunFrames(8);
        Assert.Equal("a1 a2 a3 a.3", string.Join(" ", said));
        runner.Play();
        Assert.Equal("c9 c.9", string.Join(" ", said.Skip(4)));
    }
}
