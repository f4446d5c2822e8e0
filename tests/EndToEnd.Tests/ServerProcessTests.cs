using System.Net;
using System.Net.Sockets;
using Orvo.Game;
using static Orvo.Game.Packet.Building;
using static Orvo.Game.Packet.Shop;

namespace Orvo.EndToEnd.Tests;

/// <summary>Tests what the system can do to the servers' process.</summary>
public sealed class ServerProcessTests : IDisposable
{
    readonly string folder;

    /// <summary>
    /// The number of kills, each of which starts a program. "ORVO_KILLS=100" asks for the whole proof, as the CI does.
    /// </summary>
    internal static int Kills => int.TryParse(Environment.GetEnvironmentVariable("ORVO_KILLS"), out int count) ? count : 10;

    public ServerProcessTests()
    {
        Assert.SkipUnless(OperatingSystem.IsLinux(), "The limits of a process are set in the way of Linux.");
        folder = Directory.CreateTempSubdirectory("orvo-").FullName;
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Fact]
    public void After_kills_while_buying_and_building_both_sides_agree()
    {
        const int worlds = 2;
        int kills = Kills / worlds;
        var buyers = Enumerable.Range(0, worlds).Select(number => Task.Factory.StartNew(() =>
        {
            using var context = new GameContext();
            var (data, chance, buyer) = (Path.Combine(folder, $"{number}"), new Random(number), new Buyer());
            File.WriteAllLines(Path.Combine(Directory.CreateDirectory(data + "/world").FullName, "orders.txt"), Buyer.Orders);
            for (int life = 0; life <= kills; life++)
            {
                using var server = new ServerProcess(data);
                using var caller = buyer.Return(server.Endpoint);
                if (life == kills)
                    break;
                buyer.Play(caller);
                using var killer = new Timer(_ => server.Kill(), null, chance.Next(1, 60), Timeout.Infinite);
                Assert.Throws<HttpRequestException>(() => buyer.PlayOn(caller));
            }
            return buyer;
        }, TaskCreationOptions.LongRunning)).ToList().ConvertAll(play => play.GetAwaiter().GetResult());

        // Otherwise no kill has come between a request and its answer.
        Assert.True(buyers.Sum(buyer => buyer.Interrupted) > 0 || Kills < 100);
    }

    [Fact]
    public void Whoever_was_playing_finds_a_killed_world_at_its_old_address()
    {
        using var caller = new Caller("");
        using (var first = new ServerProcess(folder))
        {
            caller.Endpoint = first.Endpoint;
            caller.LogIn();
        }
        using var second = new ServerProcess(folder);
        Assert.Equal(caller.Endpoint, second.Endpoint);
        caller.Do(new ReqTownInfo());
    }

    [Fact]
    public void A_backup_can_be_tried_after_a_kill_and_the_newest_town_brought_back()
    {
        string file = Path.Combine(folder, "world", "accounts.db"), backup = Path.Combine(folder, "backup");
        using var caller = new Caller("");
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        Assert.Equal(1111, PlayUntilKilled(1111));
        Thread.Sleep(1000); // accounts know the time only to the second
        Assert.Equal(2222, PlayUntilKilled(2222, () => File.Copy(Path.ChangeExtension(file, ".spare.db"), backup)));
        Assert.Equal(2222, PlayUntilKilled()); // this start copies the newest town

        File.Move(backup, file, overwrite: true);
        Assert.Equal(1111, PlayUntilKilled());
        File.Move(Assert.Single(Directory.GetFiles(Path.GetDirectoryName(file)!, "*.replaced-*")), file, overwrite: true);
        Assert.Equal(2222, PlayUntilKilled());

        int PlayUntilKilled(int? gold = null, Action? meanwhile = null)
        {
            using var server = new ServerProcess(folder);
            caller.Endpoint = server.Endpoint;
            if (gold is not null)
                File.WriteAllText(Path.Combine(folder, "world", "orders.txt"), $"gold={gold}");
            caller.LogIn();
            meanwhile?.Invoke();
            return caller.LogIn().money.gold;
        }
    }

