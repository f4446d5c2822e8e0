using System.Net;
using System.Net.Sockets;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Hosting.Server;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;
using Microsoft.AspNetCore.WebSockets;
using Microsoft.Extensions.Logging.Abstractions;
using Microsoft.Extensions.Options;
using Orvo.Runtime;
using static Microsoft.AspNetCore.Http.StatusCodes;
using BadHttpRequestException = Microsoft.AspNetCore.Http.BadHttpRequestException;

namespace Orvo.LocalWorld;

/// <summary>
/// The HTTP server, on a free port of this machine. It passes requests on and sends the answers, with the faults that the
/// <see cref="Conditions"/> simulate. Kestrel runs without a host or a service container, which would only make the start slower.
/// </summary>
sealed class WebSide : IDisposable
{
    /// <summary>The longest that the server waits at its end for answers that are being sent.</summary>
    static readonly TimeSpan lastWords = TimeSpan.FromSeconds(0.25);

    readonly Func<Question, Task<Answer>> answer;
    readonly Func<SocketMessage, Task> hear;
    readonly Func<Conditions> conditions;
    readonly Log log;
    readonly Socket listener = new(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
    readonly Task<IServer> server;
    readonly string[] ownHosts;
    readonly CancellationTokenSource end = new();
    readonly ManualResetEventSlim pageWasRead = new();

    /// <summary>
    /// Opens the port at once, while Kestrel starts in the background. Early clients wait in the socket's backlog.
    /// </summary>
    /// <param name="answer">Answers a request.</param>
    /// <param name="hear">Handles a message of the chat.</param>
    /// <param name="conditions">Returns the current conditions of the servers.</param>
    /// <param name="log">The log for faults.</param>
    /// <param name="port">The port to open; another one if it is taken, or 0.</param>
    public WebSide(
        Func<Question, Task<Answer>> answer, Func<SocketMessage, Task> hear, Func<Conditions> conditions, Log log, int port = 0)
    {
        this.answer = answer;
        this.hear = hear;
        this.conditions = conditions;
        this.log = log;
        Bind(port);
        listener.Listen();
        Endpoint = (IPEndPoint)listener.LocalEndPoint!;
        ownHosts = [Endpoint.ToString(), $"localhost:{Endpoint.Port}"];
        server = Task.Run(Start);
    }

    public IPEndPoint Endpoint { get; }
    public SocketTimes SocketTimes { get; set; } = SocketTimes.Usual;

    void Bind(int port)
    {
        try
        {
            listener.Bind(new IPEndPoint(IPAddress.Loopback, port));
        }
        catch (SocketException) when (port != 0)
        {
            listener.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        }
    }

    async Task<IServer> Start()
    {
        var options = new KestrelServerOptions { AddServerHeader = false };
        Limits.Apply(options.Limits);
        options.Listen(Endpoint, port => port.Protocols = HttpProtocols.Http1);
        var kestrel = new KestrelServer(Options.Create(options), new Port(listener), NullLoggerFactory.Instance);
        var sockets = new WebSocketMiddleware(
            Serve, Options.Create(new WebSocketOptions { KeepAliveInterval = TimeSpan.Zero }), NullLoggerFactory.Instance);
        await kestrel.StartAsync(new Application(sockets.Invoke), CancellationToken.None);
        return kestrel;
    }

    sealed class Application(RequestDelegate serve) : IHttpApplication<HttpContext>
    {
        public HttpContext CreateContext(IFeatureCollection features) =>
            new DefaultHttpContext(features) { FormOptions = Limits.Form };

        public Task ProcessRequestAsync(HttpContext context) => serve(context);

        public void DisposeContext(HttpContext context, Exception? exception) { }
    }

    async Task Serve(HttpContext context)
    {
        using var gone = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, end.Token);
        try
        {
            if (Refuse(context.Request) is { } status)
                context.Response.StatusCode = status;
            else if (context.Request.Path.StartsWithSegments("/socket.io", StringComparison.Ordinal))
                await ServeSocket(context);
            else
                await Reply(await Read(context.Request, gone.Token), context, gone.Token);
        }
        catch (BadHttpRequestException fault)
        {
            context.Response.StatusCode = fault.StatusCode;
        }
        catch (Exception exception)
        {
            if (!gone.IsCancellationRequested && exception is not (IOException or OperationCanceledException))
                log.Fault("Local world", exception);
            context.Abort();
        }
    }

