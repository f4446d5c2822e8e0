using System.Collections.Concurrent;
using System.Text.Json;
using System.Threading.Channels;
using Microsoft.Extensions.DependencyInjection;
using SocketIOClient;
using SocketIOClient.Common;
using SocketIOClient.Exceptions;
using SocketIOClient.Protocol.WebSocket;

namespace Orvo.Runtime;

public enum SocketState { Closed, Opening, Open, Reconnecting }

/// <summary>
/// A Socket.IO connection over WebSocket. This is the only class that uses the client library. The connection runs on pool
/// threads; its events are queued and raised between two frames, in the order of their arrival. It is opened once.
/// </summary>
/// <param name="address">The server's address, such as "http://host:port/socket.io/". The path is the transport's, not a
/// namespace.</param>
/// <param name="auth">The data that is sent with each handshake.</param>
public sealed class EventSocket(Uri address, IReadOnlyDictionary<string, string> auth) : IDisposable
{
    /// <summary>The longest pause after the first failed attempt to connect; it doubles with each further one.</summary>
    static readonly TimeSpan firstPause = TimeSpan.FromSeconds(5);

    /// <summary>
    /// The limits against a server that floods the client: the longest event, the most events that wait, and the most that are
    /// raised in a frame. Events beyond the first two limits are dropped.
    /// </summary>
    const int LongestEvent = 256 << 10, MostWaiting = 4096, MostInAFrame = 16;

    readonly Stage stage = Stage.Current;
    readonly ConcurrentQueue<Action> inbox = [];
    readonly Channel<(string Name, object[] Args)> outbox = Channel.CreateUnbounded<(string, object[])>();
    readonly CancellationTokenSource closing = new();
    readonly SemaphoreSlim hurry = new(0, 1);

    /// <summary>The events for which a pretended clock waits: the opening (null), or the next event with a name.</summary>
    readonly List<(string? Name, TaskCompletionSource Done)> awaited = [];

    /// <summary>Raised when the connection is open, for the first time or again.</summary>
    public event Action? Connected;

    public event Action? Disconnected;

    /// <summary>Raised when an attempt has failed or the server has refused, with the reason.</summary>
    public event Action<string>? Failed;

    /// <summary>
    /// Raised for each event, with its name and arguments. A string is passed as its text, null as "", anything else as JSON.
    /// </summary>
    public event Action<string, string[]>? Received;

    /// <summary>
    /// The state of the connection. It is closed before it is opened, after a refusal, and when either side ends it.
    /// </summary>
    public SocketState State { get; private set; }

    /// <summary>The longest pause between two attempts to connect.</summary>
    public TimeSpan LongestPause { get; init; } = TimeSpan.FromMinutes(1);

    /// <summary>The timeout of an attempt to connect.</summary>
    public TimeSpan Patience { get; init; } = TimeSpan.FromSeconds(20);

    public void Open()
    {
        if (State != SocketState.Closed || closing.IsCancellationRequested)
            return;
        State = SocketState.Opening;
        stage.Arriving += HandOver;
        stage.Parts.Get<OpenSockets>().Add(this);
        Await(null);
        _ = Task.Run(Run);
    }

    /// <summary>
    /// Tries to connect at once if the socket is pausing after a failed attempt, because somebody wants to use it now.
    /// </summary>
    public void Hurry()
    {
        if (State is SocketState.Opening or SocketState.Reconnecting && hurry.CurrentCount == 0)
            hurry.Release();
    }

    /// <summary>Sends an event. Returns false if the connection is not open: the event is then dropped.</summary>
    public bool Emit(string name, params object[] args)
    {
        if (State != SocketState.Open)
            return false;
        Await(name);
        return outbox.Writer.TryWrite((name, args));
    }

    /// <summary>
    /// Closes the connection for good. Events that were emitted before are still sent; none is raised any more.
    /// </summary>
    public void Dispose()
    {
        if (State == SocketState.Closed)
            return;
        State = SocketState.Closed;
        stage.Arriving -= HandOver;
        stage.Parts.Get<OpenSockets>().Remove(this);
        ReleaseAll();
        closing.Cancel(); // first, or the end of the outbox could be taken for a drop
        outbox.Writer.Complete();
    }

    /// <summary>Closes the sockets that are still open when the stage ends.</summary>
    sealed class OpenSockets : List<EventSocket>, IDisposable
    {
        public void Dispose()
        {
            foreach (var socket in ToArray())
                socket.Dispose();
        }
    }

    void Await(string? name)
    {
        if (stage.Clock is not PretendedClock)
            return;
        var done = new TaskCompletionSource();
        awaited.Add((name, done));
        stage.Parts.Get<OutsideWork>().Await(done.Task, static () => { });
    }

    void Release(string name)
    {
        if (awaited.Count == 0 || awaited.FindIndex(each => each.Name == name) is not (>= 0 and var first))
            return;
        awaited[first].Done.SetResult();
        awaited.RemoveAt(first);
    }

