using Orvo.Game;
using Orvo.Runtime;

namespace Orvo.LocalWorld;

/// <summary>
/// One world with all that is in it, as desks, features and orders get it. Nothing in it ticks: what has fallen due is booked
/// when somebody asks, in the order of its time, so it makes no difference how often anybody asks.
/// </summary>
sealed class Realm
{
    readonly List<Feature> features;

    public Realm(Store store, Lands lands, Log log)
    {
        (Store, Lands, Log) = (store, lands, log);
        Time = new WorldTime(store);
        Time.Update();
        if (store.Born == 0)
            store.Born = NetTimer.Now;
        Calendar = new Calendar(store.Born);
        Raiders = new Raiders(store, Calendar, lands, log) { AreWaitedFor = WorldTime.IsPretended };
        Roster = new Roster(this);
        features = Feature.MakeAll(this);
    }

    public Store Store { get; }
    public Lands Lands { get; }
    public Log Log { get; }
    public WorldTime Time { get; }
    public Calendar Calendar { get; }
    public Raiders Raiders { get; }
    public Roster Roster { get; }
    public IReadOnlyList<Feature> Features => features;

    public T Get<T>() where T : Feature => features.OfType<T>().Single();

    /// <summary>Reads the clock and books all that is due in the world. This comes before every developer's order.</summary>
    public void CatchUp() => BookAll(static feature => feature.Next());

    /// <summary>
    /// Reads the clock and books what is due, as far as a request of this player depends on it. This comes before every request
    /// and chat event, in a transaction of its own: a refusal must not undo a war's battles.
    /// </summary>
    /// <param name="uid">The player's uid; 0 for nobody.</param>
    public void CatchUpFor(long uid) => BookAll(feature => feature.NextFor(uid));

    /// <summary>Books what is due for an account, without saving it.</summary>
    /// <returns>Whether there was anything.</returns>
    public bool CatchUp(Account me)
    {
        bool hasBooked = false;
        for (; FirstDue(feature => feature.Next(me)) is { } due; hasBooked = true)
            due.Book();
        return hasBooked;
    }

    public void Count(Account me, Fought battle, PacketAnsWeb answer) =>
        features.ForEach(feature => feature.Count(me, battle, answer));

    public void Tell(Account me, PacketAnsWeb answer) => features.ForEach(feature => feature.Tell(me, answer));

    void BookAll(Func<Feature, Due?> next)
    {
        Time.Update();
        if (FirstDue(next) is null)
            return;
        Store.Transact(() =>
        {
            while (FirstDue(next) is { } due)
                due.Book();
            return Store.BookedUntil = NetTimer.Now;
        });
    }

    Due? FirstDue(Func<Feature, Due?> next)
    {
        Due? first = null;
        foreach (var feature in features)
        {
            if (next(feature) is { } due && due.Time <= NetTimer.Now && !(first?.Time <= due.Time))
                first = due;
        }
        return first;
    }
}
