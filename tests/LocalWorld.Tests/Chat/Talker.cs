using System.Net.WebSockets;
using System.Text;
using System.Text.Json;
using Orvo.Game;

namespace Orvo.LocalWorld.Tests;

/// <summary>A chat client without a game: it sends whatever packets a test gives it.</summary>
sealed class Talker : IDisposable
{
    public const string Closed = "closed", Broken = "broken";

    readonly ClientWebSocket socket = new() { Options = { Proxy = null } };

    static CancellationToken Patience => new CancellationTokenSource(TimeSpan.FromSeconds(60)).Token;

    /// <summary>Opens the WebSocket, and sends nothing.</summary>
    public Talker(string endpoint)
    {
        socket.ConnectAsync(new Uri($"ws://{endpoint}/socket.io/?EIO=4&transport=websocket"), Patience).GetAwaiter().GetResult();
        Assert.StartsWith("0{", Read());
    }

    /// <summary>Connects as the caller's login.</summary>
    public Talker(Caller caller) : this(caller.Endpoint)
    {
        Write($"40{{\"cookie\":\"{caller.Cookie}\"}}");
        Assert.StartsWith("40{\"sid\"", Read());
    }

    public void Write(string packet, WebSocketMessageType type = WebSocketMessageType.Text) =>
        socket.SendAsync(Encoding.UTF8.GetBytes(packet), type, endOfMessage: true, Patience).Wait();

    public void Emit(params object[] nameAndArgs) => Write("42" + JsonSerializer.Serialize(nameAndArgs));

    /// <summary>Returns the next packet, or how the connection has ended.</summary>
    public string Read()
    {
        var patience = Patience;
        byte[] frame = new byte[1 << 16];
        try
        {
            for (int length = 0; ;)
            {
                var part = socket.ReceiveAsync(frame.AsMemory(length), patience).AsTask().GetAwaiter().GetResult();
                length += part.Count;
                if (part.EndOfMessage)
                    return part.MessageType == WebSocketMessageType.Close ? Closed : Encoding.UTF8.GetString(frame, 0, length);
            }
        }
        catch (WebSocketException)
        {
            return Broken;
        }
    }

    /// <summary>The messages that have come since the last call. The echo of a later event shows that no more will.</summary>
    public List<ChattingMessage> Heard() =>
    [
        .. EventsBeforeEcho().Select(values => values[0] == "message"
            ? ChattingMessage.Parse_GeneralMessage(values[1..])
            : ChattingMessage.Parse_GuildMessage(values[1..])).OfType<ChattingMessage>(),
    ];

    /// <summary>The messages since the last call, as "name: text".</summary>
    public List<string> Texts() => Heard().ConvertAll(line => $"{line.name}: {line.msg}");

    public List<ChattingMessage> History(long guild = 0)
    {
        Emit("guild_message_history", $"{guild}", 0, 99);
        string records = EventsBeforeEcho().Single(values => values[0] == "guild_message_history")[3];
        return [.. JsonSerializer.Deserialize<string[]>(records)!.Select(record => ChattingMessage.Parse_HistoryRecord(record)!)];
    }

    List<string[]> EventsBeforeEcho()
    {
        Emit("join_guild", "echo");
        List<string[]> events = [];
        for (string packet; (packet = Read()) != "42[\"join_guild\",\"echo\"]";)
        {
            Assert.StartsWith("42", packet);
            events.Add([.. JsonElement.Parse(packet[2..]).EnumerateArray().Select(value => value.ToString())]);
        }
        return events;
    }

    public void Dispose() => socket.Dispose();
}
