/*
 * Sends requests through Kernel.net and checks the order in which their outcomes come back. The
 * error listener and the answer callbacks write into one shared list, so a lost request leaves its
 * error code and then "none". RunUntil runs frames until enough entries are there, returns them as
 * one line and empties the list for the next step.
 */
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests the connection to the game server: one request after the other, and what happens when it breaks.</summary>
public sealed class RequestTests : IDisposable
{
    const string Known = "../pages/forum", Unknown = "nothing";

    readonly ServedGame game = new();
    readonly List<string> told = [];

    public RequestTests()
    {
        game.Run(Kernel.service.CheckGameService());
        Kernel.net.SetErrorListener((code, _) => told.Add(code.ToString()));
    }

    public void Dispose() => game.Dispose();

    void Send(string path) => Kernel.net.Send(
        path, new FormFields(), form => form.Add("COOKIE", "c"), answer => told.Add(answer is null ? "none" : "answer"));

    string RunUntil(int count)
    {
        // Real time, not the stage's clock: after 20 seconds the entries so far are returned, and
        // the caller's comparison fails.
        var end = DateTime.UtcNow.AddSeconds(20);
        while (told.Count < count && DateTime.UtcNow < end)
            game.Game.Stage.RunFrame();
        string all = string.Join(" ", told);
        told.Clear();
        return all;
    }

    [Fact]
    public void After_a_break_nothing_more_is_sent_until_the_title()
    {
        Send(Known);
        Send(Unknown);
        Send(Known); // in the queue before the break: still goes out
        Assert.Equal("answer SendFail none answer", RunUntil(4));
        // Only the callback hears of this one: had the listener been called first, the single
        // entry would be "SendFail". The error stays in lastError until Kernel.Reset.
        Send(Known);
        Assert.Equal("none", RunUntil(1));
        Assert.Equal(ErrorCode.SendFail, Kernel.net.lastError);
        Kernel.Reset();
        Send(Known);
        Assert.Equal("answer", RunUntil(1));
    }

    [Fact]
    public void A_server_that_says_nothing_is_given_up_after_ten_seconds()
    {
        game.Game.Stage.Parts.Get<OutsideWork>().Patience = TimeSpan.FromSeconds(0.2);
        game.World.Conditions.Now = new Conditions { Line = LineState.Silent };
        double start = game.Game.Stage.Clock.Time;
        Send("../api/baseinfo.aspx");
        Assert.Equal("TimeOut none", RunUntil(2));
        Assert.InRange(game.Game.Stage.Clock.Time - start, 10, 10.5); // frames of a tenth
    }

    /// <summary>
    /// The words of the expected line are counted to know how many entries to wait for, 2 or 4. A
    /// request with retries ends in TimeOut, where a plain one to the same path gives SendFail.
    /// </summary>
    [Theory]
    [InlineData(Known, "answer hide")]
    [InlineData(Unknown, "show hide TimeOut none")]
    public void What_must_not_be_lost_is_tried_again(string path, string expected)
    {
        Kernel.net.Send(
            path, new FormFields(), tryCount: 3, requestDelay: 5, notifyTime: 3, null,
            show => told.Add(show ? "show" : "hide"), answer => told.Add(answer is null ? "none" : "answer"));
        Assert.Equal(expected, RunUntil(expected.Split(' ').Length));
    }
}
