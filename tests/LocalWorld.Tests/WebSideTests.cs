/*
 * Checks a running local world from outside, over its own port: which requests it answers, and
 * with what status. Requests that an ordinary client would not send are written out as text by
 * Post and Form and go through StatusOf on a raw socket; the others go through a Caller. The test
 * framework makes a new instance for each case, so each case has a world of its own, which Dispose
 * ends.
 */
using System.Net;
using System.Net.Sockets;
using System.Text;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld.Tests;

/// <summary>Tests what a web page, or anybody else who finds the port, can do to the world.</summary>
public sealed class WebSideTests : IDisposable
{
    const string Register = "/game/acc/regist_guest.orvo";

    readonly TestWorld world = new();

    public void Dispose() => world.Dispose();

    /// <summary>
    /// Sends a request that is written out, and returns the status of its answer. "OWN" stands for the world's address.
    /// </summary>
    int StatusOf(string request)
    {
        // Without the timeout, a server that keeps the line open and says nothing would hang the
        // run instead of failing the test.
        using var line = new TcpClient { ReceiveTimeout = 30_000 };
        line.Connect(IPEndPoint.Parse(world.Host.Endpoint));
        string port = world.Host.Endpoint.Split(':')[1];
        line.GetStream().Write(Encoding.UTF8.GetBytes(request.Replace("OWN", world.Host.Endpoint).Replace("PORT", port)));
        // Reads the status line alone: "HTTP/1.1 403 Forbidden" split at spaces gives "403" at
        // index 1.
        return int.Parse(new StreamReader(line.GetStream()).ReadLine()!.Split(' ')[1]);
    }

    /// <summary>
    /// Content-Length counts characters, and before StatusOf fills in OWN and PORT. It is right
    /// only for ASCII bodies that contain neither word.
    /// </summary>
    static string Post(string type, string body) =>
        $"POST /game/bd/harv.orvo HTTP/1.1\r\nHost: OWN\r\nContent-Type: {type}\r\nContent-Length: {body.Length}\r\n\r\n{body}";

    static string Form(IEnumerable<string> fields) => Post("application/x-www-form-urlencoded", string.Join('&', fields));

    /// <summary>
    /// Host and Origin must both name this world, port included: the right address with port 1 is
    /// refused like a strange name. A path that leads out of /pages by ".." gets the 405 of the
    /// path it ends at.
    /// </summary>
    [Theory]
    [InlineData(200, "POST " + Register, "Host: OWN")]
    [InlineData(200, "GET /pages/forum", "Host: localhost:PORT\r\nOrigin: http://localhost:PORT")]
    [InlineData(403, "POST " + Register, "Host: OWN\r\nOrigin: https://pirates.example")]
    [InlineData(403, "POST " + Register, "Host: OWN\r\nOrigin: null")]
    [InlineData(403, "POST " + Register, "Host: OWN\r\nOrigin: http://127.0.0.1:1")]
    [InlineData(403, "POST " + Register, "Host: pirates.example:PORT")]
    [InlineData(403, "GET /pages/forum", "Host: pirates.example:PORT")]
    [InlineData(403, "GET /socket.io/?EIO=4&transport=websocket", "Host: OWN\r\nOrigin: https://pirates.example\r\n" +
        "Connection: Upgrade\r\nUpgrade: websocket\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: AAAAAAAAAAAAAAAAAAAAAA==")]
    [InlineData(405, "GET " + Register, "Host: OWN")]
    [InlineData(405, "GET /pages/.." + Register, "Host: OWN")]
    [InlineData(405, "DELETE /pages/forum", "Host: OWN")]
    public void Only_this_machines_own_programs_are_served(int status, string request, string headers) =>
        Assert.Equal(status, StatusOf($"{request} HTTP/1.1\r\n{headers}\r\nContent-Length: 0\r\n\r\n"));

    [Fact]
    public void A_world_whose_port_is_taken_finds_another()
    {
        // Asks for the very port that the first world still holds, so the login below must be
        // answered at a different one.
        using var second = new LocalWorldHost(new PretendedClock(), new Log(), port: world.Host.Port);
        Assert.NotEqual(world.Host.Port, second.Port);
        using var caller = new Caller(second.Endpoint);
        caller.LogIn();
    }

    /// <summary>
    /// Cases stand on both sides of a limit where they can: Limits.List equal names pass, one more
    /// fails. The F0, F1... names differ, so they test the number of fields instead. The 413 case
    /// only claims a large body and sends none, so the answer must come from the header alone.
    /// </summary>
    [Fact]
    public void What_is_too_large_or_malformed_never_reaches_the_game_server()
    {
        (int Status, string Request)[] cases =
        [
            (200, Form(Enumerable.Repeat("BIDS=1", Limits.List))),
            (400, Form(Enumerable.Repeat("BIDS=1", Limits.List + 1))),
            (400, Form(Enumerable.Range(0, Limits.Fields + 1).Select(number => $"F{number}=1"))),
            (400, Form(["NICK=" + new string('a', Limits.Text + 1)])),
            (400, Post("multipart/form-data; boundary=x", "--x\r\nContent-Disposition: form-data; name=a\r\n\r\nno end")),
            (400, Post("multipart/form-data", "no boundary")),
            (400, Post("application/x-www-form-urlencoded; charset=utf-7", "TIME=1")),
            (413, Form([]).Replace("Length: 0", $"Length: {Limits.Body + 1}")),
            (414, $"GET /{new string('a', Limits.Head)} HTTP/1.1\r\nHost: OWN\r\n\r\n"),
            (431, $"GET / HTTP/1.1\r\nHost: OWN\r\nFiller: {new string('a', Limits.Head)}\r\n\r\n"),
        ];
        Assert.Equal(cases.Select(each => each.Status), cases.Select(each => StatusOf(each.Request)));
    }

    [Fact]
    public void A_replay_has_a_greatest_size()
    {
        FormFields Upload(int size) => world.Me.FormOf(new Packet.Replay.ReqUpload { RP_FILE = new byte[size] });
        string path = new Packet.Replay.ReqUpload().url;

        // Exactly 262144 bytes must pass. Nothing is asserted here because Post throws when it is
        // refused, as the next call with one byte more shows.
        world.Me.Post(path, Upload(256 << 10));
        var fault = Assert.Throws<HttpRequestException>(() => world.Me.Post(path, Upload((256 << 10) + 1)));
        Assert.Equal(HttpStatusCode.BadRequest, fault.StatusCode);
    }
}
