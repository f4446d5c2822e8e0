using System.Collections.Concurrent;
using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// Fights the raids on players who are away, so that no request waits for a battle: on another thread, against a copy of the
/// account. They are booked when the player signs in, if the account is still the one that was copied. A player who is back
/// before a raid is fought is spared, and the neighbour waits for the next absence.
/// </summary>
sealed class Raiders
{
    /// <summary>The most raids in one absence, however long it lasts.</summary>
    const int MostInOneAbsence = 2;

    /// <summary>A raid is simulated so many seconds before the time at which it ends.</summary>
    const int Lead = 60;

    /// <summary>At the start, only so many of the most recent players are watched for raids.</summary>
    const int MostAbsent = 200;

    /// <summary>The raids that are fought while a player is away.</summary>
    /// <param name="Account">The stored bytes of the account that the raids were fought against.</param>
    /// <param name="Raids">The raids that are over, in their order.</param>
    sealed record Absence(byte[] Account, ConcurrentQueue<Raid> Raids);

    readonly Store store;
    readonly Calendar calendar;
    readonly Lands lands;
    readonly Log log;

    /// <summary>When each account must be checked for a raid again, by its uid.</summary>
    readonly Dictionary<long, long> watched;

    readonly Dictionary<long, Absence> absences = [];
    Task fighting = Task.CompletedTask;

    public Raiders(Store store, Calendar calendar, Lands lands, Log log)
    {
        (this.store, this.calendar, this.lands, this.log) = (store, calendar, lands, log);
        watched = store.LastSeen(MostAbsent).ToDictionary(uid => uid, _ => 0L);
        store.Saved += account => watched[account.Uid] = account.Seen + (long)Constants.LOGIN_PROTECT_TIME;
    }

    /// <summary>
    /// Whether a login waits for its raids. With a pretended clock it does, so that results do not depend on the machine's speed.
    /// </summary>
    public bool AreWaitedFor { get; init; }

    /// <summary>Looks at one account between two requests, unless a battle is under way.</summary>
    public void LookAhead(long now)
    {
        long uid = watched.FirstOrDefault(watch => watch.Value <= now).Key;
        if (AreWaitedFor || !fighting.IsCompleted || !watched.Remove(uid))
            return;
        absences.Remove(uid);
        if (store.Load(uid) is not { } account || new Strikes(account, lands).Next() is not { } strike)
            return;
        if (strike.End - Lead > now)
            watched[uid] = strike.End - Lead;
        else
            Begin(account, until: long.MaxValue);
    }

    /// <summary>
    /// Books the raids that were fought while a player was away, as far as they are over by now. After a long absence none is
    /// booked: the battle log would no longer tell who has plundered the town.
    /// </summary>
    public void Welcome(Account account, long now)
    {
        var strikes = new Strikes(account, lands);
        long? first = strikes.Next()?.End;
        bool isTooOld = now - first > Constants.REPORT_SAVING_TIME;
        if (AreWaitedFor && !isTooOld && first <= now)
            Begin(account, until: now).Wait();
        if (!absences.Remove(account.Uid, out var absence) || isTooOld
            || !absence.Account.AsSpan().SequenceEqual(account.Stored))
            return;
        foreach (var raid in absence.Raids.TakeWhile(raid => raid.Strike.End <= now))
            strikes.Book(raid, store);
    }

    /// <summary>For developers: waits until all that is due has been fought.</summary>
    public void Await(long now)
    {
        for (fighting.Wait(); !AreWaitedFor && watched.Values.Any(time => time <= now); fighting.Wait())
            LookAhead(now);
    }

    /// <summary>Fights a raid that a developer has ordered, and waits for it.</summary>
    public void RaidNow(Account account, Neighbour attacker, long now)
    {
        var guild = store.FindGuild(store.GuildOf(account.Uid));
        if (Arena.Open(log, () => Arena.Fight(new Strike(attacker, now), account, guild, calendar)).Result is { } raid)
            new Strikes(account, lands).Book(raid, store);
    }

    Task Begin(Account account, long until)
    {
        var (copy, raids) = (Account.Read(account.Stored), new ConcurrentQueue<Raid>());
        absences[account.Uid] = new Absence(account.Stored, raids);
        return fighting = FightAll(copy, store.FindGuild(store.GuildOf(account.Uid)), until, raids);
    }

    /// <summary>Fights the raids of one absence in turn. Each finds the town as the one before has left it.</summary>
    async Task FightAll(Account copy, Guild? guild, long until, ConcurrentQueue<Raid> raids)
    {
        var strikes = new Strikes(copy, lands);
        var next = strikes.Next();
        while (raids.Count < MostInOneAbsence && next is { } strike && strike.End <= until)
        {
            next = await Arena.Open(log, () =>
            {
                var raid = Arena.Fight(strike, copy, guild, calendar);
                strikes.Book(raid, store: null);
                raids.Enqueue(raid);
                return strikes.Next(after: strike.End);
            });
        }
    }
}
