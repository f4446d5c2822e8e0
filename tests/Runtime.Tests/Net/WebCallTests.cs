using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Orvo.Runtime.Tests;

/// <summary>A server that answers every connection with the same bytes, and keeps the requests.</summary>
sealed class TinyServer : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly List<TcpClient> callers = []; // who is forgotten is hung up on when memory is cleared

    /// <param name="answer">The answer; null to send nothing at all.</param>
    /// <param name="closes">Whether it closes the connection afterwards.</param>
    public TinyServer(string? answer, bool closes = true)
    {
        listener.Start();
        _ = Task.Run(async () =>
        {
            while (true)
            {
                var caller = await listener.AcceptTcpClientAsync();
                callers.Add(caller);
                var stream = caller.GetStream();
                Request = await ReadRequest(stream);
                await stream.WriteAsync(Encoding.UTF8.GetBytes((answer ?? "").Replace("\n", "\r\n")));
                if (closes)
                    caller.Dispose();
            }
        });
    }

    public string Address => $"http://{listener.LocalEndpoint}/x";

    public string Request { get; private set; } = "";

    static async Task<string> ReadRequest(Stream stream)
    {
        var text = new StringBuilder();
        byte[] buffer = new byte[4096];
        int size = -1;
        while (size < 0 || text.Length < size)
        {
            int count = await stream.ReadAsync(buffer);
            text.Append(Encoding.Latin1.GetString(buffer, 0, count));
            string all = text.ToString();
            int head = all.IndexOf("\r\n\r\n", StringComparison.Ordinal);
            int length = all.IndexOf("Content-Length: ", StringComparison.Ordinal);
            if (head >= 0)
                size = head + 4 + (length < 0 ? 0 : int.Parse(all[(length + 16)..all.IndexOf('\r', length)]));
        }
        return text.ToString();
    }

    public void Dispose() => listener.Dispose();
}

public sealed class WebCallTests : IDisposable
{
    readonly Stage stage = new();

    public void Dispose() => stage.Dispose();

    void RunUntil(Func<bool> done)
    {
        var end = DateTime.UtcNow.AddSeconds(10);
        while (!done() && DateTime.UtcNow < end)
            stage.RunFrame();
        Assert.True(done());
    }

    [Theory]
    [InlineData("whole", "HTTP/1.1 200 OK\nContent-Length: 5\n\nhello", 200, null, "hello")]
    [InlineData("an error status with its text", "HTTP/1.1 503 Closed\nContent-Length: 5\n\nlater", 503, "503 Closed", "later")]
    [InlineData("cut off", "HTTP/1.1 200 OK\nContent-Length: 50\n\nhello", 0, "The response ended prematurely", "")]
    [InlineData("no HTTP", "hello\n\n", 0, "Received an invalid status line", "")]
    [InlineData("silent", null, 0, "The server does not answer.", "")]
    public void An_answer_is_told_as_it_came(string kind, string? answer, int status, string? error, string text)
    {
        using var server = new TinyServer(answer, closes: kind != "silent");
        var call = new WebCall(server.Address) { Silence = TimeSpan.FromSeconds(kind == "silent" ? 0.1 : 10) }.Start();
        Assert.False(call.IsDone);
        RunUntil(() => call.IsDone);
        Assert.Equal((status, text), (call.Status, call.Text));
        Assert.StartsWith(error ?? "", call.Error ?? "");
        Assert.Equal(error is null, call.Error is null);
        Assert.True(stage.Clock.Time < 0.1, "The pretended clock stands still while a request is under way.");
    }

    [Fact]
    public void Time_outs_of_the_game_come_even_when_a_server_never_answers()
    {
        using var server = new TinyServer(null, closes: false);
        stage.Parts.Get<OutsideWork>().Patience = TimeSpan.FromSeconds(0.05);
        var call = new WebCall(server.Address).Start();
        RunUntil(() => stage.Clock.Time > 10);
        call.Abort();
        stage.RunFrames(20);
        Assert.False(call.IsDone);
    }

    [Fact]
    public void A_slow_line_can_be_tried_out()
    {
        using var server = new TinyServer("HTTP/1.1 200 OK\nConnection: close\nContent-Length: 0\n\n");
        stage.Parts.Get<Network>().Lag = 2;
        var call = new WebCall(server.Address).Start();
        RunUntil(() => call.IsDone);
        Assert.InRange(stage.Clock.Time, 2, 2.1);
    }

    [Fact]
    public void Forms_are_sent_as_text_or_with_a_file_in_parts()
    {
        using var server = new TinyServer("HTTP/1.1 200 OK\nConnection: close\nContent-Length: 0\n\n");
        var form = new FormFields();
        form.Add("ID", "a b&c");
        form.Add("ID", "é");
        var call = new WebCall(server.Address, form).Start();
        RunUntil(() => call.IsDone);
        Assert.Contains("Content-Length: 20\r\n", server.Request);
        Assert.EndsWith("\r\n\r\nID=a+b%26c&ID=%C3%A9", server.Request);

        form.Add("RP_FILE", [1, 2, 3]);
        call = new WebCall(server.Address, form).Start();
        RunUntil(() => call.IsDone);
        Assert.Contains("name=\"ID\"\r\n\r\na b&c\r\n", server.Request);
        Assert.Contains(
            "name=\"RP_FILE\"; filename=\"RP_FILE.dat\"\r\nContent-Type: application/octet-stream\r\n\r\n\u0001\u0002\u0003\r\n",
            server.Request);
    }

    [Theory]
    [InlineData("HTTP/1.1 200 OK\nContent-Length: 5\n\nhello", "hello")]
    [InlineData("HTTP/1.1 200 OK\nContent-Length: 50\n\nhello", "old")]
    [InlineData("HTTP/1.1 404 Not Found\nContent-Length: 5\n\nhello", "old")]
    public void A_file_is_replaced_only_by_a_whole_answer(string answer, string expected)
    {
        using var server = new TinyServer(answer);
        var folder = stage.Parts.Get<UserFolder>();
        folder.Write("packages/a.zip", "old"u8);
        var call = new WebCall(server.Address) { File = folder.PathOf("packages/a.zip") }.Start();
        RunUntil(() => call.IsDone);
        Assert.Equal(expected, Encoding.UTF8.GetString(folder.Read("packages/a.zip")!));
        Assert.Equal(expected == "old", call.Error is not null);
        Assert.Single(folder.List("packages", "*"));

        var local = new WebCall(folder.PathOf("packages/a.zip")).Start();
        RunUntil(() => local.IsDone);
        Assert.Equal(expected, local.Text);
    }

    [Fact]
    public void A_host_is_looked_up()
    {
        var check = new HostCheck("localhost");
        RunUntil(() => check.IsDone);
        Assert.Equal("127.0.0.1", check.Address);
    }

    [Fact]
    public void An_answer_has_a_greatest_time_in_all()
    {
        using var stage = new Stage();
        using var server = new TinyServer("HTTP/1.1 200 OK\nContent-Length: 100\n\nslow", closes: false);
        using var call = new WebCall(server.Address) { Deadline = TimeSpan.FromSeconds(0.2) }.Start();
        for (int i = 0; !call.IsDone && i < 1000; i++)
        {
            Thread.Sleep(10);
            stage.RunFrame();
        }
        Assert.Equal("The server does not answer.", call.Error);
    }
}
