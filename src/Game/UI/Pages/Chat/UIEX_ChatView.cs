using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.ChatHelper;

namespace Orvo.Game;

/// <summary>
/// The messages of one chat as a column of boxes, the newest at the bottom. While the view is at the bottom, it follows new
/// messages.
/// </summary>
public sealed class UIEX_ChatView : ScrollView
{
    public const int MostBoxes = 100;

    /// <summary>Seconds between two additions to the column. Each rebuilds the canvas, so a busy chat adds in batches.</summary>
    const float BatchTime = 0.1f;

    readonly List<UIPS_ChatBox> mChatBoxes = [];
    [Setting] float _chatScrollSpeed = 1;
    [Wired] UIRect _parentTM = null!;
    [Wired] SceneObject _presetTM = null!;

    /// <summary>The note that is shown in a column without lines.</summary>
    [Wired] SceneObject _empty = null!;

    [Wired] UIPS_ChatBox _chatBox = null!;
    [Wired] UIPS_ChatButton_BattleLog _chatButton_BattleLog = null!;
    [Wired] UIPS_ChatButton_GuildJoin _chatButton_GuildJoin = null!;
    ChattingSupervisor mChatSV = null!;
    MsgType mFilter;
    float mMaxBoxWidth;

    /// <summary>The progress of the automatic scroll, from 1 down to 0.</summary>
    float mChatScrollTime;

    double mNextBatch;

    /// <summary>The second for which the boxes show the age of their messages.</summary>
    long mShownTime;

    public ChatKind kind { get; private set; } = ChatKind.NONE;

    /// <summary>Whether the view takes new lines from its store.</summary>
    public bool isFollowing { get; set; }

    /// <summary>The boxes, the oldest first.</summary>
    public IReadOnlyList<UIPS_ChatBox> boxes => mChatBoxes;

    bool LacksGuild => kind == ChatKind.GUILD && Director.my is not { joinedGuild: true };

    /// <summary>Whether the view is scrolled to the bottom, or less than about one box above it.</summary>
    bool IsAtBottom => mChatScrollTime > 0 || mChatBoxes is not [.., var last]
        || NormalizedY <= last.RTM.Size.Y / float.Max(_parentTM.Size.Y, 1);

    public void Initialize(float maxBoxWidth, ChatKind ck)
    {
        if (kind != ChatKind.NONE || ck == ChatKind.NONE)
            return;
        (mMaxBoxWidth, kind, mChatSV) = (maxBoxWidth, ck, ck == ChatKind.GUILD ? Director.guildChat : Director.generalChat);
        _chatBox.CreateMiniPool(_presetTM, containOriginal: false);
        _chatButton_BattleLog.CreateMiniPool(_presetTM, containOriginal: false);
        _chatButton_GuildJoin.CreateMiniPool(_presetTM, containOriginal: false);
        mChatSV.onRelease += OnRelease;
    }

    protected override void OnDestroyed() => mChatSV?.onRelease -= OnRelease;

    void OnRelease()
    {
        if (isFollowing)
            InitMessage(mFilter);
    }

    public void Show(MsgType msgFilter)
    {
        Object.SetActive(isFollowing = true);
        InitMessage(msgFilter);
        if (kind == ChatKind.GUILD)
            mChatSV.unreadMsg.RefreshTimeRecorder();
    }

    public void Hide() => Object.SetActive(isFollowing = false);

    /// <summary>Rebuilds the column from all stored lines that pass a filter.</summary>
    public void InitMessage(MsgType msgFilter)
    {
        mFilter = msgFilter;
        mChatBoxes.ForEach(static box => box.Despawn());
        mChatBoxes.Clear();
        _chatButton_GuildJoin.MiniPoolDespawnAll();
        if (LacksGuild)
            ShowGuildJoin();
        else
            ShowStored();
        _empty.SetActive(!LacksGuild && mChatBoxes.Count == 0);
        (mChatScrollTime, NormalizedY) = (0, 0);
    }

