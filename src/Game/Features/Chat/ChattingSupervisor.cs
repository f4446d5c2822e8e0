namespace Orvo.Game;

/// <summary>The messages of one chat channel.</summary>
public sealed partial class ChattingSupervisor(ChattingSupervisor.Kind kind)
{
    public enum Kind { GENERAL, GUILD }

    /// <summary>Counts what was not read yet.</summary>
    public sealed partial class UnreadMsg
    {
        public Action<bool>? OnUpdateBadge;

        public bool viewBadge { get; private set; }

        public void Update() { }
    }

    public delegate void LastMessageHandler(
        long time, string nickname, string text, ChatHelper.ChatKind kind, ChatHelper.MsgType msgType,
        ChatHelper.OwnerType ownerType);

    /// <summary>Told of every new message.</summary>
    public LastMessageHandler? OnUI_ChatLastMessage;

    public Kind channel => kind;
    public UnreadMsg unreadMsg { get; } = new();

    /// <summary>Adds a line that only the player sees.</summary>
    public void PushSystemMessage(string text) => OnUI_ChatLastMessage?.Invoke(
        NetTimer.Now, Director.my?.nickName ?? "", ChatHelper.ParseMsg(text), (ChatHelper.ChatKind)kind,
        ChatHelper.MsgType.SYSTEM, ChatHelper.OwnerType.MY);

    /// <summary>Forgets all stored messages.</summary>
    public void ReleaseChatInfos() { }
}
