using System.Net;
using System.Net.Sockets;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// Takes questions on a free port of this machine, has them answered, and sends the answers as well as the conditions let it.
/// </summary>
sealed class WebSide : IDisposable
{
    /// <summary>Each takes a file handle from the game. When one more comes, the one that has been silent longest goes.</summary>
    const int MostConnections = 400, FewestConnections = 8;

    readonly Func<Question, Task<Answer>> answer;
    readonly Func<Conditions> conditions;
    readonly Log log;
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly HashSet<Connection> connections = [];
    readonly CancellationTokenSource end = new();
    readonly ManualResetEventSlim pageWasRead = new();

    public WebSide(Func<Question, Task<Answer>> answer, Func<Conditions> conditions, Log log)
    {
        this.answer = answer;
        this.conditions = conditions;
        this.log = log;
        listener.Start();
        Endpoint = listener.LocalEndpoint.ToString()!;
        _ = Task.Run(Listen);
    }

    public string Endpoint { get; }

    int Half => int.Max(FewestConnections, connections.Count / 2);

    async Task Listen()
    {
        while (!end.IsCancellationRequested)
        {
            try
            {
                var socket = await listener.AcceptSocketAsync(end.Token);
                socket.NoDelay = true;
                var connection = new Connection(socket);
                lock (connections)
                {
                    HangUpDownTo(FileHandles.AreScarce(socket) ? Half : MostConnections - 1);
                    connections.Add(connection);
                }
                _ = Task.Run(() => Serve(connection));
            }
            catch (Exception exception) when (exception is SocketException or IOException)
            {
                // Somebody has hung up at once, or something else has taken the last file handle.
                if (exception is SocketException { SocketErrorCode: SocketError.TooManyOpenSockets })
                    HangUpDownTo(Half);
                await Task.Delay(5);
            }
        }
    }

    void HangUpDownTo(int count)
    {
        lock (connections)
        {
            while (connections.Count > count)
                HangUp(connections.MinBy(connection => connection.HeardAt)!);
        }
    }

    void HangUp(Connection connection)
    {
        lock (connections)
            connections.Remove(connection);
        connection.Dispose();
    }

    async Task Serve(Connection connection)
    {
        try
        {
            while (await Read(connection) is { } question && await Reply(question, connection.Stream))
            {
                if (IsPage(question))
                    pageWasRead.Set();
            }
        }
        catch (Exception exception) when (end.IsCancellationRequested || exception is IOException or ObjectDisposedException)
        {
            // This is the end, or one side has hung up.
        }
        catch (Exception exception)
        {
            log.Fault("Local world", exception);
        }
        HangUp(connection);
    }

    async Task<Question?> Read(Connection connection)
    {
        try
        {
            return await connection.Read();
        }
        catch (FormatException fault)
        {
            await Send(connection.Stream, Answer.Text("text/plain", fault.Message) with { Status = 400 }, LineState.Steady);
            return null;
        }
    }

    /// <summary>False when the line ends with it.</summary>
    async Task<bool> Reply(Question question, Stream to)
    {
        var line = StateOf(question);
        if (line == LineState.Down)
            return false;
        var reply = line == LineState.Garbled
            ? Answer.Text("text/html", "<style>b { color: red }</style><b>Bad gateway</b>") with { Status = 502 }
            : await answer(question);
        if (line is LineState.Silent or LineState.Slow)
            await Task.Delay(line == LineState.Slow ? 1000 : Timeout.Infinite, end.Token);
        await Send(to, reply, line);
        return line != LineState.Breaking;
    }

    /// <summary>Pages always get through: a developer reads them in a browser.</summary>
    LineState StateOf(Question question) =>
        IsPage(question) ? LineState.Steady
        : question.Path.StartsWith("/Live/", StringComparison.Ordinal) ? conditions().Downloads
        : conditions().Line;

    static bool IsPage(Question question) => question.Path.StartsWith("/pages/", StringComparison.Ordinal);

    async Task Send(Stream to, Answer answer, LineState line)
    {
        await using Stream content = answer.File is { } file ? File.OpenRead(file) : new MemoryStream(answer.Bytes, false);
        byte[] head = Connection.HeadOf(answer, content.Length);
        if (line is LineState.Slow or LineState.Breaking)
        {
            await to.WriteAsync(head, end.Token);
            await SendInPieces(content, to, line == LineState.Breaking ? content.Length / 2 : content.Length);
        }
        else
        {
            await to.WriteAsync((byte[])[.. head, .. answer.Bytes], end.Token);
            if (answer.File is not null)
                await content.CopyToAsync(to, end.Token);
        }
    }

    /// <summary>About a megabyte a second.</summary>
    async Task SendInPieces(Stream content, Stream to, long length)
    {
        byte[] piece = new byte[50_000];
        for (long left = length; left > 0;)
        {
            int read = await content.ReadAsync(piece.AsMemory(0, (int)long.Min(left, piece.Length)), end.Token);
            await to.WriteAsync(piece.AsMemory(0, read), end.Token);
            left -= read;
            await Task.Delay(50, end.Token);
        }
    }

    public void AwaitReader(TimeSpan patience)
    {
        pageWasRead.Reset();
        pageWasRead.Wait(patience);
    }

    public void Dispose()
    {
        end.Cancel();
        listener.Dispose();
        lock (connections)
        {
            foreach (var connection in connections.ToArray())
                HangUp(connection);
        }
    }
}
