using System.Text;
using Orvo.Game;
using Orvo.LocalWorld;
using Orvo.Runtime;

namespace Orvo.Fixtures;

/// <summary>
/// The servers without a game, on a pretended clock, and a new player who has signed in. The tables are loaded.
/// </summary>
public sealed class TestWorld : IDisposable
{
    public const uint HQ = 2, GoldMill = 100, Sawmill = 101, GoldStore = 110, Armory = 200, Kiln = 204, Tower = 350, House = 550;
    public const uint Rocketeers = 1002, Rocket = 2001, Bomber = 2002, Rope = 50009, Fuse = 50010, Casing = 50012;
    public const uint Beacon = 102, Hammer5m = 201, Hammer1h = 202, Shield8h = 211, Booster20 = 221;

    readonly GameContext context = new();
    readonly Stage stage = new(new PretendedClock());
    readonly List<Caller> callers = [];

    /// <param name="orders">Orders that prepare the player's account.</param>
    public TestWorld(params string[] orders)
    {
        DataTables.LoadAll();
        stage.Log.Listener = Log.Add;
        stage.RunFrame();
        Host = new LocalWorldHost(stage.Clock, stage.Log, accountFolder: Folder);
        Host.Order(orders);
        (Me = NewCaller()).LogIn();
    }

    public string Folder { get; } = Directory.CreateTempSubdirectory("orvo-").FullName;
    public List<string> Log { get; } = [];
    public LocalWorldHost Host { get; private set; }
    public Caller Me { get; }

    /// <summary>The account that has signed in last.</summary>
    public Account Account => Host.Look()!;

    /// <summary>The account as a text, without what every request changes.</summary>
    public string Books
    {
        get
        {
            var account = Account;
            (account.Session, account.Seen) = (new(), 0);
            return Encoding.UTF8.GetString(account.Write());
        }
    }

    public Caller NewCaller()
    {
        callers.Add(new Caller(Host.Endpoint));
        return callers[^1];
    }

    public OwnBuildingInfo Building(uint id) => Account.Buildings.First(building => building.dataID == id);

    /// <summary>Finds a place where a building fits.</summary>
    public Point2 RoomFor(uint id) => RoomFor(id, Account.Buildings, Account.Cleared);

    public static Point2 RoomFor(uint id, List<OwnBuildingInfo> buildings, HashSet<uint> cleared)
    {
        var land = new StageLibrary(Path.Combine(AppContext.BaseDirectory, "content")).StartingTown;
        var standing = buildings.Select(building => (building.centerPosition, building.data.gridSize)).ToList();
        return Enumerable.Range(0, 2500).Select(i => new Point2(i / 50, i % 50))
            .First(place => TownRules.Fits([.. standing, (place, DataHelper.GetBuildingData(id, 1)!.gridSize)], land, cleared));
    }

    public void Wait(long seconds)
    {
        Host.Order($"skip={seconds}");
        stage.RunFrame();
        callers.ForEach(caller => caller.Now += seconds);
    }

    /// <summary>Ends the servers, and starts others on the same accounts.</summary>
    public void Restart(Clock? clock = null)
    {
        Host.Dispose();
        Host = new LocalWorldHost(clock ?? stage.Clock, stage.Log, accountFolder: Folder);
        callers.ForEach(caller => caller.Endpoint = Host.Endpoint);
    }

    public void Dispose()
    {
        callers.ForEach(caller => caller.Dispose());
        Host.Dispose();
        stage.Dispose();
        context.Dispose();
        Directory.Delete(Folder, recursive: true);
    }
}
