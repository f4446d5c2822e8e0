using System.Net.WebSockets;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Threading.Channels;

namespace Orvo.LocalWorld;

/// <summary>A message from a Socket.IO client: its connect packet, an event, or the end of the connection.</summary>
abstract record SocketMessage(SocketSession From)
{
    public sealed record Connect(SocketSession From, string? Cookie) : SocketMessage(From);

    /// <param name="Args">The arguments: a string as its text, anything else as JSON.</param>
    public sealed record Event(SocketSession From, string Name, string[] Args) : SocketMessage(From);

    public sealed record Gone(SocketSession From) : SocketMessage(From);
}

/// <summary>How long a session waits: between two pings, for a pong, and for the connect packet.</summary>
sealed record SocketTimes(TimeSpan Ping, TimeSpan Pong, TimeSpan Connect)
{
    public static readonly SocketTimes Usual = new(TimeSpan.FromSeconds(25), TimeSpan.FromSeconds(20), TimeSpan.FromSeconds(10));

    /// <summary>Real time, unless a test sets it itself.</summary>
    public TimeProvider Clock { get; init; } = TimeProvider.System;
}

/// <summary>
/// The server's end of one Socket.IO connection: protocol 5 on Engine.IO 4, over a WebSocket, text in the main namespace only.
/// Any thread may send; nothing that sends ever waits for the client.
/// </summary>
sealed class SocketSession(WebSocket socket, SocketTimes times, Activity activity)
{
    const int LargestFrame = 4 << 10, MostUnsent = 200;

    // Engine.IO's packet types; in a "4", Socket.IO's type follows.
    const string Open = "0", Close = "1", Ping = "2", Pong = "3", Connect = "40", Disconnect = "41", Event = "42", Refusal = "44";

    static readonly TimeSpan closingTime = TimeSpan.FromSeconds(2);

    /// <summary>Writes Korean unescaped, which halves its size. No browser reads these packets as HTML.</summary>
    static readonly JsonSerializerOptions json = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    readonly Channel<string> unsent = Channel.CreateBounded<string>(MostUnsent);

    /// <summary>Cancelled when the client is late with its connect packet, a pong or the closing handshake.</summary>
    readonly CancellationTokenSource deadline = new(Timeout.InfiniteTimeSpan, times.Clock);

    volatile bool isConnected, isEnding;

    /// <summary>Whether a request asks for the one protocol version and transport that this server supports.</summary>
    public static bool IsAskedFor(string? version, string? transport) => (version, transport) is ("4", "websocket");

    public void Accept()
    {
        isConnected = true;
        ExpectPong();
        Send(Connect + Json(new { sid = Secrets.Make() }));
    }

    public void Refuse(string reason) => End(Refusal + Json(new { message = reason }));

    public void Emit(string name, params object[] args) => Send(Event + Json((object[])[name, .. args]));

    /// <summary>Disconnects the client for good, so that it does not reconnect by itself.</summary>
    public void Dismiss() => End(Disconnect);

    /// <summary>Drops the connection as a network fault would.</summary>
    public void Cut() => _ = deadline.CancelAsync();

    /// <summary>Serves the connection until it ends. The next packet is read when the one before was dealt with.</summary>
    public async Task Run(Func<SocketMessage, Task> hear, CancellationToken end)
    {
        using var over = CancellationTokenSource.CreateLinkedTokenSource(deadline.Token, end);
        deadline.CancelAfter(times.Connect);
        Send(Open + Json(new
        {
            sid = Secrets.Make(), upgrades = Array.Empty<string>(), pingInterval = (int)times.Ping.TotalMilliseconds,
            pingTimeout = (int)times.Pong.TotalMilliseconds, maxPayload = LargestFrame,
        }));
        await using var pings = times.Clock.CreateTimer(_ => Send(Ping), null, times.Ping, times.Ping);
        var writing = Write(over.Token);
        try
        {
            await Read(hear, over.Token);
        }
        catch (Exception exception) when (exception is WebSocketException or OperationCanceledException or IOException)
        {
            // The connection has broken, or was cut.
        }
        finally
        {
            End(null);
            await writing.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
            if (isConnected && !end.IsCancellationRequested)
                await hear(new SocketMessage.Gone(this));
        }
    }

    async Task Write(CancellationToken over)
    {
        await foreach (string packet in unsent.Reader.ReadAllAsync(over))
            await socket.SendAsync(Encoding.UTF8.GetBytes(packet), WebSocketMessageType.Text, endOfMessage: true, over);
        await socket.CloseOutputAsync(WebSocketCloseStatus.NormalClosure, null, over);
    }

    async Task Read(Func<SocketMessage, Task> hear, CancellationToken over)
    {
        byte[] frame = new byte[LargestFrame + 1];
        for (int length = 0; ;)
        {
            var part = await socket.ReceiveAsync(frame.AsMemory(length), over);
            length += part.Count;
            if (part.MessageType == WebSocketMessageType.Close)
                return;
            if (part.MessageType != WebSocketMessageType.Text || length > LargestFrame)
                Dismiss();
            else if (!part.EndOfMessage)
                continue;
            if (!isEnding && Take(Encoding.UTF8.GetString(frame, 0, length)) is { } message)
                await hear(message);
            length = 0;
        }
    }

    /// <summary>
    /// Deals with a packet, or returns the message that it has for the world. A malformed packet ends the connection.
    /// </summary>
    SocketMessage? Take(string packet)
    {
        activity.Note();
        try
        {
            switch (packet)
            {
                case Pong:
                    ExpectPong();
                    break;
                case Close or Disconnect:
                    End(null);
                    break;
                case ['4', '0', '/', ..] when packet.Split(',')[0][Connect.Length..] is not "/" and var space:
                    Send($"{Refusal}{space},{Json(new { message = "Invalid namespace" })}");
                    break;
                case ['4', '0', ..] when !isConnected:
                    return new SocketMessage.Connect(this, ReadCookie(Payload(packet)));
                case ['4', '2', ..] when isConnected:
                    return ReadEvent(Payload(packet));
                default:
                    Dismiss();
                    break;
            }
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            Dismiss();
        }
        return null;
    }

    /// <summary>
    /// The contents of a packet, without its types, the main namespace and the number of an acknowledgement, which nobody
    /// answers.
    /// </summary>
    static string Payload(string packet) => packet.AsSpan(2).TrimStart("/,0123456789").ToString();

    static string? ReadCookie(string auth) =>
        auth.Length > 0 && JsonElement.Parse(auth).TryGetProperty(Game.PK.cookie, out var cookie) ? cookie.GetString() : null;

    SocketMessage.Event ReadEvent(string payload)
    {
        var values = JsonElement.Parse(payload).EnumerateArray();
        return new(this, values.First().GetString() ?? "", [.. values.Skip(1).Select(value => value.ToString())]);
    }

    void ExpectPong()
    {
        if (isConnected && !isEnding)
            deadline.CancelAfter(times.Ping + times.Pong);
    }

    /// <summary>Queues a packet. A client that does not read is disconnected, or its packets would pile up here.</summary>
    void Send(string packet)
    {
        if (!unsent.Writer.TryWrite(packet) && !isEnding)
            Cut();
    }

    /// <summary>Sends what is left and begins the closing handshake.</summary>
    void End(string? lastPacket)
    {
        if (isEnding)
            return;
        isEnding = true;
        deadline.CancelAfter(closingTime);
        if (lastPacket is not null)
            Send(lastPacket);
        unsent.Writer.TryComplete();
    }

    static string Json(object value) => JsonSerializer.Serialize(value, json);
}