    [Fact]
    public void On_a_full_disk_deeds_are_refused_whole_and_go_on_when_there_is_room()
    {
        using var server = new ServerProcess(folder);
        using var caller = new Caller(server.Endpoint);
        var before = caller.LogIn();
        var house = new ReqBuild { BIDX = 550, X = 1, Y = 21, GOLD = 100, WOOD = 100 };

        ulong room = server.Set(ServerProcess.Limit.FileSize, 0);
        Assert.Equal(RESULT_CODE.ERROR, caller.Ask(house).result);
        Assert.Equal(before.buildings, caller.Do(new ReqTownInfo()).buildings);

        server.Set(ServerProcess.Limit.FileSize, room);
        Assert.Equal(before.money.gold - 100, caller.Do(house).money.gold);
    }

    [Fact]
    public void More_connections_than_file_handles_shut_nobody_out()
    {
        using var server = new ServerProcess(folder);
        using var first = new Caller(server.Endpoint);
        first.LogIn();
        server.Set(ServerProcess.Limit.OpenFiles, (ulong)server.OpenFiles + 100);
        var silent = Enumerable.Range(0, 600).Select(_ => new TcpClient()).ToList();
        silent.ForEach(line => line.Connect(IPEndPoint.Parse(server.Endpoint)));

        using var second = new Caller(server.Endpoint);
        Assert.Equal(1002, second.LogIn().account.uid);
        silent.ForEach(line => line.Dispose());
    }

    /// <summary>
    /// A player who builds and buys without end, and keeps count of it. After a kill he has only what a device keeps: his guest
    /// id, and the receipt that the store has not seen confirmed.
    /// </summary>
    sealed class Buyer
    {
        /// <summary>
        /// The player's resources, which are far above the stores' room, so that a cancelled house gives nothing back.
        /// </summary>
        const int Riches = 10_000_000;

        public static readonly string[] Orders = ["lighthouse=3", $"gold={Riches}", $"wood={Riches}", $"gems={Riches}"];

        readonly record struct Books(int Gold, int Gems, int Hammers, bool HasHouse);

        Books books = new(Riches, Riches, 0, false), pending = new(Riches, Riches, 0, false);
        string guestId = "";
        long receipt, house;

        /// <summary>The number of actions that were booked and never answered.</summary>
        public int Interrupted { get; private set; }

        /// <summary>
        /// Signs in again after a kill. All that was answered must be there; the action under way must be there as a whole, or
        /// not at all.
        /// </summary>
        public Caller Return(string endpoint)
        {
            var caller = new Caller(endpoint) { GuestId = guestId };
            var state = caller.LogIn();
            (guestId, house) = (caller.GuestId, state.buildings.SingleOrDefault(building => building.bidx == 550).bid);
            var found = new Books(state.money.gold, state.money.cash, state.equipment.Sum(item => item.cnt), house != 0);
            Assert.Contains(found, new[] { books, pending });
            Interrupted += found == books ? 0 : 1;
            if (receipt == 0)
                books = pending = found;
            else
                Deliver(caller);
            return caller;
        }

        public void PlayOn(Caller caller)
        {
            while (true)
                Play(caller);
        }

        public void Play(Caller caller)
        {
            if (books.HasHouse)
                Do(books with { HasHouse = false }, () => caller.Do(new ReqBuildCancel { BID = house }).money);
            Do(books with { Gold = books.Gold - 100, HasHouse = true }, () =>
            {
                var begun = caller.Do(new ReqBuild { BIDX = 550, X = 1, Y = 21, GOLD = 100, WOOD = 100 });
                house = begun.building.bid;
                return begun.money;
            });
            Do(books with { Gold = books.Gold + 5000, Gems = books.Gems - 150, Hammers = books.Hammers + 1 },
                () => caller.Do(new ReqBuyProduct { IDX = 1406, CASH = 150 }).money);
            receipt = caller.Do(new ReqPurchaseGoogleTx { IDX = 1001 }).purchase_tx_idx;
            Deliver(caller);
        }

        void Deliver(Caller caller)
        {
            string order = new StoreOrder($"order {receipt}", "orvo.gems.80", $"{receipt}").ToJson();
            var paid = new ReqPurchaseGoogleBuy
            {
                TX = (uint)receipt, PURCHASE = StoreOrder.Encode(order), SIGNATURE = StoreOrder.Sign(order),
            };
            Do(books with { Gems = books.Gems + 80 }, () => caller.Do(paid).money);
            receipt = 0;
        }

        void Do(Books after, Func<Game.Net.Struct.Money> deed)
        {
            pending = after;
            var money = deed();
            Assert.Equal((after.Gold, after.Gems), (money.gold, money.cash));
            books = after;
        }
    }
}
