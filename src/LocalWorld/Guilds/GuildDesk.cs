/*
 * Answers requests about whole guilds: showing, searching, ranking, founding, changing and
 * disbanding them. The base class finds the player's guild and holds the checks that its desks
 * share, and a failed check ends the request by throwing a Refusal. GuildDesk checks what is
 * allowed and then leaves founding and ending to Guilds, which saves the result, while Change
 * saves the guild itself. Lists are filtered from the full ranking, so a record keeps its place
 * among all guilds.
 */
using Orvo.Game;
using static Orvo.Game.Packet.Guild;
using static Orvo.Game.RESULT_CODE;

namespace Orvo.LocalWorld;

/// <summary>The helpers that the desks of guilds share.</summary>
abstract class GuildDeskBase : Desk
{
    protected Guilds Guilds => Realm.Get<Guilds>();

    /// <summary>The player's guild. Without one the request is refused.</summary>
    protected Guild Own => field ??= Guilds.Of(Me.Uid) ?? throw new Refusal(GUILD_POPUP_DESC_ERROR_IS_NOT_BELONG_GUILD);

    /// <summary>
    /// Searches the member list anew at each use. It relies on the stored membership and the
    /// guild's list agreeing, so it must not be used once the player has been removed from Own.
    /// </summary>
    protected GuildMember Myself => Own.Find(Me.Uid)!;

    protected static void RequireRight(bool hasIt) => Refusal.Unless(hasIt, GUILD_POPUP_DESC_ERROR_NOT_AUTHORIZED);

    /// <summary>
    /// Ids are given out in rising order, so a missing guild whose id is not above the last one
    /// must have existed. If the last id is 40, a missing 12 is reported as dissolved and 41 as not
    /// found.
    /// </summary>
    protected Guild Named(long id) => Store.FindGuild(id) ?? throw new Refusal(
        id > 0 && id <= Store.LastGuildId() ? GUILD_POPUP_DESC_ERROR_DISSOLUTION_GUILD : GUILD_POPUP_DESC_ERROR_NOT_FOUND_GUILD);

    /// <summary>Refuses the request unless the player may found or join a guild.</summary>
    protected void RequireHallAndNoGuild()
    {
        Refusal.Unless(Store.GuildOf(Me.Uid) == 0, GUILD_POPUP_DESC_ERROR_ALREADY_JOIN_CREATE_GUILD);
        Refusal.Unless(GuildRules.HasHall(Me.Buildings), REQUIRE_BUILDING);
    }

    /// <summary>
    /// A tier without a row counts as 0 points, which shuts nobody out.
    /// </summary>
    protected static int LeastPointsOf(uint tier) => DataHelper.GetTierData(tier)?.minMMRPoint ?? 0;

    /// <summary>The records of the guilds that fit, best first.</summary>
    protected Wire.SearchGuildInfo?[] List(Func<Guild, bool> fits) =>
    [
        .. Guilds.Ranking().Where(each => fits(each.Guild)).Take(Constants.GUILD_SEARCH_LIST_MAX).Select(each => each.Record),
    ];
}

/// <summary>Guilds as a whole: looking at them, founding, changing and disbanding one.</summary>
sealed class GuildDesk : GuildDeskBase
{
    const int RankingLength = 100;

    /// <summary>
    /// The player's guild. Members get recommended guilds too, because for some seconds the client shows them in place of a
    /// search.
    /// </summary>
    public AnsGuildInfo Tell(ReqGuildInfo ask)
    {
        // The local copy keeps the exclusion mark after the stored one is cleared below. So the
        // answer reports an exclusion once, and the next request no longer does.
        var membership = Store.MembershipOf(Me.Uid);
        if (membership.IsExcluded)
            Store.SetMembership(Me.Uid, membership with { IsExcluded = false });
        // Own would refuse a player without a guild, but here that is a normal case with an answer
        // of its own.
        var own = Guilds.Of(Me.Uid);
        return new()
        {
            isMember = own is null ? 0 : 1, guildRetired = membership.IsExcluded ? 1 : 0,
            guildInfo = own is null ? null : Guilds.ProfileRecord(own, Me),
            guildMemeberInfos = own is null ? [] : Guilds.MemberRecords(own, Me),
            searchGuildInfos = List(guild => !guild.IsFull && Me.TierPoints >= LeastPointsOf(guild.LeastTier)),
        };
    }

    public AnsVisitGuild Visit(ReqVisitGuild ask)
    {
        var guild = Named(ask.GIDX);
        return new() { guildInfo = Guilds.ProfileRecord(guild, Me), guildMemeberInfos = Guilds.MemberRecords(guild, Me) };
    }

