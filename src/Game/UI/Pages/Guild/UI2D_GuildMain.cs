using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The tabs of the guild popup, in the order of its template.</summary>
public enum GuildPageIndexes { Foundation, Information, Mission, Search, ApplicationList, Rank, GuildWar }

/// <summary>A tab with its page, and the players to whom it is offered.</summary>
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

    /// <summary>Deselects the tab and hides its page. The tab itself stays visible only if it is offered.</summary>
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

    /// <summary>The player's guild when the popup was last rebuilt; 0 for none.</summary>
    long mGuildUID;

    /// <summary>The selected tab. Another page may be shown instead of the tab's own.</summary>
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

    /// <summary>Opens the popup when the server has sent the guild's data. An open popup is rebuilt.</summary>
    public override void Show() => ReqGuildInfo(null);

    public void Show(Action? callback) => ReqGuildInfo(callback);

    public void ReqGuildInfo(Action? callback) => Director.guild.ReqGuildInfo(() =>
    {
        if (!Packet.isAnswerLate)
            Refresh();
        callback?.Invoke();
    });

    /// <summary>Fetches the guild's data for a page that stays open, unless the player has joined or left a guild.</summary>
    public void UpdateGuild(Action? onSame) => Director.guild.ReqGuildInfo(() =>
    {
        if (isShow && mGuildUID == MyGuildUID)
            onSame?.Invoke();
    });

    /// <summary>
    /// Rebuilds the popup when the player was accepted or excluded, however the game has learnt of it. The chat or an error
    /// message may be above the popup.
    /// </summary>
    protected override void OnEachFrame()
    {
        if (!isShow)
            return;
        if (mGuildUID != MyGuildUID)
        {
            Refresh();
            if (mGuildUID != 0)
                Director.ui.Alarm(LocalHelper.GetText("GUILD_ONETEXT_JOIN_GUILD"), true);
        }
        Director.guild.CheckMembership();
    }

    /// <summary>Shows the own guild after a change, unless the player has selected another tab.</summary>
    public void UpdateInformation() => UpdateGuild(() =>
    {
        if (CurPageIdx == GuildPageIndexes.Information)
            ShowReqPage(GuildPageIndexes.Information);
    });

    /// <summary>Offers the tabs that are meant for the player, and opens with the own guild or the search.</summary>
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

    /// <summary>Changes the visible page, and leaves the tabs as they are.</summary>
    public void ShowReqPage(GuildPageIndexes index)
    {
        HideReqPage(index);
        _pageProperties[(int)index].guildPage.Show();
    }

    /// <summary>Hides all pages except one.</summary>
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

    /// <summary>Returns from a visited guild, or from the settings, to the page of the tab.</summary>
    void ReturnToTab()
    {
        if (interactable && !_pageProperties[(int)CurPageIdx].guildPage.isShow)
            SelectToggle(CurPageIdx, isOn: true);
    }
}