    void ReleaseAll()
    {
        foreach (var (_, done) in awaited)
            done.SetResult();
        awaited.Clear();
    }

    void HandOver()
    {
        for (int i = 0; i < MostInAFrame && State != SocketState.Closed && inbox.TryDequeue(out var raise); i++)
        {
            try
            {
                raise();
            }
            catch (Exception exception)
            {
                stage.Log.Fault("An event of a socket", exception);
            }
        }
    }

    /// <summary>
    /// Runs the connection until it is closed. Each attempt has a client of its own: the library's attempts to reconnect end
    /// without an event when the server stays away for longer than one timeout, or disappears again while it accepts the
    /// connection.
    /// </summary>
    async Task Run()
    {
        for (int failures = 0; !closing.IsCancellationRequested; await Pause(failures))
        {
            using var client = MakeClient();
            var (broken, isDismissed) = (new CancellationTokenSource(), false);
            client.OnDisconnected += (_, reason) =>
            {
                isDismissed = reason == DisconnectReason.IOServerDisconnect;
                broken.Cancel();
            };
            try
            {
                await client.ConnectAsync(closing.Token);
            }
            catch (Exception exception)
            {
                bool isRefusal = exception is ConnectionException { InnerException: null };
                inbox.Enqueue(() => Fail(exception.Message, isRefusal));
                if (isRefusal)
                    return;
                failures++;
                continue;
            }
            failures = 0;
            inbox.Enqueue(Connect);
            await Send(client, broken.Token);
            inbox.Enqueue(() => Disconnect(isDismissed));
            if (isDismissed)
                return;
        }
    }

    /// <summary>
    /// Waits before the next attempt. The pause has a random length, so that not all games come back to a restarted server at
    /// once.
    /// </summary>
    Task Pause(int failures)
    {
        double longest = double.Min(firstPause.TotalSeconds * double.Exp2(int.Max(failures - 1, 0)), LongestPause.TotalSeconds);
        return Attempt(hurry.WaitAsync(TimeSpan.FromSeconds(longest * Random.Shared.NextDouble()), closing.Token));
    }

    /// <summary>Sends events until either side ends the connection. A single loop does so, to keep their order.</summary>
    async Task Send(SocketIO client, CancellationToken broken)
    {
        try
        {
            await foreach (var (name, args) in outbox.Reader.ReadAllAsync(broken))
                await Attempt(client.EmitAsync(name, args));
            await Attempt(client.DisconnectAsync());
        }
        catch (OperationCanceledException)
        {
            while (outbox.Reader.TryRead(out _))
            {
                // Events that are left when the connection ends are dropped.
            }
        }
    }

    /// <summary>
    /// Runs a call of the library and ignores its exception when the connection was lost, because an event reports that too.
    /// </summary>
    static async Task Attempt(Task work) => await work.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);

    SocketIO MakeClient()
    {
        var options = new SocketIOOptions
        {
            EIO = EngineIO.V4, Transport = TransportProtocol.WebSocket, AutoUpgrade = false, Auth = auth,
            Path = address.AbsolutePath.TrimEnd('/'), ConnectionTimeout = Patience, Reconnection = false,
        };
        var client = new SocketIO(
            new Uri(address.GetLeftPart(UriPartial.Authority)), options,
            services => services.AddSingleton(new WebSocketOptions { Proxy = new WebCall.ProxyForOthers() }));
        client.OnAny((name, context) =>
        {
            if (inbox.Count < MostWaiting && ReadArguments(context.RawText) is { } args)
                inbox.Enqueue(() => Receive(name, args));
            return Task.CompletedTask;
        });
        return client;
    }

    /// <summary>Parses ["name", arguments...]; null for anything else.</summary>
    static string[]? ReadArguments(string? json)
    {
        if (json is not { Length: <= LongestEvent })
            return null;
        try
        {
            using var document = JsonDocument.Parse(json);
            return [.. document.RootElement.EnumerateArray().Skip(1).Select(static argument => argument.ToString())];
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException)
        {
            return null;
        }
    }

    void Connect()
    {
        State = SocketState.Open;
        ReleaseAll();
        Connected?.Invoke();
    }

    void Receive(string name, string[] args)
    {
        Release(name);
        Received?.Invoke(name, args);
    }

    void Disconnect(bool isFinal)
    {
        State = SocketState.Reconnecting;
        Interrupt(isFinal);
        Disconnected?.Invoke();
    }

    void Fail(string reason, bool isFinal)
    {
        Interrupt(isFinal);
        Failed?.Invoke(reason);
    }

    /// <summary>Releases a pretended clock, which does not wait for further attempts.</summary>
    void Interrupt(bool isFinal)
    {
        ReleaseAll();
        if (isFinal)
            Dispose();
    }
}
