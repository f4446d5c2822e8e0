using Orvo.Game;
using static Orvo.Game.GuildHelper;

namespace Orvo.LocalWorld;

/// <summary>
/// Lets members join and leave guilds, also when nobody is looking: crews arrive and computer masters decide. The desks check
/// what is allowed. Each method that changes a guild saves it.
/// </summary>
sealed partial class Guilds : Feature
{
    const int PointsPerStar = 5;

    /// <summary>Seconds after which a captain who was refused or excluded tries again.</summary>
    const long SecondTry = Calendar.Week;

    /// <summary>The minutes after its founding at which a guild's first captains come. The others come one a day.</summary>
    static readonly int[] firstArrivals = [1, 2, 5, 10];

    /// <summary>The guild of a player or a computer captain.</summary>
    public Guild? Of(long uid) => Store.GuildOf(uid) is > 0 and var id ? Store.FindGuild(id) : null;

    /// <summary>Finds a guild by its name, ignoring case and the computer's mark.</summary>
    public Guild? Called(string name) => Store.AllGuilds()
        .Find(guild => guild.Name.Replace(ComputerCaptain.Mark, "").Equals(name, StringComparison.OrdinalIgnoreCase));

    public override Due? Next() =>
        Store.LastGuildId() == 0 ? new Due(Calendar.Born, MakeComputerGuilds)
        : Store.NextDueGuild() is var (id, time) ? new Due(time, () => Book(Store.FindGuild(id)!, time))
        : null;

    public override void Count(Account me, Fought battle, PacketAnsWeb answer)
    {
        bool bringsPoints = battle is
        {
            Stars: > 0,
            Type: OrvoC.BattleType.Single or OrvoC.BattleType.Plunder or OrvoC.BattleType.Revenge or OrvoC.BattleType.Ranked,
        };
        if (bringsPoints && Of(me.Uid) is { } guild)
            Credit(guild, me, battle.Stars * PointsPerStar);
    }

    /// <summary>Makes a guild with the player as its master. It gets a waiting crew while there is one.</summary>
    public void Found(Guild guild, Account founder)
    {
        var taken = Store.AllGuilds().Select(other => other.Crew);
        guild.Crew = Enumerable.Range(0, Roster.Crews).Except(taken).DefaultIfEmpty(Guild.NoCrew).First();
        guild.Id = Store.LastGuildId() + 1;
        if (guild.Crew != Guild.NoCrew)
        {
            var crew = Roster.Crew(guild.Crew).OrderBy(captain => int.Abs(captain.Lighthouse - founder.HQ().level));
            guild.Arrivals = [.. crew.Select((captain, place) => new GuildCaller(captain.Uid, Now + WayOf(place)))];
        }
        WithdrawApplications(founder.Uid, guild, Now);
        Enter(guild, founder.Uid, Now, MemberGrade.Master);
        Store.SaveGuild(guild);

        static long WayOf(int place) => place < firstArrivals.Length
            ? firstArrivals[place] * Calendar.Minute
            : (place - firstArrivals.Length + 1) * Calendar.Day;
    }

    /// <summary>Adds somebody without a guild to one that has room. All their applications are taken back.</summary>
    /// <param name="isAnnounced">False for a player who joins at once: their game tells the guild's chat itself.</param>
    public void Admit(Guild guild, long uid, long time, bool isAnnounced = true)
    {
        WithdrawApplications(uid, guild, time);
        guild.Applications.RemoveAll(application => application.Uid == uid);
        guild.Arrivals.RemoveAll(arrival => arrival.Uid == uid);
        Enter(guild, uid, time, MemberGrade.Normal);
        Store.SaveGuild(guild);
        Realm.Get<Chat>().Greet(guild, Roster.Find(uid)!, time, isAnnounced);
    }

    public void Apply(Guild guild, long uid, long time)
    {
        guild.Applications.Add(new GuildCaller(uid, time));
        Store.SaveGuild(guild);
    }

    /// <summary>Drops an application, if there is one. A computer captain comes again later.</summary>
    public void TurnAway(Guild guild, long uid, long time)
    {
        guild.Applications.RemoveAll(application => application.Uid == uid);
        if (Roster.IsComputer(uid))
            guild.Arrivals.Add(new GuildCaller(uid, time + SecondTry));
        Store.SaveGuild(guild);
    }

