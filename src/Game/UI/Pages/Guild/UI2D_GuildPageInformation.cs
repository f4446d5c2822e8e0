using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The profile of the own guild or of a visited one, with the actions that are available there.</summary>
public sealed class UI2D_GuildPageInformation : UIGuildPage
{
    [Wired] IconSet _markIcon = null!, _joinTierIcon = null!;
    [Wired] Text _name = null!, _desc = null!, _member = null!, _tag = null!;
    [Wired] Text _location = null!, _joinType = null!, _joinTier = null!;
    [Wired] Button _btnSetting = null!, _btnJoin = null!, _btnLeave = null!, _btnDisband = null!;
    [Wired] UI2D_GuildPageInformationSub _subPage = null!;
    GuildInfo mCurGuildInfo = null!;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnSetting, static () => Popup.ShowReqPage(GuildPageIndexes.Foundation));
        AddListenerToButton(_btnJoin, ReqJoin);
        AddListenerToButton(_btnLeave, () =>
            Director.ui.Tell("GUILD_POPUP_TITLE_WITHDRAW_SELF", "GUILD_POPUP_DESC_ASK_LEAVE", ReqWithdraw));
        AddListenerToButton(_btnDisband, ReqDisband);
        _subPage.Initialize();
    }

    public override void Show()
    {
        base.Show();
        var visited = Guilds.visitGuild;
        bool isMyGuild = My.guildInfo is { } own && (visited is null || visited.guildUID == own.guildUID);
        SetGuildInfo(isMyGuild ? My.guildInfo! : visited!);
        SetButtons(isMyGuild);
        _subPage.Show(isMyGuild);
    }

    void SetGuildInfo(GuildInfo guildInfo)
    {
        mCurGuildInfo = guildInfo;
        _markIcon.Apply(GuildHelper.GetGuildMark(guildInfo.emblemID));
        (_name.Value, _desc.Value, _tag.Value) = (guildInfo.name, guildInfo.intro, guildInfo.tag);
        _member.Value = GuildTexts.Members(guildInfo);
        _location.Value = GuildTexts.Region(guildInfo.regionID);
        _joinType.Value = GuildTexts.JoinType(guildInfo.joinType);
        if (DataHelper.GetTierData(guildInfo.joinTierID) is not { } tier)
            return;
        _joinTierIcon.Apply(tier.sid);
        _joinTier.Value = GuildTexts.Tier(tier);
    }

    void SetButtons(bool isMyGuild)
    {
        var rights = My.guildInfo?.GetMyPowerData();
        _btnSetting.Object.SetActive(isMyGuild && (rights?.isEditProfile ?? true));
        _btnLeave.Object.SetActive(isMyGuild && (rights?.isLeave ?? true));
        _btnDisband.Object.SetActive(isMyGuild && (rights?.isBreakup ?? true));
        _btnJoin.Object.SetActive(!My.joinedGuild);
    }

    void ReqJoin()
    {
        if (CheckHall())
            Guilds.ReqJoin(mCurGuildInfo.guildUID, OnReqJoin);
    }

    void OnReqJoin(GUILD_JOIN_TYPE type)
    {
        if (type == GUILD_JOIN_TYPE.APPROVAL)
            Director.ui.Tell("GUILD_POPUP_TITLE_JOIN_COMPLETE", "GUILD_POPUP_DESC_DONE_REQUST_JOIN");
        if (type != GUILD_JOIN_TYPE.INSTANT)
            return;
        Director.clientNet.SendGuildJoin(mCurGuildInfo.guildUID);
        Director.ui.Alarm(LocalHelper.GetText("GUILD_ONETEXT_JOIN_GUILD"), true);
        Popup.Show(static () =>
        {
            Director.clientNet.SendGuildChatPage(0, 99);
            Director.clientNet.SendGuildChatMessage(ChatHelper.GenMsg_Guild_Join());
        });
    }

    /// <summary>
    /// Leaves the guild, after posting the farewell in the chat while the player is still a member. Input is blocked meanwhile,
    /// because a friendly battle that reached the server after the leaving would send the player to the title.
    /// </summary>
    void ReqWithdraw()
    {
        var onAnswer = SystemUI.Waiting<Packet.Guild.AnsWithdraw>(PCK_Withdraw);
        Director.clientNet.SendGuildChatMessage(
            ChatHelper.GenMsg_Guild_Leave(), sentCallback: () => Packet.Guild.ReqWithdraw.Send(onAnswer));
    }

    void PCK_Withdraw(Packet.Guild.AnsWithdraw ans)
    {
        if (ans.result != RESULT_CODE.SUCCESS)
            return;
        Director.clientNet.SendGuildLeave(mCurGuildInfo.guildUID);
        Director.guildChat.ReleaseChatInfos();
        Guilds.war.Clear();
        Popup.Show();
    }

    static void ReqDisband()
    {
        if (Guilds.war.step != GUILD_WAR_STATE_TYPE.none)
        {
            Director.ui.Tell(
                "GAMEPOPUP_GUILDWAR_TITLE_CANNOT_DISBAND", "GAMEPOPUP_GUILDWAR_DESC_CANNOT_DISBAND", isRefusal: true);
            return;
        }
        Director.ui.Warn(
            "GUILD_POPUP_TITLE_DISBAND", LocalHelper.GetText("GUILD_POPUP_DESC_ASK_DISBAND"), "GUILD_BT_DISBAND",
            "COMMON_CANCEL", static () => Guilds.ReqDisbandGuild(OnDisbanded));
    }

    static void OnDisbanded()
    {
        Director.ui.Alarm(LocalHelper.GetText("GUILD_ONETEXT_BREAK_UP_GUILD"), true);
        Popup.Show();
    }
}

