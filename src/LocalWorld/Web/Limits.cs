using Microsoft.AspNetCore.Http.Features;
using Microsoft.AspNetCore.Server.Kestrel.Core;

namespace Orvo.LocalWorld;

/// <summary>
/// The most that a request may contain, and how slowly it may come. Each limit is several times what the game ever sends.
/// </summary>
public static class Limits
{
    /// <summary>Bytes of the request line, and of all headers together.</summary>
    public const int Head = 8 << 10;

    /// <summary>Bytes of an uploaded file: a replay.</summary>
    public const int Replay = 256 << 10;

    public const int Body = Replay + (32 << 10);

    /// <summary>Fields of a form, and fields of one name. The longest lists are those of a town's layout.</summary>
    public const int Fields = 2500, List = 500;

    /// <summary>Bytes of a field's text. The longest is a store's receipt.</summary>
    public const int Text = 16 << 10;

    /// <summary>Bytes that are read ahead for one connection.</summary>
    internal const int Buffer = 32 << 10;

    internal static FormOptions Form { get; } = new()
    {
        ValueCountLimit = Fields, KeyLengthLimit = 64, ValueLengthLimit = Text, MultipartBodyLengthLimit = Replay,
        MemoryBufferThreshold = Body, // nothing goes to a temporary file
    };

    internal static void Apply(KestrelServerLimits limits)
    {
        (limits.MaxRequestLineSize, limits.MaxRequestHeadersTotalSize, limits.MaxRequestHeaderCount) = (Head, Head, 50);
        (limits.MaxRequestBodySize, limits.MaxRequestBufferSize) = (Body, Buffer);
        limits.RequestHeadersTimeout = TimeSpan.FromSeconds(10);
        limits.MinRequestBodyDataRate = new MinDataRate(bytesPerSecond: 4096, gracePeriod: TimeSpan.FromSeconds(10));
    }
}
