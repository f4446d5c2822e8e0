using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The tabs of the guild popup, in the order of its template.</summary>
public enum GuildPageIndexes { Foundation, Information, Mission, Search, ApplicationList, Rank, GuildWar }

/// <summary>A tab with its page, and who is offered it.</summary>
public sealed class GuildPageProperty
{
    [Setting] public bool forMember, forNoneMember;
    [Setting] public Toggle toggleButton = null!;
    [Setting] public UIGuildPage guildPage = null!;

    public void Initialize()
    {
        guildPage.Initialize();
        guildPage.InitView();
    }

    /// <summary>Switches the tab off and hides its page. Only an offered tab stays to be seen.</summary>
    public void Reset(bool isOffered)
    {
        toggleButton.Object.SetActive(isOffered);
        toggleButton.SetWithoutEvent(false);
        guildPage.Hide();
    }

    public void Select()
    {
        toggleButton.SetWithoutEvent(true);
        guildPage.Show();
    }
}

/// <summary>The guild popup: the own guild for members, and the way into one for all others.</summary>
public sealed class UI2D_GuildMain : UIPopupBase
{
    [Setting] List<GuildPageProperty> _pageProperties = [];
    [Wired] Button _btnClose = null!;
    [Wired] SceneObject _objMissionAlarm = null!;

    /// <summary>Whose member the player was when the popup last started over; 0 for nobody's.</summary>
    long mGuildUID;

    /// <summary>The tab that is switched on. Another page may be shown in its place.</summary>
    public GuildPageIndexes CurPageIdx { get; private set; }

    static long MyGuildUID => Director.my!.guildInfo?.guildUID ?? 0;

    /// <summary>The popup itself, for its pages, rows and tooltip.</summary>
    internal static UI2D_GuildMain Popup => Director.ui.GetUI<UI2D_GuildMain>("ui_guildMain")!;

    public override void Initialize()
    {
        base.Initialize();
        foreach (var (index, tab) in _pageProperties.Index())
        {
            tab.Initialize();
            AddListenerToToggle(tab.toggleButton, isOn => SelectToggle((GuildPageIndexes)index, isOn));
            tab.toggleButton.ClickedAgain = ReturnToTab;
        }
        AddListenerToButton(_btnClose, Hide);
    }

    /// <summary>Opens when the server has told how the guild stands. An open popup starts over.</summary>
    public override void Show() => ReqGuildInfo(null);

    public void Show(Action? callback) => ReqGuildInfo(callback);

    public void ReqGuildInfo(Action? callback) => Director.guild.ReqGuildInfo(() =>
    {
        if (!Packet.isAnswerLate)
            Refresh();
        callback?.Invoke();
    });

    /// <summary>Fetches the guild for a page that stays open, unless the player has joined or left one.</summary>
    public void UpdateGuild(Action? onSame) => Director.guild.ReqGuildInfo(() =>
    {
        if (isShow && mGuildUID == MyGuildUID)
            onSame?.Invoke();
    });

    /// <summary>
    /// Starts over when the player was accepted or excluded, however the game has learnt of it: the chat or an error message may
    /// lie above the popup.
    /// </summary>
    protected override void OnEachFrame()
    {
        if (!isShow)
            return;
        Director.guild.ResolveDoubt();
        if (mGuildUID == MyGuildUID)
            return;
        Refresh();
        if (mGuildUID != 0)
            Director.ui.Alarm(LocalHelper.GetText("GUILD_ONETEXT_JOIN_GUILD"), true);
    }

    /// <summary>Shows the own guild as it is after a change, unless the player has gone on to another tab.</summary>
    public void UpdateInformation() => UpdateGuild(() =>
    {
        if (CurPageIdx == GuildPageIndexes.Information)
            ShowReqPage(GuildPageIndexes.Information);
    });

    /// <summary>Offers the tabs that fit the player, and opens on the own guild or on the search.</summary>
    public void Refresh()
    {
        mGuildUID = MyGuildUID;
        bool isMember = Director.my!.joinedGuild;
        foreach (var tab in _pageProperties)
            tab.Reset(isMember ? tab.forMember : tab.forNoneMember);
        CurPageIdx = isMember ? GuildPageIndexes.Information : GuildPageIndexes.Search;
        _pageProperties[(int)CurPageIdx].Select();
        SetMissionAlarm(Director.guild.CheckMissionRewardEnable());
        base.Show();
    }

    /// <summary>Swaps the page that is seen, and leaves the tabs as they are.</summary>
    public void ShowReqPage(GuildPageIndexes index)
    {
        HideReqPage(index);
        _pageProperties[(int)index].guildPage.Show();
    }

    /// <summary>Hides all pages but that one.</summary>
    public void HideReqPage(GuildPageIndexes index)
    {
        foreach (var tab in _pageProperties)
        {
            if (tab != _pageProperties[(int)index])
                tab.guildPage.Hide();
        }
    }

    public void SetMissionAlarm(bool active) => _objMissionAlarm.SetActive(active);

    public override void Hide()
    {
        base.Hide();
        Director.tooltip.CloseTooltipGuildAdmin();
        Director.guild.OnRefreshBalloon();
        Director.guild.OnRefreshSelectBtn();
    }

    void SelectToggle(GuildPageIndexes index, bool isOn)
    {
        Director.guild.visitGuild = null;
        if (isOn)
            ShowReqPage(CurPageIdx = index);
    }

    /// <summary>Leads from a visited guild, or from the settings, back to the page of the tab.</summary>
    void ReturnToTab()
    {
        if (interactable && !_pageProperties[(int)CurPageIdx].guildPage.isShow)
            SelectToggle(CurPageIdx, isOn: true);
    }
}
