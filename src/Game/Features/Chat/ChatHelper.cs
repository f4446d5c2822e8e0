namespace Orvo.Game;

/// <summary>Builds the texts that stand for system messages in a chat.</summary>
public static partial class ChatHelper
{
    public enum ChatKind { NONE = -1, GENERAL, GUILD }

    public enum MsgType { ALL, TALK, SYSTEM, MAX }

    public enum OwnerType { MY, OTHER }

    /// <summary>What a system message says to its reader.</summary>
    public static string ParseMsg(string msg) =>
        msg.Split('#', 3) is ["sysMsg", var key, var argument] ? LocalHelper.GetTextFormat(key, argument) : msg;

    /// <summary>A line that only the player sees.</summary>
    public static string GenMsg_General_MySystem(string msg) => $"sysMsg#GENERAL_CHAT_MSG_MY_SYSTEM#{msg}";
}
