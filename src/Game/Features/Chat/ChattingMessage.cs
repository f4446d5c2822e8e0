using static Orvo.Game.PacketConverter;

namespace Orvo.Game;

/// <summary>
/// A chat message as it is sent over the channel. The fields from <see cref="pid"/> on describe a shared battle.
/// </summary>
public sealed record ChattingMessage(long uid, string name, string msg, long time)
{
    public const int GENERAL_COUNT = 4, GUILD_COUNT = 12;

    /// <summary>
    /// The longest name and text that are accepted. Our servers send no longer ones; the limit keeps a foreign one from filling
    /// the window.
    /// </summary>
    const int LongestName = 40, LongestText = 400;

    public long idx => time;

    /// <summary>The player who shares the battle.</summary>
    public long pid { get; init; }

    /// <summary>The replay's version; 0 without a battle.</summary>
    public int req_ver { get; init; }

    public string bsk { get; init; } = "";

    /// <summary>The opponent's name. His guild's name and emblem are in <see cref="gn"/> and <see cref="em"/>.</summary>
    public string t_n { get; init; } = "";

    public int star { get; init; }
    public string att { get; init; } = "";
    public string gn { get; init; } = "";
    public int em { get; init; }

    /// <summary>The arguments of a general line's event.</summary>
    public object[] ToGeneralMessage() => [uid, name, msg, time];

    /// <summary>The arguments of a guild line's event.</summary>
    public object[] ToGuildMessage() => [uid, name, msg, pid, req_ver, bsk, t_n, star, att, gn, em, time];

    /// <summary>
    /// Converts the message to a line of the guild's history. Only the text may contain the separator, so it is replaced in
    /// names.
    /// </summary>
    public string ToHistoryRecord() => string.Join(
        '/', (this with { name = Unslashed(name), t_n = Unslashed(t_n), gn = Unslashed(gn) }).ToGuildMessage());

    static string Unslashed(string name) => name.Replace('/', '-');

    /// <summary>Parses a line of the general chat. Returns null if arguments are missing or a number cannot be parsed.</summary>
    public static ChattingMessage? Parse_GeneralMessage(string[] args) => args.Length < GENERAL_COUNT ? null : Parse(
        () => new ChattingMessage(ToLong(args[0]), Cut(args[1], LongestName), Cut(args[2], LongestText), ToLong(args[3])));

    /// <inheritdoc cref="Parse_GeneralMessage"/>
    public static ChattingMessage? Parse_GuildMessage(string[] args) => args.Length < GUILD_COUNT ? null : Parse(
        () => new ChattingMessage(ToLong(args[0]), Cut(args[1], LongestName), Cut(args[2], LongestText), ToLong(args[11]))
        {
            pid = ToLong(args[3]), req_ver = ToInt(args[4]), bsk = args[5], t_n = Cut(args[6], LongestName),
            star = ToInt(args[7]), att = args[8], gn = Cut(args[9], LongestName), em = ToInt(args[10]),
        });

    /// <summary>
    /// Parses a line of the guild's history. The fields are joined by "/" without escaping, so surplus parts belong to the text.
    /// </summary>
    public static ChattingMessage? Parse_HistoryRecord(string record)
    {
        const int before = 2, after = GUILD_COUNT - before - 1;
        string[] parts = record.Split('/');
        return parts.Length < GUILD_COUNT
            ? null
            : Parse_GuildMessage([.. parts[..before], string.Join('/', parts[before..^after]), .. parts[^after..]]);
    }

    /// <summary>The beginning of a text, with at most the given number of characters; a surrogate pair is never split.</summary>
    public static string Cut(string text, int most) =>
        text.Length <= most ? text : text[..(char.IsHighSurrogate(text[most - 1]) ? most - 1 : most)];

    static ChattingMessage? Parse(Func<ChattingMessage> read)
    {
        try
        {
            return read();
        }
        catch (Exception exception) when (exception is FormatException or OverflowException)
        {
            return null;
        }
    }
}

/// <summary>Parses the numbers among the arguments of a chat event. An empty one is 0; an invalid one throws.</summary>
public static class PacketConverter
{
    public static long ToLong(string? text) => string.IsNullOrEmpty(text) ? 0 : long.Parse(text);

    public static int ToInt(string? text) => string.IsNullOrEmpty(text) ? 0 : int.Parse(text);
}