/// <summary>The three lists beside a guild's profile: its members, its applicants and its wars.</summary>
public sealed class UI2D_GuildPageInformationSub : UIBase
{
    public enum SubPage { Members, RecvRequests, ClanWarRecord }

    [Setting] List<GuildPageProperty> _pageProperties = [];
    [Wired] Button _btnPrev = null!;

    public override void Initialize()
    {
        base.Initialize();
        foreach (var tab in _pageProperties)
        {
            tab.Initialize();
            AddListenerToToggle(tab.toggleButton, tab.guildPage.SetView);
        }
        AddListenerToButton(_btnPrev, GoToPrevPage);
    }

    public void Show(bool isMyGuild)
    {
        Show();
        bool decides = isMyGuild && Director.my!.guildInfo?.GetMyPowerData() is { isRecieveRequestJoin: true };
        foreach (var (index, tab) in _pageProperties.Index())
            tab.Reset(index != (int)SubPage.RecvRequests || decides);
        _pageProperties[(int)SubPage.Members].Select();
        _btnPrev.Object.SetActive(Director.guild.visitGuild is not null);
    }

    static GuildPageIndexes GetPrevPageIndex(GuildPageIndexes curPageIndex) =>
        curPageIndex is GuildPageIndexes.ApplicationList or GuildPageIndexes.Rank ? curPageIndex : GuildPageIndexes.Search;

    /// <summary>Ends a visit, and returns to the list from which it began.</summary>
    static void GoToPrevPage()
    {
        Director.guild.visitGuild = null;
        var popup = UI2D_GuildMain.Popup;
        popup.ShowReqPage(GetPrevPageIndex(popup.CurPageIdx));
    }
}

/// <summary>The members of a guild. In the own guild the player's row is above them.</summary>
public sealed class UI2D_GuildPageInformationSubMemberList : UIGuildPage
{
    [Wired] UIInfiniteScroll _infiniteScroll = null!;
    [Wired] UI2D_GuildMember_MyItem _myInfo = null!;
    [Setting] UIRect _view = null!;
    [Setting] int _normalViewTop, _myGuildViewTop;
    UI2D_GuildMember_Item.ItemInfo[] mRows = [];

    public override void Initialize()
    {
        base.Initialize();
        _myInfo.Initialize();
        _myInfo.InitView();
        _infiniteScroll.Bind<UI2D_GuildMember_Item>((row, i) => row.Show(UI2D_GuildMember_Item.VIEW_TYPE.Normal, mRows[i]));
    }

    public override void Show()
    {
        base.Show();
        if ((Guilds.visitGuild ?? My.guildInfo) is not { } guild)
            return; // the guilds were fetched anew during a visit, which ends it
        bool isOwn = guild == My.guildInfo;
        guild.SortMembers(forMission: false);
        mRows = [.. guild.members.Select(member => new UI2D_GuildMember_Item.ItemInfo(member, isOwn && member.uid != My.uid))];
        _view.SetOffsets(_view.OffsetMin, _view.OffsetMax with { Y = -(isOwn ? _myGuildViewTop : _normalViewTop) });
        _infiniteScroll.InitData(mRows.Length);
        if (isOwn && guild.GetMember(My.uid) is { } me)
            _myInfo.Show(me);
        else
            _myInfo.Hide();
    }
}

/// <summary>The players who have asked to join the own guild.</summary>
public sealed class UI2D_GuildPageInformationSubApplicationList : UIGuildPage
{
    [Wired] UIInfiniteScroll _infiniteScroll = null!;
    [Wired] Text _txtNoRequest = null!;
    List<GuildMemberBaseInfo> mReqUsers = [];

    public override void Initialize()
    {
        base.Initialize();
        _infiniteScroll.Bind<UI2D_GuildMember_Item>((row, index) =>
            row.Show(UI2D_GuildMember_Item.VIEW_TYPE.Application, new(mReqUsers[index])));
    }

    public override void Show()
    {
        base.Show();
        _infiniteScroll.InitData(0);
        Guilds.ReqAskGuildJoinUsers(OnAnsAskJoinUsers);
    }

    void OnAnsAskJoinUsers(List<GuildMemberBaseInfo> users)
    {
        mReqUsers = users;
        NoteEmpty(_txtNoRequest, "GUILD_REQUEST_CHANGE_PAGE_BUTTON_REQUSTLIST", users.Count == 0);
        _infiniteScroll.InitData(users.Count);
    }
}
