/*
 * Lets developers put a player into a guild, add guild points, send an applicant or exclude the
 * player by typed orders. Orders pairs each word with a reader for its argument and an action. The
 * actions use the same methods as the desks, so saving and chat messages work as in play.
 */
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>The developers' orders about guilds. They require no guild hall, no tier and no gold.</summary>
sealed partial class Guilds
{
    public override IEnumerable<(string Word, Func<string, Order> Read)> Orders =>
    [
        ("guild", Order.Player(name => name, (me, _, name) => Place(me, name))),
        ("guildpoints", Order.Player(Order.Number, (me, _, points) => Credit(Own(me), me, points))),
        ("applicant", Order.Player(text => text, (me, _, _) => SendApplicant(Own(me)))),
        ("excluded", Order.Player(text => text, (me, _, _) => Exclude(Own(me), me))),
    ];

    Guild Own(Account me) => Of(me.Uid) ?? throw new FormatException("The player has no guild.");

    void Exclude(Guild guild, Account me) => Dismiss(guild, guild.Find(me.Uid)!, isExcluded: true);

    void Place(Account me, string name)
    {
        // Admit and Found expect somebody without a guild, so the old guild and all applications
        // are given up first.
        Forget(me.Uid);
        if (name != "own")
        {
            Admit(Called(name) is { IsFull: false } guild ? guild : throw Order.None("guild with room"), me.Uid, Now);
            return;
        }
        var own = new Guild
        {
            Name = $"Crew {Store.LastGuildId() + 1}", Emblem = GuildRules.OfferedMarks()[0].id, Region = GuildRules.AnyRegion,
            LeastTier = GuildRules.LowestTier, Joining = GUILD_JOIN_TYPE.APPROVAL,
        };
        Found(own, me);
        // Admit removes the captain from Arrivals, so the loop runs over the copy that FindAll
        // makes.
        foreach (var captain in own.Arrivals.FindAll(arrival => Store.GuildOf(arrival.Uid) == 0))
            Admit(own, captain.Uid, Now);
    }

    /// <summary>Has a captain without a guild apply. He comes from the last crew, which founders are given last.</summary>
    void SendApplicant(Guild guild)
    {
        var captain = Roster.Captains.LastOrDefault(each => Store.GuildOf(each.Uid) == 0 && !guild.HasApplied(each.Uid))
            ?? throw Order.None("captain without a guild");
        // Without this his planned arrival would still come due and could add a second
        // application.
        guild.Arrivals.RemoveAll(arrival => arrival.Uid == captain.Uid);
        Apply(guild, captain.Uid, Now);
    }
}
