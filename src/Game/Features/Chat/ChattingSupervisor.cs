using static Orvo.Game.ChatHelper;

namespace Orvo.Game;

/// <summary>The lines of one chat. They wait in a queue until a view takes them, and are then merged into boxes.</summary>
public sealed class ChattingSupervisor(ChatKind kind)
{
    /// <summary>
    /// The most lines that can wait, more than a view could show. While no view is open, the oldest are dropped.
    /// </summary>
    const int MostQueued = 2000;

    readonly Queue<ChatMessage> queMessages = [];
    readonly List<ChatMessage> mMessages = [], mMergedMessages = [];

    /// <summary>The identities of all lines that are queued or stored.</summary>
    readonly HashSet<(long, long, string, string?)> mIdentities = [];

    public delegate void LastMessageHandler(
        long time, string nickname, string text, ChatKind kind, MsgType msgType, OwnerType ownerType);

    /// <summary>Called for every new line.</summary>
    public LastMessageHandler? OnUI_ChatLastMessage;

    /// <summary>Raised when all lines were removed.</summary>
    public event Action? onRelease;

    public ChatKind kind { get; } = kind;
    public UnreadMsg unreadMsg { get; } = new();

    /// <summary>The lines that a view has taken, the oldest first.</summary>
    public IReadOnlyList<ChatMessage> messages => mMessages;

    /// <summary>The boxes, in the order in which they are shown.</summary>
    public IReadOnlyList<ChatMessage> mergedMessages => mMergedMessages;

    /// <summary>Adds a line from the channel, unless it is already there.</summary>
    public void PushMessage(ChattingMessage received)
    {
        var battleLog = received.req_ver < 1 ? null : new ChatBattleLog(
            received.t_n, (uint)received.em, received.gn, received.star, received.att, received.bsk, received.pid, received.time,
            received.req_ver);
        Push(new ChatMessage(
            ChatHelper.GetType(received.msg), GetOwner(received.uid), received.uid, received.time, received.name, received.msg,
            battleLog));
    }

    /// <summary>Adds a notice that only the player sees.</summary>
    public void PushSystemMessage(string txt) => Push(
        new ChatMessage(MsgType.SYSTEM, OwnerType.MY, Director.my?.uid ?? 0, NetTimer.Now, Director.my?.nickName ?? "", txt));

    void Push(ChatMessage line)
    {
        if (!mIdentities.Add(line.identity))
            return;
        if (kind == ChatKind.GUILD && line.ownerType == OwnerType.OTHER)
            unreadMsg.Count(line.time);
        if (queMessages.Count == MostQueued)
            mIdentities.Remove(queMessages.Dequeue().identity);
        queMessages.Enqueue(line);
        if (OnUI_ChatLastMessage is { } handler)
            Tell(line, handler);
    }

    void Tell(ChatMessage line, LastMessageHandler handler) => handler(
        line.time, line.nickname,
        line.msgType == MsgType.SYSTEM ? ParseMsg(line.message) : line.battleLog is null ? line.message : "",
        kind, line.msgType, line.ownerType);

    /// <summary>Passes the last lines that match a filter to a new listener, the oldest first.</summary>
    public void TellLast(int count, Predicate<ChatMessage> isOfInterest, LastMessageHandler handler)
    {
        // A history that was fetched late waits behind newer lines.
        var lines = mMessages.Concat(queMessages).Where(line => isOfInterest(line)).OrderBy(static line => line.index);
        foreach (var line in lines.TakeLast(count))
            Tell(line, handler);
    }

    /// <summary>Stores the next queued line and returns it; null when none is queued.</summary>
    public ChatMessage? PopMessage()
    {
        if (!queMessages.TryDequeue(out var line))
            return null;
        int place = mMessages.Count;
        while (place > 0 && mMessages[place - 1].index > line.index)
            place--;
        mMessages.Insert(place, line);
        return line;
    }

    /// <summary>Rebuilds all boxes from the stored lines.</summary>
    public void MergeMessages()
    {
        mMergedMessages.Clear();
        foreach (var line in mMessages)
            MergeMessage(line);
    }

    /// <summary>
    /// Joins a line to the last box, or gives it a new one. Returns false for a line that is older than the last box: it gets its
    /// place by <see cref="MergeMessages"/>.
    /// </summary>
    public bool MergeMessage(ChatMessage targetMsg)
    {
        var last = mMergedMessages.Count > 0 ? mMergedMessages[^1] : null;
        if (last?.index > targetMsg.index)
            return false;
        if (last?.CanJoin(targetMsg) == true)
            mMergedMessages[^1] = last.Join(targetMsg);
        else
            mMergedMessages.Add(targetMsg);
        return true;
    }

    /// <summary>Removes a box with all its lines.</summary>
    public void RemoveMessage(ChatMessage box)
    {
        mMergedMessages.Remove(box);
        foreach (var line in box.lines)
        {
            mMessages.Remove(line);
            mIdentities.Remove(line.identity);
        }
    }

    /// <summary>Removes all lines, and marks everything as read.</summary>
    public void ReleaseChatInfos()
    {
        queMessages.Clear();
        mMessages.Clear();
        mMergedMessages.Clear();
        mIdentities.Clear();
        unreadMsg.Clear();
        onRelease?.Invoke();
    }

    /// <summary>
    /// Tracks whether others have written something since the player last looked. That time is kept between runs.
    /// </summary>
    public sealed class UnreadMsg
    {
        int mUnreadCount;
        long mLastTime;

        public Action<bool>? OnUpdateBadge;

        public bool viewBadge { get; private set; }

        static NoticeRecorder ReadTime =>
            Director.playerPrefs.GetRecorder<PlayerPrefsManager.GuildChatTimeRecorder>(PlayerPrefsManager.guildChatTime);

        static bool IsBeingRead =>
            Director.ui.IsLoaded<UI2D_Chatting>("ui_chatting") is { isShow: true, viewPage: ChatKind.GUILD };

        internal void Count(long time) => (mUnreadCount, mLastTime) = (mUnreadCount + 1, long.Max(mLastTime, time));

        internal void Clear()
        {
            (mUnreadCount, mLastTime) = (0, 0);
            UpdateBadge(0);
        }

        /// <summary>Updates the badge for unread lines. Called once a frame.</summary>
        public void Update()
        {
            if (mUnreadCount < 1)
                return;
            if (IsBeingRead)
                RefreshTimeRecorder();
            else if (!viewBadge && mLastTime > GetLastTime())
                UpdateBadge(mUnreadCount);
        }

        /// <summary>Marks everything as read.</summary>
        public void RefreshTimeRecorder()
        {
            long time = long.Max(NetTimer.Now, long.Min(mLastTime, NetTimer.Now + 5)); // the server's second may be ahead
            if (time != GetLastTime())
                ReadTime.SetRecord(time.ToString());
            Clear();
        }

        public void UpdateBadge(int unreadMsgs)
        {
            viewBadge = unreadMsgs > 0;
            OnUpdateBadge?.Invoke(viewBadge);
        }

        /// <summary>The time at which the player last looked; 0 for never.</summary>
        public long GetLastTime() => long.TryParse(ReadTime.GetRecord(), out long time) ? time : 0;
    }
}