    /// <summary>
    /// The status with which a web page's request is refused, or null. Any page can make a browser call a port of this machine.
    /// Its request then names the page's origin, or, where the page has pointed a name of its own here, a foreign host; what it
    /// can send without either is a GET.
    /// </summary>
    int? Refuse(HttpRequest request)
    {
        string? origin = request.Headers.Origin;
        if (!IsOwn(request.Host.Value) || (origin is not null && !(origin.StartsWith("http://") && IsOwn(origin[7..]))))
            return Status403Forbidden;
        bool isAllowed = HttpMethods.IsPost(request.Method)
            || (HttpMethods.IsGet(request.Method) && !Begins(request.Path.Value, GameServer.Root));
        return isAllowed ? null : Status405MethodNotAllowed;
    }

    async Task ServeSocket(HttpContext context)
    {
        var query = context.Request.Query;
        if (!context.WebSockets.IsWebSocketRequest || !SocketSession.IsAskedFor(query["EIO"], query["transport"]))
            throw new BadHttpRequestException("Only Engine.IO 4 over WebSocket is spoken here.");
        if (conditions().IsChatDown)
        {
            context.Response.StatusCode = Status503ServiceUnavailable;
            return;
        }
        using var socket = await context.WebSockets.AcceptWebSocketAsync();
        await new SocketSession(socket, SocketTimes, context.Features.GetRequiredFeature<Activity>()).Run(Hear, end.Token);
    }

    Task Hear(SocketMessage message)
    {
        if (message is SocketMessage.Gone || !conditions().IsChatDown)
            return hear(message);
        message.From.Cut();
        return Task.CompletedTask;
    }

    bool IsOwn(string? host) => ownHosts.Contains(host, StringComparer.OrdinalIgnoreCase);

    static bool Begins(string? path, string root) => path?.StartsWith(root, StringComparison.Ordinal) == true;

    static async Task<Question> Read(HttpRequest request, CancellationToken gone)
    {
        var query = request.Query.ToDictionary(each => each.Key, each => each.Value[^1] ?? "");
        var question = new Question(request.Path.Value ?? "", query);
        if (!request.HasFormContentType)
            return question;
        var form = await ReadForm(request, gone);
        foreach (var (name, texts) in form)
        {
            if (texts.Count > Limits.List || texts.Any(text => text!.Length > Limits.Text))
                throw new BadHttpRequestException("A list or a text is too long.");
            foreach (string? text in texts)
                question.Form.Add(name, text!);
        }
        foreach (var file in form.Files)
        {
            byte[] bytes = new byte[file.Length];
            await using var content = file.OpenReadStream();
            await content.ReadExactlyAsync(bytes, gone);
            question.Form.Add(file.Name, bytes, file.FileName);
        }
        return question;
    }

    static async Task<IFormCollection> ReadForm(HttpRequest request, CancellationToken gone)
    {
        try
        {
            return await request.ReadFormAsync(gone);
        }
        catch (Exception fault)
            when (fault is InvalidDataException or NotSupportedException or IOException and not BadHttpRequestException)
        {
            throw new BadHttpRequestException("The form is malformed or too large.", fault);
        }
    }

    async Task Reply(Question question, HttpContext context, CancellationToken gone)
    {
        context.Features.GetRequiredFeature<Activity>().Note();
        var line = StateOf(question);
        if (line == LineState.Down)
        {
            context.Abort();
            return;
        }
        var reply = line == LineState.Garbled
            ? Answer.Text("text/html", "<style>b { color: red }</style><b>Bad gateway</b>") with { Status = Status502BadGateway }
            : await answer(question);
        if (line is LineState.Silent or LineState.Slow)
            await Task.Delay(line == LineState.Slow ? 1000 : Timeout.Infinite, gone);
        await Send(reply, context.Response, line);
        if (IsPage(question))
            pageWasRead.Set();
    }

    /// <summary>
    /// The simulated state of the connection for a request. Pages always get through: a developer reads them in a browser.
    /// </summary>
    LineState StateOf(Question question) =>
        IsPage(question) ? LineState.Steady : Begins(question.Path, "/Live/") ? conditions().Downloads : conditions().Line;

    static bool IsPage(Question question) => Begins(question.Path, "/pages/");

    async Task Send(Answer answer, HttpResponse response, LineState line)
    {
        await using Stream content = answer.File is { } file ? File.OpenRead(file) : new MemoryStream(answer.Bytes, false);
        (response.StatusCode, response.ContentType, response.ContentLength) = (answer.Status, answer.Type, content.Length);
        // Kestrel closes the connection after an answer that is shorter than promised.
        if (line is LineState.Slow or LineState.Breaking)
            await SendInPieces(content, response.Body, line == LineState.Breaking ? content.Length / 2 : content.Length);
        else
            await content.CopyToAsync(response.Body, end.Token);
    }

    /// <summary>Simulates a slow connection, of about a megabyte a second.</summary>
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
        using var kestrel = server.GetAwaiter().GetResult();
        using var patience = new CancellationTokenSource(lastWords);
        kestrel.StopAsync(patience.Token).GetAwaiter().GetResult();
    }
}
