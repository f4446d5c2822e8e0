using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>Something that happens by itself at a certain second.</summary>
/// <param name="Book">
/// Makes it happen, dated with <paramref name="Time"/> rather than with the clock. Afterwards it must no longer be due.
/// </param>
readonly record struct Due(long Time, Action Book);

/// <summary>
/// The side of a subject, such as seasons or guilds, that has no requests of its own: what falls due with time, what battles
/// count for, and what goes into the answers of other desks. Each subclass is found by reflection and made once for a world.
/// </summary>
abstract class Feature
{
    /// <summary>The world of the feature. It is not set yet while the constructor runs.</summary>
    public Realm Realm { get; private set; } = null!;

    /// <summary>The developers' orders that it adds, by their word.</summary>
    public virtual IEnumerable<(string Word, Func<string, Order> Read)> Orders => [];

    protected Store Store => Realm.Store;
    protected Roster Roster => Realm.Roster;
    protected Calendar Calendar => Realm.Calendar;
    protected static long Now => NetTimer.Now;

    /// <param name="realm">Null for features that are only asked for the words of their orders.</param>
    public static List<Feature> MakeAll(Realm? realm)
    {
        List<Feature> all =
        [
            .. typeof(Feature).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(Feature)) && !type.IsAbstract)
                .OrderBy(type => type.Name, StringComparer.Ordinal).Select(type => (Feature)Activator.CreateInstance(type)!),
        ];
        all.ForEach(feature => feature.Realm = realm!);
        return all;
    }

    /// <summary>The next thing that falls due in the world, however far off. Booking it writes tables only.</summary>
    public virtual Due? Next() => null;

    /// <summary>
    /// The next thing that falls due and must be booked before a request of this player is served; the uid 0 is nobody's.
    /// </summary>
    public virtual Due? NextFor(long uid) => Next();

    /// <summary>
    /// The next thing that falls due for one account. Booking it changes that account only: it may be a copy that is never saved.
    /// </summary>
    public virtual Due? Next(Account me) => null;

    /// <summary>Counts a battle, once, and adds to the answer to its report.</summary>
    public virtual void Count(Account me, Fought battle, PacketAnsWeb answer)
    {
    }

    /// <summary>Fills the feature's fields of an answer, also of a refusal that has one. It changes nothing else.</summary>
    public virtual void Tell(Account me, PacketAnsWeb answer)
    {
    }
}
