using Orvo.Game;
using Orvo.Runtime;
using static Orvo.Game.Packet.Building;

namespace Orvo.Benchmarks;

/// <summary>Measures how long the game server lets a client wait, with the way there and back and the disk.</summary>
static class ServerFigures
{
    public static void Run(Bench bench)
    {
        if (!bench.Wants("server"))
            return;
        using var world = new TestWorld("town=BigJoon", "stages=180");
        bench.Time("server: a world starts, answers and ends", 10, 20, StartAndEnd, byTheWall: true);
        var me = world.Me;
        bench.Time("server: login with a grown town", 50, 20, () => me.LogIn(), byTheWall: true);

        var hq = world.Account.HQ();
        var upgrade = new ReqUpgrade { BID = hq.uid, money = ResHelper.Res2Money(TownRules.NextData(hq)!.buildCost) };
        double[] upgrades = [.. Enumerable.Range(0, 500).Select(_ => Upgraded())];
        bench.Print("server: a building request with its commit", Bench.Median(upgrades), "ms", 2);
        Raided(bench, world);

        var crowd = Enumerable.Range(0, 200).Select(_ => world.NewCaller()).ToList();
        var logins = crowd.Select(caller => Task.Factory.StartNew(caller.LogIn, TaskCreationOptions.LongRunning));
        bench.Print("server: 200 new players at once, all in", Waited(() => Task.WaitAll(logins)), "ms", 2000);

        double Upgraded()
        {
            foreach (string resource in (string[])["gold", "wood", "titanium", "fuel"])
                world.Host.Order($"{resource}=100000000");
            double waited = Waited(() => me.Do(upgrade));
            me.Do(new ReqUpgradeCancel { BID = hq.uid });
            return waited;
        }
    }

    /// <summary>Starts and ends the servers, as the tests do hundreds of times.</summary>
    static void StartAndEnd()
    {
        using var host = new LocalWorld.LocalWorldHost(Stage.Current.Clock, Stage.Current.Log);
        using var browser = WebCall.MakeClient();
        browser.GetStringAsync($"http://{host.Endpoint}/pages/forum").Wait();
    }

    /// <summary>
    /// Measures the login after a raid on the system's clock, as players have it: a pretended one waits for raids.
    /// </summary>
    static void Raided(Bench bench, TestWorld world)
    {
        world.Restart(new SystemClock());
        world.Me.LogIn();
        List<double> booking = [], meanwhile = [];
        for (int absence = 0; absence < 7; absence++)
        {
            world.Host.Order("skip=5d", "fought");
            booking.Add(Waited(() => ArgumentNullException.ThrowIfNull(world.Me.LogIn().damagedBattleSession)));
            world.Host.Order("skip=5d");
            meanwhile.Add(Waited(() => world.Me.LogIn()));
        }
        bench.Print("server: login that books a raid", Bench.Median([.. booking]), "ms", 50);
        bench.Print("server: login while its raid is being fought", Bench.Median([.. meanwhile]), "ms", 50);
    }

    static double Waited(Action work)
    {
        double start = Bench.ElapsedTime;
        work();
        return Bench.ElapsedTime - start;
    }
}
