using static Orvo.Game.ChatHelper;

namespace Orvo.Game;

/// <summary>A battle whose replay was shared with a guild. Name and guild are the opponent's.</summary>
/// <param name="att">"A" for an attack, "D" for a defence, "F" for a friendly battle.</param>
/// <param name="pid">The player who shared it.</param>
public sealed record ChatBattleLog(
    string nickname, uint guildMark, string guildName, int star, string att, string bsk, long pid, long time, int rep_ver);

/// <summary>A chat line as the views show it, or several lines of one sender in one box.</summary>
public sealed record ChatMessage(
    MsgType msgType, OwnerType ownerType, long uid, long time, string nickname, string message, ChatBattleLog? battleLog = null)
{
    /// <summary>Seconds within which a line must follow the previous one to be joined with it.</summary>
    const int JoinTime = 60;

    /// <summary>The most lines in a box. Without a limit, somebody who never pauses would fill one endless box.</summary>
    const int MostJoined = 20;

    /// <summary>The sort key of the lines. Lines of the same second keep the order of their arrival.</summary>
    public long index => time;

    /// <summary>The lines that were joined into this one; empty for a single line.</summary>
    public IReadOnlyList<ChatMessage> joined { get; private init; } = [];

    /// <summary>Detects duplicates: the guild's history is sent again with every connection.</summary>
    internal (long, long, string, string?) identity => (time, uid, message, battleLog?.bsk);

    internal IReadOnlyList<ChatMessage> lines => joined.Count > 0 ? joined : [this];

    bool isPlainTalk => msgType != MsgType.SYSTEM && battleLog is null;

    public bool CanJoin(ChatMessage next) =>
        uid == next.uid && isPlainTalk && next.isPlainTalk && next.time - time < JoinTime && joined.Count < MostJoined;

    /// <summary>Joins two texts in one box, which has the time of the later one.</summary>
    public ChatMessage Join(ChatMessage next) => next with { message = $"{message}\n{next.message}", joined = [.. lines, next] };
}
