namespace Orvo.Game;

/// <summary>Other guilds: searching, ranking and visiting them, and applications in both directions.</summary>
public sealed partial class GuildSupervisor
{
    // The last answers are kept for requests that come before the cooldown is over.
    List<GuildBaseInfo> mSearchGuilds = [], mGuildRanking = [];
    GuildBaseInfo? mMyGuildRank;
    long mReqSearchTime, mReqRankTime;

    /// <summary>The guild that the player is looking at, if it came from a list.</summary>
    public GuildInfo? visitGuild { get; set; }

    public bool IsReqSearchIntervalEnd() => NetTimer.Now - mReqSearchTime > Constants.GUILD_SEARCH_BUTTON_COOLTIME;

    public bool IsReqRankIntervalEnd() => NetTimer.Now - mReqRankTime > Constants.GUILD_SEARCH_BUTTON_COOLTIME;

    /// <summary>
    /// Searches with the filter of <see cref="setting"/>. During the cooldown, the callback gets the last list.
    /// </summary>
    public void ReqSearchGuild(string nameKeyword, Action<List<GuildBaseInfo>> onSearchAns)
    {
        if (!IsReqSearchIntervalEnd())
        {
            onSearchAns(mSearchGuilds);
            return;
        }
        mReqSearchTime = NetTimer.Now;
        Packet.Guild.ReqSearchGuild.Send(
            "", nameKeyword, (int)setting.regionID, (int)setting.joinTierIDForSearch, setting.JoinTypeForSearch,
            setting.MemberCnt,
            SystemUI.Waiting<Packet.Guild.AnsSearchGuild>(ans => onSearchAns(mSearchGuilds = ByPoints(ans.searchGuildInfos))));
    }

    /// <summary>Fetches the ranking and the own guild's rank. During the cooldown, the callback gets the last ones.</summary>
    public void ReqRankingList(Action<List<GuildBaseInfo>, GuildBaseInfo?> onAnsGuildRanking)
    {
        if (!IsReqRankIntervalEnd())
        {
            onAnsGuildRanking(mGuildRanking, mMyGuildRank);
            return;
        }
        mReqRankTime = NetTimer.Now;
        Packet.Guild.ReqRankGuild.Send(SystemUI.Waiting<Packet.Guild.AnsRankGuild>(ans =>
        {
            mGuildRanking = Guilds(ans.rankGuildInfos);
            mMyGuildRank = ans.myGuildInfo is { } own ? new GuildBaseInfo(own) : null;
            onAnsGuildRanking(mGuildRanking, mMyGuildRank);
        }));
    }

    /// <summary>Fetches a guild to look at. The callback runs only if it was found.</summary>
    public void ReqVisitGuild(long guildUID, Action<GuildInfo> onVisit) =>
        Packet.Guild.ReqVisitGuild.Send(guildUID, SystemUI.Waiting<Packet.Guild.AnsVisitGuild>(ans =>
        {
            if (ans is not { result: RESULT_CODE.SUCCESS, guildInfo: { } info })
                return;
            visitGuild = new GuildInfo();
            visitGuild.Set(info, ans.guildMemeberInfos);
            visitGuild.SortMembers(forMission: false);
            onVisit(visitGuild);
        }));

    /// <summary>
    /// Asks to join a guild. The callback gets INSTANT if the player has joined, APPROVAL if they have applied, and Disable after
    /// a refusal.
    /// </summary>
    public void ReqJoin(long guildUID, Action<GUILD_JOIN_TYPE> onJoinAns) =>
        Packet.Guild.ReqReqJoin.Send(guildUID, SystemUI.Waiting<Packet.Guild.AnsReqJoin>(ans => onJoinAns(
            ans.result != RESULT_CODE.SUCCESS ? GUILD_JOIN_TYPE.Disable
            : ans.isResultType != 0 ? GUILD_JOIN_TYPE.INSTANT
            : GUILD_JOIN_TYPE.APPROVAL)));

    public void ReqCancelJoin(long guildUID, Action? onCanceled) =>
        Packet.Guild.ReqCancelReqJoin.Send(guildUID, SystemUI.Waiting<Packet.Guild.AnsCancelReqJoin>(_ => onCanceled?.Invoke()));

    /// <summary>Fetches the guilds to which the player has applied.</summary>
    public void ReqAppliedGuilds(Action<List<GuildBaseInfo>> onAns) =>
        Packet.Guild.ReqUserJoinList.Send(
            SystemUI.Waiting<Packet.Guild.AnsUserJoinList>(ans => onAns(Guilds(ans.searchGuildInfos))));

    /// <summary>Fetches the players who have applied to the own guild.</summary>
    public void ReqAskGuildJoinUsers(Action<List<GuildMemberBaseInfo>> onAns) =>
        Packet.Guild.ReqGuildJoinList.Send(SystemUI.Waiting<Packet.Guild.AnsGuildJoinList>(ans =>
        {
            var applicants = (ans.guildReqJoinUserInfos ?? []).OfType<GuildReqJoinUserInfo>();
            onAns([.. applicants.Select(static user => new GuildMemberBaseInfo(user))]);
        }));

    /// <summary>Converts the guilds of an answer. A failed answer has no list, and gives an empty one.</summary>
    static List<GuildBaseInfo> Guilds(SearchGuildInfo?[]? told) =>
        [.. (told ?? []).OfType<SearchGuildInfo>().Select(static guild => new GuildBaseInfo(guild))];

    static List<GuildBaseInfo> ByPoints(SearchGuildInfo?[]? told) => [.. Guilds(told).OrderBy(static guild => guild.exp)];
}
