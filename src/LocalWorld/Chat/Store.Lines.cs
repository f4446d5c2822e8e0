using System.Text.Json;
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>A line of a guild's chat, as it is stored.</summary>
/// <param name="IsPhrase">The computer says it: its text is the key of one of its <see cref="Phrases"/>.</param>
/// <param name="About">The name that the phrase speaks of.</param>
sealed record ChatLine(ChattingMessage Message, bool IsPhrase = false, string About = "")
{
    /// <summary>The message for one reader: phrases are in his language, and the computer's replays have his version.</summary>
    public ChattingMessage For(string language, int replayVersion) => !IsPhrase ? Message : Message with
    {
        msg = Phrases.Say(Message.msg, language, About),
        req_ver = Message.bsk.Length > 0 ? replayVersion : 0,
    };
}

sealed partial class Store
{
    static long LineLife => Constants.GUILD_CHAT_SAVE_MAX_DAY * Calendar.Day;

    /// <summary>
    /// Adds a line to a guild's chat, which delivers it after the commit. Lines beyond the history's length are deleted.
    /// </summary>
    public void AddLine(long guild, ChatLine line)
    {
        long time = line.Message.time;
        Run("INSERT INTO lines (guild, time, state) VALUES ($1, $2, $3)", guild, time, JsonSerializer.SerializeToUtf8Bytes(line));
        Run("DELETE FROM lines WHERE time <= $1", time - LineLife);
        Run(
            """
            DELETE FROM lines
            WHERE id IN (SELECT id FROM lines WHERE guild = $1 ORDER BY time DESC, id DESC LIMIT -1 OFFSET $2)
            """,
            guild, Constants.GUILD_CHAT_SAVE_MAX_NUMBER);
    }

    /// <summary>
    /// The chat history of a guild, oldest first. Lines about a war's battles may have been added late, with the time of the
    /// battle.
    /// </summary>
    public List<ChatLine> HistoryOf(long guild, long now) => All(
        row => ReadLine((byte[])row[0]),
        "SELECT state FROM lines WHERE guild = $1 AND time > $2 ORDER BY time, id", guild, now - LineLife);

    public long LastLineId() => One<long>("SELECT max(id) FROM lines");

    public List<(long Id, long Guild, ChatLine Line)> LinesAfter(long id) => All(
        row => (row.GetInt64(0), row.GetInt64(1), ReadLine((byte[])row[2])),
        "SELECT id, guild, state FROM lines WHERE id > $1 ORDER BY id", id);

    static ChatLine ReadLine(byte[] state) => JsonSerializer.Deserialize<ChatLine>(state)!;
}
