using System.Numerics;
using Orvo.Runtime;
using static Orvo.Game.ChatHelper;

namespace Orvo.Game;

/// <summary>The chat window: a tab and a view for everybody and for the guild, a filter, and a field to write in.</summary>
public sealed class UI2D_Chatting : UIPopupBase
{
    public sealed class SubPage
    {
        [Setting] public ChatKind kind;
        [Setting] public Toggle toggle = null!;
        [Setting] public Text tgTitle = null!;
        [Setting] public UIEX_ChatView uiPage = null!;
        [Setting] public Image imgBadge = null!;
        public MsgType msgFilter = MsgType.TALK;
    }

    static readonly IReadOnlyList<string> sidPage = ["UI_TAB_CHAT_NORMAL", "UI_TAB_CHAT_CLAN"];

    static readonly IReadOnlyList<string> sidFilter =
        ["UI_CHAT_TITLE_ALL_MESSAGE", "UI_CHAT_TITLE_TALK_MESSAGE", "UI_CHAT_TITLE_SYSTEM_MESSAGE"];

    /// <summary>The general chat and the guild's chat. The index is the kind.</summary>
    [Setting] List<SubPage> _chatPages = [];

    [Setting] float _maxInputBoxHeight = 128;
    [Wired] InputField _inputMessage = null!;
    [Wired] Button _btnSend = null!, _btnClose = null!;
    [Wired] UIPS_SelectBox _msgFilter = null!;
    float mInputFieldMargin;

    /// <summary>The open tab, or the one with which the window will open.</summary>
    public ChatKind viewPage { get; set; } = ChatKind.GENERAL;

    SubPage Current => _chatPages[(int)viewPage];
    UIRect InputRect => _inputMessage.Object.Get<UIRect>()!;

    public override void Initialize()
    {
        base.Initialize();
        _inputMessage.Selected = SetPositionToBottom;
        _inputMessage.Changed = _ => OnInputValueChanged();
        mInputFieldMargin = InputRect.Size.Y - _inputMessage.Label!.Rect.Size.Y;
        AddListenerToButton(_btnSend, OnButtonSend);
        LetEnterPress(_btnSend, _inputMessage);
        AddListenerToButton(_btnClose, Hide);
        foreach (var page in _chatPages)
        {
            page.uiPage.Initialize(RTM.Size.X, page.kind);
            AddListenerToToggle(page.toggle, isOn => OnSelectToggle((int)page.kind, isOn));
        }
        for (int i = 0; i < sidFilter.Count; i++)
            _msgFilter.AddItem("", i);
        _msgFilter.SetSelectBox = OnSetMessageFilter;
    }

    /// <summary>Opens the window on a tab. The guild's tab is for members only.</summary>
    public void Show(ChatKind p)
    {
        if (p == ChatKind.GUILD && !Director.my!.joinedGuild)
            return;
        viewPage = p;
        Show();
    }

    public override void Show()
    {
        for (int i = 0; i < sidFilter.Count; i++)
            _msgFilter.ChangeName(i, LocalHelper.GetText(sidFilter[i]));
        foreach (var page in _chatPages)
            page.tgTitle.Value = LocalHelper.GetText(sidPage[(int)page.kind]);
        bool hasGuildTab = Director.my!.joinedGuild || Director.town.allianceController is not null;
        _chatPages[KIND_GUILD].toggle.Object.SetActive(hasGuildTab);
        if (!hasGuildTab)
            viewPage = ChatKind.GENERAL;
        InvokeToggleWithoutAction(Current.toggle, true);
        OnSelectToggle((int)viewPage, true);
        InitChatBadge();
        Director.clientNet.KeepOpen();
        base.Show();
    }

    public override void Hide()
    {
        ReleaseChatBadge();
        Current.uiPage.isFollowing = false; // it stays in sight while the window closes
        base.Hide();
    }

    protected override void OnEachFrame()
    {
        if (isShow && viewPage == ChatKind.GUILD)
            Director.guild.CheckMembership();
    }

    public void OnSelectToggle(int index, bool isOn)
    {
        if (!isOn || index >= _chatPages.Count)
            return;
        viewPage = (ChatKind)index;
        foreach (var page in _chatPages.Where(page => page != Current))
            page.uiPage.Hide();
        Current.uiPage.Show(Current.msgFilter);
        _msgFilter.Select((int)Current.msgFilter);
        Director.ui.IsLoaded<UI2D_TownMain>("ui_townMain")?.ChangeLastChatLine(viewPage);
    }

    public void OnSetMessageFilter(long value) => Current.uiPage.InitMessage(Current.msgFilter = (MsgType)value);

    public void SetPositionToBottom() => Current.uiPage.NormalizedY = 0;

    /// <summary>Sends the text in the field. While the channel is closed, the text stays there.</summary>
    public void OnButtonSend()
    {
        string text = _inputMessage.Text = Tidy(_inputMessage.Text);
        if (text.Length == 0)
            return;
        var net = Director.clientNet;
        if (!net.isOpen)
        {
            TellOfNoChannel();
            return;
        }
        string message = ProhibitedWordFilter.ReplaceFilter(OrvoC.TextFilterType.Chat, text);
        _ = viewPage == ChatKind.GUILD ? net.SendGuildChatMessage(message) : net.SendGeneralChatMessage(message);
        _inputMessage.Text = "";
        Stage.Parts.Get<Pointers>().Select(_inputMessage.Object); // who has clicked on "Send" writes on, as after Enter
        SetPositionToBottom();
    }

    /// <summary>
    /// Tells the player that a message cannot be sent now, and reconnects if the client has given up the channel.
    /// </summary>
    public static void TellOfNoChannel()
    {
        Director.ui.Refuse(LocalHelper.GetText("CHAT_NO_CHANNEL"));
        Director.clientNet.KeepOpen();
    }

    /// <summary>Adjusts the field to the length of its text, and the views to the remaining space.</summary>
    void OnInputValueChanged()
    {
        var label = _inputMessage.Label!;
        float wanted = float.Max(label.LineHeight, label.PreferredHeight(label.Rect.Size.X)) + mInputFieldMargin;
        var growth = new Vector2(0, float.Min(wanted, _maxInputBoxHeight) - InputRect.Size.Y);
        if (growth.Y == 0)
            return;
        InputRect.SizeDelta += growth;
        _inputMessage.ShowCaret();
        foreach (var page in _chatPages)
            page.uiPage.Object.Get<UIRect>()!.OffsetMin += growth;
        SetPositionToBottom();
    }

    void InitChatBadge()
    {
        ReleaseChatBadge();
        Director.guildChat.unreadMsg.OnUpdateBadge += UI_SetChatBadge;
        UI_SetChatBadge(Director.guildChat.unreadMsg.viewBadge);
    }

    void ReleaseChatBadge() => Director.guildChat.unreadMsg.OnUpdateBadge -= UI_SetChatBadge;

    void UI_SetChatBadge(bool view) => _chatPages[KIND_GUILD].imgBadge.Object.SetActive(view);
}
