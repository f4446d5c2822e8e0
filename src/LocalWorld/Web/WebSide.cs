using System.Net;
using System.Net.Sockets;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// Takes questions on a free port of this machine, has them answered, and sends the answers as well as the conditions let it.
/// </summary>
sealed class WebSide : IDisposable
{
    readonly Func<Question, Task<Answer>> answer;
    readonly Func<Conditions> conditions;
    readonly Log log;
    readonly HttpListener listener;
    readonly CancellationTokenSource end = new();
    readonly ManualResetEventSlim pageWasRead = new();

    public WebSide(Func<Question, Task<Answer>> answer, Func<Conditions> conditions, Log log)
    {
        this.answer = answer;
        this.conditions = conditions;
        this.log = log;
        (listener, Endpoint) = Open();
        _ = Task.Run(Listen);
    }

    public string Endpoint { get; }

    /// <summary>Another program may take the free port in between; then the next one is tried.</summary>
    static (HttpListener, string) Open()
    {
        for (int tries = 0; ; tries++)
        {
            using var probe = new TcpListener(IPAddress.Loopback, 0);
            probe.Start();
            string endpoint = probe.LocalEndpoint.ToString()!;
            probe.Stop();
            var listener = new HttpListener { IgnoreWriteExceptions = true };
            listener.Prefixes.Add($"http://{endpoint}/");
            try
            {
                listener.Start();
                return (listener, endpoint);
            }
            catch (HttpListenerException) when (tries < 20)
            {
                listener.Close();
            }
        }
    }

    async Task Listen()
    {
        while (!end.IsCancellationRequested)
        {
            try
            {
                var context = await listener.GetContextAsync();
                _ = Task.Run(() => Handle(context));
            }
            catch (Exception exception) when (exception is HttpListenerException or ObjectDisposedException)
            {
                // Somebody hung up, or this is the end.
            }
        }
    }

    async Task Handle(HttpListenerContext context)
    {
        var response = context.Response;
        try
        {
            var query = context.Request.QueryString;
            var question = new Question(
                Uri.UnescapeDataString(context.Request.Url!.AbsolutePath),
                query.AllKeys.OfType<string>().ToDictionary(name => name, name => query[name] ?? ""));
            await Send(response, await answer(question), StateOf(question));
            if (IsPage(question))
                pageWasRead.Set();
        }
        catch (Exception exception) when (
            end.IsCancellationRequested || exception is HttpListenerException or IOException or ObjectDisposedException)
        {
            response.Abort(); // this is the end, or the other side has hung up
        }
        catch (Exception exception)
        {
            log.Fault("Local world", exception);
            response.Abort();
        }
    }

    /// <summary>Pages always get through: a developer reads them in a browser.</summary>
    LineState StateOf(Question question) =>
        IsPage(question) ? LineState.Steady
        : question.Path.StartsWith("/Live/", StringComparison.Ordinal) ? conditions().Downloads
        : conditions().Line;

    static bool IsPage(Question question) => question.Path.StartsWith("/pages/", StringComparison.Ordinal);

    async Task Send(HttpListenerResponse response, Answer answer, LineState line)
    {
        switch (line)
        {
            case LineState.Down:
                response.Abort();
                return;
            case LineState.Silent:
                await Task.Delay(Timeout.Infinite, end.Token);
                return;
            case LineState.Slow:
                await Task.Delay(1000, end.Token);
                break;
            case LineState.Garbled:
                answer = Answer.Text("text/html", "<style>b { colour: red }</style><b>Bad gateway</b>") with { Status = 502 };
                break;
        }
        response.StatusCode = answer.Status;
        response.ContentType = answer.Type;
        await using Stream content = answer.File is { } file ? File.OpenRead(file) : new MemoryStream(answer.Bytes, false);
        response.ContentLength64 = content.Length;
        if (line is LineState.Slow or LineState.Breaking)
            await SendInPieces(content, response.OutputStream, line == LineState.Breaking ? content.Length / 2 : content.Length);
        else
            await content.CopyToAsync(response.OutputStream, end.Token);
        if (line == LineState.Breaking)
            response.Abort();
        else
            response.Close();
    }

    /// <summary>About a megabyte a second.</summary>
    async Task SendInPieces(Stream content, Stream to, long length)
    {
        byte[] piece = new byte[50_000];
        for (long left = length; left > 0;)
        {
            int read = await content.ReadAsync(piece.AsMemory(0, (int)long.Min(left, piece.Length)), end.Token);
            await to.WriteAsync(piece.AsMemory(0, read), end.Token);
            await to.FlushAsync(end.Token);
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
        listener.Close();
    }
}
