/*
 * Plays one purchase in two runs and copies the data folder at each step where the program might
 * die. The second run begins from the first copy, because the first run has already gone on to
 * pay. Afterwards the game is started from each copy, where a paid pack must be delivered, and
 * once more from what that start left, where nothing may be added.
 */
using Orvo.App;
using Orvo.Game;

namespace Orvo.EndToEnd.Tests;

/// <summary>Makes a purchase for money, with the real servers, and kills the program at each of its steps.</summary>
public sealed class KilledPurchaseTests : IDisposable
{
    const uint Hammer = 202;
    const int GemsInThePack = 300, HammersInThePack = 8;

    /// <summary>
    /// Decides what the next start must show: Unpaid gives no goods, Pending gives the pack and one
    /// receipt, and Confirmed gives the pack without a new receipt.
    /// </summary>
    enum Stand { Unpaid, Pending, Confirmed }

    readonly string folder = Directory.CreateTempSubdirectory("orvo-killed-").FullName;
    /// <summary>
    /// The step is also the name of the folder that holds its copy.
    /// </summary>
    readonly List<(string Step, Stand Stand)> killed = [];
    StoreMarket market;

    public void Dispose() => Directory.Delete(folder, recursive: true);

    [Theory]
    [InlineData(StoreMarket.Google)]
    [InlineData(StoreMarket.One)]
    public void What_was_paid_is_delivered_at_the_next_start_and_only_once(StoreMarket store)
    {
        market = store;
        const string toTheStore = """
            click btnShop
            sleep 1
            click "Packs"
            sleep 1
            click "Level 5 pack"
            sleep 1
            click _btnPrice
            click "Buy as guest"
            wait "no real money"
            sleep 2
            """;
        int gems = 0, hammers = 0;
        Run(null, (host, follow) =>
        {
            // The stock before the purchase is the base for all later checks.
            follow("world town=Dagny\ntown\nagree");
            (gems, hammers) = (Director.my!.GetCash(), Director.my.GetEquipmentCount(Hammer));
            follow(toTheStore);
            Kill("asked by the store", Stand.Unpaid);
            follow("store late\nclick \"Pretend to pay\"");
            Kill("paid", Stand.Pending);
            follow("world fail=ERROR:purchase/\nsleep 33");
            // This looks at the server's own account: the refused request must not have granted
            // anything.
            Assert.Equal(gems, host.World!.Look()!.Stock[ResHelper.CASH]);
            Kill("refused by the server", Stand.Pending);
        });
        Run("asked by the store", (host, follow) =>
        {
            follow($"town\n{toTheStore}\nclick \"Pretend to pay\"");
            // Frames run only until the server has booked the gems, so that the copy is taken
            // before the store has the confirmation.
            while (host.World!.Look()!.Stock[ResHelper.CASH] == gems)
                host.RunFrame();
            Kill("granted, not confirmed", Stand.Pending);
            follow("sleep 3\nagree");
            Kill("confirmed", Stand.Confirmed);
        });

        foreach (var (step, stand) in killed)
        {
            // For a Pending step one pack is expected: 300 gems and 8 hammers above the base, at
            // the first start and still at the second.
            int packs = stand == Stand.Unpaid ? 0 : 1;
            Run(step, (_, follow) => Check(follow, receipts: stand == Stand.Pending ? 1 : 0));
            Run(null, (_, follow) => Check(follow, receipts: 0));

            void Check(Action<string> follow, int receipts)
            {
                follow("town\nagree");
                // The step stands in both tuples only so that a failure names it.
                Assert.Equal(
                    (step, gems + packs * GemsInThePack, hammers + packs * HammersInThePack, receipts),
                    (step, Director.my!.GetCash(), Director.my.GetEquipmentCount(Hammer),
                        GameContext.Of<Reports>().All.Count(line => line.StartsWith("attribution bought"))));
            }
        }
    }

    /// <summary>
    /// A subfolder of its own lets Run delete the data without touching the copies beside it.
    /// </summary>
    string Data => Path.Combine(folder, "data");

    /// <summary>
    /// Starts the program with the files that it left when it was killed at a step; without one, with those of its last run.
    /// </summary>
    void Run(string? killedAt, Action<GameHost, Action<string>> play)
    {
        if (killedAt is not null)
        {
            // Files of a later run would otherwise mix with the copy, and CopyTo fails where a
            // file exists.
            Directory.Delete(Data, recursive: true);
            Copy(Path.Combine(folder, killedAt), Data);
        }
        using var host = new GameHost(new HostSettings
        {
            Screen = Screen.None, DataFolder = Data, IsPretended = true, Begin = FirstScene.Begin, Market = market,
        });
        var pilot = new Pilot(host);
        play(host, steps => Assert.Null(new Walk("steps", steps).Follow(pilot)));
    }

    /// <summary>Copies the files that are on the disk now, which is all that a killed program leaves. This one goes on.</summary>
    void Kill(string step, Stand stand)
    {
        Copy(Data, Path.Combine(folder, step));
        killed.Add((step, stand));
    }

    static void Copy(string from, string to)
    {
        var files = new DirectoryInfo(from).EnumerateFiles("*", SearchOption.AllDirectories);
        foreach (var file in files.Where(file => file.Length > 0)) // the empty one is the lock, which cannot be read
        {
            string copy = Path.Combine(to, Path.GetRelativePath(from, file.FullName));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            file.CopyTo(copy);
        }
    }
}