    public AnsSearchGuild Search(ReqSearchGuild ask)
    {
        // A tag takes precedence over the name and all other filters, and must match exactly.
        // Finding nothing is refused here, while a search by name answers with an empty list.
        if (ask.TAG is [_, ..])
        {
            var tagged = List(guild => guild.Tag == ask.TAG);
            Refusal.Unless(tagged.Length > 0, GUILD_POPUP_DESC_ERROR_WRONG_GUILD_TAG);
            return new() { searchGuildInfos = tagged };
        }
        string word = GuildRules.TidyName(ask.GN);
        // AnyRegion and a joining type of 0 switch their filters off. Tiers are compared by their
        // least points, so the search finds guilds that ask for at least the given tier. GMC is
        // the least number of members.
        return new()
        {
            searchGuildInfos = List(guild => guild.Name.Contains(word, StringComparison.OrdinalIgnoreCase)
                && (ask.RG == GuildRules.AnyRegion || ask.RG == guild.Region) && (ask.JT == 0 || ask.JT == (int)guild.Joining)
                && LeastPointsOf(guild.LeastTier) >= LeastPointsOf((uint)ask.RT) && guild.Members.Count >= ask.GMC),
        };
    }

    public AnsRankGuild Rank(ReqRankGuild ask)
    {
        var ranking = Guilds.Ranking().ConvertAll(each => (Wire.SearchGuildInfo?)each.Record);
        // Without a guild this is 0, which no guild has as its id, so myGuildInfo stays null. The
        // search covers the whole ranking, so a guild beyond the first 100 still gets its record.
        long own = Store.GuildOf(Me.Uid);
        return new()
        {
            rankGuildInfos = [.. ranking.Take(RankingLength)], myGuildInfo = ranking.Find(each => each?.guildIdx == own),
        };
    }

    public AnsCreate Found(ReqCreate ask)
    {
        RequireHallAndNoGuild();
        Refusal.Unless(GuildRules.FindNameFault(ask.GN) is null, GUILD_POPUP_DESC_ERROR_GUILD_NAME_WRONG);
        Refusal.Unless(Guilds.Called(ask.GN) is null, GUILD_POPUP_DESC_ERROR_GUILD_NAME_OVER);
        var guild = new Guild { Name = ask.GN };
        // Describe can still refuse, so it comes before the payment. The guild has no id until
        // Guilds.Found gives it one, which is why the answer is made last.
        Describe(guild, ask.INTRO, ask.RG, ask.JT, ask.RT, ask.EI);
        var bill = Agreed(Me.PayWithGems(GuildRules.FoundingCost), ask.money);
        Guilds.Found(guild, Me);
        return new() { guildIdx = (uint)guild.Id, g_Name = guild.Name, money = Money, bill = bill };
    }

    public AnsSetGuildInfo Change(ReqSetGuildInfo ask)
    {
        RequireRight(Myself.Rights.isEditProfile);
        Describe(Own, ask.INTRO, ask.RG, ask.JT, ask.RT, ask.EI);
        Store.SaveGuild(Own);
        return new() { guildInfo = Guilds.ProfileRecord(Own, Me) };
    }

    public AnsDisband Disband(ReqDisband ask)
    {
        RequireRight(Myself.Rights.isBreakup);
        // Computer captains do not hold up the end of a guild, but any other player in it does.
        Refusal.Unless(
            Own.Members.TrueForAll(member => member.IsComputer || member.Uid == Me.Uid),
            GUILD_POPUP_DESC_ERROR_BREAK_UP_REMAIN_MEMBER);
        Refusal.Unless(Store.CurrentWar(Own.Id) is null, GUILD_POPUP_DESC_ERROR_FAIL_DISBAND_ACTIVE_GW);
        Guilds.End(Own);
        // Own keeps the guild it found first, so its id and name can still be read after the guild
        // has been dropped from the store.
        return new() { guildIdx = (uint)Own.Id, g_Name = Own.Name };
    }

    static void Describe(Guild guild, string intro, int region, int joining, int tier, int emblem)
    {
        (guild.Region, guild.Joining, guild.LeastTier, guild.Emblem) =
            ((uint)region, (GUILD_JOIN_TYPE)joining, (uint)tier, (uint)emblem);
        // Region and tier must have rows, and the emblem must be among the offered marks. The word
        // "or" joins the two joining types into one pattern and does not split the condition.
        Refusal.Unless(
            DataHelper.GetLocationData(guild.Region) is not null && DataHelper.GetTierData(guild.LeastTier) is not null
            && guild.Joining is GUILD_JOIN_TYPE.INSTANT or GUILD_JOIN_TYPE.APPROVAL
            && GuildRules.OfferedMarks().Exists(mark => mark.id == guild.Emblem));
        string plain = string.Concat(intro.Where(sign => sign == '\n' || !Chat.IsInvisible(sign))).Trim();
        int length = int.Min(plain.Length, Constants.GUILD_PROFILE_MAX_NUMBER);
        // A sign outside the basic plane, such as an emoji, takes two chars. If the cut falls
        // between them, the first half is dropped too, so the text may end one char below the
        // limit.
        if (length > 0 && char.IsHighSurrogate(plain[length - 1]))
            length--;
        // The filter runs after invisible signs are gone, so it sees a word whole even if such
        // signs stood inside it.
        guild.Intro = ProhibitedWordFilter.ReplaceFilter(OrvoC.TextFilterType.Chat, plain[..length]);
    }
}
