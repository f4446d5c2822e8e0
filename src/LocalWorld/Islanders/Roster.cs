namespace Orvo.LocalWorld;

/// <summary>Everybody in the world, players and computer captains alike. Searches, histories and lists find them here.</summary>
sealed class Roster
{
    public const int Crews = 12, CrewSize = 10;

    /// <summary>The most players that a list looks at.</summary>
    public const int MostPlayers = 200;

    /// <summary>The towns of lower lighthouses are too small for a crew.</summary>
    const int LeastLighthouse = 3;

    readonly Realm realm;

    /// <summary>A cache of the players that lists have shown. An entry is dropped when its account is saved.</summary>
    readonly Dictionary<long, PlayerIslander> listed = [];

    public Roster(Realm realm)
    {
        this.realm = realm;
        realm.Store.Saved += account => listed.Remove(account.Uid);
    }

    /// <summary>The captains of all crews, by their uids. Each crew has one on each town, the weakest first.</summary>
    public IReadOnlyList<CrewCaptain> Captains => field ??= MakeCaptains();

    /// <summary>The players who played last, latest first.</summary>
    public IEnumerable<PlayerIslander> Players => realm.Store.LastSeen(MostPlayers).Select(FindPlayer).OfType<PlayerIslander>();

    public static bool IsComputer(long uid) => uid < Store.FirstUid;

    public IEnumerable<CrewCaptain> Crew(int number) => Captains.Skip(number * CrewSize).Take(CrewSize);

    /// <summary>Finds a player or a computer captain. Null for a uid that is nobody's, as after an account was deleted.</summary>
    public Islander? Find(long uid) => uid switch
    {
        >= Store.FirstUid => FindPlayer(uid),
        >= CrewCaptain.FirstUid => Captains.ElementAtOrDefault((int)(uid - CrewCaptain.FirstUid)),
        _ => realm.Lands.Find(uid),
    };

    public PlayerIslander? FindPlayer(long uid) =>
        realm.Store.Load(uid) is { } account ? new PlayerIslander(account, realm) : null;

    /// <summary>
    /// Finds somebody through the cache, for long lists, where loading every account and catching it up would be too slow. The
    /// uid must come from the store: a deleted account may still be in the cache.
    /// </summary>
    public Islander FindListed(long uid) => IsComputer(uid) ? Find(uid)! : FindListedPlayer(uid);

    /// <inheritdoc cref="FindListed"/>
    public PlayerIslander FindListedPlayer(long uid)
    {
        if (listed.TryGetValue(uid, out var player))
            return player;
        if (listed.Count >= 2 * MostPlayers)
            listed.Clear();
        return listed[uid] = FindPlayer(uid)!;
    }

    List<CrewCaptain> MakeCaptains()
    {
        var land = realm.Lands.Home;
        var towns = realm.Lands.Neighbours.FindAll(neighbour => neighbour.Lighthouse >= LeastLighthouse);
        string[] names = [.. CrewsText.Section("names").SelectMany(line => line.Split(' '))];
        return
        [
            .. Enumerable.Range(0, Crews * CrewSize).Select(index =>
                new CrewCaptain(index / CrewSize, index % CrewSize, names[index], towns[index % CrewSize].Town, land)),
        ];
    }
}

/// <summary>Reads "crews.txt": the names of the computer's captains and their phrases, in sections such as "[names]".</summary>
static class CrewsText
{
    static readonly string[] lines = Read();

    /// <summary>The lines of a section, without empty ones and remarks.</summary>
    public static IEnumerable<string> Section(string name) =>
        lines.SkipWhile(line => line != $"[{name}]").Skip(1).TakeWhile(line => line[0] != '[');

    static string[] Read()
    {
        using var reader = new StreamReader(typeof(CrewsText).Assembly.GetManifestResourceStream("crews.txt")!);
        return [.. reader.ReadToEnd().Split('\n', StringSplitOptions.TrimEntries).Where(line => line is [not '#', ..])];
    }
}
