namespace Orvo.Game;

/// <summary>The messages of one chat channel.</summary>
public sealed partial class ChattingSupervisor(ChattingSupervisor.Kind kind)
{
    public enum Kind { GENERAL, GUILD }

    /// <summary>Counts what was not read yet.</summary>
    public sealed partial class UnreadMsg
    {
        public void Update() { }
    }

    public Kind channel => kind;
    public UnreadMsg unreadMsg { get; } = new();

    /// <summary>Adds a line that only the player sees; there is no chat page yet that could show it.</summary>
    public void PushSystemMessage(string text) { }

    /// <summary>Forgets all stored messages.</summary>
    public void ReleaseChatInfos() { }
}
