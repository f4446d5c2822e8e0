using System.Globalization;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>The state of the game that the service information reports.</summary>
public enum ServiceState
{
    Open,
    Maintenance,

    /// <summary>This version is too old.</summary>
    Update,

    /// <summary>There is a newer version, but this one may go on.</summary>
    Newer,

    /// <summary>This version is under review by the store.</summary>
    Review,

    /// <summary>The service answers with nothing but the error code "-2".</summary>
    Confused,
}

/// <summary>How reliably answers reach the client.</summary>
public enum LineState
{
    Steady,

    /// <summary>Each answer begins late and comes in small pieces.</summary>
    Slow,

    /// <summary>Half of an answer comes.</summary>
    Breaking,

    /// <summary>The request arrives, but no answer comes.</summary>
    Silent,

    /// <summary>The server cannot be reached.</summary>
    Down,

    /// <summary>An HTML error page comes in place of the answer, as from a proxy.</summary>
    Garbled,
}

/// <summary>Whether new accounts are guided through their first run.</summary>
public enum Lessons { Off, On }

/// <summary>Simulated faults and states of the servers, for testing how the game copes with them.</summary>
public sealed record Conditions
{
    public ServiceState Service { get; init; }

    /// <summary>How long the maintenance lasts from now on.</summary>
    public double Minutes { get; init; } = 30;

    /// <summary>The state of the connection to the game server, the service information and the notice board.</summary>
    public LineState Line { get; init; }

    /// <summary>The state of the connection to the content server.</summary>
    public LineState Downloads { get; init; }

    /// <summary>Whether new accounts get lessons. If null, they are on for a real clock and off for a pretended one.</summary>
    public Lessons? Lessons { get; init; }

    /// <summary>Whether the chat server takes no connections and drops those on which anything is said.</summary>
    public bool IsChatDown { get; init; }

    /// <summary>Reads lines such as "service = maintenance". Those that begin with # are remarks.</summary>
    /// <exception cref="FormatException">A line says nothing that is known.</exception>
    public static Conditions Read(IEnumerable<string> lines)
    {
        var read = new Conditions();
        foreach (string line in lines.Select(line => line.Trim()).Where(line => line.Length > 0 && line[0] != '#'))
        {
            string[] parts = line.Split('=', 2, StringSplitOptions.TrimEntries);
            string value = parts[^1];
            read = parts[0] switch
            {
                "service" => read with { Service = Word<ServiceState>(value) },
                "minutes" when double.TryParse(value, CultureInfo.InvariantCulture, out double minutes) =>
                    read with { Minutes = minutes },
                "line" => read with { Line = Word<LineState>(value) },
                "downloads" => read with { Downloads = Word<LineState>(value) },
                "lessons" => read with { Lessons = Word<Lessons>(value) },
                "chat" when value is "steady" or "down" => read with { IsChatDown = value == "down" },
                _ => throw new FormatException($"\"{line}\": there are service, minutes, line, downloads, lessons and chat."),
            };
        }
        return read;
    }

    internal static T Word<T>(string word) where T : struct, Enum => Enum.TryParse(word, ignoreCase: true, out T value)
        ? value
        : throw new FormatException($"\"{word}\" is none of {string.Join(", ", Enum.GetNames<T>()).ToLowerInvariant()}.");
}

/// <summary>The conditions as they are now. Their file is read again when it has changed, while the game runs.</summary>
public sealed class ConditionFile(string? path, Log log)
{
    readonly Lock gate = new();
    Conditions now = new();
    DateTime? readAt;

    public Conditions Now
    {
        get
        {
            lock (gate)
            {
                var writtenAt = WrittenAt; // before it is read: somebody may still be writing it
                if (readAt != writtenAt)
                    (now, readAt) = (Read(), writtenAt);
                return now;
            }
        }
        set
        {
            lock (gate)
                (now, readAt) = (value, WrittenAt);
        }
    }

    DateTime? WrittenAt => File.Exists(path) ? File.GetLastWriteTimeUtc(path) : null;

    Conditions Read()
    {
        try
        {
            return File.Exists(path) ? Conditions.Read(File.ReadLines(path)) : new Conditions();
        }
        catch (Exception exception) when (exception is FormatException or IOException or UnauthorizedAccessException)
        {
            log.Line($"{path}: {exception.Message}");
            return new Conditions();
        }
    }
}
