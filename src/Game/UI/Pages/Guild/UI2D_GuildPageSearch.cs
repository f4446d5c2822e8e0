using Orvo.Runtime;

namespace Orvo.Game;

/// <summary>The search for guilds by name and filter. At first it lists those that the server recommends.</summary>
public sealed class UI2D_GuildPageSearch : UIGuildPage
{
    [Wired] InputField _inputFieldGuildName = null!;
    [Wired] Button _btnSearch = null!, _btnFilter = null!;
    [Wired] UI2D_GuildSearchFilter _guildSearchFilter = null!;
    [Wired] UIInfiniteScroll _infiniteScroll = null!;
    List<GuildBaseInfo> mSearchGuilds = [];

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_btnSearch, SearchGuild);
        AddListenerToButton(_btnFilter, _guildSearchFilter.Show);
        LetEnterPress(_btnSearch, _inputFieldGuildName);
        _guildSearchFilter.Initialize();
        _guildSearchFilter.InitView();
        _infiniteScroll.Bind<UI2D_GuildSearchPage_Item>((row, index) => row.Show(mSearchGuilds[index], false, null));
    }

    public override void Show()
    {
        base.Show();
        Guilds.setting.regionID = GuildRules.AnyRegion; // or a member would search only the own guild's region
        _infiniteScroll.InitData(0);
        SearchGuild();
    }

    /// <summary>Resets the filter, and closes its panel, which would otherwise still show the old choices.</summary>
    public override void Hide()
    {
        base.Hide();
        _guildSearchFilter.Hide();
        Guilds.setting.Reset();
    }

    void SearchGuild() => Guilds.ReqSearchGuild(_inputFieldGuildName.Text, OnSearchAns);

    void OnSearchAns(List<GuildBaseInfo> ans)
    {
        mSearchGuilds = ans;
        if (ans.Count == 0)
            TellNoGuildFound();
        _infiniteScroll.InitData(ans.Count);
    }
}

/// <summary>The filter of the search. Choices are stored at once; the button only closes the panel.</summary>
public sealed class UI2D_GuildSearchFilter : UIBase
{
    const int MemberSteps = 5;

    [Wired] Text _textLocation = null!;
    [Wired] Button _buttonLocation = null!, _btnConfirm = null!;
    [Wired] UIPS_SelectBox _selectBoxJoinTier = null!, _selectBoxJoinType = null!, _selectBoxMember = null!;

    static GuildSupervisor.GuildSetting Setting => Director.guild.setting;

    public override void Initialize()
    {
        base.Initialize();
        AddListenerToButton(_buttonLocation, () => UI2D_GuildLocationSelect.Open(SetRegion));
        AddListenerToButton(_btnConfirm, Hide);
        _selectBoxJoinTier.SetSelectBox = static tier => Setting.joinTierIDForSearch = (uint)tier;
        _selectBoxJoinType.SetSelectBox = static type => Setting.JoinTypeForSearch = (int)type;
        _selectBoxMember.SetSelectBox = static count => Setting.MemberCnt = (int)count;
    }

    public override void Show()
    {
        base.Show();
        string any = LocalHelper.GetText("GUILD_SEARCH_TEXT_FILTER_OPTION_NO_PREFRENCE");
        var sizes = Enumerable.Range(1, MemberSteps)
            .Select(static step => (long)step * Constants.GUILD_SEARCH_FILTER_INCREASE_MEMBER)
            .Select(static count => (LocalHelper.GetTextFormat("GUILD_SEARCH_TEXT_FILTER_OPTION_MEMBER_NUMBER", count), count));
        SetRegion();
        _selectBoxJoinTier.Offer([(any, 0), .. GuildTexts.TierChoices()], Setting.joinTierIDForSearch);
        _selectBoxJoinType.Offer([(any, 0), .. GuildTexts.JoinTypeChoices()], Setting.JoinTypeForSearch);
        _selectBoxMember.Offer([(any, 1), .. sizes], Setting.MemberCnt);
    }

    void SetRegion() => _textLocation.Value = GuildTexts.Region(Setting.regionID);
}
