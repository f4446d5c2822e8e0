using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Orvo.LocalWorld;

/// <summary>Somebody's line to the servers. It speaks as much of HTTP/1.1 as the game and a browser need.</summary>
sealed class Connection(Socket socket) : IDisposable
{
    /// <summary>The largest thing that the game sends is a replay, of some ten thousand bytes.</summary>
    public const int LargestBody = 2 << 20;

    const int LargestHead = 16 << 10;

    readonly byte[] buffer = new byte[LargestHead];
    int filled;

    public Stream Stream { get; } = new NetworkStream(socket, ownsSocket: true);

    /// <summary>When it connected, or asked last.</summary>
    public long HeardAt { get; private set; } = Stopwatch.GetTimestamp();

    /// <summary>The next question; null when the other side has hung up.</summary>
    /// <exception cref="FormatException">It is none, or too long.</exception>
    public async Task<Question?> Read()
    {
        int end;
        while ((end = buffer.AsSpan(0, filled).IndexOf("\r\n\r\n"u8)) < 0)
        {
            if (filled == buffer.Length)
                throw new FormatException("The head is too long.");
            int read = await Stream.ReadAsync(buffer.AsMemory(filled));
            if (read == 0)
                return null;
            filled += read;
        }
        string[] head = Encoding.UTF8.GetString(buffer, 0, end).Split("\r\n");
        if (head[0].Split(' ') is not ["GET" or "POST", var target, _] || Header(head, "Transfer-Encoding") is not "")
            throw new FormatException("Only GET, and POST with a length, are understood.");
        byte[] body = await ReadBody(end + 4, Header(head, "Content-Length"));
        HeardAt = Stopwatch.GetTimestamp();
        string[] address = target.Split('?', 2);
        var query = new Dictionary<string, string>();
        foreach (var (name, value) in FormReader.Pairs(address.ElementAtOrDefault(1) ?? ""))
            query[name] = value;
        var form = FormReader.Read(Header(head, "Content-Type"), body);
        return new Question(Uri.UnescapeDataString(address[0]), query) { Form = form };
    }

    /// <summary>What a line of a head says; empty if there is none of that name.</summary>
    public static string Header(string[] head, string name) =>
        Array.Find(head, line => line.StartsWith(name + ":", StringComparison.OrdinalIgnoreCase))?.Split(':', 2)[1].Trim() ?? "";

    /// <summary>What goes before an answer of this length.</summary>
    public static byte[] HeadOf(Answer answer, long length) => Encoding.ASCII.GetBytes(
        $"HTTP/1.1 {answer.Status} {(HttpStatusCode)answer.Status}\r\n" +
        $"Content-Type: {answer.Type}\r\nContent-Length: {length}\r\n\r\n");

    async Task<byte[]> ReadBody(int start, string length)
    {
        if (!uint.TryParse(length is "" ? "0" : length, out uint size) || size > LargestBody)
            throw new FormatException("The body is too long.");
        byte[] body = new byte[size];
        int known = int.Min(filled - start, body.Length);
        buffer.AsSpan(start, known).CopyTo(body);
        buffer.AsSpan((start + known)..filled).CopyTo(buffer); // the next question may have come along
        filled -= start + known;
        await Stream.ReadExactlyAsync(body.AsMemory(known));
        return body;
    }

    public void Dispose() => Stream.Dispose();
}
