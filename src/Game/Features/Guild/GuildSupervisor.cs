namespace Orvo.Game;

/// <summary>The player's guild: the requests to fetch, found, change and disband it. Its war is <see cref="war"/>.</summary>
public sealed partial class GuildSupervisor
{
    /// <summary>Whether the own guild was requested and the answer has not come yet.</summary>
    bool mIsFetching;

    /// <summary>Called when the balloon over the guild hall may have to appear or disappear.</summary>
    public Action? RefreshBalloon { get; set; }

    /// <summary>Called to update the rewards badge on the guild's tile of the action bar.</summary>
    public Action? RefreshSelectBtn { get; set; }

    public GuildSetting setting { get; } = new();
    public WarProcedure war { get; } = new();

    static MyPlayer My => Director.my!;

    /// <summary>Starts anew at a login, with the login's data about the guild's war.</summary>
    public void Initialize(
        GUILD_WAR_STATE_TYPE state, string warSession, long nextStepDate, GuildWarInfo? myGuild, GuildWarInfo? oppGuild,
        Money reward)
    {
        (mSearchGuilds, mGuildRanking, mMyGuildRank) = ([], [], null);
        war.Initialize(state, warSession, nextStepDate, myGuild, oppGuild, reward);
    }

    public void OnRefreshBalloon() => RefreshBalloon?.Invoke();

    public void OnRefreshSelectBtn() => RefreshSelectBtn?.Invoke();

    /// <summary>Fetches the own guild, or the recommended ones, and tells the player if they were excluded meanwhile.</summary>
    public void ReqGuildInfo(Action? recept)
    {
        mIsFetching = true;
        Packet.Guild.ReqGuildInfo.Send(SystemUI.Waiting<Packet.Guild.AnsGuildInfo>(ans => TakeGuildInfo(ans, recept)));
    }

    void TakeGuildInfo(Packet.Guild.AnsGuildInfo ans, Action? recept)
    {
        mIsFetching = false;
        bool wasExcluded = ans.result == RESULT_CODE.GUILD_POPUP_DESC_ERROR_NOT_FOUND_EXILE_MEMBER && My.joinedGuild;
        if (wasExcluded)
            UpdateMyGuild(null, null);
        (visitGuild, mSearchGuilds) = (null, ByPoints(ans.searchGuildInfos));
        if (ans.result == RESULT_CODE.SUCCESS)
        {
            UpdateMyGuild(ans.guildInfo, ans.guildMemeberInfos);
            mReqSearchTime = NetTimer.Now;
            wasExcluded = ans.guildRetired == 1;
        }
        recept?.Invoke();
        if (wasExcluded)
            Director.ui.Tell("GUILD_POPUP_TITLE_WITHDRAW_COMPULSION", "GUILD_POPUP_DESC_KICKOUT");
    }

    /// <summary>
    /// Fetches the guild if the chat suggests that the player was accepted or excluded. Pages that show the guild call it once a
    /// frame.
    /// </summary>
    public void ResolveDoubt()
    {
        if (mIsFetching || !Director.clientNet.isGuildInDoubt)
            return;
        Director.clientNet.isGuildInDoubt = false;
        ReqGuildInfo(null);
    }

    /// <summary>Founds a guild with the choices of <see cref="setting"/>. The callback runs only if it was founded.</summary>
    public void ReqCreateGuild(string name, string intro, int[] resources, Action? onCreated) => Packet.Guild.ReqCreate.Send(
        name, intro, (int)setting.regionID, setting.joinType, (int)setting.joinTierID, (int)setting.emblemID,
        ResHelper.Res2Money(resources), SystemUI.Waiting<Packet.Guild.AnsCreate>(ans =>
        {
            if (ans.result != RESULT_CODE.SUCCESS)
                return;
            My.SetResources(ans.money);
            onCreated?.Invoke();
        }));

    public void ReqSaveGuildSettings(string intro, Action? onChanged) => Packet.Guild.ReqSetGuildInfo.Send(
        intro, (int)setting.regionID, setting.joinType, (int)setting.joinTierID, (int)setting.emblemID, _ => onChanged?.Invoke());

    /// <summary>Disbands the guild. The callback runs only after a success.</summary>
    public void ReqDisbandGuild(Action? onDisbanded) =>
        Packet.Guild.ReqDisband.Send(SystemUI.Waiting<Packet.Guild.AnsDisband>(ans =>
        {
            if (ans.result == RESULT_CODE.SUCCESS)
                onDisbanded?.Invoke();
        }));

    void UpdateMyGuild(Net.Struct.GuildInfo? info, GuildMemeberInfo?[]? members)
    {
        if (info is not null)
        {
            My.UpdateGuildInfo(info, members);
            return;
        }
        My.RetireGuild();
        war.Clear();
    }
}
