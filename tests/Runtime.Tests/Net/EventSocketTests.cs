using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Orvo.Runtime.Tests;

/// <summary>Tests the chat client with the real Socket.IO server.</summary>
public sealed class EventSocketTests : IDisposable
{
    readonly string port;
    Peer server = new("server.js");
    readonly Stage stage = new(new PretendedClock());
    readonly List<string> told = [];

    public EventSocketTests() => port = server.Read();

    public void Dispose()
    {
        stage.Dispose();
        server.Dispose();
    }

    EventSocket Open(string cookie = "right", double patience = 20, double pause = 0.02)
    {
        var address = new Uri($"http://127.0.0.1:{port}/socket.io/");
        var socket = new EventSocket(address, new Dictionary<string, string> { ["cookie"] = cookie })
        {
            LongestPause = TimeSpan.FromSeconds(pause),
            Patience = TimeSpan.FromSeconds(patience),
        };
        int thread = Environment.CurrentManagedThreadId;
        socket.Connected += () => told.Add("connected");
        socket.Failed += reason => told.Add("failed: " + reason);
        socket.Received += (name, args) =>
            told.Add(Environment.CurrentManagedThreadId == thread ? string.Join('|', [name, .. args]) : "on another thread");
        socket.Open();
        RunUntil(() => socket.State != SocketState.Opening);
        return socket;
    }

    void RunUntil(Func<bool> isReached)
    {
        for (var watch = Stopwatch.StartNew(); !isReached(); Thread.Sleep(1))
        {
            Assert.True(watch.Elapsed.TotalSeconds < 60, string.Join('\n', told));
            stage.RunFrame();
        }
    }

    [Fact]
    public void Events_keep_their_arguments_and_their_order_both_ways()
    {
        var socket = Open();
        socket.Emit("echo", "안녕 a/b \"c\"", -1, long.MaxValue.ToString(), 4_000_000_000u, new[] { "x" });
        for (int i = 0; i < 200; i++)
            socket.Emit("echo", i);
        RunUntil(() => told.Count == 202);
        Assert.Equal(
            [
                "connected", "echo|안녕 a/b \"c\"|-1|9223372036854775807|4000000000|[\"x\"]",
                .. Enumerable.Range(0, 200).Select(i => $"echo|{i}"),
            ],
            told);
    }

    [Fact]
    public void A_pretended_clock_waits_for_the_echo()
    {
        stage.Parts.Get<OutsideWork>().Patience = TimeSpan.FromMinutes(1);
        var socket = Open();
        double sent = stage.Clock.Time;
        socket.Emit("echo");
        RunUntil(() => stage.Clock.Time > sent);
        Assert.Equal(["connected", "echo"], told);
    }

    [Fact]
    public void A_cut_line_comes_back_and_one_that_the_server_ends_does_not()
    {
        var socket = Open();
        socket.Emit("cut");
        RunUntil(() => told.Count(line => line == "connected") == 2);
        socket.Emit("dismiss");
        RunUntil(() => socket.State == SocketState.Closed);
        Assert.False(socket.Emit("echo"));
    }

    [Fact]
    public void It_comes_back_although_the_server_drops_it_again_while_it_connects()
    {
        var socket = Open(patience: 2);
        socket.Emit("stumble");
        RunUntil(() => told.Count(line => line == "connected") == 2);
        socket.Emit("echo", "still here");
        RunUntil(() => told.Contains("echo|still here"));
    }

    [Fact]
    public void A_refusal_closes_it()
    {
        Assert.Equal(SocketState.Closed, Open("wrong").State);
        Assert.Contains("wrong cookie", Assert.Single(told));
    }

    [Fact]
    public void It_comes_back_however_long_the_server_stays_away()
    {
        Open();
        server.Dispose();
        RunUntil(() => told.Count(line => line.StartsWith("failed")) > 20);
        server = new Peer("server.js", port);
        RunUntil(() => told.Count(line => line == "connected") == 2);
    }

    [Fact]
    public void A_server_that_takes_the_line_and_says_nothing_is_asked_again()
    {
        using var silent = new TcpListener(IPAddress.Loopback, 0);
        silent.Start();
        var socket = new EventSocket(new Uri($"http://{silent.LocalEndpoint}/socket.io/"), new Dictionary<string, string>())
        {
            LongestPause = TimeSpan.FromMilliseconds(20),
            Patience = TimeSpan.FromMilliseconds(200),
        };
        socket.Failed += told.Add;
        socket.Open();
        RunUntil(() => told.Count == 3);
    }

    [Fact]
    public void Who_needs_it_now_does_not_wait_for_the_next_attempt()
    {
        var socket = Open(pause: 1e6);
        server.Kill();
        RunUntil(() => socket.State == SocketState.Reconnecting);
        for (int attempts = 0; attempts < 10; attempts++)
        {
            socket.Hurry();
            RunUntil(() => told.Count(line => line.StartsWith("failed")) > attempts);
        }
    }

    [Fact]
    public void What_was_sent_before_closing_still_leaves()
    {
        var socket = Open();
        socket.Emit("goodbye");
        socket.Dispose();
        Assert.Equal(["goodbye", "disconnect"], [server.Read(), server.Read()]);
    }

    [Fact]
    public void Nonsense_does_not_make_it_deaf()
    {
        var socket = Open();
        socket.Emit("nonsense");
        RunUntil(() => told.Contains("nonsense") || told.Count(line => line == "connected") == 2);
        socket.Emit("echo", "still here");
        RunUntil(() => told.Contains("echo|still here"));
        Assert.DoesNotContain(told, line => line.StartsWith("huge"));
    }
}
