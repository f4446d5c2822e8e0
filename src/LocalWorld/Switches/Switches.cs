using System.Text.Json;
using System.Text.Json.Nodes;
using Orvo.Game;

namespace Orvo.LocalWorld;

/// <summary>
/// Carries out the developers' orders. They cannot be given over the web: they come from the program itself, or from a file
/// beside the accounts. Orders about the player apply to whoever has signed in last, or wait for the first who does.
/// </summary>
sealed class Switches(Realm realm, string? folder)
{
    const string OrderFile = "orders.txt", AccountFile = "account.json", MaintenanceText = "SYSTEM_NOTICE_MAINTENANCE";
    const int MaintenanceLength = 30 * 60;

    readonly List<Order> waiting = [];
    long player;

    public Realm Realm => realm;
    public Account? Player => realm.Store.Load(player);

    /// <summary>The maintenance notice that is sent with every answer.</summary>
    public GameNoticeData Notice { get; private set; }

    /// <summary>Forced failures: each is the result of the next request whose path begins with its prefix.</summary>
    public List<(RESULT_CODE Code, string Path)> Failures { get; } = [];

    /// <returns>The number of orders that still wait for a player.</returns>
    public int Carry(IEnumerable<Order> orders)
    {
        foreach (var order in orders.Select(order => order.In(realm)))
        {
            realm.CatchUp();
            order.OfWorld?.Invoke(this);
            if (order.OfPlayer is not null)
                waiting.Add(order);
            if (player != 0)
                realm.Store.Transact(CarryWaiting);
        }
        return waiting.Count;
    }

    /// <summary>
    /// Carries out the orders in the file and removes it, so that each counts once. An empty file stays: somebody is writing it.
    /// </summary>
    public void ReadOrders()
    {
        string file = Path.Join(folder, OrderFile);
        if (folder is null || new FileInfo(file) is not { Exists: true, Length: > 0 })
            return;
        try
        {
            string[] lines = File.ReadAllLines(file);
            File.Delete(file);
            Carry([.. lines.Where(line => line.Trim() is [not '#', ..]).Select(Order.Read)]);
        }
        catch (Exception exception) when (exception is FormatException or IOException or UnauthorizedAccessException)
        {
            realm.Log.Once($"{file}: {exception.Message}");
        }
    }

    /// <summary>Makes a player who signs in the one to whom orders apply, and carries out the orders that were waiting.</summary>
    public void Greet(long uid)
    {
        player = uid;
        CarryWaiting();
    }

    /// <summary>Makes another player the one to whom orders apply.</summary>
    public void Choose(string nick) => player = realm.Store.FindNick(nick) is > 0 and var uid ? uid : throw Order.None("player");

    /// <summary>Moves time on: by so many seconds, or to the next end of a "round" or "season".</summary>
    public void Skip(string span)
    {
        long now = NetTimer.Now;
        var (round, season) = (realm.Calendar.RoundAt(now), realm.Calendar.SeasonAt(now));
        realm.Time.SkipTo(span switch
        {
            "round" => (round.Ends > now ? round : round.Next).Ends,
            "season" => (season.Closes > now ? season : season.Next).Closes,
            _ => now + Order.Seconds(span),
        });
    }

    public RESULT_CODE? TakeFailure(string path)
    {
        int index = Failures.FindIndex(failure => path.StartsWith(failure.Path, StringComparison.Ordinal));
        if (index < 0)
            return null;
        var code = Failures[index].Code;
        Failures.RemoveAt(index);
        return code;
    }

    public void Show(Account me)
    {
        if (folder is not null)
            File.WriteAllText(Path.Combine(folder, AccountFile), Describe(me));
    }

    /// <summary>Tells all players of a maintenance that begins in so many seconds.</summary>
    public void Announce(long seconds) => Notice = new GameNoticeData(
        Notice.sn + 1, MaintenanceText, NetTimer.Now, NetTimer.Now + seconds, NetTimer.Now + seconds + MaintenanceLength);

    /// <summary>Gives a player the town, level and stock of a neighbour.</summary>
    public void Copy(string neighbour, Account me)
    {
        var town = Named(neighbour).Town;
        me.Arms.Clear();
        me.Decks.Clear();
        me.Settle(town, town.OpenObstacleIDs, NetTimer.Now);
        me.Exp = UserLevelHelper.GetMinTotExp(town.PlayerLevel);
        town.Stock.AsSpan(0, ResHelper.MAX_PILLAGE_RES).CopyTo(me.Stock);
    }

    public void Raid(string neighbour, Account me) => realm.Raiders.RaidNow(me, Named(neighbour), NetTimer.Now);

    bool CarryWaiting()
    {
        if (waiting.Count == 0 || Player is not { } me)
            return false;
        Order[] orders = [.. waiting];
        waiting.Clear();
        foreach (var order in orders)
        {
            realm.CatchUp(me);
            order.OfPlayer!(me, this);
        }
        realm.Store.Save(me);
        return true;
    }

    Neighbour Named(string name) => realm.Lands.Find(name) ?? throw Order.None("neighbour");

    static string Describe(Account me)
    {
        var state = JsonNode.Parse(me.Write())!.AsObject();
        state.Remove(nameof(me.Session));
        return state.ToJsonString(new JsonSerializerOptions { WriteIndented = true });
    }
}
