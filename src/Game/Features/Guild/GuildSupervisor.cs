namespace Orvo.Game;

/// <summary>The player's guild: the requests to fetch, found, change and disband it. Its war is <see cref="war"/>.</summary>
public sealed partial class GuildSupervisor
{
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
    public void ReqGuildInfo(Action? recept) =>
        FetchGuild(SystemUI.Waiting<Packet.Guild.AnsGuildInfo>(ans => TakeGuildInfo(ans, recept)));

    static void FetchGuild(Action<Packet.Guild.AnsGuildInfo> take)
    {
        Director.clientNet.isGuildInDoubt = false; // not with the answer: what the chat tells meanwhile may be newer
        Packet.Guild.ReqGuildInfo.Send(take);
    }

    void TakeGuildInfo(Packet.Guild.AnsGuildInfo ans, Action? recept)
    {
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
    /// Finds out whether the player was accepted or excluded, if the chat suggests it. The town calls it once a frame. A new
    /// guild shows without holding up a click. An exclusion waits until it can be told, because the server tells it only once.
    /// </summary>
    public void ResolveDoubt()
    {
        if (!Director.clientNet.isGuildInDoubt || SystemUI.isWaiting)
            return; // the answer that the player waits for may be about joining or leaving
        if (My.joinedGuild)
            Director.ui.Announce(Announcement.Exclusion, CheckMembership);
        else
            FetchGuild(ans => TakeGuildInfo(ans, RefreshTown));
    }

    /// <summary>
    /// Fetches the guild if the chat suggests that the player was excluded. Pages that show the guild call it once a frame.
    /// </summary>
    public void CheckMembership()
    {
        if (Director.clientNet.isGuildInDoubt && My.joinedGuild && !SystemUI.isWaiting)
            ReqGuildInfo(RefreshTown);
    }

    /// <summary>Updates the signs in the town that tell of the guild's rewards.</summary>
    void RefreshTown()
    {
        OnRefreshBalloon();
        OnRefreshSelectBtn();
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