    void ShowGuildJoin()
    {
        var button = _chatButton_GuildJoin.MiniPoolSpawn(_parentTM.Object);
        button.Initialize();
        button.Show();
    }

    void ShowStored()
    {
        while (mChatSV.PopMessage() is not null)
        {
        }
        mChatSV.MergeMessages();
        var passing = mChatSV.mergedMessages.Where(msg => mFilter == MsgType.ALL || mFilter == msg.msgType).ToList();
        foreach (var msg in passing.SkipLast(MostBoxes))
            mChatSV.RemoveMessage(msg);
        foreach (var msg in passing.TakeLast(MostBoxes))
            AddNewMessage(msg);
    }

    protected override void OnLateFrame()
    {
        if (isFollowing && !LacksGuild)
        {
            TakeNewMessages();
            ShowAges();
        }
        base.OnLateFrame();
        ScrollToBottom();
    }

    /// <summary>Adds the messages that have arrived while the view is open, whatever the filter.</summary>
    void TakeNewMessages()
    {
        if (Stage.Clock.RealTime < mNextBatch || mChatSV.PopMessage() is not { } line)
            return;
        mNextBatch = Stage.Clock.RealTime + BatchTime;
        if (IsAtBottom) // a scroll that is under way must not start slowly again, or a busy chat would never move
            mChatScrollTime = mChatScrollTime > 0 ? float.Max(mChatScrollTime, 0.6f) : 1;
        for (; line is not null; line = mChatSV.PopMessage())
        {
            if (mChatSV.MergeMessage(line))
                AddMsgToLast(mChatSV.mergedMessages[^1]);
            else
                InitMessage(mFilter); // the history has come after a newer line
        }
    }

    /// <summary>Shows the store's last box, replacing the view's last one if a message was joined to that.</summary>
    void AddMsgToLast(ChatMessage msg)
    {
        if (mChatBoxes is [.., var last] && msg.joined is [var first, ..] && first == last.ChatMsg.lines[0])
            last.SetData(msg, mMaxBoxWidth, _chatButton_BattleLog);
        else
            AddNewMessage(msg);
    }

    void AddNewMessage(ChatMessage msg)
    {
        var box = CheckMsgLimit() ?? _chatBox.MiniPoolSpawn(_parentTM.Object);
        box.SetData(msg, mMaxBoxWidth, _chatButton_BattleLog);
        mChatBoxes.Add(box);
        _empty.SetActive(false);
    }

    /// <summary>Reuses the oldest box at the end of a full column, without moving what the player is reading.</summary>
    UIPS_ChatBox? CheckMsgLimit()
    {
        if (mChatBoxes.Count < MostBoxes)
            return null;
        var oldest = mChatBoxes[0];
        mChatBoxes.RemoveAt(0);
        mChatSV.RemoveMessage(oldest.ChatMsg);
        _parentTM.AnchoredPosition -= new Vector2(0, float.Clamp(_parentTM.AnchoredPosition.Y, 0, oldest.RTM.Size.Y));
        oldest.Object.MoveToFront();
        return oldest;
    }

    void ShowAges()
    {
        if (mShownTime == NetTimer.Now)
            return;
        mShownTime = NetTimer.Now;
        foreach (var box in mChatBoxes)
            box.ShowAge();
    }

    void ScrollToBottom()
    {
        if (mChatScrollTime <= 0)
            return;
        float u = float.Clamp(1 - mChatScrollTime, 0, 1), smooth = u * u * (3 - 2 * u);
        mChatScrollTime = float.Max(0, mChatScrollTime - Stage.Clock.Delta * _chatScrollSpeed);
        NormalizedY = mChatScrollTime > 0 ? NormalizedY * (1 - smooth) : 0;
    }

    public override void OnDragPossible(PointerEvent e)
    {
        mChatScrollTime = 0;
        base.OnDragPossible(e);
    }

    public override void OnPointerWheel(PointerEvent e)
    {
        mChatScrollTime = 0;
        base.OnPointerWheel(e);
    }
}
