namespace Orvo.Game;

/// <summary>The player's guild: asks the server for it, founds, changes and disbands it. Its war is <see cref="war"/>.</summary>
public sealed partial class GuildSupervisor
{
    /// <summary>The own guild was asked for, and the answer has not come yet.</summary>
    bool mIsFetching;

    /// <summary>The balloon over the guild hall may have to come or go.</summary>
    public Action? RefreshBalloon { get; set; }

    /// <summary>Has the guild's tile of the action bar look at its rewards again.</summary>
    public Action? RefreshSelectBtn { get; set; }

    public GuildSetting setting { get; } = new();
    public WarProcedure war { get; } = new();

    static MyPlayer My => Director.my!;

    /// <summary>Starts anew at a login, with what that tells of the guild's war.</summary>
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

    /// <summary>The callback runs only if the guild is gone.</summary>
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
