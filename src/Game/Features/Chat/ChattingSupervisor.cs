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

    /// <summary>Forgets all stored messages.</summary>
    public void ReleaseChatInfos() { }
}