    /// <summary>
    /// Removes a member who leaves or is excluded. A founded guild ends with its last player; a master who goes is followed by
    /// the oldest member of the highest grade.
    /// </summary>
    public void Dismiss(Guild guild, GuildMember member, bool isExcluded)
    {
        guild.Remove(member, Now);
        Store.SetMembership(member.Uid, new Membership(0, Now, isExcluded));
        if (isExcluded)
            Realm.Get<Chat>().TellOfExclusion(member.Uid);
        if (!guild.IsComputers && !guild.HasPlayers)
        {
            End(guild);
            return;
        }
        if (member.Grade == MemberGrade.Master)
            guild.HandOver(guild.Members.MaxBy(heir => heir.Grade)!, Now);
        TurnAway(guild, member.Uid, Now);
    }

    /// <summary>Ends a guild and frees its name and its members. Its crew waits for the next founder.</summary>
    public void End(Guild guild)
    {
        foreach (var member in guild.Members)
            MoveTo(0, member.Uid);
        Store.DropGuild(guild.Id);
    }

    /// <summary>Removes an account that is to be deleted from its guild and from every list of applicants.</summary>
    public void Forget(long uid)
    {
        WithdrawApplications(uid, except: null, Now);
        if (Of(uid) is { } guild)
            Dismiss(guild, guild.Find(uid)!, isExcluded: false);
    }

    void Credit(Guild guild, Account player, int points)
    {
        guild.Credit(guild.Find(player.Uid)!, points, Now);
        Store.SaveGuild(guild);
        Realm.Get<Wars>().Volunteer(guild, player);
    }

    void Enter(Guild guild, long uid, long time, MemberGrade grade)
    {
        guild.Members.Add(new GuildMember { Uid = uid, Joined = time, Grade = grade, IsWilling = Roster.IsComputer(uid) });
        MoveTo(guild.Id, uid);
    }

    /// <summary>
    /// Records somebody's guild. The time at which they last left one is kept, since they must wait before they join another,
    /// even if they found and disband one of their own meanwhile.
    /// </summary>
    void MoveTo(long guild, long uid) => Store.SetMembership(uid, new Membership(guild, Store.MembershipOf(uid).Left));

    /// <param name="except">A guild to leave out, because the caller has its own copy of it and saves that.</param>
    void WithdrawApplications(long uid, Guild? except, long time)
    {
        foreach (var other in Store.AllGuilds().Where(other => other.Id != except?.Id && other.HasApplied(uid)))
            TurnAway(other, uid, time);
    }

    void MakeComputerGuilds()
    {
        for (int crew = 0; crew < ComputerGuilds.Count; crew++)
        {
            var guild = ComputerGuilds.Describe(crew);
            guild.Id = crew + 1;

            // The crew has been aboard for a week, so the first player finds today's and this week's points under way.
            foreach (var (place, captain) in Roster.Crew(crew).Reverse().Index())
                Enter(guild, captain.Uid, Calendar.Born - Calendar.Week, ComputerGuilds.GradeAt(place));
            guild.BookedEver = ComputerGuilds.PointsAtBirth(crew) - guild.PointsEver(Calendar.Born);
            Store.SaveGuild(guild);
        }
    }

    void Book(Guild guild, long time)
    {
        if (guild.NextDecision != time)
            Arrive(guild, guild.Arrivals.MinBy(arrival => arrival.Time));
        else if (guild.IsFull)
            TurnAway(guild, guild.Applications[0].Uid, time);
        else
            Admit(guild, guild.Applications[0].Uid, time);
    }

    /// <summary>Has a captain join an open guild, or apply to any other, whatever tier it asks.</summary>
    void Arrive(Guild guild, GuildCaller arrival)
    {
        var (uid, time) = arrival;
        guild.Arrivals.Remove(arrival);
        if (guild.IsFull || Store.GuildOf(uid) != 0 || guild.Applications.Count >= Constants.GUILD_RECEIVE_REQUEST_TO_JOIN_MAX)
            TurnAway(guild, uid, time);
        else if (guild.Joining == GUILD_JOIN_TYPE.INSTANT)
            Admit(guild, uid, time);
        else
            Apply(guild, uid, time);
    }
}
