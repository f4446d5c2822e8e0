using System.Net;
using System.Text;

namespace Orvo.Runtime;

/// <summary>
/// An HTTP request that runs in the background and is polled once a frame. Its result is available from the frame in which
/// <see cref="IsDone"/> becomes true. Besides "http" and "https" addresses it reads files, by path or "file" address.
/// </summary>
public sealed class WebCall(string address, FormFields? form = null) : IOperation, IDisposable
{
    static readonly HttpClient client = MakeClient();

    readonly CancellationTokenSource cancel = new();
    long expected;
    long received;
    bool isStarted;
    Answer? answer;

    sealed record Answer(int Status, string? Error, byte[] Bytes);

    /// <summary>The file to which the answer is written; it exists only once the answer is complete.</summary>
    public string? File { get; init; }

    /// <summary>The longest time without any data before the connection counts as broken.</summary>
    public TimeSpan Silence { get; init; } = TimeSpan.FromSeconds(60);

    /// <summary>The largest answer in bytes; a longer one counts as broken.</summary>
    public long Limit { get; init; } = 32 << 20;

    /// <summary>The longest total duration, since a server could keep a connection busy with a byte now and then.</summary>
    public TimeSpan Deadline { get; init; } = TimeSpan.FromSeconds(90);

    /// <summary>Whether the request has succeeded or failed. An aborted request is never done.</summary>
    public bool IsDone => answer is not null;

    /// <summary>The part of the answer that has been received, 0 to 1.</summary>
    public float Progress =>
        IsDone ? 1 : Volatile.Read(ref expected) is > 0 and var all ? (float)Volatile.Read(ref received) / all : 0;

    /// <summary>
    /// The error, or null after a success. An error status of the server is reported here too, beside its text.
    /// </summary>
    public string? Error => answer?.Error;

    /// <summary>The HTTP status of the answer; 0 if there was none.</summary>
    public int Status => answer?.Status ?? 0;

    /// <summary>The answer's content; empty if it was written to a file.</summary>
    public byte[] Bytes => answer?.Bytes ?? [];

    public string Text => IsDone ? field ??= Decode(Bytes) : "";

    /// <summary>Whether an address is an "http" or "https" one.</summary>
    public static bool IsWeb(string? address) =>
        Uri.TryCreate(address, UriKind.Absolute, out var uri) && uri.Scheme is "http" or "https";

    /// <summary>Creates a client that uses the system's proxy, except for this machine itself.</summary>
    public static HttpClient MakeClient() => new(
        new SocketsHttpHandler { UseCookies = false, ConnectTimeout = TimeSpan.FromSeconds(30), Proxy = new ProxyForOthers() });

    internal sealed class ProxyForOthers : IWebProxy
    {
        public ICredentials? Credentials
        {
            get => HttpClient.DefaultProxy.Credentials;
            set => HttpClient.DefaultProxy.Credentials = value;
        }

        public Uri? GetProxy(Uri destination) => IsBypassed(destination) ? null : HttpClient.DefaultProxy.GetProxy(destination);

        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);
    }

    /// <summary>Sends the request. Fields can be added to the form until then.</summary>
    public WebCall Start()
    {
        if (isStarted)
            return this;
        isStarted = true;
        var fields = form?.Copy();
        var work = Task.Run(() => Run(fields?.ToContent()));
        var parts = Stage.Current.Parts;
        parts.Get<OutsideWork>().Await(
            work,
            () =>
            {
                if (!cancel.IsCancellationRequested)
                    answer = work.Result;
            },
            IsWeb(address) ? parts.Get<Network>().Lag : 0);
        return this;
    }

    /// <summary>Aborts the request and drops what has arrived. It never becomes done.</summary>
    public void Abort() => cancel.Cancel();

    public void Dispose() => Abort();

    async Task<Answer> Run(HttpContent? content)
    {
        using var deadline = new CancellationTokenSource(Deadline);
        using var silence = CancellationTokenSource.CreateLinkedTokenSource(cancel.Token, deadline.Token);
        try
        {
            if (!Uri.TryCreate(address, UriKind.Absolute, out var uri))
                return new Answer(0, $"\"{address}\" is no address.", []);
            if (uri.IsFile)
                return new Answer(200, null, await System.IO.File.ReadAllBytesAsync(uri.LocalPath, cancel.Token));
            silence.CancelAfter(Silence);
            using var request = new HttpRequestMessage(content is null ? HttpMethod.Get : HttpMethod.Post, uri)
            { Content = content };
            using var response = await client.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, silence.Token);
            int status = (int)response.StatusCode;
            string? error = response.IsSuccessStatusCode ? null : $"{status} {response.ReasonPhrase}";
            Volatile.Write(ref expected, response.Content.Headers.ContentLength ?? 0);
            await using var stream = await response.Content.ReadAsStreamAsync(silence.Token);
            return new Answer(status, error, await Receive(stream, error is null ? File : null, silence));
        }
        catch (Exception) when (silence.IsCancellationRequested) // a read that is given up may fail in several ways
        {
            return new Answer(0, "The server does not answer.", []);
        }
        catch (Exception exception)
        {
            return new Answer(0, exception.InnerException?.Message ?? exception.Message, []);
        }
    }

    async Task<byte[]> Receive(Stream from, string? file, CancellationTokenSource silence)
    {
        if (file is null)
        {
            const long most = 64 << 20; // a server may promise anything
            using var memory = new MemoryStream((int)long.Min(expected, long.Min(Limit, most)));
            await Copy(from, memory, silence);
            return memory.Length == memory.Capacity ? memory.GetBuffer() : memory.ToArray();
        }
        string unfinished = file + ".part";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
            await using (var to = System.IO.File.Create(unfinished))
            {
                await Copy(from, to, silence);
                to.Flush(flushToDisk: true);
            }
            Disk.MoveOver(unfinished, file);
            return [];
        }
        finally
        {
            System.IO.File.Delete(unfinished);
        }
    }

    async Task Copy(Stream from, Stream to, CancellationTokenSource silence)
    {
        byte[] buffer = new byte[64 * 1024];
        while (await from.ReadAsync(buffer, silence.Token) is > 0 and var count)
        {
            silence.CancelAfter(Silence);
            if (received + count > Limit)
                throw new InvalidDataException("The answer is too long.");
            await to.WriteAsync(buffer.AsMemory(0, count), silence.Token);
            Volatile.Write(ref received, received + count);
        }
    }

    static string Decode(byte[] bytes)
    {
        if (bytes is not [0xEF or 0xFE or 0xFF or 0, ..]) // no mark of another encoding
            return Encoding.UTF8.GetString(bytes);
        using var reader = new StreamReader(new MemoryStream(bytes), Encoding.UTF8);
        return reader.ReadToEnd();
    }
}
