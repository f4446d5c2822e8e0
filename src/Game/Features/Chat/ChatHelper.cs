namespace Orvo.Game;

/// <summary>
/// The kinds of chat messages, and the notices among them. A notice is sent as an ordinary message, "sysMsg#KEY#first#second",
/// and is translated into the reader's language when it is shown.
/// </summary>
public static class ChatHelper
{
    public enum ChatKind { NONE = -1, GENERAL, GUILD }

    /// <summary>The types of messages. ALL is only a filter of the views.</summary>
    public enum MsgType { ALL, TALK, SYSTEM, MAX }

    public enum OwnerType { MY, OTHER }

    /// <summary>The notices, by their text keys.</summary>
    public static class SID
    {
        public const string GENERAL_MSG_MY_SYSTEM = "GENERAL_CHAT_MSG_MY_SYSTEM";
        public const string GUILD_JOIN_MEMBER = "GUILD_CHAT_MSG_JOIN_MEMBER";
        public const string GUILD_LEAVE_MEMBER = "GUILD_CHAT_MSG_LEAVE_MEMBER";
        public const string GUILD_CONNECT = "GUILD_CHAT_MSG_CONNECT";
        public const string GUILD_KICKOUT_MEMBER = "GUILD_CHAT_MSG_KICKOUT_MEMBER";
        public const string GUILD_DEMOTE_NORMAL_MEMBER = "GUILD_CHAT_MSG_DEMOTE_NORMAL_MEMBER";
        public const string GUILD_PROMOTE_EXCELLENT_MEMBER = "GUILD_CHAT_MSG_PROMOTE_EXCELLENT_MEMBER";
        public const string GUILD_DEMOTE_EXCELLENT_MEMBER = "GUILD_CHAT_MSG_DEMOTE_EXCELLENT_MEMBER";
        public const string GUILD_PROMOTE_VICEMASTER_MEMBER = "GUILD_CHAT_MSG_PROMOTE_VICEMASTER_MEMBER";
        public const string GUILD_DELEGATION_MASTER_MEMBER = "GUILD_CHAT_MSG_DELEGATION_MASTER_MEMBER";

        /// <summary>Whether a notice says that somebody has given somebody else a grade.</summary>
        public static bool IsGradeChange(string sid) => sid is GUILD_DEMOTE_NORMAL_MEMBER or GUILD_PROMOTE_EXCELLENT_MEMBER
            or GUILD_DEMOTE_EXCELLENT_MEMBER or GUILD_PROMOTE_VICEMASTER_MEMBER or GUILD_DELEGATION_MASTER_MEMBER;
    }

    public const string SYS_TAG = "sysMsg#";

    public const int KIND_NONE = (int)ChatKind.NONE, KIND_GENENRAL = (int)ChatKind.GENERAL, KIND_GUILD = (int)ChatKind.GUILD;

    public const int MSG_TYPE_ALL = (int)MsgType.ALL, MSG_TYPE_TALK = (int)MsgType.TALK, MSG_TYPE_SYSTEM = (int)MsgType.SYSTEM,
        MSG_TYPE_MAX = (int)MsgType.MAX;

    static string MyName => Director.my?.nickName ?? "";

    public static MsgType GetType(string msg) => msg.Contains(SYS_TAG, StringComparison.Ordinal) ? MsgType.SYSTEM : MsgType.TALK;

    public static OwnerType GetOwner(long uid) => uid == Director.my?.uid ? OwnerType.MY : OwnerType.OTHER;

    /// <summary>
    /// Translates a notice for its reader. A missing name counts as empty, and an unknown notice becomes an empty text.
    /// </summary>
    public static string ParseMsg(string message)
    {
        string[] parts = message.Replace(SYS_TAG, "").Split('#');
        string sid = parts[0], first = parts.ElementAtOrDefault(1) ?? "", second = parts.ElementAtOrDefault(2) ?? "";
        return sid switch
        {
            SID.GUILD_JOIN_MEMBER or SID.GUILD_LEAVE_MEMBER or SID.GUILD_CONNECT => LocalHelper.GetTextFormat(sid, first),
            SID.GENERAL_MSG_MY_SYSTEM => string.Join('#', parts[1..]),
            _ when sid == SID.GUILD_KICKOUT_MEMBER || SID.IsGradeChange(sid) => LocalHelper.GetTextFormat(sid, first, second),
            _ => "",
        };
    }

    /// <summary>Whether a message is the notice that somebody has given the player another grade.</summary>
    public static bool IsMyGradeChange(string message) => GetType(message) == MsgType.SYSTEM
        && message.Replace(SYS_TAG, "").Split('#') is [var sid, _, var member] && SID.IsGradeChange(sid) && member == MyName;

    /// <summary>Makes sure that typed text cannot pass for a notice. Taking one tag out may join the halves of another.</summary>
    public static string WithoutSysTag(string text)
    {
        while (GetType(text) == MsgType.SYSTEM)
            text = text.Replace(SYS_TAG, "");
        return text;
    }

    /// <summary>Cleans typed text before it is sent: removes the notices' tag, surplus blanks and empty lines.</summary>
    public static string Tidy(string text)
    {
        var lines = WithoutSysTag(text).Replace('\t', ' ').Split('\n')
            .Select(static line => string.Join(' ', line.Split(' ', StringSplitOptions.RemoveEmptyEntries)));
        return string.Join('\n', lines.Where(static line => line.Length > 0)).Trim();
    }

    /// <summary>Encodes a notice for sending.</summary>
    public static string GenMsg(string sid, params ReadOnlySpan<string> names) => $"{SYS_TAG}{sid}#{string.Join('#', names)}";

    /// <summary>Encodes a notice that only the player sees and that is already in their language.</summary>
    public static string GenMsg_General_MySystem(string msg) => GenMsg(SID.GENERAL_MSG_MY_SYSTEM, msg);

    public static string GenMsg_Guild_Join() => GenMsg(SID.GUILD_JOIN_MEMBER, MyName);

    public static string GenMsg_Guild_Leave() => GenMsg(SID.GUILD_LEAVE_MEMBER, MyName);

    public static string GenMsg_Guild_Connect() => GenMsg(SID.GUILD_CONNECT, MyName);

    public static string GeMsg_Guild_KickoutMember(string kickName) => GenMsg(SID.GUILD_KICKOUT_MEMBER, kickName, MyName);

    public static string GenMsg_Guild_SetGradeMember(int t_grade, string t_nick, bool isPromotion) =>
        GenMsg(GuildHelper.GetAdminLocale(t_grade, isPromotion), MyName, t_nick);
}
