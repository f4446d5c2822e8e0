namespace Orvo.Game;

/// <summary>Builds the texts that stand for system messages in a chat.</summary>
public static partial class ChatHelper
{
    /// <summary>A line that only the player sees.</summary>
    public static string GenMsg_General_MySystem(string msg) => $"sysMsg#GENERAL_CHAT_MSG_MY_SYSTEM#{msg}";
}
