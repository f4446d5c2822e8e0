using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;
using System.Text;
using System.Text.RegularExpressions;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.Fixtures;

/// <summary>A game server that gives the answers of a test's script, and notes the requests. Make it after the game.</summary>
public sealed class ScriptedServer : IDisposable
{
    /// <param name="Body">The text of the answer; null to never answer.</param>
    /// <param name="Status">The HTTP status.</param>
    /// <param name="Path">If set, only a request to this path takes the reply.</param>
    public sealed record Reply(string? Body, int Status = 200, string? Path = null);

    /// <param name="Path">The path, such as "bd/build.orvo".</param>
    /// <param name="Form">The fields, as "A=1 B=2"; a file as "A=name:content".</param>
    public sealed record Post(string Path, string Form)
    {
        /// <summary>The path and the fields without the time, which is rarely what a test is about.</summary>
        public override string ToString() => string.Join(' ', [Path, .. Form.Split(' ').Skip(1)]);
    }

    const long Now = 1_800_000_000;

    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly ConcurrentQueue<Reply> script = [];
    readonly ConcurrentQueue<Post> posts = [];

    public ScriptedServer()
    {
        listener.Start();
        Kernel.service.VKXServiceResultParse($$"""{"{{Service.KEY.OUT_Url}}":"http://{{listener.LocalEndpoint}}/"}""");
        _ = Task.Run(Listen);
    }

    /// <summary>The answer to requests after the end of the script; if null, it is a success.</summary>
    public Reply? Otherwise { get; set; }

    public static Reply Refusal(RESULT_CODE code) => ReplyOf(new PacketAnsWeb { result = code });

    /// <summary>Adds answers to the script. One whose result is not set is a success.</summary>
    public void Answer(params PacketAnsWeb[] answers) => Answer([.. answers.Select(ReplyOf)]);

    public void Answer(params Reply[] replies) => Array.ForEach(replies, script.Enqueue);

    /// <summary>Runs the game until its requests are answered, also those that follow from answers, and returns them.</summary>
    public List<Post> TakePosts()
    {
        List<Post> taken = [];
        int before;
        do
        {
            before = taken.Count;
            bool isThrough = false;
            Stage.Current.RunFrames(2);
            Kernel.RequestPermission(default, _ => isThrough = true); // waits in the same line as requests
            Stage.Current.RunUntil(() => isThrough);
            while (posts.TryDequeue(out var post))
                taken.Add(post);
        }
        while (taken.Count > before);
        return taken;
    }

    static Reply ReplyOf(PacketAnsWeb answer)
    {
        answer.result = answer.result == RESULT_CODE.UNKNOWN ? RESULT_CODE.SUCCESS : answer.result;
        answer.now = answer.now == 0 ? Now : answer.now;
        return new Reply(Encoding.UTF8.GetString(answer.ToBody()));
    }

    async Task Listen()
    {
        while (true)
            _ = Serve(await listener.AcceptTcpClientAsync());
    }

    async Task Serve(TcpClient client)
    {
        using var line = client;
        using var reader = new StreamReader(line.GetStream(), Encoding.Latin1);
        string path = (await reader.ReadLineAsync())!.Split(' ')[1][1..];
        char[] body = [];
        while (await reader.ReadLineAsync() is { Length: > 0 } header)
        {
            if (header.Split(": ") is ["Content-Length", var length])
                body = new char[int.Parse(length)];
        }
        await reader.ReadBlockAsync(body);
        string form = new(body);
        posts.Enqueue(new Post(path, form.StartsWith("--") ? OfParts(form) : WebUtility.UrlDecode(form.Replace('&', ' '))));

        var reply = script.TryPeek(out var next) && (next.Path ?? path) == path && script.TryDequeue(out next)
            ? next
            : Otherwise ?? ReplyOf(Endpoint.Find(path)!.NewAnswer(Now));
        if (reply.Body is null)
        {
            await reader.ReadToEndAsync();
            return;
        }
        int size = Encoding.UTF8.GetByteCount(reply.Body);
        await line.GetStream().WriteAsync(Encoding.UTF8.GetBytes(
            $"HTTP/1.1 {reply.Status} Said\r\nContent-Length: {size}\r\nConnection: close\r\n\r\n{reply.Body}"));
    }

    static string OfParts(string form) => string.Join(' ',
        from part in Regex.Matches(
            form, "; name=\"(.*?)\"(?:; filename=\"(.*?)\")?.*?\r\n\r\n(.*?)\r\n--", RegexOptions.Singleline)
        select $"{part.Groups[1]}={(part.Groups[2].Success ? $"{part.Groups[2]}:" : "")}{part.Groups[3]}");

    public void Dispose() => listener.Dispose();
}
